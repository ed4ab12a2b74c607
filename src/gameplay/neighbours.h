#pragma once
// What this room asks of the rooms above it.
#include <string_view>

#include "engine/core/hook.h"

namespace talmo {

// By the sound's name in content/sounds, under the player's settings.
namespace GameSounds {
inline Hook<void(std::string_view name)> play{"GameSounds::play"};
inline Hook<void(std::string_view name)> playOneShot{"GameSounds::playOneShot"};  // at most one in 0.1 s
inline Hook<void(std::string_view name)> stop{"GameSounds::stop"};
inline Hook<void()> itemImpact{"GameSounds::itemImpact"};  // what the hand feels
inline Hook<void()> bombImpact{"GameSounds::bombImpact"};
}  // namespace GameSounds

}  // namespace talmo
