/*
 * Opens and closes a popup's canvas and keeps what all popups share: the IsShowingPopup flag, the
 * count in SceneController and a sorting order that goes up with each show. OnShow, ShowThen,
 * GoOnTo and OnShowWithCamera lead to Open, and OnClose leads to Close; a derived class can put
 * its animations around both.
 */
#include "app/popups/popup_base.h"

#include "app/audio/audio_manager.h"
#include "app/scenes/scene_controller.h"
#include "engine/ui/pointer.h"

namespace talmo {

DESCRIBE(PopupBase)

using enum PopupBaseShowingStatus;

// The flag is static and outlives a scene, so a restart has to clear it.
[[maybe_unused]] static const SignalToken restarted =
    SceneController::onRestarted.Add([] { PopupBase::IsShowingPopup = false; });

void PopupBase::OnShow() { Open(Camera::WithTag("UICamera")); }

void PopupBase::ShowThen(std::function<void()> onClosed) {
    if (PopupStatus == Showing && onCloseAction) {  // whoever shows one that is open doesn't replace the first
        // At the close both run, the earlier first; a third caller wraps this pair again.
        onCloseAction = [earlier = std::move(onCloseAction), onClosed = std::move(onClosed)] {
            earlier();
            if (onClosed) onClosed();
        };
    } else {
        onCloseAction = std::move(onClosed);
    }
    OnShow();
}

void PopupBase::GoOnTo(PopupBase& next) {
    // The action is taken away before this popup closes, or that close would run it too early.
    next.ShowThen(std::exchange(onCloseAction, {}));
    OnClose();
}

void PopupBase::OnShowWithCamera(Camera* camera) {
    if (camera) Open(camera);
    else OnShow();
}

void PopupBase::Open(Camera* camera) {
    if (PopupStatus == Showing) return;
    PopupStatus = Showing;
    IsShowingPopup = true;
    // Raised before use: from 0, with 5 orders kept for effects, the first popup gets 1 and the
    // next one 7.
    ++sortingOrder_;
    if (!SceneController::IsNull()) ++SceneController::Instance().PopupShowing;
    if (!canvas) canvas = GetComponent<Canvas>();
    if (canvas) {
        canvas->place = camera ? RenderMode() : CanvasPlace::OverAll;
        canvas->camera = camera;
        canvas->sortingLayer = LayerName();
        canvas->order = sortingOrder_;
    }
    Owner().SetActive(true);
    PauseLevel(true);
    PlayOpeningSound();
    Input::Select(nullptr);
    Invoke(onShowedAction);
    sortingOrder_ += EffectSortingOrders();
}

void PopupBase::OnClose() { Close(); }

void PopupBase::Close() {
    if (PopupStatus == Closing) return;
    // A popup that wasn't showing was never counted, so closing it must not lower the count.
    if (PopupStatus == Showing) CountAsClosed();
    PopupStatus = Closing;
    PauseLevel(false);
    Owner().SetActive(false);
    // Comes last, when the status is already Closing, so that the action may show this same popup
    // again.
    Invoke(onCloseAction);
}

void PopupBase::CountAsClosed() {
    IsShowingPopup = false;
    if (SceneController::IsNull()) return;
    int& showing = SceneController::Instance().PopupShowing;
    showing = std::max(0, showing - 1);
}

// The screen may be covered, and its popups released, while one is open.
void PopupBase::OnDestroy() {
    // Close has already counted off the others. Whoever waits in onCloseAction isn't called from
    // here.
    if (PopupStatus != Showing) return;
    CountAsClosed();
    PauseLevel(false);
}

void PopupBase::PauseLevel(bool pause) {
    if (const auto reason = PausesLevel(); reason && PauseController::GetPauseCondition(*reason) != pause)
        PauseController::SetPauseCondition(*reason, pause);
}

void PopupBase::PlayOpeningSound() {
    if (!AudioManager::IsNull()) AudioManager::Instance().Play(AudioManager::SoundName::Button_Popup);
}

void PopupBase::Invoke(std::function<void()>& action) {
    // It may set the next one.
    const auto call = ClearActionAfterInvoke() ? std::exchange(action, {}) : action;
    if (call) call();
}

}  // namespace talmo
