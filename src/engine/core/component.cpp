/*
 * Switches components on and off, starts and stops their tasks and ties their signals to
 * operations. World and TaskRunner do the actual work; the flags here spare them calls that would
 * change nothing.
 */
#include "engine/core/component.h"

#include "engine/core/mistake.h"
#include "engine/core/task_runner.h"
#include "engine/core/world.h"

namespace talmo {

const Type& Component::StaticType() {
    static const Type type = [] {
        Type made{};
        made.kind = Kind::Record;
        made.name = "Component";
        return made;
    }();
    return type;
}

static const bool registered = RegisterType("Component", &Component::StaticType);

void Component::SetEnabled(bool enabled) {
    if (enabled_ == enabled) return;
    enabled_ = enabled;
    if (enabled) World::Get().Run(*this);
    else World::Get().Disable(*this);
}

TaskHandle Component::StartTask(Task task) {
    if (!owner_->IsActive()) {
        Log::Mistake("A task cannot start on " + owner_->Path() + ", which is inactive", this);
        return {};
    }
    hasTasks_ = true;
    return TaskRunner::Get().Start(std::move(task), *this);
}

void Component::StopAllTasks() {
    if (!hasTasks_) return;
    hasTasks_ = false;
    TaskRunner::Get().StopTasksOf(Id());
}

void Component::Bind(Binding binding) {
    bindings_.push_back(binding);
    void* signal = static_cast<char*>(dynamic_cast<void*>(this)) + binding.signalOffset;
    // The callback holds its own copy of the binding, as `bindings_` may move when it grows. The
    // target is tested at each call, so an empty one makes the signal do nothing.
    binding.signalType->bind(signal, [binding] {
        if (binding.target) binding.operation->call(*binding.target, binding.argument);
    });
}

void OneShotList::Run() {
    // The size is read anew each round, so callbacks added by a running one still run in this
    // pass, before the list is cleared.
    for (std::size_t i = 0; i < waiting_.size(); ++i) {
        auto callback = std::move(waiting_[i]);  // the list may grow and move while it runs
        Guarded("A callback", callback);
    }
    waiting_.clear();
}

}  // namespace talmo
