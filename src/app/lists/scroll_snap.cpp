/*
 * Moves a strip of pages sideways under the finger and leaves other drags to the scroll view
 * around it. OnDragBegin decides once which of the two a drag is and keeps the answer in swipes_,
 * which OnDrag and OnDragEnd follow. OnDrag records the distance in moved_; OnDragEnd turns it
 * into a page for GoTo.
 */
#include "app/lists/scroll_snap.h"

#include "engine/ui/scroll_view.h"

namespace talmo {

DESCRIBE(ScrollSnap)

int ScrollSnap::Pages() const {
    return int(std::ranges::count_if(content->Owner().Children(), [](const GameObject* page) { return page->IsActive(); }));
}
ScrollView* ScrollSnap::Around() const {
    const GameObject* parent = Owner().Parent();
    return parent ? parent->GetComponentInParent<ScrollView>() : nullptr;
}

void ScrollSnap::GoTo(int page, bool animated) {
    // Without active pages Pages() - 1 is -1; max keeps the upper bound at 0, since std::clamp
    // needs ordered bounds.
    page = std::clamp(page, 0, std::max(0, Pages() - 1));
    const bool isNew = std::exchange(page_, page) != page;
    const float x = -Width() * float(page);
    turning_.Kill();
    if (animated) turning_ = Tween::MoveRect(content, Axis::X, x, duration).SetEase(Ease::OutQuad).SetRealTime();
    else content->SetPosition({x, content->position.y});
    if (isNew) onChange(page);
}

void ScrollSnap::OnDragReady(const PointerEvent& event) {
    if (ScrollView* list = Around()) list->OnDragReady(event);
}

void ScrollSnap::OnDragBegin(const PointerEvent& event) {
    const Vec2 way = event.position - event.pressedAt;
    swipes_ = std::abs(way.x) > std::abs(way.y);
    if (swipes_) turning_.Kill();
    else if (ScrollView* list = Around()) list->OnDragBegin(event);
    IsSwiping = swipes_;
}

void ScrollSnap::OnDrag(const PointerEvent& event) {
    if (!swipes_) {
        if (ScrollView* list = Around()) list->OnDrag(event);
        return;
    }
    Rect& own = *Rect::Of(Owner());
    moved_ = own.FromScreen(event.position).x - own.FromScreen(event.pressedAt).x;
    const bool isPastTheEnd = moved_ > 0 ? page_ == 0 : page_ >= Pages() - 1;
    // Beyond either end content follows at 0.3 of the distance: 100 to the right on page 0 moves
    // it by 30.
    content->SetPosition({-Width() * float(page_) + moved_ * (isPastTheEnd ? 0.3f : 1), content->position.y});
}

void ScrollSnap::OnDragEnd(const PointerEvent& event) {
    // With a Width() of 1000, -200 passes the limit of 150 and gives page_ + 1; -100 returns to
    // the same page.
    if (swipes_) GoTo(page_ - (std::abs(moved_) > Width() * 0.15f ? (moved_ > 0) - (moved_ < 0) : 0));
    else if (ScrollView* list = Around()) list->OnDragEnd(event);
    swipes_ = IsSwiping = false;
}

void ScrollSnap::OnDisable() {
    if (swipes_) IsSwiping = false;
    swipes_ = false;
}

}  // namespace talmo
