/*
 * Covers the screen in timed steps and runs the stored actions at fixed moments. StartCover fades
 * in, runs onBeforeCoverAction once hidden and the other cover actions a little later; EndCover
 * fades out and runs onCoverCompleteAction. Both build a sequence in seq_ that replaces the one
 * before, so a cover can be interrupted at any point. The level loader drives the same cover
 * through the LevelCover hooks. Frame::isWorldCovered follows along, and is true only while the
 * world need not be drawn.
 */
#include "app/scenes/cover_loading_popup.h"

#include "app/localization/texts.h"
#include "engine/picture/frame.h"
#include "engine/ui/controls.h"
#include "engine/ui/group.h"
#include "gameplay/run/run_neighbours.h"

namespace talmo {

DESCRIBE(CoverLoadingPopup)

namespace {

// A level that is shown alone has no cover.
const Fill raise(LevelCover::raise, [](std::function<void()> onCovered) {
    if (CoverLoadingPopup::IsNull()) return onCovered();
    CoverLoadingPopup& cover = CoverLoadingPopup::Instance();
    // An action already waiting is taken out and runs first, so raising the cover for a level
    // doesn't lose it.
    cover.onBeforeCoverAction = [before = std::exchange(cover.onBeforeCoverAction, {}), onCovered] {
        if (before) before();
        onCovered();
    };
    // Without autoEnd the cover stays until LevelCover::end is called.
    cover.StartCover("", false, true);
});
const Fill setProgress(LevelCover::setProgress, [](float progress) {
    if (!CoverLoadingPopup::IsNull()) CoverLoadingPopup::Instance().SetProgress(progress);
    // The board's first picture takes longest: it is drawn while the cover still hides it.
    if (progress >= 1) Frame::isWorldCovered = false;
});
const Fill end(LevelCover::end, [] {
    if (!CoverLoadingPopup::IsNull()) CoverLoadingPopup::Instance().EndCover(true);
});

// The target is the colour at the time of this call with another alpha, so a graphic's start
// colour must be set before its fade is made.
Tween FadeColor(const Ref<Graphic>& graphic, float alpha, float duration) {
    return Tween::To(graphic, &Graphic::color, graphic->color.WithAlpha(alpha), duration);
}

}  // namespace

void CoverLoadingPopup::OnCreate() {
    SingletonDontDestroy::OnCreate();
    if (!IsInstance()) return;
    colorStart_ = bgSkeletonGraphic->color;
    loadingTmp->text = ZeroZuzirizo_Shared::Loading___();
}

// However the cover gets disabled, the world has to be drawn again.
void CoverLoadingPopup::OnDisable() { Frame::isWorldCovered = false; }

void CoverLoadingPopup::RunOnce(std::function<void()>& action) {
    // The member is emptied before the call, so an action may store a successor in it without
    // having that wiped, and can't run twice.
    if (auto once = std::exchange(action, {})) once();
}

void CoverLoadingPopup::RunCoverActions() {
    RunOnce(onCoverAction);
    RunOnce(onCoverForLoadSceneAction);
}

Tween CoverLoadingPopup::NewSequence() {
    // Steps of the old sequence that haven't come yet are dropped. Their actions stay in the
    // members and wait for the next cover that reaches them.
    seq_.Kill();
    Frame::isWorldCovered = false;
    return Tween::Sequence(this).SetRealTime();
}

void CoverLoadingPopup::StartCover(const std::string& txtLoading, bool autoEnd, bool showLoading) {
    Tween sequence = NewSequence();
    IsShowing = true;
    sliderBar->SetSilently(0);
    Owner().SetActive(true);
    bgSkeletonGraphic->color = colorStart_;
    sliderBarCanvasGroup->alpha = 0;
    loadingTmp->text = txtLoading.empty() ? ZeroZuzirizo_Shared::Loading___() : txtLoading;
    loadingTmp->color.a = 0;
    if (skeletonGraphic) {
        skeletonGraphic->alpha = 0;
        skeletonGraphic->Owner().SetLocalScale(1.03f);
        skeletonGraphic->Owner().SetActive(showLoading);
    }

    sequence.Insert(0, FadeColor(bgSkeletonGraphic, 1, 0.2f));
    // The last fade-in ends at 0.1 + 0.25 = 0.35 with the loading picture; without it the
    // background is done at 0.2. With the default durations the actions follow at 0.45 and 0.325,
    // or at 0.85 when the bar fills by itself.
    float hiddenAt = showLoading ? 0.35f : 0.225f;
    float actionsAt = hiddenAt + bonusTime;
    if (showLoading) {
        sequence.Insert(0.1f, Tween::Fade(sliderBarCanvasGroup, 1, 0.15f).SetEase(Ease::InQuad));
        sequence.Insert(0.2f, FadeColor(loadingTmp, 1, 0.15f));
        if (skeletonGraphic) {
            sequence.Insert(0.1f, Tween::Fade(skeletonGraphic, 1, 0.2f));
            sequence.Insert(0.1f, Tween::Scale(skeletonGraphic, 1, 0.25f).SetEase(Ease::OutSine));
        }
        if (autoEnd) {
            actionsAt = hiddenAt + progressBarDuration;
            sequence.Insert(hiddenAt, Tween::To(this, [this] { return sliderBar->value; },
                                                [this](float value) { sliderBar->SetSilently(value); }, 1.0f,
                                                progressBarDuration));
        }
    }
    // Nothing may be torn down before this moment, as the player could still see it.
    sequence.InsertCall(hiddenAt, [this] {
        Frame::isWorldCovered = true;
        RunOnce(onBeforeCoverAction);
    });
    sequence.InsertCall(actionsAt, [this] { RunCoverActions(); });
    // The short gap lets the cover actions run before the fade-out replaces this sequence.
    if (autoEnd) sequence.InsertCall(actionsAt + 0.025f, [this, showLoading] { EndCover(showLoading); });
    seq_ = sequence;
}

void CoverLoadingPopup::EndCover(bool showLoading) {
    // This also clears isWorldCovered, so the world is drawn beneath the cover as it fades.
    Tween sequence = NewSequence();
    float end = 0.15f;
    if (showLoading) {
        end = 0.3f;
        sequence.Insert(0, Tween::Fade(sliderBarCanvasGroup, 0, 0.2f));
        sequence.Insert(0, FadeColor(loadingTmp, 0, 0.2f));
        sequence.Insert(0.1f, FadeColor(bgSkeletonGraphic, 0, 0.2f));
        if (skeletonGraphic) sequence.Insert(0.05f, Tween::Fade(skeletonGraphic, 0, 0.15f));
    } else {
        sequence.Insert(0, FadeColor(bgSkeletonGraphic, 0, 0.15f));
    }
    sequence.InsertCall(end, [this] {
        RunOnce(onCoverCompleteAction);
        IsShowing = false;
        Owner().SetActive(false);
    });
    seq_ = sequence;
}

void CoverLoadingPopup::SetProgress(float progress01) { sliderBar->SetSilently(Clamp01(progress01)); }
void CoverLoadingPopup::SetDetail(const Words& detail) { loadingTmp->text = detail; }

void CoverLoadingPopup::Setup(std::function<void()> onCover, std::function<void()> onComplete) {
    // Both are replaced, even by empty functions: a pair that hasn't run yet is dropped.
    onCoverAction = std::move(onCover);
    onCoverCompleteAction = std::move(onComplete);
}

void CoverLoadingPopup::StartCoverForce() {
    RunOnce(onCoverAction);
    RunOnce(onCoverCompleteAction);
}

void CoverLoadingPopup::SwapTheme(Group& newTheme) {
    // The swap has a sequence of its own, so starting or ending a cover doesn't stop it.
    swapSeq_.Kill();
    swapSeq_ = Tween::Sequence(this).SetRealTime();
    if (!skeletonGraphic) return;
    skeletonGraphic->Owner().SetActive(false);
    skeletonGraphic = &newTheme;
    newTheme.alpha = 0;
    newTheme.Owner().SetLocalScale(1.2f);
    swapSeq_.Insert(0, Tween::Fade(newTheme, 1, 0.5f)).Insert(0, Tween::Scale(newTheme, 1, 1));
}

}  // namespace talmo
