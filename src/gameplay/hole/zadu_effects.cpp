#include "gameplay/hole/zadu_effects.h"

#include "gameplay/hole/zadu_skin.h"

namespace talmo {

void ZaduEffects::TakeFrom(ZaduSkin&) {}
void ZaduEffects::HideExplosion() {}

}  // namespace talmo
