#pragma once
// Layers by name and number (0 to 31); content/layers.yaml lists them.
#include <cstdint>
#include <string_view>

namespace talmo {

struct LayerNames {  // for ContentName
    static constexpr const char* kKind = "layer";
    static bool Has(std::string_view name);
};

namespace Layers {

int Number(std::string_view name);  // -1 and a log line when there is none
std::string_view Name(int number);
inline std::uint32_t Mask(int layer) { return 1u << layer; }

}  // namespace Layers
}  // namespace talmo
