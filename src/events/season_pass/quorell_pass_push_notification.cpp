// The season pass's reminders: some each month, and one that rewards wait.
#include <algorithm>

#include "app/localization/texts.h"
#include "data/config/orlek_config.h"
#include "data/save/data_manager.h"
#include "engine/core/language.h"
#include "events/season_pass/pass_texts.h"
#include "events/season_pass/quorell_pass.h"
#include "foundation/text/characters.h"
#include "services/notifications/push_notification.h"

namespace talmo {
namespace {

using namespace ZeroZuzirizo_Popup::Pass;

// They need the configuration's leave; what it hasn't allowed yet is scheduled when it arrives. Nobody is reminded of a
// pass that he can't open yet.
bool CanPush() {
    return !PushNotification::IsNull() && OrlekConfig::GetConfigSuccess() && ScDeleteAllPush::CanPushEvent("quorell pass") &&
           !DataManager::IsNull() && QuorellPass::IsUnlocked();
}

// Two groups, so that the claim reminder can be cleared and set anew without touching the monthly
// ones.
Reminders monthly("QuorellPass_StaticNotifications"), claimReward("QuorellPass_ClaimRewardNotification");

Words NameOfMonth() { return ZeroZuzirizo_QuorellPass::GetPassName(DateTime::UtcNow().Month()); }

// Builds the month's reminders from nothing each time, so it may be called again whenever the
// language, the configuration or the schedule changes. Without leave it returns before the
// clearing and keeps what was there.
void CreateStaticEventNotifications() {
    if (!CanPush()) return;
    const DateTime today = DateTime::UtcNow(), now = DateTime::Now();
    // The end lies just before the first of the next month, so it still belongs to this one.
    const DateTime firstDay(today.Year(), today.Month(), 1), end = firstDay.AddMonths(1) - TimeSpan{1};
    const Words name = NameOfMonth(), loudName = UpperCase(name);
    monthly.Clear();
    if (now < end) monthly.Add(QuorellPass_NotiFinishPassTitle(loudName), QuorellPass_NotiFinishPassContent(), end);
    monthly.Add(QuorellPass_NotiStartPassTitle(loudName), QuorellPass_NotiStartPassContent(name), end);
    // Counted from the 1st, these are the 8th, 15th and 22nd at 19:00. Evenings that have passed
    // are left out: on the 10th only the last two are added.
    for (int days : {7, 14, 21})
        if (const DateTime evening = firstDay.AddDays(days).AddHours(19); now < evening)
            monthly.Add(QuorellPass_NotiNotifyTitle(), QuorellPass_NotiNotifyContent(name), evening);
    Log::Info("Created quorell pass static events success!");
}

void CreateClaimRewardNotifications() {
    if (!CanPush()) return;
    // Cleared before the count is checked, so that claiming the last reward also takes back its
    // reminder.
    claimReward.Clear();
    if (QuorellPass::GetUnclaimedRewards() == 0) return;
    // The three hours run from the latest call, so each claim that leaves something waiting moves
    // the reminder on.
    claimReward.Add(QuorellPass_NotiClaimRewardTitle(), QuorellPass_NotiClaimRewardContent(NameOfMonth()), DateTime::Now().AddHours(3));
}

void ScheduleAll() {
    CreateStaticEventNotifications();
    CreateClaimRewardNotifications();
}

const SignalToken onLanguage = Language::OnChange().Add(&ScheduleAll);
const SignalToken onCleared = PushNotification::OnCleared.Add(&ScheduleAll);
const std::uint64_t onConfig = OrlekConfig::OnUpdateFromNet().Add(&ScheduleAll);
const SignalToken onClaimed = QuorellPass::OnClaimRewardEvent.Add(&CreateClaimRewardNotifications);
const SignalToken onPremium = QuorellPass::OnGoldenActiveEvent.Add(&CreateClaimRewardNotifications);
// The amounts don't matter, as the reminders read the pass itself. Unlike the handlers above, this
// one leaves the schedule alone while claimReward.Wait() holds.
const SignalToken onKeys = QuorellPass::OnIncreaseKey.Add([](int, int) {
    if (CanPush() && !claimReward.Wait()) ScheduleAll();
});

}  // namespace
}  // namespace talmo
