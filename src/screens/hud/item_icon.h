#pragma once
#include "app/downloads/resource_manager.h"

namespace talmo {

using ResourceManager::ItemIcon;

}  // namespace talmo
