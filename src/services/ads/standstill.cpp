#include "services/ads/standstill.h"

#include "engine/core/time.h"
#include "engine/sound/sounds.h"

namespace talmo {
namespace {

int holders = 0;
float scaleBefore = 1;

}  // namespace

Standstill::Standstill() {
    if (holders++ > 0) return;
    scaleBefore = Time::Scale();
    Time::SetScale(0);
    Sounds::PauseAll(true);
}

Standstill::~Standstill() {
    if (--holders > 0) return;
    // Somebody who set the clock in the meantime, such as a restart of the game, knows better.
    if (Time::Scale() == 0) Time::SetScale(scaleBefore);
    Sounds::PauseAll(false);
}

}  // namespace talmo
