/*
 * Sums up the recent tries as a skill, then looks up the next level's type from that skill and the
 * type before it.
 */
#include "generator/map_type.h"

#include <numeric>

#include "data/save/progress_records.h"
#include "engine/core/trace.h"

namespace talmo::GenerateLevel {
namespace {

std::string Listed(const std::vector<int>& numbers) {
    std::string text;
    for (int number : numbers) text += (text.empty() ? "" : ",") + std::to_string(number);
    return text;
}

// Two wins without boosters are medium, three are high. One booster turns three wins into medium,
// and three boosters make any result low.
SkillType Classify(std::ptrdiff_t wins, std::int64_t boosters) {
    if (wins < 2 || boosters > 2) return SkillType::LowSkill;
    return wins == 2 || boosters > 0 ? SkillType::MediumSkkill : SkillType::HighSkill;
}

}  // namespace

SkillType GetSkill(const PlayerSkillForRenerateLevel& record) {
    const SkillType skill = Classify(std::ranges::count(record.lastThreeTrys, 1),
                                     std::accumulate(record.boosterUsed.begin(), record.boosterUsed.end(), std::int64_t(0)));
    Log::Trace("PlayerSkill: " + std::string(NameOf(skill)));
    Log::Trace("Win: " + Listed(record.lastThreeTrys));
    Log::Trace("Booster: " + Listed(record.boosterUsed));
    return skill;
}

MapType GetNewMapType(int level, SkillType skill, int previous, bool isFirstVersion) {
    using enum MapType;
    // Level 15 is Hard in the first version and VeryHard otherwise; level 20 is VeryHard in both.
    if (level % 5 == 0) return isFirstVersion && level % 10 != 0 ? Hard : VeryHard;
    // Rows are the previous type, columns the skill, both in enum order: after Medium, a high
    // skill gets kNext[1][2], Hard.
    constexpr MapType kNext[4][3] = {{Easy, Medium, Medium}, {Medium, Hard, Hard}, {Easy, VeryHard, VeryHard}, {Easy, Easy, Medium}};
    if (previous < 0 || previous > 3) return Easy;  // a damaged record
    return kNext[previous][int(skill)];
}

}  // namespace talmo::GenerateLevel
