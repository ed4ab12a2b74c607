#pragma once
// The five boosters that a player fires within a level. Each runs for its time, stands still with a pause and ends with
// the level at the latest; different ones run side by side.
#include "data/catalogue/item_types.h"
#include "engine/core/signal.h"
#include "level/board/map_controller.h"

namespace talmo::LevelBoosters {

void Start(Booster_PowerUp_Type type);  // one has been taken from the stock; nothing while it runs already
void ForceEnd(Booster_PowerUp_Type type);
void ForceEndBoosters();

// What the compass points at: things on the board, and places where some will appear.
struct CompassTargets {
    std::vector<ItemInGame*> items;
    std::vector<MapController::Placement> placements;
};
CompassTargets InitCompassList(const MapController& board, int amount);

inline Signal<const CompassTargets&> compassStarted;
inline Signal<> compassEnded;
inline Signal<float> freezeStarted;  // for so many seconds
inline Signal<> freezeForceEnded;

}  // namespace talmo::LevelBoosters
