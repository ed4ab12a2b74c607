/*
 * Lifts a rect while a banner shows, and slides a background along with a scroll view.
 */
#include "app/widgets/move_ui_to_show_banner.h"

#include "data/config/game_config.h"
#include "engine/core/listening.h"
#include "engine/ui/scroll_view.h"

namespace talmo {

DESCRIBE(MoveUIToShowBanner)
DESCRIBE(BG_Slide)

void MoveUIToShowBanner::OnEnable() {
    // Noted once only: at a later enabling the rect may already be lifted, and the lifts would add
    // up.
    if (rect && !origin_) origin_ = {rect->position, rect->OffsetMin()};
    ListenWhileEnabled(OnReloadBanner, this, &MoveUIToShowBanner::RefreshUI);
    RefreshUI(hasBanner_);
}

void MoveUIToShowBanner::RefreshUI(bool hasBanner) {
    constexpr float kBannerHeight = 160;
    if (!rect || !origin_) return;
    const float withoutBanner = boosterIngame ? GameConfig::Now().BOOSTER_ANCHOR_WITHOUT_BANNER : 0;
    const float lift = hasBanner ? kBannerHeight : withoutBanner;
    bannerSeq_.Kill();
    // A rect stretched over the full height gives up room at its lower edge at once; another one
    // moves up as a whole.
    if (rect->anchor.min.y == 0 && rect->anchor.max.y == 1)
        rect->SetOffsets(origin_->offsetMin + Vec2(0, lift), rect->OffsetMax());
    else
        bannerSeq_ = Tween::MoveRect(rect, origin_->position + Vec2(0, lift), duration);
}

void BG_Slide::OnUpdate() {
    if (!background || !scrollview || !cv) return;
    const float hidden = background->Height() + paddingBottom - cv->Height();
    // With 400 hidden and no padding, y goes from 0 to -400 as the scroll position goes from 0 to
    // 1.
    background->SetPosition({0, paddingBottom - scrollview->NormalizedPosition().y * hidden});
}

}  // namespace talmo
