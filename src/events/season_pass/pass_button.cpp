/*
 * Replays on the home button how newly landed keys fill the pass bar. OnStart hooks into the
 * flight component on the same object: before a flight it notes the key count shown so far, and
 * after the arrival ReplayProgress runs from that count to the current total. Meanwhile the gain
 * of the live event holds back the keys not shown yet, so each Refresh of the button draws an
 * intermediate state.
 */
#include "events/season_pass/pass_button.h"

#include "app/flights/flow_outside.h"
#include "engine/ui/controls.h"
#include "events/season_pass/quorell_pass.h"
#include "home/buttons/home_button.h"
#include "net/events/live_event.h"

namespace talmo {

DESCRIBE(QuorellPassButton)
namespace {
int& Gain() { return LiveEvents::Find(QuorellPass::Name)->gain; }  // keys that the button doesn't show yet
}  // namespace

void QuorellPassButton::OnStart() {
    FlowOutsideShared& goal = *GetComponent<FlowOutsideShared>();
    goal.setUpBeforePlayAction.Add([this] { keysBefore_ = QuorellPass::Data().goldenKeys - Gain(); });
    goal.afterArrival = [this](std::function<void()> onDone) { ReplayProgress(std::move(onDone)); };
}

void QuorellPassButton::OnDisable() {
    // Gain goes to zero before the kill, because killing the replay calls onDone, and whoever
    // waits there should find the full count.
    if (!replay_.IsActive()) return;
    Gain() = 0;
    replay_.Kill();
}

void QuorellPassButton::ReplayProgress(std::function<void()> onDone) {
    const int all = QuorellPass::Data().goldenKeys;
    const QuorellPassConfig::Progress now = QuorellPassConfig::ProgressOf(all);
    QuorellPassConfig::Progress before = QuorellPassConfig::ProgressOf(keysBefore_);
    HomeButton& button = *GetComponent<HomeButton>();
    // Bar and badge count only the keys that have filled a tier by now.
    const auto show = [&button, all](int keys) {
        Gain() = all - keys;
        button.Refresh();
    };
    const auto fill = [&bar = *button.progress](float from, float to, float duration) {
        return Tween::Share([&bar, from, to](float share) { bar.SetSilently(from + (to - from) * share); }, duration).SetTarget(bar);
    };
    // Going from tier 4 to 6, each full bar takes 0.5 / 3 seconds. The last stretch takes 0.1
    // seconds a key, so 3 keys take 0.3, and 5 or more take 0.5.
    const float step = 0.5f / float(now.tier - before.tier + 1), last = std::min(0.5f, 0.1f * float(std::max(1, now.keysLeft)));
    replay_.Complete();
    show(keysBefore_);
    replay_ = Tween::Sequence(this);
    for (int keys = keysBefore_; before.tier < now.tier; before = QuorellPassConfig::ProgressOf(keys)) {
        replay_.Append(fill(before.Share(), 1, step));
        // With 3 of 10 keys in the tier, 7 are added, which lands exactly on the start of the next
        // one.
        keys += before.keysRequire - before.keysLeft;
        replay_.AppendCall([show, keys] { show(keys); });
    }
    replay_.Append(fill(before.Share(), now.Share(), last));
    replay_.OnComplete([show, all] { show(all); }).OnKill(std::move(onDone));  // home waits for it, also when the button goes
}

}  // namespace talmo
