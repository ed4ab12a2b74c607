#pragma once
// For play scripts that go on as a player would.
#include "app/popups/popups_loader.h"

namespace talmo::Popups {

GameObject* WayOn(PopupBase& popup);  // what leads on in it, or else closes it; null when nothing does

}  // namespace talmo::Popups
