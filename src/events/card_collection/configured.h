#pragma once
#include <optional>

#include "data/config/game_config.h"
#include "data/config/orlek_config.h"
#include "engine/core/log.h"

namespace talmo {

// A configuration text as `read` understands it. One that it can't read counts as its built-in default.
template <class Read>
auto Configured(std::string GameConfig::*key, Read read) {
    auto value = read(OrlekConfig::Instance<GameConfig>().*key);
    if (value) return *value;
    Log::Error("This configuration can't be read: " + OrlekConfig::Instance<GameConfig>().*key);
    return *read(GameConfig().*key);
}

}  // namespace talmo
