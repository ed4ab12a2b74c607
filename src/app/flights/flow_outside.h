#pragma once
// What the last level brought each live event (LiveEvent::gain) flies from the play button to the event's button when the
// player comes home.
#include <set>

#include "app/flights/fly_item.h"

namespace talmo {

struct LiveEvent;

// Stands on an event's button. An event without one, or whose button is hidden, has its gain at once.
class FlowOutsideShared : public Component {
    COMPONENT(FlowOutsideShared, Component);
    FIELD(std::string, event);           // the LiveEvent's name
    FIELD(Ref<GameObject>, desPoint);    // none: the button itself
    FIELD(bool, showAmount) = true;
    FIELD(Signal<>, setUpBeforePlayAction);
    FIELD(Signal<>, firstObjectCompleteFlyAction);
    FIELD(Signal<>, allObjectsCompleteFlyAction);

    // Plays what follows the last arrival; home goes on when that has called back.
    std::function<void(std::function<void()> onDone)> afterArrival;

    GameObject& Goal() const { return desPoint ? *desPoint : Owner(); }
};

class FlowOutsideController : public Component {
    COMPONENT(FlowOutsideController, Component);
    FIELD(Ref<FlyItem>, stream);
    FIELD(Ref<GameObject>, startSpawnPoint);  // the play button

    static inline bool Following = false;     // a level has begun since the last time

    void StartFlow(std::function<void()> onComplete);  // once, when all has arrived or ten seconds are over
    static bool IsShowingAddingFlow();
    static void CallButtonsIn();  // where gains wait for them, they don't wait for the server

protected:
    void OnDisable() override;

private:
    void Fly(LiveEvent& event, FlowOutsideShared* target);
    Task FlyAll();
    void End();

    std::shared_ptr<std::set<const LiveEvent*>> playing_;  // whose gain flies, or plays what follows its arrival
    bool locks_ = false;
    std::function<void()> onComplete_;
    TaskHandle wait_;
};

}  // namespace talmo
