#pragma once
// Which part of the tower carries which floors. Part 0 stands around the start; each part is a turn of twenty stairs, the last
// one half a turn up to the top.
#include "engine/core/type.h"

namespace talmo {

ENUM(TowerPartKind, None, Base, CheckPoint, Top)

struct TowerShape {
    static constexpr int firstCheckpointOffset = 9;  // stairs of a part below the floor that names it
    static constexpr int totalBaseStair = 20;

    int checkPointFloor = 100, totalFloor = 1000;

    static int StartFloor(int part) { return part * totalBaseStair - firstCheckpointOffset; }
    static int PartOf(int floor) {
        const int fromStart = floor + firstCheckpointOffset;
        return fromStart >= 0 ? fromStart / totalBaseStair : -((-fromStart + totalBaseStair - 1) / totalBaseStair);
    }

    TowerPartKind KindOf(int part) const {
        const int floor = part * totalBaseStair;
        if (floor > totalFloor) return TowerPartKind::None;
        if (floor < 0) return TowerPartKind::Base;
        if (floor >= totalFloor - 10) return TowerPartKind::Top;
        return floor % checkPointFloor == 0 ? TowerPartKind::CheckPoint : TowerPartKind::Base;
    }

    struct Stair {
        TowerPartKind kind;
        int index;
        bool operator==(const Stair&) const = default;
    };
    Stair StairOf(int floor) const {
        if (floor == 0) return {TowerPartKind::CheckPoint, firstCheckpointOffset};
        if (floor >= totalFloor - 9) return {TowerPartKind::Top, floor - (totalFloor - 9)};
        const int rest = (floor % checkPointFloor + checkPointFloor) % checkPointFloor;
        if (rest < 11) return {TowerPartKind::CheckPoint, rest + firstCheckpointOffset};
        if (rest < checkPointFloor - 9) return {TowerPartKind::Base, (rest - 11) % totalBaseStair};
        return {TowerPartKind::CheckPoint, rest - checkPointFloor + firstCheckpointOffset};
    }
};

}  // namespace talmo
