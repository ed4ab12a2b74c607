/*
 * Fills and moves the views of a card: a place in a set, a card that comes out of a pack, and a
 * star with its worth beside it. Both kinds of card go through SpineImageReplacer::ShowCard, which
 * takes the skin from the card's level and then puts in its picture. A reward card needs InitHide
 * first, as that stores the data ForceShow reads; after it the card is turned by ShowCard or
 * ShowNewCard, or put at its end by ForceShow.
 */
#include "events/card_collection/card_views.h"

#include "engine/ui/group.h"

namespace talmo {

DESCRIBE(SpineImageReplacer)
DESCRIBE(CardCollectionUI)
DESCRIBE(CardRewardUI)
DESCRIBE(CollectionStarFly)

namespace {

constexpr const char* kTurn = "card";

// Plays the turn and moves through its whole length at once, so the card stands open without being
// seen to turn. The speed goes back to 1 because InitHide leaves it at 0.
void FaceUp(Figure& card) {
    card.speed = 1;
    card.Play(kTurn);
    card.Advance(card.Length(kTurn));
}

}  // namespace

void SpineImageReplacer::ReplaceCardImage() {
    Figure& figure = skeletonAnimation ? *skeletonAnimation : *GetComponent<Figure>();
    figure.SetPicture(slotName, newSprite, scale, offset);
}

void SpineImageReplacer::ShowCard(int group, int index) {
    const int level = CollectionDataFunction::LevelOf({CollectionType(group), index});
    GetComponent<Figure>()->SetSkin("level" + std::to_string(level));
    newSprite = Sprite::Get(CollectionDataFunction::GetCardSprite(group, index));
    ReplaceCardImage();
}

void CardCollectionUI::Init(int group, int index, int copies) {
    const bool isOwned = copies > 0;
    cardImg->Owner().SetActive(isOwned);
    missing->Owner().SetActive(!isOwned);
    // Exactly one copy means that nobody has looked at it yet: MarkAsSeen raises 1 to 2, and the
    // tag goes.
    tagNew->SetActive(copies == 1);
    if (isOwned) {
        cardImg->ShowCard(group, index);
        return FaceUp(*cardImg->GetComponent<Figure>());
    }
    const std::string level = std::to_string(CollectionDataFunction::LevelOf({CollectionType(group), index}));
    missing->style = "card_missing_" + level;
    mark->style = "card_mark_" + level;
    txtGroupName->style = "card_name_" + level;
    txtGroupName->text = Words::Of("9_Popups/CARDS.CARD_" + std::to_string(group) + "_" + std::to_string(index),
                                   CollectionDataFunction::GetListCardName(group)[std::size_t(index)]);
    stars->sprite = Sprite::Get("card_stars_" + level);
}

void CardRewardUI::InitHide(const CardRewardData& data) {
    data_ = data;
    card->ShowCard(int(data.type), data.index);
    Skeleton().Play(kTurn);
    // The turn is started but held at its first moment until ShowCard gives the speed back.
    Skeleton().speed = 0;
    Skeleton().Advance(0);
    turn->SetLocalScale(1);
    newTag->SetActive(false);
    glowFx->SetActive(false);
}

void CardRewardUI::EnableCard(bool shown) { canvasGroup->alpha = shown ? 1 : 0; }

void CardRewardUI::ShowCard() {
    Skeleton().speed = 1;
    Skeleton().Play(kTurn);
}

Tween CardRewardUI::ShowNewCard() {
    // Scaled to nothing before it is switched on, or the tag would stand there at full size until
    // its own tween starts at 0.9 s.
    newTag->SetLocalScale(0);
    newTag->SetActive(true);
    return Tween::Sequence(this)
        .SetRealTime()
        .InsertCall(0, [this] { ShowCard(); })
        .Insert(0, Tween::Scale(turn, 1.2f, scaleDuration).SetEase(Ease::OutBack))
        .Insert(0.9f, Tween::Scale(newTag, 1, 0.2f).SetEase(Ease::OutBack))
        .InsertCall(1, [this] { glowFx->SetActive(true); });
}

void CardRewardUI::ForceShow() {
    FaceUp(Skeleton());
    // A tween still running on the tag could write over the scale set next.
    Tween::KillAll(newTag);
    newTag->SetLocalScale(1);
    newTag->SetActive(!data_.isDuplicate);
    glowFx->SetActive(!data_.isDuplicate);
}

void CollectionStarFly::Init(int amount) {
    amountTmp->text = "+" + std::to_string(amount);
    Tween::Sequence(this).SetRealTime().Insert(0, Tween::Rotate(star, {0, 0, 72}, 0.6f).SetEase(Ease::OutBack));
}

void CollectionStarFly::PlayIdle() {
    constexpr float kReading = 0.5f;  // its worth has only just appeared, so it goes along for most of the flight
    Tween::Fade(amountTmp, 0, 0.1f).SetDelay(kReading).SetRealTime();
}

}  // namespace talmo
