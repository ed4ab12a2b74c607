#pragma once
// What only developers do while the game runs, as steps of play scripts. They tell on the standard output what they find:
//
//     const ScriptStep test("call TestBambo", &Call<&TestBambo>);
#include <cstdio>

#include "engine/script/play_script.h"

namespace talmo {

// With the step's number or text, where the operation takes one.
template <auto Operation>
Task Call(ScriptWords words) {
    const Log::Sink aloud([](const LogLine& line) { std::puts(line.text.c_str()); });
    if constexpr (std::is_invocable_v<decltype(Operation)>) Operation();
    else if constexpr (std::is_invocable_v<decltype(Operation), int>) Operation(int(words.Number(0)));
    else Operation(words.Text(0));
    std::fflush(stdout);
    co_return;
}

}  // namespace talmo
