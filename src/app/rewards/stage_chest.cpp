/*
 * Shows a stage and its chest from its status and whether it is the current one. Init sets each
 * look both ways, so it can be called again on the same object when the status changes. Viewing
 * relies on the rewards that Init gave to the chest.
 */
#include "app/rewards/stage_chest.h"

#include "app/rewards/reward_bubble.h"
#include "engine/picture/particles.h"

namespace talmo {

DESCRIBE(StageChest)

void StageChest::Init(const MultipleRewardData* reward, StageStatus status, bool isCurrent, const Words& name) {
    using enum StageStatus;
    const bool canClaim = status == CanClaim, isLocked = status == Locked && !isCurrent;
    chest->Init(reward, status == Claimed ? claimedLook : canClaim ? ChestState::IdleAnim : ChestState::Idle);
    // Without a lockedField a locked stage keeps the default ground and full size, yet its lock
    // still shows.
    const bool isDim = lockedField && isLocked;
    selectingField->SetActive(isCurrent);
    defaultField->SetActive(!isCurrent && !isDim);
    if (lockedField) lockedField->SetActive(isDim);
    if (claimedMark) claimedMark->SetActive(status == Claimed);
    if (locking) locking->SetActive(isLocked);
    if (title) title->text = name;
    chest->Spine()->color = isDim ? Color(0.62f, 0.62f, 0.7f, 1) : Color(1, 1, 1, 1);
    chest->Owner().SetLocalScale(isDim ? 0.85f : 1);
    Owner().SetLocalScale(isCurrent ? currentScale : 1);
    // Clears the button and effect of an earlier Init; only CanClaim turns them on again below.
    HideClaimButton();
    if (!canClaim) return;
    if (claimButton) claimButton->SetActive(true);
    if (fx) fx->Restart();
}

void StageChest::HideClaimButton() {
    if (claimButton) claimButton->SetActive(false);
    if (fx) fx->Stop();
}

void StageChest::ViewReward() {
    if (!chest->MultipleReward().rewardDatas.empty())
        BubbleManager::ShowRewardBubble(chest->Owner(), chest->MultipleReward().rewardDatas);
}

}  // namespace talmo
