/*
 * Turns a position in seconds into values and callbacks. MoveTo clamps the position, begins the
 * node when its delay is over, and hands the round and the time in it to Travel, which sets a
 * value or, in a sequence, moves the parts through their own MoveTo. Callbacks run inside these
 * calls and may end the node, so HasEnded is asked again after them. Once begun, a node keeps its
 * starting value until Forget.
 */
#include "engine/motion/tween_node.h"

#include <algorithm>
#include <limits>

#include "engine/core/signal.h"

namespace talmo {

double Tween::Node::Total() const {
    double round = Round();
    // A round of no length leaves just the delay, even with endless loops. Otherwise a delay of
    // 0.2 and 3 loops of 0.5 make 1.7.
    if (round <= 0) return delay;
    return loops < 0 ? std::numeric_limits<double>::infinity() : delay + loops * round;
}

void Tween::Node::MoveTo(double position) {
    if (HasEnded()) return;
    double total = Total();
    position_ = std::clamp(position, 0.0, total);
    if (position_ < delay) {
        complete_ = false;
        if (begun_) Guarded([this] { Travel(0, kBeforeStart); });
        return;
    }
    if (!begun_) {
        begun_ = true;
        Guarded(onStart);
        if (HasEnded()) return;
        Guarded([this] { Begin(); });
    }
    double round = Round(), active = position_ - delay;
    int last = loops < 0 ? std::numeric_limits<int>::max() : std::max(loops - 1, 0);
    // The cap keeps the very end in the last round: with 3 loops of 0.5, active 1.5 gives index 2
    // and time 0.5, not the start of a fourth.
    int index = round > 0 ? int(std::min(active / round, double(last))) : 0;
    Guarded([&] { Travel(index, active - index * round); });
    if (HasEnded()) return;
    Guarded(onUpdate);
    if (HasEnded()) return;
    bool wasComplete = std::exchange(complete_, position_ >= total);
    if (complete_ && !wasComplete) Guarded(onComplete);
}

void Tween::Node::Finish() {
    const double round = Round();
    if (std::isinf(round)) {  // holds a part that loops forever
        Guarded(onComplete);
        return;
    }
    // Endless loops are cut at the end of the present round: position 1.3 with delay 0.2 and
    // rounds of 0.5 gives 3 loops, and the total is 1.7.
    if (loops < 0 && round > 0) loops = int(std::max(position_ - delay, 0.0) / round) + 1;
    MoveTo(Total());
}

void Tween::Node::Stop() {
    if (HasEnded()) return;
    ended_ = true;
    Guarded(onKill);
}

bool Tween::Node::HasEnded() {
    // A dead target ends the node without onKill, since Stop then returns early.
    if (target && !target->IsAlive()) ended_ = true;
    return ended_;
}

void Tween::Node::Rewind() {
    if (HasEnded()) return;
    if (begun_) Guarded([this] { Travel(0, kBeforeStart); });
    position_ = 0;
    complete_ = false;
}

// Unlike Rewind this moves nothing and clears begun_, so when the node next begins it calls
// onStart and reads its starting value anew.
void Tween::Node::Forget() {
    position_ = 0;
    begun_ = complete_ = false;
}

int Tween::Node::StopAll(const GameObject* wanted, bool complete) {
    if (HasEnded() || (wanted && !(target && target->Object() == wanted))) return 0;
    if (complete) Finish();
    Stop();
    return 1;
}

void Tween::Node::Release() {
    ended_ = true;
    // A callback may hold a Tween of this very node; dropping it breaks that circle, which would
    // keep both alive.
    onStart = onUpdate = onComplete = onKill = nullptr;
}

double Tween::Node::Share(int round, double time) const {
    double length = Round();
    double share = time == kBeforeStart ? 0 : length > 0 ? std::clamp(time / length, 0.0, 1.0) : 1;
    if (loop == Loop::BackAndForth && round % 2 == 1) share = 1 - share;
    return ease.At(float(share));
}

void Tween::Node::Guarded(const std::function<void()>& call) {
    if (call) talmo::Guarded("A tween's callback", call);
}

void NumberNode::Begin() {
    start_ = get_();
    for (std::size_t i = 0; i < way_.size(); ++i) way_[i] = relative ? to_[i] : to_[i] - start_[i];
}

void NumberNode::Travel(int round, double time) {
    double share = Share(round, time) + (loop == Loop::Onward ? round : 0);
    Packed value;
    for (std::size_t i = 0; i < value.size(); ++i) value[i] = start_[i] + way_[i] * share;
    set_(value);
}

void NumberNode::Release() {
    Node::Release();
    get_ = nullptr;
    set_ = nullptr;
}

void ShareNode::Release() {
    Node::Release();
    begin_ = nullptr;
    show_ = nullptr;
}

void SequenceNode::Add(double at, std::shared_ptr<Node> part) {
    part->isPart = true;
    AddItem({at, std::move(part), nullptr});
}

void SequenceNode::AddItem(Item item) {
    lastStart_ = item.at;
    // upper_bound keeps items of equal time in the order they were added. Run relies on the
    // sorting to stop at the first later item.
    auto place = std::upper_bound(items_.begin(), items_.end(), item.at,
                                  [](double at, const Item& other) { return at < other.at; });
    items_.insert(place, std::move(item));
}

double SequenceNode::Length() const {
    double length = pauseEnd_;
    for (const Item& item : items_) length = std::max(length, item.at + (item.part ? item.part->Total() : 0));
    return length;
}

void SequenceNode::Travel(int round, double time) {
    if (time == kBeforeStart) return Rewind();
    double length = Length();
    if (round < round_) {  // set back by hand
        StartRound(round);
    }
    while (round_ < round) {
        Run(IsWayBack(round_) ? 0 : length);
        if (HasEnded()) return;
        StartRound(round_ + 1);
    }
    double eased = length > 0 && std::isfinite(length) ? ease.At(float(time / length)) * length : time;
    Run(IsWayBack(round) ? length - eased : eased);
}

void SequenceNode::StartRound(int round) {
    round_ = round;
    if (IsWayBack(round)) return;
    for (Item& item : items_) item.called = false;
    if (loop == Loop::BackAndForth) return;
    // Last to first, so that where parts move the same value the earliest one's start is what
    // remains. Onward parts forget theirs and go on from the present value.
    for (std::size_t i = items_.size(); i-- > 0;) {
        if (!items_[i].part) continue;
        if (loop == Loop::Restart) items_[i].part->Rewind();
        else items_[i].part->Forget();
    }
    time_ = 0;
}

void SequenceNode::Run(double to) {
    if (to < time_) {
        MoveParts(to, items_.size());
        for (Item& item : items_)
            if (item.at >= to) item.called = false;
        return;
    }
    for (std::size_t i = 0; i < items_.size() && items_[i].at <= to; ++i) {
        if (!items_[i].call || items_[i].called || IsWayBack(round_)) continue;
        // Parts listed before the call are first brought to its time: on a step from 0 to 1 with a
        // call at 0.4, it finds them at 0.4.
        MoveParts(std::max(items_[i].at, time_), i);
        if (HasEnded()) return;
        // Marked before the call, so a callback that seeks this sequence onward does not run
        // itself again. The function is copied because it may add items and move the list.
        items_[i].called = true;
        auto call = items_[i].call;
        Guarded(call);
        if (HasEnded()) return;
    }
    MoveParts(to, items_.size());
}

void SequenceNode::MoveParts(double to, std::size_t count) {
    bool forward = to >= time_;
    time_ = to;
    for (std::size_t step = 0; step < count && !HasEnded(); ++step) {
        // Going back runs the list in reverse, so the earlier of two parts on one value writes
        // last.
        const Item& item = items_[forward ? step : count - 1 - step];
        if (!item.part) continue;
        auto part = item.part;
        // A part whose time has not come is rewound only if it had moved. A complete one is left
        // alone unless time went back into it, so it does not overwrite later parts.
        if (to < item.at) {
            if (part->Position() > 0 || part->IsComplete()) part->Rewind();
        } else if (!part->IsComplete() || part->Position() > to - item.at) {
            part->MoveTo(to - item.at);
        }
    }
}

void SequenceNode::Rewind() {
    if (HasEnded()) return;
    for (std::size_t i = items_.size(); i-- > 0;) {
        items_[i].called = false;
        if (items_[i].part) items_[i].part->Rewind();
    }
    round_ = 0;
    time_ = position_ = 0;
    complete_ = false;
}

void SequenceNode::Forget() {
    Node::Forget();
    round_ = 0;
    time_ = 0;
    for (Item& item : items_) {
        item.called = false;
        if (item.part) item.part->Forget();
    }
}

int SequenceNode::StopAll(const GameObject* wanted, bool complete) {
    // If the sequence itself matches, it counts as one and its parts stop with it; otherwise each
    // part is asked.
    int count = Node::StopAll(wanted, complete);
    if (count || HasEnded()) return count;
    for (std::size_t i = 0; i < items_.size(); ++i)
        if (auto part = items_[i].part) count += part->StopAll(wanted, complete);
    return count;
}

void SequenceNode::Stop() {
    if (HasEnded()) return;
    Node::Stop();
    for (std::size_t i = 0; i < items_.size(); ++i)
        if (auto part = items_[i].part) part->Stop();
}

void SequenceNode::Release() {
    Node::Release();
    for (Item& item : items_) {
        item.call = nullptr;
        if (item.part) item.part->Release();
    }
}

}  // namespace talmo
