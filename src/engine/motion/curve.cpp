/*
 * Turns a time into a value, by a named easing or by keys joined with cubic pieces, and converts
 * curves from and to text. Parse tries the text as an easing name first, then reads keys and lets
 * Smooth fill in the slopes that were not written. At relies on what Parse ensures: keys in order
 * of time, each with a slope. ReadSteps shares the number reading for keys whose values are words,
 * and DescribeType plugs Parse and Text into the type system.
 */
#include "engine/motion/curve.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdio>
#include <numbers>
#include <stdexcept>

#include "engine/core/value.h"

namespace talmo {
namespace {

// Each family by its way in; the ways out and through are mirrored from it.
float EaseIn(Ease family, float t) {
    constexpr float kOvershoot = 1.70158f;
    constexpr float kPi = std::numbers::pi_v<float>;
    switch (family) {
        case Ease::InSine: return 1 - std::cos(t * kPi / 2);
        case Ease::InQuad: return t * t;
        case Ease::InCubic: return t * t * t;
        case Ease::InQuart: return t * t * t * t;
        case Ease::InQuint: return t * t * t * t * t;
        // Starts backwards: at t = 0.5 it gives 0.25 * (1.35079 - 1.70158), about -0.088, and it
        // reaches 1 at t = 1.
        case Ease::InBack: return t * t * ((kOvershoot + 1) * t - kOvershoot);
        // At t = 0 this is about -0.0005 and not 0; Eased answers the ends itself, so that never
        // shows.
        case Ease::InElastic: return -std::exp2(10 * (t - 1)) * std::sin((t - 1.075f) * 2 * kPi / 0.3f);
        case Ease::InFlash: return (std::exp2(10 * t) - 1) / 1023;
        default: return t;
    }
}

std::string_view Trimmed(std::string_view text) {
    while (!text.empty() && text.front() == ' ') text.remove_prefix(1);
    while (!text.empty() && text.back() == ' ') text.remove_suffix(1);
    return text;
}

// Takes a number off the front of text. If there is none, or it is infinite or not a number, found
// is false and only blanks are gone from text, so the caller can go on with what stands there.
float ReadNumber(std::string_view& text, bool& found) {
    text = Trimmed(text);
    float number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    found = error == std::errc() && std::isfinite(number);
    if (found) text.remove_prefix(end - text.data());
    return number;
}

// Keys without a slope are passed smoothly, and a highest or lowest one is not overshot.
void Smooth(std::vector<Curve::Key>& keys, const std::vector<char>& hasSlope) {
    // Needs at least one key, or the subtraction wraps around.
    std::size_t last = keys.size() - 1;
    auto rise = [&](std::size_t i) {
        float span = keys[i + 1].time - keys[i].time;
        // Two keys at the same time make a jump, which counts as flat rather than dividing by
        // zero.
        return span > 0 ? (keys[i + 1].value - keys[i].value) / span : 0;
    };
    if (last == 0) return;
    for (std::size_t i = 1; i < last; ++i) {
        float before = rise(i - 1), after = rise(i);
        // The harmonic mean stays near the gentler side: rises of 2 and 6 give 3. Where the rise
        // changes sign or is 0 the slope is 0, which keeps a peak from being overshot and the
        // divisor from being 0.
        if (!hasSlope[i]) keys[i].slope = before * after <= 0 ? 0 : 2 * before * after / (before + after);
    }
    // The ends lean on their neighbour's slope, so they come after the loop. This choice leaves no
    // bend at the end itself; with just two keys it is the straight line between them.
    if (!hasSlope[0]) keys[0].slope = last == 1 ? rise(0) : 1.5f * rise(0) - 0.5f * keys[1].slope;
    if (!hasSlope[last])
        keys[last].slope = last == 1 ? rise(0) : 1.5f * rise(last - 1) - 0.5f * keys[last - 1].slope;
}

}  // namespace

float Eased(Ease ease, float t) {
    if (ease == Ease::Linear) return t;
    if (t <= 0) return 0;
    if (t >= 1) return 1;
    // Relies on the order in Ease: from InSine on, each family stands as In, Out, InOut. OutBack
    // has index 16, so 16 % 3 = 1 picks the way out and one step back gives InBack.
    int index = int(ease) - int(Ease::InSine);
    Ease family = Ease(int(ease) - index % 3);
    switch (index % 3) {
        case 0: return EaseIn(family, t);
        case 1: return 1 - EaseIn(family, 1 - t);
        // InOutQuad gives 0.5 * 0.5 / 2 = 0.125 at t = 0.25 and the mirrored 0.875 at t = 0.75.
        default: return t < 0.5f ? EaseIn(family, 2 * t) / 2 : 1 - EaseIn(family, 2 - 2 * t) / 2;
    }
}

float Curve::At(float t) const {
    if (keys_.empty()) return Eased(ease_, t);
    if (t <= keys_.front().time) return keys_.front().value;
    if (t >= keys_.back().time) return keys_.back().value;
    // The two returns above keep next off both ends. Of keys with the same time, a is the last
    // one, so span is above 0 and a jump goes on from its later key.
    auto next = std::upper_bound(keys_.begin(), keys_.end(), t,
                                 [](float at, const Key& key) { return at < key.time; });
    const Key &a = next[-1], &b = *next;
    float span = b.time - a.time, s = (t - a.time) / span, s2 = s * s, s3 = s2 * s;
    // Slopes are per unit of time while s runs from 0 to 1, hence the factor span. Between "0 0 2"
    // and "0.3 1 0" the value at 0.15 is 0.125 * 0.3 * 2 + 0.5 = 0.575.
    return (2 * s3 - 3 * s2 + 1) * a.value + (s3 - 2 * s2 + s) * span * a.slope +
           (3 * s2 - 2 * s3) * b.value + (s3 - s2) * span * b.slope;
}

bool Curve::Parse(std::string_view text, Curve& into) {
    if (auto ease = ParseEnum<Ease>(text)) {
        into = *ease;
        return true;
    }
    std::vector<Key> keys;
    std::vector<char> hasSlope;
    while (true) {
        bool hasTime = false, hasValue = false, slope = false;
        Key key;
        key.time = ReadNumber(text, hasTime);
        key.value = ReadNumber(text, hasValue);
        // Equal times are allowed and make a jump; going back in time is not. A comma at the end
        // fails here too, for want of a time. Until the whole text is read, into stays as it was.
        if (!hasTime || !hasValue || (!keys.empty() && key.time < keys.back().time)) return false;
        key.slope = ReadNumber(text, slope);
        keys.push_back(key);
        hasSlope.push_back(slope);
        text = Trimmed(text);
        if (text.empty()) break;
        if (text.front() != ',') return false;
        text.remove_prefix(1);
    }
    Smooth(keys, hasSlope);
    into = Curve(std::move(keys));
    return true;
}

// The values are views into text, which must outlive them. Empty text gives no steps, and a key
// with a time alone gets an empty value.
std::vector<StepKey> ReadSteps(std::string_view text) {
    std::vector<StepKey> steps;
    while (!text.empty()) {
        std::size_t end = std::min(text.find(','), text.size());
        std::string_view key = text.substr(0, end);
        bool hasTime = false;
        float time = ReadNumber(key, hasTime);
        if (!hasTime) throw std::invalid_argument("no time in \"" + std::string(key) + "\"");
        steps.push_back({time, Trimmed(key)});
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return steps;
}

std::string Curve::Text() const {
    if (keys_.empty()) return std::string(NameOf(ease_));
    std::string text;
    for (const Key& key : keys_) {
        char line[64];
        // Nine digits bring a float back exactly. The slopes that Smooth worked out are written as
        // well, so Parse takes them as given.
        std::snprintf(line, sizeof line, "%s%.9g %.9g %.9g", text.empty() ? "" : ", ", key.time, key.value,
                      key.slope);
        text += line;
    }
    return text;
}

Type DescribeType(Curve*) {
    Type type = detail::Basic<Curve>(Kind::Custom, "curve");
    type.write = [](const void* curve) { return Value(static_cast<const Curve*>(curve)->Text()); };
    type.read = [](void* curve, const Value& from) {
        return from.IsText() && Curve::Parse(from.Text(), *static_cast<Curve*>(curve));
    };
    return type;
}

}  // namespace talmo
