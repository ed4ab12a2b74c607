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
    FIELD(float, itemAppearDelay) = 0.2f;

    // Several may be on their way, each from its place: `from`, or the middle of the container. `onComplete` runs when the last one has appeared, `animcomplete` when it has gone.
    void OnClaim(const std::vector<RewardData>& rewardDatas, std::function<void()> onComplete = {}, std::function<void()> animcomplete = {},
                 const GameObject* from = nullptr);

protected:
    void OnEnable() override;

private:
    void Show(const std::vector<RewardData>& rewardDatas, std::size_t i, Vec3 from, const std::function<void()>& animcomplete);

    std::vector<Ref<ToastRewardUI>> toastRewardUIList_;
};

}  // namespace talmo
