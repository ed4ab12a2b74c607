#pragma once
#include "app/invitations/join_popup.h"

namespace talmo {

class MatchedGroup;
class Text;
class TimeCountDownFormatDHM;

// Invites to a space jump, then shows all who start together.
class SpaceJumpJoinPopup : public JoinPopup {
    COMPONENT(SpaceJumpJoinPopup, JoinPopup);
    static constexpr std::string_view File = "SpaceJump Join Popup";
    FIELD(Ref<TimeCountDownFormatDHM>, cooldownCountDown);
    FIELD(std::vector<Ref<Text>>, rewardTmp);
    FIELD(Ref<MatchedGroup>, joining);

    // `isRetry`: after a lost run, over the stage.
    void OnInitAndShow(bool isRetry);
    void ShowSample() override;
    void OnClick();
    OPERATION(OnClick);

protected:
    void GoOn() override;

private:
    void RefreshButton(bool isCoolDown);
    void OnContinueJoin();

    bool isRetry_ = false;
};

}  // namespace talmo
