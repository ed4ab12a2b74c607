// A live event that the game doesn't have: fireflies sit on the boards, the HUD counts them, and after a won level the
// server pays for those that were caught, even if its answer gets lost. It sells lanterns. It shows that an event needs nothing beyond its own files.
#include "data/catalogue/reward_data.h"
#include "data/save/data_manager.h"
#include "engine/script/state.h"
#include "net/claims/claims.h"
#include "net/events/live_event.h"
#include "shop/catalogue/feature_products.h"

namespace talmo {
namespace {

struct FireflyStatus {
    RECORD(FireflyStatus)
    FIELD(int, onBoard) = 0;
    FIELD(int, coinsForEach) = 0;
    FIELD(std::vector<std::string>, sales);  // that the server has granted
};

struct CSSellFireflies : CSMessageWaitLoginSuccess {
    MESSAGE(CSSellFireflies, CSMessageWaitLoginSuccess, "cs_sell_fireflies")
    FIELD(int, caught) = 0;
    FIELD(std::string, sale);
};

FireflyStatus status;

void TakeStatus(const Value& part);
void Sell();

const LiveEvents::Entry fireflies{{
    .name = "fireflies",
    .unlockLevel = [] { return 2; },
    .status = {"fireflies", &TakeStatus},
    .item = {.id = [] { return "e.900.0"; },
             .canSpawn = [] { return status.onBoard > 0; },
             .drawAmount = [] { return status.onBoard; }},
    .afterWin = [](int) { Sell(); },
    .forget = [] { status = {}; },
    .icon = "star",
    .button = {.place = HomePlace::Left, .isShown = [] { return status.onBoard > 0; }},
}};

const Claims::Kind sales{{
    .of = "fireflies",
    .pay = [](const OpenClaim& sale) {
        DataManager::Instance().AddReward(sale.rewards, SourceSinkTypeEnum::WinGame, "Fireflies", "Sold", false);
    },
}};

void TakeStatus(const Value& part) {
    Json::Read(part, status);
    Claims::Settle("fireflies", [](const OpenClaim& sale) {
        return std::ranges::count(status.sales, sale.step) > 0 ? Claims::Fate::Granted : Claims::Fate::Refused;
    });
}

void Sell() {
    CSSellFireflies request;
    request.caught = fireflies->itemsCaught;
    request.sale = std::to_string(DataManager::Instance().CurrentLevel());
    const RewardData coins(RewardItemType::Coin, request.caught * status.coinsForEach);
    Claims::Send({"fireflies", "", request.sale, {coins}}, request, 5, [caught = request.caught](const CSSCResponse& answer) {
        if (answer.success) fireflies->gain += caught;
    });
}

int lanterns = 0;
const FeatureProducts products{{
    .products = {{"firefly_lantern_1_99", "1.99$"}},
    .rewards = [](int) { return std::vector<RewardData>{{RewardItemType::Coin, 100'000}}; },
    .onGranted = [](int) { ++lanterns; },
}};
const StateValue bought("lanterns", [] { return Value(lanterns); });

}  // namespace
}  // namespace talmo
