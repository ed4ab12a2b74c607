#pragma once
// Opens the card packs that were just paid, one after the other. Their cards are the player's already.
#include <deque>

#include "app/popups/in_game_popup_base.h"
#include "data/catalogue/reward_data.h"
#include "events/card_collection/card_views.h"

namespace talmo {

class DesFxManager;
class GridLayout;
class Particles;
class Rect;
class SoundPool;

struct CardPackUI {
    RewardData data;
    std::optional<Vec3> from;  // where it stands, in the world; none: it comes from outside
    std::vector<CardRewardData> cards;
};

class CardRewardPopup : public InGamePopupBase {
    COMPONENT(CardRewardPopup, InGamePopupBase);
    static constexpr std::string_view File = "CardReward Popup";
    FIELD(Ref<CardRewardUI>, cardTemplate);
    FIELD(Ref<GameObject>, packTrans);      // the whole pack
    FIELD(Ref<GameObject>, packBone);       // between its back and its front
    FIELD(Ref<Image>, packFront);           // two parts of one picture: what is torn off, and the rest
    FIELD(Ref<Image>, packStrip);
    FIELD(Ref<GameObject>, packBack);       // the light inside
    FIELD(Ref<GameObject>, cardContainer);
    FIELD(Ref<Group>, cardContent);
    FIELD(Ref<GameObject>, title);
    FIELD(Ref<GameObject>, continueBtn);
    FIELD(Ref<GameObject>, skipBtn);
    FIELD(Ref<GridLayout>, flexibleGridLayout);
    FIELD(std::vector<Ref<GameObject>>, cardsPostion);
    FIELD(Ref<GameObject>, starContainer);
    FIELD(Ref<GameObject>, endStarTrans);
    FIELD(Ref<Rect>, chestTrans);
    FIELD(Ref<CollectionStarFly>, starTemplate);
    FIELD(Ref<DesFxManager>, burst);
    FIELD(Ref<Particles>, appearFx);
    FIELD(Ref<SoundPool>, soundPool);
    FIELD(float, delay) = 0.5f;
    FIELD(float, movePackToBottomDuration) = 0.5f;
    FIELD(float, cardIdleDuration) = 0.35f;
    FIELD(float, showCardIntervalDuration) = 0.1f;
    FIELD(float, showCardDuration) = 0.4f;
    FIELD(float, delayForNewCard) = 0.3f;
    FIELD(float, cardScaleInDuration) = 0.3f;
    FIELD(float, starScaleOutDuration) = 0.3f;
    FIELD(float, flyStarDuration) = 0.6f;

    // Packs that come while others are open wait behind them.
    void OnShowReward(const std::vector<CardPackUI>& packs, std::function<void()> onClosed);
    void OnContinue();
    void OnSkip();
    void ShowSample() override;
    OPERATION(OnContinue);
    OPERATION(OnSkip);

protected:
    bool IsAnimateScaleContent() const override { return false; }

private:
    void OnShowCards(const CardPackUI& pack);
    void PreparePack(const CardPackUI& pack);
    void PrepareCards(std::vector<CardRewardData> cards);
    void PlayOpening();
    void ResetAll();
    Tween MovePackToMiddle();
    Tween MovePackToBottom();
    Tween MoveCard(CardRewardUI& card, const GameObject& slot);
    void TearOpen();
    void HoldCards(GameObject& parent);  // they keep their places
    void Burst(const GameObject& at);
    void AddStar(const CardRewardUI& card);
    void Next();

    std::deque<CardPackUI> waiting_;
    std::vector<Ref<CardRewardUI>> cards_;
    Tween showSeq_, endSeq_;
};

}  // namespace talmo
