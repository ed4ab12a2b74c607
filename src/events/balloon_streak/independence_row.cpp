/*
 * Fills one row of the way up and the chest that may stand beside it. IndependenceRow::Init takes
 * the place and the player's own, picks the styles from whether it is reached, and asks
 * IndependenceStreakController for a milestone. If that has rewards, the chest object gets its
 * state from the row; a touch on it opens a bubble with the contents.
 */
#include "events/balloon_streak/independence_row.h"

#include "app/rewards/reward_bubble.h"
#include "app/rewards/reward_places.h"
#include "engine/picture/particles.h"
#include "events/balloon_streak/independence_streak_controller.h"

namespace talmo {

DESCRIBE(RewardInIndependenceStreak)
DESCRIBE(IndependenceRow)

void RewardInIndependenceStreak::Init(const FlowerRiseData& data, State state) {
    const MultipleRewardData chest = data.InChest();
    chestIcon->Init(&chest, state == State::Received ? ChestState::Open : state == State::Here ? ChestState::IdleAnim : ChestState::Idle);
    vObj->SetActive(state == State::Received);
}

void RewardInIndependenceStreak::OnSelect() {
    BubbleManager::ShowRewardBubble(chestIcon->Owner(), RewardPlaces::ByType(chestIcon->MultipleReward().rewardDatas));
}

void IndependenceRow::Init(int place, int currentPlace, bool isReceived) {
    const bool isReached = place <= currentPlace;
    indexTMP->text = std::to_string(place);
    indexTMP->style = isReached ? "on_green" : "on_blue";
    indexImgBg->style = isReached ? "streak_reached" : "streak_ahead";
    here->SetActive(place == currentPlace);
    // Odd places go left and even ones right: with a side of 60, place 3 stands at -60 and its
    // dots are mirrored.
    const float turn = place % 2 ? -1.f : 1.f;
    indexGO->SetPosition({turn * side, indexGO->position.y});
    way->SetLocalScale({turn, 1, 1});
    for (GameObject* dot : way->Children()) dot->GetComponent<Box>()->style = isReached ? "streak_way_done" : "streak_way";

    const FlowerRiseData* milestone = IndependenceStreakController::At(place);
    const bool hasChest = milestone && !milestone->rewards.empty();
    // The chest is made when first needed and then kept, so a row filled anew for a place without
    // one just hides it.
    if (hasChest && !rewardObj_) rewardObj_ = Instantiate(*chestPref, &Owner())->GetComponent<RewardInIndependenceStreak>();
    if (rewardObj_) rewardObj_->Owner().SetActive(hasChest);
    using enum RewardInIndependenceStreak::State;
    if (hasChest) rewardObj_->Init(*milestone, isReceived ? Received : place == currentPlace ? Here : NotReceived);
}

void IndependenceRow::ShowFxGetStreak() { fxGetStreak->Play(); }

}  // namespace talmo
