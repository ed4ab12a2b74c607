#pragma once
#include <algorithm>
#include <cstdint>
#include <tuple>
#include <utility>
#include <vector>

namespace talmo {

// Smallest priority first; equal ones in the order in which they came.
template <class TItem, class TPriority>
class PriorityQueue {
public:
    int Count() const { return int(heap_.size()); }

    void Enqueue(TItem item, TPriority priority) {
        heap_.push_back({std::move(item), std::move(priority), sequenceCounter_++});
        SiftUp(heap_.size() - 1);
    }
    bool TryPeek(TItem& item, TPriority& priority) const {
        std::tie(item, priority) =
            heap_.empty() ? std::pair<TItem, TPriority>{} : std::pair(heap_[0].item, heap_[0].priority);
        return !heap_.empty();
    }
    bool TryDequeue(TItem& item, TPriority& priority) {
        if (!TryPeek(item, priority)) return false;
        RemoveAt(0);
        return true;
    }
    bool Contains(const TItem& item) const { return IndexOf(item) < heap_.size(); }
    bool Remove(const TItem& item) {  // one such item
        std::size_t index = IndexOf(item);
        if (index == heap_.size()) return false;
        RemoveAt(index);
        return true;
    }
    void RemoveByPriority(const TPriority& priority) {
        std::erase_if(heap_, [&](const QueueItem& queued) {
            return !(queued.priority < priority) && !(priority < queued.priority);
        });
        for (std::size_t i = heap_.size() / 2; i-- > 0;) SiftDown(i);
    }
    void Clear() {
        heap_.clear();
        sequenceCounter_ = 0;
    }
    // In the heap's own order, not by priority.
    std::vector<std::pair<TItem, TPriority>> GetAllItems() const {
        std::vector<std::pair<TItem, TPriority>> all;
        for (const QueueItem& queued : heap_) all.emplace_back(queued.item, queued.priority);
        return all;
    }
    void SetItems(const std::vector<std::pair<TItem, TPriority>>& newItems) {
        heap_.clear();
        for (const auto& [item, priority] : newItems) Enqueue(item, priority);
    }

private:
    struct QueueItem {
        TItem item;
        TPriority priority;
        std::int64_t sequenceNumber;
        bool operator<(const QueueItem& other) const {
            return std::tie(priority, sequenceNumber) < std::tie(other.priority, other.sequenceNumber);
        }
    };

    std::size_t IndexOf(const TItem& item) const {
        return std::find_if(heap_.begin(), heap_.end(), [&](const QueueItem& queued) { return queued.item == item; }) -
               heap_.begin();
    }
    void RemoveAt(std::size_t index) {
        if (index + 1 < heap_.size()) heap_[index] = std::move(heap_.back());
        heap_.pop_back();
        if (index >= heap_.size()) return;
        SiftDown(index);
        SiftUp(index);
    }
    void SiftUp(std::size_t i) {
        for (; i > 0 && heap_[i] < heap_[(i - 1) / 2]; i = (i - 1) / 2) std::swap(heap_[i], heap_[(i - 1) / 2]);
    }
    void SiftDown(std::size_t i) {
        while (true) {
            std::size_t smallest = i;
            for (std::size_t child : {2 * i + 1, 2 * i + 2})
                if (child < heap_.size() && heap_[child] < heap_[smallest]) smallest = child;
            if (smallest == i) return;
            std::swap(heap_[i], heap_[smallest]);
            i = smallest;
        }
    }

    std::vector<QueueItem> heap_;
    std::int64_t sequenceCounter_ = 0;
};

}  // namespace talmo
