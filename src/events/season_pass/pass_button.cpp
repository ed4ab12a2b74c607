#include "events/season_pass/pass_button.h"

#include "app/flights/flow_outside.h"
#include "engine/ui/controls.h"
#include "events/season_pass/quorell_pass.h"
#include "home/buttons/home_button.h"
#include "net/events/live_event.h"

namespace talmo {

DESCRIBE(QuorellPassButton)

void QuorellPassButton::OnStart() {
    FlowOutsideShared& goal = *GetComponent<FlowOutsideShared>();
    goal.setUpBeforePlayAction.Add([this] { keysBefore_ = QuorellPass::Data().goldenKeys - LiveEvents::Find(QuorellPass::Name)->gain; });
    goal.afterArrival = [this](std::function<void()> onDone) { ReplayProgress(std::move(onDone)); };
}

void QuorellPassButton::ReplayProgress(std::function<void()> onDone) {
    const PassTable::Progress before = PassTable::ProgressOf(keysBefore_), now = QuorellPass::Now();
    HomeButton& button = *GetComponent<HomeButton>();
    Slider& bar = *button.progress;
    const auto fill = [&bar](float from, float to, float duration) {
        return Tween::Share([&bar, from, to](float share) { bar.SetSilently(from + (to - from) * share); }, duration).SetTarget(bar);
    };
    const int passed = now.tier - before.tier;
    const float step = 0.5f / float(passed + 1), last = std::min(0.5f, 0.1f * float(std::max(1, now.keys)));
    replay_.Complete();
    replay_ = Tween::Sequence(this);
    for (int i = 0; i < passed; ++i) replay_.Append(fill(i == 0 ? before.Share() : 0, 1, step));
    replay_.Append(fill(passed > 0 ? 0 : before.Share(), now.Share(), last));
    replay_.OnComplete([&button, onDone = std::move(onDone)] {
        button.Refresh();
        onDone();
    });
}

}  // namespace talmo
