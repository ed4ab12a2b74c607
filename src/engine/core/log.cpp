/*
 * Passes each line to all sinks and then, if the switches allow it, to standard error. The public
 * functions differ in the level they hand to Write, and Fault first takes its text from the
 * exception being handled. One state holds the sinks under a mutex; a Sink enters its reader there
 * when made and removes it by id when destroyed.
 */
#include "engine/core/trace.h"

#include <atomic>
#include <cstdio>
#include <mutex>

#include "engine/core/mistake.h"
#include "engine/core/object.h"

namespace talmo::Log {
namespace {

struct SinkEntry {
    int id;
    // Shared, so that Write's copy of the list keeps a function alive even if its Sink goes
    // meanwhile.
    std::shared_ptr<const std::function<void(const LogLine&)>> read;
};

struct State {
    std::mutex mutex;
    std::vector<SinkEntry> sinks;
    int lastId = 0;
    // Atomic because Write reads them after it has let go of the mutex.
    std::atomic<bool> outputEnabled = true, tracesEnabled = true;
};

// Never destroyed: objects that die at the end of the process still log.
State& TheState() {
    static State& state = *new State;
    return state;
}

void Write(LogLevel level, std::string_view text, const Object* context, bool isTrace = false) {
    State& state = TheState();
    LogLine line{level, std::string(text), context};
    std::vector<SinkEntry> sinks;
    {
        std::lock_guard lock(state.mutex);
        sinks = state.sinks;
    }
    // Outside the lock: a sink may log itself.
    for (const SinkEntry& sink : sinks) (*sink.read)(line);
    // Traces have the level of errors, so this switch silences them too; only faults pass it.
    if (!state.outputEnabled && level != LogLevel::Fault) return;
    if (isTrace && !state.tracesEnabled) return;
    // In the order of LogLevel, whose value is the index.
    static constexpr const char* kMarks[] = {"", "warning: ", "error: ", "fault: "};
    std::string output = kMarks[int(level)] + line.text + '\n';
    // Mark, text and line break go out in one call, so that lines of several threads don't mix.
    std::fwrite(output.data(), 1, output.size(), stderr);
}

}  // namespace

void Info(std::string_view text, const Object* context) { Write(LogLevel::Info, text, context); }
void Warning(std::string_view text, const Object* context) { Write(LogLevel::Warning, text, context); }
void Error(std::string_view text, const Object* context) { Write(LogLevel::Error, text, context); }
void Trace(std::string_view text, const Object* context) { Write(LogLevel::Error, text, context, true); }
void Mistake(std::string_view text, const Object* context) { Write(LogLevel::Fault, text, context); }

void Fault(std::string_view where, const Object* context) {
    std::string reason = "unknown exception";
    try {
        // Throws the exception being handled once more to learn its type. Outside a catch block
        // this would end the program.
        throw;
    } catch (const std::exception& error) {
        reason = error.what();
    } catch (...) {
    }
    Write(LogLevel::Fault, std::string(where) + ": " + reason, context);
}

void EnableOutput(bool enabled) { TheState().outputEnabled = enabled; }
void EnableTraces(bool enabled) { TheState().tracesEnabled = enabled; }

Sink::Sink(std::function<void(const LogLine&)> read) {
    State& state = TheState();
    std::lock_guard lock(state.mutex);
    id_ = ++state.lastId;
    state.sinks.push_back({id_, std::make_shared<const std::function<void(const LogLine&)>>(std::move(read))});
}

Sink::~Sink() {
    State& state = TheState();
    std::lock_guard lock(state.mutex);
    std::erase_if(state.sinks, [this](const SinkEntry& entry) { return entry.id == id_; });
}

}  // namespace talmo::Log
