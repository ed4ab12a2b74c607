#pragma once
// What the app's shell asks of the rooms above it.
#include "engine/core/hook.h"

namespace talmo {

namespace HomeScreen {
inline Hook<void()> shown{"HomeScreen::shown"};  // refresh it, start its popup queue; until it is built levels follow each other
inline Hook<void(bool resetProgressBar)> forcePlay{"HomeScreen::forcePlay"};  // plays through the level's intro popup
// The level's intro popup; `onPlaySuccess` runs when the player goes on into the level.
inline Hook<void(std::function<void()> onPlaySuccess)> play{"HomeScreen::play"};
}  // namespace HomeScreen

namespace AppServices {
inline Hook<void()> restartBanner{"AppServices::restartBanner"};  // hides the banner ad and shows it again
}  // namespace AppServices

}  // namespace talmo
