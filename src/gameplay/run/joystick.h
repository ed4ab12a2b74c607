#pragma once
// The on-screen stick: it appears where the finger comes down and steers as far as the finger moves away. A finger
// that goes farther draws it along, so that turning back is felt at once.
// Arrow keys do the same on a desktop.
#include "engine/core/hook.h"
#include "engine/ui/pointer.h"
#include "engine/ui/rect.h"

namespace talmo {

class FloatingJoystick : public Component, public PressListener, public DragListener {
    COMPONENT(FloatingJoystick, Component);
    FIELD(Ref<Rect>, ring);       // hidden while nobody touches
    FIELD(Ref<Rect>, knob);
    FIELD(float, reach) = 110;    // canvas units for full speed

    Vec2 Direction() const;       // x right, y up; 1 long at most
    void Block();                 // as if the finger were lifted; touches are ignored until it is unblocked
    void Unblock() { blocked_ = false; }
    bool IsBlocked() const { return blocked_; }
    bool IsHeld() const { return finger_.has_value(); }
    bool IsTouched = false;       // set by a touch, cleared by whoever waits for one
    static inline Hook<bool(Key key)> isKeyTaken{"FloatingJoystick::isKeyTaken"};  // by a tool: it doesn't steer then

    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;

protected:
    void OnEnable() override { Release(); }
    void OnUpdate() override;
    void OnDisable() override { Release(); }

private:
    void Release();
    static Vec2 Arrows();

    Vec2 push_{0}, middle_{0};
    std::optional<int> finger_;  // the one that steers; others are ignored meanwhile
    bool blocked_ = false;
};

}  // namespace talmo
