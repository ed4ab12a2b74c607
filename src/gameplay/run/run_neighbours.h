#pragma once
// What the level run asks of the rooms above it, and tells them.
#include <functional>
#include <memory>
#include <string>

#include "data/config/game_config_service.h"
#include "engine/core/hook.h"
#include "engine/core/signal.h"
#include "engine/core/task.h"
#include "net/sync/level_custom_info.h"

namespace talmo {

class ItemInGame;
struct LevelResultData;

// The cover that hides the screen while a level loads.
namespace LevelCover {
inline Hook<void(std::function<void()> onCovered)> raise{"LevelCover::raise", [](auto onCovered) { onCovered(); }};
inline Hook<void(float progress01)> setProgress{"LevelCover::setProgress"};
inline Hook<void()> end{"LevelCover::end"};
}  // namespace LevelCover

// The popups that follow a level.
namespace LevelOutcome {
struct Win {
    int level;
    int stars;
    int coins;  // for the level and what was caught in it; the player has them already
    float timeLeft;
    bool isCoinMap;
};
inline Hook<void(const Win&)> won{"LevelOutcome::won"};
inline Hook<void()> timeUp{"LevelOutcome::timeUp"};      // offers to play on
inline Hook<void()> exploded{"LevelOutcome::exploded"};  // offers to play on
inline Hook<void()> failed{"LevelOutcome::failed"};
inline Hook<void()> notStarted{"LevelOutcome::notStarted"};  // no source has it whole
}  // namespace LevelOutcome

namespace LevelReports {
inline Signal<int> started;         // the level
inline Signal<int, int> completed;  // the level, the seconds played
inline Signal<bool> ended;          // whether it was won; told with its result
inline Signal<> playOpened;
inline Signal<> calledOff;  // by no fault of the player: what was at stake comes back
inline Signal<> firstMove;
inline Signal<const std::string&> itemCaught;  // its id
inline Signal<> holeGrew;
inline Signal<> playedOn;
inline Signal<ItemInGame&> compassItemCaught;                         // its arrow goes
inline Hook<void()> refreshSegment{"LevelReports::refreshSegment"};  // of a player who never bought anything
}  // namespace LevelReports

namespace LevelExtras {
inline Hook<void()> releasePopups{"LevelExtras::releasePopups"};
inline Hook<void()> forceEndBoosters{"LevelExtras::forceEndBoosters"};
inline Hook<void()> doAsTold{"LevelExtras::doAsTold"};  // what a lesson waits for, when a play script plays
}  // namespace LevelExtras

}  // namespace talmo
