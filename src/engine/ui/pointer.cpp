/*
 * Queues touches, mouse buttons, keys and typed text as closures, then replays them in the order
 * they were fed when the frame loop reaches its MainThread phase. A replayed touch updates the
 * Finger of its pointer, looks up the object under it and climbs the parents to the first one with
 * a fitting listener. The left press settles who may get the click and the drag; moves and the
 * release are then judged against that choice. Listeners run in the midst of this and may change
 * the shared state, so events are copied before they are told.
 */
#include "engine/ui/pointer.h"

#include <deque>

#include "engine/core/frame_loop.h"
#include "engine/core/time.h"
#include "engine/core/world.h"
#include "engine/picture/frame.h"
#include "engine/ui/canvas.h"

namespace talmo {
namespace {

constexpr double kDoubleClick = 0.3;  // seconds

// A finger that wobbles by less than about two millimetres still taps.
float DragDistance() { return std::min(Frame::Size().x, Frame::Size().y) * 0.014f; }

struct Finger {
    int pointer = 0;
    // Indexed by button, 0 to 2. `down` lasts until the release, while the other two hold only
    // until the next Process.
    std::array<bool, 3> down{}, wentDown{}, wentUp{};
    Vec2 position{0};
    PointerEvent event;
    Ref<GameObject> clicked, dragged;  // who would take a click, a drag
    std::vector<Ref<GameObject>> entered;
    Vec2 lastClickAt{0};
    // Lies far enough back that a first click at time 0 is no double click: 0 - (-1) is 1 second,
    // more than kDoubleClick.
    double lastClickTime = -1;
    int clicks = 0;
};

template <class Listener>
std::vector<std::pair<Ref<Component>, Listener*>> ListenersOn(const GameObject& object) {
    // The Ref shows later whether the component still lives, which the bare listener pointer
    // beside it cannot.
    std::vector<std::pair<Ref<Component>, Listener*>> listeners;
    for (Component* component : object.Components())
        if (auto* listener = dynamic_cast<Listener*>(component); listener && component->IsActiveAndEnabled())
            listeners.emplace_back(component, listener);
    return listeners;
}

template <class Listener>
GameObject* Nearest(GameObject* object) {
    while (object && ListenersOn<Listener>(*object).empty()) object = object->Parent();
    return object;
}

// A listener may destroy the others; an exception in one is logged and ends that one alone.
template <class Listener, class Call>
void Tell(GameObject* object, Call call) {
    if (!object) return;
    for (auto& [component, listener] : ListenersOn<Listener>(*object))
        if (component) Guarded(*component, [&] { call(*listener); });
}

class Pointers {
public:
    // Created on first use and never destroyed, so it outlasts other static objects at exit.
    static Pointers& Get() {
        static Pointers& pointers = *new Pointers;
        return pointers;
    }

    std::vector<std::function<void()>> fed;
    std::array<bool, int(Key::Count)> keys{}, keysWentDown{}, keysWentUp{};
    float wheel = 0;
    bool multiTouch = true;
    Ref<GameObject> selected;

    // Clears the one-frame flags before the replay, so what the events set stays readable until
    // the next call. A press and release fed in one frame leave wentDown and wentUp both true and
    // `down` false.
    void Process() {
        for (Finger& finger : fingers_) finger.wentDown = finger.wentUp = {};
        keysWentDown = keysWentUp = {};
        wheel = 0;
        // The queue is emptied before it runs: an event fed by a listener goes into the fresh
        // `fed` and waits for the next call instead of growing the vector under the loop.
        auto events = std::move(fed);
        fed.clear();
        for (auto& event : events) event();
    }

    // An unknown pointer gets a Finger at (0, 0) with no button down, even if the caller only asks
    // for its state. Fingers stay until Reset.
    Finger& Of(int pointer) {
        for (Finger& finger : fingers_)
            if (finger.pointer == pointer) return finger;
        fingers_.emplace_back().pointer = pointer;
        return fingers_.back();
    }

    int TouchCount() const {
        return int(std::count_if(fingers_.begin(), fingers_.end(), [](const Finger& f) { return f.down[0]; }));
    }

    void Down(int pointer, Vec2 position, int button) {
        Finger& finger = Of(pointer);
        // Without multi-touch a new finger is turned away while another is down. One that is
        // already down passes, so a held mouse can press its other buttons.
        if (!finger.down[0] && !multiTouch && TouchCount() > 0) return;
        // Comes before `down` is set, so for a new left press it only refreshes target and hover
        // and cannot begin a drag.
        Move(pointer, position);
        finger.down[button] = finger.wentDown[button] = true;
        if (button != 0) return;
        PointerEvent& event = finger.event;
        event.pressedAt = position;
        event.dragging = false;
        GameObject* target = event.target;
        // A press on something without a SelectListener gives null here and so takes the selection
        // away.
        Select(Nearest<SelectListener>(target));
        // Three separate searches, which may end at different objects: for a button in a scrolling
        // list, the button can take press and click while the list takes the drag.
        event.pressed = Nearest<PressListener>(target);
        finger.clicked = Nearest<ClickListener>(target);
        finger.dragged = Nearest<DragListener>(target);
        const PointerEvent told = event;
        const Ref<GameObject> dragged = finger.dragged;
        Tell<PressListener>(told.pressed, [&](PressListener& l) { l.OnPointerDown(told); });
        Tell<DragListener>(dragged, [&](DragListener& l) { l.OnDragReady(told); });
    }

    // Replays the press for the first finger that fits. A press still held by another active
    // object is left alone; one whose holder is gone, inactive or the object itself may be taken.
    void TakeUp(GameObject& object) {
        for (Finger& finger : fingers_) {
            const GameObject* holder = finger.event.pressed;
            const bool isHeld = holder && holder != &object && holder->IsActive();
            if (finger.down[0] && !isHeld && Nearest<PressListener>(Ui::ObjectAt(finger.position)) == &object) {
                // Makes Down treat the finger as newly come; otherwise the Move inside it could
                // carry on the old drag.
                finger.down[0] = false;
                const Vec2 now = finger.position;
                // With no holder the press is repeated where it first happened, so the way since
                // then can begin a drag at once: pressed at x 100 and now at 150, the following
                // Move reports 50. With a holder it starts from the present place.
                Down(finger.pointer, holder ? now : finger.event.pressedAt, 0);  // what it pushed meanwhile counts
                return Move(finger.pointer, now);
            }
        }
    }

    void Move(int pointer, Vec2 position) {
        Finger& finger = Of(pointer);
        if (!finger.down[0] && !multiTouch && TouchCount() > 0) return;
        PointerEvent& event = finger.event;
        event.pointer = pointer;
        // Must be computed before the next line overwrites finger.position.
        event.moved = position - finger.position;
        event.position = finger.position = position;
        event.target = Ui::ObjectAt(position);
        // Stands before the check for a held button, because hovering needs none.
        Enter(finger, event.target);
        if (!finger.down[0]) return;
        // On a frame of 1080 by 1920 the limit is 1080 * 0.014, about 15 pixels. Once `dragging`
        // is set the distance no longer matters, so a finger that returns to its start still
        // drags.
        const bool begins = !event.dragging && glm::length(position - event.pressedAt) > DragDistance();
        if (begins) {
            event.dragging = true;
            // Who drags takes the touch from a button in it.
            if (finger.dragged && event.pressed && finger.dragged != event.pressed) {
                Release(finger);
                finger.clicked = nullptr;
            }
        }
        if (!event.dragging || !finger.dragged) return;
        const PointerEvent told = event;
        const Ref<GameObject> dragged = finger.dragged;
        // The move that crosses the limit brings OnDragBegin and then OnDrag as well.
        if (begins) Tell<DragListener>(dragged, [&](DragListener& l) { l.OnDragBegin(told); });
        Tell<DragListener>(dragged, [&](DragListener& l) { l.OnDrag(told); });
    }

    void Up(int pointer, Vec2 position, int button) {
        // Drops the release of a press that was never accepted, such as a second finger's while
        // multi-touch is off.
        if (!Of(pointer).down[button]) return;
        Move(pointer, position);  // something may have come over the pressed object
        Finger& finger = Of(pointer);
        finger.down[button] = false;
        finger.wentUp[button] = true;
        if (button != 0) return;
        // Null when the limit was never crossed, so OnDragReady may go without an OnDragEnd.
        const Ref<GameObject> dragged = finger.event.dragging ? finger.dragged : Ref<GameObject>();
        // A drag by another object cancels the click. An object that takes both still gets its
        // click after dragging, provided the finger ends over it.
        const Ref<GameObject> clicked = dragged && dragged != finger.clicked ? Ref<GameObject>() : finger.clicked;
        // Precedes the copy, so that `told` carries the new count. The copy in turn precedes
        // Release, which clears `pressed`.
        CountClicks(finger);
        PointerEvent told = finger.event;
        Release(finger);
        finger.dragged = finger.clicked = nullptr;
        finger.event.dragging = false;
        // Compares the click listeners found at press and release, not the graphics: pressing a
        // button's label and letting go on its background still clicks.
        if (clicked && Nearest<ClickListener>(told.target) == clicked.Get())
            Tell<ClickListener>(clicked, [&](ClickListener& l) { l.OnPointerClick(told); });
        if (dragged) Tell<DragListener>(dragged, [&](DragListener& l) { l.OnDragEnd(told); });
        if (pointer != 0) Enter(Of(pointer), nullptr);  // a lifted finger is nowhere; the mouse stays
    }

    // Clearing `clicked` first makes Up end presses and drags without a click.
    void Lose() {
        for (Finger& finger : fingers_) {
            finger.clicked = nullptr;
            Up(finger.pointer, finger.position, 0);
        }
    }

    // The flags mark changes only, so a repeated down leaves keysWentDown alone but still reaches
    // OnKey.
    void SetKey(Key key, bool down) {
        bool& held = keys[int(key)];
        if (down && !held) keysWentDown[int(key)] = true;
        if (!down && held) keysWentUp[int(key)] = true;
        held = down;
        if (down) Tell<KeyListener>(selected, [&](KeyListener& l) { l.OnKey(key); });  // also when it repeats
    }

    void Select(GameObject* object) {
        if (selected.Get() == object) return;
        const Ref<GameObject> before = selected;
        // Set before anyone is told, so that a listener asking for the selection in OnDeselect
        // already finds the new one.
        selected = object;
        Tell<SelectListener>(before, [](SelectListener& l) { l.OnDeselect(); });
        Tell<SelectListener>(selected, [](SelectListener& l) { l.OnSelect(); });
    }

    // Nobody is told: held presses get no OnPointerUp, drags no OnDragEnd, the selection no
    // OnDeselect.
    void Reset() {
        fingers_.clear();
        fed.clear();
        keys = keysWentDown = keysWentUp = {};
        wheel = 0;
        multiTouch = true;
        selected = nullptr;
    }

private:
    void Release(Finger& finger) {
        const PointerEvent told = finger.event;
        // Forgotten before the call, so that one press brings one OnPointerUp; the copy still
        // names the object.
        finger.event.pressed = nullptr;
        Tell<PressListener>(told.pressed, [&](PressListener& l) { l.OnPointerUp(told); });
    }

    static void CountClicks(Finger& finger) {
        // Unscaled time keeps this independent of game speed. Releases at 1.0, 1.2 and 1.4 seconds
        // in one spot count 1, 2, 3; another at 1.8 starts again with 1.
        const bool again = Time::UnscaledNow() - finger.lastClickTime < kDoubleClick &&
                           glm::length(finger.position - finger.lastClickAt) < DragDistance() * 2;
        finger.clicks = again ? finger.clicks + 1 : 1;
        finger.lastClickTime = Time::UnscaledNow();
        finger.lastClickAt = finger.position;
        finger.event.clicks = finger.clicks;
    }

    // Compares the old and new chains of parents and tells only the difference, exits first. Going
    // from a label in a button to the panel around both, label and button hear an exit and the
    // panel nothing. A null target leaves everything.
    void Enter(Finger& finger, GameObject* target) {
        std::vector<Ref<GameObject>> now;
        for (GameObject* object = target; object; object = object->Parent()) now.push_back(object);
        const auto before = std::exchange(finger.entered, now);
        const PointerEvent told = finger.event;
        for (const auto& object : before)
            if (object && std::find(now.begin(), now.end(), object) == now.end())
                Tell<HoverListener>(object, [&](HoverListener& l) { l.OnPointerExit(told); });
        for (const auto& object : now)
            if (object && std::find(before.begin(), before.end(), object) == before.end())
                Tell<HoverListener>(object, [&](HoverListener& l) { l.OnPointerEnter(told); });
    }

    std::deque<Finger> fingers_;  // stay where they are when others come
};

Pointers& All() { return Pointers::Get(); }

// Runs during static initialization, so FrameLoop::Add must already work then.
[[maybe_unused]] const bool hooked = [] {
    FrameLoop::Add(Phase::MainThread, [] { All().Process(); });
    return true;
}();

}  // namespace

namespace Input {

void FeedDown(int pointer, Vec2 position, int button) {
    All().fed.push_back([=] { All().Down(pointer, position, button); });
}
void FeedMove(int pointer, Vec2 position) {
    All().fed.push_back([=] { All().Move(pointer, position); });
}
void FeedUp(int pointer, Vec2 position, int button) {
    All().fed.push_back([=] { All().Up(pointer, position, button); });
}
void FeedLost() {
    All().fed.push_back([] { All().Lose(); });
}
void FeedWheel(float steps) {
    All().fed.push_back([=] { All().wheel += steps; });
}
void FeedKey(Key key, bool down) {
    All().fed.push_back([=] { All().SetKey(key, down); });
}
// Copies the text, since the view may end before the replay. The selection is read only then, so a
// tap fed earlier in the frame can choose who receives it.
void FeedText(std::string_view typed) {
    All().fed.push_back([text = std::string(typed)] {
        Tell<KeyListener>(All().selected, [&](KeyListener& l) { l.OnTyped(text); });
    });
}

bool IsDown(int pointer, int button) { return All().Of(pointer).down[button]; }
bool WentDown(int pointer, int button) { return All().Of(pointer).wentDown[button]; }
bool WentUp(int pointer, int button) { return All().Of(pointer).wentUp[button]; }
Vec2 Position(int pointer) { return All().Of(pointer).position; }
int TouchCount() { return All().TouchCount(); }
float Wheel() { return All().wheel; }
bool IsKeyDown(Key key) { return All().keys[int(key)]; }
bool KeyWentDown(Key key) { return All().keysWentDown[int(key)]; }
bool KeyWentUp(Key key) { return All().keysWentUp[int(key)]; }
// Takes effect at once, also for presses that are queued but not yet replayed.
void SetMultiTouch(bool on) { All().multiTouch = on; }
bool IsOverInterface(int pointer) { return Ui::ObjectAt(All().Of(pointer).position) != nullptr; }
void TakeUpFinger(GameObject& object) { All().TakeUp(object); }
void Select(GameObject* object) { All().Select(object); }
GameObject* Selected() { return All().selected; }
void Reset() { All().Reset(); }

}  // namespace Input
}  // namespace talmo
