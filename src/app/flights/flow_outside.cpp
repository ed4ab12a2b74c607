/*
 * Sends each live event's gain from the start point to that event's button and holds the home
 * screen locked meanwhile. StartFlow takes the lock and starts FlyAll, which waits for the menu
 * buttons, then looks every frame for gains not yet in flight and hands them to Fly. The set
 * playing_ links the two: an event stays in it until its arrival has been played out. End releases
 * the lock and calls back, whether the flow finished, timed out, was restarted or was disabled.
 */
#include "app/flights/flow_outside.h"

#include "app/buttons/menu_buttons_controller.h"
#include "app/widgets/lock_action_manager.h"
#include "data/save/data_manager.h"
#include "engine/core/time.h"
#include "net/events/live_event.h"

namespace talmo {

DESCRIBE(FlowOutsideShared)
DESCRIBE(FlowOutsideController)

namespace {

constexpr float kLongest = 10;  // a late answer of the server may hold up the home screen so long

[[maybe_unused]] const SignalToken restarted = DataManager::OnRestartGameEvent.Add([] {
    FlowOutsideController::Following = false;
    for (LiveEvent* event : LiveEvents::InOrder()) event->gain = 0;
});

// Null when no button bears the event's name or its goal is inactive; Fly then drops the gain, so
// the loop doesn't wait for it.
FlowOutsideShared* TargetOf(const LiveEvent& event) {
    for (Component* component : FindAll(FlowOutsideShared::StaticType(), false)) {
        auto* target = static_cast<FlowOutsideShared*>(component);
        if (target->event == event.name && target->Goal().IsActive()) return target;
    }
    return nullptr;
}

}  // namespace

bool FlowOutsideController::IsShowingAddingFlow() {
    return std::ranges::any_of(LiveEvents::InOrder(), [](const LiveEvent* event) { return event->gain > 0; });
}

void FlowOutsideController::CallButtonsIn() {
    if (IsShowingAddingFlow()) MenuButtonsController::ShowButtonsAction();
}

void FlowOutsideController::StartFlow(std::function<void()> onComplete) {
    // A flow still under way is completed first, so its caller gets the callback and its lock is
    // released.
    End();
    if (!std::exchange(Following, false)) return onComplete();
    onComplete_ = std::move(onComplete);
    // A fresh set for each flow: flights left from an earlier one hold the old set and can't erase
    // entries from this one.
    playing_ = std::make_shared<std::set<const LiveEvent*>>();
    LockActionManager* lock = LockActionManager::Instance();
    // Remembers whether a lock was really taken, so that End unlocks only then.
    locks_ = lock;
    if (lock) lock->Lock();
    wait_ = StartTask(FlyAll());
}

void FlowOutsideController::Fly(LiveEvent& event, FlowOutsideShared* target) {
    if (!target || !stream) {
        event.gain = 0;
        return;
    }
    target->setUpBeforePlayAction();
    // Must come before Play, which may call onComplete at once and erase the entry again.
    playing_->insert(&event);
    const Ref<FlowOutsideShared> to(target);
    GameObject& goal = target->Goal();
    // The label goes towards the middle: to the right of a goal on the left half, otherwise to its
    // left.
    const bool liesLeft = PlaceIn(Owner(), goal).x < 0;
    stream->Play({.amount = event.gain,
                  .from = startSpawnPoint ? startSpawnPoint.Get() : &Owner(),
                  .to = &goal,
                  .icon = event.icon.empty() ? Sprite() : Sprite::Get(event.icon),
                  .label = target->showAmount ? "+" + std::to_string(event.gain) : "",
                  .labelAt = {liesLeft ? 150 : -150, -25},
                  .onLand = [to](int landed, int of) {
                      if (!to) return;
                      if (landed == 1) to->firstObjectCompleteFlyAction();
                      if (landed == of) to->allObjectsCompleteFlyAction();
                  },
                  .onComplete = [to, playing = playing_, &event, flown = event.gain] {
                      // Only what flew is taken off. If 12 flew and the gain grew to 17 meanwhile,
                      // 5 remain and fly once done has erased the event from the set.
                      event.gain = std::max(0, event.gain - flown);
                      const auto done = [playing, &event] { playing->erase(&event); };
                      // Whoever sets afterArrival must call done, or the flow waits until its time
                      // is up.
                      if (to && to->afterArrival) to->afterArrival(done);
                      else done();
                  }});
}

Task FlowOutsideController::FlyAll() {
    // One limit covers both the wait for the buttons and the flights.
    const double latest = Time::Now() + kLongest;
    // A gain takes its aim when it sets out.
    CallButtonsIn();
    while (IsShowingAddingFlow() && !MenuButtonsController::AreInPlace() && Time::Now() <= latest) co_await NextFrame();
    do {
        for (LiveEvent* event : LiveEvents::InOrder())  // what the server confirms during the flight follows
            if (event->gain > 0 && !playing_->contains(event)) Fly(*event, TargetOf(*event));
        co_await NextFrame();
    } while ((IsShowingAddingFlow() || !playing_->empty()) && Time::Now() <= latest);
    End();
}

void FlowOutsideController::End() {
    // Both exchanges make End harmless to repeat: one unlock and one callback per flow. The
    // members are cleared before the callback, which may therefore start another flow.
    if (LockActionManager* lock = std::exchange(locks_, false) ? LockActionManager::Instance() : nullptr) lock->Unlock();
    if (const auto completed = std::exchange(onComplete_, {})) completed();
}

// The screen goes: its lock must not stay.
void FlowOutsideController::OnDisable() { End(); }

}  // namespace talmo
