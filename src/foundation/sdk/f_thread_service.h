#pragma once
// Work that other threads hand to the main thread: one action a frame, in order.
#include <thread>

#include "foundation/sdk/f_action.h"
#include "foundation/sdk/f_generics.h"

namespace talmo {

class FThreadService : public IPioneerService {
public:
    static void Init();  // at the start of the app, on the main thread
    void OnPreContinue() override;

    static bool IsMainThread();
    static inline std::atomic<std::thread::id> MainThreadId{};  // nobody until Init
    static inline FQueue<std::shared_ptr<FAction>> MainThreadActions;
};

template <class T = void>
class MainThreadAction;

// Runs at once when invoked on the main thread, else in one of the next frames.
template <>
class MainThreadAction<void> : public ChainAction {
public:
    explicit MainThreadAction(std::shared_ptr<IContinuableAction> action) : ChainAction(std::move(action)) {}
    explicit MainThreadAction(std::function<void()> action)
        : ChainAction(MakeAction<UnitAction<>>(std::move(action))) {}
    void Invoke() override;
};
template <class T>
class MainThreadAction : public MainThreadAction<void>, public IResult<T> {
public:
    explicit MainThreadAction(std::shared_ptr<IContinuableAction> action) : MainThreadAction<void>(std::move(action)) {}
    explicit MainThreadAction(std::function<T()> action)
        : MainThreadAction<void>(MakeAction<UnitAction<T>>(std::move(action))) {}
    // Waits for the result; a failure of the function reaches the caller. False before the main thread is known.
    bool TryInvoke(T& result) {
        result = T{};
        if (FThreadService::MainThreadId.load() == std::thread::id()) return false;
        this->InvokeAndWait();
        result = Result();
        return true;
    }
    T Result() const override { return this->template BaseResult<T>(); }
};

}  // namespace talmo
