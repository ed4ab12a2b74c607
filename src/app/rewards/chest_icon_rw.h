#pragma once
// The small chest that stands for a bundle of rewards.
#include "data/catalogue/reward_data.h"
#include "engine/motion/figure.h"

namespace talmo {

// What is called an animation goes on; the others stand still.
ENUM(ChestState, Idle = 0, IdleAnim = 1, Open = 2, OpenAnim = 3, IdleAnim1 = 4)

class ChestIconRW : public Component {
    COMPONENT(ChestIconRW, Component);
    FIELD(Ref<Figure>, spine);  // none: the one on the same object

    void Init(const MultipleRewardData* bundle, ChestState state);  // none: hidden
    void SetAnim(ChestState state);

    const MultipleRewardData& MultipleReward() const { return bundle_; }
    Figure* Spine() const { return spine ? spine.Get() : GetComponent<Figure>(); }

    // Chests and gift boxes are figures of their own; each kind of chest is a skin of one of them.
    static void Dress(Figure& figure, const std::string& chestType);

private:
    MultipleRewardData bundle_;
};

}  // namespace talmo
