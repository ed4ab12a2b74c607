#pragma once
#include <optional>
#include <string>

namespace talmo::OrlekAdvertisingId {

// Under which advertisers know this device. None before the SDK's start, then the last known one.
inline std::optional<std::string> orlekAdvertisingId;

}  // namespace talmo::OrlekAdvertisingId
