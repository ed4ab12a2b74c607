/*
 * Puts labels between the rows of the recycled list. Unlike rows, each label has its own object.
 * The three padding overrides tell the base class how much height labels take, so that rows,
 * content height and top entry make room for them. They work from the sorted page indices and, for
 * the top entry, from the labels' actual places.
 */
#include <algorithm>

#include "app/lists/inf_scroll.h"

namespace talmo {

DESCRIBE(InfScrollLabelBase)
DESCRIBE(InfScrollInsertLabels)

void InfScrollLabelBase::Init(int newPageIndex, int newLabelIndex, int newDuplicateLabelPageIndex) {
    PageIndex = newPageIndex;
    LabelIndex = newLabelIndex;
    DuplicateLabelPageIndex = newDuplicateLabelPageIndex;
    if (OnInitCallback) OnInitCallback(*this);
}

float InfScrollInsertLabels::PaddingByForeignObjectsAtPageIndex(int index, bool firstIndexAsZero) const {
    // Lets a list opened at entry 0 start at the very top, with that entry's labels in view.
    if (index == 0 && !startFirstIndexIgnoreLabel && firstIndexAsZero) return 0;
    // Counts labels before this entry or an earlier one: with pages 0, 3 and 3, entry 2 has one
    // above it and entry 3 has three.
    const auto last = std::upper_bound(pageIndices_.begin(), pageIndices_.end(), index);
    return LabelStep() * float(last - pageIndices_.begin());
}

float InfScrollInsertLabels::PaddingByForeignObjects() const { return LabelStep() * float(pageIndices_.size()); }

float InfScrollInsertLabels::PaddingByForeignObjectsUnderAnchoredPos(float thresholdAnchoredPos) const {
    const auto passed = std::count_if(labels_.begin(), labels_.end(), [&](const auto& label) {
        // A label counts once its upper edge is reached: middle at -100 and height 40 means from
        // depth 80 on.
        return -(Rect::Of(label->Owner())->position.y + labelSize.y / 2) <= thresholdAnchoredPos;
    });
    return LabelStep() * float(passed);
}

// Below the row before it, and below the labels that stand there already.
Vec2 InfScrollInsertLabels::GetLabelAnchoredPosOfIndex(int pageIndex, int duplicateLabelPageIndex) const {
    // Works for page 0 too: with rows of 100, space 10, margin 20 and labels of 40, row -1 lies at
    // 40 and the label at -40, its upper edge right at the margin.
    const Vec2 row = GetItemAnchoredPosOfIndex(pageIndex - 1);
    return {row.x, row.y - (itemSize.y / 2 + labelSize.y / 2 + space.y + LabelStep() * float(duplicateLabelPageIndex))};
}

bool InfScrollInsertLabels::Init(int newMaxIndex, int newStartIndex, std::vector<int> labelsPageIndex) {
    if (useOriginLabelSize) labelSize = labelTemplate->GetComponent<Rect>()->size;
    std::sort(labelsPageIndex.begin(), labelsPageIndex.end());
    // Must be set, sorted, before the base Init, which already asks for the paddings.
    pageIndices_ = std::move(labelsPageIndex);
    if (!InfScroll::Init(newMaxIndex, newStartIndex)) return false;

    for (std::size_t i = pageIndices_.size(); i < labels_.size(); ++i) Destroy(&labels_[i]->Owner());
    labels_.resize(std::min(labels_.size(), pageIndices_.size()));
    while (labels_.size() < pageIndices_.size())
        labels_.push_back(MakeCopy(*labelTemplate)->GetOrAddComponent<InfScrollLabelBase>());

    int before = -1, duplicate = 0;
    for (std::size_t i = 0; i < labels_.size(); ++i) {
        // With 10 entries, pages 15 and 20 both become 11, and the second stands below the first
        // as its duplicate.
        const int page = std::min(pageIndices_[i], newMaxIndex + 1);
        duplicate = i > 0 && page == before ? duplicate + 1 : 0;
        before = page;
        InfScrollLabelBase& label = *labels_[i];
        label.OnInitCallback = OnInitLabel;
        Rect::Of(label.Owner())->SetPosition(GetLabelAnchoredPosOfIndex(page, duplicate));
        label.Owner().SetActive(true);
        label.Init(page, int(i), duplicate);
    }
    return true;
}

}  // namespace talmo
