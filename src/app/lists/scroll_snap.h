#pragma once
// Pages side by side, of which one is in view. A swipe brings the next; a drag upwards moves the list around them.
#include "engine/motion/tween.h"
#include "engine/ui/pointer.h"
#include "engine/ui/rect.h"

namespace talmo {

class ScrollView;

class ScrollSnap : public Component, public DragListener {
    COMPONENT(ScrollSnap, Component);
    FIELD(Ref<Rect>, content);      // its children, each as wide as this, are the pages
    FIELD(float, spacing) = 0;      // from one to the next
    FIELD(float, duration) = 0.25f;
    FIELD(Signal<int>, onChange);   // the page that comes into view

    static inline bool IsSwiping = false;  // whatever lies below doesn't turn its own pages meanwhile

    int Page() const { return page_; }
    void GoTo(int page, bool animated = true);

    void OnDragReady(const PointerEvent& event) override;
    void OnDragBegin(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnDragEnd(const PointerEvent& event) override;

protected:
    void OnDisable() override;

private:
    float Width() const { return Rect::Of(Owner())->Width() + spacing; }
    int Pages() const;
    ScrollView* Around() const;

    int page_ = 0;
    bool swipes_ = false;
    float moved_ = 0;
    Tween turning_;
};

}  // namespace talmo
