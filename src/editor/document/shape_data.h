#pragma once
// Arrangements that a designer keeps, to place them in levels as one piece. The first kind lists single items, the
// second whole groups, which stay editable.
#include <filesystem>
#include <optional>

#include "level/items/item_transform_data.h"
#include "level/map/level_map_data.h"
#include "level/shapes/shape_services.h"

namespace talmo {

struct ShapeData {
    RECORD(ShapeData)
    using Service = ShapeDataService;
    using Transforms = Dict<std::vector<std::string>>;
    FIELD(std::string, id);
    FIELD(Transforms, itemTransformDataDic);  // by item id

    void Add(const ItemTransformData& item);
    void NormalizeItemIdByConfig();
    void DropUnknownItems();
    std::vector<ItemTransformData> LayOut(const ItemGroupDataBase& group) const;  // the items of a group of this shape
};

struct ShapeDataV2 {
    RECORD(ShapeDataV2)
    using Service = ShapeDataServiceV2;
    FIELD(std::string, id);
    FIELD(GroupsDataNorm, groupsDataNorm);

    void NormalizeItemIdByConfig() { groupsDataNorm.NormalizeItemIdByConfig(); }
    // Its groups lie where that free shape lies, turned and sized like it.
    void SynchronizeShape(const ItemGroupDataShapeNorm& placed);
};

// The shapes of the data folder that have been read.
template <class Shape>
class ShapeLibrary {
public:
    static std::vector<std::filesystem::path> Files();         // by name
    static std::optional<Shape> Load(const std::filesystem::path& file);  // a damaged one is named in the log
    static void Read(const std::filesystem::path& file);       // loads it and puts it among the others
    static std::string Save(const Shape& shape);  // why it could not be saved; empty when it was
    static const Shape* Find(const std::string& id);
    static void Put(Shape shape);  // in place of the one with its id

    static inline std::vector<Shape> shapes;

private:
    static Shape Parse(const std::string& text);  // throws what is wrong with it
};

}  // namespace talmo
