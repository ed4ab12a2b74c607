#include "app/popups/popup_base.h"

#include "app/scenes/scene_controller.h"
#include "engine/ui/pointer.h"

namespace talmo {

DESCRIBE(PopupBase)

using enum PopupBaseShowingStatus;

void PopupBase::OnShow() { Open(Camera::WithTag("UICamera")); }

void PopupBase::OnShow(std::function<void()> onClose) {
    onCloseAction = std::move(onClose);
    OnShow();
}

void PopupBase::OnShowWithCamera(Camera* camera) {
    if (camera) Open(camera);
    else OnShow();
}

void PopupBase::Open(Camera* camera) {
    if (PopupStatus == Showing) return;
    PopupStatus = Showing;
    IsShowingPopup = true;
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
    Input::Select(nullptr);
    Invoke(onShowedAction);
    sortingOrder_ += EffectSortingOrders();
}

void PopupBase::OnClose() { Close(); }

void PopupBase::Close() {
    if (PopupStatus == Closing) return;
    if (PopupStatus == Showing) CountAsClosed();
    PopupStatus = Closing;
    Owner().SetActive(false);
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
    if (PopupStatus == Showing) CountAsClosed();
}

void PopupBase::Invoke(std::function<void()>& action) {
    // It may set the next one.
    const auto call = ClearActionAfterInvoke() ? std::exchange(action, {}) : action;
    if (call) call();
}

}  // namespace talmo
