#pragma once
// What this run of the game was started with. `./play --help` tells the player's side of it.
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/type.h"

namespace talmo {

struct RunOptions {
    enum class Lines { None, Plain, All };

    bool headless = false;
    bool fast = false;
    bool offline = false;
    bool editor = false;  // of levels, with a player of its own
    Lines log = Lines::None;
    std::optional<std::uint64_t> seed;
    int width = 1080, height = 2400;
    std::filesystem::path data;
    std::string server;  // empty: the game's own setting
    std::string show;
    std::filesystem::path script;
    std::optional<std::vector<std::string>> events;  // the only live events that run
    Dict<std::string> values;  // of --set
};

namespace Run {

const RunOptions& Options();
void SetOptions(RunOptions options);

}  // namespace Run

// A value of the player that --set may change, such as `coins`. The room that owns it keeps one of these:
//     static const PlayerValue coins("coins", [](const std::string& text) { ... }, &IsNumber);
// and calls ApplyAll once the player's record has been read. All other names of --set are configuration keys.
class PlayerValue {
public:
    using Check = bool (*)(const std::string& text);
    PlayerValue(std::string name, std::function<void(const std::string&)> set, Check fits = nullptr);

    static bool IsKnown(std::string_view name);
    static bool Fits(std::string_view name, const std::string& text);
    static void ApplyAll();
};

}  // namespace talmo
