#pragma once
// Everything solid about a level's board: the floor that items lie on, the walls that keep the hole on it, the
// border for items, and the volumes below that collect whatever falls. Tiles themselves only show.
#include "engine/core/component.h"

namespace talmo {

class BoardCells;
class BoxCollider;

class BoardPhysics : public Component {
    COMPONENT(BoardPhysics, Component);
    FIELD(Ref<GameObject>, floor);
    FIELD(Ref<GameObject>, holeWalls);
    FIELD(Ref<GameObject>, border);          // active in every mode; the layers decide whether items meet it
    FIELD(Ref<GameObject>, lootVolumes);     // beside the board; a bomb there does not explode
    FIELD(Ref<BoxCollider>, destroyTrigger);  // below the hole's way; what falls there was caught

    // The middles of all tiles, and where items lie: the hole can reach each of them.
    void Build(const std::vector<Vec3>& tileCenters, const std::vector<Vec3>& itemPlaces = {}, float tileSize = 1);
    void Clear();
    // That keep the hole within a rectangle, when the parent has its walls' layer.
    static void AddWallsAround(GameObject& parent, Vec3 center, Vec3 size);

private:
    void BuildHoleWalls(const BoardCells& cells, const std::vector<Vec3>& itemPlaces);
    void BuildBorder(const BoardCells& cells);
};

}  // namespace talmo
