#pragma once
#include <cstdint>

namespace talmo {

// Random numbers of one level: they can be drawn beside the main thread, and the same seed gives the same level.
class Dice {
public:
    explicit Dice(std::uint64_t seed) : state_(seed) {}

    std::uint64_t Bits() {
        std::uint64_t bits = state_ += 0x9e3779b97f4a7c15;
        bits = (bits ^ (bits >> 30)) * 0xbf58476d1ce4e5b9;
        bits = (bits ^ (bits >> 27)) * 0x94d049bb133111eb;
        return bits ^ (bits >> 31);
    }
    int Range(int min, int maxExclusive) {  // min when the range is empty
        return maxExclusive <= min ? min : min + int(Bits() % std::uint64_t(std::int64_t(maxExclusive) - min));
    }
    float Range(float min, float maxInclusive) {
        return min + (maxInclusive - min) * float(Bits() >> 40) / float((1 << 24) - 1);
    }
    template <class List>
    auto& OneOf(List& list) {
        return list[std::size_t(Range(0, int(list.size())))];
    }

private:
    std::uint64_t state_;
};

}  // namespace talmo
