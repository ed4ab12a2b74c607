/*
 * Plays the clips of one ClipSet on the object that owns the component. Play looks up a state and
 * Enter makes it current and shows it at once; after that OnUpdate moves the time on, shows the
 * clip, raises the events passed and goes on to the next state. The time is kept unwrapped, and
 * Apply alone folds it into the clip's length.
 */
#include "engine/motion/animator.h"

#include "engine/core/log.h"
#include "engine/core/templates.h"
#include "engine/core/time.h"
#include "engine/motion/clip.h"

namespace talmo {

DESCRIBE(Animator)

static const Templates::Trial clips(Animator::StaticType(), [](Component& component) {
    const Animator& animator = static_cast<Animator&>(component);
    if (animator.clips.empty()) return;
    for (const auto& [state, clip] : ClipSet::Get(animator.clips)->clips) BoundClip::Try(clip, animator.Owner());
});

// Defined here because the header only declares BoundClip, and destroying bound_ needs the whole
// type.
Animator::Animator() = default;
Animator::~Animator() = default;

const ClipSet& Animator::Set() const {
    static const ClipSet none;
    // Loaded at first use and then kept: current_ and the keys of bound_ point into this set, so
    // it must stay as long as they do.
    if (!set_ && !clips.empty()) set_ = ClipSet::Get(clips);
    return set_ ? *set_ : none;
}

void Animator::Play(std::string_view state, float normalizedTime) {
    if (const Clip* clip = Set().clips.Find(state)) Enter(*clip, normalizedTime * clip->length);
}

void Animator::Enter(const Clip& clip, float time) {
    current_ = &clip;
    time_ = time;
    Apply();
}

std::string Animator::CurrentState() const {
    for (const auto& [name, clip] : Set().clips)
        if (&clip == current_) return name;
    return "";
}

float Animator::NormalizedTime() const {
    return current_ && current_->length > 0 ? time_ / current_->length : 0;
}
float Animator::CurrentLength() const { return current_ ? current_->length : 0; }
bool Animator::HasState(std::string_view state) const { return Set().clips.Has(state); }

float Animator::Length(std::string_view state) const {
    const Clip* clip = Set().clips.Find(state);
    return clip ? clip->length : 0;
}

void Animator::Apply() {
    if (!current_) return;
    auto& bound = bound_[current_];
    if (!bound) bound = std::make_unique<BoundClip>(Set(), *current_, Owner());
    float length = current_->length;
    // With length 2, time 5 becomes 1, and -0.5 becomes 1.5, since floor rounds down for backward
    // play too.
    float time = current_->loop && length > 0 ? time_ - std::floor(time_ / length) * length : time_;
    bound->Show(std::clamp(time, 0.0f, length));
}

void Animator::OnEnable() {
    if (!startState.empty()) Play(startState);
}

void Animator::OnUpdate() {
    if (!current_ || speed == 0) return;
    const Clip* clip = current_;
    float from = time_;
    // Standing exactly on the end is not over yet: RaiseEvents leaves out its upper bound, so
    // events at the end need one more step.
    bool wasOver = !clip->loop && (speed > 0 ? from > clip->length : from < 0);
    if (wasOver) return;
    time_ += (realTime ? Time::UnscaledDelta() : Time::Delta()) * speed;
    Apply();
    if (speed > 0) RaiseEvents(from, time_);
    if (current_ != clip || clip->loop || clip->next.empty() || time_ <= clip->length) return;
    // The surplus carries over: at 0.45 in a clip of 0.4, the next state begins at 0.05. Find
    // cannot fail, because ClipSet::Get refuses a set whose next state is missing.
    Enter(*Set().clips.Find(clip->next), time_ - clip->length);
}

// Every event whose time lies in [from, to), in each round.
void Animator::RaiseEvents(float from, float to) {
    const Clip& clip = *current_;
    int lastRound = clip.loop && clip.length > 0 ? int(to / clip.length) : 0;
    // One round earlier, because an event at the clip's end falls on the start of the following
    // round. With length 2 and a step from 2 to 2.1, the end event of round 0 lies at 2 and is
    // raised only because the search begins at round 0.
    int firstRound = clip.loop && clip.length > 0 ? int(from / clip.length) - 1 : 0;
    for (int round = firstRound; round <= lastRound; ++round)
        for (const Clip::Event& event : clip.eventsInOrder) {
            float at = event.time + round * clip.length;
            if (at < from || at >= to) continue;
            Raise(event.call);
            if (current_ != &clip || !IsActiveAndEnabled()) return;
        }
}

// "Class.Operation(argument)" is called on the nearest such component, from this object up.
void Animator::Raise(const std::string& call) {
    onEvent.RaiseGuarded(call);
    std::size_t dot = call.find('.'), open = call.find('(');
    if (dot == std::string::npos || open == std::string::npos || open < dot || call.back() != ')') return;
    const Type* type = FindType(call.substr(0, dot));
    // "Row.Show(3)" has its dot at 3 and its bracket at 8, which gives the class "Row", the
    // operation "Show" and, further down, the argument "3".
    const Operation* operation = type ? type->FindOperation(call.substr(dot + 1, open - dot - 1)) : nullptr;
    if (!operation) return Log::Error("There is no " + call + " for an animation to call", this);
    for (GameObject* object = &Owner(); object; object = object->Parent())
        for (Component* component : object->Components())
            if (component->GetType().Is(*type))
                return operation->call(*component, call.substr(open + 1, call.size() - open - 2));
    Log::Error("Nobody above hears " + call, this);
}

}  // namespace talmo
