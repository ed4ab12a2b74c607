#pragma once
#include <string>

#include "engine/picture/sprite.h"

namespace talmo {

// The picture of a board item: the one that its template's mesh was made from.
Sprite ItemIcon(const std::string& itemId);

}  // namespace talmo
