#pragma once
// How a real ball would run over the table: from the plunger along the arch, over the pins and into a slot.
#include "events/pinball/table/path_data.h"

namespace talmo {

// Empty when the ball doesn't get there in time.
PathData FlyBall(const TableShape& table, float launchSpeed);

}  // namespace talmo
