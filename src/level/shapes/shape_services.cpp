/*
 * Finds shape icons, first by name in a given list and otherwise in a picture file. Loaded files
 * stay in the cache by id.
 */
#include "level/shapes/shape_services.h"

#include "engine/core/files.h"
#include "engine/picture/gpu.h"
#include "engine/picture/pixels.h"

namespace talmo {

DESCRIBE(ShapeIconService)
DESCRIBE(ShapeIconServiceV2)

std::string ShapeRoot(const char* folder) { return (Files::DataFolder() / "Data" / folder).string(); }

Sprite ShapeIconCache::Find(const std::vector<Sprite>& icons, const std::string& id) const {
    // Empty sprites in the list are passed over before their name is asked for.
    for (const Sprite& icon : icons)
        if (icon && icon.Name() == id) return icon;
    return {};
}

// A missing or damaged file is tried again the next time.
Sprite ShapeIconCache::Read(const std::string& id, const std::string& file) {
    // The id alone is the key; the file isn't compared.
    if (auto known = read_.find(id); known != read_.end()) return known->second;
    std::optional<Pixels> pixels = Pixels::Load(file);
    if (!pixels) return {};
    pixels->Premultiply();
    return read_[id] = Sprite::Of(std::make_shared<Texture>(*pixels));
}

}  // namespace talmo
