/*
 * Hands out the registered screen or a silent one, and unregisters a destroyed screen.
 */
#include "gameplay/run/level_hud.h"

namespace talmo {

LevelHud& LevelHud::Current() {
    static struct Silent final : LevelHud {} silent;
    return current_ ? *current_ : silent;
}

LevelHud::~LevelHud() {
    if (current_ == this) current_ = nullptr;
}

}  // namespace talmo
