// Why a level stands still, which live events may show, when the weekend's sale comes, and a point for the duel.
#include "app/scenes/pause_controller.h"
#include "data/save/data_manager.h"
#include "developer/calls.h"
#include "engine/core/json.h"
#include "events/duel/duel_messages.h"
#include "home/schedule/show_sequential_events.h"
#include "shop/catalogue/weekend_loop_pack.h"

namespace talmo {
namespace {

void LogEvents() { std::puts(ShowSequentialEvents::ShowSeqEventsManager::Instance().GetDebugStr().c_str()); }
void LogWeekendSale() { std::puts(WeekendLoopPackService::GetDebugStr().c_str()); }

// As if the last sale were long over.
void RenewWeekendSale() {
    const auto& sale = DataManager::Instance().Game().weekendLoopPackData;
    if (sale) sale->packSaleIndex = 0;
    WeekendLoopPackService::CheckAndRenewPackData();
    std::puts(sale ? Json::Write(*sale).c_str() : "There is no sale now");
}

void TestClaimScore() {
    CsClaimDuelScore report;
    report.score = 1;
    report.Send();
}

const ScriptStep steps[] = {
    {"call LogPauseReasons", &Call<&PauseController::LogAll>},
    {"call LogEvents", &Call<&LogEvents>},
    {"call LogWeekendSale", &Call<&LogWeekendSale>},
    {"call RenewWeekendSale", &Call<&RenewWeekendSale>},
    {"call TestClaimScore", &Call<&TestClaimScore>},
};

}  // namespace
}  // namespace talmo
