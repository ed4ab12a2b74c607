#pragma once
#include <optional>

#include "engine/picture/pixels.h"

namespace talmo {

// Pictures are squares of one size, but the package has a few that are some pixels higher. `isIcon`: what it shows
// stands in the middle and fills the picture. None: it fits as it is.
std::optional<Pixels> Fitted(const Pixels& picture, bool isIcon);

}  // namespace talmo
