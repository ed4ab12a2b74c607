/*
 * Sends a request whose outcome is read from the state afterwards, such as joining an event. Send
 * starts it, Ask fetches the server's news after an answer or a silence, and End tells the waiter
 * what isGranted finds. A number marks each try, so late answers of a former one change nothing.
 * isUnderWay_ lasts until the waiter is told, isOpen_ until the server's news has come, which may
 * be after a later login.
 */
#include "net/claims/wish.h"

#include <map>

#include "data/save/data_manager.h"
#include "net/account/login.h"
#include "net/claims/reports.h"
#include "net/events/live_event.h"
#include "net/session/future.h"
#include "net/sync/all_event_data.h"

namespace talmo {
namespace {

constexpr int kAnswerSeconds = 5;

// The Wish registers callbacks that hold its address. A map never moves its entries, so the
// address stays good.
Wish& JoiningOf(const LiveEvent& event) {
    static std::map<std::string, Wish, std::less<>> wishes;
    const auto known = wishes.find(event.name);
    if (known != wishes.end()) return known->second;
    const auto isJoined = [name = event.name] { return LiveEvents::Find(name)->isJoined(); };
    return wishes.try_emplace(event.name, Wish::Rules{.isGranted = isJoined}).first->second;
}

}  // namespace

Wish::Wish(Rules rules)
    : rules_(std::move(rules)),
      onLogin_(Login::OnLogin.Add([this] {
          if (isOpen_) Ask(number_, "");
      })),
      onStart_(DataManager::OnStartedEvent.Add([this] { isUnderWay_ = isOpen_ = false; })) {}

Wish::~Wish() {
    Login::OnLogin.Remove(onLogin_);
    DataManager::OnStartedEvent.Remove(onStart_);
}

void Wish::Send(CSMessageWaitLoginSuccess& request, OnEnd onEnd) {
    // Unlike Claims::Send, a second try is ignored together with its callback.
    if (isUnderWay_) return;
    isUnderWay_ = isOpen_ = true;
    onEnd_ = std::move(onEnd);
    const int number = ++number_;
    const auto onAnswer = [this, number](const CSSCResponse& answer) {
        // Without an id there is nothing to ask about, and the wish ends as not granted.
        isOpen_ = answer._id.has_value();
        if (isOpen_) Ask(number, answer.success ? "" : answer.message);
        else End(number, false, answer.message);
    };
    LiveEvents::changed.RaiseGuarded();
    request.SendIfHasSessionAndLoginSuccess(FFuture::PROCESSED, kAnswerSeconds, onAnswer, [this, number] { Ask(number, ""); });
}

void Wish::Ask(int number, const std::string& refusal) {
    if (!Login::Succeeded()) return End(number, false);
    const auto request = rules_.ask ? rules_.ask() : std::make_shared<CSGetAllEventData>(CSGetAllEventData::Today());
    const auto onTold = [this, number, refusal](const CSSCResponse& answer) {
        // Only news for the present try closes it. After a silence it stays open, and the next
        // login asks again.
        if (answer._id && number == number_) isOpen_ = false;
        End(number, rules_.isGranted(), refusal);
    };
    request->SendIfHasSessionAndLoginSuccess(FFuture::PROCESSED, kAnswerSeconds, onTold, [this, number] { End(number, false); });
}

void Wish::End(int number, bool isGranted, const std::string& refusal) {
    // The first end wins: an answer after a silence finds the flag down. The callback is taken out
    // before the call, so it may send anew.
    if (number != number_ || !std::exchange(isUnderWay_, false)) return;
    if (const OnEnd onEnd = std::exchange(onEnd_, {})) onEnd(isGranted, isGranted ? "" : refusal);
    LiveEvents::changed.RaiseGuarded();
}

void Joining::Send(const LiveEvent& event, Wish::OnEnd onEnd) {
    // Checked before Forget, or a second tap would drop reports for a try that is already running.
    if (IsUnderWay(event)) return;
    Reports::Forget(event.name);  // they belong to the last time
    JoiningOf(event).Send(*event.join(), std::move(onEnd));
}

bool Joining::IsUnderWay(const LiveEvent& event) { return JoiningOf(event).IsUnderWay(); }

}  // namespace talmo
