#pragma once
#include "engine/motion/tween.h"
#include "engine/ui/rect.h"

namespace talmo {

class ScrollView;

// Makes room at the foot of the screen while a banner ad shows there.
class MoveUIToShowBanner : public Component {
    COMPONENT(MoveUIToShowBanner, Component);
    FIELD(Ref<Rect>, rect);
    FIELD(bool, boosterIngame) = false;  // the level's booster bar: it stays a little above the edge
    FIELD(float, duration) = 0.1f;

    // For whoever shows the ads, each time that the banner comes or goes.
    static void SetBanner(bool isShown) { OnReloadBanner(hasBanner_ = isShown); }
    static inline Signal<bool> OnReloadBanner;

    void RefreshUI(bool hasBanner);
    void RefreshUIWithBanner() { RefreshUI(true); }
    void RefreshUIWithoutBanner() { RefreshUI(false); }

protected:
    void OnEnable() override;

private:
    struct Place {
        Vec2 position, offsetMin;
    };
    std::optional<Place> origin_;  // noted the first time
    Tween bannerSeq_;
    static inline bool hasBanner_ = false;
};

// Lies behind a scrolling list and slides against it, more slowly.
class BG_Slide : public Component {
    COMPONENT(BG_Slide, Component);
    FIELD(Ref<Rect>, cv);          // what is seen of it
    FIELD(Ref<Rect>, background);
    FIELD(Ref<ScrollView>, scrollview);
    FIELD(float, paddingBottom) = 0;

protected:
    void OnUpdate() override;
};

}  // namespace talmo
