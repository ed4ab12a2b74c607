#pragma once
// Waiting is a task: a coroutine that the frame loop advances.
//
//     Task ShowThenHide() {
//         Show();
//         co_await Seconds(2);
//         co_await Until([this] { return closed_; });
//         Hide();
//     }
//     ...
//     StartTask(ShowThenHide());   // in a component; runs at once up to the first wait
//
// A lambda that captures must outlive its task: pass what it needs as parameters instead.
// A lambda that is written inside a co_await expression must not own anything (texts, shared pointers): our
// compiler destroys it twice. Give it a name in a line before.
#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>

namespace talmo {

enum class Wait { NextFrame, EndOfFrame, GameTime, RealTime, Condition, PhysicsStep };

struct Waiting {
    Wait kind = Wait::NextFrame;
    double until = 0;
    std::function<bool()> condition;
};

inline Waiting NextFrame() { return {Wait::NextFrame, 0, {}}; }
inline Waiting EndOfFrame() { return {Wait::EndOfFrame, 0, {}}; }   // after layout, before the next frame
inline Waiting PhysicsStep() { return {Wait::PhysicsStep, 0, {}}; }
template <class F>
Waiting Until(F&& condition) {
    static_assert(std::is_lvalue_reference_v<F> || std::is_trivially_destructible_v<F>,
                  "This condition owns something. Give it a name first: auto done = [x] {...}; co_await Until(done);");
    return {Wait::Condition, 0, std::forward<F>(condition)};
}
Waiting Seconds(double gameTime);
Waiting RealSeconds(double realTime);

class Component;

class Task {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    struct promise_type {
        Waiting waiting;
        std::unique_ptr<Task> inner;  // a task that this one waits for
        std::exception_ptr error;

        Task get_return_object() { return Task(Handle::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { error = std::current_exception(); }

        std::suspend_always await_transform(Waiting wait) {
            waiting = std::move(wait);
            return {};
        }
        struct InnerAwaiter {
            promise_type& self;
            bool await_ready() const { return self.inner->Advance(); }  // runs at once to its first wait
            void await_suspend(Handle) const {}
            void await_resume() const {
                auto done = std::move(self.inner);
                done->Rethrow();
            }
        };
        InnerAwaiter await_transform(Task task);
        // Another task that somebody else started: waits until it has ended.
        std::suspend_always await_transform(const class TaskHandle& handle);
    };

    explicit Task(Handle handle) : handle_(handle) {}
    Task(Task&& other) noexcept : handle_(std::exchange(other.handle_, {})) {}
    Task& operator=(Task&& other) noexcept {
        std::swap(handle_, other.handle_);
        return *this;
    }
    ~Task() {
        if (handle_) handle_.destroy();
    }

    // For the task runner: resumes once; true when the task has ended.
    bool Advance();
    void Rethrow() const {
        if (handle_.promise().error) std::rethrow_exception(handle_.promise().error);
    }
    const Waiting& CurrentWait() const;  // of the innermost task

private:
    Handle handle_;
};

// Names a running task. Copies name the same one; an empty handle names none.
class TaskHandle {
public:
    TaskHandle() = default;
    bool IsRunning() const;
    void Stop();  // harmless when it has ended
    explicit operator bool() const { return state_ != nullptr; }

    struct State;
    explicit TaskHandle(std::shared_ptr<State> state) : state_(std::move(state)) {}

private:
    std::shared_ptr<State> state_;
};

}  // namespace talmo
