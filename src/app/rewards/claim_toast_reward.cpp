#include "app/rewards/claim_toast_reward.h"

#include "app/widgets/place_in.h"
#include "foundation/pools/spawn_pool.h"

namespace talmo {

DESCRIBE(ClaimToastReward)

void ClaimToastReward::OnEnable() {
    for (const auto& toast : std::exchange(toastRewardUIList_, {}))
        if (toast && PoolManager::Get(poolName).HandedOut(*toast)) PoolManager::Get(poolName).Despawn(toast);
}

void ClaimToastReward::OnClaim(const std::vector<RewardData>& rewardDatas, std::function<void()> onComplete,
                               std::function<void()> animcomplete, const GameObject* from) {
    if (rewardDatas.empty()) return;
    const Vec3 start = from ? PlaceIn(*rewardContainer, *from) : Vec3(0);
    Tween sequence = Tween::Sequence(this);
    for (std::size_t i = 0; i < rewardDatas.size(); ++i)
        sequence.InsertCall(itemAppearDelay * float(i), [=, this] { Show(rewardDatas, i, start, animcomplete); });
    sequence.OnComplete(std::move(onComplete));
}

void ClaimToastReward::Show(const std::vector<RewardData>& rewardDatas, std::size_t i, Vec3 from, const std::function<void()>& animcomplete) {
    ToastRewardUI* toast = PoolManager::Get(poolName).Spawn(*toastReward, rewardContainer);
    toast->Init(rewardDatas[i], "x", true);
    const bool isAlone = rewardDatas.size() == 1, isLast = i + 1 == rewardDatas.size();
    toast->Owner().SetLocalPosition(from + (isAlone ? Vec3(0) : Vec3(i % 2 ? -spacing.x : spacing.x, spacing.y * float(i), 0)));
    toast->OnCompleteShowCallback = [toast = Ref(toast), done = isLast ? animcomplete : nullptr] {
        if (done) done();
        if (toast) PoolManager::Return(*toast);
    };
    toast->OnShow();
    toastRewardUIList_.push_back(toast);
}

}  // namespace talmo
