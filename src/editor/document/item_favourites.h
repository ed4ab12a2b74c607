#pragma once
// What the pickers offer. Items and shapes that the designer gave points come first; the points stay on this device.
#include <string>
#include <vector>

#include "engine/core/type.h"
#include "level/groups/item_group_data.h"

namespace talmo {

ENUM(PickerKind, Item, Shape, ShapeV2)

PickerKind PickerOf(BrushType brush);

namespace ItemFavourites {

std::vector<std::string> Order(PickerKind kind);  // all that the picker offers
void IncreasePoint(PickerKind kind, const std::string& id, int points);
void ResetPoints(PickerKind kind);
Dict<int> Read(std::string_view text);  // "f.1.0,3|f.9.0,-1"

}  // namespace ItemFavourites
}  // namespace talmo
