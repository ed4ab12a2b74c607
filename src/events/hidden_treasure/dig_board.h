#pragma once
// The board of one phase: which treasures it hides, where, and which squares are open. It lies in the player's record.
#include "events/hidden_treasure/hidden_treasure_controller.h"
#include "events/hidden_treasure/treasure_layout.h"

namespace talmo {

struct TreasuresData {
    RECORD(TreasuresData)
    FIELD(std::vector<HiddenItemData>, treasureDatas);           // the largest first
    FIELD(std::optional<TreasureGrid>, treasureOccupy);          // none before the first dig
    FIELD(std::vector<std::vector<Flag>>, treasureStatus);       // open squares
};

namespace HiddenTreasureController {

inline int GetTreasuresSize(int phase) { return phase + 4; }
const HiddenItem* GetTreasureByIndex(int index);
std::vector<HiddenItemData> GetNewListTreasureHidden(int phase);  // empty when the configuration can't be read

std::string GetJsonCompressFromTreasuresData(const TreasuresData& board);
// The board of the present phase, made and saved when there is none yet; nothing after the last phase.
std::optional<TreasuresData> GetTreasuresDataFromJsonCompress();
int GetHiddenItemIndexCanClaim(const TreasuresData& board);  // the first that lies open and isn't paid, or -1
int GetHiddenLeft(const TreasuresData& board);
inline bool IsClaimedAllHidden(const TreasuresData& board) { return GetHiddenLeft(board) == 0; }
int GetPickAxeNeedToComplete(const TreasuresData& board);    // squares that are still closed

// What the player does. Each first looks whether it can be done, then changes rakes, squares, rewards and phase in one
// save; otherwise it takes nothing and returns nothing.
struct DigResult {
    TreasuresData board;
    int found = -1;            // a treasure that is whole now, and paid
    bool isPhaseDone = false;
};
std::optional<DigResult> Dig(Cell square);

struct RevealResult {
    TreasuresData board;
    std::vector<int> found;
    std::vector<RewardData> rewards;
};
std::optional<RevealResult> RevealAll();

}  // namespace HiddenTreasureController
}  // namespace talmo
