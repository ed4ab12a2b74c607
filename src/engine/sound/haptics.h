#pragma once
#include <functional>

#include "engine/core/type.h"

namespace talmo {

ENUM(Haptic, Light, Medium, Heavy)

namespace Haptics {

// A short impact felt in the hand. Does nothing where there is no device for it, as on a desktop.
void Impact(Haptic strength);
void SetDevice(std::function<void(Haptic)> device);

}  // namespace Haptics
}  // namespace talmo
