/*
 * Turns the words of the command line into one RunOptions. ReadOptions walks them in order, looks
 * each name up in kOptions and hands the entry's reader the word that follows where a value is
 * due. The readers write straight into the options, so what comes later replaces what came before.
 * What can't be read throws std::invalid_argument and ends the reading. Defaults that depend on
 * several options come after the loop, when their order no longer matters.
 */
#include "app/launch/options.h"

#include <charconv>
#include <cstdlib>
#include <stdexcept>

#include "data/config/game_config.h"
#include "engine/core/json.h"
#include "foundation/text/split.h"
#include "net/events/live_event.h"

namespace talmo {
namespace {

// The whole text must be the number. std::from_chars skips no blanks and takes no plus sign, and
// for an unsigned type such as the seed's it refuses a minus as well.
template <class Number>
Number ReadNumber(const std::string& option, std::string_view text) {
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The error covers text without digits and numbers too large for the type; the comparison of
    // ends covers a tail, as in "12px", where reading stops at the p without an error.
    if (error != std::errc() || end != text.data() + text.size())
        throw std::invalid_argument(option + ": '" + std::string(text) + "' is no number");
    return number;
}

// Splits at the first x: "1080x2400" gives 1080 and 2400, while "10x20x30" fails because "20x30"
// isn't a number as a whole.
void ReadSize(RunOptions& options, const std::string& text) {
    const std::size_t cross = text.find('x');
    if (cross == text.npos) throw std::invalid_argument("--size: expected WxH, such as 1080x2400, not '" + text + "'");
    options.width = ReadNumber<int>("--size", std::string_view(text).substr(0, cross));
    options.height = ReadNumber<int>("--size", std::string_view(text).substr(cross + 1));
    // Both bounds are allowed themselves: 16 and 8192 pass, 15 and 8193 don't.
    if (options.width < 16 || options.height < 16 || options.width > 8192 || options.height > 8192)
        throw std::invalid_argument("--size: " + text + " is no size for a picture");
}

// Tries a key out on a configuration that is thrown away afterwards. Only the error counts here;
// the text itself is kept by ReadValue.
void CheckKey(const std::string& key, const std::string& text) {
    std::size_t offset;
    // The offset is merely what FindField hands back; the check needs only its yes or no.
    if (!TypeOf<GameConfig>().FindField(key, offset))
        throw std::invalid_argument("--set: neither the player nor the configuration has '" + key + "'");
    Value keys;
    keys[key] = text;
    GameConfig config;
    if (const JsonError error = Json::Read(keys, config)) throw std::invalid_argument("--set: " + error.Text());
}

void ReadValue(RunOptions& options, const std::string& text) {
    // The first equals sign divides, so a value may hold more of them: "A=b=c" sets A to "b=c". A
    // name must stand before it, but the value may be empty as far as this check goes.
    const std::size_t equals = text.find('=');
    if (equals == text.npos || equals == 0) throw std::invalid_argument("--set: expected NAME=VALUE, not '" + text + "'");
    const std::string name = text.substr(0, equals);
    const std::string value = text.substr(equals + 1);
    // Names of player values come first; only a name that isn't one is looked for in the
    // configuration.
    if (!PlayerValue::IsKnown(name)) CheckKey(name, value);
    else if (!PlayerValue::Fits(name, value)) throw std::invalid_argument("--set: '" + value + "' does not fit " + name);
    options.values[name] = value;
}

// The list replaces that of an earlier --events. One unknown name rejects the whole option.
void ReadEvents(RunOptions& options, const std::string& text) {
    // From here on the optional holds a list, even if it stays empty. So "none" differs from no
    // --events at all, which ReadOptions asks about later.
    options.events.emplace();
    if (text == "none") return;
    for (std::string_view name : Split(text, ',')) {
        if (!LiveEvents::Find(name)) throw std::invalid_argument("--events: there is no '" + std::string(name) + "'");
        options.events->emplace_back(name);
    }
}

// A variable that is set but empty counts as missing. With HOME=/home/me and no XDG_DATA_HOME the
// result is /home/me/.local/share/talmo; without either it lies below the working folder.
std::filesystem::path UserDataFolder() {
    const char* data = std::getenv("XDG_DATA_HOME");
    if (data && *data) return std::filesystem::path(data) / "talmo";
    const char* home = std::getenv("HOME");
    return std::filesystem::path(home && *home ? home : ".") / ".local/share/talmo";
}

// The reader is a plain function pointer, so a lambda in the table must not capture anything.
// Where takesValue is false, it gets an empty text.
struct Option {
    std::string_view name;
    void (*read)(RunOptions& options, const std::string& value);
    bool takesValue = true;
};

constexpr Option kOptions[] = {
    {"--headless", [](RunOptions& options, const std::string&) { options.headless = true; }, false},
    {"--fast", [](RunOptions& options, const std::string&) { options.fast = true; }, false},
    {"--offline", [](RunOptions& options, const std::string&) { options.offline = true; }, false},
    {"--editor",
     [](RunOptions& options, const std::string&) {
         // The picture size is set at once, so order counts: "--editor --size 800x600" keeps
         // 800x600, the other way round gives 1728x972.
         options.editor = options.offline = true;
         options.width = 1728, options.height = 972;
     },
     false},
    {"--seed", [](RunOptions& o, const std::string& value) { o.seed = ReadNumber<std::uint64_t>("--seed", value); }},
    {"--size", &ReadSize},
    {"--data", [](RunOptions& options, const std::string& value) { options.data = value; }},
    {"--server", [](RunOptions& options, const std::string& value) { options.server = value; }},
    {"--log",
     [](RunOptions& options, const std::string& value) {
         if (value != "all" && value != "plain") throw std::invalid_argument("--log: expected all or plain, not '" + value + "'");
         options.log = value == "all" ? RunOptions::Lines::All : RunOptions::Lines::Plain;
     }},
    {"--set", &ReadValue},
    {"--show", [](RunOptions& options, const std::string& value) { options.show = value; }},
    {"--events", &ReadEvents},
    {"--script", [](RunOptions& options, const std::string& value) { options.script = value; }},
};

}  // namespace

std::optional<RunOptions> ReadOptions(const std::vector<std::string>& arguments) {
    RunOptions options;
    // Set before the loop, so that --data can replace it.
    options.data = UserDataFolder();
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        const std::string& name = arguments[i];
        // Help ends the reading on the spot: faults after it go unnoticed, those before it have
        // thrown already. Right after an option that takes a value, the word is that value
        // instead.
        if (name == "--help") return std::nullopt;
        const auto option = std::find_if(std::begin(kOptions), std::end(kOptions), [&](auto& one) { return one.name == name; });
        if (option == std::end(kOptions)) throw std::invalid_argument("There is no option '" + name + "'");
        std::string value;
        if (option->takesValue) {
            // Moves on to the value, so that the loop doesn't take it for an option's name. An
            // empty word counts as missing.
            if (++i == arguments.size() || arguments[i].empty()) throw std::invalid_argument(name + " needs a value");
            value = arguments[i];
        }
        option->read(options, value);
    }
    // A play script meets no offers at home, some of which come only on weekends, unless it sets these itself.
    if (!options.script.empty())
        for (const auto& [name, value] : {std::pair("MAX_LEVEL_OFFER_RMADS_MENU", "0"), {"SUPER_OFFER_TIME_OFFER", "0"},
                                          {"WEEKEND_LOOP_PACK_DATA", "8_0"}})
            if (!options.values.Find(name)) options.values[name] = value;
    // Any --events, even "none", or a --set of this very key keeps the default out.
    if (!options.script.empty() && !options.events && !options.values.Find("ENDLESS_CONFIG")) options.values["ENDLESS_CONFIG"] = "";
    // Added after the loop, so it also goes below a folder from --data: "--data a --show b" ends
    // in a/show. With both options, --editor wins.
    if (options.editor) options.data /= "editor";
    else if (!options.show.empty()) options.data /= "show";  // samples change the player
    return options;
}

const char* OptionsHelp() {
    return R"(./play [options]
  --headless        no window and no sound device; draws off-screen
  --fast            fixed frames of 1/60 s, without waiting; with --offline: same seed, same run
  --seed N          random seed
  --size WxH        picture size (1080x2400)
  --data DIR        where saves and preferences live (~/.local/share/talmo); in an empty folder a new player begins. The
                    stand-in server keeps its accounts there only with --script, otherwise in server/data
  --server ADDRESS  which game server, such as 127.0.0.1:11102:11103 (its own)
  --offline         no network
  --set NAME=VALUE  a player value or configuration key, such as level=12
  --editor          the level editor; it plays offline, with a player of its own
  --log all|plain   switches the log on; plain leaves out what is written as an error and only tells what happens
  --show NAME       opens one template or popup over an empty scene, with a player of its own
  --events A,B      only these live events run, or none, so that no other one's popup gets in the way of a script
  --script FILE     runs a play script, then quits; paid offers stay away unless --set asks for them
./play --hooks      lists what rooms ask for and only a phone would answer
./play --steps      lists the steps of play scripts, and the values that they may wait for
./play --tool [NAME [ARGUMENTS]]
                    lists the developer's tools; runs one
TALMO_TODAY=2026-08-03T09:00 ./play --script FILE
                    the game and a new stand-in server begin at that minute of universal time
)";
}

}  // namespace talmo
