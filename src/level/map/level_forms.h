#pragma once
// One designed level has three files: the editor's, from which the designer goes on, and the two that the game reads,
// which are made from it.
#include "level/items/item_transform_data.h"
#include "level/map/level_map_data.h"

namespace talmo::LevelForms {

Editor_LevelMapData ToEditor(const LevelMapDataVer1& level);

// Holds neither free shapes nor placeholders: what each level's player gets in their place is not known there.
LevelMapDataVer1 ToVersion1(const Editor_LevelMapData& level);

// Lists every item. `itemsOf` lays a group out; free shapes are known to the editor only.
using ItemsOf = std::function<std::vector<ItemTransformData>(const ItemGroupDataNorm& group)>;
LevelMapData ToVersion0(const Editor_LevelMapData& level, const ItemsOf& itemsOf = &ItemGroupDataNorm::GetItemTransformDataList);

}  // namespace talmo::LevelForms
