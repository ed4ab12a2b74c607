// A live event that the game doesn't have: whoever has joined finds fireflies on the boards, and the HUD counts them. After a
// won level the server adds them up and pays for them, whatever gets lost on the way: with coins, and with sparks, which only
// this event has. It sells lanterns, and its popup is downloaded. It shows that an event needs nothing
// beyond its own files, also to have the end of its edition told.
#include "app/invitations/join_popup.h"
#include "app/popups/popups_loader.h"
#include "app/rewards/reward_ui.h"
#include "data/catalogue/own_currency.h"
#include "data/catalogue/reward_data.h"
#include "data/save/data_manager.h"
#include "engine/script/state.h"
#include "foundation/time/system_real_time.h"
#include "net/claims/claims.h"
#include "net/claims/reports.h"
#include "net/events/live_event.h"
#include "shop/catalogue/feature_products.h"

namespace talmo {

class FirefliesPopup : public InGamePopupBase {
    COMPONENT(FirefliesPopup, InGamePopupBase);
    static constexpr std::string_view File = "Fireflies Popup";
    FIELD(Ref<RewardUI>, prize);

    void OnShow() override {
        InGamePopupBase::OnShow();
        prize->Init(RewardData("Spark", 3));
    }
};

class FirefliesJoinPopup : public JoinPopup {
    COMPONENT(FirefliesJoinPopup, JoinPopup);
    static constexpr std::string_view File = "Join the fireflies";

protected:
    void GoOn() override { GoOnTo(Popups::Get<FirefliesPopup>()); }
};
DESCRIBE(FirefliesPopup)
DESCRIBE(FirefliesJoinPopup)

namespace {

int sparks = 0;
const OwnCurrency spark({.name = "Spark", .number = 900, .picture = "sparkles", .add = [](int more) { sparks += more; }});
const StateValue caughtSparks("sparks", [] { return Value(sparks); });

struct FireflyStatus {
    RECORD(FireflyStatus)
    FIELD(bool, isJoined) = false;
    FIELD(int, total) = 0;                   // caught by the player
    FIELD(int, onBoard) = 0;
    FIELD(int, coinsForEach) = 0;
    FIELD(std::vector<std::string>, sales);  // that the server has granted
    FIELD(std::int64_t, timeLeft) = 0;       // ms
};

PLAIN_REQUEST(CSJoinFireflies, "cs_join_fireflies")

struct CSCountFireflies : CSMessageWaitLoginSuccess {
    MESSAGE(CSCountFireflies, CSMessageWaitLoginSuccess, "cs_count_fireflies")
    FIELD(int, caught) = 0;
};

struct CSSellFireflies : CSMessageWaitLoginSuccess {
    MESSAGE(CSSellFireflies, CSMessageWaitLoginSuccess, "cs_sell_fireflies")
    FIELD(int, caught) = 0;
    FIELD(std::string, sale);
};

FireflyStatus status;
DateTime end;

void TakeStatus(const Value& part);
void Sell();

const LiveEvents::Entry fireflies{{
    .name = "fireflies",
    .unlockLevel = [] { return 2; },
    .takesPart = [] { return status.isJoined; },
    .status = {"fireflies", &TakeStatus},
    .join = [] { return std::make_shared<CSJoinFireflies>(); },
    .isJoined = [] { return status.isJoined; },
    .points = [] { return status.isJoined ? std::optional(EventPoints{&status.total, end}) : std::nullopt; },
    .item = {.id = [] { return "e.900.0"; },
             .drawAmount = [] { return status.onBoard; },
             .needs = EventItem::Link::None},
    .run = {.end = [] { return end; }, .reached = [] { return EventRun::Some(int(status.sales.size())); }},
    .afterWin = [](int) {
        Reports::SendCaught("fireflies", &CSCountFireflies::caught);
        Sell();
    },
    .forget = [] { status = {}, end = {}; },
    .icon = "star",
    .button = {.place = HomePlace::Left, .isShown = [] { return status.onBoard > 0; },
               .secondsLeft = [] { return SystemRealTime::GetSecondsUntilEndDay(end); },
               .open = [] {
                   if (status.isJoined) Popups::Get<FirefliesPopup>().OnShow();
                   else Popups::Get<FirefliesJoinPopup>().OnShow();
               },
               .popup = "Fireflies Popup"},
}};

const Claims::Kind sales{{
    .of = "fireflies",
    .pay = [](const OpenClaim& sale) {
        DataManager::Instance().AddReward(sale.rewards, SourceSinkTypeEnum::WinGame, "Fireflies", "Sold", false);
    },
}};

void TakeStatus(const Value& part) {
    if (const JsonError error = Json::Read(part, status)) throw std::runtime_error("Fireflies: " + error.Text());
    end = SystemRealTime::EndAfter(status.timeLeft);
    Claims::Settle("fireflies", [](const OpenClaim& sale) {
        return std::ranges::count(status.sales, sale.step) > 0 ? Claims::Fate::Granted : Claims::Fate::Refused;
    });
    Reports::Settle("fireflies");
}

void Sell() {
    CSSellFireflies request;
    request.caught = fireflies->itemsCaught;
    request.sale = std::to_string(DataManager::Instance().CurrentLevel());
    const RewardData coins(RewardItemType::Coin, request.caught * status.coinsForEach);
    Claims::Send({"fireflies", "", request.sale, {coins, RewardData(spark.Name(), 3)}}, request, 5, [caught = request.caught](const Claims::Ending& ending) {
        if (ending.isGranted) fireflies->gain += caught;
        return false;  // he sees the prize at home
    });
}

int lanterns = 0;
const FeatureProducts products{{
    .products = {{"firefly_lantern_1_99", "1.99$"}},
    .rewards = [](int) { return std::vector<RewardData>{{RewardItemType::Coin, 100'000}}; },
    .onGranted = [](int) { ++lanterns; },
}};
const StateValue bought("lanterns", [] { return Value(lanterns); });
const StateValue total("firefliesTotal", [] { return Value(status.total); });

}  // namespace
}  // namespace talmo
