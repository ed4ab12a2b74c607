/*
 * Spreads the pieces evenly over the circle; the child itself becomes the first, so it must exist
 * before OnCreate.
 */
#include "gameplay/hole/wreath.h"

#include "engine/picture/renderers.h"

namespace talmo {

DESCRIBE(Wreath)

void Wreath::OnCreate() {
    GameObject* piece = Owner().Children().front();
    const Vec3 inner = piece->LocalPosition();
    for (int i = 0; i < count; ++i) {
        GameObject* copy = i == 0 ? piece : Instantiate(*piece, &Owner());
        // With eight pieces and start 0, piece 2 gets 90 degrees: x is the radius, z is 0, and it
        // faces along x.
        const float degrees = start + 360.f * float(i) / float(count), angle = glm::radians(degrees);
        copy->SetLocalPosition({std::sin(angle) * radius, inner.y, std::cos(angle) * radius});
        copy->SetLocalEuler({0, degrees + turn * float(i), 0});
        if (colors.empty()) continue;
        for (MeshRenderer* part : copy->GetComponentsInChildren<MeshRenderer>()) part->tint = colors[std::size_t(i) % colors.size()];
    }
}

}  // namespace talmo
