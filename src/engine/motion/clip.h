#pragma once
// The states of an Animator as their file gives them, and one state tied to the objects that it moves.
#include <memory>
#include <string>
#include <vector>

#include "engine/core/game_object.h"
#include "engine/core/value.h"
#include "engine/motion/curve.h"

namespace talmo {

struct Clip {
    RECORD(Clip)
    using Texts = Dict<std::string>;
    FIELD(float, length) = 0;    // 0: the last key's time
    FIELD(bool, loop) = false;
    FIELD(std::string, next);
    FIELD(Texts, keys);
    FIELD(Texts, events);        // by time, or "end"

    struct Event {
        float time;
        std::string call;
    };
    std::vector<Event> eventsInOrder;
    void Finish();               // works out length and events
};

struct ClipSet {
    std::string file;
    Dict<Clip> clips;

    static std::shared_ptr<const ClipSet> Get(const std::string& name);  // throws ContentError
};

class BoundClip {
public:
    // What is missing below `root` is logged and left out.
    BoundClip(const ClipSet& set, const Clip& clip, GameObject& root);
    void Show(float time) const;
    // Throws std::invalid_argument for what `root` has but can't be moved so. Templates share clips: others may have more.
    static void Try(const Clip& clip, GameObject& root);

private:
    struct Step {
        float time;
        Value value;
    };
    struct Channel {
        Curve curve;
        std::vector<Step> steps;     // for what can't be in between: they hold until the next
        std::function<void(float)> set;
        std::function<void(const Value&)> setStep;
        std::vector<std::pair<float, Quat>> turns;  // from one to the next the short way
        std::function<void(Quat)> setTurn;
    };
    static Channel Bind(const std::string& key, const std::string& text, GameObject& root);
    static void Target(Channel& channel, GameObject& root, const std::string& key);
    static void TargetObject(Channel& channel, GameObject& object, std::string_view value);
    static void TargetField(Channel& channel, GameObject& object, std::string_view path);

    std::vector<Channel> channels_;
};

}  // namespace talmo
