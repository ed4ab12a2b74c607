// Why a level stands still, why a swipe turns no page, which live events may show, when the weekend's sale comes, and a
// point for the duel.
#include "app/scenes/pause_controller.h"
#include "app/scenes/scene_controller.h"
#include "app/widgets/lock_action_manager.h"
#include "data/save/data_manager.h"
#include "developer/calls.h"
#include "engine/core/json.h"
#include "events/duel/duel_messages.h"
#include "foundation/text/any_text.h"
#include "home/pages/page_manager.h"
#include "home/schedule/show_sequential_events.h"
#include "shop/catalogue/weekend_loop_pack.h"

namespace talmo {
namespace {

// A swipe needs the first two true and the others false.
void LogSwipeReasons() {
    const auto word = [](bool value) { return AnyText(value).text; };
    const LockActionManager* lock = LockActionManager::Instance();
    Log::Info("NoPopup:" + word(SceneController::Instance().PopupShowing <= 0) +
              " NoInputLock:" + word(!lock || lock->LockCount() <= 0) +
              " InFlow:" + word(PageManager::isQueuePlaying()) + " LockSwipe:" + word(PageManager::LockSwipe));
}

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
    {"call LogSwipeReasons", &Call<&LogSwipeReasons>},
    {"call LogEvents", &Call<&LogEvents>},
    {"call LogWeekendSale", &Call<&LogWeekendSale>},
    {"call RenewWeekendSale", &Call<&RenewWeekendSale>},
    {"call TestClaimScore", &Call<&TestClaimScore>},
};

}  // namespace
}  // namespace talmo
