#pragma once
// What the app's shell asks of the rooms above it. Each of them fills in its own part when the app starts; until
// then the answer given here holds.
#include <functional>
#include <string>
#include <string_view>

namespace talmo {

// A text by its term, in the player's language, or the English one where that is missing.
inline std::function<std::string(std::string_view term, std::string_view english)> Localized =
    [](std::string_view, std::string_view english) { return std::string(english); };

namespace HomeScreen {
inline bool isBuilt = false;                                         // until then levels follow each other
inline std::function<void()> shown = [] {};                           // refresh it, start its popup queue
inline std::function<void(bool resetProgressBar)> forcePlay;          // plays through the level's intro popup
inline std::function<void()> hideSideButtons = [] {};                 // they come in again when it shows next
}  // namespace HomeScreen

namespace AppServices {
inline std::function<void()> setUpLanguage = [] {};
inline std::function<void()> startDownloads = [] {};
inline std::function<void()> restartBanner = [] {};  // hides the banner ad and shows it again
}  // namespace AppServices

}  // namespace talmo
