/*
 * Pins a copy of one list entry to the edge of the view while the entry's own row is out of sight,
 * and reports when a scroll view starts and stops moving. InitDetectedIndex prepares and fills the
 * copy once; after that each late update finds the row's edge anew and shows, moves or hides the
 * copy.
 */
#include "app/lists/detect_element.h"

#include "engine/core/time.h"
#include "engine/ui/scroll_view.h"

namespace talmo {

DESCRIBE(DetectElement)
DESCRIBE(ScrollStopDetector)

bool DetectElement::MakeCopy() {
    if (!scroll_) scroll_ = GetComponent<InfScroll>();
    if (!scroll_ || !scroll_->itemTemplate) return false;
    if (!parent) parent = scroll_->ScrollRect().GetComponent<Rect>();
    // Made once; later calls reuse it.
    if (!detectedElement) {
        GameObject* copy = Instantiate(*scroll_->itemTemplate, &parent->Owner());
        detectedElement = copy->GetOrAddComponent<RecyclableBase>();
    }
    Rect& rect = *Rect::Of(detectedElement->Owner());
    // Measured before the anchors change and written back after, so the copy keeps the width it
    // had under the template's anchors.
    const float width = rect.Width();
    rect.SetAnchors(Anchors::At(Vec2(0.5f)));
    rect.SetPivot(Vec2(0.5f));
    rect.size.x = width;
    return true;
}

void DetectElement::InitDetectedIndex(int index, bool isDetect) {
    autoDetect_ = isDetect && MakeCopy();
    if (!detectedElement) return;
    detectedElement->Index = index;
    // Must be there before Init, which fills the copy through it.
    if (scroll_) detectedElement->OnRecycleCallback = scroll_->fillRow_;
    detectedElement->Owner().SetActive(true);  // its hooks run before it is filled
    detectedElement->Init(index);
    Pin(Edge::None);
}

void DetectElement::OnLateUpdate() {
    // The flag also vouches for scroll_, parent and detectedElement, which the steps below use
    // unchecked.
    if (autoDetect_) Pin(EdgeOf(detectedElement->Index));
}

float DetectElement::PlaceAt(Edge edge) const {
    // In a view 1000 high with a top margin of 20 and rows of 100, this is 500 - 20 - 50 = 430.
    // The bottom place is then -430, or -350 with a coveredFoot of 80.
    const float way = scroll_->ViewportRt().Height() / 2 - scroll_->margins.top - scroll_->itemSize.y / 2;
    return edge == Edge::Top ? way : coveredFoot - way;
}

// The edge behind which the entry's row has gone.
DetectElement::Edge DetectElement::EdgeOf(int index) {
    // Keeps a row that rests right at the edge from counting as gone through rounding.
    constexpr float kRounding = 1;
    int lowest = scroll_->MaxIndex, highest = 0;
    for (RecyclableBase* row : scroll_->Items()) {
        lowest = std::min(lowest, row->Index);
        highest = std::max(highest, row->Index);
        if (row->Index != index) continue;
        const float y = parent->FromWorld(Rect::Of(row->Owner())->WorldCenter()).y - parent->Area().Center().y;
        if (y > PlaceAt(Edge::Top) + kRounding) return onlyBottom ? Edge::None : Edge::Top;
        return y < PlaceAt(Edge::Bottom) - kRounding ? Edge::Bottom : Edge::None;
    }
    // No row shows the entry, so its number decides: with rows 5 to 12, entry 20 lies below and
    // entry 2 above.
    if (index > highest) return Edge::Bottom;
    return index < lowest && !onlyBottom ? Edge::Top : Edge::None;
}

void DetectElement::Pin(Edge edge) {
    detectedElement->Owner().SetActive(edge != Edge::None);
    if (edge != Edge::None) Rect::Of(detectedElement->Owner())->position = {0, PlaceAt(edge)};
    if (topCover) topCover->SetActive(edge == Edge::Top);
    if (bottomCover) bottomCover->SetActive(edge == Edge::Bottom);
}

void ScrollStopDetector::OnUpdate() {
    const ScrollView* view = GetComponent<ScrollView>();
    if (!view) return;
    if (glm::length(view->Velocity()) > stopThreshold) {
        // Only unbroken rest counts. With the default delay and frames of 0.03 s, the fourth slow
        // frame in a row raises onScrollStop.
        stopTimer_ = 0;
        if (!std::exchange(isScrolling_, true)) onScrolling.Raise();
    } else if (isScrolling_ && (stopTimer_ += Time::UnscaledDelta()) >= delayAfterStop) {
        isScrolling_ = false;
        stopTimer_ = 0;
        onScrollStop.Raise();
    }
}

}  // namespace talmo
