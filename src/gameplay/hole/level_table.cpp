#include "gameplay/hole/level_table.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "foundation/text/c_log.h"
#include "foundation/text/split.h"

namespace talmo::LevelTable {
namespace {

template <class T, class OnBroken>
std::vector<T> Read(std::string_view text, std::vector<T> fallback, std::string_view what, OnBroken onBroken) {
    std::vector<T> found;
    for (const std::string_view entry : SplitFilled(text, ',')) {
        const auto first = entry.find_first_not_of(" \t\r\n"), last = entry.find_last_not_of(" \t\r\n");
        std::string_view number = first == entry.npos ? std::string_view() : entry.substr(first, last - first + 1);
        if (number.starts_with('+') && !number.starts_with("+-")) number.remove_prefix(1);
        T value{};
        const auto result = std::from_chars(number.data(), number.data() + number.size(), value);
        const bool whole = result.ec == std::errc() && result.ptr == number.data() + number.size();
        if (whole && std::isfinite(double(value))) found.push_back(value);
        else onBroken(entry);
    }
    const std::string name(what);
    if (found.size() < 2) {
        CLog::LogError("Init " + name + " config failed! Fallback into DefaultConfig");
        return fallback;
    }
    CLog::Log("Init " + name + " config success!");
    return found;
}

}  // namespace

std::vector<float> ReadFloats(std::string_view text, std::vector<float> fallback, std::string_view what) {
    return Read(text, std::move(fallback), what, [](std::string_view) {});
}

std::vector<int> ReadInts(std::string_view text, std::vector<int> fallback, std::string_view what) {
    return Read(text, std::move(fallback), what, [](std::string_view entry) {
        CLog::LogError("Cannot parse '" + std::string(entry) + "' to int");
    });
}

float AtOrBeyond(const std::vector<float>& table, int level) {
    const int count = int(table.size());
    if (level < count) return table[std::size_t(std::max(level, 0))];
    const float last = table[std::size_t(count - 1)];
    return last + (last - table[std::size_t(count - 2)]) * float(level - count + 1);
}

}  // namespace talmo::LevelTable
