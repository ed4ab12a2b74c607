#pragma once
#include "engine/motion/figure.h"
#include "engine/motion/tween.h"
#include "engine/ui/text.h"
#include "events/card_collection/cards.h"

namespace talmo {

class Group;

// Puts a picture into one part of a figure: a card's into the card.
class SpineImageReplacer : public Component {
    COMPONENT(SpineImageReplacer, Component);
    FIELD(Ref<Figure>, skeletonAnimation);  // none: the one on the same object
    FIELD(std::string, slotName) = "Back";
    FIELD(Vec2, scale){1};
    FIELD(Vec2, offset){0};

    Sprite newSprite;

    void ReplaceCardImage();
    void ShowCard(int group, int index);  // in the colour of its level
};

// A place in a set.
class CardCollectionUI : public Component {
    COMPONENT(CardCollectionUI, Component);
    FIELD(Ref<SpineImageReplacer>, cardImg);
    FIELD(Ref<Box>, missing);
    FIELD(Ref<Text>, mark);
    FIELD(Ref<Image>, stars);
    FIELD(Ref<Text>, txtGroupName);
    FIELD(Ref<GameObject>, tagNew);

    void Init(int group, int index, int copies);
};

// A card that comes out of a pack.
class CardRewardUI : public Component {
    COMPONENT(CardRewardUI, Component);
    FIELD(Ref<Group>, canvasGroup);
    FIELD(Ref<SpineImageReplacer>, card);
    FIELD(Ref<GameObject>, turn);  // grows while it is revealed
    FIELD(Ref<GameObject>, newTag);
    FIELD(Ref<GameObject>, glowFx);
    FIELD(float, scaleDuration) = 0.5f;

    void InitHide(const CardRewardData& data);
    void EnableCard(bool shown);
    void ShowCard();
    Tween ShowNewCard();
    void ForceShow();
    const CardRewardData& Data() const { return data_; }

private:
    Figure& Skeleton() const { return *card->GetComponent<Figure>(); }
    CardRewardData data_;
};

class CollectionStarFly : public Component {
    COMPONENT(CollectionStarFly, Component);
    FIELD(Ref<Text>, amountTmp);
    FIELD(Ref<GameObject>, star);

    void Init(int amount);
    void PlayIdle();  // the number goes, the star stays
};

}  // namespace talmo
