#pragma once
// Arrows on the edited group: each moves it along one side of the board, what lies between them moves it freely.
#include "editor/scene/create_map_board.h"
#include "engine/ui/pointer.h"

namespace talmo {

class GroupHandles : public Component {
    COMPONENT(GroupHandles, Component);
    FIELD(Ref<GameObject>, content);

protected:
    void OnLateUpdate() override;
};

class GroupHandle : public Component, public DragListener {
    COMPONENT(GroupHandle, Component);
    FIELD(Vec2, along) = Vec2(1);  // 0 on the side that stays as it is

    void OnDragReady(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;

private:
    CreateMapData::Group group_;
    Vec3 from_{0}, grabbedAt_{0};
};

}  // namespace talmo
