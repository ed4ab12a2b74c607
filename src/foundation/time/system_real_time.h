#pragma once
// "Now" for everything timed: the game server's time, counted on by a clock that the player cannot set.
// Until the server has answered, and again after each return from the background, the device's clock stands in.
#include <functional>
#include <string>

#include "engine/core/component.h"
#include "engine/core/hook.h"
#include "foundation/time/date_time.h"

namespace talmo {

class SystemRealTime : public Component {
    COMPONENT(SystemRealTime, Component);

    static DateTime DateTimeUtcNow();
    static DateTime DateTimeNow();  // local
    static std::int64_t EpochMilliseconds();
    static bool IsUtcNowInRange(DateTime start, DateTime end);  // both ends count
    static bool IsTimeNowInRange(DateTime start, DateTime end);
    static std::int64_t GetSecondsUntilEndDay(DateTime end);  // whole ones; negative when it has passed

    static DateTime EndAfter(std::int64_t millisecondsLeft);  // in UTC; parts of a second don't count

    static bool GetServerTimeSuccess() { return getServerTimeSuccess_; }
    static bool IsAwaited() { return instance_ && !getServerTimeSuccess_; }
    static bool IsConnected();  // online, and the server's time is known
    static bool IsNull() { return !instance_; }
    static void AskAgain();  // for play scripts that have moved the server's clock
    static inline Signal<> OnGetSystemTimeEvent;  // a server time has been taken over

    // How the clock reaches the game server.
    static inline Hook<bool()> isLoggedIn{"SystemRealTime::isLoggedIn"};    // and the player's data is loaded
    static inline Hook<bool()> isReachable{"SystemRealTime::isReachable"};  // link active and device online
    // Asks once, waiting 10 s for the answer: whether it worked, and the time as decimal milliseconds since 1970.
    // It may come late or never, and not inside this call.
    using Reply = std::function<void(bool success, const std::string& message)>;
    static inline Hook<void(Reply reply)> askServer{"SystemRealTime::askServer"};

protected:
    void OnCreate() override;
    void OnStart() override;
    void OnDestroy() override;
    void OnAppPause(bool paused) override;

private:
    Task RequestServerTime();
    Task AfterPause(bool paused);
    bool TakeOver(const std::string& message);

    static inline Ref<SystemRealTime> instance_;
    static inline bool getServerTimeSuccess_ = false;
    DateTime startStopWatchDateUtcTime_;
    double stopwatchStart_ = 0;
    TaskHandle request_;
};

}  // namespace talmo
