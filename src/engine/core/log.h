#pragma once
#include <functional>
#include <string>
#include <string_view>

namespace talmo {

class Object;

enum class LogLevel { Info, Warning, Error };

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
}  // namespace talmo
