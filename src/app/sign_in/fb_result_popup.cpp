/*
 * Shows how a social login goes, driven by signals from the login and from the account binding. A
 * login first brings up the waiting view, then its result fills the same popup, and the player's
 * OK passes the kept profile on to the binding. The handlers do nothing while there is no play
 * scene.
 */
#include "app/sign_in/fb_result_popup.h"

#include "app/audio/audio_manager.h"
#include "app/localization/texts.h"
#include "app/popups/popups_loader.h"
#include "app/scenes/play_scene_manager.h"
#include "data/config/game_config.h"
#include "engine/ui/text.h"
#include "net/account/binding.h"

namespace talmo {

DESCRIBE(FbResultPopup)
DESCRIBE(FbSignOut)
namespace {

template <class Act>
void OnPopup(Act act) {
    // Checked before the popup is fetched, so a signal that comes outside the play scene has no
    // effect.
    if (!PlaySceneManager::IsNullUnchecked()) act(Popups::Get<FbResultPopup>());
}
[[maybe_unused]] const SignalToken tokens[] = {
    FbManager::OnPleaseWait.Add([] { OnPopup([](FbResultPopup& popup) { popup.ShowPleaseWait(); }); }),
    FbManager::OnResult.Add([](bool loggedIn, const FbMessage& profile) {
        OnPopup([&](FbResultPopup& popup) {
            const bool isAwaited = popup.IsShowing();  // else the player went on without it
            if (isAwaited) popup.ShowResult(loggedIn, profile);
        });
    }),
    AccountBinding::OnRewardPaid.Add([] { OnPopup([](FbResultPopup& popup) { popup.ShowReward(); }); }),
};

}  // namespace

void FbResultPopup::ShowPleaseWait() {
    // The waiting view and the content exclude each other; ShowResult swaps them back through
    // HidePleaseWait.
    titleTMP->text = ZeroZuzirizo_Shared::UpString("Please wait");
    closeButton->SetActive(true);  // the network may never answer
    waiting->SetActive(true);
    content->SetActive(false);
    OnShow();
}

void FbResultPopup::HidePleaseWait() {
    waiting->SetActive(false);
    content->SetActive(true);
}

void FbResultPopup::ShowResult(bool success, const FbMessage& profile) {
    const FbResult result = FbResult::Of(success, profile);
    // Kept for Ok, which runs later, when the player presses the button.
    profile_ = profile;
    binds_ = result.success;
    HidePleaseWait();
    titleTMP->text = ZeroZuzirizo_Shared::UpString(result.title);
    contentTMP->text = ZeroZuzirizo_Shared::UpString(result.content);
    successImage->SetActive(result.success);
    failureImage->SetActive(!result.success);
    // Closing and trying again are offered together, and OK only when neither is, so a result that
    // can't be retried leaves OK as the way out.
    closeButton->SetActive(result.canTryAgain);
    tryAgainButton->SetActive(result.canTryAgain);
    okButton->SetActive(!result.canTryAgain);
    OnShow();
}

void FbResultPopup::ShowReward() {
    // Read afresh each time. A reward of 0 hides the picture; 50 coins read "x50".
    const int coins = GameConfig::Now().LOGIN_FB_COIN_REWARD;
    reward->SetActive(coins > 0);
    rewardTMP->text = "x" + std::to_string(coins);
}

// The answer may come at once, and has to find the popup closed to open it again.
void FbResultPopup::TryAgain() {
    onCloseAction = [] { PlaySceneManager::Instance().LoginFb(); };
    OnClose();
}

void FbResultPopup::Ok() {
    OnClose();
    // Only a successful result is bound; after any other, OK just closes the popup.
    if (binds_) AccountBinding::LoginFb(profile_.id, profile_.name, profile_.picture.data.url);
    AudioManager::Instance().Play(AudioManager::SoundName::OnClick);
}

void FbSignOut::Connect() { PlaySceneManager::Instance().LoginFb(); }

}  // namespace talmo
