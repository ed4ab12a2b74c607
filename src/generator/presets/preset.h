#pragma once
// A small arrangement of food on a rectangle of cells. Generated levels are put together of these.
#include <map>

#include "gameplay/items/item_props.h"
#include "generator/grid.h"

namespace talmo {

struct PD {
    RECORD(PD)
    FIELD(std::string, name);
    FIELD(int, w) = 0;
    FIELD(int, h) = 0;
    FIELD(Dict<std::vector<std::string>>, t);  // item id -> where each of its items lies, seen from the middle
    FIELD(Dict<std::vector<int>>, d);          // item id -> its score, food size and hole level

    GridSize Size() const { return {w, h}; }
    int CountOf(std::string_view id) const;

    std::map<FoodSize, int> GetPresetExp() const;
    std::map<int, int> GetItemsScore() const;  // by hole level
    Dict<int> GetItemsWithFoodSize(FoodSize size) const;
    std::pair<FoodSize, int> GetMaxFoodSizeAndLevelRequireOfZadu() const;
    Dict<std::vector<std::string>> GetItemsTransform(float x, float y, float z) const;
    std::vector<std::vector<int>> GetItemDataByType(FoodSize size) const;

    std::string FindFault() const;  // empty when it can be placed
};

}  // namespace talmo
