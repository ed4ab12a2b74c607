/*
 * Turns groups on the board into a shape whose places count from a given center. MakeShape breaks
 * the groups up into single items, while MakeShapeV2 keeps them whole.
 */
#include "editor/document/shape_export.h"

namespace talmo::ShapeExport {

Vec3 CenterOf(const Groups& groups) {
    Vec3 sum(0);
    int count = 0;
    for (const auto& group : groups)
        for (const ItemTransformData& item : group->ItemInGamesList()) sum += item.GetPos(), ++count;
    // The mean is over items, not groups: items at x = 1 and x = 4 give 2.5. Without items it
    // stays at the origin, which avoids a division by zero.
    return count ? Vec3(sum.x, 0, sum.z) / float(count) : sum;
}

ShapeData MakeShape(const std::string& id, const Groups& groups, Vec3 center) {
    ShapeData shape;
    shape.id = id;
    for (const auto& group : groups)
        for (ItemTransformData item : group->ItemInGamesList()) {
            item.Shift(-center);
            shape.Add(item);
        }
    return shape;
}

ShapeDataV2 MakeShapeV2(const std::string& id, const Groups& groups, Vec3 center) {
    ShapeDataV2 shape;
    shape.id = id;
    for (const auto& group : groups) {
        const auto saved = group->itemGroupData->Normalize();
        saved->TranslateOffset(-center);
        // Rounded after the shift, since the subtraction can bring in new float noise.
        saved->RoundFloat(3);
        shape.groupsDataNorm.Add(saved);
    }
    shape.NormalizeItemIdByConfig();
    return shape;
}

}  // namespace talmo::ShapeExport
