#pragma once
// The game's clocks. Tests and --fast runs replace them, so nothing else may ask the system for the time.
#include <cstdint>

namespace talmo {

namespace Time {

float Delta();          // seconds of game time since the last frame, scaled
float UnscaledDelta();
double Now();           // game time since the start of the app, scaled
double UnscaledNow();   // real time since the start of the app (game frames in a --fast run)
double SinceBoot();     // of the device, its sleep too; nobody can set it
std::int64_t Frame();
inline constexpr float kPhysicsStep = 0.02f;

float Scale();          // 0 stops game time and physics
void SetScale(float scale);

// Wall clock: 100 ns ticks since year 1.
std::int64_t UtcTicks();
std::int64_t LocalTicks();
std::int64_t ZoneOffset(std::int64_t utcTicks);  // of local time at that moment, in ticks
std::int64_t EpochMilliseconds();
inline constexpr std::int64_t kTicksPerSecond = 10'000'000;
inline constexpr std::int64_t kEpochTicks = 621'355'968'000'000'000;

// For tests and --fast runs: a wall clock that starts here and runs with the game, until given back.
void SetWallClock(std::int64_t utcTicks, std::int64_t zoneOffsetTicks);
void ResetWallClock();

// For the frame loop.
void BeginFrame(double unscaledSeconds);

}  // namespace Time

// The game's random numbers: one seeded source, so that the same seed gives the same run.
namespace Random {

void Seed(std::uint64_t seed);
int Range(int min, int maxExclusive);       // min when the range is empty
float Range(float min, float maxInclusive);
float Unit();                                // [0, 1]
std::uint64_t Bits();

}  // namespace Random
}  // namespace talmo
