#pragma once
// The kinds of items and tiles that a level may hold, as the game's own templates describe them.
#include <string>
#include <vector>

#include "gameplay/items/item_props.h"

namespace talmo::EditorItems {

const std::vector<std::string>& Items();  // in the order of the picker
const std::vector<std::string>& Tiles();

GameObject* TemplateOf(const std::string& id);  // of theme 0 where the id's own theme has none; null when there is none
const FoodInGameProps* FoodProps(const std::string& id);  // null for what is no food
int GetExpById(const std::string& id);                    // growth points

}  // namespace talmo::EditorItems
