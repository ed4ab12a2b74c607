/*
 * Shows its three pages strictly in order: next_, which is 3 until Begin, names the page allowed,
 * and other calls do nothing.
 */
#include "events/pinball/screens/pin_ball_tutorial.h"

namespace talmo {

DESCRIBE(PinBallTutorial)

void PinBallTutorial::Begin() {
    next_ = 0;
    OnShowPullTUT();
}

void PinBallTutorial::OnShowTUT(int index) {
    if (index != next_) return;
    ++next_;
    const Ref<GameObject> pages[] = {pullTUT, rewardTUT, multiplerTUT};
    for (int i = 0; i < 3; ++i) pages[i]->SetActive(i == index);
    Owner().SetActive(true);
}

}  // namespace talmo
