#pragma once
// The physics world of all loaded scenes. It steps with the frame loop, every 0.02 s of game time.
#include <cstdint>
#include <optional>
#include <vector>

#include "engine/core/math.h"

namespace talmo {

class Collider;

namespace Physics {

inline constexpr Vec3 kGravity{0, -9.81f, 0};

// Which layers touch; all do until told otherwise. content/layers.yaml gives the game's table.
void SetLayersMeet(int a, int b, bool meet);
bool LayersMeet(int a, int b);

struct Hit {
    Collider* collider;
    Vec3 point;
    Vec3 normal;
    float distance;
};
// `layers` is a sum of Layers::Mask. Triggers are not found.
std::optional<Hit> CastRay(Vec3 from, Vec3 direction, float limit, std::uint32_t layers = ~0u);
std::vector<Collider*> OverlapBox(Vec3 center, Vec3 halfSize, Quat rotation, std::uint32_t layers = ~0u);

struct Pose {
    Vec3 position;
    Quat rotation;
};
struct Separation {
    Vec3 direction;  // the way for `a` to get out of `b`
    float depth;
};
// Nothing when they don't touch. The poses are those of the colliders' objects.
std::optional<Separation> Penetration(const Collider& a, const Pose& poseA, const Collider& b, const Pose& poseB);

void Step();  // the frame loop calls it; tests may

}  // namespace Physics
}  // namespace talmo
