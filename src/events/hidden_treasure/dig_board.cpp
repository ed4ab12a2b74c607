/*
 * Keeps the digging board of the current phase and pays for what is found on it. The board lives
 * in the save as compressed JSON; Dig and RevealAll unpack it, change their copy, and either write
 * it back or end the phase, which clears it. A new board knows which treasures it has but not
 * where they lie: OpenSquare decides that with the first square. Both ways in check everything
 * before they take pickaxes, so a refused call costs none.
 */
#include "events/hidden_treasure/dig_board.h"

#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "engine/core/json.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "foundation/codec/json_compress.h"
#include "foundation/text/split.h"

namespace talmo::HiddenTreasureController {
namespace {

HiddenTreasureData& Saved() { return DataManager::Instance().Events().hiddenTreasureData; }

std::vector<std::vector<Flag>> Closed(int phase) {
    const std::size_t size = std::size_t(GetTreasuresSize(phase));
    return std::vector<std::vector<Flag>>(size, std::vector<Flag>(size));
}

// The grids are indexed by row and column without further checks, so a board of another size, such
// as one saved under a different configuration, must be caught here.
bool IsSquare(const auto& grid, int size) {
    return std::ssize(grid) == size && std::all_of(grid.begin(), grid.end(), [=](auto& row) { return std::ssize(row) == size; });
}

// False for a new board too, since treasureOccupy is empty until the first square is opened.
bool IsTreasuresValid(int phase, const TreasuresData& board) {
    const int size = GetTreasuresSize(phase);
    return !board.treasureDatas.empty() && board.treasureOccupy && IsSquare(*board.treasureOccupy, size) &&
           IsSquare(board.treasureStatus, size);
}

// With this square open. The first one of a phase decides where everything lies.
std::optional<TreasuresData> OpenSquare(int phase, Cell square) {
    std::optional<TreasuresData> board = GetTreasuresDataFromJsonCompress();
    if (!board) return {};
    if (!IsTreasuresValid(phase, *board)) {
        // Starts from a wholly closed board with a fresh list, so whatever squares were open on an
        // invalid one are dropped.
        board = TreasuresData{.treasureDatas = GetNewListTreasureHidden(phase), .treasureStatus = Closed(phase)};
        if (board->treasureDatas.empty()) return {};
        board->treasureOccupy = TreasureStateSaver::GetNewTreasureMatrix(phase, board->treasureDatas, square);
        if (board->treasureOccupy->empty()) return {};
    }
    board->treasureStatus[std::size_t(square.row)][std::size_t(square.column)] = true;
    return board;
}

void Pay(const std::vector<RewardData>& rewards, int phase) {
    DataManager::Instance().AddReward(rewards, SourceSinkTypeEnum::HiddenTreasurePopup, "HiddenTreasure Popup",
                                      "Get hidden item of phase " + std::to_string(phase), false);
}

// The next phase's board isn't made here: the cleared text makes GetTreasuresDataFromJsonCompress
// create it when somebody asks.
void EndPhase() {
    ++Saved().phase;
    Saved().treasuresDataCompress.clear();
}

}  // namespace

const HiddenItem* GetTreasureByIndex(int index) {
    const auto& kinds = HiddenItemsConfig::DatasConfig();
    return index >= 0 && index < std::ssize(kinds) ? &kinds[std::size_t(index)] : nullptr;
}

// Phases are parted by '|', treasures by ',', and each is a kind's index, '+' and a count.
// "0+2,1+1|2+3" gives phase 0 two of kind 0 and one of kind 1. One bad entry rejects the whole
// phase, and callers take an empty list as failure. A negative count adds nothing.
std::vector<HiddenItemData> GetNewListTreasureHidden(int phase) {
    const auto phases = Split(GameConfig::Now().HT_PHASE_HIDDEN, '|');
    std::vector<HiddenItemData> treasures;
    bool isReadable = phase >= 0 && phase < std::ssize(phases);
    for (std::string_view text : isReadable ? Split(phases[std::size_t(phase)], ',') : std::vector<std::string_view>()) {
        const std::vector<int> pair = SplitInts(text, '+');
        const HiddenItem* kind = pair.size() >= 2 ? GetTreasureByIndex(pair[0]) : nullptr;
        const int squares = GetTreasuresSize(phase) * GetTreasuresSize(phase);
        if (!kind || pair[1] > squares) {
            isReadable = false;
            break;
        }
        treasures.insert(treasures.end(), std::size_t(std::max(0, pair[1])), {.index = pair[0], .size = kind->size});
    }
    if (!isReadable) {
        Log::Error("ERROR Config!!!");
        return {};
    }
    // Bigger ones come first, and equal ones keep the configuration's order. The positions are
    // fixed from here on: treasureOccupy and the found indices refer to them.
    std::stable_sort(treasures.begin(), treasures.end(), [](auto& a, auto& b) { return a.size > b.size; });
    return treasures;
}

std::string GetJsonCompressFromTreasuresData(const TreasuresData& board) { return JsonCompressing::Compressing(Json::Write(board)); }

// Not a mere read: if the saved text is empty, unreadable or of the wrong size, a new closed board
// is stored and sent to the server. Nothing is returned once the phases are over.
std::optional<TreasuresData> GetTreasuresDataFromJsonCompress() {
    const std::string text = JsonCompressing::Decompressing(Saved().treasuresDataCompress);
    const int phase = Saved().phase;
    if (phase < 0 || phase >= kPhases) return {};
    TreasuresData board;
    if (!text.empty() && !Json::Read(text, board) && IsSquare(board.treasureStatus, GetTreasuresSize(phase))) return board;
    board = {.treasureDatas = GetNewListTreasureHidden(phase), .treasureStatus = Closed(phase)};
    Saved().treasuresDataCompress = GetJsonCompressFromTreasuresData(board);
    DataManager::Instance().SaveData_Server();
    return board;
}

// A square holds its treasure's position plus 1, so the treasure at position 2 lies where the
// matrix says 3. The first unclaimed one with all its squares open is returned. isThere keeps a
// treasure without any square from passing as open.
int GetHiddenItemIndexCanClaim(const TreasuresData& board) {
    if (!board.treasureOccupy) return -1;
    for (int i = 0; i < std::ssize(board.treasureDatas); ++i) {
        const HiddenItemData& treasure = board.treasureDatas[std::size_t(i)];
        if (treasure.claimed) continue;
        bool isOpen = true, isThere = false;
        for (std::size_t row = 0; row < board.treasureOccupy->size(); ++row)
            for (std::size_t column = 0; column < board.treasureOccupy->size(); ++column)
                if ((*board.treasureOccupy)[row][column] == i + 1) {
                    isThere = true;
                    isOpen = isOpen && board.treasureStatus[row][column];
                }
        if (isThere && isOpen) return i;
    }
    return -1;
}

int GetHiddenLeft(const TreasuresData& board) {
    return int(std::count_if(board.treasureDatas.begin(), board.treasureDatas.end(), [](auto& treasure) { return !treasure.claimed; }));
}

// One pickaxe for each closed square, whether something lies there or not: a 5 by 5 board with 7
// open needs 18.
int GetPickAxeNeedToComplete(const TreasuresData& board) {
    int closed = 0;
    for (const auto& row : board.treasureStatus) closed += int(std::count(row.begin(), row.end(), false));
    return closed;
}

std::optional<DigResult> Dig(Cell square) {
    const int phase = Saved().phase, size = GetTreasuresSize(phase);
    if (Saved().pickAxe <= 0 || square.row < 0 || square.row >= size || square.column < 0 || square.column >= size) return {};
    // An open square is refused, so that no pickaxe is spent on it.
    if (const auto before = GetTreasuresDataFromJsonCompress(); !before || before->treasureStatus[std::size_t(square.row)][std::size_t(square.column)]) return {};
    std::optional<TreasuresData> board = OpenSquare(phase, square);
    if (!board) return {};

    --Saved().pickAxe;
    // A square belongs to one treasure at most, so a single dig can complete no more than one.
    DigResult result{.found = GetHiddenItemIndexCanClaim(*board)};
    if (result.found >= 0) {
        HiddenItemData& treasure = board->treasureDatas[std::size_t(result.found)];
        treasure.claimed = true;
        if (const HiddenItem* kind = GetTreasureByIndex(treasure.index)) Pay({{kind->type, kind->value}}, phase);
    }
    Saved().treasuresDataCompress = GetJsonCompressFromTreasuresData(*board);
    result.isPhaseDone = IsClaimedAllHidden(*board);
    // Must follow the write above, as it clears the saved board; the other way round the finished
    // board would be stored under the next phase.
    if (result.isPhaseDone) EndPhase();
    DataManager::Instance().SaveData_Server();
    result.board = std::move(*board);
    return result;
}

std::optional<RevealResult> RevealAll() {
    const int phase = Saved().phase, size = GetTreasuresSize(phase);
    std::optional<TreasuresData> board = GetTreasuresDataFromJsonCompress();
    // Counted before OpenSquare may open a square below, so on an untouched board that square is
    // paid for as well.
    const int need = board ? GetPickAxeNeedToComplete(*board) : 0;
    if (!board || Saved().pickAxe < need) return {};
    // Nobody has dug yet, so a random square stands in for the player's first one and the
    // treasures get their places.
    if (!IsTreasuresValid(phase, *board)) board = OpenSquare(phase, {Random::Range(0, size), Random::Range(0, size)});
    if (!board) return {};

    Saved().pickAxe -= need;
    RevealResult result;
    for (int i = 0; i < std::ssize(board->treasureDatas); ++i) {
        const HiddenItemData& treasure = board->treasureDatas[std::size_t(i)];
        const HiddenItem* kind = GetTreasureByIndex(treasure.index);
        if (treasure.claimed || !kind) continue;
        result.found.push_back(i);
        // Rewards of one type are added up: two treasures worth 5 and 10 of the same type are paid
        // as one reward of 15.
        const auto same = std::find_if(result.rewards.begin(), result.rewards.end(),
                                       [&](const RewardData& reward) { return reward.GetRewardItemType() == kind->type; });
        if (same == result.rewards.end()) result.rewards.emplace_back(kind->type, kind->value);
        else same->quantity += kind->value;
    }
    Pay(result.rewards, phase);
    // The phase ends without the board being written back. The caller gets it in the result, where
    // found lists the treasures that this call paid for.
    EndPhase();
    DataManager::Instance().SaveData_Server();
    result.board = std::move(*board);
    return result;
}

}  // namespace talmo::HiddenTreasureController
