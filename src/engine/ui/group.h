#pragma once
#include "engine/ui/rect.h"

namespace talmo {

// Fades and switches a whole branch.
class Group final : public Component {
    COMPONENT(Group, Component);
    FIELD(float, alpha) = 1;
    FIELD(bool, interactable) = true;
    FIELD(bool, blocksTouches) = true;       // off: touches go through everything in it
    FIELD(bool, ignoreParentGroups) = false;

private:
    void OnEnable() override;
    void OnDisable() override;
};

// Shows its children only inside its rectangle. Touches outside don't reach them.
class Mask final : public Component {
    COMPONENT(Mask, Component);
    FIELD(float, radius) = 0;  // rounds the corners
    // Turned inside out: what lies below is drawn, and takes touches, everywhere but in the rectangle of `hole`.
    // A dim background with a hole lets the player see and touch the one thing that a lesson is about.
    FIELD(Ref<Rect>, hole);
    FIELD(Margins, around);  // room around the hole

private:
    void OnEnable() override;
    void OnDisable() override;
};

}  // namespace talmo
