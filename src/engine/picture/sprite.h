#pragma once
// A picture by name, as content/art.yaml lists them, or one that somebody made. Cheap to copy.
// Templates write `sprite: coin`; a wrong name there is an error of the content.
#include <memory>
#include <string>
#include <string_view>

#include "engine/core/type.h"

namespace talmo {

class Texture;

class Sprite {
public:
    Sprite() = default;  // shows nothing
    static Sprite Get(std::string_view name);  // throws ContentError when there is none
    static bool Exists(std::string_view name);
    static Sprite OfSolid(std::string_view mesh);  // the colours that a baked solid wears
    // `part` counts in shares of the texture from its top left.
    static Sprite Of(std::shared_ptr<const Texture> texture, const RectArea& part = {0, 0, 1, 1});

    explicit operator bool() const { return picture_ != nullptr; }
    bool operator==(const Sprite&) const = default;
    const std::string& Name() const;  // empty for made ones
    Vec2 Size() const;                // in pixels

    // Where it lies on the graphics processor. Holds for this frame only: pictures share a few textures, and one
    // that was long out of sight gives its room to others.
    struct Place {
        const Texture* texture = nullptr;
        RectArea part;  // shares of the texture from its top left
    };
    Place Locate() const;

    struct Picture;

private:
    explicit Sprite(std::shared_ptr<Picture> picture) : picture_(std::move(picture)) {}
    std::shared_ptr<Picture> picture_;
};

Type DescribeType(Sprite*);

}  // namespace talmo
