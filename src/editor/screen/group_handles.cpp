/*
 * Keeps the drag arrows over the edited group and turns a drag into moves of it. OnLateUpdate
 * places them on the screen. OnDragReady stores the group, its centre and the grabbed ground
 * point, from which OnDrag works out each new centre.
 */
#include "editor/screen/group_handles.h"

#include "engine/ui/rect.h"
#include "foundation/common/core_extensions.h"

namespace talmo {

DESCRIBE(GroupHandles)
DESCRIBE(GroupHandle)

void GroupHandles::OnLateUpdate() {
    const auto& group = CreateMapSelection::Instance().EditingGroup();
    content->SetActive(group && group->IsGroupEnable && !CreateMapSelection::Instance().IsMoving());
    if (!content->IsActive()) return;
    Rect& place = *Rect::Of(*content);
    place.SetPosition(place.ParentRect()->FromScreen(Vec2(CreateMapBoard::Instance().cam->WorldToScreen(group->itemGroupData->positionCenter))));
}

void GroupHandle::OnDragReady(const PointerEvent& event) {
    const auto ground = CreateMapBoard::Instance().GroundAt(event.position);
    group_ = ground ? CreateMapSelection::Instance().EditingGroup() : nullptr;
    if (!group_) return;
    from_ = group_->itemGroupData->positionCenter;
    grabbedAt_ = *ground;
}

void GroupHandle::OnDrag(const PointerEvent& event) {
    const auto ground = CreateMapBoard::Instance().GroundAt(event.position);
    if (!ground || !group_ || CreateMapSelection::Instance().EditingGroup() != group_) return;
    // Measured from the start of the drag, so rounding does not add up. With along (1, 0), a pull
    // of (2, 0, 3) moves the group by (2, 0, 0).
    const Vec3 to = from_ + (*ground - grabbedAt_) * Vec3(along.x, 0, along.y);
    if (CreateMapSelection::Instance().MoveTo(CoreExtensions::RoundFloat(to, 3))) return;
    // If MoveTo returns false, the group goes back to where the drag began.
    CreateMapSelection::Instance().MoveTo(from_);
    group_ = nullptr;  // this drag is over
}

}  // namespace talmo
