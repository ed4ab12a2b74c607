/*
 * Brings won points to a live event, one report at a time for each event. Send appends a report to
 * the record and SendFirst sends the oldest, noting the player's sum before it. Either the answer,
 * through TakeAnswer, or a changed sum, through Settle, closes it, and Close sends the next. This
 * order matters, since two reports under way at once would leave unclear which of them changed the
 * sum.
 */
#include "net/claims/reports.h"

#include <set>

#include "data/save/data_manager.h"
#include "foundation/time/system_real_time.h"
#include "net/account/login.h"
#include "net/claims/claims.h"
#include "net/claims/kept_requests.h"
#include "net/events/live_event.h"
#include "net/session/future.h"

namespace talmo::Reports {
namespace {

std::set<std::string, std::less<>> underWay;  // events whose first report went out since the last login
const SignalToken onLogin = Login::OnLogin.Add([] { underWay.clear(); });

std::vector<OpenReport>& Open() { return DataManager::Instance().Events().openReports; }

// The oldest one, since Send appends. The pointer holds until the list changes.
OpenReport* First(std::string_view event) {
    const auto found = std::ranges::find(Open(), event, &OpenReport::of);
    return found == Open().end() ? nullptr : &*found;
}

bool IsOf(const EventPoints& told, const OpenReport& report) {
    OpenReport other = report;
    other.edition = Claims::EditionUntil(told.end);
    return report.IsSame(other);
}

void SendFirst(LiveEvent& event);

// The report must not lie in Open() itself, as it is read after the erasing. The save comes last,
// so that it also holds what SendFirst noted in the next report.
void Close(LiveEvent& event, const OpenReport& report, bool isCounted) {
    std::erase_if(Open(), [&](const OpenReport& one) { return one.IsSame(report); });
    underWay.erase(event.name);
    if (isCounted) event.gain += report.points;
    SendFirst(event);
    DataManager::Instance().SaveData_Local(true);
}

void TakeAnswer(LiveEvent& event, const OpenReport& sent, bool isCounted) {
    const OpenReport* open = First(event.name);
    // Settle may have closed it already by the changed sum; counting it again would double the
    // gain.
    if (!open || !open->IsSame(sent)) return;
    // News that overtook the answer hold the points already.
    const auto told = event.points();
    // Example: sent at 40 with 5 points. If 40 is still told, it becomes 45; if the news already
    // says 45, it stays.
    if (isCounted && told && told->sum && *told->sum == sent.sum) *told->sum += sent.points;
    Close(event, sent, isCounted);
    LiveEvents::changed.RaiseGuarded();
}

// Past the queue of requests: what waited there would go out after the next login, too.
void SendFirst(LiveEvent& event) {
    OpenReport* report = First(event.name);
    const auto told = event.points();
    if (!report || !told || !Login::Succeeded()) return;
    // Without a sum there is nothing to compare with later, so the news is fetched first and
    // Settle sends the report then.
    if (!told->sum) return Claims::Ask(event.name);
    const auto future = KeptRequests::Read(report->request)->CSMessage::Send(FFuture::PROCESSED);
    // Nothing went out, so the report stays unmarked and a later Settle tries again.
    if (!future) return;
    report->isSent = true;
    report->sum = *told->sum;
    underWay.insert(event.name);
    future->AddActionOnResponse([&event, sent = *report](const CSSCResponse& answer) { TakeAnswer(event, sent, answer.success); });
}

}  // namespace

void Send(std::string_view name, const CSMessageWaitLoginSuccess& message, int points) {
    LiveEvent& event = *LiveEvents::Find(name);
    const auto told = event.points();
    // Without known points there is no edition to file the report under, so it isn't recorded.
    if (!told) return;
    const bool isFirst = !First(event.name);
    OpenReport report;
    report.of = event.name;
    report.edition = Claims::EditionUntil(told->end);
    report.step = "level " + std::to_string(DataManager::Instance().CurrentLevel() - 1);
    report.date = OpenClaim::DateNow();
    report.points = points;
    report.request = KeptRequests::Written("", message);
    Open().push_back(std::move(report));
    // A later report waits its turn; the news asked for may settle the one before it.
    if (isFirst) SendFirst(event);
    else Claims::Ask(event.name);
}

void Settle(std::string_view name) {
    if (SystemRealTime::IsAwaited()) return;  // nobody knows yet when anything ends
    LiveEvent& event = *LiveEvents::Find(name);
    const auto told = event.points();
    // If the event tells no points at all, its reports all go. So a report found below means that
    // told is set.
    std::erase_if(Open(), [&](const OpenReport& one) { return one.of == event.name && (!told || !IsOf(*told, one)); });
    const OpenReport* report = First(event.name);
    if (!report || !told->sum) return;
    // Example: sent at 40, and after a new login the sum is 45: it was counted. If it is still 40,
    // the report goes out again, but not within the same login, where the answer may just be slow.
    if (report->isSent && *told->sum != report->sum) Close(event, OpenReport(*report), true);
    else if (!underWay.contains(event.name)) {
        SendFirst(event);
        DataManager::Instance().SaveData_Local(false);  // should the app end before the answer
    }
}

void Forget(std::string_view event) { std::erase_if(Open(), [&](const OpenReport& one) { return one.of == event; }); }
bool IsOpen(std::string_view event) { return First(event); }
int Caught(std::string_view event) { return LiveEvents::Find(event)->itemsCaught; }

}  // namespace talmo::Reports
