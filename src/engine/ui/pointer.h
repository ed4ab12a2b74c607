#pragma once
// Touches and the mouse, which counts as one. The window and play scripts feed the same door, so a scripted
// tap takes the way of a real one. Points are screen pixels from the bottom left.
#include <string_view>

#include "engine/core/game_object.h"

namespace talmo {

struct PointerEvent {
    int pointer = 0;  // finger; the mouse is 0
    Vec2 position{0};
    Vec2 moved{0};    // since the last event
    Vec2 pressedAt{0};
    int clicks = 0;   // 2 for a double click
    bool dragging = false;
    Ref<GameObject> target;   // the topmost graphic under it
    Ref<GameObject> pressed;  // what took the press
};

// A component takes part by also deriving from these. The topmost touched graphic's object is asked first, then
// its parents; the first object that has a listener gets the event, on all of its listeners.
class PressListener {
public:
    virtual ~PressListener() = default;
    virtual void OnPointerDown(const PointerEvent& event) { (void)event; }
    virtual void OnPointerUp(const PointerEvent& event) { (void)event; }  // wherever the finger is now
};
class ClickListener {
public:
    virtual ~ClickListener() = default;
    virtual void OnPointerClick(const PointerEvent& event) = 0;  // up over the object that was pressed, not dragged away
};
class DragListener {
public:
    virtual ~DragListener() = default;
    virtual void OnDragReady(const PointerEvent& event) { (void)event; }  // pressed; a drag may follow
    virtual void OnDragBegin(const PointerEvent& event) { (void)event; }
    virtual void OnDrag(const PointerEvent& event) = 0;
    virtual void OnDragEnd(const PointerEvent& event) { (void)event; }
};
class HoverListener {  // all parents of the touched object get it
public:
    virtual ~HoverListener() = default;
    virtual void OnPointerEnter(const PointerEvent& event) { (void)event; }
    virtual void OnPointerExit(const PointerEvent& event) { (void)event; }
};
class SelectListener {
public:
    virtual ~SelectListener() = default;
    virtual void OnSelect() {}
    virtual void OnDeselect() {}
};

ENUM(Key, None, Enter, Escape, Backspace, Delete, Tab, Space, Left, Right, Up, Down, Home, End, Shift, Control,
     Alt, F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12, A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R,
     S, T, U, V, W, X, Y, Z, Digit0, Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9, Minus,
     Plus, Backquote, Count)

class KeyListener {  // on the selected object
public:
    virtual ~KeyListener() = default;
    virtual void OnKey(Key key) = 0;
    virtual void OnTyped(std::string_view typed) = 0;
};

namespace Input {

// --- For the window and for play scripts, in the frame's Input phase; taken in after it, in this order.
// Buttons of the mouse: 0 left, 1 right, 2 middle. Listeners hear only the left one.
void FeedDown(int pointer, Vec2 position, int button = 0);
void FeedMove(int pointer, Vec2 position);
void FeedUp(int pointer, Vec2 position, int button = 0);
void FeedLost();  // all fingers are gone, and none has clicked
void FeedWheel(float steps);
void FeedKey(Key key, bool down);
void FeedText(std::string_view typed);

// --- State of this frame
bool IsDown(int pointer = 0, int button = 0);
bool WentDown(int pointer = 0, int button = 0);
bool WentUp(int pointer = 0, int button = 0);
Vec2 Position(int pointer = 0);
int TouchCount();
float Wheel();
bool IsKeyDown(Key key);
bool KeyWentDown(Key key);
bool KeyWentUp(Key key);

// Off: a second finger is ignored as long as the first one is down.
void SetMultiTouch(bool on);
// Whether the interface takes a touch there, so that what lies behind must not.
bool IsOverInterface(int pointer = 0);

// A finger that is down over this object, and whose press nobody else holds, becomes its own, as if it came down now:
// what had covered the object is gone.
void TakeUpFinger(GameObject& object);
void Select(GameObject* object);  // null: nothing
GameObject* Selected();
// Ends all touches; for tests and scene changes.
void Reset();

}  // namespace Input
}  // namespace talmo
