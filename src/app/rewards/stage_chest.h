#pragma once
// One stage of an event that has several, with its chest. A touch tells what is in it:
//
//     - First: {use: app/stage_chest}
//
//     stage->Init(chest, StageStatus::Locked, index == current, "Stage 1");
#include "app/rewards/chest_icon_rw.h"
#include "engine/core/signal.h"
#include "engine/ui/text.h"

namespace talmo {

class Particles;

ENUM(StageStatus, Locked, CanClaim, Claimed)

class StageChest : public Component {
    COMPONENT(StageChest, Component);
    FIELD(Ref<ChestIconRW>, chest);
    FIELD(Ref<GameObject>, selectingField);  // the ground of the current stage, and that of the others
    FIELD(Ref<GameObject>, defaultField);
    FIELD(Ref<GameObject>, lockedField);     // that of later ones, whose chests are dimmed; without it they look like the others
    FIELD(Ref<GameObject>, claimedMark);
    FIELD(Ref<GameObject>, locking);
    FIELD(Ref<GameObject>, claimButton);     // while there is something to claim
    FIELD(Ref<Particles>, fx);
    FIELD(Ref<Text>, title);
    FIELD(float, currentScale) = 1;
    FIELD(ChestState, claimedLook) = ChestState::Open;

    std::function<void()> onClaim;

    // The current stage is never shown as locked.
    void Init(const MultipleRewardData* reward, StageStatus status, bool isCurrent, const Words& name = {});
    void HideClaimButton();
    void Claim() { if (onClaim) onClaim(); }
    void ViewReward();
    OPERATION(Claim);
    OPERATION(ViewReward);
};

}  // namespace talmo
