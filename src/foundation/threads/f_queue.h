/*
 * Keeps a deque behind one mutex: items enter at the back and leave from the front. Answers hold
 * for the moment of the call, so a consumer should test what TryDequeue gives instead of asking
 * IsEmpty first. FLimitQueue works on the same deque and mutex and adds a size check on entry.
 */
#pragma once
#include <algorithm>
#include <deque>
#include <mutex>
#include <optional>
#include <vector>

namespace talmo {

// First in, first out, from any thread.
template <class T>
class FQueue {
public:
    void Enqueue(T item) {
        std::scoped_lock lock(mutex_);
        items_.push_back(std::move(item));
    }
    std::optional<T> TryDequeue() {
        std::scoped_lock lock(mutex_);
        if (items_.empty()) return std::nullopt;
        // The item has to be moved out before pop_front destroys it.
        std::optional<T> item(std::move(items_.front()));
        items_.pop_front();
        return item;
    }
    int Count() const {
        std::scoped_lock lock(mutex_);
        return int(items_.size());
    }
    bool IsEmpty() const { return Count() == 0; }
    bool Contains(const T& item) const {
        std::scoped_lock lock(mutex_);
        return std::find(items_.begin(), items_.end(), item) != items_.end();
    }
    std::vector<T> Snapshot() const {
        std::scoped_lock lock(mutex_);
        return {items_.begin(), items_.end()};
    }

    // Empties it and gives what it held.
    std::vector<T> Clear() {
        std::scoped_lock lock(mutex_);
        std::vector<T> items(std::move_iterator(items_.begin()), std::move_iterator(items_.end()));
        // Moving from the items leaves their slots in the deque, so these still have to go.
        items_.clear();
        return items;
    }
    template <class Items>
    void EnqueueAll(const Items& collection) {
        std::scoped_lock lock(mutex_);
        // One lock for the whole batch keeps other threads' items from landing inside it.
        items_.insert(items_.end(), collection.begin(), collection.end());
    }
    void Remove(const T& item) {  // the first equal one
        std::scoped_lock lock(mutex_);
        auto found = std::find(items_.begin(), items_.end(), item);
        if (found != items_.end()) items_.erase(found);
    }

protected:
    mutable std::mutex mutex_;
    std::deque<T> items_;
};

// Drops its oldest item when an item comes while it holds more than maxSize.
template <class T>
class FLimitQueue : public FQueue<T> {
public:
    explicit FLimitQueue(int maxSize) : maxSize_(maxSize) {}

    void Enqueue(T item) {
        std::scoped_lock lock(this->mutex_);
        // The size is tested before the new item goes in: with maxSize 2, the fourth item drops
        // the first and three remain. The members are used directly because the base Enqueue would
        // lock the same non-recursive mutex again.
        if (int(this->items_.size()) > maxSize_) this->items_.pop_front();
        this->items_.push_back(std::move(item));
    }

private:
    int maxSize_;
};

}  // namespace talmo
