// Play scripts may look at what is written to the log, whether it is shown or not:
//     read the log
//     buy coin_pack_2_99
//     until the log has af_purchase once within 5
#include <mutex>

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/script/play_script.h"

namespace talmo {
namespace {

class LogReader {
public:
    std::ptrdiff_t CountLinesWith(const std::string& text) {
        std::lock_guard lock(mutex_);
        return std::ranges::count_if(lines_, [&](const std::string& line) { return line.find(text) != line.npos; });
    }
    void Forget() {
        std::lock_guard lock(mutex_);
        lines_.clear();
    }

private:
    std::mutex mutex_;
    std::vector<std::string> lines_;
    Log::Sink sink_{[this](const LogLine& line) {
        std::lock_guard lock(mutex_);
        lines_.push_back(line.text);
    }};
};

LogReader* reader = nullptr;  // never destroyed: other threads write until the process ends

// From here on; what came before doesn't count.
const ScriptStep read("read the log", [](ScriptWords) -> Task {
    if (!reader) reader = new LogReader;
    reader->Forget();
    co_return;
});

const ScriptStep has("until the log has $text once within #seconds", [](ScriptWords words) -> Task {
    if (!reader) throw ScriptFailure("'read the log' comes first");
    const double end = Time::UnscaledNow() + words.Number(1);
    while (reader->CountLinesWith(words.Text(0)) == 0 && Time::UnscaledNow() < end) co_await NextFrame();
    if (const auto count = reader->CountLinesWith(words.Text(0)); count != 1)
        throw ScriptFailure("it stands in " + std::to_string(count) + " lines");
});

}  // namespace
}  // namespace talmo
