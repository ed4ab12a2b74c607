#pragma once
#include <optional>

#include "data/config/game_config.h"
#include "engine/core/log.h"

namespace talmo {

// A configuration text as `read` understands it. One that it can't read counts as its built-in default.
template <class Read>
auto Configured(std::string GameConfig::*key, Read read) {
    auto value = read(GameConfig::Now().*key);
    if (value) return *value;
    Log::Error("This configuration can't be read: " + GameConfig::Now().*key);
    return *read(GameConfig().*key);
}

}  // namespace talmo
