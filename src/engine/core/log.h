#pragma once
#include <functional>
#include <string>
#include <string_view>

namespace talmo {

class Object;

enum class LogLevel { Info, Warning, Error, Fault };

struct LogLine {
    LogLevel level;
    std::string text;
    const Object* context;
};

// The engine's log. Any thread may write.
namespace Log {

void Info(std::string_view text, const Object* context = nullptr);
void Warning(std::string_view text, const Object* context = nullptr);
void Error(std::string_view text, const Object* context = nullptr);

// A mistake of the game's own: an exception that nobody caught. Called inside the catch block. It reaches standard
// error even while the output is off, and ends a running play script.
void Fault(std::string_view where, const Object* context = nullptr);

// The default output (standard error) can be switched off; sinks still see every line.
void EnableOutput(bool enabled);

// Reads along for as long as it lives.
class Sink {
public:
    explicit Sink(std::function<void(const LogLine&)> read);
    ~Sink();
    Sink(const Sink&) = delete;

private:
    int id_;
};

}  // namespace Log

// Runs what others hung in, a hook or a callback. An exception is a fault that ends this call alone.
template <class Call>
bool Guarded(std::string_view where, Call&& call, const Object* context = nullptr) {
    try {
        call();
        return true;
    } catch (...) {
        Log::Fault(where, context);
        return false;
    }
}

}  // namespace talmo
