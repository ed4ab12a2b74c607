#pragma once
// For developers (`--show gallery/flights`): a chest of rewards that fly to their counters, gains of made-up events, and
// chests of all sizes that tell what is in them.
#include "app/flights/flow_outside.h"
#include "app/flights/fly_rewards.h"
#include "net/events/live_event.h"

namespace talmo {

class Dessa_Demo : public Component {
    COMPONENT(Dessa_Demo, Component);
    FIELD(int, rwAmount) = 3;
    FIELD(int, cardPackForm) = 0;
    FIELD(int, cardPackAmount) = 1;
    FIELD(ChestType, chestType) = ChestType::WoodenChest;
    FIELD(Ref<FlyRewards>, flyRewards);
    FIELD(Ref<FlowOutsideController>, events);

    void Show();
    void ShowGains();
    OPERATION(Show);
    OPERATION(ShowGains);

protected:
    void OnCreate() override;
    void OnStart() override;

private:
    std::vector<std::unique_ptr<LiveEvents::Entry>> madeUp_;
};

}  // namespace talmo
