/*
 * Shows a made-up shop over the whole screen and tells by signals how it ends. Open builds it from
 * a template; a rewarded one then runs EarnReward, which counts down to OnEarned, and Close ends
 * in OnClosed.
 */
#include "services/ads/network/stand_in_ad.h"

#include "app/localization/texts.h"
#include "engine/core/templates.h"

namespace talmo {

DESCRIBE(StandInAd)

StandInAd& StandInAd::Open(bool isRewarded) {
    StandInAd& ad = *Templates::Create<StandInAd>("ads/full_screen");
    KeepAcrossScenes(ad.Owner());
    ad.waiting->SetActive(isRewarded);
    if (isRewarded) ad.StartTask(ad.EarnReward());
    return ad;
}

void StandInAd::OnCreate() {
    standstill_.emplace();
    // Shared by the ads of a run, so each takes the next shop: with three, the fourth ad is back
    // at shop 0.
    static std::size_t opened = 0;
    const StandInShop& shop = shops[opened++ % shops.size()];
    name->text = shop.name;
    slogan->text = shop.slogan;
    for (const auto& graphic : colored) graphic->color = shop.color.WithAlpha(graphic->color.a);
    for (std::size_t i = 0; i < pictures.size(); ++i) pictures[i]->sprite = shop.pictures[i % shop.pictures.size()];
    icon->sprite = shop.pictures[0];
}

Task StandInAd::EarnReward() {
    for (int left = secondsToReward; left > 0; --left) {
        countdown->text = ZeroZuzirizo_Shared::UpString("Reward in {SECONDS}").With("{SECONDS}", left);
        co_await RealSeconds(1);
    }
    waiting->SetActive(false);
    earned->SetActive(true);
    OnEarned();
}

void StandInAd::Close() {
    if (!Owner().IsActive()) return;  // a second touch
    Owner().SetActive(false);
    Destroy(&Owner());
    // Let go before OnClosed, so that listeners find the clock running again, unless another
    // Standstill still lives.
    standstill_.reset();
    OnClosed();
}

}  // namespace talmo
