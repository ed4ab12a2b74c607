/*
 * Shakes an object without disturbing those who move it. The running motion only writes an offset
 * into a Shaken, which it shares with the list in All(). LateUpdate adds that offset to the local
 * position, and the Input step of the next frame takes it back.
 */
#include <cmath>

#include "engine/core/frame_loop.h"
#include "engine/core/time.h"
#include "engine/motion/tween_node.h"

namespace talmo {
namespace {

// An object stands shaken only from the end of a frame's updates to the start of the next frame.
struct Shaken {
    Ref<GameObject> object;
    Vec3 offset{0};
    Vec3 rest{0}, shown{0};
    bool isShown = false;

    void Show() {
        if (!object || offset == Vec3(0)) return;
        rest = object->LocalPosition();
        shown = rest + offset;
        object->SetLocalPosition(shown);
        isShown = true;
    }
    void TakeBack() {
        // The layout of a canvas rounds places a little; who moved it farther wants it there.
        constexpr float kRounding = 0.002f;
        if (isShown && object && glm::distance(object->LocalPosition(), shown) < kRounding)
            object->SetLocalPosition(rest);
        isShown = false;
    }
};

std::vector<std::shared_ptr<Shaken>>& All() {
    static std::vector<std::shared_ptr<Shaken>> all;
    return all;
}

const bool kSteps = [] {
    FrameLoop::Add(Phase::Input, [] {
        // Last to first: two shakes of one object stack, say rest 0, shown 1, then rest 1, shown
        // 3, and only undoing the second first leads back to 0.
        for (std::size_t i = All().size(); i-- > 0;) All()[i]->TakeBack();
        std::erase_if(All(), [](const auto& shaken) { return shaken.use_count() == 1; });  // its motion is gone
    });
    FrameLoop::Add(Phase::LateUpdate, [] {
        for (auto& shaken : All())
            if (shaken.use_count() > 1) shaken->Show();
    });
    return true;
}();

// A vibration of 10 gives 11 points: zero, nine swings, fading from 0.9 to 0.1 of the strength,
// and zero. One of 1 or less gives two zeros, so there are always two points to mix.
std::vector<Vec3> Swings(const ShakeStyle& style) {
    std::vector<Vec3> swings{Vec3(0)};
    float angle = Random::Range(0.0f, 360.0f);
    for (int i = 1; i < style.vibration; ++i) {
        angle += 180 + Random::Range(-style.randomness, style.randomness);
        float strength = style.fadeOut ? 1 - float(i) / style.vibration : 1;
        Vec3 direction(std::cos(glm::radians(angle)), std::sin(glm::radians(angle)),
                       Random::Range(-1.0f, 1.0f));
        swings.push_back(direction * style.strength * strength);
    }
    swings.push_back(Vec3(0));
    return swings;
}

}  // namespace

Tween Tween::Shake(TweenTarget target, float duration, ShakeStyle style) {
    auto shaken = std::make_shared<Shaken>(Shaken{.object = target.Object()});
    All().push_back(shaken);
    auto show = [shaken, swings = Swings(style)](float share) {
        float at = Clamp01(share) * (swings.size() - 1);
        // At share 1 `at` is the last index; the cap keeps index + 1 inside the list and lets t
        // reach 1.
        std::size_t index = std::min(std::size_t(at), swings.size() - 2);
        float t = at - index;
        shaken->offset = glm::mix(swings[index], swings[index + 1], t * t * (3 - 2 * t));
    };
    return Tween(std::make_shared<ShareNode>(nullptr, show, duration))
        .SetTarget(target)
        .SetEase(Ease::Linear);
}

}  // namespace talmo
