#pragma once
// What can lie below the grass, and where: treasures of one square or of two by two, none over another. Where they lie is
// only decided at the first dig of a board, so that this one always meets something.
#include "data/catalogue/item_types.h"

namespace talmo {

using TreasureGrid = std::vector<std::vector<int>>;  // by row, from the top; 0: nothing, k + 1: treasure k of the board

struct Cell {
    int row = 0, column = 0;
};

// A kind of treasure.
struct HiddenItem {
    RewardItemType type;
    int value;
    int size;  // squares along its edge
};

// A treasure of the board.
struct HiddenItemData {
    RECORD(HiddenItemData)
    FIELD(int, index) = 0;  // its kind
    FIELD(int, size) = 0;
    FIELD(bool, claimed) = false;
};

namespace HiddenItemsConfig {
const std::vector<HiddenItem>& DatasConfig();  // as they were when first asked for
std::vector<int> ParseSafeHiddenValues();
}  // namespace HiddenItemsConfig

namespace HiddenTreasureOccupy {
// Covers `required`; empty when the treasures don't fit.
TreasureGrid GetTreasureMatrix(int size, const std::vector<HiddenItemData>& treasures, Cell required);
// Each treasure lies there whole and once, nothing else does, and `required` is covered.
bool Fits(const TreasureGrid& layout, int size, const std::vector<HiddenItemData>& treasures, Cell required);
Cell FindTopLeftIndex(const TreasureGrid& layout, int label);  // -1, -1 when nothing has this label
}  // namespace HiddenTreasureOccupy

// The device remembers three layouts for each first square. They were made for the treasures of one configuration.
namespace TreasureStateSaver {
TreasureGrid GetNewTreasureMatrix(int phase, const std::vector<HiddenItemData>& treasures, Cell first);
void ResetSaverOccupyTreasure(const std::string& treasures);  // for others than before
std::string CalculateAndSaveTreasureStates();           // three for every first square, told as text
}  // namespace TreasureStateSaver

}  // namespace talmo
