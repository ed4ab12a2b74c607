#include "engine/core/layers.h"

#include "engine/core/files.h"
#include "engine/core/log.h"
#include "engine/core/yaml.h"

namespace talmo::Layers {
namespace {

constexpr int kCount = 32;

const std::array<std::string, kCount>& Names() {
    static const std::array<std::string, kCount> names = [] {
        std::array<std::string, kCount> read;
        const Value content = Yaml::Load(Files::ContentFolder() / "layers.yaml");
        if (!content.IsMap()) Yaml::Fail("content/layers.yaml", content.line, "expected names with their numbers");
        for (const auto& [name, number] : content.Members()) {
            const std::int64_t at = number.IsInt() ? number.AsInt() : -1;
            if (at < 0 || at >= kCount || !read[at].empty())
                Yaml::Fail("content/layers.yaml", number.line, name + " needs a free number from 0 to 31");
            read[at] = name;
        }
        return read;
    }();
    return names;
}

}  // namespace

int Number(std::string_view name) {
    const auto found = std::find(Names().begin(), Names().end(), name);
    if (found != Names().end() && !name.empty()) return int(found - Names().begin());
    Log::Error("No layer is called \"" + std::string(name) + "\"");
    return -1;
}

std::string_view Name(int number) {
    return number >= 0 && number < kCount ? std::string_view(Names()[number]) : std::string_view();
}

}  // namespace talmo::Layers
