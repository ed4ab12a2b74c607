/*
 * While enabled, each component is the one that its object's rectangle points to, and disabling
 * clears that pointer if the rectangle still exists.
 */
#include "engine/ui/group.h"

namespace talmo {

DESCRIBE(Group)
DESCRIBE(Mask)

void Group::OnEnable() { Owner().GetOrAddComponent<Rect>()->group_ = this; }
void Group::OnDisable() {
    if (Rect* rect = Rect::Of(Owner())) rect->group_ = nullptr;
}

void Mask::OnEnable() { Owner().GetOrAddComponent<Rect>()->mask_ = this; }
void Mask::OnDisable() {
    if (Rect* rect = Rect::Of(Owner())) rect->mask_ = nullptr;
}

}  // namespace talmo
