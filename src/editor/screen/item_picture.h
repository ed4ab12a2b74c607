#pragma once
#include "engine/ui/graphic.h"

namespace talmo {

// What an item, a tile or a shape looks like; a shape without an icon file shows its own items.
void ShowItemPicture(Image& image, const std::string& id);

}  // namespace talmo
