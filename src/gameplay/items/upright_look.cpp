/*
 * Redraws an item's visible part upright at its body's place after the frame's movement, and
 * blends over to the body's real rotation as it sinks below height zero.
 */
#include "gameplay/items/upright_look.h"

#include <algorithm>
#include <cmath>

#include <glm/gtc/quaternion.hpp>

namespace talmo {

DESCRIBE(UprightLook)

void UprightLook::OnLateUpdate() {
    constexpr float kFallen = 0.3f;  // so deep it lies as its body does
    const GameObject& item = *Owner().Parent();
    const float scale = item.LocalScale().y;
    const Vec3 lean = item.Rotation() * Vec3(0, 1, 0), middle = item.Position() + lean * (halfHeight * scale);
    // For a tilted cylinder, these weigh how far half the height and the radius reach down. Lying
    // flat with the default sizes at scale 1, the reach is 0.22, so a middle at 0.22 puts the
    // ground at 0.
    const float upright = std::abs(lean.y), lying = std::sqrt(std::max(0.f, 1 - upright * upright));
    const float ground = middle.y - (halfHeight * upright + radius * lying) * scale;
    // A lowest point at -0.15 gives 0.5, half way between upright and tumbling.
    const float fallen = std::clamp(-ground / kFallen, 0.f, 1.f);

    const Quat turned = glm::slerp(Quat(1, 0, 0, 0), item.Rotation(), fallen);
    const Vec3 foot = middle - turned * Vec3(0, halfHeight * scale, 0);
    Owner().SetRotation(turned);
    Owner().SetPosition({foot.x, glm::mix(ground, foot.y, fallen), foot.z});
    if (mark) mark->SetLocalScale(1 - fallen);
}

}  // namespace talmo
