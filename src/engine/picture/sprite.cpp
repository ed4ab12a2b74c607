/*
 * Sprites are shared pointers to a Picture, which finds its texture either through an entry in
 * PicturePages or by holding one itself. Get and Exists go through the same Find; Size and Locate
 * choose by whether there is an entry.
 */
#include "engine/picture/sprite.h"

#include "engine/core/content.h"
#include "engine/picture/gpu.h"
#include "engine/picture/named_asset.h"
#include "engine/picture/picture_pages.h"

namespace talmo {

struct Sprite::Picture {
    std::string name;
    PicturePages* pages;
    std::shared_ptr<PicturePages::Entry> entry;
    std::shared_ptr<const Texture> texture;
    RectArea part;
};

namespace {
PicturePages& Sprites() {
    static PicturePages& pages = *new PicturePages("sprites", true);
    return pages;
}
PicturePages& LargeSprites() {
    static PicturePages& pages = *new PicturePages("large", true, BakedSides::kLarge);
    return pages;
}
PicturePages& Solids() {
    static PicturePages& pages = *new PicturePages("solids", false);
    return pages;
}
// Returns the same Picture for a name each time, so sprites of one name compare equal. A name in
// both folders means the one in `sprites`. Misses aren't remembered and are looked up again.
std::shared_ptr<Sprite::Picture> Find(std::string_view name) {
    static auto& known = *new std::map<std::string, std::shared_ptr<Sprite::Picture>, std::less<>>;
    if (auto found = known.find(name); found != known.end()) return found->second;
    for (PicturePages* pages : {&Sprites(), &LargeSprites()})
        if (auto entry = pages->Find(name))
            return known[std::string(name)] = std::make_shared<Sprite::Picture>(Sprite::Picture{std::string(name), pages, entry, {}, {}});
    return nullptr;
}
}  // namespace

Sprite Sprite::Get(std::string_view name) {
    auto picture = Find(name);
    if (!picture)
        throw ContentError("No picture is named \"" + std::string(name) + "\" (content/art.yaml lists them)");
    return Sprite(std::move(picture));
}

bool Sprite::Exists(std::string_view name) { return Find(name) != nullptr; }

// Makes a new Picture at each call, so two sprites of the same texture and part are not equal. The
// sprite keeps the texture alive.
Sprite Sprite::Of(std::shared_ptr<const Texture> texture, const RectArea& part) {
    return Sprite(std::make_shared<Picture>(Picture{"", nullptr, nullptr, std::move(texture), part}));
}

Sprite Sprite::OfSolid(std::string_view mesh) {
    return Sprite(std::make_shared<Picture>(Picture{"", &Solids(), Solids().Find(mesh), {}, {}}));
}

const std::string& Sprite::Name() const {
    static const std::string none;
    return picture_ ? picture_->name : none;
}

Vec2 Sprite::Size() const {
    if (!picture_) return Vec2(0);
    if (picture_->entry) return Vec2(float(picture_->pages->Side()));
    // A part may have a negative width or height: -0.5 of a texture 256 wide still counts as 128
    // pixels.
    return glm::abs(picture_->texture->Size() * Vec2(picture_->part.width, picture_->part.height));
}

Sprite::Place Sprite::Locate() const {
    // Leaves the texture null, for which RenderQueue draws plain white.
    if (!picture_) return {};
    if (!picture_->entry) return {picture_->texture.get(), picture_->part};
    const auto [texture, part] = picture_->pages->Locate(*picture_->entry);
    return {texture, part};
}

Type DescribeType(Sprite*) { return detail::NamedAsset<Sprite>("sprite"); }

}  // namespace talmo
