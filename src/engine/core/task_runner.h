#pragma once
#include <memory>
#include <vector>

#include "engine/core/component.h"

namespace talmo {

struct TaskHandle::State {
    Task task;
    ObjectId owner;
    const Type* ownerType;
    bool running = true;
};

class TaskRunner {
public:
    static TaskRunner& Get();

    TaskHandle Start(Task task, const Component& owner);
    void StopTasksOf(ObjectId owner);
    void Run(Wait moment);  // at the end of the frame, after a physics step, or in the update for all other waits
    void DropStopped();  // frees the stopped ones, before the objects they speak of are freed

private:
    // What a frame needs to know of a task stands together in memory.
    struct Entry {
        Wait kind;
        double until;
        std::int64_t since;  // a hook's task that waits for the next frame must not go on in this one
        std::shared_ptr<TaskHandle::State> state;
    };
    void Advance(const std::shared_ptr<TaskHandle::State>& state);
    static bool IsDue(const Entry& entry, double gameTime, double realTime);

    std::vector<Entry> waiting_;
    std::vector<TaskHandle::State*> advancing_;  // a task may stop itself, or its owner, while it runs
};

}  // namespace talmo
