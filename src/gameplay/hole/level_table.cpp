/*
 * Reads comma-separated numbers into tables and looks hole levels up in them. Both readers pass
 * their finds through Usable, which hands out the fallback, itself unchecked, when fewer than two
 * numbers were found.
 */
#include "gameplay/hole/level_table.h"

#include "foundation/text/c_log.h"
#include "foundation/text/split.h"

namespace talmo::LevelTable {
namespace {

template <class T>
std::vector<T> Usable(std::vector<T> found, std::vector<T> fallback, std::string_view what) {
    const std::string name(what);
    if (found.size() < 2) {
        CLog::LogError("Init " + name + " config failed! Fallback into DefaultConfig");
        return fallback;
    }
    CLog::Log("Init " + name + " config success!");
    return found;
}

}  // namespace

// A left-out entry moves the later ones down a level: "1,x,3" puts 3 at level 1.
std::vector<float> ReadFloats(std::string_view text, std::vector<float> fallback, std::string_view what) {
    std::vector<float> found;
    for (const std::string_view entry : SplitFilled(text, ','))
        if (const auto number = ParseFloat(entry)) found.push_back(*number);
    return Usable(std::move(found), std::move(fallback), what);
}

std::vector<int> ReadInts(std::string_view text, std::vector<int> fallback, std::string_view what) {
    std::vector<int> found;
    for (const std::string_view entry : SplitFilled(text, ',')) {
        if (const auto number = ParseInt(entry)) found.push_back(*number);
        else CLog::LogError("Cannot parse '" + std::string(entry) + "' to int");
    }
    return Usable(std::move(found), std::move(fallback), what);
}

float AtOrBeyond(const std::vector<float>& table, int level) {
    const int count = int(table.size());
    if (level < count) return table[std::size_t(std::max(level, 0))];
    // The step needs two entries, so a fallback must have them as well. For 1, 1.5, 2.2 level 4
    // gives 2.2 + 0.7 * 2 = 3.6.
    const float last = table[std::size_t(count - 1)];
    return last + (last - table[std::size_t(count - 2)]) * float(level - count + 1);
}

}  // namespace talmo::LevelTable
