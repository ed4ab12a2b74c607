#pragma once
// How a surface looks, by name from content/materials.yaml. All who name one share it, so a change shows on all;
// Copy() gives one of your own.
//
//     grass:
//         shader: floor
//         colors: {light: "#9add7a", dark: "#8ccf6b"}
//         numbers: {edge: 0.03}
#include <memory>
#include <string>
#include <string_view>

#include "engine/core/type.h"
#include "engine/picture/sprite.h"

namespace talmo {

ENUM(SurfaceKind, Solid, Transparent, Glowing);  // Glowing adds its light to what lies behind

class Material {
public:
    struct Look {
        RECORD(Look)
        FIELD(std::string, shader) = "solid";
        FIELD(SurfaceKind, kind) = SurfaceKind::Solid;
        FIELD(Sprite, picture);        // the mesh's own where none is named
        FIELD(Color, color);
        FIELD(bool, twoSided) = false;
        FIELD(int, order) = 0;         // among transparent ones; higher ones lie in front whatever their distance
        FIELD(Dict<Color>, colors);    // values for the shader by name
        FIELD(Dict<float>, numbers);

        std::uint32_t id = 0;
    };

    Material() = default;
    static Material Get(std::string_view name);  // throws ContentError when there is none
    static bool Exists(std::string_view name);
    static Material Make(Look look);
    Material Copy() const;

    explicit operator bool() const { return look_ != nullptr; }
    bool operator==(const Material&) const = default;
    const std::string& Name() const { return name_; }  // empty for own ones
    Look* operator->() const { return look_.get(); }

    float GetNumber(std::string_view name) const;
    void SetNumber(std::string_view name, float number) const;

private:
    std::string name_;
    std::shared_ptr<Look> look_;
};

Type DescribeType(Material*);

}  // namespace talmo
