/*
 * Carries a reward claim from the request to its payment, so that a lost answer neither loses nor
 * doubles it. Send writes the claim into the save record before it asks the server, and keeps a
 * question in memory for whoever waits. An answer, or the server's later news through Settle, then
 * pays the claim or closes it, and Tell passes the end on. Only the claim outlives a restart, so
 * each login asks for news again. Pay and Close leave the saving to Send and Settle.
 */
#include "net/claims/claims.h"

#include <map>
#include <set>

#include "data/neighbours.h"
#include "data/save/data_manager.h"
#include "engine/core/codec.h"
#include "engine/core/log.h"
#include "foundation/time/system_real_time.h"
#include "net/account/login.h"
#include "net/claims/kept_requests.h"
#include "net/session/future.h"
#include "net/sync/all_event_data.h"

namespace talmo::Claims {
namespace {

// Built at first use, so a Kind made during static initialisation in another file finds it ready.
// It is complete before that Kind is, and so is destroyed after it.
std::map<std::string, Rules, std::less<>>& Kinds() {
    static std::map<std::string, Rules, std::less<>> kinds;
    return kinds;
}

// What the server was asked for.
struct Question {
    std::string of, step;
    // Tells a late answer or timer of a former question from the present one, since Send keeps one
    // question per claim and step.
    int number;
    OnEnd onEnd;               // who waits, until he was told
    bool decides = false;      // who got the prize, this device or another one, only its answer tells
    bool isWaitedFor = true;
    bool isAnswered = false;   // or never will be: the link has been lost since
    std::string refusal;       // the answer, until the server's next word tells whether an earlier one was granted
};
std::vector<Question> questions;
int lastNumber = 0;

// The pointer holds only until questions grows or shrinks, so look it up anew after anything that
// may call Send.
Question* FindQuestion(std::string_view of, std::string_view step) {
    const auto found = std::ranges::find_if(questions, [&](const Question& one) { return one.of == of && one.step == step; });
    return found == questions.end() ? nullptr : &*found;
}

std::vector<OpenClaim>& Open() { return DataManager::Instance().Events().openClaims; }
std::vector<RewardData>& Unseen() { return DataManager::Instance().Events().unseenRewards; }

// Among the open ones there is one of a kind, whenever it was asked for.
bool IsSame(const OpenClaim& one, OpenClaim other) {
    other.date = one.date;
    return one.IsSame(other);
}

OpenClaim* FindOpen(const OpenClaim& claim) {
    const auto found = std::ranges::find_if(Open(), [&](const OpenClaim& one) { return IsSame(one, claim); });
    return found == Open().end() ? nullptr : &*found;
}

// None of these saves. A claim that is no longer open has been settled before.
bool Close(const OpenClaim& claim) {
    return std::erase_if(Open(), [&](const OpenClaim& one) { return IsSame(one, claim); }) > 0;
}

// False when nobody looks.
bool Tell(std::string_view of, std::string_view step, const Ending& ending) {
    // The flag and the callback are taken out before the call: nobody is told twice, and a
    // callback that calls Send again may replace the question.
    Question* question = FindQuestion(of, step);
    if (!question || !std::exchange(question->isWaitedFor, false)) return false;
    const OnEnd onEnd = std::exchange(question->onEnd, {});
    bool isSeen = false;
    Guarded("Who waits for a claim", [&] { isSeen = onEnd && onEnd(ending); });
    return isSeen;
}

// Needs a copy of the claim, not a reference into Open(), because Close erases that element before
// the claim is used again.
void Pay(const OpenClaim& claim) {
    std::vector<OpenClaim>& history = DataManager::Instance().Game().settledClaims;
    const auto kind = Kinds().find(claim.of);
    if (!Close(claim) || kind == Kinds().end()) return;
    if (SettledClaims::Has(history, claim)) {  // perhaps on another device: it isn't paid again
        Tell(claim.of, claim.step, {.isRefused = true});
        return;
    }
    OpenClaim settled = claim;
    const Question* question = FindQuestion(claim.of, claim.step);
    // Decided before paying, since Tell clears isWaitedFor. The flag is up only while pay runs.
    FeatureRewards::isUnseen = !question || !question->isWaitedFor;
    settled.rewards = DataManager::Instance().AddedBy([&] { kind->second.pay(claim); });
    FeatureRewards::isUnseen = false;
    SettledClaims::Note(history, settled);
    if (Tell(claim.of, claim.step, {.isGranted = true, .rewards = settled.rewards})) return;
    std::ranges::copy_if(settled.rewards, std::back_inserter(Unseen()), [](const RewardData& reward) { return reward.quantity > 0; });
}

void Save() { DataManager::Instance().SaveData_Local(true); }

// The set asks once per kind, and kinds without an ask of their own share one request: three
// claims of two such kinds send one message. While the time is unknown Settle would do nothing, so
// timeKnown calls this again.
void AskForOpen() {
    if (SystemRealTime::IsAwaited()) return;
    std::set<std::string> open;
    for (const OpenClaim& claim : Open()) open.insert(claim.of);
    for (const OpenReport& report : DataManager::Instance().Events().openReports) open.insert(report.of);
    bool asksEvents = false;
    for (const std::string& of : open) {
        const auto kind = Kinds().find(of);
        if (kind != Kinds().end() && kind->second.ask) kind->second.ask();
        else asksEvents = true;
    }
    if (asksEvents) CSGetAllEventData::Today().Send();
}

const SignalToken onLogin = Login::OnLogin.Add([] {
    KeptRequests::SendAgain();  // what is asked for below shall tell of what they bring
    // No answer is expected over the old link, so Settle may now believe a refusal, too.
    for (Question& question : questions) question.isAnswered = true;
    AskForOpen();
});
const SignalToken timeKnown = SystemRealTime::OnGetSystemTimeEvent.Add(&AskForOpen);

// The strings come by value because they must outlive the wait. If the step has been asked for
// again, the number differs and this timer does nothing. The empty ending means neither granted
// nor refused, and the claim stays open.
Task EndSilence(std::string of, std::string step, int number, int seconds) {
    co_await RealSeconds(seconds);
    const Question* question = FindQuestion(of, step);
    if (question && question->number == number) Tell(of, step, {});
}

}  // namespace

Kind::Kind(Rules rules) : of_(rules.of) { Kinds().insert_or_assign(of_, std::move(rules)); }
Kind::~Kind() { Kinds().erase(of_); }

std::string EditionUntil(DateTime end) { return std::to_string(end.Ticks()); }
Fate FateOf(const OpenClaim& claim, DateTime end, bool isClaimed) {
    // Never Open: an unclaimed step is Refused while its own edition runs, and Granted once the
    // server tells another end.
    const bool isOfThisEdition = claim.IsSame({claim.of, EditionUntil(end), claim.step});
    return isClaimed || !isOfThisEdition ? Fate::Granted : Fate::Refused;
}

void Ask(std::string_view of) {
    const auto kind = Kinds().find(of);
    if (kind != Kinds().end() && kind->second.ask) kind->second.ask();
    else CSGetAllEventData::Today().Send();
}

void Send(OpenClaim claim, CSMessageWaitLoginSuccess& request, int seconds, OnEnd onEnd) {
    if (!Kinds().contains(claim.of)) throw std::logic_error("Nobody says how to pay a claim of " + claim.of);
    if (Question* question = FindQuestion(claim.of, claim.step); question && question->isWaitedFor) {
        // The former waiter is dropped without a word, and this request isn't sent.
        question->onEnd = std::move(onEnd);
        return;
    }
    const bool isNamed = !claim.edition.empty();
    // An unnamed claim got a made-up edition when it was first stored, which the caller can't
    // know, so it is found by its step alone.
    const OpenClaim* open = isNamed ? FindOpen(claim) : Find(claim.of, claim.step);
    const bool isNew = !open;
    if (isNew) {
        if (!isNamed) claim.edition = Codec::NewGuid();
        claim.date = OpenClaim::DateNow();
        Open().push_back(claim);
        // Must come before the request: should the app end now, the next login still finds the
        // claim.
        Save();
    } else {
        claim = *open;
    }
    // For a claim that was open already, a refusal may only mean that an earlier request was
    // granted. So its refusal alone doesn't close it.
    const bool decides = isNew && !isNamed;
    std::erase_if(questions, [&](const Question& one) { return one.of == claim.of && one.step == claim.step; });
    const int number = ++lastNumber;
    questions.push_back({claim.of, claim.step, number, std::move(onEnd), decides});

    const auto onAnswer = [=](const CSSCResponse& answer) {
        Question* question = FindQuestion(claim.of, claim.step);
        if (question && question->number == number) question->isAnswered = true;
        // Without an id this isn't taken as a verdict. A new claim is withdrawn, while an older
        // one stays open for its earlier request.
        if (!answer._id) {
            if (isNew && Close(claim)) Save();
            Tell(claim.of, claim.step, {.refusal = answer.message});
            return;
        }
        if (question) question->refusal = answer.message;
        if (!answer.success && decides && Close(claim)) {
            Save();
            Tell(claim.of, claim.step, {.isRefused = true, .refusal = answer.message});
        }
        // News may have overtaken the answer and paid already; then the claim is no longer open
        // and nothing is added.
        if (answer.success && FindOpen(claim)) {
            Pay(OpenClaim(*FindOpen(claim)));
            DataManager::Instance().SaveData_Server();
        }
        Ask(claim.of);
    };
    const auto onSilence = [of = claim.of, step = claim.step, number] {
        Question* question = FindQuestion(of, step);
        // From here on a prize reported gone may be paid by Settle without an answer. A refusal
        // still waits for the answer or the next login.
        if (question && question->number == number) question->decides = false;
        Ask(of);
    };
    request.SendIfHasSessionAndLoginSuccess(FFuture::PROCESSED, seconds, onAnswer, onSilence);
    // A player who waits is let go on, whatever got lost.
    DataManager::Instance().StartTask(EndSilence(claim.of, claim.step, number, 2 * seconds));
}

void Settle(std::string_view of, const std::function<Fate(const OpenClaim& claim)>& judge) {
    if (SystemRealTime::IsAwaited()) return;
    bool isPaid = false, isChanged = false;
    // A copy, because Pay and Close erase from the list during the loop.
    for (const OpenClaim& claim : std::vector(Open())) {
        if (claim.of != of) continue;
        const Fate fate = judge(claim);
        // While the answer is out, Refused is passed over, and Granted too if the question
        // decides. Example: a new prize claim is on its way and the news says the prize is gone;
        // it is paid only after a success, a silence or a new login.
        const Question* question = FindQuestion(of, claim.step);
        // What the server tells now may be older than a request that it hasn't answered yet.
        const bool isUndecided = question && !question->isAnswered && (fate == Fate::Refused || question->decides);
        if (fate == Fate::Open || isUndecided) continue;
        isChanged = true;
        isPaid |= fate == Fate::Granted;
        if (fate == Fate::Granted) Pay(claim);
        else if (Close(claim)) Tell(of, claim.step, {.isRefused = true, .refusal = question ? question->refusal : ""});
    }
    // One save for the whole round, so payments and closed claims are stored together.
    if (isPaid) DataManager::Instance().SaveData_Server();
    else if (isChanged) Save();
}

void SettlePrize(std::string_view of, bool isWaiting) {
    // A prize that still waits was not handed out, so the claim closes unpaid and can be made
    // again. One that is gone counts as granted.
    Settle(of, [=](const OpenClaim&) { return isWaiting ? Fate::Refused : Fate::Granted; });
}

bool IsOpen(std::string_view of) { return std::ranges::count(Open(), of, &OpenClaim::of) > 0; }

// Null if there is none. The pointer holds only until the list of open claims changes.
const OpenClaim* Find(std::string_view of, std::string_view step) {
    const auto found = std::ranges::find_if(Open(), [&](const OpenClaim& claim) { return claim.of == of && claim.step == step; });
    return found == Open().end() ? nullptr : &*found;
}

// False once the waiter was told, even if that was a silence and the claim is still open.
bool IsUnderWay(std::string_view of, std::string_view step) {
    const Question* question = FindQuestion(of, step);
    return question && question->isWaitedFor;
}

bool HasUnseen() { return !Unseen().empty(); }
std::vector<RewardData> TakeUnseen() {
    // Emptied and saved at once, so the caller has to show them now: a second call brings nothing.
    std::vector<RewardData> rewards = std::exchange(Unseen(), {});
    Save();
    return rewards;
}

}  // namespace talmo::Claims
