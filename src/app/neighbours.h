#pragma once
// What the app's shell asks of the rooms above it.
#include <string>
#include <string_view>

#include "engine/core/hook.h"

namespace talmo {

// A text by its term, in the player's language, or the English one where that is missing.
inline Hook<std::string(std::string_view term, std::string_view english)> Localized{
    "Localized", [](std::string_view, std::string_view english) { return std::string(english); }};

namespace HomeScreen {
inline Hook<void()> shown{"HomeScreen::shown"};  // refresh it, start its popup queue; until it is built levels follow each other
inline Hook<void(bool resetProgressBar)> forcePlay{"HomeScreen::forcePlay"};  // plays through the level's intro popup
}  // namespace HomeScreen

namespace AppServices {
inline Hook<void()> setUpLanguage{"AppServices::setUpLanguage"};
inline Hook<void()> startDownloads{"AppServices::startDownloads"};
inline Hook<void()> restartBanner{"AppServices::restartBanner"};  // hides the banner ad and shows it again
}  // namespace AppServices

}  // namespace talmo
