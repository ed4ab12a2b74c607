#pragma once
#include "gameplay/hole/hole_reach.h"
#include "gameplay/items/items.h"

namespace talmo {

class InGameManager;

// Goes to the nearest item that is asked for. While one of those is still too large for the hole, everything that
// makes it grow counts too. Ways lead around the bombs. A clumsy one errs more than half of the time: it goes
// anywhere then, and sees no bomb.
class AutomaticPlayer {
public:
    explicit AutomaticPlayer(bool isClumsy) : isClumsy_(isClumsy) {}
    Vec2 Steer(InGameManager& run);  // where the stick goes now

private:
    struct Choice {
        Vec3 place{0};
        int level = 1;
        float worth = 0;
        ItemInGame_Food* food = nullptr;  // none: out of the camera's sight
    };
    void Choose(InGameManager& run, Vec3 zadu);
    static std::vector<Choice> FindChoices(InGameManager& run, Vec3 zadu);
    HoleReach Look(InGameManager& run, Vec3 zadu, float room);

    bool isClumsy_;
    std::optional<Vec2> error_;
    double decideAgainAt_ = 0;
    Ref<ItemInGame_Food> target_;
    std::optional<Vec3> goal_;
    double lookAgainAt_ = 0;
    std::optional<HoleReach::Walls> walls_;
};

}  // namespace talmo
