/*
 * Keeps one game-wide clock that takes the server's time once and then adds the time since boot to
 * it. OnStart begins a task that waits for the login and asks until an answer can be read; then
 * the success flag goes up and the event is raised. Queries look at that flag and use the device's
 * clock while it is down. A return from the background lowers the flag and starts a new task in
 * place of the old one.
 */
#include "foundation/time/system_real_time.h"

#include "engine/core/http.h"
#include "engine/core/time.h"
#include "foundation/text/any_text.h"
#include "foundation/time/date_time_extension.h"

namespace talmo {

DESCRIBE(SystemRealTime)
namespace {
constexpr double kAnswerSeconds = 10;
constexpr double kRetrySeconds = 0.5;
}  // namespace

bool SystemRealTime::IsConnected() { return getServerTimeSuccess_ && Device::IsOnline(); }

DateTime SystemRealTime::DateTimeUtcNow() {
    if (IsNull()) {
        Log::Warning("System Real Time not init yet, using system time instead.");
        return DateTime::UtcNow();
    }
    if (!getServerTimeSuccess_) {
        Log::Warning("Unable to obtain time from the server, using system time instead.");
        return DateTime::UtcNow();
    }
    // Both values were taken together in TakeOver, so their difference to the present boot time is
    // what has passed since the answer.
    return instance_->startStopWatchDateUtcTime_.AddSeconds(Time::SinceBoot() - instance_->stopwatchStart_);
}
DateTime SystemRealTime::DateTimeNow() { return DateTimeUtcNow().ToLocalTime(); }
std::int64_t SystemRealTime::EpochMilliseconds() {
    return DateTimeExtension::DateTimeToMilSecond(DateTimeUtcNow());
}

bool SystemRealTime::IsUtcNowInRange(DateTime start, DateTime end) {
    return DateTimeExtension::InRange(DateTimeUtcNow(), start, end, true, true);
}
bool SystemRealTime::IsTimeNowInRange(DateTime start, DateTime end) {
    return DateTimeExtension::InRange(DateTimeNow(), start, end, true, true);
}
std::int64_t SystemRealTime::GetSecondsUntilEndDay(DateTime end) {
    return (end - DateTimeUtcNow()).ticks / TimeSpan::kSecond;
}

DateTime SystemRealTime::EndAfter(std::int64_t millisecondsLeft) {
    // The whole-number division comes before the conversion to double, so 1999 ms adds 1 s.
    return DateTimeUtcNow().AddSeconds(double(millisecondsLeft / 1000));
}

void SystemRealTime::OnCreate() {
    // A second instance removes its own object and leaves the shared state to the first; OnDestroy
    // makes the same check, so its end does not clear the running clock.
    if (instance_ && instance_ != this) return Destroy(&Owner());
    instance_ = this;
    getServerTimeSuccess_ = false;
    KeepAcrossScenes(Owner());
}

void SystemRealTime::OnStart() {
    if (instance_ == this) request_ = StartTask(RequestServerTime());
}

void SystemRealTime::OnDestroy() {
    if (instance_ != this) return;
    instance_ = nullptr;
    getServerTimeSuccess_ = false;
}

void SystemRealTime::OnAppPause(bool paused) { StartTask(AfterPause(paused)); }

Task SystemRealTime::AfterPause(bool paused) {
    co_await NextFrame();
    Log::Info(std::string("[System Real Time] On application pause - ") + (paused ? "True" : "False"));
    // The frame waited above may have seen this instance replaced or destroyed, hence the second
    // look at instance_.
    if (paused || instance_ != this) co_return;
    AskAgain();  // the clock may have stood still in the background
    Log::Info("[System Real Time] Get new system time!");
}

void SystemRealTime::AskAgain() {
    if (IsNull()) return;
    // The flag falls first, so queries use the device's clock until the new task has its answer.
    getServerTimeSuccess_ = false;
    instance_->request_.Stop();
    instance_->request_ = instance_->StartTask(instance_->RequestServerTime());
}

Task SystemRealTime::RequestServerTime() {
    // Answers to an earlier task are stale: the app has slept since they were asked for.
    auto obtained = std::make_shared<bool>(false);
    co_await Until([] { return isLoggedIn(); });
    co_await NextFrame();
    while (!*obtained) {
        if (isReachable()) {
            // This flag belongs to one attempt, while obtained belongs to the whole task. A late
            // answer to an attempt given up on can therefore still end the loop.
            auto sending = std::make_shared<bool>(true);
            askServer([this, self = Ref<SystemRealTime>(this), sending, current = std::weak_ptr(obtained)](
                           bool success, const std::string& message) {
                *sending = false;
                auto waiting = current.lock();
                // The reply may come after the component or its task is gone, so both are checked
                // before TakeOver writes to members. Once one answer has been accepted, later ones
                // are ignored.
                if (self && waiting && !*waiting) *waiting = success && TakeOver(message);
            });
            // Unscaled time lets the wait run out even while game time is slowed or stopped.
            const double giveUp = Time::UnscaledNow() + kAnswerSeconds;
            auto settled = [sending, obtained, giveUp] {
                return !*sending || *obtained || Time::UnscaledNow() >= giveUp || !isReachable();
            };
            co_await Until(settled);
            if (*obtained) break;
        }
        co_await Seconds(kRetrySeconds);
    }
    // The flag goes up before the event, so listeners that ask for the time already get the
    // server's.
    getServerTimeSuccess_ = true;
    OnGetSystemTimeEvent.RaiseGuarded();
}

bool SystemRealTime::TakeOver(const std::string& message) {
    const auto milliseconds = ParseLong(message);
    // An unreadable answer leaves both clock values as they were and counts as a failure, so the
    // loop asks again.
    if (!milliseconds) return false;
    startStopWatchDateUtcTime_ = DateTimeExtension::UtcDateTimeFromMilSecond(*milliseconds);
    stopwatchStart_ = Time::SinceBoot();
    return true;
}

}  // namespace talmo
