#pragma once
// Wins the running level at once; for the accounts that the remote configuration lists as testers. It can be dragged
// out of the way.
#include "engine/ui/controls.h"

namespace talmo {

class AutoWinButton : public Component, public DragListener {
    COMPONENT(AutoWinButton, Component);
    FIELD(Ref<GameObject>, button);  // shown while a level is played

    static bool IsAccountTester();
    void CompleteLevel();
    OPERATION(CompleteLevel);

    void OnDrag(const PointerEvent& event) override;

protected:
    void OnStart() override;
    void OnUpdate() override;
};

}  // namespace talmo
