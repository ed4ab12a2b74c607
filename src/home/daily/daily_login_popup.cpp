/*
 * Shows the daily gift's calendar and registers it as a live event of the home screen, which opens
 * it by its button or by itself once per run of the app. Init draws the whole popup from the
 * controller, and is run again when the day changes or a gift has opened. A claim goes through
 * CanClaim to the controller, which pays and saves; ShowClaimed then locks the popup, plays the
 * row's animation, redraws and hands the gift over to the reward popup.
 */
#include "home/daily/daily_login_popup.h"

#include "app/buttons/button_ui_base.h"
#include "app/popups/popups_loader.h"
#include "app/rewards/chest_icon_rw.h"
#include "app/rewards/reward_bubble.h"
#include "app/rewards/reward_popup.h"
#include "app/toasts/notify.h"
#include "data/save/data_manager.h"
#include "engine/motion/animator.h"
#include "foundation/time/system_real_time.h"
#include "home/menu/menu_ui.h"
#include "net/events/live_event.h"
#include "services/ads/ads_manager.h"

namespace talmo::DailyLogin {

DESCRIBE(DailyLoginUIRow)
DESCRIBE(DailyLoginPopup)

namespace {

using Controller = DailyLoginController;
using AdsManager::RewardAdsType;

const LiveEvents::Entry dailyLogin{{
    .name = "daily_login",
    .unlockLevel = &Controller::GetLevelUnlock,
    .atHome = [] { Controller::CheckAndResetData(false); },
    .title = "Daily gift",
    .icon = "calendar",
    .button = {.place = HomePlace::Left,
               .isShown = &Controller::HasDailyLogin,
               .hasNotice = [] { return Controller::HasDailyRewardToClaim() || Controller::HasDailyRewardAdsToClaim(); },
               .secondsLeft = &Controller::GetTimeEndOfDay,
               .open = [] {
                   if (SystemRealTime::IsConnected()) Popups::Get<DailyLoginPopup>().OnShow();
                   else Notify::Instance().ShowText("Unable to connect to server");
               },
               .view = "home/daily/calendar",
               .waitsForItsTurn = false},
    .popups = {{HomeTurn::EventRewardCanClaim, "DailyLogin",
                [] { return !Controller::SpamBefore && Controller::HasDailyRewardToClaim(); },
                [](auto onClosed) {
                    // Marked on opening, so that coming home again in the same run doesn't offer
                    // it twice.
                    Controller::SpamBefore = true;
                    // A new day's reset goes before showing, as the rows are drawn from the saved
                    // progress.
                    Controller::CheckAndResetData(true);
                    Popups::Get<DailyLoginPopup>().ShowThen(onClosed);
                }}},
}};

}  // namespace

// --- One day ------------------------------------------------------------------------------------------

void DailyLoginUIRow::Init(const MultipleRewardData& day, RewardStatus status, int number, bool isToday) {
    const bool isClaimed = status == RewardStatus::Claimed || status == RewardStatus::LastClaimed;
    // A single gift is shown bare even if its day names a box, unless gifts are secret. Two gifts
    // stay in the box until claimed, then both are shown.
    const bool isSeen = day.rewardDatas.size() == 1 && !Controller::IsSecret();  // whatever box the day has
    const bool isWrapped = !day.chestType.empty() && !isClaimed && !isSeen;
    // Null stands for no box to show.
    box->Init(isWrapped ? &day : nullptr, isToday ? ChestState::IdleAnim1 : ChestState::Idle);
    for (std::size_t i = 0; i < rewards.size(); ++i) {
        const bool shows = !isWrapped && i < day.rewardDatas.size();
        rewards[i]->Owner().SetActive(shows);
        if (shows) rewards[i]->Init(day.rewardDatas[i]);
    }
    claimGo->SetActive(isClaimed);
    // Exactly one of the three backgrounds is on: today's comes before claimed, and normal is what
    // remains.
    selectBg->SetActive(isToday);
    claimedBg->SetActive(!isToday && isClaimed);
    normalBg->SetActive(!isToday && !isClaimed);
    dayTmp->text = Words::Of("9_Popups/DAILY_LOGIN.DAY_X", "Day {VALUE}").With("{VALUE}", number);
    claimAnimator->Play(isClaimed ? "DL_Claimed" : "DL_Empty");
}

void DailyLoginUIRow::RunClaimAnimation() { claimAnimator->Play("DL_Claim"); }

void DailyLoginUIRow::ViewReward() {
    // An active box is what tells that the day is still wrapped; gifts shown bare need no bubble.
    if (box->Owner().IsActive() && !Controller::IsSecret()) BubbleManager::ShowRewardBubble(box->Owner(), box->MultipleReward().rewardDatas);
}

// --- The calendar -------------------------------------------------------------------------------------

void DailyLoginPopup::OnShow() {
    InGamePopupBase::OnShow();
    Init();
}

void DailyLoginPopup::OnUpdate() {
    // Redraws once when the day turns while the popup is open, as Init takes over the new day.
    // While a gift opens it keeps off, because Init would lift the lock too early; the day is then
    // caught up with by the Init that ends the opening.
    if (!IsShowing() || lockGo->IsActive() || !SystemRealTime::GetServerTimeSuccess() || shownDay_ == Controller::Today()) return;
    Controller::CheckAndResetData(true);
    Init();
}

void DailyLoginPopup::Init() {
    shownDay_ = Controller::Today();
    const std::vector<MultipleRewardData> days = Controller::GetRewardDatas();
    // Today's row is the one to claim or, failing that, the one claimed last. At most one index
    // has either status, so no two rows are marked.
    const RewardStatus today = Controller::HasDailyRewardToClaim() ? RewardStatus::CanClaim : RewardStatus::LastClaimed;
    for (int i = 0; i < std::ssize(dailyLoginUIRows); ++i) {
        DailyLoginUIRow& row = *dailyLoginUIRows[std::size_t(i)];
        const RewardStatus status = Controller::GetStatusOfReward(i);
        row.Owner().SetActive(i < std::ssize(days));
        if (i < std::ssize(days)) row.Init(days[std::size_t(i)], status, i + 1, status == today);
    }
    // Also ends the lock that ShowClaimed has set.
    lockGo->SetActive(false);
    claimBtn->SetIsGrey(!Controller::HasDailyRewardToClaim());
    claimByAdsBtn->SetIsGrey(!Controller::HasDailyRewardAdsToClaim());
    // The 2 must agree with the times that ClaimByAds hands to ClaimNext.
    doubleClaimBtnText->text = Words::Of("0_Shared/X_BONUS", "x{VALUE} Bonus").With("{VALUE}", 2);
}

bool DailyLoginPopup::CanClaim(bool hasReward) {
    // Asked again at the touch, since the connection or the day may have changed since the buttons
    // were drawn. A missing connection is told first.
    if (!SystemRealTime::IsConnected()) Notify::Instance().UnConnectToServer();
    else if (!hasReward) Notify::Instance().ShowText("Reward already claimed!");
    else return true;
    return false;
}

void DailyLoginPopup::OnClaim() {
    if (!CanClaim(Controller::HasDailyRewardToClaim())) return;
    ShowClaimed(Controller::Claim());
}

void DailyLoginPopup::OnClaimByAds() {
    if (!CanClaim(Controller::HasDailyRewardAdsToClaim())) return;
    // The claim stands outside the test of self: whoever has watched the video is paid even if the
    // popup is gone, and just the showing is left out.
    AdsManager::ShowVideoReward(RewardAdsType::Daily_Login_RW, [self = Ref(this)] {
        // What the video is worth shows once it is over: meanwhile the plain gift may have been taken.
        auto reward = Controller::ClaimByAds();
        if (self) self->ShowClaimed(std::move(reward));
    }, "DAILY_LOGIN", DataManager::Instance().CurrentLevel());
}

void DailyLoginPopup::ShowClaimed(std::optional<MultipleRewardData> reward) {
    // Empty when nothing was left to claim after all, for instance because the day's bonus went
    // while the video ran.
    if (!reward) return Notify::Instance().ShowText("Something wrong! Try again later!");
    constexpr float kOpening = 0.4f;
    // The controller has already moved on, so the row just paid is the one that reads LastClaimed:
    // after the first claim progress is 1 and row 0 runs.
    for (int i = 0; i < std::ssize(dailyLoginUIRows); ++i)
        if (Controller::GetStatusOfReward(i) == RewardStatus::LastClaimed) dailyLoginUIRows[std::size_t(i)]->RunClaimAnimation();
    lockGo->SetActive(true);
    // The gift is paid and saved by now; the 0.4 seconds just let the animation be seen. The
    // reward is copied into the callback, as the parameter is gone by then.
    Tween::Sequence(this).SetRealTime().InsertCall(kOpening, [this, reward = *reward] {
        Init();
        HandOver(reward);
    });
}

void DailyLoginPopup::HandOver(const MultipleRewardData& reward) {
    // Taken out before OnClose, so that what waits for the popup to close is no longer there to
    // run at once; it goes along with the reward's flight instead.
    const auto afterwards = std::exchange(onCloseAction, {});
    OnClose();
    MenuUI::FlyOnceSeen(RewardPopup::PresentBundle(reward), afterwards);
    // Progress and notice have changed with the claim, so listeners get to draw themselves anew.
    LiveEvents::changed.RaiseGuarded();
}

void DailyLoginPopup::ShowSample() {
    // Opens with the player's real state first; the loop then draws over it two claimed days, a
    // third as today and the rest still to come.
    OnShow();
    const std::vector<MultipleRewardData> days = Controller::GetRewardDatas();
    // Rows and configured days may differ in number, so the smaller one bounds both indexes.
    for (int i = 0; i < std::min(std::ssize(dailyLoginUIRows), std::ssize(days)); ++i)
        dailyLoginUIRows[std::size_t(i)]->Init(days[std::size_t(i)], i < 2 ? RewardStatus::Claimed : RewardStatus::None, i + 1, i == 2);
    // After OnShow, whose Init may have greyed them.
    for (const Ref<ButtonUIBase>& button : {claimBtn, claimByAdsBtn}) button->SetIsGrey(false);
}

}  // namespace talmo::DailyLogin
