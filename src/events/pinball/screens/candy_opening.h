/*
 * Declares a component that plays a candy's opening in a given skin and then calls back; its
 * sequence is kept so that it can be cut short.
 */
#pragma once
#include "engine/motion/figure.h"
#include "engine/motion/tween.h"
#include "engine/ui/group.h"

namespace talmo {

// A candy that breaks open.
class CandyOpening : public Component {
    COMPONENT(CandyOpening, Component);
    FIELD(Ref<Group>, layer);
    FIELD(Ref<Figure>, candy);
    FIELD(Ref<GameObject>, rewardTitle);

    void OnClaimCandy(const std::string& skin, std::function<void()> onComplete);
    void Stop();

private:
    Tween claimCandySeq_;
};

}  // namespace talmo
