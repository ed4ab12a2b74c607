/*
 * Reads the themes from their file once, on first use, and tells which one a level is heading for.
 * An entry's index is its place in the file, and its unlock level comes from the game config
 * before its own levelUnlock.
 */
#include "screens/themes/theme_info.h"

#include "data/config/game_config.h"
#include "engine/core/content.h"
#include "foundation/text/split.h"

namespace talmo {
namespace {

constexpr const char* kFile = "themes.yaml";

struct ThemeList {
    RECORD(ThemeList)
    FIELD(std::vector<ThemeInfo>, infoList);
};

const ContentKind themes(kFile, [](const std::string&) { ThemeInfoSO::InfoList(); });

}  // namespace

int ThemeInfo::FinalLevelUnlock() const {
    std::vector<int> levels = SplitInts(GameConfig::Now().LEVEL_UNLOCK_THEME, '_');
    std::erase_if(levels, [](int level) { return level < 0; });
    if (levels.empty()) levels = {0, 8, 23, 39, 58};
    // With the fallback list, index 2 opens at 23, while index 5 lies past its end and uses
    // levelUnlock.
    return index < std::ssize(levels) ? levels[std::size_t(index)] : levelUnlock;
}

const std::vector<ThemeInfo>& ThemeInfoSO::InfoList() {
    static const std::vector<ThemeInfo> list = [] {
        auto read = Content::Read<ThemeList>(kFile).infoList;
        for (std::size_t i = 0; i < read.size(); ++i) read[i].index = int(i);
        return read;
    }();
    return list;
}

const ThemeInfo* ThemeInfoSO::TryGetThemeInfo(int index) {
    return index >= 0 && index < std::ssize(InfoList()) ? &InfoList()[std::size_t(index)] : nullptr;
}

// Relies on unlock levels that rise along the list. With the fallback levels, level 10 gives
// previous 8, next 23 and index 2, unless a theme up to there is coming soon: that one ends the
// search without a next level.
ThemeInfoSO::NextTheme ThemeInfoSO::After(int level) {
    NextTheme way;
    for (const ThemeInfo& theme : InfoList()) {
        way.index = theme.index;
        if (theme.comingSoon) return way;
        if (theme.FinalLevelUnlock() >= level) {
            way.next = theme.FinalLevelUnlock();
            return way;
        }
        way.previous = theme.FinalLevelUnlock();
    }
    return way;
}

}  // namespace talmo
