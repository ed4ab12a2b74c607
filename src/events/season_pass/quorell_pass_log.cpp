/*
 * Reports the moments of a pass, its joining, its end and its golden activation, both to the log
 * and to analytics. The functions read the pass as it stands when they are called, so the finish
 * has to be logged while the old pass's data is still there. An analytics event carries a single
 * number here, which is why finishing raises two events of the same name.
 */
#include "events/season_pass/quorell_pass_log.h"

#include <algorithm>

#include "data/save/data_manager.h"
#include "engine/core/log.h"
#include "events/season_pass/quorell_pass.h"
#include "services/start/outside_services.h"

namespace talmo::QuorellPassLog {
namespace {

void Report(std::string event, std::string_view what, int value) {
    OutsideEvent report{std::move(event), {}};
    report.values[what] = Value(value);
    OutsideAnalytics::OnEvent.RaiseGuarded(report);
}

}  // namespace

void LogStartEvents() {
    // Whole days, rounded down: 90'000 seconds give 1, and the last day gives 0.
    const int days = int(QuorellPass::SecondsLeft() / 86'400);
    Log::Info("[Quorell Pass] Log Start - EventDayRemain [" + std::to_string(days) + "]!");
    Report("QuorellPass_Start", "Event_Day_Remain", days);
}

void LogFinishEvents() {
    // The tier being filled, not clamped: a value above kLastTier means that the whole road is
    // complete.
    const int tier = QuorellPass::Now().tier;
    const bool isGolden = QuorellPass::Data().IsGolden();
    const auto& bought = DataManager::Instance().Game().productPurchased;
    const bool hadPass = std::ranges::any_of(bought, [](const ProductPurchase& one) {
        return one.productId.find("quorell_pass") != std::string::npos;
    });
    Log::Info("[Quorell Pass] Log Finish - Max Tier [" + std::to_string(tier) + "]!");
    Report("QuorellPass_Finish", "Max_Tier", tier);
    // "Paid" stands for any bought product, not just a pass.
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

}  // namespace talmo::QuorellPassLog
