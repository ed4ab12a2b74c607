/*
 * Holds the fixed table of cards and answers for a card's name, level and picture. A card is known
 * only by its group and its index there, the same two numbers under which the player's copies are
 * counted. The lists of names and levels accept an unknown group and fall back, while the other
 * lookups use at() and throw std::out_of_range.
 */
#include "events/card_collection/cards.h"

#include <array>

namespace talmo::CollectionDataFunction {
namespace {

struct Card {
    const char* name;
    // From 1 to 5. It decides the card's skin and styles, its weight in a draw and the stars a
    // duplicate pays; lists by level start at 0, so their users subtract 1.
    int level;
    const char* picture;
};

// The order is part of the saved state: moving an entry would give the player's copies to another
// card. A row with fewer than nine entries would still compile and end in null pointers. Each
// level from 1 to 5 needs at least one card in the table, because RandomCardNoCheck draws from a
// level without asking whether it is empty.
constexpr std::array<std::array<Card, kCardsPerGroup>, kCardGroups> kCards{{
    {{{"Banana", 1, "banana"}, {"Dragonfruit", 1, "card_dragonfruit"}, {"Orange", 1, "tangerine"}, {"Grape", 1, "grapes"},
      {"Pineapple", 1, "pineapple"}, {"Kiwi", 1, "kiwi"}, {"Plum", 1, "card_plum"}, {"Watermelon", 1, "watermelon"},
      {"Fruit Bowl", 2, "card_fruit_bowl"}}},
    {{{"Onion", 1, "onion"}, {"Tomato", 1, "tomato"}, {"Pepper", 1, "bell_pepper"}, {"Garlic", 1, "garlic"}, {"Radish", 1, "card_radish"},
      {"Carrot", 1, "carrot"}, {"Cabbage", 2, "leafy_green"}, {"Pumpkin", 2, "card_pumpkin"}, {"Zucchini", 2, "card_zucchini"}}},
    {{{"Boba Tea", 1, "bubble_tea"}, {"Capuchinno", 1, "coffee"}, {"Hot Tea", 1, "tea"}, {"Hot Cocoa", 1, "card_hot_cocoa"},
      {"Iced Tea", 2, "card_iced_tea"}, {"Margarita", 2, "card_margarita"}, {"Milkshake", 2, "card_milkshake"},
      {"Pina Colada", 2, "cocktail"}, {"Tea Party", 3, "teapot"}}},
    {{{"Donut", 1, "doughnut"}, {"Popcorn", 1, "popcorn"}, {"Hamburger", 2, "burger"}, {"French Fries", 2, "fries"}, {"Hotdog", 2, "hot_dog"},
      {"Icecream", 2, "soft_ice"}, {"Soda", 2, "soda"}, {"Fried Chicken", 3, "drumstick"}, {"Pizza", 3, "pizza"}}},
    {{{"Cupcake", 1, "cupcake"}, {"Bundt Cake", 2, "card_bundt_cake"}, {"Panacota", 2, "card_panacota"}, {"Tart", 2, "card_tart"},
      {"Croissant", 2, "croissant"}, {"Lemon Shortcake", 3, "card_lemon_shortcake"}, {"Pan Dulce", 3, "card_pan_dulce"},
      {"Roll Cake", 3, "card_roll_cake"}, {"Birthday Cake", 4, "birthday_cake"}}},
    {{{"Dango", 2, "dango"}, {"Mochi", 2, "card_mochi"}, {"Onigiri", 2, "rice_ball"}, {"Matcha", 3, "card_matcha"}, {"Ramen", 3, "card_ramen"},
      {"Temaki", 3, "card_temaki"}, {"Udon", 3, "noodles"}, {"Sashimi", 4, "card_sashimi"}, {"Sushi Set", 5, "sushi"}}},
    {{{"Moisturizer", 2, "card_moisturizer"}, {"Cleanser", 3, "card_cleanser"}, {"Eye Cream", 3, "card_eye_cream"},
      {"Mascara", 3, "card_mascara"}, {"Nail Polish", 3, "card_nail_polish"}, {"Blush", 4, "card_blush"}, {"Guasha ", 4, "card_guasha"},
      {"Eyeshadow Pallete", 5, "card_eyeshadow_pallete"}, {"Lipstick", 5, "lipstick"}}},
    {{{"Dumbell", 3, "card_dumbell"}, {"Chess", 3, "card_chess"}, {"Bowling", 4, "card_bowling"}, {"Darts", 4, "target"},
      {"Football", 4, "football"}, {"Tennis", 4, "tennis"}, {"Baseball", 5, "baseball"}, {"Basketball", 5, "basketball"},
      {"Trophy", 5, "trophy"}}},
    {{{"Dancing Cactus", 4, "card_dancing_cactus"}, {"Drum", 4, "drum"}, {"Puzzle", 4, "puzzle"}, {"Xylophone", 4, "card_xylophone"},
      {"Trumpet", 4, "trumpet"}, {"Rocking Horse", 5, "card_rocking_horse"}, {"Teddy Bear", 5, "teddy"}, {"Robot", 5, "robot"},
      {"Trycicle", 5, "card_trycicle"}}},
}};

// Guards the two list functions, where the group is used as an unchecked array index.
bool IsGroup(int group) { return group >= 0 && group < kCardGroups; }

}  // namespace

std::string GroupName(int group) {
    // In the order of CollectionType, since the group's number is the index.
    constexpr std::array<const char*, kCardGroups> kNames{"Fruits", "Vegetables", "Drinks", "Fast Food", "Cakes", "Sushi", "Make-up", "Sports", "Toys"};
    return kNames.at(std::size_t(group));
}

std::vector<std::string> GetListCardName(int group) {
    std::vector<std::string> names;
    // Group 9 or -1 reads row 0, so the caller gets nine names in any case and may index them by
    // card.
    for (const Card& card : kCards[std::size_t(IsGroup(group) ? group : 0)]) names.emplace_back(card.name);
    return names;
}

std::vector<int> GetListCardlevel(int group) {
    // Filled with 1 beforehand: this is the answer for an unknown group, and for a known one each
    // entry is overwritten.
    std::vector<int> levels(kCardsPerGroup, 1);
    if (!IsGroup(group)) return levels;
    for (std::size_t i = 0; i < levels.size(); ++i) levels[i] = kCards[std::size_t(group)][i].level;
    return levels;
}

// Reads only type and index, so a card made from just these two will do: group 5, index 8 is the
// Sushi Set, level 5.
int LevelOf(const CardRewardData& card) { return kCards.at(std::size_t(card.type)).at(std::size_t(card.index)).level; }

// The picture's name can differ from the card's: group 0, index 2 is Orange and gives "tangerine".
std::string GetCardSprite(int group, int index) { return kCards.at(std::size_t(group)).at(std::size_t(index)).picture; }

}  // namespace talmo::CollectionDataFunction
