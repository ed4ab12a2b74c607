#include "gameplay/physics/hole_rim.h"

#include "engine/core/layers.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"

namespace talmo {

DESCRIBE(HoleRim)
namespace {

constexpr int kSides = 16;
constexpr float kDepth = 3.5f;  // deeper than the largest item that can reach the opening
constexpr float kWidth = 3;     // leaves no gap between two sides; a wider one would meet items that lie on the others
constexpr float kThickness = 0.5f;

}  // namespace

void HoleRim::OnCreate() {
    for (int i = 0; i < kSides; ++i) {
        GameObject* side = GameObject::Create("side", &Owner());
        side->layer = Layers::Number("HoleRim");
        side->SetLocalEuler({0, 360.0f / kSides * float(i), 0});
        auto* box = side->AddComponent<BoxCollider>();
        box->size = {kDepth, kThickness, kWidth};
        box->friction = 0.3f;  // a little smoother than the board, so that items slide in
        sides_.push_back(side);
    }
    Owner().GetOrAddComponent<Body>()->SetKinematic(true);
}

void HoleRim::Place(Vec3 center, float radius) {
    Owner().SetPosition({center.x, -kThickness / 2, center.z});
    if (std::exchange(radius_, radius) == radius) return;
    for (GameObject* side : sides_) side->SetLocalPosition(side->LocalRotation() * Vec3(radius + kDepth / 2, 0, 0));
}

}  // namespace talmo
