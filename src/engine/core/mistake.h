#pragma once
// For the few lines of the log that always mean a mistake of our own, whatever the player, his device or the server do.
// The game goes on, but it is a fault: seen while the output is off, and the end of a play script that doesn't expect it.
#include "engine/core/log.h"

namespace talmo::Log {

void Mistake(std::string_view text, const Object* context = nullptr);

}  // namespace talmo::Log
