/*
 * Offers a run and, once its data is known, shows who starts together and hands over to the stage.
 * The status decides how the button looks and what a click does. GoOn shows the group, whose
 * callback leads to OnContinueJoin, and this opens the stage or restarts the one already open.
 */
#include "events/space_jump/space_jump_join_popup.h"

#include "app/buttons/button_ui_base.h"
#include "app/countdowns/time_count_down_format_dhm.h"
#include "app/popups/popups_loader.h"
#include "app/rankings/matched_group.h"
#include "app/toasts/notify.h"
#include "engine/core/listening.h"
#include "engine/ui/text.h"
#include "events/space_jump/space_jump_popup.h"
#include "events/space_jump/space_jump_texts.h"
#include "foundation/time/system_real_time.h"
#include "net/events/live_event.h"

namespace talmo {

DESCRIBE(SpaceJumpJoinPopup)

using Jump = SpaceJumpController;

void SpaceJumpJoinPopup::OnInitAndShow(bool isRetry) {
    joining->Hide();
    OnShow();
    isRetry_ = isRetry;
    RefreshButton(Jump::Status() == 2);
    if (Jump::Status() == 2) {
        cooldownCountDown->StartCountDown(Jump::GetTimeCoolDownLeft(), [this] {
            RefreshButton(false);
            LiveEvents::changed.RaiseGuarded();
        });
    }
    for (Text* prize : rewardTmp) prize->text = ZeroZuzirizo_SpaceJump::Prize(Jump::CoinValue);
}

void SpaceJumpJoinPopup::ShowSample() {
    SCGetSpaceJumpStatus status;
    // In ms: 187,200,000 / 3,600,000 is 52 hours. The status stays 0, so the sample shows a button
    // that is not grey.
    status.timeLeft = 187'200'000;
    status.coinValue = 3000;
    Jump::TakeStatus(status);
    OnInitAndShow(false);
}

void SpaceJumpJoinPopup::RefreshButton(bool isCoolDown) {
    joinBtn->SetIsGrey(isCoolDown);
    cooldownCountDown->Owner().SetActive(isCoolDown);
}

void SpaceJumpJoinPopup::OnClick() {
    Notify& notify = Notify::Instance();
    // The status is asked again at the click, as it may have changed since the popup was shown.
    if (Jump::Status() == 2) return notify.OnShowToast(ZeroZuzirizo_SpaceJump::JoinDelay());
    if (Jump::Status() != 0) return notify.SomethingWrong();
    Join();
}

void SpaceJumpJoinPopup::GoOn() {
    // Does nothing while the group is already on show, or as long as no run is known.
    if (joining->Owner().IsActiveSelf() || !Jump::Data) return;
    const auto card = [](const SpaceJumpPlayerData& player) {
        return UserInfo(player.code, "", player.avatar_id, player.avatar_url, player.frame_id, -1, {});
    };
    std::vector<UserInfo> others;
    for (const SpaceJumpPlayerData& bot : Jump::Data->botData) others.push_back(card(bot));
    joining->Show(card(Jump::Data->myData), others, [this] { OnContinueJoin(); });
}

void SpaceJumpJoinPopup::OnContinueJoin() {
    SpaceJumpPopup& stage = Popups::Get<SpaceJumpPopup>();
    if (isRetry_) {
        OnClose();
        return stage.ForceRetry();
    }
    // The close action moves on to the stage and is emptied here, so that closing this popup does
    // not use it up.
    stage.onCloseAction = std::exchange(onCloseAction, {});
    stage.OnShowAndInit(SpaceJumpStatus::None, true, false, true);
    OnClose();
}

}  // namespace talmo
