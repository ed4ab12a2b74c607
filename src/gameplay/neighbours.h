#pragma once
// What this room asks of the rooms above it. Each of them fills in its own part when the app starts; until
// then the answer given here holds.
#include <functional>
#include <string_view>

namespace talmo {

namespace GameSounds {
// By the sound's name in content/sounds, under the player's settings.
inline std::function<void(std::string_view name)> play = [](std::string_view) {};
inline std::function<void(std::string_view name)> playOneShot = [](std::string_view) {};  // at most one in 0.1 s
inline std::function<void(std::string_view name)> stop = [](std::string_view) {};
inline std::function<void()> itemImpact = [] {};  // what the hand feels
}  // namespace GameSounds

}  // namespace talmo
