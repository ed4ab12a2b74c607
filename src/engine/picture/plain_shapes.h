#pragma once
#include <string_view>

#include "engine/picture/mesh_data.h"

namespace talmo {

// The shapes that mesh.h names; false for any other name.
bool MakePlainShape(std::string_view name, MeshData& into);

}  // namespace talmo
