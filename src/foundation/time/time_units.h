#pragma once
#include "engine/core/words.h"

namespace talmo {

// "2d 4h" or "1h30m", with the units of the player's language.
Words InUnits(std::string time);

// "12 September 2025", as devices and server tell a day, in the player's language. Other texts stay.
Words DayInWords(std::string day);

}  // namespace talmo
