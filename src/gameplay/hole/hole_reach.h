#pragma once
// Where a hole of some level can go on a board without taking a bomb along, and what it can eat there.
#include <optional>
#include <vector>

#include "engine/core/math.h"

namespace talmo {

struct LevelMapDataBase;

class HoleReach {
public:
    struct Walls {
        Vec3 low{0}, high{0};
        static Walls Of(const LevelMapDataBase& level);  // as its board gets them, or nearer
    };
    HoleReach(const Walls& walls, int holeLevel, float bombRoom, std::vector<Vec3> bombs = {}, Vec3 start = Vec3(0));

    void AddBomb(Vec3 place);
    void RemoveLastBomb();

    // The item falls for any hole that is as large as the first one that can take it.
    bool Takes(Vec3 item, int itemLevel) const { return FindPlace(item, itemLevel).cell >= 0; }
    // Where to go now, straight ahead, on the way to it.
    std::optional<Vec3> NextStepTo(Vec3 item, int itemLevel) const;

private:
    struct Place {
        int cell = -1;  // the nearest one that can be reached
        Vec3 hole{0};
    };
    Place FindPlace(Vec3 item, int itemLevel) const;
    int CellAt(Vec3 hole) const;
    Vec3 PlaceOf(int cell) const;
    bool IsStraightWay(Vec3 to) const;
    void Block(Vec3 bomb, int change);
    void FindWays();

    float radius_, bombReach_;
    Vec3 start_, low_{0}, high_{0};  // of the hole's middle
    int columns_ = 0, rows_ = 0, startCell_ = 0;
    std::vector<Vec3> bombs_;
    std::vector<int> blocked_;  // by how many bombs
    std::vector<int> from_;     // the cell before, on the shortest way from the start; -1: no way
};

}  // namespace talmo
