/*
 * Plays the opening and closing animations around the plain open and close of PopupBase. Open lets
 * the base show the popup, runs onShowSeq_ and ends in OnCompleteShow; OnClose runs onCloseSeq_
 * and ends in EndClose, which does the real Close. PopupStatus stays Showing during the way out,
 * so an active onCloseSeq_ is what tells a leaving popup from an open one.
 */
#include "app/popups/in_game_popup_base.h"

#include "engine/ui/graphic.h"
#include "engine/ui/group.h"

namespace talmo {

DESCRIBE(InGamePopupBase)

void InGamePopupBase::OnCreate() {
    // The opacity comes from BackgroundAlpha and not from the graphic: 230 of 255 is about 0.9.
    if (background) DefaultBackgroundColor = background->color.WithAlpha(BackgroundAlpha / 255);
    if (!contentCanvasGroup) return;
    DefaultContentAlpha = contentCanvasGroup->alpha;
    DefaultContentLocalScale = contentCanvasGroup->Owner().LocalScale();
}

// A way out leaves the content faded and swollen, so the look noted in OnCreate is put back before
// the next way in. Needs contentCanvasGroup, which Open checks first.
void InGamePopupBase::ResetBeforeOnShowAnim() {
    contentCanvasGroup->alpha = DefaultContentAlpha;
    contentCanvasGroup->Owner().SetLocalScale(DefaultContentLocalScale);
    if (background && IsAnimateBackground()) background->color = DefaultBackgroundColor;
}

void InGamePopupBase::Open(Camera* camera) {
    if (IsShowing()) {
        // Open and not leaving: a second call changes nothing, not even the camera.
        if (!onCloseSeq_.IsActive()) return;
        onCloseSeq_.Kill();  // shown again on its way out
        EndClose(true);
    }
    PopupBase::Open(camera);
    if (!contentCanvasGroup) return OnCompleteShow();
    ResetBeforeOnShowAnim();
    contentCanvasGroup->blocksTouches = false;  // its buttons keep their colours
    onShowSeq_.Kill();
    onShowSeq_ = Tween::Sequence(this).SetRealTime();
    if (background && IsAnimateBackground()) {
        background->color.a = 0;
        onShowSeq_.Insert(0, Tween::To(background, &Graphic::color, DefaultBackgroundColor, 0.2f));
    }
    if (IsAnimateFadeContent()) {
        contentCanvasGroup->alpha = 0.25f;
        onShowSeq_.Insert(0, Tween::Fade(contentCanvasGroup, DefaultContentAlpha, 0.2f));
    }
    if (IsAnimateScaleContent()) {
        contentCanvasGroup->Owner().SetLocalScale(0.25f);
        onShowSeq_.Insert(0, Tween::Scale(contentCanvasGroup, DefaultContentLocalScale, 0.3f));
    }
    onShowSeq_.OnComplete([this] {
        contentCanvasGroup->blocksTouches = true;
        OnCompleteShow();
    });
}

void InGamePopupBase::OnCompleteShow() {
    completeShow_ = true;
    if (auto action = std::exchange(onShowCompleteAction, {})) action();
}

void InGamePopupBase::OnClose() {
    if (PopupStatus == PopupBaseShowingStatus::Closing || onCloseSeq_.IsActive()) return;
    if (onShowSeq_.IsActive()) {  // closed on its way in; whoever waits for the show still hears of it
        onShowSeq_.Kill();
        OnCompleteShow();
    }
    completeShow_ = false;
    // The level goes on as soon as the way out begins; the same call in Close then finds nothing
    // to change.
    PauseLevel(false);
    Invoke(beforOnClose);
    // Put aside, so that an action set during the way out isn't mixed with the one of this show.
    leaving_ = std::exchange(onCloseAction, {});
    if (!contentCanvasGroup || PopupStatus == PopupBaseShowingStatus::None) return EndClose(false);
    contentCanvasGroup->blocksTouches = false;
    onCloseSeq_ = Tween::Sequence(this).SetRealTime().OnComplete([this] { EndClose(false); });
    if (background && IsAnimateBackground()) onCloseSeq_.Insert(0, Tween::Fade(background, 0, 0.2f));
    if (IsAnimateFadeContent()) onCloseSeq_.Insert(0, Tween::Fade(contentCanvasGroup, 0, 0.15f));
    if (IsAnimateScaleContent()) onCloseSeq_.Insert(0, Tween::Scale(contentCanvasGroup, 1.3f, 0.2f));
}

void InGamePopupBase::EndClose(bool isShownAgain) {
    // An action that came during the way out belongs to the next show, if that has begun.
    auto later = std::exchange(onCloseAction, std::exchange(leaving_, {}));
    // Say A waited for this show and ShowThen(B) came on the way out: leaving_ held A and
    // onCloseAction B. They have just changed places, so Close calls A, and B is kept for the next
    // close, or called below if the popup isn't shown again.
    Close();
    OnCompleteClose();
    if (isShownAgain) onCloseAction = std::move(later);
    else if (later) later();
}

}  // namespace talmo
