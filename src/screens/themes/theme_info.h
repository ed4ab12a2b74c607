#pragma once
// The worlds that levels take place in, in the order in which they open: content/themes.yaml
#include <vector>

#include "engine/core/type.h"
#include "engine/ui/graphic.h"
#include "engine/ui/style.h"

namespace talmo {

struct ThemeInfo {
    RECORD(ThemeInfo)
    FIELD(std::string, name);
    FIELD(Sprite, sprite);
    FIELD(ContentName<BoxStyleNames>, sky);   // the collection shows it as a small landscape
    FIELD(ContentName<BoxStyleNames>, land);
    FIELD(std::vector<Sprite>, pictures);     // its tree, what lies around, and what passes in the distance
    FIELD(Color, sea){0, 0, 0, 0};            // where there is one behind the land
    FIELD(int, levelUnlock) = 0;
    FIELD(bool, comingSoon) = true;

    int index = 0;
    int FinalLevelUnlock() const;  // the configuration's, or its own
};

namespace ThemeInfoSO {
const std::vector<ThemeInfo>& InfoList();
const ThemeInfo* TryGetThemeInfo(int index);

// Between which two levels the player is on the way to the next theme; `next` is -1 when none is announced.
struct NextTheme {
    int previous = 0, next = -1, index = 0;
};
NextTheme After(int level);
}  // namespace ThemeInfoSO

}  // namespace talmo
