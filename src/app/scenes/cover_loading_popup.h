#pragma once
// Hides the screen while the game changes what it shows. It fades in, runs what was asked for once the screen is
// hidden, shows a bar, and fades out. It runs on real time, so a paused level doesn't stop it.
#include "engine/core/words.h"
#include "engine/motion/tween.h"
#include "foundation/singletons/singleton.h"

namespace talmo {

class Graphic;
class Group;
class Slider;
class Text;

class CoverLoadingPopup : public SingletonDontDestroy<CoverLoadingPopup> {
    COMPONENT(CoverLoadingPopup, SingletonDontDestroy<CoverLoadingPopup>);
    FIELD(Ref<Graphic>, bgSkeletonGraphic);
    FIELD(Ref<Group>, skeletonGraphic);  // a theme's picture; may be missing
    FIELD(Ref<Group>, sliderBarCanvasGroup);
    FIELD(Ref<Slider>, sliderBar);
    FIELD(Ref<Text>, loadingTmp);
    FIELD(float, progressBarDuration) = 0.5f;  // of a cover that ends by itself
    FIELD(float, bonusTime) = 0.1f;            // from the end of the fade-in to the callbacks, of all others

    static inline bool IsShowing = false;

    // Each runs once, at its moment of this cover or of the next one that gets so far.
    std::function<void()> onBeforeCoverAction;  // the screen is hidden
    std::function<void()> onCoverAction;
    std::function<void()> onCoverForLoadSceneAction;
    std::function<void()> onCoverCompleteAction;  // the screen shows again

    void StartCover(const std::string& txtLoading, bool autoEnd, bool showLoading);
    void EndCover(bool showLoading);
    void SetProgress(float progress01);
    void SetDetail(const Words& detail);
    void Setup(std::function<void()> onCoverActionCallback, std::function<void()> onCoverCompleteActionCallback);
    void StartCoverForce();  // runs the callbacks without showing anything
    void SwapTheme(Group& newTheme);

protected:
    void OnCreate() override;
    void OnDisable() override;

private:
    Tween NewSequence();
    static void RunOnce(std::function<void()>& action);
    void RunCoverActions();

    Color colorStart_;
    Tween seq_, swapSeq_;
};

}  // namespace talmo
