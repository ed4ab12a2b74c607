/*
 * Reads motion files into ClipSets and ties their clips to real objects. ClipSet::Get loads a set
 * once, lets each clip finish its length and events, and shares the result. A BoundClip then turns
 * each key into a channel: Target finds what the key moves and leaves a setter, and the kind of
 * setter decides how Bind reads the text. Show puts all channels at one moment; setters hold Refs,
 * so they do nothing once their target is gone.
 */
#include "engine/motion/clip.h"

#include <glm/gtc/quaternion.hpp>

#include "engine/core/content.h"
#include "engine/core/log.h"
#include "engine/motion/animator.h"

namespace talmo {
namespace {

// Tells a missing object or component from a key that is wrong in itself. The constructor of
// BoundClip logs both alike, while Try passes over this one.
struct NotThere : std::invalid_argument {
    using std::invalid_argument::invalid_argument;
};

Component* FindComponent(const GameObject& object, std::string_view className) {
    const Type* type = FindType(className);
    for (Component* component : object.Components())
        if (type && component->GetType().Is(*type)) return component;
    return nullptr;
}

Quat ReadTurn(std::string_view text) {
    Quat turn(1, 0, 0, 0);
    // The copy gives sscanf the closing zero that a string_view need not have.
    if (std::sscanf(std::string(text).c_str(), "%f %f %f %f", &turn.w, &turn.x, &turn.y, &turn.z) != 4)
        throw std::invalid_argument("\"" + std::string(text) + "\" is no turn: w x y z");
    return glm::normalize(turn);
}

Quat TurnAt(const std::vector<std::pair<float, Quat>>& turns, float time) {
    const auto next = std::find_if(turns.begin(), turns.end(), [=](auto& one) { return one.first > time; });
    // Expects at least one key, in order of time; Show checks for an empty list. Before the first
    // key its turn holds, after the last key the last one.
    if (next == turns.begin()) return next->second;
    const auto& [from, before] = next[-1];
    // Between keys at 0 and 2, time 0.5 gives a share of 0.25. The divisor is above 0, because the
    // next key lies later than `time` and the former does not.
    return next == turns.end() ? before : glm::slerp(before, next->second, (time - from) / (next->first - from));
}

}  // namespace

void Clip::Finish() {
    // Comes before the events, since "end" takes its time from the length. Keys "0 0, 0.25 1.15,
    // 0.4 1" give 0.4.
    if (length <= 0)
        for (const auto& [key, text] : keys)
            for (const StepKey& step : ReadSteps(text)) length = std::max(length, step.time);
    for (const auto& [at, call] : events) {
        if (at == "end") eventsInOrder.push_back({length, call});
        else for (const StepKey& step : ReadSteps(at)) eventsInOrder.push_back({step.time, call});
    }
    // Events of equal time keep the order they have in `events`. Finish adds to eventsInOrder, so
    // it must run once per clip.
    std::stable_sort(eventsInOrder.begin(), eventsInOrder.end(),
                     [](const Event& a, const Event& b) { return a.time < b.time; });
}

bool ClipSetNames::Has(std::string_view name) {
    return Content::Has("motion/" + std::string(name) + ".yaml");
}

static const ContentKind motions("motion/", [](const std::string& name) { ClipSet::Get(name); });

std::shared_ptr<const ClipSet> ClipSet::Get(const std::string& name) {
    static std::unordered_map<std::string, std::shared_ptr<const ClipSet>> sets;
    // If anything below throws, the entry stays empty and the next call reads the file again. The
    // set is stored only when it is complete, and is then shared by all who ask for that name.
    auto& set = sets[name];
    if (set) return set;
    auto made = std::make_shared<ClipSet>();
    made->file = "content/motion/" + name + ".yaml";
    const Value file = Content::Load("motion/" + name + ".yaml");
    made->clips = Content::Read<Dict<Clip>>(file, made->file);
    for (auto& [clipName, clip] : made->clips) {
        try {
            clip.Finish();
            if (!clip.next.empty() && !made->clips.Has(clip.next))
                throw std::invalid_argument("there is no state \"" + clip.next + "\" to follow");
        } catch (const std::invalid_argument& error) {
            throw ContentError(made->file, file[clipName].line, clipName + ": " + error.what());
        }
    }
    return set = made;
}

BoundClip::BoundClip(const ClipSet& set, const Clip& clip, GameObject& root) {
    for (const auto& [key, text] : clip.keys) {
        try {
            channels_.push_back(Bind(key, text, root));
        } catch (const std::invalid_argument& error) {
            Log::Error(set.file + ": " + key + ": " + error.what(), &root);
        }
    }
}

// Binds each key only for the checks and drops the channel, so nothing moves. Unlike the
// constructor it throws at the first bad key, with the key's name in front.
void BoundClip::Try(const Clip& clip, GameObject& root) {
    for (const auto& [key, text] : clip.keys) {
        try {
            Bind(key, text, root);
        } catch (const NotThere&) {
        } catch (const std::invalid_argument& error) {
            throw std::invalid_argument(key + ": " + error.what());
        }
    }
}

BoundClip::Channel BoundClip::Bind(const std::string& key, const std::string& text, GameObject& root) {
    Channel channel;
    Target(channel, root, key);
    // Target has filled exactly one setter. Numbers become a curve and turns are parsed now, but
    // other steps stay text until Show hands them to the setter.
    if (channel.set) {
        if (!Curve::Parse(text, channel.curve)) throw std::invalid_argument("no keys in \"" + text + "\"");
    } else if (channel.setTurn) {
        for (const StepKey& step : ReadSteps(text)) channel.turns.push_back({step.time, ReadTurn(step.value)});
    } else {
        for (const StepKey& step : ReadSteps(text)) channel.steps.push_back({step.time, Value(step.value)});
    }
    return channel;
}

void BoundClip::Target(Channel& channel, GameObject& root, const std::string& key) {
    // The last slash parts the path from the value: "Icon/Image.color.a" means "Image.color.a" on
    // the child "Icon".
    std::size_t slash = key.rfind('/');
    GameObject* object = slash == std::string::npos ? &root : root.Find(key.substr(0, slash));
    if (!object) throw NotThere("there is no such object below " + root.Path());
    std::string_view value = std::string_view(key).substr(slash == std::string::npos ? 0 : slash + 1);
    // A capital letter means a component's class, anything else one of the object's own values.
    if (!value.empty() && std::isupper(static_cast<unsigned char>(value[0])))
        TargetField(channel, *object, value);
    else TargetObject(channel, *object, value);
}

void BoundClip::TargetObject(Channel& channel, GameObject& object, std::string_view value) {
    Ref<GameObject> ref(&object);
    auto position = [&](int axis) {
        channel.set = [=](float to) {
            if (!ref) return;
            // Reads the position afresh and changes one axis, so keys for x and y can work side by
            // side.
            Vec3 at = ref->LocalPosition();
            at[axis] = to;
            ref->SetLocalPosition(at);
        };
    };
    auto scale = [&](int axis) {
        channel.set = [=](float to) {
            if (!ref) return;
            Vec3 size = ref->LocalScale();
            size[axis] = to;
            ref->SetLocalScale(size);
        };
    };
    auto rotation = [&](int axis) {
        channel.set = [=](float to) {
            // The other two angles become 0, so this sets the whole rotation, unlike position and
            // scale, which keep their other axes.
            Vec3 degrees(0);
            degrees[axis] = to;
            if (ref) ref->SetLocalEuler(degrees);
        };
    };
    if (value == "x") position(0);
    else if (value == "y") position(1);
    else if (value == "z") position(2);
    else if (value == "scale") channel.set = [=](float to) { if (ref) ref->SetLocalScale(to); };
    else if (value == "scale.x") scale(0);
    else if (value == "scale.y") scale(1);
    else if (value == "scale.z") scale(2);
    else if (value == "rotation") rotation(2);
    else if (value == "rotation.x") rotation(0);
    else if (value == "rotation.y") rotation(1);
    else if (value == "turn")
        channel.setTurn = [=](Quat to) {
            if (ref) ref->SetLocalRotation(to);
        };
    else if (value == "active")
        channel.setStep = [=](const Value& to) {
            if (ref) ref->SetActive(to.AsText() == "true");
        };
    else throw std::invalid_argument("an object has no such value");
}

void BoundClip::TargetField(Channel& channel, GameObject& object, std::string_view path) {
    std::size_t dot = std::min(path.find('.'), path.size());
    Ref<Component> component(FindComponent(object, path.substr(0, dot)));
    if (!component) throw NotThere("there is no such component on " + object.Path());
    const Type* type = &component->GetType();
    std::size_t offset = 0;
    // Each round goes one field deeper and adds its offset. For "Image.color.a" the first finds
    // `color` in the component's type, the second `a` in the type of `color`; then dot equals the
    // size and the loop ends.
    while (dot < path.size()) {
        path.remove_prefix(dot + 1);
        dot = std::min(path.find('.'), path.size());
        std::size_t inner = 0;
        const Field* field = type->FindField(path.substr(0, dot), inner);
        if (!field) throw std::invalid_argument(type->name + " has no such field");
        offset += inner;
        type = &field->type();
    }
    // The offsets count from the start of the complete object, which the dynamic_cast to void*
    // yields whatever base the pointer names. Worked out at each call, and only after the Ref was
    // checked.
    auto place = [=] { return static_cast<char*>(dynamic_cast<void*>(component.Get())) + offset; };
    // Only a float of this size runs along a curve; every other type is set in steps through Json.
    if (type->kind == Kind::Float && type->size == sizeof(float)) {
        channel.set = [=](float to) {
            if (component) *reinterpret_cast<float*>(place()) = to;
        };
    } else {
        channel.setStep = [=](const Value& to) {
            if (!component) return;
            if (JsonError error = Json::FromValue(*type, place(), to, {.content = true}))
                Log::Error(error.Text(), component);
        };
    }
}

void BoundClip::Show(float time) const {
    for (const Channel& channel : channels_) {
        if (channel.set) {
            channel.set(channel.curve.At(time));
            continue;
        }
        if (channel.setTurn) {
            if (!channel.turns.empty()) channel.setTurn(TurnAt(channel.turns, time));
            continue;
        }
        // The last step at or before `time` wins: with "0 false, 0.3 true", time 0.2 gives false
        // and 0.3 gives true. Before the first step nothing is set, so the value stays as it was.
        const Step* due = nullptr;
        for (const Step& step : channel.steps)
            if (step.time <= time) due = &step;
        if (due) channel.setStep(due->value);
    }
}

}  // namespace talmo
