#pragma once
#include "engine/motion/tween.h"
#include "engine/ui/graphic.h"
#include "engine/ui/group.h"

namespace talmo {

// How an event is played: its title, pages and arrows come one after the other, then a line asks for a tap.
// Build on base/guide.
class EventGuide : public Component {
    COMPONENT(EventGuide, Component);
    FIELD(Ref<Group>, popupCanvasGr);                     // all of it
    FIELD(Ref<Graphic>, background);
    FIELD(Ref<Graphic>, titleImage);
    FIELD(Ref<Graphic>, tabToContinueTmp);                // asks for the tap
    FIELD(std::vector<Ref<Graphic>>, nextImages);         // arrows between the pages
    FIELD(std::vector<Ref<Group>>, canvasGroups);         // the pages

    std::function<void()> OnComplete;  // once, when it has gone

    void OnShow();
    void OnClose();
    OPERATION(OnShow);
    OPERATION(OnClose);

protected:
    void OnCreate() override;

private:
    void NoteRest();

    struct Arrow {
        Vec3 scale, euler;
    };
    bool knowsRest_ = false;
    Vec3 defaultTitleLocalPos_{0}, defaultContinueTmpLocalPos_{0};
    std::vector<Arrow> defaultNext_;
    std::vector<float> defaultAlphaCanvasGroup_;
    Tween showSeq_;
};

}  // namespace talmo
