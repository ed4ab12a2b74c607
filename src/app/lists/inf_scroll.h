#pragma once
// A list of any length that has only as many rows as fit into view. A row that leaves on one side comes back on the
// other one, with what stands there:
//
//     - List: {use: base/long_list, InfScroll: {itemTemplate: template:friends/row, space: [0, 14]}}
//
//     list->OnRow<FriendRow>([this](FriendRow& row, int index) { row.Show(friends_[index]); });
//     list->Init(int(friends_.size()));
#include <limits>

#include "engine/ui/rect.h"

namespace talmo {

class ScrollView;

// One row. The list adds it to copies of a template that has none.
class RecyclableBase : public Component {
    COMPONENT(RecyclableBase, Component);

    int Index = 0;             // what it shows
    bool DisplayFlag = true;   // it is in view
    std::function<void(RecyclableBase& row, int index)> OnRecycleCallback;
    std::function<void(RecyclableBase& row)> OnClick;

    virtual void Init(int newIndex) { OnRecycle(newIndex); }
    virtual void OnRecycle(int newIndex);
    void Click();
    OPERATION(Click);
};

class InfScroll : public Component {
    COMPONENT(InfScroll, Component);
    FIELD(Ref<GameObject>, itemTemplate);       // each row is a copy
    FIELD(Ref<ScrollView>, scrollRect);         // the one on the same object where none is named
    FIELD(bool, useOriginSize) = true;          // the template's
    FIELD(Vec2, itemSize){0};
    FIELD(Vec2, space){0};                      // between two rows
    FIELD(Margins, margins);                    // before the first and after the last
    FIELD(Vec2, defaultItemAnchoredPos){0};     // x of the rows
    FIELD(int, paddingVisibleItems) = 1;        // kept beyond those in view
    FIELD(bool, UpdateFrequently) = true;

    int MaxIndex = 0;  // how many entries there are
    int StartIndex = 0;
    Signal<int, int> OnChangeIndex;  // the entry at the top: the old one, the new one

    // How a row shows an entry. T is a component of the template.
    template <class T>
    void OnRow(std::function<void(T& row, int index)> show) {
        const bool isFirst = !fillRow_;
        fillRow_ = [show = std::move(show)](RecyclableBase& row, int index) {
            show(*row.GetComponent<T>(), index);
        };
        if (isFirst && initialized_) Init(MaxIndex, StartIndex);  // rows that stand already are empty
    }
    std::function<void(RecyclableBase& row)> OnClick;

    bool Init(int newMaxIndex, int newStartIndex = 0);
    void ResetAll();                // before other data come
    void ResetAllNotDisableItems();
    void ForceRefreshItems(Vec2 forceDirection);
    void SetDefaultScrollBarValue(float value);  // 1 is the top
    void ResetBarValue() { SetDefaultScrollBarValue(1); }
    void CalculateCachingIndex();

    int CachingIndex() const { return cachingIndex_; }
    int VisibleItems() const { return visibleItems_; }
    const std::vector<Ref<RecyclableBase>>& Items() const { return items_; }
    ScrollView& ScrollRect();
    Rect& ContentRt();
    Rect& ViewportRt();

    virtual int GetVisibleItems();
    Vec2 GetContentAnchoredPosOfIndex(int index);
    Vec2 GetItemAnchoredPosOfIndex(int index) const;

protected:
    void OnCreate() override;
    void OnUpdate() override;

    // What other things among the rows take of the height.
    virtual float PaddingByForeignObjectsAtPageIndex(int, bool /*firstIndexAsZero*/) const { return 0; }
    virtual float PaddingByForeignObjects() const { return 0; }
    virtual float PaddingByForeignObjectsUnderAnchoredPos(float) const { return 0; }

    GameObject* MakeCopy(GameObject& original);
    void ResetView();

private:
    friend class DetectElement;  // its copy of a row shows an entry as the rows do
    static constexpr int kNone = std::numeric_limits<int>::min();
    float Step() const { return itemSize.y + space.y; }
    float ContentHeight() const;
    float ScrollRoom();
    RecyclableBase& NewRow();
    void FillView(int top);
    void Place(RecyclableBase& row, int index);
    void Recycle(RecyclableBase& row, int index);
    void FollowDown();
    void FollowUp();

    std::function<void(RecyclableBase& row, int index)> fillRow_;
    std::vector<Ref<RecyclableBase>> items_;
    std::vector<RecyclableBase*> hidden_;  // of the step that runs
    int visibleItems_ = 0, cachingIndex_ = 0;
    Vec2 cachedPos_{0};
    float filledHeight_ = 0;
    bool initialized_ = false;
};

// A heading or another object between the rows. It is made once and scrolls along.
class InfScrollLabelBase : public Component {
    COMPONENT(InfScrollLabelBase, Component);

    int PageIndex = 0;                 // the entry before which it stands
    int LabelIndex = 0;
    int DuplicateLabelPageIndex = 0;   // how many stand before the same entry already
    std::function<void(InfScrollLabelBase& label)> OnInitCallback;

    virtual void Init(int newPageIndex, int newLabelIndex, int newDuplicateLabelPageIndex);
};

class InfScrollInsertLabels : public InfScroll {
    COMPONENT(InfScrollInsertLabels, InfScroll);
    FIELD(Ref<GameObject>, labelTemplate);
    FIELD(bool, useOriginLabelSize) = true;
    FIELD(Vec2, labelSize){0};
    FIELD(bool, startFirstIndexIgnoreLabel) = false;  // opened at the first entry, it stands below that entry's labels

    std::function<void(InfScrollLabelBase& label)> OnInitLabel;

    bool Init(int newMaxIndex, int newStartIndex, std::vector<int> labelsPageIndex);
    const std::vector<Ref<InfScrollLabelBase>>& Labels() const { return labels_; }
    Vec2 GetLabelAnchoredPosOfIndex(int pageIndex, int duplicateLabelPageIndex) const;

protected:
    float PaddingByForeignObjectsAtPageIndex(int index, bool firstIndexAsZero) const override;
    float PaddingByForeignObjects() const override;
    float PaddingByForeignObjectsUnderAnchoredPos(float thresholdAnchoredPos) const override;

private:
    float LabelStep() const { return labelSize.y + space.y; }

    std::vector<Ref<InfScrollLabelBase>> labels_;
    std::vector<int> pageIndices_;  // of the labels, sorted
};

}  // namespace talmo
