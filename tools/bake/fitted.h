#pragma once
#include <optional>

#include "engine/picture/pixels.h"

namespace talmo {

// Pictures are squares of one size, but the package has a few that are some pixels higher. `enlarged`: what it shows fills
// the picture. None: it fits as it is.
std::optional<Pixels> Fitted(const Pixels& picture, bool enlarged);

}  // namespace talmo
