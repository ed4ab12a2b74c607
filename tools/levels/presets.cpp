// Makes the presets of the level generator: each drawing in content/presets/drawings.yaml with the items of each set in
// sets.yaml, packed as the generator reads them.
#include <cmath>
#include <filesystem>

#include "engine/core/content.h"
#include "engine/core/files.h"
#include "foundation/codec/json_compress.h"
#include "foundation/text/split.h"
#include "generator/presets/preset.h"
#include "level/items/item_transform_data.h"
#include "level/map/level_text.h"
#include "tools/levels/presets.h"

namespace talmo {
namespace {

// Two letters span one unit, so a drawing of size 4x3 is written as 6 rows of 8 letters.
constexpr float kLetter = 0.5f;  // the side of its square

// `data` goes into the preset as it is, while `radius` only decides how many items fit into a
// block of letters.
struct Food {
    std::string id;
    std::vector<int> data;  // score, size, hole level
    float radius = 0;
};

const std::string kFile = "content/presets/drawings.yaml", kSets = "content/presets/sets.yaml";

// Searches the bundles for the first one whose keys hold `id` as a map, then reads the food's
// numbers from the template that entry uses. `line` only serves the error message.
Food FoodOf(const Value& index, const std::string& id, int line) {
    for (const auto& [bundle, entry] : index.Members()) {
        const Value& item = entry["keys"][id];
        if (!item.IsMap()) continue;
        const Value base = Content::Load("templates/" + item["use"].AsText() + ".yaml");
        const Value& props = base["ItemInGame_Food"]["data"];
        const auto size = ParseEnum<FoodSize>(props["size"].AsText());
        // Leaves the search for the throw below, so an unknown size is reported like an id that
        // was not found.
        if (!size) break;
        return {id, {Content::Read<int>(props["score"], kSets), int(*size), Content::Read<int>(props["level"], kSets)},
                Content::Read<float>(base["CylinderCollider"]["radius"], kSets)};
    }
    throw ContentError(kSets, line, id + " is no food");
}

// One drawing with the items of one set.
class Drawing {
public:
    // Keeps only a reference to `foods`, so the dictionary must outlive the drawing.
    Drawing(std::string name, GridSize size, const Value& drawing, const Dict<Food>& foods) : foods_(foods), line_(drawing.line) {
        preset_.name = std::move(name);
        preset_.w = size.width;
        preset_.h = size.height;
        for (std::string_view row : SplitFilled(drawing.Text(), '\n')) rows_.emplace_back(row);
        // At() checks no bounds; the loops rely on every row having exactly this length and on the
        // row count tested next.
        const auto isWhole = [&](const std::string& row) { return int(row.size()) == size.width * 2; };
        if (int(rows_.size()) != size.height * 2 || !std::ranges::all_of(rows_, isWhole)) Fail("is drawn in another size");
    }

    // Call it once: reading overwrites the letters with dots, and the preset is moved out at the
    // end. Going row by row from the left means that the first letter met of a block is its top
    // left corner.
    PD Read(std::string_view sizeClass) {
        for (int y = 0; y < preset_.h * 2; ++y)
            for (int x = 0; x < preset_.w * 2; ++x)
                if (At(x, y) != '.') ReadItems(x, y);
        int largest = 0;
        for (const auto& [id, data] : preset_.d) largest = std::max(largest, data[1]);
        if (sizeClass != NameOf(FoodSize(largest))) Fail("is of another class than its largest food");
        return std::move(preset_);
    }

private:
    char& At(int x, int y) { return rows_[std::size_t(y)][std::size_t(x)]; }
    [[noreturn]] void Fail(const std::string& why) const { throw ContentError(kFile, line_, preset_.name + " " + why); }

    // A small letter is one item; capitals are taken as the largest rectangle that begins here.
    void ReadItems(int x, int y) {
        const char letter = At(x, y);
        const Food* food = foods_.Find(std::string(1, letter));
        if (!food) Fail(std::string("has a letter that no set knows: ") + letter);
        int width = 1, height = 1;
        if (std::isupper(static_cast<unsigned char>(letter))) {
            // Compares over the final `width`, so the width must be settled before the height
            // grows. With AAA above AA, the first block is 3 by 1 and the two letters below become
            // a block of their own.
            const auto isRow = [&](int row) {
                for (int i = 0; i < width; ++i)
                    if (At(x + i, row) != letter) return false;
                return true;
            };
            while (x + width < preset_.w * 2 && At(x + width, y) == letter) ++width;
            while (y + height < preset_.h * 2 && isRow(y + height)) ++height;
        }
        Add(*food, x, y, width, height);
        // Blanks the letters used, or Read() would take the rest of the block as further items.
        for (int row = y; row < y + height; ++row)
            for (int column = x; column < x + width; ++column) At(column, row) = '.';
    }

    void Add(const Food& food, int x, int y, int width, int height) {
        // Counts whole diameters: 5 letters are 2.5 units, so a radius of 0.4 gives 3.125, cut to
        // 3. The items then spread evenly, 2.5 / 3 apart.
        const auto fitting = [&](int letters) { return int(float(letters) * kLetter / (food.radius * 2)); };
        const int columns = fitting(width), lines = fitting(height);
        // Also keeps the divisions for `step` from dividing by zero.
        if (columns == 0 || lines == 0) Fail("has too little room for " + food.id);
        const Vec2 step{float(width) * kLetter / float(columns), float(height) * kLetter / float(lines)};
        preset_.d[food.id] = food.data;
        for (int i = 0; i < columns * lines; ++i) {
            // The origin is the middle of the drawing, and z falls as rows go down. In a 4x3
            // drawing, a single item from the top left letter lies at x = 0 - 2 + 0.25 = -1.75 and
            // z = 1.5 - 0 - 0.25 = 1.25.
            const Vec3 place{float(x) * kLetter - float(preset_.w) / 2 + (float(i % columns) + 0.5f) * step.x, 0,
                             float(preset_.h) / 2 - float(y) * kLetter - (float(i / columns) + 0.5f) * step.y};
            ItemTransformData item(food.id, place, Vec3(0), Vec3(1));
            item.RefreshTransformDataJsonByCache();
            preset_.t[food.id].push_back(item.transformDataJson);
        }
    }

    PD preset_;
    std::vector<std::string> rows_;
    const Dict<Food>& foods_;
    int line_;
};

}  // namespace

// Writes one file for each pairing of a set and a drawing. An error ends the run, and files
// written before it stay.
void MakePresets(const std::filesystem::path& output, const Value& index) {
    const Value drawings = Content::Load("presets/drawings.yaml"), sets = Content::Load("presets/sets.yaml");
    for (const auto& [set, legend] : sets.Members()) {
        Dict<Food> foods;
        for (const auto& [letter, item] : legend.Members()) foods[letter] = FoodOf(index, LevelText::IdOf(item.AsText(), item.line, kSets), item.line);
        for (const auto& [kind, list] : drawings.Members()) {  // "Small_4x3"
            const auto parts = Split(kind, '_');
            const std::vector<int> sides = SplitInts(parts.back(), 'x');
            if (parts.size() != 2 || sides.size() != 2) throw ContentError(kFile, list.line, kind + " is no class and size");
            // Counts anew for each set and kind, so reordering drawings in the list changes which
            // file each one goes to.
            int number = 0;
            for (const Value& drawing : list.Items()) {
                const std::string name = kind + "_" + set + "_" + std::to_string(++number);
                const PD preset = Drawing(name, {sides[0], sides[1]}, drawing, foods).Read(parts[0]);
                if (!Files::Replace(output / (name + ".txt"), JsonCompress::Compress(Json::Write(preset))))
                    throw std::runtime_error("cannot write " + name);
            }
        }
    }
}

}  // namespace talmo
