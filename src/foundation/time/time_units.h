#pragma once
#include "engine/core/words.h"

namespace talmo {

// "2d 4h" or "1h30m", with the units of the player's language.
Words InUnits(std::string time);

}  // namespace talmo
