#include "editor/scene/create_map_camera.h"

#include "editor/document/create_map_data.h"
#include "editor/scene/ui_interacting.h"
#include "engine/core/time.h"
#include "engine/ui/pointer.h"

namespace talmo {

DESCRIBE(CreateMapCamera)

void CreateMapCamera::OnCreate() {
    Singleton::OnCreate();
    offset_ = Owner().Position();
}

void CreateMapCamera::LookAt(Vec3 point) {
    targetPosition_ = point;
    Owner().SetPosition(Goal());
}

void CreateMapCamera::LookAtBoard(Vec3 corner) {
    Vec3 low = glm::min(Vec3(-3), Vec3(-corner.x, 0, corner.z)), high = glm::max(Vec3(3), corner);
    for (const auto& [cell, tile] : CreateMapData::Instance().MapTiles()) {
        low = glm::min(low, tile.GetPos(0));
        high = glm::max(high, tile.GetPos(0));
    }
    constexpr float kWide = 11, kDeep = 13.5f;  // what zoom 1 shows
    zoomScale_ = std::clamp(std::max((high.x - low.x + 1) / kWide, (high.z - low.z + 1) / kDeep), nearest, farthest);
    LookAt({(low.x + high.x) / 2, 0, (low.z + high.z) / 2});
}

void CreateMapCamera::OnUpdate() {
    const Vec2 before = std::exchange(pointer_, Input::Position());
    if (!CreateMap_UIInteracting::IsInteracting()) {
        zoomScale_ = std::clamp(zoomScale_ * (1 - Input::Wheel() * zoomSpeed), nearest, farthest);
        const Camera& camera = *GetComponent<Camera>();
        const auto from = camera.ScreenRay(before).AtHeight(0), to = camera.ScreenRay(pointer_).AtHeight(0);
        if (Input::IsDown(0, 2) && !Input::WentDown(0, 2) && from && to) targetPosition_ += *from - *to;
    }
    const float share = 1 - std::exp(-Time::UnscaledDelta() / smoothTime);
    Owner().SetPosition(glm::mix(Owner().Position(), Goal(), share));
}

}  // namespace talmo
