#include "engine/picture/sprite.h"

#include "engine/core/content.h"
#include "engine/core/value.h"
#include "engine/picture/gpu.h"
#include "engine/picture/picture_pages.h"

namespace talmo {

struct Sprite::Picture {
    std::string name;
    std::shared_ptr<PicturePages::Entry> entry;
    std::shared_ptr<const Texture> texture;
    RectArea part;
};

namespace {
PicturePages& Pages() {
    static PicturePages& pages = *new PicturePages("sprites");
    return pages;
}
std::shared_ptr<Sprite::Picture> Find(std::string_view name) {
    static auto& known = *new std::map<std::string, std::shared_ptr<Sprite::Picture>, std::less<>>;
    if (auto found = known.find(name); found != known.end()) return found->second;
    auto entry = Pages().Find(name);
    if (!entry) return nullptr;
    return known[std::string(name)] = std::make_shared<Sprite::Picture>(Sprite::Picture{std::string(name), entry, {}, {}});
}
}  // namespace

Sprite Sprite::Get(std::string_view name) {
    auto picture = Find(name);
    if (!picture) throw ContentError("No picture is named \"" + std::string(name) + "\" (content/art.yaml lists them)");
    return Sprite(std::move(picture));
}

bool Sprite::Exists(std::string_view name) { return Find(name) != nullptr; }

Sprite Sprite::Of(std::shared_ptr<const Texture> texture, const RectArea& part) {
    return Sprite(std::make_shared<Picture>(Picture{"", nullptr, std::move(texture), part}));
}

const std::string& Sprite::Name() const {
    static const std::string none;
    return picture_ ? picture_->name : none;
}

Vec2 Sprite::Size() const {
    if (!picture_) return Vec2(0);
    if (picture_->entry) return Vec2(PicturePages::kPicture);
    return glm::abs(picture_->texture->Size() * Vec2(picture_->part.width, picture_->part.height));
}

Sprite::Place Sprite::Locate() const {
    if (!picture_) return {};
    if (!picture_->entry) return {picture_->texture.get(), picture_->part};
    const auto [texture, part] = Pages().Locate(*picture_->entry);
    return {texture, part};
}

Type DescribeType(Sprite*) {
    Type type = detail::Basic<Sprite>(Kind::Custom, "sprite");
    type.write = [](const void* value) { return Value(static_cast<const Sprite*>(value)->Name()); };
    type.read = [](void* value, const Value& from) {
        auto& sprite = *static_cast<Sprite*>(value);
        if (from.IsNull() || (from.IsText() && from.Text().empty())) {
            sprite = {};
            return true;
        }
        if (!from.IsText() || !Sprite::Exists(from.Text())) return false;
        sprite = Sprite::Get(from.Text());
        return true;
    };
    return type;
}

}  // namespace talmo
