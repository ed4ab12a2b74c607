// The steps that need neither picture nor touch.
#include "engine/core/game_object.h"
#include "engine/core/json.h"
#include "engine/core/time.h"
#include "engine/script/play_script.h"
#include "engine/script/state.h"

namespace talmo {
namespace {

// Numbers are compared as numbers, all else as text. On a value that is no number, `<` and `>` are
// false.
bool Compare(const Value& value, const std::string& op, const std::string& with) {
    if (value.IsNumber() && op != "=" && op != "!=") {
        const double other = Value(with).AsFloat();
        return op == "<" ? value.AsFloat() < other : value.AsFloat() > other;
    }
    // The fallback of -1e300 keeps a word that is no number from equalling a real value such as 0.
    const bool same = value.IsNumber() ? value.AsFloat() == Value(with).AsFloat(-1e300) : value.AsText() == with;
    return op == "=" ? same : op == "!=" && !same;
}

const ScriptStep wait("wait #seconds", [](ScriptWords words) -> Task {
    // "wait 0" ends without waiting for a frame.
    const double end = Time::UnscaledNow() + words.Number(0);
    while (Time::UnscaledNow() < end) co_await NextFrame();
});

const ScriptStep untilState("until state.$name $op $value within #seconds", [](ScriptWords words) -> Task {
    // These references hold across frames because `words` is a by-value parameter, which lives in
    // the coroutine's own frame.
    const std::string &name = words.Text(0), &op = words.Text(1), &with = words.Text(2);
    if (!StateValue::IsKnown(name)) throw ScriptFailure("the state has no '" + name + "'");
    const double end = Time::UnscaledNow() + words.Number(3);
    // The state is looked at before the clock, so a condition that already holds passes even
    // "within 0".
    while (!Compare(StateValue::Read(name), op, with)) {
        if (Time::UnscaledNow() >= end) throw ScriptFailure("it is " + Json::Print(StateValue::Read(name)));
        co_await NextFrame();
    }
});

const ScriptStep untilShown("until $object shown within #seconds", [](ScriptWords words) -> Task {
    const double end = Time::UnscaledNow() + words.Number(1);
    while (!FindByPath(words.Text(0))) {
        // The second search includes hidden objects, to tell the two failures apart.
        if (Time::UnscaledNow() >= end)
            throw ScriptFailure(FindByPath(words.Text(0), true) ? "it is hidden" : "there is no such object");
        co_await NextFrame();
    }
});

// Each object of that name.
const ScriptStep untilHidden("until $object hidden within #seconds", [](ScriptWords words) -> Task {
    // The object has to exist at the start, so a misspelt name fails at once instead of passing as
    // hidden.
    if (!FindByPath(words.Text(0), true)) throw ScriptFailure("there is no such object");
    const double end = Time::UnscaledNow() + words.Number(1);
    while (FindByPath(words.Text(0))) {
        if (Time::UnscaledNow() >= end) throw ScriptFailure("it is shown");
        co_await NextFrame();
    }
});

}  // namespace
}  // namespace talmo
