#pragma once
#include "app/lists/inf_scroll.h"

namespace talmo {

// Keeps one entry of a list in sight, such as the player's own: while its row is out of view, a copy stands at the
// edge behind which it lies, where the list's first or last row rests. It belongs on the list's own object.
class DetectElement : public Component {
    COMPONENT(DetectElement, Component);
    FIELD(Ref<Rect>, parent);                  // where the copy lives; none: over the list
    FIELD(float, coveredFoot) = 0;             // how much of the list lies below something else
    FIELD(Ref<RecyclableBase>, detectedElement);  // none: a copy of the list's template
    FIELD(bool, onlyBottom) = true;
    FIELD(Ref<GameObject>, topCover);          // shown while the copy stands at the top, or at the bottom
    FIELD(Ref<GameObject>, bottomCover);

    void InitDetectedIndex(int index, bool isDetect = true);

protected:
    void OnLateUpdate() override;

private:
    enum class Edge { None, Top, Bottom };
    bool MakeCopy();
    float PlaceAt(Edge edge) const;            // from the middle of the view
    Edge EdgeOf(int index);
    void Pin(Edge edge);

    Ref<InfScroll> scroll_;
    bool autoDetect_ = false;
};

// Tells when a scroll view begins to move and when it has come to rest.
class ScrollStopDetector : public Component {
    COMPONENT(ScrollStopDetector, Component);
    FIELD(float, stopThreshold) = 10;     // units a second
    FIELD(float, delayAfterStop) = 0.1f;
    FIELD(Signal<>, onScrollStop);
    FIELD(Signal<>, onScrolling);

protected:
    void OnUpdate() override;

private:
    bool isScrolling_ = false;
    float stopTimer_ = 0;
};

}  // namespace talmo
