#pragma once
// All pictures of a baked folder are squares of one side, in pixels. The game shows nothing for any other.

namespace talmo::BakedSides {

inline constexpr int kUsual = 256, kLarge = 560;

}  // namespace talmo::BakedSides
