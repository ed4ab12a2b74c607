#pragma once
#include "app/rewards/reward_ui.h"

namespace talmo {

// Pops what was just claimed out of a place, one after the other, over whatever the screen goes on with.
class ClaimToastReward : public Component {
    COMPONENT(ClaimToastReward, Component);
    FIELD(Ref<GameObject>, rewardContainer);
    FIELD(Ref<ToastRewardUI>, toastReward);  // a template
    FIELD(std::string, poolName) = "ToastReward";
    FIELD(Vec2, spacing){100, 50};
    FIELD(Vec2, away){0};                  // from the place out of which they come
    FIELD(int, columns) = 0;               // rows of so many, upwards; none: by turns right and left
    FIELD(float, itemAppearDelay) = 0.2f;

    // `onComplete` runs when the last one has appeared, `animcomplete` when it has gone.
    void OnClaim(const std::vector<RewardData>& rewardDatas, std::function<void()> onComplete = {}, std::function<void()> animcomplete = {});
    // Out of another place each time, while earlier ones still rise from theirs.
    void OnClaimFrom(GameObject& place, const std::vector<RewardData>& rewardDatas);

protected:
    void OnEnable() override;

private:
    void Show(const std::vector<RewardData>& rewardDatas, std::size_t i, Vec2 from, const std::function<void()>& animcomplete);
    Vec2 PlaceOf(int i, int count) const;

    std::vector<Ref<ToastRewardUI>> toastRewardUIList_;
};

}  // namespace talmo
