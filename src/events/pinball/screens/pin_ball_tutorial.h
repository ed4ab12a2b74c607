#pragma once
#include "engine/core/game_object.h"

namespace talmo {

// Shows a new player around the table: the plunger, the prizes, and playing several balls at once. Each page comes once.
class PinBallTutorial : public Component {
    COMPONENT(PinBallTutorial, Component);
    FIELD(Ref<GameObject>, pullTUT);
    FIELD(Ref<GameObject>, rewardTUT);
    FIELD(Ref<GameObject>, multiplerTUT);

    void Begin();  // from the first page on
    void OnShowPullTUT() { OnShowTUT(0); }
    void OnShowRewardTUT() { OnShowTUT(1); }
    void OnShowMultiplerTUT() { OnShowTUT(2); }
    void OnCloseTUT() { Owner().SetActive(false); }
    OPERATION(OnCloseTUT);

private:
    void OnShowTUT(int index);
    int next_ = 3;
};

}  // namespace talmo
