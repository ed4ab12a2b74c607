// Makes what the game reads of levels, from the texts in content/levels and content/presets: make_levels CONTENT OUTPUT
//
//     ground: grass                    # sand, snow, grass, candy or lavender
//     timer: 60
//     board:                           # far side first; # is floor, O the floor on which the hole starts
//       - "  #a#  "
//       - "##BO###"
//     legend: {a: cherries, b: apple}  # what lies on the floor: four by a small letter, one by a capital
//     objectives: {strawberry: 12}     # items go by the names of their pictures
//     items:                           # places are tiles from the hole's start: right, away
//       - rect: {item: strawberry, at: [0, 3], size: [4, 3], space: 0.5}
//       - circle: {item: apple, at: [0, -2], radius: 1.5, amount: 8}
//
// `heap` and `cone` are pyramids of rectangles and rings, `polygon` a ring with corners, `single` one item.
// `picture` has rows of letters, as the board, and a legend; its cells may have any size:
//
//       - picture: {at: [0, 4], space: 0.6, legend: {s: strawberry}, rows: ["S S", " S "]}
//
// A level without objectives is a coin map.
#include <cstdio>
#include <filesystem>
#include <map>

#include "engine/core/content.h"
#include "engine/core/files.h"
#include "foundation/codec/json_compress.h"
#include "foundation/codec/json_extension.h"
#include "level/map/level_map_data.h"
#include "tools/levels/content_items.h"

namespace fs = std::filesystem;
using namespace talmo;

namespace talmo {

Dict<std::string> ItemIds(const Value& index) {
    Dict<std::string> ids;
    for (const auto& [bundle, entry] : index.Members())
        for (const auto& [id, item] : entry["keys"].Members())
            if (id[0] != 'm') ids[item["MeshRenderer"]["mesh"].AsText()] = id;
    ids["coin"] = "cb.1.0";
    ids["gem"] = "cb.2.0";
    return ids;
}

std::string IdOf(const Dict<std::string>& ids, const std::string& name, int line, const std::string& file) {
    if (const std::string* id = ids.Find(name)) return *id;
    throw ContentError(file, line, "there is no item '" + name + "'");
}

}  // namespace talmo

namespace {

using Cells = std::map<std::pair<int, int>, char>;

// --- The board --------------------------------------------------------------------------------------

Cells ReadBoard(const Value& board, const std::string& file) {
    if (!board.IsList() || board.Items().empty()) throw ContentError(file, board.line, "a board is a list of rows");
    int startX = 0, startRow = -1;
    for (std::size_t row = 0; row < board.Items().size(); ++row)
        if (auto at = board.Items()[row].AsText().find('O'); at != std::string::npos) startX = int(at), startRow = int(row);
    if (startRow < 0) throw ContentError(file, board.line, "no O says where the hole starts");
    Cells cells;
    for (std::size_t row = 0; row < board.Items().size(); ++row) {
        std::string text = board.Items()[row].AsText();
        for (std::size_t x = 0; x < text.size(); ++x)
            if (text[x] != ' ') cells[{int(x) - startX, startRow - int(row)}] = text[x];
    }
    return cells;
}

// Rims show to the far side, corners to the far left; each quarter turn goes on clockwise. An inner corner lies in
// the gap, with tiles to its right and below.
void AddTile(LevelMapDataBase& level, const Cells& cells, int x, int z, const std::string& theme, const std::string& file) {
    constexpr int kSides[4][2] = {{0, 1}, {1, 0}, {0, -1}, {-1, 0}};
    constexpr int kDiagonals[4][2] = {{1, 1}, {1, -1}, {-1, -1}, {-1, 1}};
    const auto isOpen = [&](const int (&way)[2]) { return !cells.contains({x + way[0], z + way[1]}); };
    const auto add = [&](int type, int turns, int atX, int atZ) {
        TilePosData tile;
        tile.dir = turns;
        tile.pos = {float(atX), 0, float(atZ)};
        level.mapTiles["m." + std::to_string(type) + "." + theme].push_back(tile);
    };
    int type = 0, turns = 0;
    for (int i = 0; i < 4; ++i) {
        const int next = (i + 1) % 4;
        if (isOpen(kSides[i]) && isOpen(kSides[(i + 2) % 4]))
            throw ContentError(file, 0, "at [" + std::to_string(x) + ", " + std::to_string(z) +
                                            "] the board is only one tile wide");
        if (isOpen(kSides[i]) && isOpen(kSides[next])) type = 4, turns = next;
        else if (isOpen(kSides[i]) && type != 4) type = 5, turns = i;
        else if (!isOpen(kSides[i]) && !isOpen(kSides[next]) && isOpen(kDiagonals[i]))
            add(6, next, x + kDiagonals[i][0], z + kDiagonals[i][1]);
    }
    add(type, turns, x, z);
}

// --- The items --------------------------------------------------------------------------------------

template <class Group>
void AddGroup(GroupList<Group>& list, BrushType brush, Value fields, const std::string& file) {
    auto group = std::make_shared<Group>();
    Content::ReadAs(TypeOf<Group>(), group.get(), fields, file);
    group->brushType = brush;
    list.push_back(group);
}

void AddItems(GroupsDataNormBasic& groups, const std::string& shape, const Value& entry, const Dict<std::string>& ids,
              const std::string& file) {
    Value fields(Value::Map{});
    fields.line = entry.line;
    for (const auto& [key, value] : entry.Members()) {
        if (key == "item") {
            fields["id"] = IdOf(ids, value.AsText(), value.line, file);
        } else if (key == "at") {
            auto at = Content::Read<std::vector<float>>(value, file);
            if (at.size() != 2 && at.size() != 3) throw ContentError(file, value.line, "a place is [right, away] or [right, up, away]");
            fields["positionCenter"] = Value::List{at[0], at.size() == 3 ? at[1] : 0.0f, at.back()};
        } else if (key == "turn") {
            fields["yParentRotationEuler"] = value;
        } else if (key == "space" && value.IsText() && shape != "polygon") {
            fields["space"] = Value::List{value, value};
        } else {
            fields[key] = value;
        }
    }
    bool isRect = shape == "rect" || shape == "heap";
    if (isRect && fields["fill"].IsNull()) fields["fill"] = "true";
    if (shape == "single") AddGroup(groups.mono, BrushType::Mono, fields, file);
    else if (shape == "rect") AddGroup(groups.rect, BrushType::Rect, fields, file);
    else if (shape == "circle") AddGroup(groups.circle, BrushType::Circle, fields, file);
    else if (shape == "heap") AddGroup(groups.rectPyramid, BrushType::RectPyramid, fields, file);
    else if (shape == "cone") AddGroup(groups.circlePyramid, BrushType::CirclePyramid, fields, file);
    else if (shape == "polygon") AddGroup(groups.polygon, BrushType::Polygon, fields, file);
    else throw ContentError(file, entry.line, "there is no shape '" + shape + "'");
}

// One cell of a picture or of the board; only letters hold items.
void AddCell(GroupsDataNormBasic& groups, char letter, const Value& legend, float x, float z, float space,
             const Dict<std::string>& ids, const std::string& file) {
    if (!std::isalpha(static_cast<unsigned char>(letter)) || letter == 'O') return;
    const bool isOne = std::isupper(static_cast<unsigned char>(letter));
    auto group = std::make_shared<ItemGroupDataRectNorm>();
    group->brushType = BrushType::Rect;
    group->id = IdOf(ids, legend[std::string(1, char(std::tolower(letter)))].AsText(std::string(1, letter)), legend.line, file);
    group->positionCenter = {x, 0, z};
    group->size = isOne ? std::vector{1, 1} : std::vector{2, 2};
    group->space = {space * 0.46f, space * 0.46f};  // fours stand a little apart from each other
    group->fill = true;
    groups.rect.push_back(group);
}

void AddPicture(GroupsDataNormBasic& groups, const Value& entry, const Dict<std::string>& ids, const std::string& file) {
    const auto at = Content::Read<std::vector<float>>(entry["at"], file);
    const auto rows = Content::Read<std::vector<std::string>>(entry["rows"], file);
    const float space = Content::Read<float>(entry["space"], file);
    if (at.size() != 2 || rows.empty()) throw ContentError(file, entry.line, "a picture has a place and rows");
    std::size_t width = 0;
    for (const std::string& row : rows) width = std::max(width, row.size());
    for (std::size_t row = 0; row < rows.size(); ++row)
        for (std::size_t column = 0; column < rows[row].size(); ++column)
            AddCell(groups, rows[row][column], entry["legend"], at[0] + (float(column) - float(width - 1) / 2) * space,
                    at[1] + (float(rows.size() - 1) / 2 - float(row)) * space, space, ids, file);
}

// --- The level --------------------------------------------------------------------------------------

LevelMapDataVer1 ReadLevel(const std::string& name, const Dict<std::string>& ids) {
    const std::string file = "levels/" + name + ".yaml", shown = "content/" + file;
    const Value text = Content::Load(file);
    static const Dict<std::string> themes = [] {
        Dict<std::string> all;
        int number = 1;
        for (const char* ground : {"sand", "snow", "", "grass", "candy", "lavender"}) all[ground] = std::to_string(number++);
        return all;
    }();
    const std::string* theme = themes.Find(text["ground"].AsText("grass"));
    if (!theme) throw ContentError(shown, text["ground"].line, "there is no such ground");

    LevelMapDataVer1 level;
    level.timer = Content::Read<float>(text["timer"], shown);
    const Cells cells = ReadBoard(text["board"], shown);
    for (const auto& [place, letter] : cells) {
        AddTile(level, cells, place.first, place.second, *theme, shown);
        AddCell(level.groupsDataNormBasic, letter, text["legend"], float(place.first), float(place.second), 1, ids, shown);
    }
    for (const Value& item : text["items"].IsList() ? text["items"].Items() : Value::List())
        for (const auto& [shape, entry] : item.Members()) {
            if (shape == "picture") AddPicture(level.groupsDataNormBasic, entry, ids, shown);
            else AddItems(level.groupsDataNormBasic, shape, entry, ids, shown);
        }
    if (text["objectives"].IsNull()) level.mapType = LevelMapDataBase::MapType::BonusCoin;

    const Dict<int> placed = level.GetItemAmountDic();
    if (text["objectives"].IsMap()) {
        for (const auto& [item, count] : text["objectives"].Members()) {
            const std::string id = IdOf(ids, item, count.line, shown);
            const int wanted = Content::Read<int>(count, shown);
            const int there = placed.Has(id) ? *placed.Find(id) : 0;
            if (wanted > there)
                throw ContentError(shown, count.line, "only " + std::to_string(there) + " " + item + " lie on the board");
            level.itemRequire[id] = wanted;
        }
    }
    if (std::string fault = level.FindFault(); !fault.empty()) throw ContentError(shown, 0, fault);
    return level;
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 3) return std::fputs("usage: make_levels CONTENT OUTPUT\n", stderr), 2;
    try {
        const fs::path content = arguments[1], output = arguments[2];
        const Value index = Content::Load("bundles/index.yaml");
        const Dict<std::string> ids = ItemIds(index);
        for (const auto& entry : fs::recursive_directory_iterator(content / "levels")) {
            if (!entry.is_regular_file()) continue;
            const std::string name = entry.path().lexically_relative(content / "levels").replace_extension().string();
            const std::string text = Json::Write(ReadLevel(name, ids), JsonExtension::JsonWriteRoundFloatSettings);
            if (!Files::Replace(output / "resources" / (name + ".txt"), JsonCompress::Compress(text)))
                throw std::runtime_error("cannot write " + (output / name).string());
        }
        MakePresets(output / "bundles" / "presets", index);
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
