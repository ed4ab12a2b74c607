#pragma once
#include <filesystem>

#include "engine/core/value.h"

namespace talmo {

// From content/presets; `index` lists the items of the board.
void MakePresets(const std::filesystem::path& output, const Value& index);

}  // namespace talmo
