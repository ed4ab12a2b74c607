#pragma once
// Keeps the pictures of a baked folder, all of one size, in a few large textures. Loads them when first needed.
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/math.h"

namespace talmo {

class Texture;

class PicturePages {
public:
    static constexpr int kPicture = 256;

    explicit PicturePages(std::string folder) : folder_(std::move(folder)) {}

    struct Entry {
        std::string file;
        int slot = -1;
        std::int64_t usedFrame = -1;
    };
    // Null when there is no such picture.
    std::shared_ptr<Entry> Find(std::string_view name);

    struct Place {
        const Texture* texture;
        RectArea part;
    };
    Place Locate(Entry& entry);

private:
    int FreeSlot(std::int64_t frame);

    std::string folder_;
    std::map<std::string, std::shared_ptr<Entry>, std::less<>> entries_;
    std::vector<std::unique_ptr<Texture>> pages_;
    std::vector<Entry*> slots_;
};

}  // namespace talmo
