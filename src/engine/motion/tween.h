#pragma once
// Motion over time. A Tween names a running motion; copies name the same one, and every call on one
// that has ended, or on an empty one, does nothing.
//
//     Tween::Scale(icon, 1.2f, 0.3f).SetEase(Ease::OutBack).OnComplete([this] { Done(); });
//     Tween::To([this] { return coins_; }, [this](int n) { Show(n); }, 500, 0.75f).SetRealTime();
//
//     sequence_.Kill();
//     sequence_ = Tween::Sequence(this);      // ends with its owner, so its calls may use `this`
//     sequence_.Insert(0, Tween::Fade(group, 1, 0.2f)).InsertCall(0.2f, [this] { Play(); });
//     co_await sequence_;
//
// A motion starts with the frame after the one that made it, reads its starting value then (in a
// sequence: when its time has come), and ends quietly when its object is destroyed. It goes on while
// its object is inactive. What a callback throws is logged, and the motion goes on.
#include <array>
#include <cmath>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/object.h"
#include "engine/core/task.h"
#include "engine/motion/curve.h"

namespace talmo {

class Component;
class GameObject;
class Material;
class SequenceNode;
struct Anchors;

// What a motion moves and ends with: an object, or a component. KillAll finds the latter on its object.
class TweenTarget {
public:
    TweenTarget(std::nullptr_t) {}
    TweenTarget(GameObject* object);
    TweenTarget(GameObject& object) : TweenTarget(&object) {}
    TweenTarget(const Component* component);
    TweenTarget(const Component& component) : TweenTarget(&component) {}
    template <class T> TweenTarget(const Ref<T>& ref) : TweenTarget(ref.Get()) {}

    const Ref<GameObject>& Object() const { return object_; }
    bool IsAlive() const { return talmo::Object::IsAlive(owner_); }

private:
    Ref<GameObject> object_;
    ObjectId owner_;  // the component's own, where one was given
};

enum class Axis { X, Y, Z };
enum class Turn {
    Short,  // the nearest way to the new rotation
    Full,   // through the degrees as given, also beyond 360
};
enum class Loop {
    Restart,
    BackAndForth,
    Onward,  // each round goes on from where the last one ended
};
inline constexpr int kForever = -1;

// One cubic stretch; a path may have several. Even speed along each, measured at 10 points.
struct Bezier {
    Vec3 controlOut{0};
    Vec3 controlIn{0};
    Vec3 end{0};

    // From `start` to `end`; `a` and `b` say how it bends near each, in shares of the way.
    static Bezier Bent(Vec3 start, Vec3 end, Vec2 a, Vec2 b) {
        const Vec3 way = end - start;
        return {start + way * Vec3(a, 0), end + way * Vec3(b, 0), end};
    }
};

struct ShakeStyle {
    Vec3 strength{1};
    int vibration = 10;      // swings in all
    float randomness = 90;   // degrees by which each swing may leave the line of the last one
    bool fadeOut = true;
};

class Tween {
public:
    Tween() = default;

    // --- Places. "Local" is against the parent.
    static Tween Move(TweenTarget object, Vec3 to, float duration);
    static Tween Move(TweenTarget object, Axis axis, float to, float duration);
    static Tween MoveLocal(TweenTarget object, Vec3 to, float duration);
    static Tween MoveLocal(TweenTarget object, Axis axis, float to, float duration);
    static Tween MoveLocal(TweenTarget object, std::vector<Bezier> path, float duration);
    static Tween Rotate(TweenTarget object, Vec3 toLocalDegrees, float duration, Turn turn = Turn::Short);
    static Tween Scale(TweenTarget object, Vec3 to, float duration);
    static Tween Scale(TweenTarget object, float to, float duration) { return Scale(object, Vec3(to), duration); }
    static Tween Scale(TweenTarget object, Axis axis, float to, float duration);
    // Shakes what is shown; everyone who moves the object, a camera's follower too, finds it unshaken.
    static Tween Shake(TweenTarget object, float duration, ShakeStyle style);

    // --- Any value: float, int, double, Vec2, Vec3, Vec4 or Color
    template <class Get, class Set, class T>
    static Tween To(Get get, Set set, T to, float duration) {
        using Value = std::decay_t<std::invoke_result_t<Get>>;
        return Numbers([get = std::move(get)] { return Pack(Value(get())); },
                       [set = std::move(set)](const Packed& value) { set(Unpack<Value>(value)); },
                       Pack(Value(to)), duration);
    }
    // Ends with `target`, and KillAll finds it there.
    template <class Get, class Set, class T>
    static Tween To(TweenTarget target, Get get, Set set, T to, float duration) {
        return To(std::move(get), std::move(set), to, duration).SetTarget(target);
    }
    // A field of a component: Tween::To(group, &Group::alpha, 0, 0.2f).
    template <class C, class Field, class T>
    static Tween To(C* component, Field C::*field, T to, float duration) {
        Ref<C> ref(component);
        return To(TweenTarget(component), [=] { return (*ref).*field; },
                  [=](const Field& value) { (*ref).*field = value; }, to, duration);
    }
    template <class C, class Field, class T>
    static Tween To(const Ref<C>& component, Field C::*field, T to, float duration) {
        return To(component.Get(), field, to, duration);
    }
    template <class C, class Field>
    static Tween To(C* component, Field C::*field, Axis axis, float to, float duration) {
        Ref<C> ref(component);
        return To(TweenTarget(component), [=] { return ((*ref).*field)[int(axis)]; },
                  [=](float value) { ((*ref).*field)[int(axis)] = value; }, to, duration);
    }

    // --- User interface
    static Tween Fade(TweenTarget object, float alpha, float duration);  // its group, or else what it draws
    static Tween MoveRect(TweenTarget object, Vec2 to, float duration);  // from its anchors
    static Tween MoveRect(TweenTarget object, Axis axis, float to, float duration);
    static Tween Resize(TweenTarget object, Vec2 to, float duration);    // against its anchors
    static Tween Anchor(TweenTarget object, const Anchors& to, float duration);
    static Tween Pivot(TweenTarget object, Vec2 to, float duration);
    static Tween Scroll(TweenTarget view, Vec2 toNormalized, float duration);
    static Tween Scroll(TweenTarget view, Axis axis, float toNormalized, float duration);

    // A named number of a material; copy the material first where others wear it too.
    static Tween Number(TweenTarget owner, const Material& material, std::string name, float to, float duration);

    // Runs `set` with the eased share of the way, 0 to 1.
    static Tween Share(std::function<void(float)> set, float duration);
    // Only waits, then calls.
    static Tween Call(TweenTarget owner, float delay, std::function<void()> call) {
        return Sequence(owner).InsertCall(delay, std::move(call));
    }

    // --- Sequences. Times count from the sequence's start. Calls are made on the way forward only.
    static Tween Sequence(TweenTarget owner);    // null: nobody's, runs until its end
    Tween& Insert(float at, const Tween& part);  // a motion or another sequence; it no longer runs by itself
    Tween& InsertCall(float at, std::function<void()> call);
    Tween& Append(const Tween& part);            // at the present end
    Tween& AppendCall(std::function<void()> call);
    Tween& AppendPause(float seconds);
    Tween& Join(const Tween& part);              // beside the part that was appended last

    // --- How it runs
    Tween& SetEase(Curve ease);                  // without it: OutQuad, sequences linear
    Tween& SetDelay(float seconds);
    Tween& SetLoops(int count, Loop loop = Loop::Restart);  // kForever
    Tween& SetRelative(bool relative = true);    // `to` is added to where it starts
    Tween& SetRealTime(bool realTime = true);    // goes on while game time stands still
    Tween& SetSpeed(float factor);               // at any time; 1 is as made. Parts follow their sequence
    Tween& SetTarget(TweenTarget target);
    Tween& OnStart(std::function<void()> call);
    Tween& OnUpdate(std::function<void()> call);
    Tween& OnComplete(std::function<void()> call);
    Tween& OnKill(std::function<void()> call);   // at its end too; not when its object was destroyed

    // --- While it runs
    void Kill(bool complete = false);            // `complete` jumps to the end first, with OnComplete
    void Complete() { Kill(true); }
    void Pause();
    void Resume();
    void Seek(float seconds);                    // from its start, delay included
    bool IsActive() const;                       // also while paused
    bool IsPlaying() const;                      // active and not paused
    float Duration() const;                      // with delay and loops; infinite when it loops forever
    operator Waiting() const;                    // co_await waits for its end

    // How many ended.
    static int KillAll(TweenTarget target, bool complete = false);
    static int KillAll();

    class Node;

private:
    using Packed = std::array<double, 4>;
    template <class T> static Packed Pack(const T& value) {
        if constexpr (std::is_arithmetic_v<T>) {
            return {double(value)};
        } else if constexpr (std::is_same_v<T, Color>) {
            return {value.r, value.g, value.b, value.a};
        } else {
            Packed packed{};
            for (int i = 0; i < T::length(); ++i) packed[i] = value[i];
            return packed;
        }
    }
    template <class T> static T Unpack(const Packed& packed) {
        if constexpr (std::is_integral_v<T>) {
            return T(std::llround(packed[0]));
        } else if constexpr (std::is_floating_point_v<T>) {
            return T(packed[0]);
        } else if constexpr (std::is_same_v<T, Color>) {
            return {float(packed[0]), float(packed[1]), float(packed[2]), float(packed[3])};
        } else {
            T value{};
            for (int i = 0; i < T::length(); ++i) value[i] = float(packed[i]);
            return value;
        }
    }

    explicit Tween(std::shared_ptr<Node> node);
    static Tween Numbers(std::function<Packed()> get, std::function<void(const Packed&)> set, Packed to,
                         float duration);

    SequenceNode* AsSequence() const;
    template <class Change> Tween& With(Change change);

    std::shared_ptr<Node> node_;
};

}  // namespace talmo
