#pragma once

namespace talmo {

// Fills the hooks that lower rooms leave to higher ones. Called once, before the first scene.
void ConnectRooms();

}  // namespace talmo
