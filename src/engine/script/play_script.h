#pragma once
// A play script is a text file, one step a line, that plays the game: whole runs are tested with it.
// Rooms add the steps that they can carry out:
//
//     const ScriptStep stick("stick #x #y #seconds", [](ScriptWords words) -> Task {
//         ...
//         co_await NextFrame();
//     });
//
// `#name` stands for a number, `$name` for any text, `$op` for one of = != < >; all else stands as written.
// A step that can't hold throws ScriptFailure. A fault of the game (Log::Fault, Log::Mistake) ends the script too,
// unless the step `expect fault $text` announced it; a fault that was announced has to come.
#include <filesystem>
#include <functional>
#include <memory>
#include <mutex>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/core/log.h"
#include "engine/core/task.h"

namespace talmo {

class ScriptFailure : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

// What stood in the places of the step's numbers and texts, in order.
class ScriptWords {
public:
    explicit ScriptWords(std::vector<std::string> words) : words_(std::move(words)) {}
    const std::string& Text(std::size_t place) const { return words_.at(place); }
    float Number(std::size_t place) const;

private:
    std::vector<std::string> words_;
};

class ScriptStep {
public:
    using Run = Task (*)(ScriptWords words);  // no lambda with captures: it would end before its task
    ScriptStep(std::string form, Run run);

    static std::vector<std::string> All();  // how each is written
};

class PlayScript {
public:
    // Reads the whole file first; throws ContentError where a line is no step.
    explicit PlayScript(const std::filesystem::path& file);
    ~PlayScript();

    // Once a frame. True when all steps held; throws ScriptFailure, which names the line, when one did not.
    bool Advance();
    // When the game has ended: throws for a fault on the way, and for one that was announced and never came.
    void End();

private:
    struct Line {
        int number;
        std::string text;
        ScriptStep::Run run;
        ScriptWords words;
    };
    std::string file_;
    std::vector<Line> lines_;
    std::size_t next_ = 0;
    std::unique_ptr<Task> running_;

    void CheckFaults();
    std::mutex faultsMutex_;
    std::vector<std::string> faults_;  // since the last frame, of any thread
    Log::Sink faultsSink_{[this](const LogLine& line) {
        if (line.level != LogLevel::Fault) return;
        std::lock_guard lock(faultsMutex_);
        faults_.push_back(line.text);
    }};
};

}  // namespace talmo
