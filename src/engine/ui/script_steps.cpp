// Play scripts touch the screen through the same door as a finger.
#include <cstdio>

#include "engine/core/json.h"
#include "engine/core/time.h"
#include "engine/script/play_script.h"
#include "engine/script/state.h"
#include "engine/ui/canvas.h"
#include "engine/ui/finger.h"
#include "engine/ui/pointer.h"
#include "engine/ui/rich_text.h"
#include "engine/ui/text_field.h"

namespace talmo {
namespace {

// Never gives null: a failed lookup ends the step with an exception. The second lookup only picks
// the message, telling a hidden object from a missing one.
GameObject& Shown(const std::string& name) {
    GameObject* object = FindByPath(name);
    if (!object) throw ScriptFailure(FindByPath(name, true) ? "it is hidden" : "there is no such object");
    return *object;
}

// The reference points into the component itself, so use it before the next co_await, as the steps
// below do.
const std::string& TextOf(const std::string& name) {
    const Text* text = Shown(name).GetComponentInChildren<Text>();
    if (!text) throw ScriptFailure("it shows no text");
    return text->text;
}

// Canvas units from the top left of the picture.
Vec2 ToScreen(float x, float y) {
    // Lengths count on a picture of 1080 by 1920 and the smaller ratio wins, while y turns over.
    // On a screen of 540 by 1200 the scale is min(0.5, 0.625) = 0.5, so (100, 200) becomes (50,
    // 1100).
    const Vec2 screen = Frame::Size();
    const float scale = std::min(screen.x / 1080, screen.y / 1920);
    return {x * scale, screen.y - y * scale};
}

Task Glide(Vec2 from, Vec2 to, double seconds) {
    const double start = Time::UnscaledNow();
    Input::FeedDown(0, from);
    // With 0 seconds the loop is skipped, so nothing is divided by zero and the finger goes
    // straight to the end.
    for (double passed = 0; passed < seconds; passed = Time::UnscaledNow() - start) {
        co_await NextFrame();
        Input::FeedMove(0, glm::mix(from, to, std::min(1.0, passed / seconds)));
    }
    // Moves in the loop stop short of `to`, as their share stays below 1. This one arrives, and
    // has a frame to itself before the finger lifts.
    Input::FeedMove(0, to);
    co_await NextFrame();
    Input::FeedUp(0, to);
    co_await NextFrame();
}

// Whether one press would mean both: words on a screen that takes a tap anywhere.
bool ArePressedTogether(const GameObject& a, const GameObject& b) {
    // Both listeners are compared as components, by identity. Without a listener above `a` the
    // answer is no, even if `b` has none either.
    const auto* taker = dynamic_cast<const Component*>(a.GetComponentInParent<ClickListener>());
    return taker && taker == dynamic_cast<const Component*>(b.GetComponentInParent<ClickListener>());
}

}  // namespace

// Tries only the middle of the rectangle. What a touch hits there may lie inside the object,
// around it, or share its click listener. `why` is written only on failure.
std::optional<Vec2> Finger::PointOn(GameObject& object, std::string& why) {
    Rect* rect = Rect::Of(object);
    const std::optional<Vec2> center = rect ? std::optional(rect->ToScreen(rect->Area().Center())) : std::nullopt;
    const GameObject* hit = center ? Ui::ObjectAt(*center) : nullptr;
    // The order matters: without a Rect there is no hit either, and the second message would hide
    // the real reason.
    if (!rect) why = "it is no part of the interface";
    else if (!hit) why = "no touch reaches it";
    else if (!hit->IsChildOf(object) && !object.IsChildOf(*hit) && !ArePressedTogether(*hit, object)) why = hit->Path() + " lies over it";
    else return center;
    return std::nullopt;
}

Task Finger::Press(Vec2 point) {
    // The finger stays down for two frames, and the lift gets one more before the awaiting step
    // goes on.
    Input::FeedDown(0, point);
    co_await NextFrame();
    co_await NextFrame();
    Input::FeedUp(0, point);
    co_await NextFrame();
}

namespace {

// Compares what is left after parsing, and the whole of it: "Play" doesn't find "Play again".
std::vector<GameObject*> ThatShow(std::string_view words) {
    std::vector<GameObject*> found;
    for (Component* component : FindAll(Text::StaticType(), false)) {
        const Text& text = *static_cast<Text*>(component);
        if (LettersToUtf8(RichText::Parse(text.text, text.tags).letters) == words) found.push_back(&text.Owner());
    }
    return found;
}

// An object by its name, or else by the words that it shows.
std::optional<Vec2> PressPoint(const std::string& name, std::string& why) {
    // An object found by its path settles it, even if no touch reaches it; the words are then not
    // searched.
    if (GameObject* object = FindByPath(name)) return Finger::PointOn(*object, why);
    // Stands only if no text matches. Otherwise PointOn overwrites it, and the reason of the last
    // candidate remains.
    why = FindByPath(name, true) ? "it is hidden" : "there is no such object, and none that shows these words";
    for (GameObject* object : ThatShow(name))
        if (const auto point = Finger::PointOn(*object, why)) return point;
    return std::nullopt;
}

// Like a player it waits a moment for what is still on its way.
const ScriptStep tap("tap $object", [](ScriptWords words) -> Task {
    const double end = Time::UnscaledNow() + 1;
    std::string why;
    std::optional<Vec2> point;
    do {
        // Each round looks anew after a frame, so there is at least one try, and a failure reports
        // the reason of the last one.
        co_await NextFrame();
        point = PressPoint(words.Text(0), why);
    } while (!point && Time::UnscaledNow() < end);
    if (!point) throw ScriptFailure(why);
    co_await Finger::Press(*point);
});

// --- Keys, by the names of Key

Key KeyNamed(const std::string& name) {
    Key key{};
    // A true result from Json::Read means that the name could not be read.
    if (Json::Read(Value(name), key)) throw ScriptFailure("there is no key '" + name + "'");
    return key;
}

const ScriptStep press("press $key", [](ScriptWords words) -> Task {
    Input::FeedKey(KeyNamed(words.Text(0)), true);
    co_await NextFrame();
    Input::FeedKey(KeyNamed(words.Text(0)), false);
    co_await NextFrame();
});
// The key stays down after this step, until a `release` or `press` of the same key lets it go.
const ScriptStep hold("hold $key", [](ScriptWords words) -> Task {
    Input::FeedKey(KeyNamed(words.Text(0)), true);
    co_await NextFrame();
});
const ScriptStep release("release $key", [](ScriptWords words) -> Task {
    Input::FeedKey(KeyNamed(words.Text(0)), false);
    co_await NextFrame();
});

// Into the field that was tapped, in place of what stands there.
const ScriptStep write("write $text", [](ScriptWords words) -> Task {
    const GameObject* selected = Input::Selected();
    TextField* field = selected ? selected->GetComponent<TextField>() : nullptr;
    if (!field || !field->IsFocused()) throw ScriptFailure("no field takes it");
    field->SelectAll();
    // With everything selected a single Backspace clears the field, also when the new text is
    // empty.
    Input::FeedKey(Key::Backspace, true);
    Input::FeedKey(Key::Backspace, false);
    Input::FeedText(words.Text(0));
    co_await NextFrame();
    // Enter follows a frame after the words, so that they are fed first.
    Input::FeedKey(Key::Enter, true);
    Input::FeedKey(Key::Enter, false);
    co_await NextFrame();
});

// For example, "drag 540 1500 540 500 0.5" moves the finger up by 1000 units in half a second.
const ScriptStep drag("drag #fromX #fromY #toX #toY #seconds", [](ScriptWords words) -> Task {
    co_await Glide(ToScreen(words.Number(0), words.Number(1)), ToScreen(words.Number(2), words.Number(3)),
                   words.Number(4));
});

const ScriptStep wheel("wheel #steps", [](ScriptWords words) -> Task {
    Input::FeedWheel(words.Number(0));
    co_await NextFrame();
});

const ScriptStep text("text $object = $text", [](ScriptWords words) -> Task {
    // Compares the stored text, tags included, unlike `tap`, and at once, without waiting.
    if (const std::string& shown = TextOf(words.Text(0)); shown != words.Text(1))
        throw ScriptFailure("it shows '" + shown + "'");
    co_return;
});

// The whole state, one of its values, or what an object shows.
const ScriptStep print("print $name", [](ScriptWords words) -> Task {
    const std::string& name = words.Text(0);
    // "state" goes before a state value of that name, and a state value before an object.
    if (name == "state") std::puts(Json::Print(StateValue::All()).c_str());
    else if (StateValue::IsKnown(name)) std::puts(Json::Print(StateValue::Read(name)).c_str());
    else std::puts(TextOf(name).c_str());
    // Into a pipe or a file stdout is buffered, and the line would otherwise show up late.
    std::fflush(stdout);
    co_return;
});

}  // namespace
}  // namespace talmo
