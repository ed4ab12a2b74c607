/*
 * Gives scripts and developers named values of the game. A StateValue stores a function under its
 * name, and that function is called anew at each reading, so values are current and not kept.
 */
#include "engine/script/state.h"

#include <map>

#include "engine/core/assets.h"
#include "engine/core/scene.h"

namespace talmo {
namespace {

std::map<std::string, std::function<Value()>, std::less<>>& Readers() {
    static std::map<std::string, std::function<Value()>, std::less<>> readers;
    return readers;
}

const StateValue downloaded("downloaded", [] {  // the bundles, or "none"
    const std::string names = Assets::Downloaded();
    return Value(names.empty() ? "none" : names);
});
const StateValue scene("scene", [] { return Value(Scenes::ActiveName()); });

}  // namespace

// A second value of the same name replaces the first.
StateValue::StateValue(std::string name, std::function<Value()> read) { Readers()[name] = std::move(read); }

Value StateValue::All() {
    Value::Map all;
    for (const auto& [name, read] : Readers()) all[name] = read();
    return all;
}

Value StateValue::Read(std::string_view path) {
    const auto reader = Readers().find(path.substr(0, path.find('.')));
    if (reader == Readers().end()) return {};
    Value value = reader->second();
    // For "hole.x" the reader "hole" gives a map; "hole." is then cut off the path and "x" looked
    // up in it, and so on for deeper parts.
    for (std::size_t dot = path.find('.'); dot != path.npos && value.IsMap(); dot = path.find('.')) {
        path.remove_prefix(dot + 1);
        value = Value(value[path.substr(0, path.find('.'))]);
    }
    return value;
}

std::vector<std::string> StateValue::Names() {
    std::vector<std::string> names;
    for (const auto& [name, read] : Readers()) names.push_back(name);
    return names;
}

// Checks the first part alone: "hole.x" is known as soon as "hole" is.
bool StateValue::IsKnown(std::string_view path) { return Readers().contains(path.substr(0, path.find('.'))); }

}  // namespace talmo
