#pragma once
// Tells what a social login came to. After a success the player confirms that the account takes the profile.
#include "app/popups/in_game_popup_base.h"
#include "net/account/fb_manager.h"

namespace talmo {

class Text;

class FbResultPopup : public InGamePopupBase {
    COMPONENT(FbResultPopup, InGamePopupBase);
    FIELD(Ref<GameObject>, closeButton);
    FIELD(Ref<GameObject>, tryAgainButton);
    FIELD(Ref<GameObject>, okButton);
    FIELD(Ref<GameObject>, failureImage);
    FIELD(Ref<GameObject>, successImage);
    FIELD(Ref<GameObject>, reward);
    FIELD(Ref<Text>, rewardTMP);
    FIELD(Ref<Text>, titleTMP);
    FIELD(Ref<Text>, contentTMP);
    FIELD(Ref<GameObject>, content);
    FIELD(Ref<GameObject>, waiting);

    void ShowPleaseWait();
    void HidePleaseWait();
    void ShowResult(bool success, const FbMessage& profile);
    void ShowReward();
    void ShowSample() override { ShowResult(true, {}); }

    void TryAgain();
    void Ok();
    OPERATION(TryAgain);
    OPERATION(Ok);

private:
    FbMessage profile_;
    bool binds_ = false;
};

// Offers the login.
class FbSignOut : public InGamePopupBase {
    COMPONENT(FbSignOut, InGamePopupBase);
    void Connect();
    OPERATION(Connect);
};

}  // namespace talmo
