#pragma once
// Makes a shape of groups that lie on the board.
#include "editor/document/create_map_data.h"
#include "editor/document/shape_data.h"

namespace talmo::ShapeExport {

using Groups = std::vector<CreateMapData::Group>;

Vec3 CenterOf(const Groups& groups);  // the mean place of their items on the ground
// `center` becomes the shape's own; heights stay.
ShapeData MakeShape(const std::string& id, const Groups& groups, Vec3 center);
ShapeDataV2 MakeShapeV2(const std::string& id, const Groups& groups, Vec3 center);

}  // namespace talmo::ShapeExport
