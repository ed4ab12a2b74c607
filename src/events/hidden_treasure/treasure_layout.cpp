/*
 * Decides where the treasures of a board lie once its first square is dug, and keeps the layouts
 * found on the device. GetNewTreasureMatrix looks under the board's size and first square; with
 * enough layouts noted it draws one and checks it with Fits, otherwise LayoutSearch makes a new
 * one that is noted as comma-separated text. An empty grid means failure all the way through, from
 * the search and from unreadable text alike. ResetSaverOccupyTreasure drops the notes when the
 * configuration text changes.
 */
#include "events/hidden_treasure/treasure_layout.h"

#include <algorithm>
#include <array>
#include <unordered_set>

#include "data/config/game_config.h"
#include "engine/core/files.h"
#include "engine/core/json.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/script/developer_tool.h"
#include "events/hidden_treasure/dig_board.h"
#include "foundation/codec/json_compress.h"
#include "foundation/text/split.h"

namespace talmo {

// --- Kinds ----------------------------------------------------------------------------------------

std::vector<int> HiddenItemsConfig::ParseSafeHiddenValues() {
    // The text has to give one number per piece. If the two counts differ, some piece was no
    // number and the later values would slide onto the wrong kinds, so the whole list is replaced
    // by the defaults, which stand in the order of the table in DatasConfig.
    const std::string& text = GameConfig::Now().HT_PHASE_HIDDEN_VALUE;
    const std::vector<int> values = SplitInts(text, ',');
    return values.size() == Split(text, ',').size() ? values : std::vector{10, 25, 1, 1, 1, 1, 1, 1, 15, 15, 15, 1};
}

const std::vector<HiddenItem>& HiddenItemsConfig::DatasConfig() {
    // Built once, at the first call: a configuration that arrives later changes nothing here until
    // the program starts again.
    static const std::vector<HiddenItem> kinds = [] {
        using enum RewardItemType;
        std::vector<HiddenItem> all{{Coin, 10, 1}, {Coin, 25, 2}, {SizeUp, 1, 2}, {Magnet, 1, 2}, {Compass, 1, 2}, {Freeze, 1, 2},
                                    {Lightning, 1, 2}, {Chrono, 1, 2}, {LightningUnlimited, 15, 2}, {ChronoUnlimited, 15, 2},
                                    {LivesUnlimited, 15, 2}, {SpeedUp, 1, 2}};
        const std::vector<int> values = ParseSafeHiddenValues();
        // The shorter list sets the limit. With five values the first five kinds are changed and
        // the other seven keep the value from the table; surplus values are ignored.
        for (std::size_t i = 0; i < std::min(all.size(), values.size()); ++i) all[i].value = values[i];
        return all;
    }();
    return kinds;
}

// --- Layouts --------------------------------------------------------------------------------------

namespace {

// A board of up to eight by eight squares is one number, a bit for each.
using Squares = std::uint64_t;

// Backtracking search for one board. It keeps a reference to the treasures, so their vector must
// outlive it, and `required_` is computed by Block from `size_`, which therefore has to be
// declared before it.
class LayoutSearch {
public:
    LayoutSearch(int size, const std::vector<HiddenItemData>& treasures, Cell required)
        : size_(size), treasures_(treasures), required_(Block(required.row, required.column, 1)), places_(treasures.size()) {}

    // Large ones take two by two squares, and single ones what is left.
    bool HasRoom() const {
        // Cheap test before the search. On a board of five by five at most 2 * 2 = 4 large ones
        // fit, whatever the free area: five of them would need only 20 of 25 squares and still be
        // turned down. Passing it doesn't promise that `required` can be covered; Solve finds that
        // out.
        const int large = CountLarge(), single = int(treasures_.size()) - large;
        return large <= (size_ / 2) * (size_ / 2) && 4 * large + single <= size_ * size_;
    }

    // Depth first, in an order left to chance; what was tried in vain is remembered.
    bool Solve(std::size_t index, Squares taken) {
        // All treasures are placed; the layout counts only if one of them lies on the required
        // square. With no treasures at all nothing is taken, so this fails at once.
        if (index == treasures_.size()) return taken & required_;
        // What can still be done depends only on which treasures are left and which squares are
        // taken, not on how they came to be taken, so one failure settles all the ways that lead
        // here.
        const Key key{index, taken};
        if (failed_.contains(key) || !CanStillCoverRequired(index, taken)) return false;
        const int edge = treasures_[index].size;
        std::array<Cell, 64> free;
        int count = 0;
        // The last large ones of a crowded board fit only where all stand in line; chance would take minutes to find that.
        const int step = edge > 1 && CountLarge() >= kCrowd ? edge : 1;
        // Gathers the corners where the whole block stays on the board and touches nothing taken.
        // Single squares on a board of eight by eight give the most, 64, which is what the array
        // holds.
        for (int row = 0; row <= size_ - edge; row += step)
            for (int column = 0; column <= size_ - edge; column += step)
                if (!(Block(row, column, edge) & taken)) free[std::size_t(count++)] = {row, column};
        for (; count > 0; --count) {
            // Draws one of the remaining places and moves it to the end, where the shrinking count
            // drops it. Each place is thus tried once, in random order, and the loop is sure to
            // end.
            std::swap(free[std::size_t(Random::Range(0, count))], free[std::size_t(count - 1)]);
            // Noted before going deeper. A place that leads nowhere is overwritten by the next
            // one, so after a success the list holds exactly the places of the solution.
            const Cell place = places_[index] = free[std::size_t(count - 1)];
            if (Solve(index + 1, taken | Block(place.row, place.column, edge))) return true;
        }
        // Only reached when every place has been tried, so the entry stands for a real dead end.
        failed_.insert(key);
        return false;
    }

    // Only meaningful after Solve has returned true; before that the places are not a solution.
    // Treasure i is written as i + 1 because 0 means an empty square.
    TreasureGrid Layout() const {
        const std::size_t size = std::size_t(size_);
        TreasureGrid layout(size, std::vector<int>(size));
        for (std::size_t i = 0; i < places_.size(); ++i)
            for (int row = 0; row < treasures_[i].size; ++row)
                for (int column = 0; column < treasures_[i].size; ++column)
                    layout[std::size_t(places_[i].row + row)][std::size_t(places_[i].column + column)] = int(i) + 1;
        return layout;
    }

private:
    static constexpr int kCrowd = 12;  // only a board of eight by eight holds so many
    int CountLarge() const { return int(std::ranges::count_if(treasures_, [](const auto& treasure) { return treasure.size > 1; })); }

    struct Key {
        std::size_t index;
        Squares taken;
        bool operator==(const Key&) const = default;
    };
    struct Hash {
        // Different keys may share a hash, as {1, 2} and {2, 1} do, since both add up to 3. The
        // comparison of whole keys keeps them apart, so this costs time but never correctness.
        std::size_t operator()(const Key& key) const { return (key.taken + key.index) * 0x9E3779B97F4A7C15u; }
    };

    Squares Block(int row, int column, int edge) const {
        Squares block = 0;
        // Square (row, column) is bit row * size_ + column. With size 8, row 1, column 2 and edge
        // 2, the mask 11 is shifted by 10 and by 18, giving bits 10, 11, 18 and 19. The shift must
        // be done in 64 bits, as the last square of such a board is bit 63.
        for (int i = 0; i < edge; ++i) block |= ((Squares(1) << edge) - 1) << ((row + i) * size_ + column);
        return block;
    }
    // Cuts off branches in which no remaining treasure can reach the required square any more.
    // Without it the search would place everything else first and find out only at the very end.
    bool CanStillCoverRequired(std::size_t from, Squares taken) const {
        if (taken & required_) return true;
        int lastEdge = 0;
        for (std::size_t i = from; i < treasures_.size(); ++i) {
            const int edge = treasures_[i].size;
            // Treasures of the same size have the same possible places, so a run of equal sizes is
            // looked at once.
            if (std::exchange(lastEdge, edge) == edge) continue;
            for (int row = 0; row <= size_ - edge; ++row)
                for (int column = 0; column <= size_ - edge; ++column)
                    if (const Squares block = Block(row, column, edge); (block & required_) && !(block & taken)) return true;
        }
        return false;
    }

    const int size_;
    const std::vector<HiddenItemData>& treasures_;
    const Squares required_;
    std::vector<Cell> places_;
    std::unordered_set<Key, Hash> failed_;
};

}  // namespace

TreasureGrid HiddenTreasureOccupy::GetTreasureMatrix(int size, const std::vector<HiddenItemData>& treasures, Cell required) {
    // `required` must lie on the board and `size` must not exceed eight, or the bits would no
    // longer match the squares.
    LayoutSearch search(size, treasures, required);
    return search.HasRoom() && search.Solve(0, 0) ? search.Layout() : TreasureGrid();
}

Cell HiddenTreasureOccupy::FindTopLeftIndex(const TreasureGrid& layout, int label) {
    // Goes row by row from the top, so for a square block the first hit is its upper left corner.
    for (std::size_t row = 0; row < layout.size(); ++row)
        for (std::size_t column = 0; column < layout[row].size(); ++column)
            if (layout[row][column] == label) return {int(row), int(column)};
    return {-1, -1};
}

bool HiddenTreasureOccupy::Fits(const TreasureGrid& layout, int size, const std::vector<HiddenItemData>& treasures, Cell required) {
    const auto isRow = [&](const std::vector<int>& row) { return std::ssize(row) == size; };
    if (std::ssize(layout) != size || !std::all_of(layout.begin(), layout.end(), isRow)) return false;
    // Comes after the check of the dimensions, which makes the subscripts valid for any `required`
    // on the board.
    if (layout[std::size_t(required.row)][std::size_t(required.column)] == 0) return false;
    int covered = 0;
    // Counts all covered squares; each whole treasure then takes its own off. For one large and
    // one single treasure 5 squares must be covered: a sixth with some other label leaves 1, and
    // the layout is refused.
    for (const auto& row : layout) covered += int(std::count_if(row.begin(), row.end(), [](int label) { return label != 0; }));
    for (std::size_t i = 0; i < treasures.size(); ++i) {
        const int edge = treasures[i].size;
        const Cell corner = FindTopLeftIndex(layout, int(i) + 1);
        if (corner.row < 0 || corner.row + edge > size || corner.column + edge > size) return false;
        for (int row = 0; row < edge; ++row)
            for (int column = 0; column < edge; ++column)
                if (layout[std::size_t(corner.row + row)][std::size_t(corner.column + column)] != int(i) + 1) return false;
        covered -= edge * edge;
    }
    return covered == 0;
}

// --- Remembered ones ------------------------------------------------------------------------------

namespace {

constexpr std::string_view STATE_KEY = "HT_PRE_STATES", CONFIG_KEY = "HT_PHASE_HIDDEN_CONFIG";
constexpr std::size_t kEnough = 3;

using States = Dict<std::vector<std::string>>;

States LoadStoredData() {
    States states;
    const std::string text = JsonCompressing::Decompressing(Preferences::GetText(STATE_KEY));
    if (!text.empty() && Json::Read(text, states)) states = {};
    return states;
}

void SaveStoredData(const States& states) {
    Preferences::SetText(STATE_KEY, JsonCompressing::Compressing(Json::Write(states)));
}

std::string KeyOf(int size, Cell first) {
    // Size 5 with first square (2, 3) gives "5_2,3". The phase isn't part of it, so phases with
    // boards of one size share their layouts.
    return std::to_string(size) + "_" + std::to_string(first.row) + "," + std::to_string(first.column);
}

std::string MatrixToString(const TreasureGrid& layout) {
    std::string text;
    // Rows run on without a mark between them: {1, 0}, {0, 2} becomes "1,0,0,2". Reading it back
    // therefore needs the size.
    for (const auto& row : layout)
        for (int label : row) text += (text.empty() ? "" : ",") + std::to_string(label);
    return text;
}

TreasureGrid StringToMatrix(std::string_view text, int size) {
    const std::vector<int> labels = SplitInts(text, ',');
    // Besides refusing damaged text, this makes the steps of `size` below land exactly on the end
    // instead of beyond it.
    if (std::ssize(labels) != size * size) return {};
    TreasureGrid layout;
    for (auto row = labels.begin(); row != labels.end(); row += size) layout.emplace_back(row, row + size);
    return layout;
}

}  // namespace

TreasureGrid TreasureStateSaver::GetNewTreasureMatrix(int phase, const std::vector<HiddenItemData>& treasures, Cell first) {
    const int size = HiddenTreasureController::GetTreasuresSize(phase);
    States states = LoadStoredData();
    std::vector<std::string>& known = states[KeyOf(size, first)];
    // Until three are noted, every call makes another; from then on one of them is drawn.
    if (known.size() >= kEnough) {
        // A configuration may have come since the device noted them.
        TreasureGrid layout = StringToMatrix(known[std::size_t(Random::Range(0, int(known.size())))], size);
        // Compares sizes and positions, not kinds, so a layout stays usable as long as the sizes
        // come in the same order. An empty grid from unreadable text fails here too.
        if (HiddenTreasureOccupy::Fits(layout, size, treasures, first)) return layout;
        // One misfit discards all the layouts for this square, and the list fills again from the
        // new one.
        known.clear();
    }
    TreasureGrid layout = HiddenTreasureOccupy::GetTreasureMatrix(size, treasures, first);
    if (layout.empty()) return layout;
    known.push_back(MatrixToString(layout));
    SaveStoredData(states);
    return layout;
}

void TreasureStateSaver::ResetSaverOccupyTreasure(const std::string& treasures) {
    if (Preferences::GetText(CONFIG_KEY) == treasures) return;
    Log::Warning("New hidden item config");
    // The layouts go before the new text is stored. If the program stopped in between, the old
    // text would still differ and the next call would delete again.
    Preferences::Delete(STATE_KEY);
    Preferences::SetText(CONFIG_KEY, treasures);
}

std::string TreasureStateSaver::CalculateAndSaveTreasureStates() {
    // Starts empty instead of loading, so saving at the end replaces everything the device had
    // noted.
    States states;
    std::string report;
    for (int phase = 0; phase < HiddenTreasureController::kPhases; ++phase) {
        const int size = HiddenTreasureController::GetTreasuresSize(phase);
        const std::vector<HiddenItemData> treasures = HiddenTreasureController::GetNewListTreasureHidden(phase);
        for (int place = 0; place < size * size; ++place) {
            // Counts through the squares by row: with size 5, place 13 is row 2, column 3.
            const Cell first{place / size, place % size};
            std::vector<std::string>& known = states[KeyOf(size, first)];
            for (std::size_t attempt = 0; attempt < kEnough; ++attempt) {
                const std::string text = MatrixToString(HiddenTreasureOccupy::GetTreasureMatrix(size, treasures, first));
                // Repeated layouts are left out, so a square with few possibilities may end with
                // fewer than three; GetNewTreasureMatrix adds the others as they are needed.
                if (!text.empty() && std::find(known.begin(), known.end(), text) == known.end()) known.push_back(text);
            }
            report += "Key: " + KeyOf(size, first) + "\nMatrices:\n";
            for (const std::string& text : known) report += text + "\n";
        }
    }
    SaveStoredData(states);
    return report;
}

namespace {
const DeveloperTool tool("CalculateAndSaveTreasureStates", "", "where the garden's treasures may lie, for every first square",
                         [](const auto&) { return ToolReport{TreasureStateSaver::CalculateAndSaveTreasureStates()}; });
}  // namespace

}  // namespace talmo
