/*
 * Plays the store over HTTP. Initialize learns the address and key, Open takes in the products,
 * and Purchase leads through the player's answer to Pay. Receipts from opening, buying and asking
 * again all pass through Deliver, which checks the signature and reports each as bought or
 * deferred. A purchase is finished only when Confirm has reached the server; until then its
 * receipt can come again.
 */
#include "shop/store/stand_in_store.h"

#include "data/sdk/f_device_info_repo.h"
#include "engine/core/codec.h"
#include "engine/core/http.h"
#include "engine/core/json.h"
#include "engine/core/log.h"
#include "net/link/net_monobehavior.h"

namespace talmo {
namespace {
Store* current = nullptr;
constexpr double kPatience = 60;
}  // namespace

Store& Store::Current() {
    static StandInStore standIn;
    return current ? *current : standIn;
}
void Store::Use(Store* store) { current = store; }

// Unwraps three layers, each a JSON text inside the one before: receipt, payload, order. The first
// layer that fails ends the reading.
PayloadJsonData PayloadJsonData::Of(const std::string& receipt) {
    ReceiptData data;
    Payload payload;
    PayloadJsonData order;
    JsonError error = Json::Read(receipt, data);
    if (!error) error = Json::Read(data.Payload, payload);
    if (!error) error = Json::Read(payload.json, order);
    if (error) Log::Error("A receipt can't be read: " + error.Text());
    return order;
}

// --- Opening: the game's server names the store's address and the key of its receipts ----------------

void StandInStore::Initialize(const std::vector<Offer>& offers) {
    // Kept because FindOut asks for the same products again later.
    offers_ = offers;
    const std::string host = "http://" + NetworkConstant::SERVER_IP + ':';
    Http::Send({.url = host + std::to_string(NetworkConstant::PORT) + "/store"}, [this, host](HttpResponse response) {
        Value store;
        // Json::Parse gives back an error, so a true result here means failure.
        if (!response.IsSuccess() || Json::Parse(response.body, store) || !store.IsMap())
            return OnInitializeFailed("PurchasingUnavailable");
        // Address and key must be set before AskForAll: the question goes to that address, and the
        // receipts in its answer are checked with that key.
        address_ = host + std::to_string(store["port"].AsInt());
        key_ = Codec::FromBase64(store["key"].AsText()).value_or("");
        AskForAll([this](const Value& answer) { Open(answer); });
    });
}

void StandInStore::AskForAll(std::function<void(const Value&)> onAnswer) {
    Value::List ids;
    for (const Offer& offer : offers_) ids.push_back(Value(offer.id));
    Value::Map question;
    question["products"] = Value(std::move(ids));
    Ask("open", std::move(question), std::move(onAnswer));
}

void StandInStore::Open(const Value& answer) {
    // No map means that no usable answer came; a map without a product list means that the store
    // answered but has nothing to sell.
    if (!answer.IsMap()) return OnInitializeFailed("PurchasingUnavailable");
    products_.clear();
    if (!answer["products"].IsList()) return OnInitializeFailed("NoProductsAvailable");
    for (const Value& product : answer["products"].Items())
        products_.push_back({product["id"].AsText(), product["localizedPrice"].AsText(), product["currency"].AsText(),
                             product["price"].AsFloat(), product["isOwned"].AsBool()});
    // Comes before Deliver, so that the store is reported open before any purchase left over from
    // an earlier run.
    OnInitialized();
    Deliver(answer["receipts"]);
}

// Adds the device to every question. A failed request or an unreadable body reaches `onAnswer` as
// an empty Value, so callers tell a lost answer by testing IsMap.
void StandInStore::Ask(const std::string& what, Value::Map question, std::function<void(const Value&)> onAnswer) {
    question["device"] = Value(FDeviceInfoRepo::DeviceId());
    HttpRequest request{.method = "POST", .url = address_ + '/' + what, .body = Json::Print(Value(std::move(question)))};
    request.timeoutSeconds = kPatience;
    Http::Send(std::move(request), [onAnswer = std::move(onAnswer)](HttpResponse response) {
        Value answer;
        if (response.IsSuccess() && Json::Parse(response.body, answer)) answer = Value();
        onAnswer(answer);
    });
}

// --- Buying -----------------------------------------------------------------------------------------

const StoreProduct* StandInStore::Find(const std::string& productId) const {
    for (const StoreProduct& product : products_)
        if (product.id == productId) return &product;
    return nullptr;
}

void StandInStore::Purchase(const std::string& productId, const std::string& note) {
    // Nothing is sent to the server until the player agrees; a refusal is reported as a failed
    // purchase.
    confirmWithPlayer(*Find(productId), [this, productId, note](bool agreed) {
        if (agreed) Pay(productId, note);
        else OnPurchaseFailed(productId, "UserCancelled");
    });
}

void StandInStore::Pay(const std::string& productId, const std::string& note) {
    Value::Map question;
    question["productId"] = Value(productId);
    question["note"] = Value(note);
    Ask("buy", std::move(question), [this, productId](const Value& answer) {
        // A lost answer is not a failure, so it is told apart before any field is read.
        if (!answer.IsMap()) return FindOut(productId);
        if (answer["failed"].IsText()) return OnPurchaseFailed(productId, answer["failed"].Text());
        if (answer["deferred"].AsBool()) return OnPurchaseDeferred(productId);
        Deliver(answer["receipts"]);
    });
}

// The answer got lost, and the player may have paid.
void StandInStore::FindOut(const std::string& productId) {
    // An unconfirmed purchase shows up among the receipts of a fresh "open". If it is there,
    // Deliver has already reported it; if the list came without it, the purchase failed. With no
    // answer again it stays deferred, since a failure might be untrue. Other waiting receipts are
    // delivered on the way.
    AskForAll([this, productId](const Value& answer) {
        if (!answer.IsMap()) OnPurchaseDeferred(productId);
        else if (!Deliver(answer["receipts"]).contains(productId)) OnPurchaseFailed(productId, "Unknown");
    });
}

std::set<std::string> StandInStore::Deliver(const Value& receipts) {
    std::set<std::string> delivered;
    if (!receipts.IsList()) return delivered;
    for (const Value& receipt : receipts.Items()) {
        const PayloadJsonData order = PayloadJsonData::Of(receipt.AsText());
        // Noted whether or not the signature holds, so that FindOut doesn't report a failure on
        // top of the deferral.
        delivered.insert(order.productId);
        if (IsGenuine(receipt.AsText())) OnPurchase({order.productId, order.orderId, receipt.AsText(), order.note});
        else OnPurchaseDeferred(order.productId);  // not confirmed, it comes again at the next start
    }
    return delivered;
}

bool StandInStore::IsGenuine(const std::string& receipt) const {
    ReceiptData data;
    Payload payload;
    if (Json::Read(receipt, data) || Json::Read(data.Payload, payload)) return false;
    // The signature belongs to the inner JSON text exactly as it came, so that string is checked
    // and not one printed anew from its fields.
    return Codec::IsSignedBy(key_, payload.json, Codec::FromBase64(payload.signature).value_or(""));
}

// Belongs after the goods are given, as it ends the repeats. Until it arrives the same order can
// reach OnPurchase again, and the receiver has to expect that.
void StandInStore::Confirm(const StorePurchase& purchase) {
    Value::Map question;
    question["transactionId"] = Value(purchase.transactionId);
    Ask("confirm", std::move(question), [](const Value&) {});  // unheard, the store reports it again at the next start
}

}  // namespace talmo
