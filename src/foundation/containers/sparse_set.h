#pragma once
#include <algorithm>
#include <span>
#include <vector>

namespace talmo {

// Items side by side in no order of their own; removing one moves the last into its place.
template <class T>
class SparseSet {
public:
    explicit SparseSet(int capacity) : dense_(std::max(capacity, 1)) {}

    int Add(T item) {
        if (count_ == int(dense_.size())) dense_.resize(dense_.size() * 2);
        dense_[count_] = std::move(item);
        return count_++;
    }
    void RemoveAt(int index) {
        if (index >= 0 && index < count_) dense_[index] = dense_[--count_];
    }
    T& operator[](int index) { return dense_[index]; }
    std::span<T> AsSpan() { return {dense_.data(), std::size_t(count_)}; }
    int Count() const { return count_; }

private:
    std::vector<T> dense_;
    int count_ = 0;
};

}  // namespace talmo
