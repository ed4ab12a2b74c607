#include "net/claims/claims.h"

#include <map>

#include "data/neighbours.h"
#include "data/save/data_manager.h"
#include "engine/core/log.h"
#include "foundation/time/system_real_time.h"
#include "net/account/login.h"
#include "net/claims/kept_requests.h"
#include "net/session/future.h"
#include "net/sync/all_event_data.h"

namespace talmo::Claims {
namespace {

std::map<std::string, Rules, std::less<>>& Kinds() {
    static std::map<std::string, Rules, std::less<>> kinds;
    return kinds;
}

// A request that the server hasn't answered since the last login. The game may have stopped waiting for it.
struct Request {
    std::string of, step;
    bool isAwaited = true;
};
std::vector<Request> requests;

Request* FindRequest(std::string_view of, std::string_view step) {
    const auto found = std::find_if(requests.begin(), requests.end(),
                                    [&](const Request& one) { return one.of == of && one.step == step; });
    return found == requests.end() ? nullptr : &*found;
}

void ForgetRequest(const OpenClaim& claim) {
    std::erase_if(requests, [&](const Request& one) { return one.of == claim.of && one.step == claim.step; });
}

// Who is told when a status pays his claim, also after another login.
std::map<std::pair<std::string, std::string>, std::function<void()>> waiting;

std::function<void()> TakeWaiting(const OpenClaim& claim) {
    const auto found = waiting.extract({claim.of, claim.step});
    return found ? std::move(found.mapped()) : std::function<void()>();
}

std::map<std::string, int, std::less<>> statuses;

std::vector<OpenClaim>& Open() { return DataManager::Instance().Events().openClaims; }

// Among the open ones there is one of a kind, whenever it was asked for.
bool IsSame(const OpenClaim& one, OpenClaim other) {
    other.date = one.date;
    return one.IsSame(other);
}

OpenClaim* FindOpen(const OpenClaim& claim) {
    const auto found = std::find_if(Open().begin(), Open().end(), [&](const OpenClaim& one) { return IsSame(one, claim); });
    return found == Open().end() ? nullptr : &*found;
}

// Neither is saved yet. A claim that is no longer open has been settled before.
bool Close(const OpenClaim& claim) {
    return std::erase_if(Open(), [&](const OpenClaim& one) { return IsSame(one, claim); }) > 0;
}

// What was settled before, perhaps on another device, is not paid again.
void Pay(const OpenClaim& claim) {
    std::vector<OpenClaim>& history = DataManager::Instance().Game().settledClaims;
    const auto kind = Kinds().find(claim.of);
    if (!Close(claim) || kind == Kinds().end() || SettledClaims::Has(history, claim)) return;
    OpenClaim settled = claim;
    settled.rewards = DataManager::Instance().AddedBy([&] { kind->second.pay(claim); });
    SettledClaims::Note(history, std::move(settled));
}

void Save() { DataManager::Instance().SaveData_Local(true); }

void AskForOpen() {
    if (SystemRealTime::IsAwaited()) return;
    bool asksEvents = false;
    for (const auto& [of, rules] : Kinds()) {
        if (!IsOpen(of)) continue;
        if (rules.ask) rules.ask();
        else asksEvents = true;
    }
    if (asksEvents) CSGetAllEventData::Today().Send();
}

const SignalToken onLogin = Login::OnLogin.Add([] {
    KeptRequests::SendAgain();  // what is asked for below shall tell of what they bring
    requests.clear();
    AskForOpen();
});
const SignalToken timeKnown = SystemRealTime::OnGetSystemTimeEvent.Add(&AskForOpen);

}  // namespace

Kind::Kind(Rules rules) : of_(rules.of) { Kinds().insert_or_assign(of_, std::move(rules)); }
Kind::~Kind() { Kinds().erase(of_); }

std::string EditionUntil(DateTime end) { return std::to_string(end.Ticks()); }
Fate FateOf(const OpenClaim& claim, DateTime end, bool isClaimed) {
    const bool isOfThisEdition = std::abs((end - DateTime(std::stoll(claim.edition))).TotalMinutes()) < 10;
    return isClaimed || !isOfThisEdition ? Fate::Granted : Fate::Refused;
}

void Ask(std::string_view of) {
    const auto kind = Kinds().find(of);
    if (kind != Kinds().end() && kind->second.ask) kind->second.ask();
    else CSGetAllEventData::Today().Send();
}

void Send(const OpenClaim& claim, CSMessageWaitLoginSuccess& request, int seconds, OnAnswer onAnswer,
          std::function<void()> onSilence, std::function<void()> onPaidByStatus) {
    if (!Kinds().contains(claim.of)) throw std::logic_error("Nobody says how to pay a claim of " + claim.of);
    if (IsUnderWay(claim.of, claim.step)) return;
    const bool isNew = !FindOpen(claim);
    if (isNew) {
        Open().push_back(claim);
        Open().back().date = OpenClaim::DateNow();
        Save();
    }
    ForgetRequest(claim);
    requests.push_back({claim.of, claim.step});

    const bool hearsOfStatus = bool(onPaidByStatus);
    if (hearsOfStatus) waiting[{claim.of, claim.step}] = std::move(onPaidByStatus);

    const auto settle = [=](const CSSCResponse& answer) {
        ForgetRequest(claim);
        if (answer.success && hearsOfStatus && !TakeWaiting(claim)) return;  // a status has overtaken this answer
        const bool wasAsked = answer._id.has_value();
        if (answer.success && FindOpen(claim)) {
            Pay(OpenClaim(*FindOpen(claim)));
            DataManager::Instance().SaveData_Server();
        } else if (!answer.success && wasAsked) {
            Ask(claim.of);  // an earlier request may have been granted, and only its answer got lost
        } else if (!answer.success && isNew && Close(claim)) {
            Save();
        }
        if (onAnswer) onAnswer(answer);
    };
    request.SendIfHasSessionAndLoginSuccess(FFuture::PROCESSED, seconds, settle, [=] {
        if (Request* asked = FindRequest(claim.of, claim.step)) asked->isAwaited = false;
        if (onSilence) onSilence();
        else Ask(claim.of);
    });
}

void Settle(std::string_view of, const std::function<Fate(const OpenClaim& claim)>& judge) {
    ++statuses[std::string(of)];
    if (SystemRealTime::IsAwaited()) return;
    bool isPaid = false, isChanged = false;
    std::vector<std::function<void()>> told;
    for (const OpenClaim& claim : std::vector(Open())) {
        if (claim.of != of) continue;
        const Fate fate = judge(claim);
        // What the server tells now may be older than a request that it hasn't answered yet.
        if (fate == Fate::Open || (fate == Fate::Refused && FindRequest(of, claim.step))) continue;
        auto tell = TakeWaiting(claim);
        FeatureRewards::isUnseen = !tell;
        if (fate == Fate::Granted) Pay(claim);
        else Close(claim);
        FeatureRewards::isUnseen = false;
        if (tell && fate == Fate::Granted) told.push_back(std::move(tell));
        isChanged = true;
        isPaid |= fate == Fate::Granted;
    }
    if (isPaid) DataManager::Instance().SaveData_Server();
    else if (isChanged) Save();
    for (const auto& tell : told) tell();
}

int StatusesOf(std::string_view of) {
    const auto found = statuses.find(of);
    return found == statuses.end() ? 0 : found->second;
}

bool IsOpen(std::string_view of) {
    return std::any_of(Open().begin(), Open().end(), [&](const OpenClaim& claim) { return claim.of == of; });
}

const OpenClaim* Find(std::string_view of, std::string_view step) {
    const auto found = std::find_if(Open().begin(), Open().end(),
                                    [&](const OpenClaim& claim) { return claim.of == of && claim.step == step; });
    return found == Open().end() ? nullptr : &*found;
}

bool IsUnderWay(std::string_view of, std::string_view step) {
    const Request* request = FindRequest(of, step);
    return request && request->isAwaited;
}

}  // namespace talmo::Claims
