/*
 * Holds the options of this run and a table of named setters, through which ApplyAll hands the
 * texts in `current.values` to the game. PlayerValue constructors fill the table, so a name is
 * unknown until its object has been constructed.
 */
#include "engine/core/run_options.h"

namespace talmo {
namespace {

RunOptions current;

struct Entry {
    std::function<void(const std::string&)> set;
    PlayerValue::Check fits;
};

// Built at first use, since PlayerValue objects in other files may be constructed before this
// file's globals.
Dict<Entry>& PlayerValues() {
    static Dict<Entry> values;
    return values;
}

}  // namespace

const RunOptions& Run::Options() { return current; }
void Run::SetOptions(RunOptions options) { current = std::move(options); }

PlayerValue::PlayerValue(std::string name, std::function<void(const std::string&)> set, Check fits) {
    PlayerValues()[name] = {std::move(set), fits};
}

bool PlayerValue::IsKnown(std::string_view name) { return PlayerValues().Has(name); }

bool PlayerValue::Fits(std::string_view name, const std::string& text) {
    const Entry* value = PlayerValues().Find(name);
    return value && (!value->fits || value->fits(text));
}

void PlayerValue::ApplyAll() {
    for (const auto& [name, text] : current.values)
        if (const Entry* value = PlayerValues().Find(name)) value->set(text);
}

}  // namespace talmo
