#pragma once
// The game's state as play scripts and developers see it: named values that each room adds.
//     static const StateValue coins("coins", [] { return Value(Wallet().coins); });
#include <functional>
#include <string>
#include <vector>

#include "engine/core/value.h"

namespace talmo {

class StateValue {
public:
    StateValue(std::string name, std::function<Value()> read);

    static Value All();                        // in the order of their names
    static Value Read(std::string_view path);  // "level", or "hole.x" for a part; null when there is none
    static std::vector<std::string> Names();
    static bool IsKnown(std::string_view path);
};

}  // namespace talmo
