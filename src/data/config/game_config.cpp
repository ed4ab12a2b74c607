#include "data/config/game_config.h"

namespace talmo {

template <>
const GameConfig& OrlekConfig::Instance<GameConfig>() {
    static Slot slot(TypeOf<GameConfig>());
    return *static_cast<const GameConfig*>(slot.Get());
}

namespace {
struct Run {
    int grid, first, last;
};
struct SizeClass {
    std::string_view name;
    int firstCapital, lastCapital;  // entries that begin with a capital letter; readers ignore the case
    std::vector<Run> runs;          // which presets of each grid size exist
};
const SizeClass kPresets[] = {
    {"huge", 1, 57, {{3, 1, 20}, {4, 1, 27}, {5, 1, 27}, {6, 1, 5}, {6, 7, 14}, {6, 16, 27}, {7, 1, 27}}},
    {"large", 1, 25,
     {{3, 1, 10}, {3, 13, 17}, {3, 21, 31}, {4, 1, 11}, {4, 13, 17}, {4, 20, 40}, {5, 1, 11}, {5, 13, 15},
      {5, 21, 41}, {6, 1, 14}, {6, 21, 41}, {7, 1, 35}}},
    {"medium", 160, 163,
     {{2, 1, 16}, {2, 27, 50}, {3, 1, 20}, {3, 27, 50}, {4, 1, 14}, {4, 27, 50}, {5, 1, 20}, {5, 27, 27},
      {6, 1, 20}}},
    {"small", 0, 0, {{2, 1, 30}, {3, 1, 44}, {4, 1, 43}}},
};
}  // namespace

std::string PresetItems(std::string_view sizeClass) {
    std::string names;
    int count = 0;
    for (const SizeClass& size : kPresets) {
        if (size.name != sizeClass) continue;
        for (const Run& run : size.runs) {
            const std::string grid = std::to_string(run.grid);
            for (int i = run.first; i <= run.last; ++i) {
                std::string name = std::string(sizeClass) + '_' + grid + 'x' + grid + '_' + std::to_string(i);
                ++count;
                if (count >= size.firstCapital && count <= size.lastCapital)
                    name[0] = char(std::toupper(static_cast<unsigned char>(name[0])));
                names += (names.empty() ? "" : ",") + name;
            }
        }
    }
    return names;
}

}  // namespace talmo
