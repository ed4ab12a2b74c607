#include "events/season_pass/quorell_pass_log.h"

#include <algorithm>

#include "app/localization/texts.h"
#include "data/config/orlek_config.h"
#include "data/save/data_manager.h"
#include "engine/core/log.h"
#include "events/season_pass/quorell_pass.h"
#include "foundation/sdk/f_data_pool.h"
#include "foundation/text/characters.h"
#include "services/notifications/push_notification.h"
#include "services/start/outside_services.h"

namespace talmo {
namespace QuorellPassLog {
namespace {

void Report(std::string event, std::string_view what, int value) {
    OutsideEvent report{std::move(event), {}};
    report.values[what] = Value(value);
    OutsideAnalytics::OnEvent.RaiseGuarded(report);
}

}  // namespace

Words GetPassName(int theme) {
    return theme == 0 ? Words("Zerurir Pass") : Words::Of("9_Popups/PASS_NAME.PREMIUM_PASS", "Premium Pass");
}

void LogStartEvents() {
    const int days = int(QuorellPass::SecondsLeft() / 86'400);
    Log::Info("[Quorell Pass] Log Start - EventDayRemain [" + std::to_string(days) + "]!");
    Report("QuorellPass_Start", "Event_Day_Remain", days);
}

void LogFinishEvents() {
    const int tier = QuorellPass::Now().tier;
    const bool isGolden = QuorellPass::Data().IsGolden();
    const auto& bought = DataManager::Instance().Game().productPurchased;
    const bool hadPass = std::ranges::any_of(bought, [](const ProductPurchase& one) {
        return one.productId.find("quorell_pass") != std::string::npos;
    });
    Log::Info("[Quorell Pass] Log Finish - Max Tier [" + std::to_string(tier) + "]!");
    Report("QuorellPass_Finish", "Max_Tier", tier);
    Log::Info(std::string("[Quorell Pass] Log Finish - Is Paid [") + (bought.empty() ? "Free" : "Paid") + "]!");
    Log::Info(std::string("[Quorell Pass] Log Finish - Is Paid Golden Before [") + (hadPass ? "True" : "False") + "]!");
    Log::Info(std::string("[Quorell Pass] Log Finish - Is Golden [") + (isGolden ? "True" : "False") + "]!");
    Report("QuorellPass_Finish", "Is_QuorellPass_User", isGolden);
}

void LogActivateGoldenEvents() {
    const int tier = QuorellPass::Now().tier;
    Report("QuorellPass_Activate", "Current_Tier", tier);
    Log::Info("[Quorell Pass] Log Activate - Current Tier [" + std::to_string(tier) + "]!");
}

}  // namespace QuorellPassLog

// --- Reminders: some each month, and one that rewards wait ----------------------------------------------

namespace {

using namespace ZeroZuzirizo_Popup::Pass;

// They need the configuration's leave; what it hasn't allowed yet is scheduled when it arrives.
bool CanPush() { return !PushNotification::IsNull() && OrlekConfig::GetConfigSuccess() && ScDeleteAllPush::CanPushEvent("quorell pass"); }

// Some that are scheduled anew together: those that an earlier run has left go first.
class Reminders {
public:
    explicit Reminders(const char* key) : key_(key) {}

    bool Wait() const { return std::ranges::any_of(Ids(), &IsScheduled); }
    void Clear() {
        for (int id : Ids())
            if (IsScheduled(id)) PushNotification::Instance().RemoveScheduledNotification(id);
        FDataPool::Instance().Delete(key_);
    }
    void Add(const Words& title, const Words& content, DateTime time) {
        std::vector<int> ids = Ids();
        ids.push_back(PushNotification::Instance().CreateNotification(title, content, time));
        FDataPool::Instance().Save(key_, ids);
    }

private:
    static bool IsScheduled(int id) { return PushNotification::Instance().IsScheduled(id); }
    std::vector<int> Ids() const { return FDataPool::Instance().GetOrDefault(key_, std::vector<int>()); }
    const char* key_;
};
Reminders monthly("QuorellPass_StaticNotifications"), claimReward("QuorellPass_ClaimRewardNotification");

Words NameOfMonth() { return QuorellPassLog::GetPassName(DateTime::UtcNow().Month()); }

void CreateStaticEventNotifications() {
    if (!CanPush()) return;
    const DateTime today = DateTime::UtcNow(), now = DateTime::Now();
    const DateTime firstDay(today.Year(), today.Month(), 1), end = firstDay.AddMonths(1) - TimeSpan{1};
    const Words name = NameOfMonth(), loudName = UpperCase(name);
    monthly.Clear();
    if (now < end) monthly.Add(QuorellPass_NotiFinishPassTitle(loudName), QuorellPass_NotiFinishPassContent(), end);
    monthly.Add(QuorellPass_NotiStartPassTitle(loudName), QuorellPass_NotiStartPassContent(name), end);
    for (int days : {7, 14, 21})
        if (const DateTime evening = firstDay.AddDays(days).AddHours(19); now < evening)
            monthly.Add(QuorellPass_NotiNotifyTitle(), QuorellPass_NotiNotifyContent(name), evening);
    Log::Info("Created quorell pass static events success!");
}

void CreateClaimRewardNotifications() {
    if (!CanPush() || DataManager::IsNull()) return;
    claimReward.Clear();
    if (!QuorellPass::IsUnlocked() || QuorellPass::GetUnclaimedRewards() == 0) return;
    claimReward.Add(QuorellPass_NotiClaimRewardTitle(), QuorellPass_NotiClaimRewardContent(NameOfMonth()), DateTime::Now().AddHours(3));
}

void ScheduleAll() {
    CreateStaticEventNotifications();
    CreateClaimRewardNotifications();
}

const SignalToken onCleared = PushNotification::OnCleared.Add(&ScheduleAll);
const std::uint64_t onConfig = OrlekConfig::OnUpdateFromNet().Add(&ScheduleAll);
const SignalToken onClaimed = QuorellPass::OnClaimRewardEvent.Add(&CreateClaimRewardNotifications);
const SignalToken onPremium = QuorellPass::OnGoldenActiveEvent.Add(&CreateClaimRewardNotifications);
const SignalToken onKeys = QuorellPass::OnIncreaseKey.Add([](int, int) {
    if (CanPush() && !claimReward.Wait()) CreateClaimRewardNotifications();
});

}  // namespace
}  // namespace talmo
