#pragma once
// Line drawings for small signs, from paths in the notation of SVG on a field of 16 x 16.
#include "drawn.h"

namespace talmo {

Cover LineDrawing(const std::string& path);  // throws std::invalid_argument

}  // namespace talmo
