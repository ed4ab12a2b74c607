// Hands the window's events to the game.
#include <SDL2/SDL.h>

#include "engine/core/frame_loop.h"
#include "engine/picture/gpu.h"
#include "engine/ui/text_field.h"

namespace talmo {
namespace {

// Several codes may lead to one key, as both shifts do. Keypad 0 stands here because SDL puts its
// code after keypad 9, outside the row that KeyOf counts from keypad 1.
constexpr std::pair<SDL_Keycode, Key> kKeys[] = {
    {SDLK_RETURN, Key::Enter}, {SDLK_KP_ENTER, Key::Enter}, {SDLK_ESCAPE, Key::Escape}, {SDLK_AC_BACK, Key::Escape},
    {SDLK_BACKSPACE, Key::Backspace}, {SDLK_DELETE, Key::Delete}, {SDLK_TAB, Key::Tab}, {SDLK_SPACE, Key::Space},
    {SDLK_LEFT, Key::Left}, {SDLK_RIGHT, Key::Right}, {SDLK_UP, Key::Up}, {SDLK_DOWN, Key::Down},
    {SDLK_HOME, Key::Home}, {SDLK_END, Key::End}, {SDLK_LSHIFT, Key::Shift}, {SDLK_RSHIFT, Key::Shift},
    {SDLK_LCTRL, Key::Control}, {SDLK_RCTRL, Key::Control}, {SDLK_LALT, Key::Alt}, {SDLK_RALT, Key::Alt},
    {SDLK_MINUS, Key::Minus}, {SDLK_KP_MINUS, Key::Minus}, {SDLK_PLUS, Key::Plus}, {SDLK_EQUALS, Key::Plus},
    {SDLK_KP_PLUS, Key::Plus}, {SDLK_KP_0, Key::Digit0}, {SDLK_BACKQUOTE, Key::Backquote}};

// Tries the rows of neighbouring codes, then the table, then the key's position on the board.
// Key::None makes Take drop the event.
Key KeyOf(const SDL_Keysym& pressed) {
    const SDL_Keycode code = pressed.sym;
    // Counts on Key having its members in the same order as SDL's codes, without gaps: SDLK_c lies
    // 2 after SDLK_a, so it becomes Key::A + 2.
    const auto inRow = [&](SDL_Keycode first, SDL_Keycode last, Key key) {
        return code >= first && code <= last ? Key(int(key) + code - first) : Key::None;
    };
    for (const Key key : {inRow(SDLK_a, SDLK_z, Key::A), inRow(SDLK_0, SDLK_9, Key::Digit0),
                          inRow(SDLK_KP_1, SDLK_KP_9, Key::Digit1), inRow(SDLK_F1, SDLK_F12, Key::F1)})
        if (key != Key::None) return key;
    for (const auto& [from, key] : kKeys)
        if (from == code) return key;
    // Keyboards without Latin letters copy and paste by the same keys.
    return code >= 0x80 && pressed.scancode >= SDL_SCANCODE_A && pressed.scancode <= SDL_SCANCODE_Z
               ? Key(int(Key::A) + pressed.scancode - SDL_SCANCODE_A) : Key::None;
}

// The left button is 0, and so is one that has no case here.
int ButtonOf(int button) { return button == SDL_BUTTON_RIGHT ? 1 : button == SDL_BUTTON_MIDDLE ? 2 : 0; }

// `share` of the window from its top left; the game counts in pixels of its picture, from the bottom left.
Vec2 PlaceOf(Vec2 share) {
    // With a window of 800 by 600 and the picture's corner at (0, 50), the share (0.25, 0.25)
    // becomes (200, 450) and then (200, 400).
    const RectArea picture = Gpu::PictureArea();
    return Vec2(share.x, 1 - share.y) * Gpu::WindowSize() - Vec2(picture.x, picture.y);
}
Vec2 Place(const SDL_Event& event, float x, float y) {
    // Stays 1 by 1 if the window is already gone, so that Place doesn't divide by zero.
    int width = 1, height = 1;
    // Button events are read through `motion` too: SDL keeps windowID at the same spot in both
    // structs.
    if (SDL_Window* window = SDL_GetWindowFromID(event.motion.windowID)) SDL_GetWindowSize(window, &width, &height);
    return PlaceOf({x / float(width), y / float(height)});
}
Vec2 FingerPlace(const SDL_TouchFingerEvent& finger) { return PlaceOf({finger.x, finger.y}); }

// The index is the finger's number, the value SDL's id for it. An empty slot is a free number.
std::array<std::optional<SDL_FingerID>, 10> down;

// Fingers are told apart by small numbers; the mouse is 0, and so is the first finger.
int NumberOf(SDL_FingerID finger, bool ends) {
    // A finger that is already down keeps its number, even when one with a lower number has been
    // lifted.
    int number = 0;
    while (number < int(down.size()) && down[number] != finger) ++number;
    // A new finger takes the lowest free number. The search stops at the last slot, so with all
    // ten taken that one is used again.
    if (number == int(down.size()))
        for (number = 0; number + 1 < int(down.size()) && down[number];) ++number;
    // The slot is freed at the end of a touch, yet the number is still returned, so FeedUp names
    // the same finger as FeedDown did.
    down[number] = ends ? std::nullopt : std::optional(finger);
    return number;
}

// Where another app has the screen, nobody tells that a finger was lifted.
void LoseFingers() {
    // Otherwise a finger whose lift was never told would hold its number, and the next first touch
    // would not be 0.
    down = {};
    Input::FeedLost();
}

void Take(const SDL_Event& event) {
    switch (event.type) {
        case SDL_QUIT: FrameLoop::Close(); break;
        case SDL_APP_DIDENTERBACKGROUND: FrameLoop::SetAppPaused(true); break;
        case SDL_APP_WILLENTERFOREGROUND: FrameLoop::SetAppPaused(false); break;
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) FrameLoop::SetAppFocus(true);
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) {
                LoseFingers();
                FrameLoop::SetAppFocus(false);
            }
            if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) FrameLoop::SetAppPaused(true);
            if (event.window.event == SDL_WINDOWEVENT_RESTORED) FrameLoop::SetAppPaused(false);
            break;
        case SDL_MOUSEBUTTONDOWN:
            // SDL also makes mouse events out of touches. They are left out here and below, since
            // the finger events already bring them.
            if (event.button.which != SDL_TOUCH_MOUSEID)
                Input::FeedDown(0, Place(event, event.button.x, event.button.y), ButtonOf(event.button.button));
            break;
        case SDL_MOUSEBUTTONUP:
            if (event.button.which != SDL_TOUCH_MOUSEID)
                Input::FeedUp(0, Place(event, event.button.x, event.button.y), ButtonOf(event.button.button));
            break;
        case SDL_MOUSEMOTION:
            if (event.motion.which != SDL_TOUCH_MOUSEID) Input::FeedMove(0, Place(event, event.motion.x, event.motion.y));
            break;
        case SDL_MOUSEWHEEL: Input::FeedWheel(event.wheel.preciseY); break;
        case SDL_FINGERDOWN: Input::FeedDown(NumberOf(event.tfinger.fingerId, false), FingerPlace(event.tfinger)); break;
        case SDL_FINGERMOTION: Input::FeedMove(NumberOf(event.tfinger.fingerId, false), FingerPlace(event.tfinger)); break;
        case SDL_FINGERUP: Input::FeedUp(NumberOf(event.tfinger.fingerId, true), FingerPlace(event.tfinger)); break;
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            // A held key repeats as SDL_KEYDOWN, and those repeats are passed on as well.
            if (const Key key = KeyOf(event.key.keysym); key != Key::None)
                Input::FeedKey(key, event.type == SDL_KEYDOWN);
            break;
        // Typed text comes apart from the keys, and SDL sends it just while text input is on,
        // which ShowKeyboard switches.
        case SDL_TEXTINPUT: Input::FeedText(event.text.text); break;
        default: break;
    }
}

// A phone has its keyboard on the screen while a field is written.
void ShowKeyboard() {
    const GameObject* selected = Input::Selected();
    const TextField* field = selected ? selected->GetComponent<TextField>() : nullptr;
    const bool writes = field && field->IsFocused();
    // Runs every frame, so SDL is called just when the state has to change.
    if (writes == bool(SDL_IsTextInputActive())) return;
    writes ? SDL_StartTextInput() : SDL_StopTextInput();
}

// Nobody reads the value: the variable is there so that its initialiser adds the step to the input
// phase before the frames run.
[[maybe_unused]] const bool hooked = [] {
    FrameLoop::Add(Phase::Input, [] {
        if (!Gpu::HasWindow()) return;
        for (SDL_Event event; SDL_PollEvent(&event);) Take(event);
        ShowKeyboard();
    });
    return true;
}();

}  // namespace
}  // namespace talmo
