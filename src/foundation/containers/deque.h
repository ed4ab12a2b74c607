/*
 * A double-ended queue behind an abstract interface, stored as a ring in one vector. Pushes first
 * make room, then step an end outwards and fill that slot; pops empty the slot, then step the end
 * inwards. Both ends wrap at the edge of the buffer, and the count alone tells an empty ring from
 * a full one, since the ends stand alike in both.
 */
#pragma once
#include <algorithm>
#include <stdexcept>
#include <utility>
#include <vector>

namespace talmo {

template <class T>
class IDeque {
public:
    virtual ~IDeque() = default;
    virtual void PushFront(T value) = 0;
    virtual void PushBack(T value) = 0;
    virtual T PopFront() = 0;
    virtual T PopBack() = 0;
    virtual const T& PeekFront() const = 0;
    virtual const T& PeekBack() const = 0;
    virtual int Count() const = 0;
    virtual bool IsEmpty() const = 0;
};

// A ring that doubles when it is full.
template <class T>
class Deque : public IDeque<T> {
public:
    // At least one slot is needed, as doubling 0 would never make room. back_ starts on the last
    // slot so that the first PushBack lands on 0, where front_ waits. buffer_ must stay declared
    // before back_, which reads its size.
    explicit Deque(int initialAllocation) : buffer_(std::max(initialAllocation, 1)), back_(int(buffer_.size()) - 1) {}

    void PushBack(T value) override {
        GrowIfFull();
        back_ = Next(back_);
        buffer_[back_] = std::move(value);
        ++count_;
    }
    void PushFront(T value) override {
        GrowIfFull();
        front_ = Previous(front_);
        buffer_[front_] = std::move(value);
        ++count_;
    }
    T PopFront() override {
        T value = Take(front_);
        front_ = Next(front_);
        return value;
    }
    T PopBack() override {
        T value = Take(back_);
        back_ = Previous(back_);
        return value;
    }
    // Of an empty deque: whatever the slot holds.
    const T& PeekFront() const override { return buffer_[front_]; }
    // The reference holds only until a push grows the buffer or the slot is reused.
    const T& PeekBack() const override { return buffer_[back_]; }
    int Count() const override { return count_; }
    bool IsEmpty() const override { return count_ == 0; }

protected:
    int RemainingAllocation() const { return int(buffer_.size()) - count_; }
    bool IsFull() const { return RemainingAllocation() <= 0; }

private:
    int Next(int index) const { return index + 1 == int(buffer_.size()) ? 0 : index + 1; }
    int Previous(int index) const { return index == 0 ? int(buffer_.size()) - 1 : index - 1; }

    T Take(int index) {
        if (IsEmpty()) throw std::logic_error("Cannot Pop from empty Deque!");
        --count_;
        // Leaving T{} behind lets go of what the element held, and requires T to be default
        // constructible.
        return std::exchange(buffer_[index], T{});
    }
    void GrowIfFull() {
        if (!IsFull()) return;
        int oldSize = int(buffer_.size());
        buffer_.resize(oldSize * 2);
        if (back_ < front_) {  // the wrapped part follows on in the new half
            // With 4 slots, front_ 2 and back_ 1, slots 0 and 1 move to 4 and 5, and back_ becomes
            // 5.
            for (int i = 0; i <= back_; ++i) buffer_[oldSize + i] = std::exchange(buffer_[i], T{});
            back_ += oldSize;
        }
    }

    std::vector<T> buffer_;
    int front_ = 0;
    // The slot of the last element itself, not the one after it.
    int back_;
    int count_ = 0;
};

}  // namespace talmo
