/*
 * Keeps requests in the save record until the server answers them. Send stores a request under its
 * key and sends it if the player is logged in; SendAgain repeats what is left, and an answer
 * removes it, tells the listeners and saves, in that order. A request is kept as event name and
 * body text, from which KeptMessage builds a message again. Those marked as waiting are held back
 * until the first SendAgain after a start.
 */
#include "net/claims/kept_requests.h"

#include "data/save/data_manager.h"
#include "engine/core/json.h"
#include "engine/core/log.h"
#include "net/account/login.h"
#include "net/link/net_monobehavior.h"
#include "net/session/future.h"

namespace talmo::KeptRequests {
namespace {

constexpr int kAnswerSeconds = 10;

struct KeptMessage : CSMessageWaitLoginSuccess {
    KeptMessage() = default;
    explicit KeptMessage(const KeptRequest& kept) : event(kept.event) { Json::Parse(kept.body, fields); }

    std::string_view GetEvent() const override { return event; }
    const Type& GetType() const override { return StaticType(); }
    std::shared_ptr<CSMessage> Clone() const override { return std::make_shared<KeptMessage>(*this); }
    // The kept fields come first and the base message's own are laid over them, so a repeated
    // request carries the present values of those and its old values for the rest.
    std::string Body() const override {
        Value body = fields;
        Value stamp;
        Json::Parse(CSMessageWaitLoginSuccess::Body(), stamp);
        for (const auto& [name, value] : stamp.Members()) body[name] = value;
        return Json::Write(body);
    }

    std::string event;
    Value fields;
};

struct Hearing {
    // Only compared, to find the entry again when the listener is destroyed.
    const Listener* listener;
    std::string event;
    OnAnswer onAnswer;
};
std::vector<Hearing>& Listeners() {
    static std::vector<Hearing> listeners;
    return listeners;
}

std::vector<KeptRequest>& Kept() { return DataManager::Instance().Events().keptRequests; }
void Save() { DataManager::Instance().SaveData_Local(true); }

// What waited for this start goes out with the first login that leaves the record in place: whoever played on with another
// device has no level here any more.
bool isStarting = false;
[[maybe_unused]] const SignalToken started = DataManager::OnStartedEvent.Add([] { isStarting = true; });

// Another record knows nothing of what only this device has tried to tell. What waits for the next start is a level that the
// change of records ends, not the player.
[[maybe_unused]] const SignalToken takenOver = DataManager::OnTakeOverEvent.Add([](const TakeOver& takeOver) {
    std::erase_if(Kept(), &KeptRequest::waits);
    if (!takeOver.IsSamePlayer()) return;
    // Runs only for the same player. Where both records hold a key, the one now in place keeps its
    // own request.
    for (const KeptRequest& request : std::vector(takeOver.before.eventData->keptRequests))
        if (!request.waits && !IsOpen(request.key)) Kept().push_back(request);
});

void TellListeners(const KeptRequest& request, const CSSCResponse& answer) {
    // A copy, since a listener may be made or destroyed by what it hears.
    for (const Hearing& one : std::vector(Listeners()))
        if (one.event == request.event) Guarded("A kept request's listener", [&] { one.onAnswer(answer, request.key); });
}

void SendOut(const KeptRequest& request) {
    Read(request)->SendIfHasSessionAndLoginSuccess(FFuture::PROCESSED, kAnswerSeconds, [request](const CSSCResponse& answer) {
        // Without an id the request stays in the record for the next login. With one it is done,
        // whether granted or refused.
        if (!answer._id) return;
        // Another one may have taken its place meanwhile. The second answer to one that went out twice tells nothing new.
        const auto isAnswered = [&](const KeptRequest& kept) {
            return kept.key == request.key && kept.body == request.body && !kept.waits;
        };
        // Example: a request goes out at once and again after a login. The first answer erases it
        // and tells the listeners, the second finds nothing and stops here.
        if (std::erase_if(Kept(), isAnswered) == 0) return;
        TellListeners(request, answer);
        Save();
    });
}

// One request per key. A replaced one moves to the end, so SendAgain goes by the order of the
// latest keeping.
void Keep(const KeptRequest& request) {
    std::erase_if(Kept(), [&](const KeptRequest& kept) { return kept.key == request.key; });
    Kept().push_back(request);
}

}  // namespace

// With saveData false the caller must save soon, or the request is lost if the app ends.
void Send(std::string key, const CSMessageWaitLoginSuccess& request, bool saveData) {
    const KeptRequest kept = Written(std::move(key), request);
    Keep(kept);
    if (saveData) Save();
    if (NetMonobehavior::sessionActive && Login::Succeeded()) SendOut(kept);
}

void KeepForNextStart(std::string key, const CSMessageWaitLoginSuccess& request) {
    KeptRequest kept = Written(std::move(key), request);
    kept.waits = true;
    Keep(kept);
    Save();
}

// The body is written out here, so later changes to the message don't reach the kept request.
KeptRequest Written(std::string key, const CSMessageWaitLoginSuccess& request) {
    return {std::move(key), std::string(request.GetEvent()), request.Body()};
}
std::shared_ptr<CSMessageWaitLoginSuccess> Read(const KeptRequest& kept) { return std::make_shared<KeptMessage>(kept); }

void SendAgain() {
    // The exchange lets this happen once per start. What KeepForNextStart adds later in the same
    // run goes on waiting.
    if (std::exchange(isStarting, false))
        for (KeptRequest& kept : Kept()) kept.waits = false;
    // A copy, so that changes to the kept list while sending can't disturb the loop.
    for (const KeptRequest& request : std::vector(Kept()))
        if (!request.waits) SendOut(request);
}

// Counts those that wait for the next start, too.
bool IsOpen(std::string_view key) {
    return std::any_of(Kept().begin(), Kept().end(), [&](const KeptRequest& kept) { return kept.key == key; });
}

bool IsAnyOpen(std::string_view keysBegin) {
    return std::any_of(Kept().begin(), Kept().end(), [&](const KeptRequest& kept) { return kept.key.starts_with(keysBegin); });
}

// An answer that still comes for it finds no entry, so no listener hears of it.
void Forget(std::string_view key) {
    if (std::erase_if(Kept(), [&](const KeptRequest& kept) { return kept.key == key; }) > 0) Save();
}

Listener::Listener(std::string event, OnAnswer onAnswer) {
    Listeners().push_back({this, std::move(event), std::move(onAnswer)});
}
Listener::~Listener() {
    std::erase_if(Listeners(), [this](const Hearing& one) { return one.listener == this; });
}

}  // namespace talmo::KeptRequests
