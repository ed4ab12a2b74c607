#pragma once
// What one kind of board item is worth; set in its template.
#include "level/board/item_in_game.h"

namespace talmo {

ENUM(FoodSize, Small = 0, Medium = 1, Large = 2, Huge = 3, XL = 4, XXL = 5, XXXL = 6, XXXXL = 7)

struct FoodInGameProps : ItemInGameProps {
    RECORD_FROM(FoodInGameProps, ItemInGameProps)
    FIELD(int, score) = 0;  // growth points
    FIELD(FoodSize, size) = FoodSize::Small;
    FIELD(int, level) = 0;
    void InitData(const std::string& newId) override { id = newId, score = 1; }
};

struct CoinBonusInGameProps : FoodInGameProps {
    RECORD_FROM(CoinBonusInGameProps, FoodInGameProps)
    FIELD(int, coin) = 0;
};

struct CoinInGameProps : ItemInGameProps {
    RECORD_FROM(CoinInGameProps, ItemInGameProps)
    FIELD(int, amount) = 1;
};

// These kinds are told apart by their classes alone.
using BombInGameProps = ItemInGameProps;
using SpecialFoodInGameProps = ItemInGameProps;
using WinStreakItemProps = ItemInGameProps;
using ChronoInGameProps = WinStreakItemProps;
using LightningInGameProps = WinStreakItemProps;
using EventItemInGameProps = ItemInGameProps;

}  // namespace talmo
