#pragma once
// What the level run asks of the rooms above it. Each of them fills in its own part when the app starts; until
// then the answer given here holds.
#include <functional>
#include <memory>
#include <string>

#include "data/config/game_config_service.h"
#include "engine/core/task.h"
#include "net/sync/level_messages.h"

namespace talmo {

class ItemInGame;
struct LevelResultData;

// The cover that hides the screen while a level loads.
namespace LevelCover {
inline std::function<void(std::function<void()> onCovered)> raise = [](std::function<void()> done) { done(); };
inline std::function<void(float progress01)> setProgress = [](float) {};
inline std::function<void()> end = [] {};
}  // namespace LevelCover

// The popups that follow a level.
namespace LevelOutcome {
struct Win {
    int level;
    int stars;
    int coinEarned;
    LevelType type;
    float timeLeft;
    bool isCoinMap;
};
inline std::function<void(const Win&)> won = [](const Win&) {};
inline std::function<void()> timeUp = [] {};     // offers to play on
inline std::function<void()> exploded = [] {};   // offers to play on
inline std::function<void()> failed = [] {};
}  // namespace LevelOutcome

namespace LevelReports {
inline std::function<void(int level)> started = [](int) {};
inline std::function<void(int level, int secondsPlayed)> completed = [](int, int) {};
inline std::function<void()> playOpened = [] {};
inline std::function<void()> firstMove = [] {};
inline std::function<void(const std::string& itemId)> itemCaught = [](const std::string&) {};
inline std::function<void()> holeGrew = [] {};
inline std::function<void()> playedOn = [] {};
inline std::function<void()> refreshSegment = [] {};  // of a player who never bought anything
}  // namespace LevelReports

namespace LevelExtras {
inline std::function<void()> releasePopups = [] {};
inline std::function<Task(int winStreak)> burstWinStreakItems;       // lightning and chrono on the board
inline std::function<void()> forceEndBoosters = [] {};
inline std::function<void(ItemInGame&)> compassItemCaught = [](ItemInGame&) {};  // its arrow goes
}  // namespace LevelExtras

}  // namespace talmo
