/*
 * Watches a scroll view during a drag and raises the action once the content is far enough from
 * where the drag began. Scrolling outside a drag, such as coasting after release, is ignored.
 */
#include "foundation/view/scroll_event_register.h"

namespace talmo {

DESCRIBE(ScrollEventRegister)

void ScrollEventRegister::OnCreate() {
    if (!scrollRect) scrollRect = GetComponent<ScrollView>();
    if (!scrollRect) return Log::Error(GetType().name + " require a scroll rect!", &Owner());
    // The view may outlive this component, so the listener checks its reference first.
    scrollRect->onChange.Add([self = Ref<ScrollEventRegister>(this)](Vec2 position) {
        if (self) self->OnScroll(position);
    });
}

Vec2 ScrollEventRegister::ContentPosition() const { return Vec2(scrollRect->content->Owner().LocalPosition()); }

void ScrollEventRegister::OnDragBegin(const PointerEvent&) {
    if (!scrollRect || !scrollRect->content) return;
    isDragging_ = true;
    invokedFlag_ = false;
    preScrollLocalPos_ = ContentPosition();
}

void ScrollEventRegister::OnScroll(Vec2) {
    if (!isDragging_ || invokedFlag_ || !scrollRect->content) return;
    if (glm::distance(ContentPosition(), preScrollLocalPos_) < draggingTriggerRange) return;
    // Set before the action runs, so scrolling caused by the action can't raise it again.
    invokedFlag_ = true;
    action.RaiseGuarded();
}

void ScrollEventRegister::OnDragEnd(const PointerEvent&) { isDragging_ = invokedFlag_ = false; }

}  // namespace talmo
