#pragma once
// Inflates a picture to a solid that lies on the ground: the picture's top points away from the player.
#include "engine/picture/mesh_data.h"
#include "engine/picture/pixels.h"

namespace talmo {

struct Solid {
    MeshData mesh;   // 1 wide or deep, whichever is more; its lowest point at 0
    Pixels picture;  // opaque: the colours run on past the outline
};

Solid Inflate(const Pixels& picture);

}  // namespace talmo
