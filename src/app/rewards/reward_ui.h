#pragma once
// One reward as popups, bubbles and rows show it: RewardUIBase with a glow behind it.
#include "app/rewards/reward_ui_base.h"
#include "engine/motion/tween.h"

namespace talmo {

class Group;
class Particles;

class RewardUI : public RewardUIBase {
    COMPONENT(RewardUI, RewardUIBase);
    FIELD(bool, resetScale) = true;  // when it is hidden; one that is mirrored stays so
    FIELD(Ref<Image>, glow);
    FIELD(Ref<GameObject>, star);

    void Init(const RewardData& reward, const std::string& prefix = "x", bool isGlow = false) override;

    void RunIdleAnimation();
    void StopIdleAnimation() { idleTween_.Kill(); }
    void CountUp(float duration);                     // its quantity, when that is more than a few
    void ClaimAnim(std::function<void()> onComplete);  // rises and fades, then goes back to its pool
    void OnDespaw();
    void ShowDuplicatedItem(float delay, std::function<void()> onComplete);

protected:
    void OnDisable() override;

private:
    Tween idleTween_, claimTween_;
};

// Rises and fades like a toast.
class ToastRewardUI : public RewardUI {
    COMPONENT(ToastRewardUI, RewardUI);
    FIELD(Ref<Group>, canvasGroup);  // what moves and fades
    FIELD(Ref<Particles>, spawnFx);
    FIELD(float, appearDuration) = 0.3f;
    FIELD(float, idleDuration) = 0.8f;
    FIELD(float, disappearDuration) = 0.5f;
    FIELD(float, delayFadeOut) = 0.1f;
    FIELD(float, goUpValue) = 100;

    std::function<void()> OnCompleteShowCallback;

    void OnShow() { OnShowWithDelay(0); }
    virtual void OnShowWithDelay(float delay);
    float GetShowAnimDuration() const { return appearDuration + idleDuration + delayFadeOut + disappearDuration; }

private:
    Tween showSeq_;
};

}  // namespace talmo
