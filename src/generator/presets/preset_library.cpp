/*
 * Reads the presets over several frames and picks from them for one level. The library owns what
 * was read and hands out plain pointers; the menu works from the names alone and asks the library
 * for a preset only once one is drawn. That is why a failed preset shows up in Pick and not
 * before.
 */
#include "generator/presets/preset_library.h"

#include "engine/core/assets.h"
#include "engine/core/json.h"
#include "foundation/codec/json_compress.h"
#include "foundation/text/characters.h"
#include "foundation/text/split.h"

namespace talmo {
namespace {

constexpr int kReadInAFrame = 30;  // 5 ms
constexpr int kTries = 5;               // for one placement
constexpr int kCellsForASet = 70;       // then the next one takes its turn
constexpr std::size_t kSets = 3;         // so that each kind lies in a few blocks, and neighbouring levels have others

}  // namespace

// --- Loading --------------------------------------------------------------------------------------

Task PresetLibrary::LoadAllNameOfPreset() {
    names_ = Assets::Locate(PRESET_LABEL);
    if (names_.empty()) Log::Error("Failed to load preset names");
    else Log::Info("Loaded " + std::to_string(names_.size()) + " preset names");
    int read = 0;
    for (const std::string& name : names_) {
        // The lookup makes an empty entry for a new name. A failed read leaves it empty, which is
        // how the next call knows to try again.
        if (presets_[name]) continue;
        presets_[name] = Read(name);
        if (++read % kReadInAFrame == 0) co_await NextFrame();
    }
}

std::shared_ptr<const PD> PresetLibrary::Read(const std::string& name) const {
    const std::optional<std::string> text = Assets::LoadText(name);
    if (!text) {
        Log::Error("Preset not found!");
        return nullptr;
    }
    try {
        auto preset = std::make_shared<PD>();
        if (JsonError error = Json::Read(JsonCompress::Decompress(*text), *preset)) throw std::runtime_error(error.Text());
        // A fault takes the same way out as broken text: it is logged and gives null, so one bad
        // preset doesn't stop the rest.
        if (std::string fault = preset->FindFault(); !fault.empty()) throw std::runtime_error(name + ": " + fault);
        return preset;
    } catch (const std::exception& error) {
        Log::Error(std::string("Parse Wrong!!!: ") + error.what());
        return nullptr;
    }
}

const PD* PresetLibrary::Find(const std::string& name) const {
    const auto found = presets_.find(name);
    return found == presets_.end() ? nullptr : found->second.get();
}

// --- The menu -------------------------------------------------------------------------------------

std::optional<PresetMenu::Entry> PresetMenu::ReadName(const std::string& name) {
    const auto parts = Split(name, '_');
    if (parts.size() < 2) return std::nullopt;
    const auto sides = Split(parts[1], 'x');
    if (sides.size() != 2) return std::nullopt;
    const auto width = ParseInt(sides[0]), height = ParseInt(sides[1]);
    if (!width || !height) return std::nullopt;
    // "Large_5x4_sea_2" belongs to the set "sea", while in "Large_5x4_2" the third part is a
    // number, so it has no set.
    std::string set(parts.size() > 2 && !ParseInt(parts[2]) ? parts[2] : "");
    return Entry{name, UpperCase(std::string(parts[0])), std::move(set), {*width, *height}};
}

PresetMenu::PresetMenu(const PresetLibrary& library, std::vector<std::string> names, int level) : library_(library) {
    for (const std::string& name : names) {
        auto entry = ReadName(name);
        if (!entry) continue;
        if (!entry->set.empty() && std::ranges::find(sets_, entry->set) == sets_.end()) sets_.push_back(entry->set);
        entries_.push_back(std::move(*entry));
    }
    std::ranges::sort(sets_);
    // Sorted first, so the turn doesn't depend on the order of the names. Each level starts three
    // sets further: with 7 sets, level 2 starts at 6 and takes 6, 0 and 1, and level 3 starts at
    // 2. The wide type keeps the product from overflowing.
    if (!sets_.empty()) std::ranges::rotate(sets_, sets_.begin() + std::int64_t(level) * int(kSets) % int(sets_.size()));
    sets_.resize(std::min(sets_.size(), kSets));
}

const PD* PresetMenu::Pick(FoodSize size, GridSize largest, Dice& dice) const {
    const std::string sizeClass = UpperCase(std::string(NameOf(size)));
    // 150 filled cells give 150 / 70 = 2, the third set; from 210 on it is the first one's turn
    // again.
    const std::string set = sets_.empty() ? "" : sets_[std::size_t(filledCells_ / kCellsForASet) % sets_.size()];
    std::vector<const Entry*> fitting;
    for (const Entry& entry : entries_)
        if (entry.sizeClass == sizeClass && largest.Fits(entry.size) && (entry.set.empty() || entry.set == set))
            fitting.push_back(&entry);
    // Draws don't remove anything, so a preset that failed to load can come up again and cost
    // another try.
    for (int tries = 0; tries < kTries && !fitting.empty(); ++tries)
        if (const PD* preset = library_.Find(dice.OneOf(fitting)->name)) return preset;
    return nullptr;
}

}  // namespace talmo
