// A live event that the game doesn't have: fireflies sit on the boards, the HUD counts them, and after a won level the
// server pays for those that were caught. It shows that an event needs nothing beyond its own files.
#include "data/catalogue/reward_data.h"
#include "data/save/data_manager.h"
#include "net/events/live_event.h"
#include "net/messages/gated_message.h"
#include "net/session/future.h"

namespace talmo {
namespace {

struct FireflyStatus {
    RECORD(FireflyStatus)
    FIELD(int, onBoard) = 0;
    FIELD(int, coinsForEach) = 0;
};

struct CSSellFireflies : CSMessageWaitLoginSuccess {
    MESSAGE(CSSellFireflies, CSMessageWaitLoginSuccess, "cs_sell_fireflies")
    FIELD(int, caught) = 0;
};

FireflyStatus status;

void Sell();

const LiveEvents::Entry fireflies{{
    .name = "fireflies",
    .unlockLevel = [] { return 2; },
    .status = {"fireflies", [](const Value& part) { Json::Read(part, status); }},
    .item = {.id = [] { return "e.900.0"; },
             .canSpawn = [] { return status.onBoard > 0; },
             .drawAmount = [] { return status.onBoard; }},
    .afterWin = [](int) { Sell(); },
    .forget = [] { status = {}; },
    .icon = "star",
    .button = {.place = HomePlace::Left, .isShown = [] { return status.onBoard > 0; }},
}};

void Sell() {
    CSSellFireflies sale;
    sale.caught = fireflies->itemsCaught;
    sale.SendIfHasSessionAndLoginSuccess(FFuture::PROCESSED, 600, [caught = sale.caught](const CSSCResponse& answer) {
        if (!answer.success) return;
        fireflies->gain += caught;
        DataManager::Instance().AddReward({RewardData(RewardItemType::Coin, caught * status.coinsForEach)},
                                          SourceSinkTypeEnum::WinGame, "Fireflies", "Sold", true);
    });
}

}  // namespace
}  // namespace talmo
