/*
 * Forwards each impact to one replaceable handler, checked first because calling an empty one
 * throws.
 */
#include "engine/sound/haptics.h"

namespace talmo::Haptics {
namespace {
std::function<void(Haptic)> device;
}

void Impact(Haptic strength) {
    if (device) device(strength);
}

void SetDevice(std::function<void(Haptic)> newDevice) { device = std::move(newDevice); }

}  // namespace talmo::Haptics
