/*
 * Reads, checks, keeps and places reusable arrangements, stored as compressed JSON, one file per
 * shape. Load and Save both go through Parse, which throws on damage: Load turns that into a log
 * line and nullopt, Save into the message it returns. Read puts a loaded shape into the shared
 * list that Find searches, while Save only writes the file and leaves that list alone. A placed
 * shape of single items becomes items through LayOut; for one of whole groups, SynchronizeShape
 * moves its own groups into place.
 */
#include "editor/document/shape_data.h"

#include "data/config/game_config_service.h"
#include "editor/document/editor_items.h"
#include "engine/core/files.h"
#include "foundation/codec/json_compress.h"

namespace talmo {

void ShapeData::Add(const ItemTransformData& item) {
    // Only the JSON text of the item is kept, so it is brought up to date first, on a copy because
    // the caller's item is const.
    ItemTransformData written = item;
    written.RefreshTransformDataJsonByCache();
    itemTransformDataDic[item.id].push_back(written.transformDataJson);
}

void ShapeData::NormalizeItemIdByConfig() {
    Transforms renamed;
    for (const auto& [itemId, transforms] : itemTransformDataDic) {
        // Two old ids may be replaced by the same new one. Their places are joined then; plain
        // assignment would lose the first list.
        auto& joined = renamed[GameConfigService::GetItemThemeAbReplace(itemId)];
        joined.insert(joined.end(), transforms.begin(), transforms.end());
    }
    itemTransformDataDic = std::move(renamed);
}

// Drops items that the editor has no template for and logs each id. CreateMapBoard needs a
// template for every item of a group that it shows.
void ShapeData::DropUnknownItems() {
    Transforms known;
    for (const auto& [itemId, transforms] : itemTransformDataDic)
        if (EditorItems::TemplateOf(itemId)) known[itemId] = transforms;
        else Log::Error("Không tìm thấy " + itemId + " trong items list!");
    itemTransformDataDic = std::move(known);
}

std::vector<ItemTransformData> ShapeData::LayOut(const ItemGroupDataBase& group) const {
    const Quat turn = EulerToQuat(group.rotationEuler);
    std::vector<ItemTransformData> items;
    for (const auto& [itemId, transforms] : itemTransformDataDic)
        for (const std::string& transform : transforms) {
            const ItemTransformData item(itemId, "", transform);
            // An item's place is scaled, then turned, then moved: with scale 2, no turn and the
            // center at x = 10, an item at x = 1 lands at x = 12. It takes the group's scale; one
            // of its own isn't read.
            items.emplace_back(itemId, group.positionCenter + turn * (item.GetPos() * group.scale),
                               QuatToEuler(turn * EulerToQuat(item.GetRotationEuler())), group.scale);
        }
    return items;
}

// Changes this shape's groups themselves, so it belongs on a fresh copy of a library shape; a
// second call would move them again from where the first one left them.
void ShapeDataV2::SynchronizeShape(const ItemGroupDataShapeNorm& placed) {
    const Vec3 angles = placed.GetRotationEuler();
    const Quat parentTurn = EulerToQuat({0, placed.yParentRotationEuler, 0}), turn = EulerToQuat(angles);
    // Brings an angle into 0 up to 360: -30 becomes 330 and 370 becomes 10.
    const auto within360 = [](float angle) { return angle - 360 * std::floor(angle / 360); };
    groupsDataNorm.CopyGroups();
    // These are held by shared pointer, so each is copied before it is moved; otherwise a library
    // shape that shares them would move too.
    for (auto& inner : groupsDataNorm.shape) inner = std::make_shared<ItemGroupDataShapeNorm>(*inner);
    for (const auto& group : groupsDataNorm.ToDataNormList()) {
        if (!group->IsReadable()) {
            Log::Error("A group of " + id + " can't be placed: " + group->ToJson());
            continue;
        }
        // Angles are added axis by axis and wrapped afterwards: 350 and 20 give 370, stored as 10.
        const Vec3 turned = group->GetRotationEuler() + angles;
        group->SetNewValue(placed.GetPositionCenter() + turn * (parentTurn * group->GetPositionCenter()),
                           {within360(turned.x), within360(turned.y), within360(turned.z)}, placed.GetScale());
        group->yParentRotationEuler = within360(group->yParentRotationEuler + angles.y);
        if (angles.x != 0 || angles.z != 0) Log::Error("HUHUHUHUHU " + std::to_string(angles.x) + ", " + std::to_string(angles.z));
    }
}

template <class Shape>
std::vector<std::filesystem::path> ShapeLibrary<Shape>::Files() {
    std::vector<std::filesystem::path> files;
    const std::string folder = Shape::Service::GetShapeDataDirectoryPath();
    std::error_code missing;
    // With an error code, a folder that can't be opened gives an empty loop instead of an
    // exception.
    for (const auto& entry : std::filesystem::directory_iterator(folder, missing))
        if (entry.path().extension() == ".txt") files.push_back(entry.path());
    if (missing) Log::Info("Folder không tồn tại: " + folder);
    // The order in which a directory lists its entries is unspecified, so the paths are sorted.
    std::ranges::sort(files);
    return files;
}

template <class Shape>
Shape ShapeLibrary<Shape>::Parse(const std::string& text) {
    Shape shape;
    if (const JsonError error = Json::Read(JsonCompress::Decompress(text), shape)) throw std::runtime_error(error.Text());
    if constexpr (std::is_same_v<Shape, ShapeDataV2>)
        if (const std::string damage = shape.groupsDataNorm.FindDamage(); !damage.empty()) throw std::runtime_error(damage);
    // Ids are renamed before unknown items are dropped, so an old id with a known replacement
    // survives.
    shape.NormalizeItemIdByConfig();
    if constexpr (std::is_same_v<Shape, ShapeData>) {
        shape.DropUnknownItems();
        shape.LayOut(ItemGroupDataShape());  // its places read too
    }
    return shape;
}

template <class Shape>
std::optional<Shape> ShapeLibrary<Shape>::Load(const std::filesystem::path& file) {
    try {
        return Parse(talmo::Files::Read(file).value_or(""));
    } catch (const std::exception& error) {
        Log::Error("Không thể ép shape data tại " + file.string() + ": " + error.what());
        return std::nullopt;
    }
}

template <class Shape>
void ShapeLibrary<Shape>::Read(const std::filesystem::path& file) {
    if (auto shape = Load(file)) Put(std::move(*shape));
}

template <class Shape>
std::string ShapeLibrary<Shape>::Save(const Shape& shape) {
    const std::string file = Shape::Service::GetShapeDataFilePath(shape.id + ".txt"), text = JsonCompress::Compress(Json::Write(shape));
    try {
        // The text is parsed before the old file is replaced, so a shape that can't be read back
        // leaves that file as it was.
        Parse(text);
    } catch (const std::exception& error) {
        return "Shape " + shape.id + " sẽ không đọc lại được: " + error.what();
    }
    return talmo::Files::Replace(file, text) ? "" : "Không thể lưu " + file + "!";
}

template <class Shape>
void ShapeLibrary<Shape>::Put(Shape shape) {
    // Keeps ids unique in the list. The new shape goes to the end, even when it replaces an
    // earlier one.
    std::erase_if(shapes, [&](const Shape& one) { return one.id == shape.id; });
    shapes.push_back(std::move(shape));
}

template <class Shape>
const Shape* ShapeLibrary<Shape>::Find(const std::string& id) {
    // The pointer leads into the vector, so it holds only until the next Put.
    const auto found = std::ranges::find(shapes, id, &Shape::id);
    return found == shapes.end() ? nullptr : &*found;
}

// The member templates are defined in this source file, so both kinds must be instantiated here
// for other files to link against them.
template class ShapeLibrary<ShapeData>;
template class ShapeLibrary<ShapeDataV2>;

}  // namespace talmo
