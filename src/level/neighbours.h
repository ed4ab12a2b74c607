#pragma once
// What this room asks of the rooms above it. Each of them fills in its own part when the app starts; until
// then the answer given here holds.
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/task.h"

namespace talmo {

struct LevelMapDataBase;

// Live events put items of theirs on random tiles. The board asks them in this order.
struct EventItemSource {
    std::function<std::string()> itemId;
    std::function<bool()> canSpawnItems = [] { return false; };  // in the level that starts now
    std::function<int()> drawAmount = [] { return 0; };
    std::function<void()> caught = [] {};  // the hole got one
};
// As many as the treasure hunt's settings say.
int DrawGoldenTreasures();

namespace EventItems {
inline EventItemSource goldenTreasure{[] { return std::string(); }, [] { return false; },
                                             DrawGoldenTreasures};
inline EventItemSource hiddenTreasure{[] { return std::string("e.100.0"); }};
inline EventItemSource pinBall{[] { return std::string("e.200.0"); }};
inline EventItemSource party{[] { return std::string("e.300.0"); }};
inline EventItemSource starTournament{[] { return std::string("e.400.0"); }};
inline EventItemSource duel{[] { return std::string("e.500.0"); }};
inline EventItemSource teamCollection{[] { return std::string("e.600.0"); }};
inline EventItemSource towerClimb{[] { return std::string("e.700.0"); }};

inline std::vector<EventItemSource*> All() {
    return {&goldenTreasure, &hiddenTreasure, &pinBall, &party, &starTournament, &duel, &teamCollection, &towerClimb};
}
}  // namespace EventItems

namespace LevelNeighbours {
// Makes a level on the device; the result is null while there is no generator.
inline std::function<Task(std::shared_ptr<LevelMapDataBase>& made)> generateLevel;
// A developer plays the level as the editor stored it.
inline std::function<bool()> isLocalLevel = [] { return false; };
inline std::function<std::shared_ptr<LevelMapDataBase>(int level, int version)> loadEditorsLevel;
inline std::function<void(int theme)> setHoleGlow = [](int) {};
inline std::function<std::string(std::int64_t bytes)> sizeText = [](std::int64_t bytes) {
    return std::to_string(bytes) + " B";
};
}  // namespace LevelNeighbours

}  // namespace talmo
