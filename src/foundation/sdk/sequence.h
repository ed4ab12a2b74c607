#pragma once
// Longer work in steps, on a stack: a step may start another and goes on when that one has ended.
//
//     Steps Start() {
//         co_yield Seconds(1);         // waits as a task does
//         co_yield Prepare();          // other steps
//     }
//     StartTask(RunSequence(std::make_shared<SeqWrap>(Start, [](std::exception_ptr) { ... })));
#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "engine/core/task.h"
#include "foundation/sdk/exec_state.h"

namespace talmo {

class Sequence;

// What a sequence runs: a coroutine that yields waits, other steps and other sequences.
class Steps {
public:
    using Yielded = std::variant<Waiting, std::shared_ptr<Steps>, std::shared_ptr<Sequence>>;
    struct promise_type {
        Yielded yielded;
        std::exception_ptr error;
        Steps get_return_object() { return Steps(std::coroutine_handle<promise_type>::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { error = std::current_exception(); }
        std::suspend_always yield_value(Waiting wait) {
            yielded = std::move(wait);
            return {};
        }
        std::suspend_always yield_value(Steps steps) {
            yielded = std::make_shared<Steps>(std::move(steps));
            return {};
        }
        std::suspend_always yield_value(std::shared_ptr<Sequence> sequence) {
            yielded = std::move(sequence);
            return {};
        }
    };

    explicit Steps(std::coroutine_handle<promise_type> handle) : handle_(handle) {}
    Steps(Steps&& other) noexcept : handle_(std::exchange(other.handle_, {})) {}
    ~Steps() {
        if (handle_) handle_.destroy();
    }
    // False when they have ended; a failure inside is thrown once.
    bool MoveNext();
    Yielded& Current() { return handle_.promise().yielded; }

private:
    std::coroutine_handle<promise_type> handle_;
};

class SequenceCancelException : public FSdkException {
public:
    SequenceCancelException() : FSdkException("Sequence stopped on request") {}
};

class Sequence {
public:
    Sequence();
    virtual ~Sequence() = default;

    bool Failed() const { return exception_ != nullptr; }
    bool Done() const { return Failed() || (enumerators_ && enumerators_->empty()); }
    std::exception_ptr Exception() const { return exception_; }
    const Waiting& Current() const { return current_; }  // what the task runner waits for next

    bool MoveNext();     // one step; false when it was done before
    void Cancel();
    bool TryContinue();  // goes on where a cancel stopped it
    Task Wait();         // ends when the sequence is done; it must live that long
    void Reset();        // the next step begins anew

    bool operator==(const Sequence& other) const { return guid_ == other.guid_; }

protected:
    virtual Steps MakeSteps() = 0;
    virtual void OnException(std::exception_ptr failure);  // stops the sequence, as a cancel does

private:
    using Entry = std::variant<std::shared_ptr<Steps>, std::shared_ptr<Sequence>>;
    void Advance();

    std::optional<std::vector<Entry>> enumerators_;
    Waiting current_;
    std::exception_ptr exception_;
    std::string guid_;
};

// With ifDropOut, a failing step ends alone: the callback hears of it and the steps around it go on.
class SeqWrap : public Sequence {
public:
    explicit SeqWrap(std::function<Steps()> steps, std::function<void(std::exception_ptr)> ifDropOut = {})
        : steps_(std::move(steps)), ifDropOut_(std::move(ifDropOut)) {}

protected:
    Steps MakeSteps() override { return steps_(); }
    void OnException(std::exception_ptr failure) override;

private:
    std::function<Steps()> steps_;
    std::function<void(std::exception_ptr)> ifDropOut_;
};

Task RunSequence(std::shared_ptr<Sequence> sequence);

}  // namespace talmo
