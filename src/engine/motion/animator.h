#pragma once
// Frame animations: named states that move an object and what lies below it.
//
// content/motion/NAME.yaml lists the states. A key names a child's path (none: the object itself) and one
// of its values; beside the object's own x, y, z, rotation, scale and active, every field of a
// component can be moved; `turn` turns it freely (w x y z of a quaternion). Times are seconds. Numbers run along a curve, everything else changes in steps.
//
//     Appear:
//       length: 0.4                # without it: the last key's time
//       next: Idle                 # the state that follows; without it the last frame stays
//       keys:
//         scale: 0 0, 0.25 1.15, 0.4 1
//         Icon/Image.color.a: 0 0, 0.2 1
//         Tick/active: 0 false, 0.3 true
//       events: {0.3: Row.ShowTick(), end: Row.ShowReward()}
//     Idle: {loop: true, length: 2, keys: {rotation: "0 -3, 1 3, 2 -3"}}
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/core/component.h"
#include "engine/core/content_name.h"

namespace talmo {

struct Clip;
struct ClipSet;
class BoundClip;

struct ClipSetNames {
    static constexpr const char* kKind = "file of content/motion";
    static bool Has(std::string_view name);
};

class Animator : public Component {
    COMPONENT(Animator, Component);
    FIELD(ContentName<ClipSetNames>, clips);  // the file in content/motion
    FIELD(std::string, startState);  // played whenever the object is shown; none: nothing until Play
    FIELD(float, speed) = 1;         // 0 freezes, below 0 runs backwards
    FIELD(bool, realTime) = false;
    FIELD(Signal<std::string>, onEvent);  // the text of each event that comes due, besides its own call

    // From the start or a share (0 to 1) of the state. A name that is not there does nothing.
    void Play(std::string_view state, float normalizedTime = 0);
    void PlayState(std::string state) { Play(state); }
    OPERATION(PlayState);

    std::string CurrentState() const;
    float NormalizedTime() const;    // counts on beyond 1 while a state loops
    float CurrentLength() const;
    bool HasState(std::string_view state) const;
    float Length(std::string_view state) const;  // 0 when missing
    // Shows the state as it is at this moment, without waiting for the next frame.
    void Apply();

    Animator();
    ~Animator() override;

protected:
    void OnEnable() override;
    void OnUpdate() override;

private:
    const ClipSet& Set() const;
    void Enter(const Clip& clip, float time);
    void RaiseEvents(float from, float to);
    void Raise(const std::string& call);

    mutable std::shared_ptr<const ClipSet> set_;
    std::map<const Clip*, std::unique_ptr<BoundClip>> bound_;
    const Clip* current_ = nullptr;
    float time_ = 0;
};

}  // namespace talmo
