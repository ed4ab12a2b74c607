/*
 * Advances coroutines from frame to frame. Start runs a task up to its first wait, and Advance
 * then files it in `waiting_` under the wait of its innermost task. Run takes out the tasks whose
 * wait is over and advances them again. Stopping only clears the shared `running` flag; the entry
 * itself goes at a later Run or DropStopped.
 */
#include "engine/core/task_runner.h"

#include "engine/core/time.h"

namespace talmo {

// The end is fixed when this is called, not when it is awaited: Seconds(2) called at 10 is due
// from 12 on.
Waiting Seconds(double gameTime) { return {Wait::GameTime, Time::Now() + gameTime, {}}; }
Waiting RealSeconds(double realTime) { return {Wait::RealTime, Time::UnscaledNow() + realTime, {}}; }

// --- Task -----------------------------------------------------------------------------------------

bool Task::Advance() {
    promise_type& promise = handle_.promise();
    // The inner task goes first. Once it has ended, this one resumes in the same call, and
    // await_resume takes `inner` out and rethrows its error.
    if (promise.inner && !promise.inner->Advance()) return false;
    handle_.resume();
    return handle_.done();
}

const Waiting& Task::CurrentWait() const {
    const promise_type& promise = handle_.promise();
    return promise.inner ? promise.inner->CurrentWait() : promise.waiting;
}

Task::promise_type::InnerAwaiter Task::promise_type::await_transform(Task task) {
    inner = std::make_unique<Task>(std::move(task));
    return {*this};
}

std::suspend_always Task::promise_type::await_transform(const TaskHandle& handle) {
    return await_transform(Waiting{Wait::Condition, 0, [handle] { return !handle.IsRunning(); }});
}

bool TaskHandle::IsRunning() const { return state_ && state_->running; }

void TaskHandle::Stop() {
    if (state_) state_->running = false;  // the runner drops it when it next looks
}

// Runs a part of a task. False when it failed.
template <class Call>
static bool RunPart(const TaskHandle::State& state, Call&& call) {
    return Guarded(state.ownerType->name + ": a task failed", call, Object::Find(state.owner));
}

// --- TaskRunner -----------------------------------------------------------------------------------

TaskRunner& TaskRunner::Get() {
    static auto* runner = new TaskRunner;
    return *runner;
}

TaskHandle TaskRunner::Start(Task task, const Component& owner) {
    auto state = std::make_shared<TaskHandle::State>(
        TaskHandle::State{std::move(task), owner.Id(), &owner.GetType()});
    Advance(state);
    return TaskHandle(state);
}

void TaskRunner::Advance(const std::shared_ptr<TaskHandle::State>& state) {
    // A task has no entry with a state in `waiting_` while it is being advanced, so StopTasksOf
    // finds it here. It is a stack because a running task may start another.
    advancing_.push_back(state.get());
    bool ended = state->task.Advance();
    advancing_.pop_back();
    if (ended) {
        state->running = false;
        RunPart(*state, [&] { state->task.Rethrow(); });
    }
    if (!state->running) return;
    const Waiting& wait = state->task.CurrentWait();
    waiting_.push_back({wait.kind, wait.until, Time::Frame(), state});
}

void TaskRunner::StopTasksOf(ObjectId owner) {
    // Run leaves entries without a state behind while it advances their tasks.
    for (Entry& entry : waiting_)
        if (entry.state && entry.state->owner == owner) entry.state->running = false;
    for (TaskHandle::State* state : advancing_)
        if (state->owner == owner) state->running = false;
}

bool TaskRunner::IsDue(const Entry& entry, double gameTime, double realTime) {
    switch (entry.kind) {
        case Wait::GameTime: return gameTime >= entry.until;
        case Wait::RealTime: return realTime >= entry.until;
        case Wait::Condition: {
            TaskHandle::State& state = *entry.state;  // the condition may start tasks, which moves the entry
            bool holds = false;
            if (!RunPart(state, [&] { holds = state.task.CurrentWait().condition(); })) state.running = false;
            return holds && state.running;  // it may also have stopped its own task
        }
        default: return true;
    }
}

void TaskRunner::DropStopped() {
    std::erase_if(waiting_, [](const Entry& entry) { return !entry.state->running; });
}

void TaskRunner::Run(Wait moment) {
    double gameTime = Time::Now(), realTime = Time::UnscaledNow();
    // Entries filed during the loop lie behind `count` and are left alone. Those that still wait
    // close the gaps: of 4 entries with the second due, 0, 2 and 3 move to 0, 1 and 2, and only
    // index 3 is erased.
    std::size_t count = waiting_.size(), kept = 0;
    for (std::size_t i = 0; i < count; ++i) {
        // Advancing may start further tasks, which moves the list: take nothing by reference.
        Wait kind = waiting_[i].kind;
        bool ownMoment = kind == Wait::EndOfFrame || kind == Wait::PhysicsStep;
        // Timed waits and conditions are looked at in the NextFrame run too, and not in the frame
        // in which they were filed.
        bool asked = ownMoment ? kind == moment : moment == Wait::NextFrame && waiting_[i].since != Time::Frame();
        if (!waiting_[i].state->running) continue;
        if (!asked || !IsDue(waiting_[i], gameTime, realTime)) {
            if (kept != i) waiting_[kept] = std::move(waiting_[i]);
            ++kept;
            continue;
        }
        auto state = std::move(waiting_[i].state);
        Advance(state);
    }
    waiting_.erase(waiting_.begin() + kept, waiting_.begin() + count);
}

}  // namespace talmo
