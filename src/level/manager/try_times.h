#pragma once
#include "engine/core/files.h"

namespace talmo::TryTimes {

// Attempts at the current level, this one included; a win clears them.
inline int Get() { return Preferences::GetInt("try_times"); }
inline void Set(int tries) { Preferences::SetInt("try_times", tries); }

}  // namespace talmo::TryTimes
