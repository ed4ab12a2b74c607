#pragma once
// The usual popup: the screen darkens and the content grows into view; on the way out it fades and swells.
// It moves on real time, so that it also does over a paused level.
#include "app/popups/popup_base.h"
#include "engine/motion/tween.h"

namespace talmo {

class Graphic;
class Group;

class InGamePopupBase : public PopupBase {
    COMPONENT(InGamePopupBase, PopupBase);
    FIELD(Ref<Graphic>, background);
    FIELD(Ref<Group>, contentCanvasGroup);  // none: it shows and goes at once
    FIELD(float, BackgroundAlpha) = 230;  // of 255

    std::function<void()> beforOnClose;  // as the way out begins

    void OnClose() override;
    virtual void OnCloseClick() { OnClose(); }  // the cross in the corner
    OPERATION(OnCloseClick);
    bool CompleteShow() const { return completeShow_; }

protected:
    virtual bool IsAnimateBackground() const { return true; }
    virtual bool IsAnimateFadeContent() const { return true; }
    virtual bool IsAnimateScaleContent() const { return true; }

    void OnCreate() override;
    void Open(Camera* camera) override;
    bool IsOnWayOut() const { return onCloseSeq_.IsActive(); }
    virtual void ResetBeforeOnShowAnim();
    virtual void OnCompleteShow();
    virtual void OnCompleteClose() {}

    // How it looks at rest.
    Color DefaultBackgroundColor;
    float DefaultContentAlpha = 1;
    Vec3 DefaultContentLocalScale{1};

private:
    void EndClose(bool isShownAgain);

    Tween onShowSeq_, onCloseSeq_;
    std::function<void()> leaving_;  // onCloseAction, from the moment when the way out begins
    bool completeShow_ = false;
};

}  // namespace talmo
