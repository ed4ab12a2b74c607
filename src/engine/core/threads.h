#pragma once
#include <functional>

namespace talmo {

// Work beside the main thread. An exception in it is logged and ends that piece of work alone.
namespace Workers {
void Run(std::function<void()> work);
void WaitUntilIdle();  // for tests and the end of the app
}

// Runs on the main thread in the next frame, in order of posting. Any thread may post.
namespace MainThread {
void Post(std::function<void()> work);
bool IsCurrent();
}

}  // namespace talmo
