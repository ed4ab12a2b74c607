/*
 * Plays the motions of one reward on top of the picture and quantity that RewardUIBase fills in.
 * Init has to come first, since CountUp and the toast read the stored data. Each motion keeps its
 * tween, so starting it again replaces the one still running. ClaimAnim ends by giving the object
 * back to its pool, so it also undoes what it changed.
 */
#include "app/rewards/reward_ui.h"

#include "app/audio/audio_manager.h"
#include "data/catalogue/item_config.h"
#include "engine/picture/particles.h"
#include "engine/ui/group.h"
#include "foundation/pools/spawn_pool.h"
#include "foundation/text/number_formatter.h"

namespace talmo {

DESCRIBE(RewardUI)
DESCRIBE(ToastRewardUI)

void RewardUI::Init(const RewardData& reward, const std::string& prefix, bool isGlow) {
    // The base takes this flag as "coloured", so quantities are always coloured here; isGlow only
    // switches the glow and the star.
    RewardUIBase::Init(reward, prefix, true);
    if (glow) glow->Owner().SetActive(isGlow);
    if (star) star->SetActive(isGlow);
}

void RewardUI::RunIdleAnimation() {
    idleTween_.Kill();
    idleTween_ = Tween::MoveLocal(this, Axis::Y, 10, 1).SetRelative().SetEase(Ease::InOutSine).SetLoops(kForever, Loop::BackAndForth);
}

void RewardUI::CountUp(float duration) {
    constexpr int kFew = 20;
    // 20 coins appear at once, 21 count up from 0.
    if (!txtQuantity || data.quantity <= kFew || !ItemConfig::IsCurrencyItem(data.GetRewardItemType())) return;
    // The tween holds its own Ref and tests it at each step, because the text may be gone before
    // the count ends.
    const Ref<Text> text = txtQuantity;
    const auto show = [text](int amount) { if (text) text->text = NumberFormatter::FormatWithComma(amount); };
    Tween::To(this, [] { return 0; }, show, data.quantity, duration).SetRealTime();
}

void RewardUI::ClaimAnim(std::function<void()> onComplete) {
    constexpr float kRise = 128, kTime = 0.75f, kFaded = 0.1f;
    claimTween_.Kill(true);
    claimTween_ = Tween::Sequence(this)
                      .Insert(0, Tween::MoveLocal(icon, Axis::Y, kRise, kTime).SetRelative())
                      .Insert(0, Tween::Fade(icon, kFaded, kTime))
                      .Insert(0, Tween::Fade(txtQuantity, kFaded, kTime))
                      .OnComplete([this, onComplete = std::move(onComplete)] {
                          // The icon goes back down by the 128 it rose and both colours return to
                          // white, or the next user of the pooled object would find it displaced
                          // and nearly invisible.
                          icon->Owner().SetLocalPosition(icon->Owner().LocalPosition() - Vec3(0, kRise, 0));
                          icon->color = txtQuantity->color = Color();
                          if (onComplete) onComplete();
                          OnDespaw();
                      });
}

void RewardUI::OnDespaw() { PoolManager::Return(*this); }

void RewardUI::ShowDuplicatedItem(float, std::function<void()>) { Log::Error("Show duplicated item here!"); }

void RewardUI::OnDisable() {
    idleTween_.Kill();
    // Only the sign of x survives: a scale of -0.7 becomes (-1, 1, 1).
    if (resetScale) Owner().SetLocalScale({Owner().LocalScale().x < 0 ? -1 : 1, 1, 1});
}

void ToastRewardUI::OnShowWithDelay(float delay) {
    if (data.rewardType.empty()) return;
    showSeq_.Kill();
    canvasGroup->Owner().SetLocalScale(0);
    canvasGroup->alpha = 0;
    if (spawnFx) spawnFx->Restart();
    if (!AudioManager::IsNull()) AudioManager::Instance().Play(AudioManager::SoundName::GetItem);
    // With the defaults and no delay it appears until 0.3, rises from 1.1 to 1.6, fades from 1.2
    // to 1.6 and calls back at 1.7, which is what GetShowAnimDuration returns.
    const float leaves = delay + appearDuration + idleDuration, fades = leaves + delayFadeOut;
    showSeq_ = Tween::Sequence(this)
                   .Insert(delay, Tween::Scale(canvasGroup, 1, appearDuration).SetEase(Ease::OutBack))
                   .Insert(delay, Tween::Fade(canvasGroup, 1, appearDuration / 2))
                   .Insert(leaves, Tween::MoveLocal(canvasGroup, Axis::Y, goUpValue, disappearDuration).SetRelative())
                   .Insert(fades, Tween::Fade(canvasGroup, 0, disappearDuration - delayFadeOut))
                   .InsertCall(fades + disappearDuration, [this] {
                       if (OnCompleteShowCallback) OnCompleteShowCallback();
                   });
}

}  // namespace talmo
