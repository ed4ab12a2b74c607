#pragma once
#include <functional>

#include "foundation/singletons/singleton.h"

namespace talmo {

// Runs tasks whose own object may be gone before they end, such as those of a closing popup.
class CoroutineWorker : public SingletonDontDestroy<CoroutineWorker> {
    COMPONENT(CoroutineWorker, SingletonDontDestroy<CoroutineWorker>);

    static TaskHandle DelayInvoke(std::function<void()> onComplete);  // after 0.5 s of real time
    static TaskHandle StartWorkerCoroutine(Task task);
    static void StopWorkerCoroutine(TaskHandle& handle);  // and clears it
};

}  // namespace talmo
