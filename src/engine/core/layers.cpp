/*
 * Translates between the names and numbers of layers. Names() reads the list on first use into an
 * array where the index is the layer's number, and an unused number holds an empty string. Number
 * and Has search that array, and Name indexes it.
 */
#include "engine/core/layers.h"

#include "engine/core/content.h"
#include "engine/core/log.h"

namespace talmo::Layers {
namespace {

constexpr int kCount = 32;

const std::array<std::string, kCount>& Names() {
    static const std::array<std::string, kCount> names = [] {
        std::array<std::string, kCount> read;
        const Value content = Content::Load("layers.yaml");
        const std::string file = "content/layers.yaml";
        for (const auto& [name, number] : Content::Read<Dict<int>>(content, file)) {
            // The range is checked first, as the number is then used as an index. A name already
            // in that place means that two layers claim the same number.
            if (number < 0 || number >= kCount || !read[number].empty())
                throw ContentError(file, content[name].line, name + " needs a free number from 0 to 31");
            read[number] = name;
        }
        return read;
    }();
    return names;
}

const ContentKind layers("layers.yaml", [](const std::string&) { Names(); });

}  // namespace

int Number(std::string_view name) {
    const auto found = std::find(Names().begin(), Names().end(), name);
    // An empty name would otherwise match the first unused number.
    if (found != Names().end() && !name.empty()) return int(found - Names().begin());
    Log::Error("No layer is called \"" + std::string(name) + "\"");
    return -1;
}

std::string_view Name(int number) {
    return number >= 0 && number < kCount ? std::string_view(Names()[number]) : std::string_view();
}

}  // namespace talmo::Layers

bool talmo::LayerNames::Has(std::string_view name) {
    const auto& names = Layers::Names();
    return !name.empty() && std::find(names.begin(), names.end(), name) != names.end();
}
