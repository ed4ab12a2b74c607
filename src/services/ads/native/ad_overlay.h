#pragma once

namespace talmo::ZorinAdOverlay {

// Black over the whole screen, below the ads themselves; the game stands still meanwhile.
void Show();
void Hide();
bool IsShown();

}  // namespace talmo::ZorinAdOverlay
