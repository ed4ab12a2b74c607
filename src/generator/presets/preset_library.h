#pragma once
// The presets that ship with the game or were downloaded: text assets under one label, each named after its class and
// size, as in "Large_5x4_sea_2". Presets with a word after the size belong together: a part of a board takes those of
// one set, so that it has colours and a subject of its own.
#include <memory>

#include "engine/core/task.h"
#include "generator/dice.h"
#include "generator/presets/preset.h"

namespace talmo {

class PresetLibrary {
public:
    static constexpr const char* PRESET_LABEL = "presetTxt";

    // Some in each frame. What was read once is kept; what failed is tried again at the next call.
    Task LoadAllNameOfPreset();

    const std::vector<std::string>& Names() const { return names_; }
    const PD* Find(const std::string& name) const;  // null for what failed

private:
    std::shared_ptr<const PD> Read(const std::string& name) const;

    std::vector<std::string> names_;
    std::map<std::string, std::shared_ptr<const PD>> presets_;
};

// What one level takes presets from. Its sets take turns as the board fills, and neighbouring levels have others.
class PresetMenu {
public:
    PresetMenu(const PresetLibrary& library, std::vector<std::string> names, int level);

    // A random one of this class that fits. Null when there is none, or when too many that were drawn failed to load.
    const PD* Pick(FoodSize size, GridSize largest, Dice& dice) const;
    void OnPlaced(GridSize size) { filledCells_ += size.Area(); }

    struct Entry {
        std::string name, sizeClass, set;
        GridSize size;
    };
    static std::optional<Entry> ReadName(const std::string& name);

private:
    const PresetLibrary& library_;
    std::vector<Entry> entries_;
    std::vector<std::string> sets_;  // in this level's order
    int filledCells_ = 0;
};

}  // namespace talmo
