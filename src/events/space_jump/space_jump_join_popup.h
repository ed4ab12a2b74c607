#pragma once
#include "app/popups/in_game_popup_base.h"

namespace talmo {

class ButtonUIBase;
class MatchedGroup;
class Text;
class TimeCountDownFormatDHM;

// Invites to a space jump, then shows all who start together.
class SpaceJumpJoinPopup : public InGamePopupBase {
    COMPONENT(SpaceJumpJoinPopup, InGamePopupBase);
    static constexpr std::string_view File = "SpaceJump Join Popup";
    FIELD(Ref<TimeCountDownFormatDHM>, eventCountDown);
    FIELD(Ref<TimeCountDownFormatDHM>, cooldownCountDown);
    FIELD(std::vector<Ref<Text>>, rewardTmp);
    FIELD(Ref<ButtonUIBase>, joinBtn);
    FIELD(Ref<MatchedGroup>, joining);

    // `isRetry`: after a lost run, over the stage.
    void OnInitAndShow(bool isRetry);
    void ShowSample() override;
    void OnClick();
    OPERATION(OnClick);

protected:
    void OnEnable() override;

private:
    void RefreshButton(bool isCoolDown);
    void OnJoinSpaceJump();
    void OnNews();
    void ShowJoiningPopup();
    void OnContinueJoin();

    bool isRetry_ = false;
};

}  // namespace talmo
