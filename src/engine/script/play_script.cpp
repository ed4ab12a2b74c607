/*
 * Reads a play script and plays it step by step. Each ScriptStep registers a form, which becomes a
 * regular expression when a script is loaded; the constructor matches every line against these and
 * keeps the step's function with the captured words. Advance then runs the steps as tasks, while a
 * log sink collects faults from any thread for CheckFaults to compare with the announced ones.
 */
#include "engine/script/play_script.h"

#include <charconv>
#include <regex>
#include <sstream>

#include "engine/core/content.h"
#include "engine/core/files.h"

namespace talmo {
namespace {

struct Form {
    std::string text;
    ScriptStep::Run run;
    std::regex pattern;  // made for the first script: players start without one
};

std::vector<Form>& Forms() {
    static std::vector<Form> forms;
    return forms;
}

std::vector<std::string>& ExpectedFaults() {
    static std::vector<std::string> parts;
    return parts;
}

const ScriptStep expectFault("expect fault $text", [](ScriptWords words) -> Task {
    ExpectedFaults().push_back(words.Text(0));
    co_return;
});

// "wait #seconds" becomes `wait\s+(-?[0-9]+(?:\.[0-9]+)?)`. Each placeholder makes exactly one
// group, which keeps the captures in the order of ScriptWords; inner groups must stay
// non-capturing.
std::string PatternOf(const std::string& form) {
    std::istringstream words(form);
    std::string pattern;
    for (std::string word; words >> word;) {
        if (!pattern.empty()) pattern += "\\s+";
        const std::size_t place = word.find_first_of("#$");
        pattern += std::regex_replace(word.substr(0, place), std::regex("\\."), "\\.");
        if (place == word.npos) continue;
        if (word[place] == '#') pattern += "(-?[0-9]+(?:\\.[0-9]+)?)";
        else pattern += word == "$op" ? "(=|!=|<|>)" : "(.+?)";
    }
    return pattern;
}

// A `#` starts a comment only as the first sign of a line or after a blank: "tap a#b # twice"
// leaves "tap a#b". A blank line gives an empty step.
std::string WithoutComment(const std::string& line) {
    const bool wholeLine = line.find_first_not_of(" \t") == line.find('#');
    const std::size_t comment = wholeLine ? 0 : std::min(line.find(" #"), line.find("\t#"));
    const std::string step = line.substr(0, comment);
    const std::size_t start = step.find_first_not_of(" \t\r");
    return start == step.npos ? "" : step.substr(start, step.find_last_not_of(" \t\r") - start + 1);
}

}  // namespace

float ScriptWords::Number(std::size_t place) const {
    // Throws std::out_of_range when the step has no such place.
    const std::string& word = words_.at(place);
    float number = 0;
    std::from_chars(word.data(), word.data() + word.size(), number);
    return number;
}

ScriptStep::ScriptStep(std::string form, Run run) { Forms().push_back({std::move(form), run, {}}); }

std::vector<std::string> ScriptStep::All() {
    std::vector<std::string> forms;
    for (const Form& one : Forms()) forms.push_back(one.text);
    std::ranges::sort(forms);
    return forms;
}

PlayScript::PlayScript(const std::filesystem::path& file) : file_(file.string()) {
    const auto text = Files::Read(file);
    if (!text) throw ContentError(file_, 0, "the script can't be read");
    for (Form& one : Forms()) one.pattern = PatternOf(one.text);
    std::istringstream lines(*text);
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number) {
        const std::string step = WithoutComment(line);
        if (step.empty()) continue;
        std::smatch match;
        // The whole step has to match, and the first registered form that fits wins.
        const auto form = std::find_if(Forms().begin(), Forms().end(),
                                       [&](const Form& one) { return std::regex_match(step, match, one.pattern); });
        if (form == Forms().end()) {
            std::string hint;
            // Offers the forms that begin with the same word.
            for (const Form& one : Forms())
                if (one.text.substr(0, one.text.find(' ')) == step.substr(0, step.find(' '))) hint += "\n    " + one.text;
            throw ContentError(file_, number, "no step is written '" + step + "'" + (hint.empty() ? "" : "; it goes" + hint));
        }
        // The first match is the whole step, so the words begin after it. They are copied here,
        // since the match points into `step`.
        lines_.push_back({number, step, form->run, ScriptWords({match.begin() + 1, match.end()})});
    }
}

PlayScript::~PlayScript() = default;

void PlayScript::CheckFaults() {
    std::lock_guard lock(faultsMutex_);
    for (const std::string& fault : std::exchange(faults_, {})) {
        const auto expected = std::find_if(ExpectedFaults().begin(), ExpectedFaults().end(),
                                           [&](const std::string& part) { return fault.find(part) != fault.npos; });
        if (expected == ExpectedFaults().end())
            throw ScriptFailure(file_ + ":" + std::to_string(next_ ? lines_[next_ - 1].number : 1) + ": a fault of the game: " + fault);
        // One announcement covers one fault; the same fault twice needs two.
        ExpectedFaults().erase(expected);
    }
}

void PlayScript::End() {
    CheckFaults();
    // Emptied even on failure, so that nothing announced here carries over to another script.
    const std::vector<std::string> missing = std::exchange(ExpectedFaults(), {});
    if (!missing.empty()) throw ScriptFailure(file_ + ": the expected fault never came: " + missing.front());
}

bool PlayScript::Advance() {
    CheckFaults();
    while (running_ || next_ < lines_.size()) {
        // next_ moves on as soon as a step starts, so a running step is the one before it.
        const Line& line = lines_[next_ - (running_ ? 1 : 0)];
        if (!running_) {
            running_ = std::make_unique<Task>(line.run(line.words));
            ++next_;
        }
        // An unfinished step waits for the next frame; after a finished one the loop goes on, so
        // several short steps can pass in one call.
        if (!running_->Advance()) return false;
        // Moved out first, so that running_ is empty even if Rethrow throws.
        const std::unique_ptr<Task> ended = std::move(running_);
        try {
            ended->Rethrow();
        } catch (const std::exception& error) {
            throw ScriptFailure(file_ + ":" + std::to_string(line.number) + ": " + line.text + ": " + error.what());
        }
    }
    return true;
}

}  // namespace talmo
