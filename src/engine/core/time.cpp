/*
 * Keeps game time and real time as sums of the seconds given to BeginFrame, so both stand still
 * between frames. The wall clock and SinceBoot ask the system, unless SetWallClock has put a clock
 * in place that counts from unscaledNow. The random numbers at the end come from one generator, so
 * their order of use decides what each caller gets.
 */
#include "engine/core/time.h"

#include <atomic>
#include <chrono>
#include <ctime>
#include <random>

#include "engine/core/today.h"

namespace talmo {
namespace Time {
namespace {

// After a long stop (the window dragged, a debugger) the game goes on where it was instead of jumping.
constexpr double kLongestFrame = 1.0 / 3;

float delta = 0, unscaledDelta = 0, scale = 1;
bool standsStill = false;
double now = 0;
std::atomic<double> unscaledNow = 0;  // workers read the wall clock
std::int64_t frame = 0;

struct WallClock {
    std::int64_t startTicks;
    std::int64_t zoneTicks;
    double startedAt;
};
// Null means the system's clock. The whole clock is swapped at once, so a worker never sees a new
// start with an old zone.
std::atomic<std::shared_ptr<const WallClock>> replaced;

std::int64_t MachineTicks() {
    using namespace std::chrono;
    return kEpochTicks + duration_cast<nanoseconds>(system_clock::now().time_since_epoch()).count() / 100;
}

std::int64_t SystemTicks() {
    // Worked out once, at the first call. Adding the distance, not returning the given day itself,
    // lets that clock run on.
    static const std::int64_t ahead = [] {
        const auto today = Today::Given();
        return today ? *today - MachineTicks() : 0;
    }();
    return MachineTicks() + ahead;
}

}  // namespace

float Delta() { return delta; }
float UnscaledDelta() { return unscaledDelta; }
double Now() { return now; }
double UnscaledNow() { return unscaledNow; }
double SinceBoot() {
    if (replaced.load()) return unscaledNow;
    timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}
std::int64_t Frame() { return frame; }
float Scale() { return scale; }
void SetScale(float value) { scale = std::max(value, 0.0f); }
void StandStill(bool still) { standsStill = still; }

std::int64_t UtcTicks() {
    auto clock = replaced.load();
    if (!clock) return SystemTicks();
    // Set when unscaledNow was 10, the clock is 25,000,000 ticks past its start at 12.5.
    return clock->startTicks + std::int64_t((unscaledNow - clock->startedAt) * kTicksPerSecond);
}

std::int64_t LocalTicks() {
    const std::int64_t utc = UtcTicks();
    return utc + ZoneOffset(utc);
}

std::int64_t ZoneOffset(std::int64_t utcTicks) {
    if (auto clock = replaced.load()) return clock->zoneTicks;
    std::time_t seconds = (utcTicks - kEpochTicks) / kTicksPerSecond;
    std::tm local{};
    localtime_r(&seconds, &local);
    return local.tm_gmtoff * kTicksPerSecond;
}

std::int64_t EpochMilliseconds() { return (UtcTicks() - kEpochTicks) / 10'000; }

void SetWallClock(std::int64_t utcTicks, std::int64_t zoneOffsetTicks) {
    replaced = std::make_shared<const WallClock>(WallClock{utcTicks, zoneOffsetTicks, unscaledNow});
}
void ResetWallClock() { replaced = std::shared_ptr<const WallClock>(); }

void BeginFrame(double seconds) {
    unscaledDelta = float(seconds);
    // A frame of 2 seconds at scale 1 moves game time by a third of a second, but unscaledNow by
    // the full 2.
    delta = standsStill ? 0 : float(std::min(seconds, kLongestFrame)) * scale;
    unscaledNow = unscaledNow + seconds;
    now += delta;
    ++frame;
}

}  // namespace Time

namespace Random {
namespace {
std::mt19937_64 source;  // the same numbers each time until the game seeds it, so that no test fails by chance
}

void Seed(std::uint64_t seed) { source.seed(seed); }
std::uint64_t Bits() { return source(); }
// The top 24 bits fit a float exactly; dividing by the largest of them makes 1 itself possible.
float Unit() { return float(source() >> 40) / float((1 << 24) - 1); }
int Range(int min, int max) {
    if (max <= min) return min;
    // Range(-2, 3) takes the remainder by 5, 0 to 4, and so gives -2 to 2.
    return min + int(source() % std::uint64_t(std::int64_t(max) - min));
}
float Range(float min, float max) { return min + (max - min) * Unit(); }

}  // namespace Random
}  // namespace talmo
