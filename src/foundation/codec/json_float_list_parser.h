#pragma once
// The quick reader for an item's transform: [[x,y,z],[x,y,z],[x,y,z]].
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/math.h"

namespace talmo {

class FormatError : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

namespace JsonFloatListParserOptimized {

std::vector<std::vector<float>> Parse(std::string_view text);  // throws FormatError
// Reads up to nine numbers and moves the first three.
std::string AddOffsetToFirstVector3(std::string_view text, Vec3 offset);

}  // namespace JsonFloatListParserOptimized
}  // namespace talmo
