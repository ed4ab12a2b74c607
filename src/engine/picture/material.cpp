/*
 * Reads the looks of content/materials.yaml into a table on first use and hands out Materials that
 * point into it. The table lives until the program ends. Get gives out the shared entry, while
 * Make and Copy wrap a fresh Look under an id of its own. An empty Material is valid throughout:
 * its numbers read as 0 and writes to it do nothing.
 */
#include "engine/picture/material.h"

#include <map>

#include "engine/core/content.h"
#include "engine/picture/named_asset.h"

namespace talmo {

namespace {
// The id is set here even when `look` is a copy that still carries another's. Counting starts at
// 1, so 0 marks a Look that never came through here.
std::shared_ptr<Material::Look> NewLook(Material::Look look) {
    static std::uint32_t lastId = 0;
    look.id = ++lastId;
    return std::make_shared<Material::Look>(std::move(look));
}
std::map<std::string, std::shared_ptr<Material::Look>, std::less<>>& Known() {
    static auto& known = *[] {
        auto* all = new std::map<std::string, std::shared_ptr<Material::Look>, std::less<>>;
        const std::string file = "content/materials.yaml";
        const Value content = Content::Load("materials.yaml");
        for (const auto& [name, look] : Content::Read<Dict<Material::Look>>(content, file)) {
            // Checked while loading, so that a misspelt shader is reported with the line of its
            // entry.
            if (!Content::Has("shaders/" + look.shader + ".glsl"))
                throw ContentError(file, content[name].line, name + ": there is no shader '" + look.shader + "'");
            (*all)[name] = NewLook(look);
        }
        return all;
    }();
    return known;
}
const ContentKind materials("materials.yaml", [](const std::string&) { Known(); });
}  // namespace

bool Material::Exists(std::string_view name) { return Known().contains(name); }

Material Material::Get(std::string_view name) {
    auto found = Known().find(name);
    if (found == Known().end())
        throw ContentError("No material is named \"" + std::string(name) + "\" in content/materials.yaml");
    Material material;
    material.name_ = found->first;
    material.look_ = found->second;
    return material;
}

Material Material::Make(Look look) {
    Material material;
    material.look_ = NewLook(std::move(look));
    return material;
}

// The copy has no name and its own Look, so it compares unequal to its source.
Material Material::Copy() const { return look_ ? Make(*look_) : Material(); }

float Material::GetNumber(std::string_view name) const {
    const float* found = look_ ? look_->numbers.Find(name) : nullptr;
    return found ? *found : 0;
}
void Material::SetNumber(std::string_view name, float number) const {
    if (look_) look_->numbers[name] = number;
}

Type DescribeType(Material*) { return detail::NamedAsset<Material>("material"); }

}  // namespace talmo
