#pragma once
// What the app's shell asks of the rooms above it. Each of them fills in its own part when the app starts; until
// then the answer given here holds.
#include <functional>
#include <string>
#include <string_view>

namespace talmo {

namespace HomeScreen {
inline bool isBuilt = false;                                         // until then levels follow each other
inline std::function<void()> shown = [] {};                           // refresh it, start its popup queue
inline std::function<void(bool resetProgressBar)> forcePlay;          // plays through the level's intro popup
}  // namespace HomeScreen

namespace AppServices {
inline std::function<void()> startDownloads = [] {};
inline std::function<void()> restartBanner = [] {};  // hides the banner ad and shows it again
}  // namespace AppServices

}  // namespace talmo
