#include "engine/core/run_options.h"

namespace talmo {
namespace {

RunOptions current;

Dict<std::function<void(const std::string&)>>& PlayerValues() {
    static Dict<std::function<void(const std::string&)>> values;
    return values;
}

}  // namespace

const RunOptions& Run::Options() { return current; }
void Run::SetOptions(RunOptions options) { current = std::move(options); }

PlayerValue::PlayerValue(std::string name, std::function<void(const std::string&)> set) {
    PlayerValues()[name] = std::move(set);
}

bool PlayerValue::IsKnown(std::string_view name) { return PlayerValues().Has(name); }

void PlayerValue::ApplyAll() {
    for (const auto& [name, text] : current.values)
        if (const auto* set = PlayerValues().Find(name)) (*set)(text);
}

}  // namespace talmo
