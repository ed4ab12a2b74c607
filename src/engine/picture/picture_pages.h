#pragma once
// Keeps the pictures of a baked folder, all of one size, in a few large textures. Loads them when first needed.
// `late`: in a window a worker does that and the picture shows a frame or two later, so that no screen stutters
// when it opens. Without a window everything is there at once.
#include <map>
#include <memory>
#include <string>
#include <optional>
#include <vector>

#include "engine/core/math.h"
#include "engine/picture/baked_sides.h"
#include "engine/picture/pixels.h"

namespace talmo {

class Texture;

class PicturePages {
public:
    PicturePages(std::string folder, bool late, int side = BakedSides::kUsual) : folder_(std::move(folder)), late_(late), side_(side) {}
    int Side() const { return side_; }

    struct Entry {
        std::string file;
        int slot = -1;
        std::int64_t usedFrame = -1;
        bool awaited = false;
        std::optional<Pixels> loaded;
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
    int Cell() const;
    int Across() const;
    int PerPage() const { return Across() * Across(); }

    std::string folder_;
    bool late_;
    int side_;
    std::map<std::string, std::shared_ptr<Entry>, std::less<>> entries_;
    std::vector<std::unique_ptr<Texture>> pages_;
    std::vector<Entry*> slots_;
};

}  // namespace talmo
