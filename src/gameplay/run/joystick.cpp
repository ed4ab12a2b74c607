/*
 * Turns one finger, or the arrow keys, into a push at most 1 long. Pointer events set the finger,
 * the stick's middle and the push; Release clears finger and push, and Direction reads the result.
 */
#include "gameplay/run/joystick.h"

namespace talmo {

DESCRIBE(FloatingJoystick)

Vec2 FloatingJoystick::Arrows() {
    auto steers = [](Key key) { return Input::IsKeyDown(key) && !isKeyTaken(key); };
    auto axis = [&](Key low, Key high, Key low2, Key high2) {
        // Opposite keys cancel each other out.
        return float(steers(high) || steers(high2)) - float(steers(low) || steers(low2));
    };
    Vec2 arrows{axis(Key::Left, Key::Right, Key::A, Key::D), axis(Key::Down, Key::Up, Key::S, Key::W)};
    // Keeps diagonals from being faster: (1, 1) becomes about 0.71 each. Zero has no direction to
    // normalize.
    return arrows == Vec2(0) ? arrows : glm::normalize(arrows);
}

Vec2 FloatingJoystick::Direction() const {
    if (blocked_) return Vec2(0);
    // A held finger outranks the keys even while its push is zero.
    return finger_ ? push_ : Arrows();
}

void FloatingJoystick::Block() {
    blocked_ = true;
    Release();
}

void FloatingJoystick::Release() {
    finger_.reset();
    push_ = Vec2(0);
    if (ring) ring->Owner().SetActive(false);
}

void FloatingJoystick::OnUpdate() {
    if (blocked_) return;
    if (Arrows() != Vec2(0)) IsTouched = true;
    if (!finger_) Input::TakeUpFinger(Owner());
}

void FloatingJoystick::OnPointerDown(const PointerEvent& event) {
    if (blocked_ || finger_) return;
    IsTouched = true;
    finger_ = event.pointer;
    push_ = Vec2(0);
    middle_ = Rect::Of(Owner())->FromScreen(event.position);
    if (!ring) return;
    ring->Owner().SetActive(true);
    ring->SetPosition(middle_);
    if (knob) knob->SetPosition(Vec2(0));
}

void FloatingJoystick::OnDrag(const PointerEvent& event) {
    if (finger_ != event.pointer) return;
    Vec2 finger = Rect::Of(Owner())->FromScreen(event.position);
    push_ = (finger - middle_) / reach;
    if (float length = glm::length(push_); length > 1) {
        push_ /= length;
        // With a reach of 110, a finger 150 to the right pulls the middle 40 along.
        middle_ = finger - push_ * reach;
        if (ring) ring->SetPosition(middle_);
    }
    if (knob) knob->SetPosition(push_ * reach);
}

void FloatingJoystick::OnPointerUp(const PointerEvent& event) {
    if (finger_ == event.pointer) Release();
}

}  // namespace talmo
