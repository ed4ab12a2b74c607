#pragma once
#include <functional>

namespace talmo {

// A level costs a life. Runs `play` when there is one; else the lives popup opens, and `afterRefill` follows a refill there.
void WithALife(std::function<void()> play, std::function<void()> afterRefill);

}  // namespace talmo
