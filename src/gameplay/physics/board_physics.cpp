/*
 * Turns the tile centres of a level into box colliders under four parent objects and fits the
 * trigger below the board. Build clears the earlier boxes, lets BoardCells merge the tiles into
 * rectangles, and hands the same cells on to the hole walls and the border. Boxes copy layer and
 * tag from their parent when they are created, so the parents need theirs before Build runs.
 */
#include "gameplay/physics/board_physics.h"

#include "engine/physics/collider.h"
#include "gameplay/physics/board_cells.h"

namespace talmo {

DESCRIBE(BoardPhysics)
namespace {

// Between two heights, with the layer and tag of its parent.
BoxCollider* AddBox(GameObject* parent, Vec3 center, Vec3 size, float bottom, float top, bool isTrigger = false) {
    GameObject* object = GameObject::Create(parent->name, parent);
    object->layer = parent->layer;
    object->tag = parent->tag;
    // Only x and z of the centre and size count; the height comes from bottom and top. A floor box
    // from -0.4 to 0 sits at -0.2 and is 0.4 high.
    object->SetPosition({center.x, (bottom + top) / 2, center.z});
    auto* box = object->AddComponent<BoxCollider>();
    box->size = {size.x, top - bottom, size.z};
    box->isTrigger = isTrigger;
    return box;
}

// The loop ends only because DestroyNow shortens the list of children at once.
void ClearChildren(GameObject* parent) {
    while (parent && !parent->Children().empty()) DestroyNow(parent->Children().back());
}

}  // namespace

void BoardPhysics::Clear() {
    for (GameObject* part : {floor.Get(), holeWalls.Get(), border.Get(), lootVolumes.Get()}) ClearChildren(part);
}

void BoardPhysics::Build(const std::vector<Vec3>& tileCenters, const std::vector<Vec3>& itemPlaces, float tileSize) {
    Clear();
    if (tileCenters.empty()) return;
    const BoardCells cells(tileCenters, tileSize);
    for (const CellRect& rect : cells.Tiles())  // coins that land on their edge must not roll off
        AddBox(floor, cells.Center(rect), cells.Size(rect), -0.4f, 0)->rollingFriction = 0.06f;
    // Free cells up to 8 around the tiles. The volumes end at -0.6, which is 0.2 below the
    // underside of the floor, so items lying on the board don't touch them.
    for (const CellRect& rect : cells.Gaps(8))
        AddBox(lootVolumes, cells.Center(rect), cells.Size(rect), -1.5f, -0.6f, true);
    BuildHoleWalls(cells, itemPlaces);
    BuildBorder(cells);

    const CellRect& all = cells.Bounds();
    destroyTrigger->Owner().SetPosition(cells.Center(all) + Vec3(0, -3, 0));
    // Size gives no height, so the added vector makes a slab 1 high that reaches 1 past the bounds
    // on each side.
    destroyTrigger->size = cells.Size(all) + Vec3(2, 1, 2);
    destroyTrigger->Refresh();
}

void BoardPhysics::BuildHoleWalls(const BoardCells& cells, const std::vector<Vec3>& itemPlaces) {
    const CellRect main = cells.MainRectangle(itemPlaces);
    AddWallsAround(*holeWalls, cells.Center(main), cells.Size(main));
}

// Four long ones: the seams between short ones would hold the hole as it glides along.
void BoardPhysics::AddWallsAround(GameObject& parent, Vec3 center, Vec3 size) {
    constexpr float kThickness = 4;
    for (float side : {-1.0f, 1.0f}) {
        // With a width of 10 the centres lie 7 from the middle and the inner faces at 5, exactly
        // on the rectangle's edge. The extra length makes the walls overlap at the corners, which
        // closes them.
        AddBox(&parent, center + Vec3(side * (size.x + kThickness) / 2, 0, 0),
               {kThickness, 0, size.z + 2 * kThickness}, -2, 2);
        AddBox(&parent, center + Vec3(0, 0, side * (size.z + kThickness) / 2),
               {size.x + 2 * kThickness, 0, kThickness}, -2, 2);
    }
}

// One wall along each straight stretch of the board's edge, inner gaps included: what fell into one would be lost.
void BoardPhysics::BuildBorder(const BoardCells& cells) {
    constexpr float kThickness = 0.4f, kHeight = 6;
    const CellRect& all = cells.Bounds();
    const float unit = cells.Size({0, 0, 1, 1}).x;
    const auto wall = [&](int x, int z, int length, bool alongX, int side) {
        CellRect cellsBehind{x, z, alongX ? length : 1, alongX ? 1 : length};
        // For cells 1 wide this is 0.7: the inner face lies at 0.5, on the cell's edge, and the
        // whole thickness is outside.
        const float out = float(side) * (unit + kThickness) / 2;
        const Vec3 size = cells.Size(cellsBehind);
        AddBox(border, cells.Center(cellsBehind) + (alongX ? Vec3(0, 0, out) : Vec3(out, 0, 0)),
               alongX ? Vec3(size.x, 0, kThickness) : Vec3(kThickness, 0, size.z), -0.4f, kHeight);
    };
    for (const bool alongX : {true, false}) {
        // Counting from 0 relies on bounds that start at cell (0, 0).
        const int rows = alongX ? all.depth : all.width, columns = alongX ? all.width : all.depth;
        const auto has = [&](int column, int row) { return alongX ? cells.Has(column, row) : cells.Has(row, column); };
        for (int row = 0; row < rows; ++row) {
            for (const int side : {-1, 1}) {
                // This also asks for rows and columns just outside the bounds, where Has must
                // answer false; that ends a stretch at the last column.
                const auto isEdge = [&](int column) { return has(column, row) && !has(column, row + side); };
                for (int from = 0; from < columns; ++from) {
                    if (!isEdge(from)) continue;
                    int to = from;
                    while (isEdge(to)) ++to;
                    wall(alongX ? from : row, alongX ? row : from, to - from, alongX, side);
                    // The cell at `to` is known to be no edge, so the loop may step over it. Edges
                    // at columns 0, 1 and 3 give walls of length 2 and 1.
                    from = to;
                }
            }
        }
    }
}

}  // namespace talmo
