/*
 * Runs the rating popup and the thanks that follow it. While nobody has tapped, a sweeping hand
 * reports how many stars it has passed and the popup lights that many; a tap hides the hand and
 * fixes the number. Thumbs up and down are turned into five stars and one, so both forms end in
 * the same rating step. That step decides about the store page, tells the thanks popup which text
 * to show and moves on to it.
 */
#include "home/rating/rate_popup.h"

#include "app/popups/popups_loader.h"
#include "data/ids/build_constant.h"
#include "data/config/game_config_service.h"
#include "engine/core/files.h"
#include "engine/core/http.h"
#include "engine/motion/animator.h"

namespace talmo {

DESCRIBE(RateStar)
DESCRIBE(RateHand)
DESCRIBE(RatePopup)
DESCRIBE(ThanksPopup)

// --- Stars ------------------------------------------------------------------------------------------

void RateStar::SetEmpty() {
    animator->Play("Empty");
    isActivating_ = false;
}

// Plays an animation only when the state changes, so the popup can refresh the whole row at every
// step of the hand without restarting stars that are already right.
void RateStar::SetActive(bool lit) {
    if (std::exchange(isActivating_, lit) != lit) animator->Play(lit ? "PlayShow" : "PlayHide");
}

void RateStar::OnClick() { popupManager->OnStarRate(rateStar); }

void RateHand::StartShow() {
    count_ = 0;
    Owner().SetActive(true);
}

// Counts the thresholds that the hand has reached, which works only if they are listed from left
// to right. With five of them and the hand between the second and the third, the third is the
// first one further right, at index 2, so two stars light up.
int RateHand::Count() const {
    const float x = hand->Position().x;
    const auto next = std::ranges::find_if(thresholds, [x](const auto& threshold) { return threshold->Position().x > x; });
    // Beside the row it praises the game.
    return next == thresholds.end() || next == thresholds.begin() ? int(thresholds.size()) : int(next - thresholds.begin());
}

// Reports only changes. StartShow sets the count to 0, so the first frame reports its number too.
void RateHand::OnUpdate() {
    const int count = Count();
    if (std::exchange(count_, count) != count && OnReachThreshold) OnReachThreshold(count);
}

// --- Popups -----------------------------------------------------------------------------------------

std::string RatePopup::AndroidMarketUrl() { return "market://details?id=" + std::string(BuildConstant::PackageName); }

void RatePopup::OnShow() {
    InGamePopupBase::OnShow();
    Preferences::SetInt("SHOW_RATE", 1);
    for (int i = 0; i < std::ssize(forms); ++i) forms[std::size_t(i)]->SetActive(i == version);
    if (version != 0) return;
    // Clears the remembered state as well as the picture; otherwise a star left lit by an earlier
    // showing would not play its animation again.
    for (const Ref<RateStar>& star : rateStars) star->SetEmpty();
    RefreshStars(1);
    if (!rateHand) return;
    rateHand->OnReachThreshold = [this](int count) { RefreshStars(count); };
    rateHand->StartShow();
}

void RatePopup::RefreshStars(int starRate) {
    starRate_ = starRate;
    for (int i = 0; i < std::ssize(rateStars); ++i) rateStars[std::size_t(i)]->SetActive(i < starRate);
}

void RatePopup::OnStarRate(int starRate) {
    // The hand goes first, or its next step would overwrite the number that was tapped.
    if (rateHand) rateHand->Hide();
    RefreshStars(starRate);
}

void RatePopup::Rate() {
    // With the config switch on, one to four stars skip the store; with it off, every rating opens
    // it.
    if (starRate_ == 5 || !GameConfigService::IsRatePopupCheat1To4Stars()) Device::OpenLink(AndroidMarketUrl());
    auto& thanks = Popups::Get<ThanksPopup>();
    thanks.Is5StarsRate = starRate_ == 5;
    GoOnTo(thanks);
}

void RatePopup::OnLikeClick() {
    starRate_ = 5;
    Rate();
}
void RatePopup::OnDislikeClick() {
    starRate_ = 1;
    Rate();
}

void ThanksPopup::OnShow() {
    // Passed over without being shown, it still calls the close action, so that whatever waits for
    // the closing goes on.
    if (!coArtKip) return Invoke(onCloseAction);
    InGamePopupBase::OnShow();
    if (fiveStarsField) fiveStarsField->SetActive(Is5StarsRate);
    if (oneToForStarsField) oneToForStarsField->SetActive(!Is5StarsRate);
}

void ThanksPopup::ShowSample() {
    Is5StarsRate = true;
    OnShow();
}

}  // namespace talmo
