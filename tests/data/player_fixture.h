#pragma once
#include <gtest/gtest.h>

#include <filesystem>

#include "data/config/f_config_repo.h"
#include "data/config/orlek_config.h"
#include "data/neighbours.h"
#include "data/save/data_manager.h"
#include "engine/core/files.h"
#include "engine/core/frame_loop.h"
#include "engine/core/threads.h"
#include "engine/core/time.h"
#include "foundation/time/date_time.h"
#include "foundation/time/system_real_time.h"

namespace talmo {

// A value that the test replaces and gives back.
template <class T>
class Replaced {
public:
    template <class U>
    Replaced(T& place, U value) : place_(place), old_(std::exchange(place, T(std::move(value)))) {}
    ~Replaced() { place_ = std::move(old_); }

private:
    T& place_;
    T old_;
};

// A game server that tells the clock what time it is.
class TimeServer {
public:
    explicit TimeServer(std::function<void(SystemRealTime::Reply)> answer) : ask_(SystemRealTime::askServer, std::move(answer)) {}

private:
    StandIn<Hook<bool()>> loggedIn_{SystemRealTime::isLoggedIn, [] { return true; }};
    StandIn<Hook<bool()>> reachable_{SystemRealTime::isReachable, [] { return true; }};
    StandIn<Hook<void(SystemRealTime::Reply)>> ask_;
};

// Each test has a device of its own, on which time passes with the frames.
class PlayerTest : public testing::Test {
protected:
    PlayerTest() {
        // In memory where that can be had: whoever saves waits for the disk.
        std::string folder = (std::filesystem::exists("/dev/shm") ? "/dev/shm" : "/tmp") + std::string("/talmo_player_XXXXXX");
        folder_ = mkdtemp(folder.data());
        Files::SetDataFolder(folder_);
        Preferences::Reload();
        Time::SetWallClock(DateTime(2026, 3, 16, 12).Ticks(), 0);
    }
    ~PlayerTest() override {
        FrameLoop::Shutdown();
        Configure({});
        Workers::WaitUntilIdle();
        std::filesystem::remove_all(folder_);
        Time::ResetWallClock();
    }

    static DataManager& Player() { return DataManager::Instance(); }
    static void Restart() {
        FrameLoop::Shutdown();
        Player();
    }
    static void Run(double seconds) {
        for (double time = 0; time < seconds; time += 0.1) FrameLoop::Run(0.1);
    }
    static void Configure(std::string_view key, const char* value) {
        Value::Map values;
        values[key] = Value(value);
        Configure(std::move(values));
    }
    static void Configure(Value::Map values) {
        ConfigResponse response;
        response.configs = std::move(values);
        OrlekConfig::TakeOver(std::move(response));
    }

private:
    std::filesystem::path folder_;
};

// Travels in time, by the game server's clock.
class TimedTest : public PlayerTest {
protected:
    // The device's own clock may be wrong, and stand in another zone.
    void GoTo(DateTime utc, TimeSpan deviceIsOff = {}, TimeSpan zone = {}) {
        now_ = utc;
        Time::SetWallClock((utc + deviceIsOff).Ticks(), zone.ticks);
        if (clock_) Destroy(&clock_->Owner());
        Run(0.2);
        clock_ = GameObject::Create("Clock")->AddComponent<SystemRealTime>();
        Run(2);
        ASSERT_TRUE(SystemRealTime::GetServerTimeSuccess());
    }

private:
    DateTime now_;
    TimeServer server_{[this](auto reply) {
        const auto time = std::to_string(std::int64_t((now_ - DateTime(1970, 1, 1)).TotalMilliseconds()));
        MainThread::Post([=] { reply(true, time); });
    }};
    Ref<SystemRealTime> clock_;
};

}  // namespace talmo
