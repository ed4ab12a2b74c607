#pragma once
// White pictures made from formulas, to be tinted: particles, glows and marks.
#include <functional>
#include <map>
#include <string>

#include "engine/picture/baked_sides.h"
#include "engine/picture/pixels.h"

namespace talmo {

// How much of a point is covered; x to the right and y up, both from -1 to 1.
using Cover = std::function<float(float x, float y)>;
const std::map<std::string, Cover>& DrawnPictures();
Pixels Draw(const Cover& cover, int size = BakedSides::kUsual);

}  // namespace talmo
