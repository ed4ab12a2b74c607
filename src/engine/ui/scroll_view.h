#pragma once
#include "engine/ui/pointer.h"
#include "engine/ui/rect.h"

namespace talmo {

// Moves its content by dragging. Past the ends the content follows the finger more slowly and springs back.
//
//     ScrollView: {content: Content}     # with a Mask on the same object
class ScrollView final : public Component, public DragListener {
    COMPONENT(ScrollView, Component);
    FIELD(Ref<Rect>, content);
    FIELD(Ref<Rect>, viewport);             // the own rectangle where none is named
    FIELD(bool, horizontal) = false;
    FIELD(bool, vertical) = true;
    FIELD(bool, inertia) = true;
    FIELD(float, slowDown) = 0.135f;        // share of the speed that is left after a second
    FIELD(bool, elastic) = true;            // may be dragged past the ends
    FIELD(Ref<Rect>, bar);                  // a handle inside its parent that shows what part is seen
    FIELD(Signal<Vec2>, onChange);          // the normalised position

    // (0, 0) shows the bottom left end, (1, 1) the top right one; beyond them past the ends.
    Vec2 NormalizedPosition();
    void SetNormalizedPosition(Vec2 position);
    float VerticalPosition() { return NormalizedPosition().y; }
    void SetVerticalPosition(float position) { SetNormalizedPosition({NormalizedPosition().x, position}); }
    Vec2 Velocity() const { return velocity_; }  // units a second
    void SetVelocity(Vec2 velocity) { velocity_ = velocity; }
    void Stop() { velocity_ = Vec2(0); }
    bool IsDragging() const { return dragging_; }
    Rect& Viewport();
    // Something came or went at the content's foot: what the player reads stays where it is, also under his finger.
    void MoveUnseen(Vec2 by);

    void OnDragReady(const PointerEvent& event) override;
    void OnDragBegin(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnDragEnd(const PointerEvent& event) override;

protected:
    void OnLateUpdate() override;
    void OnDisable() override;

private:
    struct Room {  // how far the content may move, by its position
        Vec2 low, high;
    };
    Room GetRoom();
    RectArea ContentArea();  // in the viewport's units
    void MoveContent(Vec2 by);
    void ShowBar();

    Vec2 velocity_{0};
    Vec2 dragStart_{0}, dragged_{0};
    Vec2 lastCorner_{0};
    Vec2 shownPosition_{-1e9f};
    bool dragging_ = false;
};

}  // namespace talmo
