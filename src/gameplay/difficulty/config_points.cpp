/*
 * Keeps a player's help points and perfect win streaks in bands of eloDif, one list for normal
 * levels and one for hard ones. Each access goes through FindBand, which first brings the saved
 * bands in line with the service's tables if that is still due. GetPerfectWinSteak then reads the
 * streaks to choose the table for a level.
 */
#include "gameplay/difficulty/config_points.h"

#include "engine/core/log.h"
#include "gameplay/difficulty/level_custom_service.h"

namespace talmo::ConfigPoints {
namespace {

// Null below the lowest band.
ConfigPointInfo* FindBand(LevelCustomData& data, bool isNormal, int eloDif) {
    // Has to come before the search, because it can erase, add and sort bands, which would leave a
    // pointer into the list dangling.
    CheckAndUpdateFollowConfig(data);
    for (ConfigPointInfo& band : isNormal ? data.ncp : data.hcp) {
        // Bands lie from high to low, so the first one not above the value is the match: with 100,
        // 0 and -100, a value of 50 finds 0 and -150 finds none.
        if (band.ed > eloDif) continue;
        for (auto* pair : {&band.cp, &band.ws})
            if (pair->size() < 2) *pair = {0, 0};
        return &band;
    }
    return nullptr;
}

bool Follow(std::vector<ConfigPointInfo>& bands, const BandTable& table) {
    if (table.empty()) return false;  // one that does not read must not cost the player's record
    const auto isInTable = [&](const ConfigPointInfo& band) {
        return std::ranges::find(table, band.ed, &LevelCustomParams::elo) != table.end();
    };
    bool changed = std::erase_if(bands, std::not_fn(isInTable)) > 0;
    for (const LevelCustomParams& row : table) {
        if (std::ranges::find(bands, row.elo, &ConfigPointInfo::ed) != bands.end()) continue;
        bands.emplace_back().ed = row.elo;
        changed = true;
    }
    std::ranges::stable_sort(bands, std::greater(), &ConfigPointInfo::ed);
    return changed;
}

}  // namespace

void CheckAndUpdateFollowConfig(LevelCustomData& data) {
    const LevelCustomService& service = LevelCustomService::Current();
    if (!data.needToUpdate) return;
    // The mark stays while either table is empty, so a later call tries again; a table that did
    // load is applied now.
    data.needToUpdate = service.normal.empty() || service.hard.empty();
    // Two separate calls, because joining them with || would skip the hard bands whenever the
    // normal ones changed.
    const bool normalChanged = Follow(data.ncp, service.normal), hardChanged = Follow(data.hcp, service.hard);
    if (normalChanged || hardChanged)
        Log::Warning(">>>>>>>>>>>>>>>> Custom data has changed by updating v2 follow config!");
}

int GetConfigPoint(LevelCustomData& data, bool isNormal, bool isRich, int eloDif) {
    const ConfigPointInfo* band = FindBand(data, isNormal, eloDif);
    return band ? band->cp[isRich] : 0;
}

bool AddConfigPoint(LevelCustomData& data, bool isNormal, bool isRich, int eloDif, int value) {
    ConfigPointInfo* band = FindBand(data, isNormal, eloDif);
    if (band) band->cp[isRich] += value;
    return band != nullptr;
}

void AddConfigPoint(LevelCustomData& data, const Band* band, int value) {
    if (band) AddConfigPoint(data, band->isNormalLevel, band->isRich, band->eloDif, value);
}

void AddPerfectWinStreak(LevelCustomData& data, const Band* band) {
    if (!band) return;
    if (ConfigPointInfo* found = FindBand(data, band->isNormalLevel, band->eloDif)) ++found->ws[band->isRich];
}

void ResetPerfectWinStreak(LevelCustomData& data, const Band* band) {
    if (!band) return;
    const auto reset = [&](bool isNormal) {
        if (ConfigPointInfo* found = FindBand(data, isNormal, band->eloDif)) found->ws[band->isRich] = 0;
    };
    reset(band->isNormalLevel);
    // A normal level played by the hard table got there through its streak in the normal bands, so
    // that streak has to be cleared too, or the next level would be converted again.
    if (band->isHardLevelConvertFromWinStreak && !band->isNormalLevel) reset(true);
}

// With a limit of 3, a normal level stays on its own table at a streak of 2 and moves to the hard
// one at 3, marked as converted. It also moves if no normal band fits. Without a hard band the
// level keeps its own kind.
TableChoice GetPerfectWinSteak(LevelCustomData& data, bool isNormalLevel, bool isRich, int eloDif) {
    if (isNormalLevel) {
        const ConfigPointInfo* band = FindBand(data, true, eloDif);
        if (band && band->ws[isRich] < LevelCustomService::Current().blockPerfectWinStreak) return {true, false};
    }
    if (FindBand(data, false, eloDif)) return {false, isNormalLevel};
    return {isNormalLevel, false};
}

}  // namespace talmo::ConfigPoints
