/*
 * Makes motions and drives them once a frame. The factories wrap a node in a Tween, whose
 * constructor enters it in the list in Running(), and UpdateAll moves it on until it is complete
 * or ended. The setters write into the shared node, so copies of a Tween see the change. Adding a
 * motion to a sequence marks it as a part; it then leaves the list, and the sequence moves it.
 * Starting values are read when a node begins, not when the factory is called.
 */
#include "engine/motion/tween.h"

#include <algorithm>

#include <glm/ext/quaternion_common.hpp>

#include "engine/core/frame_loop.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/motion/tween_node.h"

namespace talmo {
namespace {

std::vector<std::shared_ptr<Tween::Node>>& Running() {
    static auto& running = *new std::vector<std::shared_ptr<Tween::Node>>;  // objects may end theirs while the app ends
    return running;
}

void UpdateAll() {
    auto& running = Running();
    std::size_t count = running.size();  // those made on the way wait for the next frame
    for (std::size_t i = 0; i < count; ++i) {
        // A callback may make motions and so reallocate the list; the index and this copy of the
        // pointer stay good.
        auto node = running[i];
        if (node->isPart || node->paused || node->madeInFrame == Time::Frame() || node->HasEnded()) continue;
        node->MoveTo(node->Position() + (node->realTime ? Time::UnscaledDelta() : Time::Delta()) * node->speed);
        if (node->IsComplete()) node->Stop();
    }
    // Parts leave the list because their sequence holds them. Ended nodes leave only here, after
    // the loop, so the indexes above stay true; Release drops their callbacks even where a Tween
    // still holds the node.
    std::erase_if(running, [](const auto& node) {
        if (node->isPart) return true;
        if (!node->HasEnded()) return false;
        node->Release();
        return true;
    });
}

const bool kUpdates = (FrameLoop::Add(Phase::Update, UpdateAll), true);

Vec3 PointAt(Vec3 start, const Bezier& part, float t) {
    float s = 1 - t;
    return s * s * s * start + 3 * s * s * t * part.controlOut + 3 * s * t * t * part.controlIn + t * t * t * part.end;
}

// A path measured at ten points a stretch, so that equal shares are equal ways.
class MeasuredPath {
public:
    // Both lists grow together: lengths_[i] is the way from the start to points_[i]. Each stretch
    // begins where the one before ended. An empty path leaves one point of length 0.
    MeasuredPath(Vec3 start, const std::vector<Bezier>& parts) : points_{start}, lengths_{0} {
        constexpr int kSamples = 10;
        for (const Bezier& part : parts) {
            for (int i = 1; i <= kSamples; ++i) {
                Vec3 point = PointAt(start, part, float(i) / kSamples);
                lengths_.push_back(lengths_.back() + glm::distance(points_.back(), point));
                points_.push_back(point);
            }
            start = part.end;
        }
    }

    // A curve that overshoots leaves the path straight on.
    Vec3 At(float share) const {
        if (lengths_.back() <= 0) return points_.back();
        float way = share * lengths_.back();
        // The search leaves out the first and last entries, so `next` is at least 1 and at most
        // the last index, and shares outside 0 to 1 extend the first or last span. With lengths 0,
        // 1, 3 and share 0.5, `way` is 1.5, `next` is 2 and the mix is 0.25.
        std::size_t next = std::upper_bound(lengths_.begin() + 1, lengths_.end() - 1, way) - lengths_.begin();
        float span = lengths_[next] - lengths_[next - 1];
        return glm::mix(points_[next - 1], points_[next], span > 0 ? (way - lengths_[next - 1]) / span : 1.0f);
    }

private:
    std::vector<Vec3> points_;
    std::vector<float> lengths_;
};

template <Vec3 (GameObject::*Get)() const, void (GameObject::*Set)(Vec3)>
Tween AlongAxis(TweenTarget target, Axis axis, float to, float duration) {
    auto object = target.Object();
    auto get = [=] { return ((*object).*Get)()[int(axis)]; };
    auto set = [=](float value) {
        // The whole vector is read anew at each step and one number changed, so motions along
        // different axes of one object do not undo each other.
        Vec3 all = ((*object).*Get)();
        all[int(axis)] = value;
        ((*object).*Set)(all);
    };
    return Tween::To(target, get, set, to, duration);
}

}  // namespace

TweenTarget::TweenTarget(GameObject* object) : object_(object), owner_(object ? object->Id() : ObjectId{}) {}
TweenTarget::TweenTarget(const Component* component)
    : object_(component ? &component->Owner() : nullptr), owner_(component ? component->Id() : ObjectId{}) {}

Tween::Tween(std::shared_ptr<Node> node) : node_(std::move(node)) {
    // The frame number keeps UpdateAll from moving the node in the frame that made it, even when
    // it was made before that frame's update.
    node_->madeInFrame = Time::Frame();
    Running().push_back(node_);
}

Tween Tween::Numbers(std::function<Packed()> get, std::function<void(const Packed&)> set, Packed to,
                     float duration) {
    return Tween(std::make_shared<NumberNode>(std::move(get), std::move(set), to, duration));
}

// --- Places

Tween Tween::Move(TweenTarget target, Vec3 to, float duration) {
    auto object = target.Object();
    return To(target, [=] { return object->Position(); }, [=](Vec3 at) { object->SetPosition(at); }, to, duration);
}

Tween Tween::Move(TweenTarget target, Axis axis, float to, float duration) {
    return AlongAxis<&GameObject::Position, &GameObject::SetPosition>(target, axis, to, duration);
}

Tween Tween::MoveLocal(TweenTarget target, Vec3 to, float duration) {
    auto object = target.Object();
    return To(target, [=] { return object->LocalPosition(); }, [=](Vec3 at) { object->SetLocalPosition(at); }, to,
              duration);
}

Tween Tween::MoveLocal(TweenTarget target, Axis axis, float to, float duration) {
    return AlongAxis<&GameObject::LocalPosition, &GameObject::SetLocalPosition>(target, axis, to, duration);
}

Tween Tween::MoveLocal(TweenTarget target, std::vector<Bezier> path, float duration) {
    auto object = target.Object();
    // begin and show are separate functions, so they share the measured path through this pointer.
    // It is filled only in begin, since the start is not known before.
    auto measured = std::make_shared<std::optional<MeasuredPath>>();
    auto begin = [=](bool relative) {
        Vec3 start = object->LocalPosition();
        auto parts = path;
        // Relative points count from the start of the whole path, not from the end of the stretch
        // before.
        if (relative)
            for (Bezier& part : parts) part.controlOut += start, part.controlIn += start, part.end += start;
        measured->emplace(start, parts);
    };
    auto show = [=](float share) { object->SetLocalPosition((*measured)->At(share)); };
    return Tween(std::make_shared<ShareNode>(begin, show, duration)).SetTarget(target);
}

Tween Tween::Rotate(TweenTarget target, Vec3 toLocalDegrees, float duration, Turn turn) {
    auto object = target.Object();
    // Full moves the three angles as plain numbers, so 0 to 720 makes two turns; a rotation cannot
    // tell 720 from 0.
    if (turn == Turn::Full)
        return To(target, [=] { return object->LocalEuler(); }, [=](Vec3 to) { object->SetLocalEuler(to); },
                  toLocalDegrees, duration);
    auto way = std::make_shared<std::pair<Quat, Quat>>();
    auto begin = [=](bool relative) {
        // A relative turn is multiplied on the right, so it goes about the object's own axes.
        Quat start = object->LocalRotation(), turn = EulerToQuat(toLocalDegrees);
        *way = {start, relative ? start * turn : turn};
    };
    auto show = [=](float share) {
        object->SetLocalRotation(glm::normalize(glm::slerp(way->first, way->second, share)));
    };
    return Tween(std::make_shared<ShareNode>(begin, show, duration)).SetTarget(target);
}

Tween Tween::Scale(TweenTarget target, Vec3 to, float duration) {
    auto object = target.Object();
    return To(target, [=] { return object->LocalScale(); }, [=](Vec3 scale) { object->SetLocalScale(scale); }, to,
              duration);
}

Tween Tween::Scale(TweenTarget target, Axis axis, float to, float duration) {
    return AlongAxis<&GameObject::LocalScale, &GameObject::SetLocalScale>(target, axis, to, duration);
}

Tween Tween::Share(std::function<void(float)> set, float duration) {
    return Tween(std::make_shared<ShareNode>(nullptr, std::move(set), duration));
}

// --- Sequences

Tween Tween::Sequence(TweenTarget owner) {
    Tween sequence(std::make_shared<SequenceNode>());
    if (owner.Object()) sequence.SetTarget(owner);
    return sequence.SetEase(Ease::Linear);
}

// An empty Tween gives null in silence; a motion that is not a sequence also logs an error. The
// callers do nothing on null.
SequenceNode* Tween::AsSequence() const {
    auto* sequence = dynamic_cast<SequenceNode*>(node_.get());
    if (node_ && !sequence) Log::Error("Only a sequence can take parts");
    return sequence;
}

Tween& Tween::Insert(float at, const Tween& part) {
    if (auto* sequence = AsSequence(); sequence && part.node_) sequence->Add(at, part.node_);
    return *this;
}

Tween& Tween::InsertCall(float at, std::function<void()> call) {
    if (auto* sequence = AsSequence()) sequence->AddCall(at, std::move(call));
    return *this;
}

Tween& Tween::Append(const Tween& part) {
    // The length counts a part's delay and loops: after a first part of 0.5 with a delay of 0.2,
    // the next starts at 0.7.
    if (auto* sequence = AsSequence()) Insert(float(sequence->Length()), part);
    return *this;
}

Tween& Tween::AppendCall(std::function<void()> call) {
    if (auto* sequence = AsSequence()) sequence->AddCall(sequence->Length(), std::move(call));
    return *this;
}

Tween& Tween::AppendPause(float seconds) {
    if (auto* sequence = AsSequence()) sequence->AddPause(seconds);
    return *this;
}

Tween& Tween::Join(const Tween& part) {
    // Append 0.3, then 0.2, and a joined part starts at 0.3, beside the second.
    if (auto* sequence = AsSequence()) Insert(float(sequence->LastStart()), part);
    return *this;
}

// --- How it runs

template <class Change>
Tween& Tween::With(Change change) {
    if (node_) change(*node_);
    return *this;
}

Tween& Tween::SetEase(Curve ease) {
    return With([&](Node& node) { node.ease = std::move(ease); });
}
Tween& Tween::SetDelay(float seconds) {
    return With([=](Node& node) { node.delay = seconds; });
}
Tween& Tween::SetLoops(int count, Loop loop) {
    return With([=](Node& node) { node.loops = count, node.loop = loop; });
}
Tween& Tween::SetRelative(bool relative) {
    return With([=](Node& node) { node.relative = relative; });
}
Tween& Tween::SetRealTime(bool realTime) {
    return With([=](Node& node) { node.realTime = realTime; });
}
Tween& Tween::SetSpeed(float factor) {
    return With([=](Node& node) { node.speed = factor; });
}
Tween& Tween::SetTarget(TweenTarget target) {
    return With([&](Node& node) { node.target = target; });
}
Tween& Tween::OnStart(std::function<void()> call) {
    return With([&](Node& node) { node.onStart = std::move(call); });
}
Tween& Tween::OnUpdate(std::function<void()> call) {
    return With([&](Node& node) { node.onUpdate = std::move(call); });
}
Tween& Tween::OnComplete(std::function<void()> call) {
    return With([&](Node& node) { node.onComplete = std::move(call); });
}
Tween& Tween::OnKill(std::function<void()> call) {
    return With([&](Node& node) { node.onKill = std::move(call); });
}

// --- While it runs

void Tween::Kill(bool complete) {
    // The copy keeps the node alive if a callback assigns to or destroys this very Tween. Null as
    // the object matches any node.
    if (auto node = node_) node->StopAll(nullptr, complete);
}
void Tween::Pause() {
    With([](Node& node) { node.paused = true; });
}
void Tween::Resume() {
    With([](Node& node) { node.paused = false; });
}
void Tween::Seek(float seconds) {
    // Moves at once, also while paused, so callbacks run inside this call.
    if (auto node = node_) node->MoveTo(seconds);
}
// A completed part of a sequence is not stopped until the sequence is, so being complete must
// count as well as having ended.
bool Tween::IsActive() const { return node_ && !node_->HasEnded() && !node_->IsComplete(); }
bool Tween::IsPlaying() const { return IsActive() && !node_->paused; }
float Tween::Duration() const { return node_ ? float(node_->Total()) : 0; }

Tween::operator Waiting() const {
    return {Wait::Condition, 0, [tween = *this] { return !tween.IsActive(); }};
}

int Tween::KillAll(TweenTarget target, bool complete) {
    // StopAll takes null as any object, so an empty target must return here.
    if (!target.Object()) return 0;
    int count = 0;
    // A copy, since onKill or onComplete may make motions and change the list; those made
    // meanwhile are not killed. Parts are passed over because their sequence looks through them
    // itself.
    auto running = Running();
    for (auto& node : running)
        if (!node->isPart) count += node->StopAll(target.Object(), complete);
    return count;
}

int Tween::KillAll() {
    int count = 0;
    auto running = Running();
    for (auto& node : running)
        if (!node->isPart) count += node->StopAll(nullptr, false);
    return count;
}

}  // namespace talmo
