#pragma once
// Small pieces of the SDK's work, run on a worker thread once they may run:
//
//     MakeAction<WaitInit>([] { SendStatistics(); })->Schedule();
//
// Each frame tests one scheduled action; one that may not run yet goes back to the end of the queue.
#include <atomic>
#include <exception>
#include <functional>
#include <memory>
#include <mutex>

#include "foundation/sdk/exec_state.h"
#include "foundation/threads/f_queue.h"
#include "foundation/time/date_time.h"

namespace talmo {

class FAction : public std::enable_shared_from_this<FAction> {
public:
    virtual ~FAction() = default;
    virtual std::exception_ptr Exception() const = 0;  // what ended it, or null
    virtual bool Done() const = 0;
    void Schedule() { ActionQueue.Enqueue(shared_from_this()); }
    virtual void Cancel() { ActionQueue.Remove(shared_from_this()); }
    virtual void Invoke() = 0;
    virtual bool CanInvoke() const = 0;

    static void InitFAction();  // at the start of the app
    static inline FQueue<std::shared_ptr<FAction>> ActionQueue;
};

// Actions live in shared pointers.
template <class Action, class... Args>
std::shared_ptr<Action> MakeAction(Args&&... args) {
    return std::make_shared<Action>(std::forward<Args>(args)...);
}

// One that a chain may wrap.
class IContinuableAction : public FAction {};

template <class T>
class IResult {
public:
    virtual ~IResult() = default;
    virtual T Result() const = 0;
};

class StartAction : public IContinuableAction {
public:
    bool CanInvoke() const override { return true; }
};

namespace detail {
// A callback; how its last run ended is kept, so that whoever waits learns of a failure.
class CallbackAction : public StartAction {
public:
    std::exception_ptr Exception() const override;
    bool Done() const override { return isDone_; }
    void Invoke() override;

protected:
    virtual void Run() = 0;

private:
    std::atomic<bool> isDone_ = false;
    mutable std::mutex mutex_;  // guards the exception
    std::exception_ptr exception_;
};
}  // namespace detail

// UnitAction<> runs a callback, UnitAction<T> a function with a result.
template <class T = void>
class UnitAction : public detail::CallbackAction, public IResult<T> {
public:
    explicit UnitAction(std::function<T()> action) : action_(std::move(action)) {}
    T Result() const override { return result_; }
    // The function's failure reaches the caller.
    T InvokeAndGet() {
        Invoke();
        if (auto failure = Exception()) std::rethrow_exception(failure);
        return result_;
    }

protected:
    void Run() override { result_ = action_(); }

private:
    std::function<T()> action_;
    T result_{};
};
template <>
class UnitAction<void> : public detail::CallbackAction {
public:
    explicit UnitAction(std::function<void()> action) : action_(std::move(action)) {}

protected:
    void Run() override { action_(); }

private:
    std::function<void()> action_;
};

// Wraps another action and changes when or where it runs.
class ChainAction : public IContinuableAction {
public:
    explicit ChainAction(std::shared_ptr<IContinuableAction> baseAction) : BaseAction(std::move(baseAction)) {}
    std::exception_ptr Exception() const override { return BaseAction->Exception(); }
    bool Done() const override { return BaseAction->Done(); }
    void Invoke() override { BaseAction->Invoke(); }
    bool CanInvoke() const override { return BaseAction->CanInvoke(); }
    void Cancel() override {  // whichever of the two was scheduled
        FAction::Cancel();
        BaseAction->Cancel();
    }

protected:
    // Of a base action with such a result; any other is a bad cast.
    template <class T>
    T BaseResult() const {
        return dynamic_cast<const IResult<T>&>(*BaseAction).Result();
    }
    void InvokeAndWait();  // also for another thread to run it; its failure reaches the caller
    template <class T>
    bool TryInvokeNow(T& result) {
        result = T{};
        if (!CanInvoke()) return false;
        InvokeAndWait();
        result = BaseResult<T>();
        return true;
    }

    const std::shared_ptr<IContinuableAction> BaseAction;
};

template <class T = void>
class DelayAction;

template <>
class DelayAction<void> : public ChainAction {
public:
    DelayAction(std::shared_ptr<IContinuableAction> action, TimeSpan delay);
    DelayAction(std::function<void()> action, TimeSpan delay);
    bool CanInvoke() const override;  // once the delay has passed since it was made

private:
    std::int64_t createTime_;
    TimeSpan delayTime_;
};
template <class T>
class DelayAction : public DelayAction<void>, public IResult<T> {
public:
    DelayAction(std::shared_ptr<IContinuableAction> action, TimeSpan delay) : DelayAction<void>(std::move(action), delay) {}
    DelayAction(std::function<T()> action, TimeSpan delay)
        : DelayAction<void>(MakeAction<UnitAction<T>>(std::move(action)), delay) {}
    bool TryInvoke(T& result) { return this->template TryInvokeNow<T>(result); }  // false: not yet
    T Result() const override { return this->template BaseResult<T>(); }
};

template <class T = void>
class WaitInit;

// May run once the SDK's start has succeeded.
template <>
class WaitInit<void> : public ChainAction {
public:
    explicit WaitInit(std::shared_ptr<IContinuableAction> action) : ChainAction(std::move(action)) {}
    explicit WaitInit(std::function<void()> action) : ChainAction(MakeAction<UnitAction<>>(std::move(action))) {}
    bool CanInvoke() const override {
        return ExecStates::sdkStart == ExecState::Succeed && ChainAction::CanInvoke();
    }

protected:
    void WaitUntilInvokable() const;  // throws when the start has failed
};
template <class T>
class WaitInit : public WaitInit<void>, public IResult<T> {
public:
    explicit WaitInit(std::shared_ptr<IContinuableAction> action) : WaitInit<void>(std::move(action)) {}
    explicit WaitInit(std::function<T()> action) : WaitInit<void>(MakeAction<UnitAction<T>>(std::move(action))) {}
    bool TryInvoke(T& result) { return this->template TryInvokeNow<T>(result); }  // false: not yet
    T Result() const override { return this->template BaseResult<T>(); }
    // Holds the calling thread until the SDK has started; throws when its start or the function failed.
    T InvokeAndGet() {
        WaitUntilInvokable();
        T result{};
        TryInvoke(result);
        return result;
    }
};

// Wraps another action and ends a chain.
class EndAction : public FAction {
public:
    explicit EndAction(std::shared_ptr<IContinuableAction> baseAction) : BaseAction(std::move(baseAction)) {}
    std::exception_ptr Exception() const override { return BaseAction->Exception(); }
    bool Done() const override { return BaseAction->Done(); }
    void Invoke() override { BaseAction->Invoke(); }
    bool CanInvoke() const override { return BaseAction->CanInvoke(); }

protected:
    const std::shared_ptr<IContinuableAction> BaseAction;
};

namespace detail {
// Comes back to the queue after each run, until it is cancelled.
class PeriodicAction : public EndAction {
public:
    PeriodicAction(std::shared_ptr<IContinuableAction> action, TimeSpan period);
    bool CanInvoke() const override;
    void Cancel() override;

protected:
    void ScheduleNext();

    std::atomic<bool> cancel_ = false;

private:
    TimeSpan timeSpan_;
    std::atomic<std::int64_t> invokableTime_;
};
}  // namespace detail

// The period counts from the end of each run.
class RepeatAction : public detail::PeriodicAction {
public:
    using PeriodicAction::PeriodicAction;
    RepeatAction(std::function<void()> action, TimeSpan period)
        : PeriodicAction(MakeAction<UnitAction<>>(std::move(action)), period) {}
    void Invoke() override;
};

// The period counts from the start of each run.
class ScheduleAction : public detail::PeriodicAction {
public:
    using PeriodicAction::PeriodicAction;
    ScheduleAction(std::function<void()> action, TimeSpan period)
        : PeriodicAction(MakeAction<UnitAction<>>(std::move(action)), period) {}
    void Invoke() override;
};

}  // namespace talmo
