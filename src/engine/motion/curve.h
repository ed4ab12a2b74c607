#pragma once
// How a motion runs its way: a named easing or a keyed curve. Templates write either as text:
//
//     showCurve: OutBack
//     popCurve: 0 0, 0.6 1.15, 1 1          # time and value of each key, smooth in between
//     hitCurve: 0 0 2, 0.3 1 0, 1 0         # a third number is the slope at the key
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/type.h"

namespace talmo {

// Flash is a quick ramp that stands at the target when it ends.
ENUM(Ease, Linear,
     InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic,
     InQuart, OutQuart, InOutQuart, InQuint, OutQuint, InOutQuint,
     InBack, OutBack, InOutBack, InElastic, OutElastic, InOutElastic, InFlash, OutFlash, InOutFlash)

float Eased(Ease ease, float t);  // t from 0 to 1

class Curve {
public:
    struct Key {
        float time = 0;
        float value = 0;
        float slope = 0;
        bool operator==(const Key&) const = default;
    };

    Curve(Ease ease = Ease::OutQuad) : ease_(ease) {}
    explicit Curve(std::vector<Key> keys) : ease_(Ease::Linear), keys_(std::move(keys)) {}

    // Before the first key and after the last one the curve holds their values.
    float At(float t) const;
    float LastTime() const { return keys_.empty() ? 1 : keys_.back().time; }

    static bool Parse(std::string_view text, Curve& into);
    std::string Text() const;
    bool operator==(const Curve&) const = default;

private:
    Ease ease_;
    std::vector<Key> keys_;  // empty: the easing holds
};

Type DescribeType(Curve*);

// What has nothing in between is keyed as well: "0 coin, 0.3 chest". Throws std::invalid_argument.
struct StepKey {
    float time;
    std::string_view value;
};
std::vector<StepKey> ReadSteps(std::string_view text);

}  // namespace talmo
