#pragma once
// Lines that are written as errors and are none: they only tell what happens. Whoever looks for real ones leaves them out
// with `./play --log plain`.
#include "engine/core/log.h"

namespace talmo::Log {

void Trace(std::string_view text, const Object* context = nullptr);
void EnableTraces(bool enabled);

}  // namespace talmo::Log
