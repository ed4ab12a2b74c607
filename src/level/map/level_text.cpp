/*
 * Reads a designed level from its text and writes an editor's level back as such a text. Reader
 * fills one level in a fixed order: settings, then board with its tiles and letters, then items,
 * then objectives, which are checked against what has been placed by then. Write goes the other
 * way and leaves out what the reader would fill in by itself. Both directions share the ground
 * names, the shape table and the table of item names, so a change to one of these changes what is
 * read as well as what is written.
 */
#include "level/map/level_text.h"

#include <map>

#include "data/ids/data_service.h"
#include "engine/core/content.h"
#include "level/map/tile_outline.h"

namespace talmo::LevelText {
namespace {

// The index is the theme's number in a tile id. Themes 0 and 3 have no name; an empty ground would
// match index 0, which is why AddTiles turns it away separately.
constexpr const char* kGrounds[] = {"", "sand", "snow", "", "grass", "candy", "lavender"};  // by the theme of their tiles

// One row ties the word in a text to the brush in the data and to the function that makes the
// matching kind of group.
struct Shape {
    const char* name;
    BrushType brush;
    void (*add)(GroupsDataNormBasic& groups, const Value& fields, const std::string& file);
};

// Being a template, it gives each kind of group a plain function of the same signature, which the
// table can hold as a pointer.
template <class Group>
void AddGroup(GroupsDataNormBasic& groups, const Value& fields, const std::string& file) {
    // The group is filled through its type description, so the names in `fields` must be those of
    // the record, not those of the text.
    auto group = std::make_shared<Group>();
    Content::ReadAs(TypeOf<Group>(), group.get(), fields, file);
    groups.Add(group);
}

// The reader searches this by name, the writer by brush. A brush without a row can't be written:
// WriteGroup throws.
constexpr Shape kShapes[] = {{"single", BrushType::Mono, &AddGroup<ItemGroupDataMonoNorm>},
                             {"rect", BrushType::Rect, &AddGroup<ItemGroupDataRectNorm>},
                             {"circle", BrushType::Circle, &AddGroup<ItemGroupDataCircleNorm>},
                             {"heap", BrushType::RectPyramid, &AddGroup<ItemGroupDataRectPyramidNorm>},
                             {"cone", BrushType::CirclePyramid, &AddGroup<ItemGroupDataCirclePyramidNorm>},
                             {"polygon", BrushType::Polygon, &AddGroup<ItemGroupDataPolygonNorm>}};

// In a text these two kinds may give `space` as one number, and they are filled unless the text
// says otherwise.
bool IsRect(BrushType brush) { return brush == BrushType::Rect || brush == BrushType::RectPyramid; }

// Items by the names of their pictures.
const Dict<std::string>& ItemIds() {
    // Built on the first call and kept until the program ends, so references into it stay valid
    // and the index is loaded once.
    static const Dict<std::string> ids = [] {
        Dict<std::string> all;
        const Value index = Content::Load("bundles/index.yaml");
        for (const auto& [bundle, entry] : index.Members())
            for (const auto& [id, item] : entry["keys"].Members()) {
                const std::string_view kind = DataService::GetPrefix(id);
                // The mesh name is the key. Where two ids share a mesh, the later one in the index
                // gets the name.
                if (kind == DataService::PrefixFood || kind == DataService::PrefixBomb || kind == DataService::PrefixCoinBonus)
                    all[item["MeshRenderer"]["mesh"].AsText()] = id;
            }
        return all;
    }();
    return ids;
}

// --- Reading --------------------------------------------------------------------------------------

class Reader {
public:
    // Text and file name are held by reference and must outlive the reader.
    Reader(const Value& text, const std::string& file) : text_(text), file_(file) {}

    // Works once for each reader, as the level is moved out at the end. Without startLevel or
    // coins the record's own defaults stay.
    LevelMapDataVer1 Read() {
        level_.timer = ReadAs<float>(text_["timer"]);
        if (!text_["startLevel"].IsNull()) level_.startLevel = ReadAs<int>(text_["startLevel"]);
        if (!text_["coins"].IsNull()) level_.coinDataProps = ReadAs<CoinDataProps>(text_["coins"]);
        ReadBoard();
        // Each list entry is a map from a shape's name to its fields. Without a list there are
        // just the items that the board's letters gave.
        if (text_["items"].IsList())
            for (const Value& item : text_["items"].Items())
                for (const auto& [shape, entry] : item.Members()) AddItems(shape, entry);
        ReadObjectives();
        if (std::string fault = level_.FindFault(); !fault.empty()) Fail(0, fault);
        return std::move(level_);
    }

private:
    // As this never returns, callers may use an iterator right after the check that calls it.
    [[noreturn]] void Fail(int line, const std::string& fault) const { throw ContentError(file_, line, fault); }
    template <class T> T ReadAs(const Value& value) const { return Content::Read<T>(value, file_); }

    // The qualifier is needed: inside the class this member hides the free function of the same
    // name.
    const std::string& IdOf(const std::string& name, int line) const { return LevelText::IdOf(name, line, file_); }

    void ReadBoard() {
        const Value& board = text_["board"];
        const auto rows = board.IsList() ? ReadAs<std::vector<std::string>>(board) : std::vector<std::string>();
        // The first O from the top, and in its row from the left, is the origin. A further O is
        // ordinary floor. A board that is no list has no rows and fails here as well.
        const auto startRow = std::ranges::find_if(rows, [](const std::string& row) { return row.find('O') != row.npos; });
        if (startRow == rows.end()) Fail(board.line, "no O says where the hole starts");
        std::set<Editor_TilePosData> floor;
        for (auto row = rows.begin(); row != rows.end(); ++row)
            for (std::size_t column = 0; column < row->size(); ++column) {
                if ((*row)[column] == ' ') continue;
                // Rows run from far to near, so z falls as the row rises. With the rows "  #a#  "
                // and "##BO###" the O is at row 1, column 3: the a gets x = 3 - 3 = 0 and z = 1 -
                // 0 = 1, the B gets x = -1 and z = 0.
                const Editor_TilePosData cell{int(column) - int(startRow->find('O')), int(startRow - row)};
                // Whatever is not a space is floor, so a letter stands for a tile as well as for
                // its items.
                floor.insert(cell);
                AddCell((*row)[column], text_["legend"], float(cell.x), float(cell.z), 1);
            }
        AddTiles(floor);
    }

    void AddTiles(const std::set<Editor_TilePosData>& floor) {
        // A text without a ground gets grass.
        const std::string ground = text_["ground"].AsText("grass");
        const auto theme = std::ranges::find(kGrounds, ground);
        if (ground.empty() || theme == std::end(kGrounds)) Fail(text_["ground"].line, "there is no such ground");
        // Counts the floor cells that got a tile. Cells open to opposite sides, or to three or
        // four sides, get none, and the sum then stays below the number of cells.
        std::size_t closed = 0;
        for (const OutlineTile& tile : OutlineOf(floor)) {
            // Inner corners lie in empty cells and must not count, or they would make up for a
            // floor cell without a tile.
            closed += floor.contains(tile.cell);
            TilePosData place;
            place.dir = tile.dir;
            place.pos = {float(tile.cell.x), 0, float(tile.cell.z)};
            // The id is made of the tile's type and theme: an edge on grass is "m.5.4". Tiles of
            // one id share one list.
            level_.mapTiles["m." + std::to_string(int(tile.type)) + "." + std::to_string(theme - kGrounds)].push_back(place);
        }
        if (closed < floor.size()) Fail(text_["board"].line, "the board is only one tile wide somewhere");
    }

    // Translates the text's words into the record's field names, then lets the shape's function
    // read the result.
    void AddItems(const std::string& name, const Value& entry) {
        // A picture makes many groups, so it has no row in the shape table.
        if (name == "picture") return AddPicture(entry);
        const auto shape = std::ranges::find_if(kShapes, [&](const Shape& one) { return one.name == name; });
        if (shape == std::end(kShapes)) Fail(entry.line, "there is no shape '" + name + "'");
        Value fields(Value::Map{});
        fields.line = entry.line;
        // Four keys are renamed or converted; the others pass under the name they have and so must
        // be field names. A single `space: 0.5` of a rectangle becomes [0.5, 0.5].
        for (const auto& [key, value] : entry.Members()) {
            if (key == "item") fields["id"] = IdOf(value.AsText(), value.line);
            else if (key == "at") fields["positionCenter"] = ReadPlace(value);
            else if (key == "turn") fields["yParentRotationEuler"] = value;
            else if (key == "space" && value.IsText() && IsRect(shape->brush)) fields["space"] = Value::List{value, value};
            else fields[key] = value;
        }
        // Set after the loop, so that the shape's name wins over a brushType given in the text.
        fields["brushType"] = NameOf(shape->brush);
        // An explicit `fill: false` is not null and stays.
        if (IsRect(shape->brush) && fields["fill"].IsNull()) fields["fill"] = "true";
        shape->add(level_.groupsDataNormBasic, fields, file_);
    }

    // Two numbers lie on the ground: [0, 3] becomes [0, 0, 3]. With three, the middle one is the
    // height.
    Value ReadPlace(const Value& value) const {
        const auto at = ReadAs<std::vector<float>>(value);
        if (at.size() != 2 && at.size() != 3) Fail(value.line, "a place is [right, away] or [right, up, away]");
        return Value::List{at[0], at.size() == 3 ? at[1] : 0.0f, at.back()};
    }

    // One cell of a picture or of the board; only letters hold items.
    void AddCell(char letter, const Value& legend, float x, float z, float space) {
        // The cast matters: isalpha on a negative char is undefined. The O marks the start of the
        // hole and never an item, while a small o may be one.
        if (!std::isalpha(static_cast<unsigned char>(letter)) || letter == 'O') return;
        // A capital gives one item, a small letter a square of two by two.
        const bool isOne = std::isupper(static_cast<unsigned char>(letter));
        auto group = std::make_shared<ItemGroupDataRectNorm>();
        group->brushType = BrushType::Rect;
        // The legend's keys are small letters, so A and a both look under "a". Without an entry
        // the letter itself is taken as the item's name, and fails if there is none.
        group->id = IdOf(legend[std::string(1, char(std::tolower(letter)))].AsText(std::string(1, letter)), legend.line);
        group->positionCenter = {x, 0, z};
        group->size = isOne ? std::vector{1, 1} : std::vector{2, 2};
        // Scales with the cell: 0.46 on the board, 0.276 in a picture whose space is 0.6.
        group->space = {space * 0.46f, space * 0.46f};  // fours stand a little apart from each other
        group->fill = true;
        level_.groupsDataNormBasic.Add(group);
    }

    // Lays the letters out around `at`, which is the middle of the picture.
    void AddPicture(const Value& entry) {
        const auto at = ReadAs<std::vector<float>>(entry["at"]);
        const auto rows = ReadAs<std::vector<std::string>>(entry["rows"]);
        const float space = ReadAs<float>(entry["space"]);
        // A picture's place has just two numbers; unlike a shape, it takes no height.
        if (at.size() != 2 || rows.empty()) Fail(entry.line, "a picture has a place and rows");
        // The widest row sets the middle for them all, so a shorter row begins at the same left
        // side and isn't centred.
        std::size_t width = 0;
        for (const std::string& row : rows) width = std::max(width, row.size());
        // For rows "S S" and " S " at [0, 4] with space 0.6, the width is 3. The first S lies at x
        // = (0 - 1) * 0.6 = -0.6 and z = 4 + 0.5 * 0.6 = 4.3, the lower one at x = 0 and z = 3.7.
        for (std::size_t row = 0; row < rows.size(); ++row)
            for (std::size_t column = 0; column < rows[row].size(); ++column)
                AddCell(rows[row][column], entry["legend"], at[0] + (float(column) - float(width - 1) / 2) * space,
                        at[1] + (float(rows.size() - 1) / 2 - float(row)) * space, space);
    }

    void ReadObjectives() {
        const Value& objectives = text_["objectives"];
        // Missing objectives make a coin map. An empty map of objectives is something else: the
        // level stays a normal one that requires nothing.
        if (!objectives.IsMap()) {
            level_.mapType = LevelMapDataBase::MapType::BonusCoin;
            return;
        }
        // Counts the groups added so far, so board and items must have been read before.
        const Dict<int> placed = level_.GetItemAmountDic();
        for (const auto& [item, count] : objectives.Members()) {
            const std::string& id = IdOf(item, count.line);
            const int wanted = ReadAs<int>(count), there = placed.Has(id) ? *placed.Find(id) : 0;
            // An objective may ask for fewer items than there are, not for more, as it could never
            // be met.
            if (wanted > there) Fail(count.line, "only " + std::to_string(there) + " " + item + " lie on the board");
            level_.itemRequire[id] = wanted;
        }
    }

    const Value& text_;
    const std::string& file_;
    LevelMapDataVer1 level_;
};

// --- Writing --------------------------------------------------------------------------------------

std::string NameOfItem(const std::string& id) {
    // Searches the table backwards, from id to name. An id of a kind that the table leaves out
    // ends in the error.
    for (const auto& [name, known] : ItemIds())
        if (known == id) return name;
    throw std::runtime_error("A text has no name for the item " + id);
}

std::string Number(float number) { return Json::Write(number, {.floatDecimals = 3}); }

std::string Join(const std::vector<std::string>& parts) {
    std::string all;
    for (const std::string& part : parts) all += (all.empty() ? "" : ", ") + part;
    return all;
}

// Lists are put together here part by part, so they stay on the line of their group.
std::string Print(const Value& value) {
    if (!value.IsList()) return Json::Print(value);
    std::vector<std::string> parts;
    for (const Value& part : value.Items()) parts.push_back(Json::Print(part));
    return "[" + Join(parts) + "]";
}

// Writes everything above the objectives. Items don't appear as letters on the board; Write lists
// their groups later.
std::string WriteBoard(const Editor_LevelMapData& level) {
    // Pairs of -z and x: the order of the set then runs from the largest z to the smallest, and in
    // a row from left to right.
    std::set<std::pair<int, int>> floor;  // far side first
    // Both bounds begin at 0, so the start column is inside them.
    int theme = 0, left = 0, right = 0;
    for (const auto& [id, tiles] : level.mapTiles) {
        // Inner corners lie beside the floor. They would show up as extra cells, and the reader
        // makes them anew from the outline.
        if (!IsFloor(id)) continue;
        bool ok;
        // The first theme other than 0 stands for the whole board, as a text has one ground.
        if (!theme) theme = DataService::GetItemThemeInt(id, ok);
        for (const TilePosData& tile : tiles) {
            // Positions are turned into cells by the tile size: with 2, an x of -6 is cell -3.
            // Rounding keeps 2.9999 from falling to 2.
            const int x = int(std::lround(tile.pos[0] / level.tileSize)), z = int(std::lround(tile.pos[2] / level.tileSize));
            floor.insert({-z, x});
            left = std::min(left, x);
            right = std::max(right, x);
        }
    }
    // The O is written at this cell and the reader measures from it. The check also makes sure
    // that the set has a first and a last row below.
    if (!floor.contains({0, 0})) throw std::runtime_error("The hole starts on no tile");
    // A theme without a name, such as 3, or one beyond the table is written as sand.
    std::string text = "ground: " + std::string(theme > 0 && theme < int(std::size(kGrounds)) && *kGrounds[theme] ? kGrounds[theme] : "sand");
    text += "\ntimer: " + std::to_string(level.timer) + "\n";
    if (level.startLevel != 1) text += "startLevel: " + std::to_string(level.startLevel) + "\n";
    const CoinDataProps usual, coins = level.coinDataProps.value_or(usual);
    if (!EqualValues(TypeOf<CoinDataProps>(), &coins, &usual))
        text += "coins: {amountMin: " + std::to_string(coins.amountMin) + ", amountMax: " + std::to_string(coins.amountMax) +
                ", scaleMin: " + std::to_string(coins.scaleMin) + ", scaleMax: " + std::to_string(coins.scaleMax) + "}\n";
    text += "board:\n";
    // Rows without floor between the first and the last are written too, or the parts behind them
    // would move closer.
    for (int row = floor.begin()->first; row <= floor.rbegin()->first; ++row) {
        text += "  - \"";
        for (int x = left; x <= right; ++x) text += row == 0 && x == 0 ? 'O' : floor.contains({row, x}) ? '#' : ' ';
        text += "\"\n";
    }
    return text;
}

// What differs from a new group of its kind, under the names that the reader takes.
std::string WriteFields(const ItemGroupDataNorm& group) {
    // The group's actual type is needed here, as each kind has its own fields and defaults.
    const Type& type = group.GetType();
    const std::unique_ptr<char[]> memory(new char[type.size]);
    // The memory is raw bytes, so the object is constructed and destroyed by hand; the pointer
    // frees just the bytes.
    type.construct(memory.get());
    const Value usual = Json::ToValue(type, memory.get(), {.engineDialect = true, .floatDecimals = 3});
    type.destroy(memory.get());
    // The same options as for the default one, so that both are rounded alike before they are
    // compared.
    const Value own = Json::ToValue(type, &group, {.engineDialect = true, .floatDecimals = 3});
    std::string text;
    for (const auto& [name, value] : own.Members()) {
        // The shape's name stands for the brush, and WriteGroup has written item and place.
        if (name == "uid" || name == "brushType" || name == "id" || name == "positionCenter") continue;
        const bool isFill = name == "fill" && IsRect(group.brushType);  // the reader fills rectangles
        // For a rectangle `fill` is left out when true, whatever the record's default is, because
        // the reader puts true where it is missing.
        if (isFill ? value.AsBool() : value == usual[name]) continue;
        // An equal pair shrinks to one number, [0.5, 0.5] to 0.5; the reader doubles it again for
        // rectangles.
        const bool isEven = name == "space" && value.IsList() && value.Items()[0] == value.Items()[1];
        text += ", " + (name == "yParentRotationEuler" ? "turn" : name) + ": " + Print(isEven ? value.Items()[0] : value);
    }
    return text;
}

// The height is written when it isn't 0; the reader tells the two forms apart by their length.
std::string WriteGroup(const ItemGroupDataNorm& group) {
    const auto shape = std::ranges::find(kShapes, group.brushType, &Shape::brush);
    if (shape == std::end(kShapes)) throw std::runtime_error("A text holds no free shapes, such as " + group.id);
    const Vec3 at = group.GetPositionCenter();
    return "  - " + std::string(shape->name) + ": {item: " + NameOfItem(group.id) + ", at: [" + Number(at.x) +
           (at.y == 0 ? "" : ", " + Number(at.y)) + ", " + Number(at.z) + "]" + WriteFields(group) + "}\n";
}

}  // namespace

const std::string& IdOf(const std::string& name, int line, const std::string& file) {
    if (const std::string* id = ItemIds().Find(name)) return *id;
    throw ContentError(file, line, "there is no item '" + name + "'");
}

LevelMapDataVer1 Read(const Value& text, const std::string& file) { return Reader(text, file).Read(); }

std::string Write(const Editor_LevelMapData& level) {
    std::string text = WriteBoard(level);
    std::vector<std::string> objectives;
    for (const auto& [id, amount] : level.itemRequire)
        if (amount > 0) objectives.push_back(NameOfItem(id) + ": " + std::to_string(amount));
    // A coin map gets no objectives line, since that is how the reader knows it. A normal level
    // without any gets an empty map.
    if (level.mapType == LevelMapDataBase::MapType::Normal) text += "objectives: {" + Join(objectives) + "}\n";
    text += "items:\n";
    for (const auto& group : level.groupsDataNorm.ToDataNormList()) text += WriteGroup(*group);
    return text;
}

}  // namespace talmo::LevelText
