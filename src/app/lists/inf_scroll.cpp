/*
 * Shows a long list with a small pool of rows. Init sizes the content for all entries, moves it to
 * the start entry and lets FillView hand entries to the rows. From then on CalculateCachingIndex
 * compares the content's position with that of the step before and moves rows that left the view
 * to the other end. Nothing is recycled before Init, nor between a reset and the next Init.
 */
#include "app/lists/inf_scroll.h"

#include <algorithm>

#include "engine/ui/scroll_view.h"

namespace talmo {

DESCRIBE(RecyclableBase)
DESCRIBE(InfScroll)

void RecyclableBase::OnRecycle(int newIndex) {
    if (OnRecycleCallback) OnRecycleCallback(*this, newIndex);
}
void RecyclableBase::Click() {
    if (OnClick) OnClick(*this);
}

ScrollView& InfScroll::ScrollRect() {
    if (!scrollRect) scrollRect = GetComponent<ScrollView>();
    return *scrollRect;
}
Rect& InfScroll::ContentRt() { return *ScrollRect().content; }
Rect& InfScroll::ViewportRt() { return ScrollRect().Viewport(); }

void InfScroll::OnCreate() {
    // A template that stands in the scene itself would otherwise show up as an extra row.
    if (itemTemplate && !itemTemplate->IsPrototype()) itemTemplate->SetActive(false);
}

// --- Places. They count from the top of the content downwards, below zero; the content moves up as one scrolls.

int InfScroll::GetVisibleItems() {
    // With a view 1000 high, rows of 150 and a padding of 1 this gives 7 + 1 = 8. The lower bound
    // of 1 avoids a division by zero.
    return paddingVisibleItems + int(std::ceil(ViewportRt().Height() / std::max(itemSize.y, 1.0f)));
}

float InfScroll::ContentHeight() const {
    return margins.top + itemSize.y * float(MaxIndex) + space.y * float(std::max(MaxIndex - 1, 0)) + margins.bottom +
           PaddingByForeignObjects();
}

float InfScroll::ScrollRoom() { return std::max(0.0f, ContentHeight() - ViewportRt().Height()); }

Vec2 InfScroll::GetContentAnchoredPosOfIndex(int index) {
    // Entry 0 leaves the margin out, so the list opens with it in view. With a margin of 20, rows
    // of 100 and a space of 10, entry 3 gives 330 + 20 = 350, unless the scroll room ends earlier.
    const float depth = Step() * float(index) + (index != 0 ? margins.top : 0) + PaddingByForeignObjectsAtPageIndex(index, true);
    return {ContentRt().position.x, std::min(depth, ScrollRoom())};
}

Vec2 InfScroll::GetItemAnchoredPosOfIndex(int index) const {
    // The middle of the row: with the same sizes, entry 2 lies at -(20 + 50 + 220) = -290.
    return {defaultItemAnchoredPos.x, -(margins.top + itemSize.y / 2 + Step() * float(index) +
                                        PaddingByForeignObjectsAtPageIndex(index, false))};
}

// --- Rows

GameObject* InfScroll::MakeCopy(GameObject& original) {
    GameObject* copy = Instantiate(original, &ContentRt().Owner());
    Rect& rect = *Rect::Of(*copy);
    // Middle pivot and top anchors make position.y the distance of the middle from the content's
    // top, which the visibility test relies on.
    rect.pivot = Vec2(0.5f);
    rect.anchor.min.y = rect.anchor.max.y = 1;
    return copy;
}

RecyclableBase& InfScroll::NewRow() {
    GameObject* copy = MakeCopy(*itemTemplate);
    auto& row = *copy->GetOrAddComponent<RecyclableBase>();
    // Matches no entry, so FillView is sure to fill the row.
    row.Index = kNone;
    Rect::Of(*copy)->size.y = itemSize.y;
    if (!useOriginSize) Rect::Of(*copy)->size.x = itemSize.x;
    return row;
}

void InfScroll::Place(RecyclableBase& row, int index) {
    Rect::Of(row.Owner())->SetPosition(GetItemAnchoredPosOfIndex(index));
    row.Index = index;
}

void InfScroll::Recycle(RecyclableBase& row, int index) {
    // Filled before it is placed: during the callback row.Index is still the old entry. FillView
    // does it the other way round.
    row.OnRecycle(index);
    Place(row, index);
}

bool InfScroll::Init(int newMaxIndex, int newStartIndex) {
    // Until FillView sets it again, CalculateCachingIndex returns at once.
    initialized_ = false;
    MaxIndex = newMaxIndex;
    if (useOriginSize) itemSize = itemTemplate->GetComponent<Rect>()->size;
    Rect& content = ContentRt();
    content.anchor.min.y = content.anchor.max.y = 1;
    content.SetPivot({0.5f, 1});
    content.SetSize({content.Width(), ContentHeight()});
    StartIndex = std::clamp(newStartIndex, 0, std::max(MaxIndex - 1, 0));
    // Leftover momentum would carry the list away from the new position.
    ScrollRect().Stop();
    content.SetPosition(GetContentAnchoredPosOfIndex(StartIndex));
    visibleItems_ = GetVisibleItems();
    for (int i = std::min(visibleItems_, MaxIndex); i < int(items_.size()); ++i) Destroy(&items_[i]->Owner());
    items_.resize(std::min(int(items_.size()), std::min(visibleItems_, MaxIndex)));
    // Forces every row to be filled anew, since the data may differ under the same numbers.
    for (const auto& row : items_) row->Index = kNone;
    FillView(StartIndex);
    return true;
}

// A row that shows one of these entries already stays as it is; the others take what is missing.
void InfScroll::FillView(int top) {
    filledHeight_ = ViewportRt().Height();
    // Near the end the range moves up to stay full: of 100 entries with 8 rows, top 96 gives 92 to
    // 99. A list shorter than the view starts at 0.
    const int count = std::min(visibleItems_, MaxIndex), first = std::max(0, std::min(top, MaxIndex - visibleItems_));
    while (int(items_.size()) < count) items_.push_back(&NewRow());
    int missing = first;
    for (const auto& row : items_) {
        // Rows within the range stay. If the range is 3 to 6 and rows show 3, 4 and 5, missing
        // runs past them and the free row gets 6.
        if (row->Index >= first && row->Index < first + count) continue;
        while (std::ranges::any_of(items_, [=](const auto& other) { return other->Index == missing; })) ++missing;
        row->OnRecycleCallback = fillRow_;
        row->OnClick = OnClick;
        row->Owner().SetActive(true);
        Place(*row, missing);
        row->Init(missing);
    }
    cachedPos_ = ContentRt().position;
    initialized_ = true;
    CalculateCachingIndex();
}

// --- Scrolling

void InfScroll::OnUpdate() {
    // The view's height changed since the last filling; a higher one needs more rows.
    if (initialized_ && ViewportRt().Height() != filledHeight_) {
        visibleItems_ = std::max(visibleItems_, GetVisibleItems());  // a lower list keeps its rows
        FillView(cachingIndex_);
    }
    if (UpdateFrequently) CalculateCachingIndex();
}

void InfScroll::ForceRefreshItems(Vec2 forceDirection) {
    // Shifts the remembered position, not the content. A positive y therefore makes the next
    // comparison look like a move back up.
    cachedPos_ += forceDirection;
    CalculateCachingIndex();
}

void InfScroll::CalculateCachingIndex() {
    if (!initialized_ || items_.empty()) return;
    const Vec2 position = ContentRt().position, moved = position - cachedPos_;
    cachedPos_ = position;
    const float depth = position.y, viewHeight = ViewportRt().Height();
    // Reverses GetContentAnchoredPosOfIndex: depth 350 less the margin of 20, divided by a step of
    // 110, is entry 3.
    const int top = std::max(0, int((depth - margins.top - PaddingByForeignObjectsUnderAnchoredPos(depth)) / Step()));
    if (const int before = std::exchange(cachingIndex_, top); before != top) OnChangeIndex(before, top);
    if (int(items_.size()) < visibleItems_) return;  // all of them are there

    hidden_.clear();
    for (const auto& row : items_) {
        const float middle = Rect::Of(row->Owner())->position.y, half = itemSize.y / 2;
        // A row counts as seen while any part touches the view. One with its middle at -290 and a
        // height of 100 spans 240 to 340: at depth 300 it is seen, at 341 no longer.
        row->DisplayFlag = depth <= -(middle - half) && depth + viewHeight >= -(middle + half);
        if (!row->DisplayFlag) hidden_.push_back(row);
    }
    if (hidden_.size() == items_.size()) {  // a jump past all rows
        // The same limit as in FillView, so that the last row gets no entry beyond the end.
        const int first = std::max(0, std::min(cachingIndex_, MaxIndex - visibleItems_));
        for (std::size_t i = 0; i < items_.size(); ++i) Recycle(*items_[i], first + int(i));
    } else if (!hidden_.empty() && moved.y > 0) {
        FollowDown();
    } else if (!hidden_.empty() && moved.y < 0) {
        FollowUp();
    }
    // The flag tells rows apart only within this step.
    for (const auto& row : items_) row->DisplayFlag = true;
}

// Rows that left at the top go on below the last one, and the other way round.
void InfScroll::FollowDown() {
    int firstSeen = MaxIndex, last = 0;
    for (const auto& row : items_) {
        last = std::max(last, row->Index);
        if (row->DisplayFlag) firstSeen = std::min(firstSeen, row->Index);
    }
    std::sort(hidden_.begin(), hidden_.end(), [](auto* a, auto* b) { return a->Index < b->Index; });
    // Of rows 0 to 7 with 0 and 1 gone at the top and 7 still waiting below, 0 becomes 8 and 1
    // becomes 9, while 7 stays because it lies after the first one seen. At the last entry nothing
    // moves any more.
    for (RecyclableBase* row : hidden_)
        if (last < MaxIndex - 1 && row->Index < firstSeen) Recycle(*row, ++last);
}

void InfScroll::FollowUp() {
    int lastSeen = 0, first = MaxIndex;
    for (const auto& row : items_) {
        first = std::min(first, row->Index);
        if (row->DisplayFlag) lastSeen = std::max(lastSeen, row->Index);
    }
    // The lowest row goes first: of rows 3 to 10 with 10 out of view, 10 becomes 2.
    std::sort(hidden_.begin(), hidden_.end(), [](auto* a, auto* b) { return a->Index > b->Index; });
    for (RecyclableBase* row : hidden_)
        if (first > 0 && row->Index > lastSeen) Recycle(*row, --first);
}

void InfScroll::SetDefaultScrollBarValue(float value) {
    ScrollRect().Stop();
    ScrollRect().SetVerticalPosition(value);
}

// Keeps the rows for reuse; the next Init gives them entries again.
void InfScroll::ResetView() {
    for (const auto& row : items_) {
        row->DisplayFlag = true;
        row->Index = 0;
    }
    ScrollRect().Stop();
    initialized_ = false;
}

void InfScroll::ResetAll() {
    ResetView();
    // The rows are only hidden; FillView switches them on again after the next Init.
    for (const auto& row : items_) row->Owner().SetActive(false);
    ContentRt().SetPosition({ContentRt().position.x, 0});
    ContentRt().SetSize({ContentRt().Width(), 0});
}

void InfScroll::ResetAllNotDisableItems() { ResetView(); }

}  // namespace talmo
