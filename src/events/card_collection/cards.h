#pragma once
// The cards that there are: nine groups of nine.
#include <string>
#include <vector>

#include "engine/core/type.h"

namespace talmo {

ENUM(CollectionType, TastyFruit, FreshVegetable, Beverages, FastFood, CakePastry, SushiAsianFood, MakeupCosmetic, SportEquipment, Toys)
inline constexpr int kCardGroups = 9, kCardsPerGroup = 9, kAllCards = kCardGroups * kCardsPerGroup, kCardLevels = 5;

struct CardRewardData {
    CollectionType type{};
    int index = 0;             // in its group
    bool isDuplicate = false;  // it was owned before this copy
    bool operator==(const CardRewardData&) const = default;
};

namespace CollectionDataFunction {

// Of a group; one that doesn't exist has the fruits' names, and plain cards.
std::string GroupName(int group);  // "Fruits"
std::vector<std::string> GetListCardName(int group);
std::vector<int> GetListCardlevel(int group);
int LevelOf(const CardRewardData& card);                // 1 to 5
std::string GetCardSprite(int group, int index);

}  // namespace CollectionDataFunction
}  // namespace talmo
