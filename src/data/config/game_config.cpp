/*
 * Supplies the two GameConfig objects and the preset name lists that some of its defaults are made
 * of. `Now` goes through a slot registered for the type, `BuiltIn` through a constant static that
 * holds the defaults alone.
 */
#include "data/config/game_config.h"

namespace talmo {

template <>
const GameConfig& OrlekConfig::Instance<GameConfig>() {
    static Slot slot(TypeOf<GameConfig>());
    return *static_cast<const GameConfig*>(slot.Get());
}

const GameConfig& GameConfig::Now() { return Instance<GameConfig>(); }
const GameConfig& GameConfig::BuiltIn() {
    static const GameConfig config;
    return config;
}

// Each set of items in content/presets comes in each of the drawings there.
std::string PresetItems(std::string_view sizeClass) {
    struct Drawings {
        std::string_view sizeClass, size;
        int count;
    };
    static constexpr Drawings kDrawings[] = {
        {"Small", "2x2", 6},  {"Small", "2x3", 1},  {"Small", "3x2", 1},  {"Small", "3x3", 2},  {"Small", "4x2", 1},
        {"Small", "4x3", 1},  {"Small", "4x4", 6},  {"Medium", "3x3", 1}, {"Medium", "4x3", 1}, {"Medium", "4x4", 2},
        {"Medium", "4x5", 1}, {"Medium", "5x4", 1}, {"Medium", "5x5", 1}, {"Medium", "6x4", 1}, {"Medium", "6x6", 2},
        {"Large", "5x5", 2},  {"Large", "6x4", 1},  {"Large", "6x6", 2},  {"Large", "7x5", 1},  {"Large", "7x7", 1},
        {"Huge", "4x4", 1},   {"Huge", "5x5", 1},   {"Huge", "6x5", 1},   {"Huge", "6x6", 1},   {"Huge", "7x7", 1}};
    std::string names;
    // For "Small" the text begins "Small_2x2_cafe_1,Small_2x2_cafe_2". That class has 18 drawings
    // a set, so the seven sets give 126 names. A class that isn't in the table gives an empty
    // text.
    for (const char* set : {"cafe", "garden", "market", "orchard", "sea", "sweets", "toys"})
        for (const Drawings& drawings : kDrawings)
            for (int i = 1; drawings.sizeClass == sizeClass && i <= drawings.count; ++i)
                names.append(names.empty() ? "" : ",").append(sizeClass).append("_").append(drawings.size).append("_")
                    .append(set).append("_").append(std::to_string(i));
    return names;
}

}  // namespace talmo
