/*
 * Sells products for real money and turns what the store reports into rewards, a record in the
 * player's data and reports to server and analytics. Buy keeps the caller in waiting_, and
 * BuyProductID writes what was shown into an Order that travels through the store as a note. The
 * store's signals lead back to ProcessPurchase, which has BuyComplete record and grant the
 * purchase. The list productPurchased in the save decides whether a transaction was granted
 * before. The order of steps matters: record, reward, save, and only then Confirm, in
 * ConfirmOnceSaved.
 */
#include "shop/purchase/purchaser.h"

#include "app/scenes/play_scene_manager.h"
#include "data/save/data_manager.h"
#include "engine/core/files.h"
#include "engine/core/json.h"
#include "engine/core/listening.h"
#include "engine/core/scene.h"
#include "foundation/text/any_text.h"
#include "foundation/time/system_real_time.h"
#include "net/claims/kept_requests.h"
#include "services/ads/ads_manager.h"
#include "services/analytics/f_data.h"
#include "services/start/outside_services.h"
#include "shop/store/stand_in_store.h"

namespace talmo {

DESCRIBE(Purchaser)

namespace {

using enum Product::Family;

// A purchase that removes ads may come again at each start, on this device or another one. Only the one that was begun
// here and not yet received brings its coins and boosters.
enum class BuyProductStep { Default, Buying, Received };
constexpr std::string_view kRemoveAdsStep = "buy_remove_ads_step";
// The step is stored as its number, so it survives a restart. Reordering BuyProductStep would give
// numbers already stored on devices another meaning.
BuyProductStep RemoveAdsStep() { return BuyProductStep(Preferences::GetInt(kRemoveAdsStep)); }
void SetRemoveAdsStep(BuyProductStep step) { Preferences::SetInt(kRemoveAdsStep, int(step)); }

// The store gives it back with the purchase, however late.
struct Order : MultipleRewardData {  // what the player saw
    RECORD_FROM(Order, MultipleRewardData)
    FIELD(int, sale) = 0;  // of the weekend pack, which comes again every week
};

// A note that can't be read gives a default Order rather than a half-filled one. Empty rewards
// then mean "not known" to ContentOf, and sale 0 means "no particular sale" to Grant.
Order ReadOrder(const std::string& note) {
    Order order;
    if (!note.empty() && Json::Read(note, order)) return {};
    return order;
}

// 0 stands for every product outside the weekend pack's family, and for a player without weekend
// data. Grant relies on this: a value other than 0 proves that weekendLoopPackData is there.
int SaleOf(const Product& product) {
    const auto& sale = DataManager::Instance().Game().weekendLoopPackData;
    return sale && product.family == Product::Family::WeekendLoop ? sale->packSaleIndex : 0;
}

bool RemovesAds(const std::string& productId) {
    const Product* product = IAPKey::Find(productId);
    return product && product->family == Product::Family::RemoveAds;
}

void StopAdsForGood() {
    Preferences::SetInt("RemoveAds", 1);
    AdsManager::SetRemoveAds();
}

// A skin's content isn't in the catalogue's rewards but comes from the hook, asked at this moment.
// If it answers 4, the content is one skin of form 4; form 0 is valid too, and a negative answer
// gives no reward at all.
std::vector<RewardData> ContentOf(const Product& product) {
    if (product.family != Product::Family::Skin) return IAPKey::ToPurchaseRewardData(product);
    const int form = Skins::soldAs(product.id);
    if (form >= 0) return {{RewardItemType::Skin, 1, form}};
    Log::Error("No skin is known for " + product.id);
    return {};
}

// What the order carries wins over the catalogue, which is asked only when the note is empty,
// unreadable or lists no rewards.
std::vector<RewardData> ContentOf(const Product& product, const std::string& note) {
    const Order order = ReadOrder(note);
    return order.rewardDatas.empty() ? ContentOf(product) : order.rewardDatas;
}

// Null until the store has opened, and for ids it doesn't offer. Callers have to manage without a
// price in both cases.
const StoreProduct* Sold(const std::string& productId) {
    const bool isReady = !Purchaser::IsNull() && Purchaser::Instance().IsInitialized();
    return isReady ? Store::Current().Find(productId) : nullptr;
}

std::string Place() {
    return "Scene: " + (PlaySceneManager::IsNullUnchecked() ? Scenes::ActiveName()
                                                            : std::string(NameOf(PlaySceneManager::Instance().currentScene)));
}

// Tells the game's server, analytics and the campaign's service of a sale.
struct CSBuyIAP : CSMessageWaitLoginSuccess {
    MESSAGE(CSBuyIAP, CSMessageWaitLoginSuccess, "cs_buy_inapp")
    FIELD(std::string, productId);
    FIELD(std::string, purchaseToken);
    FIELD(std::string, where);
};

// The space at the end keeps one id from matching a longer one: "purchase gem " is no beginning of
// "purchase gems 17".
std::string ReportOf(const std::string& productId) { return "purchase " + productId + ' '; }  // its key begins so

void TellServer(const StorePurchase& purchase) {
    const Product* product = IAPKey::Find(purchase.productId);
    const bool isKept = product && product->feature && product->feature->mustReachServer;
    // Without a session the message is dropped, unless the product's feature demands that the
    // server hears of it. Those go through KeptRequests instead.
    if (!isKept && !ServerLink::isSessionActive()) return;
    CSBuyIAP message;
    message.productId = purchase.productId;
    message.purchaseToken = purchase.receipt;
    message.where = Place();
    // The transaction id at the end keeps two purchases of one product apart, while IsUnreported
    // needs only the beginning of the key to find either.
    if (isKept) KeptRequests::Send(ReportOf(purchase.productId) + purchase.transactionId, message, false);  // saved with what it brings
    else message.Send();
}

constexpr double kAfterFees = 0.63, kCatalogueAfterFees = 0.6899999976158142;

bool IsAmong(const std::vector<ProductPurchase>& purchases, const std::string& transactionId) {
    return std::ranges::count(purchases, transactionId, &ProductPurchase::transessionId) > 0;
}
// A purchase without a transaction id never counts as granted. Otherwise one record with an empty
// id would make all later ones without an id look done.
bool IsGranted(const std::string& transactionId) {
    return !transactionId.empty() && IsAmong(DataManager::Instance().Game().productPurchased, transactionId);
}

void TrackAppflyerPurchase(const std::string& productId) {
    const StoreProduct* product = Sold(productId);
    if (!product) return;
    char revenue[64];
    // The revenue is rounded to five decimals by way of text: a price of 9.99 gives 9.99 * 0.63 =
    // 6.29370, which is read back as a number before it is sent.
    std::snprintf(revenue, sizeof revenue, "%.5f", product->price * kAfterFees);
    OutsideEvent event{"af_purchase", {}};
    event.values["af_revenue"] = Value(ToText(*ParseDouble(revenue)));
    event.values["af_content_id"] = Value(productId);
    event.values["af_currency"] = Value(product->currency);
    event.values["af_quantity"] = Value("1");
    Attribution::OnEvent.RaiseGuarded(event);
}

// A product the store doesn't know is reported with price 0 and an empty currency. The event in
// dollars takes its value from the catalogue instead, and is left out when there is no price in
// it.
void ReportSale(const StorePurchase& purchase) {
    TrackAppflyerPurchase(purchase.productId);
    const StoreProduct* product = Sold(purchase.productId);
    const std::string orderId = PayloadJsonData::Of(purchase.receipt).orderId;
    const Sale sale{purchase.productId, Place(), product ? product->price : 0, product ? product->currency : "",
                    purchase.transactionId};
    FData::InAppLog(sale, orderId);
    FData::InAppLog2(sale, orderId, "success");
    if (const auto price = IAPKey::TryGetUsdPrice(purchase.productId)) {
        OutsideEvent event{"in_app_purchase", {}};
        event.values["iap_revenue"] = Value(purchase.productId);
        event.values["currency"] = Value("USD");
        // A catalogue price of 4.99 is reported as about 3.44.
        event.values["value"] = Value(double(*price) * kCatalogueAfterFees);
        OutsideAnalytics::OnEvent.RaiseGuarded(event);
    }
}

// Tells what a recorded purchase gave. Known content is returned even when it is empty, as for a
// removal of ads that was only restored; otherwise it is worked out from the note or the
// catalogue.
std::vector<RewardData> BroughtBy(const ProductPurchase& purchase, const std::vector<ProductPurchase>& others) {
    if (purchase.isContentKnown) return purchase.rewards;
    // Recorded by an older version, which sold the removal of ads only once.
    const Product* product = IAPKey::Find(purchase.productId);
    // Without known content, a removal of ads brings nothing if the other record already holds any
    // removal, whichever of the products it was.
    const bool isSecondRemoval = RemovesAds(purchase.productId) && std::ranges::any_of(others, &RemovesAds, &ProductPurchase::productId);
    return product && !isSecondRemoval ? ContentOf(*product, purchase.note) : std::vector<RewardData>();
}

// What an event sells is of no use in the next one.
bool IsOfUse(const ProductPurchase& purchase, const SoldByFeature& feature) {
    constexpr int kEventDays = 7;  // of those that don't name theirs
    // Ids are compared only when both sides have one. A purchase that recorded none falls through
    // to the limit in days, even if the feature can name its current event.
    if (feature.eventId && !purchase.eventId.empty()) return purchase.eventId == feature.eventId();
    // The limit is exact to the time of day: bought on the 1st at 12:00, it still counts on the
    // 8th at 11:59 but not at 12:00.
    return SystemRealTime::DateTimeNow() < DateTime(purchase.purchaseDate).AddDays(kEventDays);
}

// Used for purchases carried over from another record, which may be old, hence the test with
// IsOfUse. Grant calls onGranted itself, without that test.
void TellFeature(const ProductPurchase& purchase) {
    const Product* product = IAPKey::Find(purchase.productId);
    if (!product || !product->feature || !product->feature->onGranted) return;
    Guarded("What a product changes", [&] {
        if (IsOfUse(purchase, *product->feature)) product->feature->onGranted(product->index);
    });
}

// What the record of another device or account lacks was paid for, too.
[[maybe_unused]] const SignalToken takenOver = DataManager::OnTakeOverEvent.Add([](const TakeOver& takeOver) {
    // Another account keeps its own record, with what was bought there. A guest's is left behind for good.
    const bool isLeftBehind = takeOver.before.userData->bind_id.empty();
    // An empty bind_id marks the guest. Purchases are merged for a guest's record or between two
    // records of the same player; in all other cases both stay as they are.
    if (!isLeftBehind && !takeOver.IsSamePlayer()) return;
    // This is a copy, while now refers to the live record. The second loop can therefore add to
    // now without changing the list it runs over.
    const std::vector<ProductPurchase> before = takeOver.before.gameData->productPurchased;
    std::vector<ProductPurchase>& now = DataManager::Instance().Game().productPurchased;
    const auto credit = [](const ProductPurchase& purchase, const std::vector<RewardData>& rewards) {
        DataManager::Instance().AddReward(rewards, SourceSinkTypeEnum::Buy_In_app, "IAP_Purchase",
                                          "Purchase that another record lacked: " + purchase.productId, false);
    };
    // First come the purchases that only the new record has, then those that only the old one has.
    // A transaction found in both is credited in neither loop.
    for (const ProductPurchase& purchase : now)
        if (!IsAmong(before, purchase.transessionId)) credit(purchase, takeOver.Missing(BroughtBy(purchase, before)));
    for (const ProductPurchase& purchase : before) {
        // Without a transaction id nothing shows whether the new record has the purchase already,
        // so it isn't carried over.
        if (purchase.transessionId.empty() || IsAmong(now, purchase.transessionId)) continue;
        credit(purchase, takeOver.Lost(BroughtBy(purchase, now)));
        // Added only after BroughtBy has searched now: an old removal of ads would otherwise find
        // itself there and count as a second one. Once added, it also stops a repeated transaction
        // in before from being credited again.
        now.push_back(purchase);
        TellFeature(purchase);
    }
    if (AdsManager::IsRemoveAds()) AdsManager::SetRemoveAds();
});

int records = 0;  // of this run: one from the server takes the place of the last
// ConfirmOnceSaved compares this count before and after its wait. A change means that the record
// now loaded may lack the purchase it is waiting for.
[[maybe_unused]] const SignalToken restarted = DataManager::OnRestartGameEvent.Add([] { ++records; });

// Who starts without a network finds the shop open once he has one.
const SignalToken onLogin = DataManager::OnLoginSuccessEvent.Add([] {
    // This does something only after OnInitializeFailed has set isClosed_, so an ordinary login
    // doesn't touch a store that is open or still opening.
    if (!Purchaser::IsNull()) Purchaser::Instance().OpenStoreAgain();
});

}  // namespace

// --- Buying -----------------------------------------------------------------------------------------

void Purchaser::Buy(const std::string& productId, OnSuccess onSuccess) {
    const Product* product = IAPKey::Find(productId);
    Buy(productId, product ? ContentOf(*product) : std::vector<RewardData>(), std::move(onSuccess));
}

void Purchaser::Buy(const std::string& productId, const std::vector<RewardData>& shown, OnSuccess onSuccess, PackType countedAs) {
    if (productId.empty()) return;
    const Product* product = IAPKey::Find(productId);
    if (countedAs == PackType::None && product) countedAs = product->Type();
    Purchaser& self = Instance();
    // There is one slot. A second Buy takes the place of the first caller, whose purchase is still
    // granted when it arrives, but without its callback. It is filled before BuyProductID, which
    // empties it again if nothing can begin.
    self.waiting_ = {productId, countedAs, std::move(onSuccess)};
    self.BuyProductID(productId, shown);
}

void Purchaser::BuyProductID(const std::string& productId, const std::vector<RewardData>& shown) {
    const char* obstacle = !isInitialized_ ? "BuyProductID FAIL. Not initialized."
        : !Store::Current().Find(productId)
        ? "BuyProductID: FAIL. Not purchasing product, either is not found or is not available for purchase" : nullptr;
    // Nothing was asked of the store here, so neither onStartBuyEvent nor onCompleteBuyEvent is
    // raised. The slot is emptied before the event, so that a listener which calls Buy again keeps
    // its own entry.
    if (obstacle) {
        Log::Info(obstacle);
        waiting_ = {};
        return onBuyFailedEvent.RaiseGuarded(productId);
    }
    // A purchase still on its way isn't ordered twice. The caller hears that it is deferred, not
    // that it failed.
    if (IsOnItsWay(productId)) {
        waiting_ = {};
        return onBuyDeferredEvent.RaiseGuarded(productId);
    }
    onStartBuyEvent.RaiseGuarded(productId);
    if (RemovesAds(productId)) {
        // Set before the store is asked. If the purchase comes back without its note, this step
        // alone tells BuyComplete that it was ordered here and not merely restored.
        SetRemoveAdsStep(BuyProductStep::Buying);
        Preferences::Flush();  // the app may end while the player pays
    }
    Log::Info("Purchasing product asychronously: '" + productId + "'");
    Order order;
    order.rewardDatas = shown;
    // The sale is fixed at the time of the order, because the next weekend's may have begun by the
    // time the store delivers.
    if (const Product* product = IAPKey::Find(productId)) order.sale = SaleOf(*product);
    Store::Current().Purchase(productId, Json::Write(order));
}

// One that removes ads stands for both.
bool Purchaser::IsOnItsWay(const std::string& productId) const {
    return std::ranges::any_of(onTheirWay_, [&](const std::string& one) {
        return one == productId || (RemovesAds(one) && RemovesAds(productId));
    });
}

bool Purchaser::HasBought(const std::string& productId) { return DataManager::Instance().HasBoughtIAPKey(productId); }
bool Purchaser::IsUnreported(const std::string& productId) { return KeptRequests::IsAnyOpen(ReportOf(productId)); }

// The store's own text comes first, then the catalogue's price, then "N/A" for an unknown id. A
// store product with an empty price text falls back to the catalogue as well.
std::string Purchaser::GetLocalizedPrice(const std::string& productId) {
    if (const StoreProduct* sold = Sold(productId); sold && !sold->localizedPrice.empty()) return sold->localizedPrice;
    const Product* product = IAPKey::Find(productId);
    return product ? product->price : "N/A";
}

// useFallback is set on every call. When true, the number is the catalogue's price in dollars and
// not in the store's currency, and 0 if the catalogue has none.
double Purchaser::GetLocalizedPriceValue(const std::string& productId, bool& useFallback) {
    const StoreProduct* sold = Sold(productId);
    useFallback = !sold;
    return sold ? sold->price : double(IAPKey::TryGetUsdPrice(productId).value_or(0));
}

std::string Purchaser::GetLocalizedCurrencyType(const std::string& productId) {
    if (const StoreProduct* sold = Sold(productId)) return sold->currency;
    return IAPKey::Find(productId) ? "$" : "";
}

// --- The store's answers ------------------------------------------------------------------------------

void Purchaser::OnEnable() {
    // Only the singleton's own instance listens; a second component would handle every answer of
    // the store once more.
    if (!IsInstance()) return;
    ListenWhileEnabled(Store::OnInitialized, this, &Purchaser::OnInitialized);
    ListenWhileEnabled(Store::OnInitializeFailed, this, &Purchaser::OnInitializeFailed);
    ListenWhileEnabled(Store::OnPurchase, this, &Purchaser::ProcessPurchase);
    ListenWhileEnabled(Store::OnPurchaseDeferred, this, &Purchaser::OnPurchaseDeferred);
    ListenWhileEnabled(Store::OnPurchaseFailed, this, &Purchaser::OnPurchaseFailed);
}

void Purchaser::OnStart() {
    if (!IsInstance()) return;
    // Needs the listeners from OnEnable, or the store's first answers would reach nobody.
    OpenStore();
    if (AdsManager::IsRemoveAds()) AdsManager::SetRemoveAds();
}

void Purchaser::OpenStore() {
    std::vector<Store::Offer> offers;
    for (const Product& product : IAPKey::Products()) offers.push_back({product.id, product.IsConsumable()});
    // An open store is left alone. OpenStoreAgain comes here only after a reported failure, so it
    // doesn't start a second opening while one is still running.
    if (!isInitialized_) Store::Current().Initialize(offers);
}

void Purchaser::OnInitialized() {
    Log::Info("OnInitialized: PASS");
    // Has to be set before the loop: Sold returns null while IsInitialized is false, and no owned
    // removal of ads would be found.
    isInitialized_ = true;
    for (std::string_view id : {IAPKey::packRemoveAds, IAPKey::packRemoveAdsX2})
        if (const StoreProduct* product = Sold(std::string(id)); product && product->isOwned)
            StopAdsForGood();
    onInitPurchaserSuccessEvent.RaiseGuarded();
}

void Purchaser::OnInitializeFailed(const std::string& reason) {
    Log::Info("OnInitializeFailed InitializationFailureReason:" + reason);
    isClosed_ = true;
}

void Purchaser::OnPurchaseDeferred(const std::string& productId) {
    Log::Info("The purchase of " + productId + " is on its way");
    onTheirWay_.insert(productId);
    // The caller's callback is dropped here. When the purchase arrives later through
    // ProcessPurchase, it is granted without it, and onCompleteBuyEvent is raised a second time.
    if (waiting_.productId == productId) waiting_ = {};
    onCompleteBuyEvent.RaiseGuarded(productId);
    onBuyDeferredEvent.RaiseGuarded(productId);
}

void Purchaser::OnPurchaseFailed(const std::string& productId, const std::string& reason) {
    Log::Info("OnPurchaseFailed: FAIL. Product: '" + productId + "', PurchaseFailureReason: " + reason);
    onTheirWay_.erase(productId);
    if (waiting_.productId == productId) waiting_ = {};
    onCompleteBuyEvent.RaiseGuarded(productId);
    onBuyFailedEvent.RaiseGuarded(productId);
    // Only a step of Buying is taken back, so Received stays. A removal that the store later
    // reports without a note then counts as restored again.
    if (RemovesAds(productId) && RemoveAdsStep() == BuyProductStep::Buying) SetRemoveAdsStep(BuyProductStep::Default);
}

void Purchaser::ProcessPurchase(const StorePurchase& purchase) {
    onTheirWay_.erase(purchase.productId);
    // Comes before BuyComplete, so that a kept report is already there when the save with record
    // and reward is made.
    TellServer(purchase);
    const bool isNew = BuyComplete(purchase);
    onCompleteBuyEvent.RaiseGuarded(purchase.productId);
    // The store repeats a purchase until it is confirmed; only the first time may it count as a
    // sale.
    if (isNew) ReportSale(purchase);
    StartTask(ConfirmOnceSaved(purchase));
}

// Takes the purchase by value, because the task goes on after ProcessPurchase has returned and a
// reference might no longer hold.
Task Purchaser::ConfirmOnceSaved(StorePurchase purchase) {
    // Only then: the app may end before, and the purchase comes again. A login may bring a newer record from another
    // device, without it.
    for (bool isSafe = false; !isSafe;) {
        const int record = records;
        co_await Until([] { return DataManager::Instance().IsSaved() && DataManager::Instance().LoginSuccess(); });
        // Suppose records is 0 before the wait and a login makes it 1. If the new record has the
        // transaction, all is well; if not, BuyComplete records and grants it again, and the next
        // round waits for that save, now comparing with 1.
        isSafe = record == records || IsGranted(purchase.transactionId);
        if (!isSafe) BuyComplete(purchase);
    }
    if (RemovesAds(purchase.productId)) SetRemoveAdsStep(BuyProductStep::Received);
    Preferences::Flush();
    // Comes last. If the app ends before this line, the store reports the purchase again and
    // IsGranted recognises it; confirmed any earlier, a purchase whose save was lost would never
    // come back.
    Store::Current().Confirm(purchase);
}

// --- What it brings -----------------------------------------------------------------------------------

bool Purchaser::BuyComplete(const StorePurchase& purchase) {
    DataManager& player = DataManager::Instance();
    const Product* product = IAPKey::Find(purchase.productId);
    if (IsGranted(purchase.transactionId)) {
        // The removal of ads is kept in this device's preferences, not only in the record. A
        // record from another device may have the purchase while this one still shows ads.
        if (RemovesAds(purchase.productId)) StopAdsForGood();
        if (waiting_.productId == purchase.productId) waiting_ = {};
        return false;
    }

    const StoreProduct* sold = Sold(purchase.productId);
    const PackType countedAs = waiting_.productId == purchase.productId ? waiting_.countedAs
        : product ? product->Type() : PackType::None;
    // A removal that nobody has ordered the store has only found again.
    const bool isOnlyRestored = RemovesAds(purchase.productId) && purchase.note.empty() && RemoveAdsStep() != BuyProductStep::Buying;
    // Recorded before anything is granted, so that the save at the end of Grant holds record and
    // reward together.
    ProductPurchase& bought = player.AddPurchase(purchase.productId, sold ? ToText(sold->price) : "0", purchase.transactionId,
                                                 SystemRealTime::DateTimeNow().Ticks(), std::string(NameOf(countedAs)), purchase.note);
    bought.sale = ReadOrder(purchase.note).sale;
    // Set even when no rewards follow. It tells BroughtBy that an empty list means nothing was
    // given, not that the content has to be worked out.
    bought.isContentKnown = true;
    if (product && product->feature && product->feature->eventId) bought.eventId = product->feature->eventId();
    if (product && !isOnlyRestored) bought.rewards = ContentOf(*product, purchase.note);
    if (!product) {
        // An unknown product is recorded and saved without rewards, so the repeated report is
        // recognised by its transaction id.
        player.SaveData_Server();
        Log::Error("ProcessPurchase: FAIL. Unrecognized product: '" + purchase.productId + "'");
        onBuyFailedEvent.RaiseGuarded(purchase.productId);
    } else if (isOnlyRestored) {
        StopAdsForGood();
        player.SaveData_Server();
    } else {
        const SoldByFeature* feature = product->feature;
        // Must be read before the first RunSuccess, which takes the callback out of waiting_.
        const bool isAwaited = waiting_.productId == purchase.productId && waiting_.onSuccess;
        // Copies, since the callback below may run code that changes the list of purchases, after
        // which the reference bought might no longer hold.
        const std::vector<RewardData> rewards = bought.rewards;
        const int sale = bought.sale;
        if (feature && feature->isBuyerToldFirst) RunSuccess(purchase.productId);
        Grant(*product, rewards, sale);
        const bool isShownToBuyer = feature ? feature->isShownToBuyer
                                            : product->family == PiggyBank || product->family == Product::Family::Skin;
        // A product that its buyer presents himself is left out of the shop's event only while
        // that buyer waits. A skin bought with a callback raises none; the same skin delivered
        // after a restart does, as nobody else would show it.
        const bool isShownByTheShop = (!feature || feature->isShownByTheShop) && !(isShownToBuyer && isAwaited);
        if (isShownByTheShop) onBuySuccessEvent.RaiseGuarded(purchase.productId, rewards);
        // Does nothing if the buyer was told first, because the callback is already gone.
        RunSuccess(purchase.productId);
    }
    if (waiting_.productId == purchase.productId) waiting_ = {};
    player.PushLastSaves();  // the server shall know it even if this device never comes back
    return true;
}

void Purchaser::RunSuccess(const std::string& productId) {
    if (waiting_.productId != productId) return;
    // The callback is moved out of the slot before it runs, so it is called at most once, even if
    // it starts another purchase itself.
    if (OnSuccess onSuccess = std::exchange(waiting_.onSuccess, {})) onSuccess();
}

void Purchaser::Grant(const Product& product, const std::vector<RewardData>& rewards, int sale) {
    DataManager& player = DataManager::Instance();
    if (product.family == Product::Family::RemoveAds) StopAdsForGood();
    // With sale 4 running, an order from sale 3 leaves the flag alone, so this week's pack can
    // still be bought. An order with sale 0 names none and marks the current one.
    if (const int current = SaleOf(product); current != 0 && (sale == 0 || sale == current)) player.Game().weekendLoopPackData->buy = true;
    if (product.family == PiggyBank) player.Events().piggyBankData.buy = true;
    const auto source = product.feature ? product.feature->source : SourceSinkTypeEnum::Buy_In_app;
    player.AddReward(rewards, source, "IAP_Purchase", "Reward from purchase " + product.id, false);
    if (product.feature && product.feature->onGranted)
        Guarded("What a product changes", [&] { product.feature->onGranted(product.index); });
    // Comes after the reward and the feature's change, so that one save covers them both along
    // with the record from BuyComplete.
    player.SaveData_Server();
}

}  // namespace talmo
