/*
 * Orders the ids that a picker offers by points kept in the preferences, one text for each kind of
 * picker. Each call reads that text anew, so a change of points shows at the next Order.
 * IncreasePoint reads all entries, changes one and writes the whole text back.
 */
#include "editor/document/item_favourites.h"

#include "editor/document/editor_items.h"
#include "editor/document/shape_data.h"
#include "engine/core/files.h"
#include "engine/core/log.h"
#include "foundation/text/split.h"

namespace talmo {

PickerKind PickerOf(BrushType brush) {
    return brush == BrushType::Shape ? PickerKind::Shape : brush == BrushType::ShapeV2 ? PickerKind::ShapeV2 : PickerKind::Item;
}

namespace ItemFavourites {
namespace {

// Indexed by PickerKind, so the order has to follow that enum. Points are found only under these
// names.
constexpr const char* kKeys[] = {"CreateMap_FavouriteItemList", "CreateMap_FavouriteShapeList",
                                 "CreateMap_FavouriteShapeV2List"};

Dict<int> Points(PickerKind kind) { return Read(Preferences::GetText(kKeys[int(kind)])); }

template <class Shape>
std::vector<std::string> IdsOf(const std::vector<Shape>& shapes) {
    std::vector<std::string> ids;
    for (const Shape& shape : shapes) ids.push_back(shape.id);
    return ids;
}

}  // namespace

Dict<int> Read(std::string_view text) {
    Dict<int> points;
    for (const std::string_view entry : SplitFilled(text, '|')) {
        const auto parts = SplitFilled(entry, ',');
        // An entry without a readable number is skipped, and a later one for the same id wins:
        // "f.1.0,3|f.9.0|f.1.0,5" gives only f.1.0 with 5.
        if (const auto number = parts.size() < 2 ? std::nullopt : ParseInt(parts[1])) points[parts[0]] = *number;
    }
    return points;
}

std::vector<std::string> Order(PickerKind kind) {
    std::vector<std::string> ids = kind == PickerKind::Shape     ? IdsOf(ShapeLibrary<ShapeData>::shapes)
                                   : kind == PickerKind::ShapeV2 ? IdsOf(ShapeLibrary<ShapeDataV2>::shapes)
                                                                 : EditorItems::Items();
    const Dict<int> points = Points(kind);
    // Ids without points count as 0 and keep their order among themselves. One with 3 points goes
    // ahead of them, one with -1 behind them.
    std::ranges::stable_sort(ids, std::greater(), [&](const std::string& id) {
        const int* own = points.Find(id);
        return own ? *own : 0;
    });
    return ids;
}

void IncreasePoint(PickerKind kind, const std::string& id, int more) {
    Dict<int> points = Points(kind);
    points[id] += more;
    Log::Info("Increase " + std::string(kind == PickerKind::Item ? "item" : "shape") + " (" + id + ") point " +
              std::to_string(more) + " >> " + std::to_string(points[id]));
    std::string text;
    // Has to match what Read splits, so an id may contain neither a comma nor a bar.
    for (const auto& [entry, total] : points) text += (text.empty() ? "" : "|") + entry + "," + std::to_string(total);
    Preferences::SetText(kKeys[int(kind)], text);
}

void ResetPoints(PickerKind kind) { Preferences::SetText(kKeys[int(kind)], ""); }

}  // namespace ItemFavourites
}  // namespace talmo
