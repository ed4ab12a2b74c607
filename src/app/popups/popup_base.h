#pragma once
// A popup: a canvas of its own, shown above every popup that was shown before it. popups_loader.h finds it.
//
//     popup.ShowThen([this] { Refresh(); });  // runs once, when the player has closed it
#include <optional>

#include "app/scenes/pause_controller.h"
#include "engine/ui/canvas.h"

namespace talmo {

ENUM(PopupBaseShowingStatus, None = 0, Showing = 1, Closing = 2)

class PopupBase : public Component {
    COMPONENT(PopupBase, Component);
    FIELD(Ref<Canvas>, canvas);  // none: the one on the same object

    // Of any popup: set by each show and cleared by each close. SceneController::PopupShowing counts the open ones.
    static inline bool IsShowingPopup = false;

    PopupBaseShowingStatus PopupStatus = PopupBaseShowingStatus::None;

    // For one show, unless ClearActionAfterInvoke says otherwise.
    std::function<void()> onShowedAction;
    std::function<void()> onCloseAction;
    std::function<void()> onShowCompleteAction;  // the opening animation has ended

    virtual void OnShow();
    void ShowThen(std::function<void()> onClosed);
    void GoOnTo(PopupBase& next);  // who waits for this popup to close waits for that one now
    void OnShowWithCamera(Camera* camera);  // none: the interface's own
    virtual void OnClose();
    OPERATION(OnClose);

    bool IsShowing() const { return PopupStatus == PopupBaseShowingStatus::Showing; }
    virtual void ShowSample() { OnShow(); }  // filled as a player may see it, for `./play --show Popups/NAME`
    virtual bool Destroyable() const { return true; }  // may go while the screen is covered

protected:
    virtual int EffectSortingOrders() const { return 0; }  // kept free above it for its particles
    virtual CanvasPlace RenderMode() const { return CanvasPlace::BeforeCamera; }
    virtual std::string LayerName() const { return "UIFront"; }
    virtual bool ClearActionAfterInvoke() const { return true; }
    virtual std::optional<PauseConditionType> PausesLevel() const { return {}; }  // from its show to its close
    virtual void PlayOpeningSound();

    virtual void Open(Camera* camera);
    void Close();
    void PauseLevel(bool pause);
    void Invoke(std::function<void()>& action);  // and drops it
    void OnDestroy() override;

private:
    void CountAsClosed();

    static inline int sortingOrder_ = 0;
};

}  // namespace talmo
