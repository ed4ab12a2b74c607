#pragma once
#include "engine/ui/scroll_view.h"

namespace talmo {

// Runs its action once in each drag that moves the content far enough.
class ScrollEventRegister : public Component, public DragListener {
    COMPONENT(ScrollEventRegister, Component);
    FIELD(Ref<ScrollView>, scrollRect);  // the own object's where none is named
    FIELD(float, draggingTriggerRange) = 100;
    FIELD(Signal<>, action);

    void OnDragBegin(const PointerEvent& event) override;
    void OnDrag(const PointerEvent&) override {}
    void OnDragEnd(const PointerEvent& event) override;

protected:
    void OnCreate() override;

private:
    void OnScroll(Vec2 position);
    Vec2 ContentPosition() const;

    bool isDragging_ = false;
    bool invokedFlag_ = false;
    Vec2 preScrollLocalPos_{0};
};

}  // namespace talmo
