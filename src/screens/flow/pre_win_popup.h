/*
 * Declares a popup whose timing lies in its fields, so that the cheer can be tuned without
 * touching Show. Times are in seconds from the start of the sequence.
 */
#pragma once
// The cheer between the last catch and what the level brings. It takes no touches and goes by itself.
#include "app/popups/popup_base.h"
#include "engine/motion/figure.h"
#include "engine/motion/tween.h"

namespace talmo {

class Graphic;
class Group;
class Particles;

class PreWinPopup : public PopupBase {
    COMPONENT(PreWinPopup, PopupBase);
    static constexpr std::string_view File = "Pre Win Popup";
    FIELD(Ref<Graphic>, background);
    FIELD(Ref<Rect>, flag);
    FIELD(Ref<Rect>, flag1);
    FIELD(Ref<GameObject>, logo);
    FIELD(std::vector<Ref<Figure>>, mascots);      // one after another
    FIELD(std::vector<Ref<Particles>>, confetti);
    FIELD(Ref<Group>, content);
    // Added to the resting place to get the start, so the two flags come in from opposite sides.
    FIELD(Vec2, flagOffset){-700, -300};
    FIELD(Vec2, flag1Offset){700, -300};
    FIELD(float, flagAnimDuration) = 0.3f;
    FIELD(Curve, flagAnimCurve) = Ease::OutBack;
    // Also sets the length of the cheer, together with delayComplete.
    FIELD(float, bgDuration) = 0.8f;
    FIELD(Curve, bgAnimCurve) = Ease::OutQuint;
    FIELD(float, delayShowLogo) = 0;
    FIELD(float, delayShowFx) = 0.1f;
    FIELD(float, delayBetweenMascots) = 0.1f;
    // Must not be longer than bgDuration plus delayComplete, or the fade would have to start
    // before the sequence does.
    FIELD(float, hideDuration) = 0.15f;            // at the end

    void Show(std::function<void()> onHideCompleteCallback, float delayComplete = 0);
    // Keeps the sample up for 600.8 seconds with the default bgDuration.
    void ShowSample() override { Show({}, 600); }

protected:
    void OnCreate() override;
    void OnDisable() override { showSeq_.Kill(); }
    void PlayOpeningSound() override {}

private:
    void PopIn(GameObject& object, float at);

    Vec2 defaultFlagAnchorPos_{0}, defaultFlag1AnchorPos_{0};
    Tween showSeq_;
};

}  // namespace talmo
