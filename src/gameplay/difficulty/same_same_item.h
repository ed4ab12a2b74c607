#pragma once
// Kinds of food that look alike: where more of one kind are wanted, a group of another may take its place unnoticed.
#include <string>
#include <string_view>
#include <vector>

namespace talmo::SameSameItem {

// The first group of the item's theme that holds it; null without one.
const std::vector<std::string>* GetSameList(std::string_view itemId);

}  // namespace talmo::SameSameItem
