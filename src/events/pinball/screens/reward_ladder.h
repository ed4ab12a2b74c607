#pragma once
#include "app/popups/in_game_popup_base.h"
#include "app/rewards/milestones.h"

namespace talmo {

// A milestone as the present one, or the next one to come, shows it.
void ShowPrize(MilestoneRow& row, int index);

// All milestones of the pinball event and what they pay.
class PinBallRewardGuidePopup : public InGamePopupBase {
    COMPONENT(PinBallRewardGuidePopup, InGamePopupBase);
    static constexpr std::string_view File = "PinBall Reward Guide Popup";
    FIELD(Ref<Milestones>, ladder);

    void OnShow() override;
    void ShowSample() override;
};

}  // namespace talmo
