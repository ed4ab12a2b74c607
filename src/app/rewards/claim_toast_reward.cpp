/*
 * Shows claimed rewards as pooled toasts that appear one after the other. Both claim methods put
 * one delayed Show per reward on a sequence; they differ in where the toasts start and in who is
 * told. Each toast returns itself to the pool when its show is over, and OnEnable takes back those
 * that were cut short.
 */
#include "app/rewards/claim_toast_reward.h"

#include "foundation/pools/spawn_pool.h"

namespace talmo {

DESCRIBE(ClaimToastReward)

void ClaimToastReward::OnEnable() {
    // Nothing removes a toast from the list when it returns by itself, hence the question whether
    // it is still handed out; without it, one could be returned twice.
    for (const auto& toast : std::exchange(toastRewardUIList_, {}))
        if (toast && PoolManager::Get(poolName).HandedOut(*toast)) PoolManager::Get(poolName).Despawn(toast);
}

void ClaimToastReward::OnClaim(const std::vector<RewardData>& rewardDatas, std::function<void()> onComplete,
                               std::function<void()> animcomplete) {
    // With no rewards neither callback runs.
    if (rewardDatas.empty()) return;
    Tween sequence = Tween::Sequence(this);
    // The lambda copies the rewards, as the caller's vector may be gone when the delay is over.
    for (std::size_t i = 0; i < rewardDatas.size(); ++i)
        sequence.InsertCall(itemAppearDelay * float(i), [=, this] { Show(rewardDatas, i, Vec2(0), animcomplete); });
    sequence.OnComplete(std::move(onComplete));
}

void ClaimToastReward::OnClaimFrom(GameObject& place, const std::vector<RewardData>& rewardDatas) {
    const Vec2 from = Rect::Of(*rewardContainer)->FromWorld(Rect::Of(place)->WorldCenter()) + away;
    Tween sequence = Tween::Sequence(this);
    for (std::size_t i = 0; i < rewardDatas.size(); ++i)
        sequence.InsertCall(itemAppearDelay * float(i), [=, this] { Show(rewardDatas, i, from, {}); });
}

Vec2 ClaimToastReward::PlaceOf(int i, int count) const {
    // With the default spacing, toast 0 goes to (100, 0) and toast 1 to (-100, 50); a single one
    // stays in the middle.
    if (columns == 0) return count == 1 ? Vec2(0) : Vec2(i % 2 ? -spacing.x : spacing.x, spacing.y * float(i));
    // Centres each row by its own length. Five toasts in three columns leave two for row 1, at x
    // -50 and 50.
    const int row = i / columns, inRow = std::min(columns, count - row * columns);
    return Vec2(float(i % columns) - float(inRow - 1) / 2, row) * spacing;
}

void ClaimToastReward::Show(const std::vector<RewardData>& rewardDatas, std::size_t i, Vec2 from,
                            const std::function<void()>& animcomplete) {
    ToastRewardUI* toast = PoolManager::Get(poolName).Spawn(*toastReward, rewardContainer);
    toast->Init(rewardDatas[i], "x", true);
    const bool isLast = i + 1 == rewardDatas.size();
    toast->Owner().SetLocalPosition(Vec3(from + PlaceOf(int(i), int(rewardDatas.size())), 0));
    // Set before OnShow, so that it is there when the show ends. Only the last toast carries
    // `animcomplete`, and the toast is checked after that call, which may have destroyed it.
    toast->OnCompleteShowCallback = [toast = Ref(toast), done = isLast ? animcomplete : nullptr] {
        if (done) done();
        if (toast) PoolManager::Return(*toast);
    };
    toast->OnShow();
    toastRewardUIList_.push_back(toast);
}

}  // namespace talmo
