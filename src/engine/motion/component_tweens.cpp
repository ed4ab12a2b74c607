/*
 * Builds tweens for the values of components and materials: a fade, a rectangle, a scroll
 * position, a named number. Apart from Number, which gets its material handed in, each factory
 * looks up the component on the target's object and passes To either a member pointer or a getter
 * and setter, with the goal and the duration. The lookup happens once, when the tween is made, and
 * the lambdas keep hold of what it found.
 */
#include "engine/core/game_object.h"
#include "engine/motion/tween.h"
#include "engine/picture/material.h"
#include "engine/ui/graphic.h"
#include "engine/ui/group.h"
#include "engine/ui/scroll_view.h"

namespace talmo {
namespace {

template <class T> Ref<T> On(const TweenTarget& target) {
    return target.Object() ? target.Object()->GetComponent<T>() : nullptr;
}

// Packs min into x and y and max into z and w, so that one tween moves both corners in step. The
// setter in Anchor unpacks them in the same order.
Vec4 AsFour(const Anchors& anchors) { return {anchors.min, anchors.max}; }

}  // namespace

Tween Tween::Fade(TweenTarget object, float alpha, float duration) {
    // A Group goes before a Graphic: if the object has both, only the group's alpha moves.
    if (auto group = On<Group>(object)) return To(group, &Group::alpha, alpha, duration);
    auto graphic = On<Graphic>(object);
    return To(TweenTarget(graphic), [=] { return graphic->color.a; }, [=](float a) { graphic->color.a = a; }, alpha,
              duration);
}

Tween Tween::MoveRect(TweenTarget object, Vec2 to, float duration) {
    return To(On<Rect>(object), &Rect::position, to, duration);
}

Tween Tween::MoveRect(TweenTarget object, Axis axis, float to, float duration) {
    return To(On<Rect>(object).Get(), &Rect::position, axis, to, duration);
}

Tween Tween::Resize(TweenTarget object, Vec2 to, float duration) {
    return To(On<Rect>(object), &Rect::size, to, duration);
}

Tween Tween::Anchor(TweenTarget object, const Anchors& to, float duration) {
    auto rect = On<Rect>(object);
    auto set = [=](Vec4 value) { rect->anchor = {Vec2(value), Vec2(value.z, value.w)}; };
    return To(TweenTarget(rect), [=] { return AsFour(rect->anchor); }, set, AsFour(to), duration);
}

Tween Tween::Pivot(TweenTarget object, Vec2 to, float duration) {
    auto rect = On<Rect>(object);
    return To(TweenTarget(rect), [=] { return rect->Pivot(); }, [=](Vec2 pivot) { rect->pivot = pivot; }, to, duration);
}

Tween Tween::Scroll(TweenTarget object, Vec2 to, float duration) {
    auto view = On<ScrollView>(object);
    return To(TweenTarget(view), [=] { return view->NormalizedPosition(); },
              [=](Vec2 at) { view->SetNormalizedPosition(at); }, to, duration);
}

Tween Tween::Scroll(TweenTarget object, Axis axis, float to, float duration) {
    auto view = On<ScrollView>(object);
    auto set = [=](float value) {
        // Read afresh at each step, so that the other axis keeps what something else has given it
        // meanwhile.
        Vec2 at = view->NormalizedPosition();
        at[int(axis)] = value;
        view->SetNormalizedPosition(at);
    };
    return To(TweenTarget(view), [=] { return view->NormalizedPosition()[int(axis)]; }, set, to, duration);
}

Tween Tween::Number(TweenTarget owner, const Material& material, std::string name, float to, float duration) {
    return To(owner, [=] { return material.GetNumber(name); }, [=](float value) { material.SetNumber(name, value); }, to,
              duration);
}

}  // namespace talmo
