/*
 * Routes tasks to the one kept worker; DelayInvoke first wraps its callback in a task that waits.
 */
#include "foundation/singletons/coroutine_worker.h"

namespace talmo {

DESCRIBE(CoroutineWorker)
namespace {
constexpr double kDelay = 0.5;

// Taken by value: the coroutine's frame must own the callback until the wait is over, when a
// reference could dangle.
Task CallLater(std::function<void()> onComplete) {
    co_await RealSeconds(kDelay);
    if (onComplete) onComplete();
}
}  // namespace

TaskHandle CoroutineWorker::DelayInvoke(std::function<void()> onComplete) {
    return StartWorkerCoroutine(CallLater(std::move(onComplete)));
}
TaskHandle CoroutineWorker::StartWorkerCoroutine(Task task) { return Instance().StartTask(std::move(task)); }
void CoroutineWorker::StopWorkerCoroutine(TaskHandle& handle) {
    handle.Stop();
    handle = {};
}

}  // namespace talmo
