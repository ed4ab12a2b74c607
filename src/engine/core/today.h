#pragma once
// TALMO_TODAY=2026-08-03T09:00 in the environment sets the clock to that minute of universal time when a program starts;
// from there it runs on. Tests get their day so (tests/environment), and a new stand-in server reads the same (server/today.js).
#include <cstdint>
#include <optional>

namespace talmo::Today {

// In ticks of the wall clock. None: the machine's own day. Throws std::runtime_error for a text that is no such minute.
std::optional<std::int64_t> Given();

}  // namespace talmo::Today
