#pragma once
#include <algorithm>
#include <cstdint>
#include <span>
#include <stdexcept>
#include <vector>

namespace talmo {

struct BitArray {
    explicit BitArray(int length) { Resize(length); }
    void Set(int index, bool value) {
        std::uint32_t& word = bits.at(index / 32);
        word = value ? word | 1u << index % 32 : word & ~(1u << index % 32);
    }
    bool Get(int index) const { return bits.at(index / 32) >> index % 32 & 1; }
    void Resize(int newLength) {
        bits.resize((newLength + 31) / 32);
        Length = newLength;
    }

    std::vector<std::uint32_t> bits;
    int Length = 0;
};

// Items keep their index for life; freed slots are used again, the last freed one first.
template <class T>
class SparseList {
public:
    explicit SparseList(int capacity) : dense_(std::max(capacity, 1)), bitmap_(int(dense_.size())) {}

    int Add(T item) {
        int index;
        if (!freeList_.empty()) {
            index = freeList_.back();
            freeList_.pop_back();
        } else {
            if (count_ == int(dense_.size())) {
                dense_.resize(dense_.size() * 2);
                bitmap_.Resize(int(dense_.size()));
            }
            index = count_++;
        }
        dense_[index] = std::move(item);
        bitmap_.Set(index, true);
        return index;
    }
    void Remove(int index) {
        Get(index) = T{};
        bitmap_.Set(index, false);
        freeList_.push_back(index);
    }
    T& Get(int index) {
        if (!IsValid(index)) throw std::out_of_range("index");
        return dense_[index];
    }
    bool IsValid(int index) const { return index >= 0 && index < bitmap_.Length && bitmap_.Get(index); }
    int Count() const { return count_ - int(freeList_.size()); }
    T& operator[](int index) { return dense_[index]; }
    std::span<T> AsSpan() { return {dense_.data(), std::size_t(count_)}; }  // freed slots hold the default value

private:
    std::vector<T> dense_;
    int count_ = 0;
    std::vector<int> freeList_;
    BitArray bitmap_;
};

}  // namespace talmo
