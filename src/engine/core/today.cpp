/*
 * Parses the text, writes the result out again and accepts only a text that comes back unchanged.
 */
#include "engine/core/today.h"

#include <cstdlib>
#include <ctime>
#include <stdexcept>
#include <string>

#include "engine/core/time.h"

namespace talmo::Today {

std::optional<std::int64_t> Given() {
    const char* text = std::getenv("TALMO_TODAY");
    if (!text || !*text) return std::nullopt;
    constexpr const char* kForm = "%Y-%m-%dT%H:%M";
    std::tm parts{};
    strptime(text, kForm, &parts);
    // Also puts parts in order, so it must run before strftime.
    const std::time_t seconds = timegm(&parts);
    char again[32] = "";  // the 30th of February comes back as a day of March
    std::strftime(again, sizeof(again), kForm, &parts);
    // "T9:00" comes back as "T09:00" and is refused, as is any time before 1970.
    if (seconds < 0 || std::string_view(again) != text)
        throw std::runtime_error("TALMO_TODAY: expected a day and a time such as 2026-08-03T09:00, not '" + std::string(text) + "'");
    return Time::kEpochTicks + seconds * Time::kTicksPerSecond;
}

}  // namespace talmo::Today
