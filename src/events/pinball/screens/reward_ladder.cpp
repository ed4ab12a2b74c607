/*
 * Turns the controller's prize records into what milestone rows show; ShowPrize for a single row
 * and the popup for the whole ladder both go through PrizeOf.
 */
#include "events/pinball/screens/reward_ladder.h"

#include "events/pinball/rules/pin_ball_controller.h"

namespace talmo {

DESCRIBE(PinBallRewardGuidePopup)

namespace {

MultipleRewardData PrizeOf(int index) {
    const auto prize = PinBallController::GetPinBallRewardDatas(index);
    // A milestone without a record gives an empty prize, so positions in the ladder still match
    // the milestone indices.
    return prize ? MultipleRewardData(prize->Candy(), prize->rewards) : MultipleRewardData();
}

}  // namespace

void ShowPrize(MilestoneRow& row, int index) {
    row.Init(index + 1, MilestoneRow::State::Next, index == 0, PrizeOf(index));
}

void PinBallRewardGuidePopup::OnShow() {
    InGamePopupBase::OnShow();
    std::vector<MultipleRewardData> prizes;
    for (int index = 0; index < PinBallController::GetMaxProgress(); ++index) prizes.push_back(PrizeOf(index));
    ladder->Show(std::move(prizes), PinBallController::Data().progress);
}

void PinBallRewardGuidePopup::ShowSample() {
    PinBallController::Data().progress = 5;
    OnShow();
}

}  // namespace talmo
