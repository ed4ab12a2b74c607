#pragma once
// Whatever shows on a canvas. Graphics are drawn in the order of the tree, parents before children.
#include <string>

#include "engine/ui/rect.h"

namespace talmo {

class Painter;

class Graphic : public Component {
    COMPONENT(Graphic, Component);
    FIELD(Color, color);               // tints; its alpha fades
    FIELD(bool, touchable) = true;     // stops touches for what lies behind it

    Rect& GetRect() const;

    // The size it would like, in canvas units; negative where it has no wish.
    virtual Vec2 PreferredSize(float width) { (void)width; return {-1, -1}; }
    // Called before drawing and measuring: brings what depends on the fields up to date.
    virtual void Refresh() {}
    // The painter stands in the units of the object's rectangle.
    virtual void Draw(Painter& painter) = 0;

protected:
    void OnEnable() override;
    void OnDisable() override;
};

// A rounded box drawn from a named style of content/styles.yaml; sharp at every size, needs no picture.
class Box final : public Graphic {
    COMPONENT(Box, Graphic);
    FIELD(std::string, style);
    FIELD(std::optional<float>, radius);  // in place of the style's; never more than half of the smaller side
    FIELD(std::optional<float>, lip);
    FIELD(float, grey) = 0;               // 0 to 1

    float Lip() const;
    float sunk = 0;  // 0 to 1: how far a pressed box has sunk into its lip

    void Draw(Painter& painter) override;
};

ENUM(Fill, None, Right, Left, Up, Down, Clockwise, CounterClockwise);  // where it grows to

// A picture by name.
class Image final : public Graphic {
    COMPONENT(Image, Graphic);
    FIELD(std::string, sprite);
    FIELD(bool, keepShape) = true;     // fits the picture into the rectangle without stretching it
    FIELD(Margins, slices);            // pixels of the picture that stay unstretched at its sides
    FIELD(Fill, fill) = Fill::None;
    FIELD(float, amount) = 1;          // of the fill, 0 to 1
    FIELD(float, grey) = 0;            // 0 to 1
    FIELD(float, shine) = -1;          // place of a band of light that runs over the picture, 0 to 1
    FIELD(bool, glowing) = false;      // adds its light to what lies behind

    void SetNativeSize();

    Vec2 PreferredSize(float width) override;
    void Draw(Painter& painter) override;
};

class Texture;

// A texture of somebody's making: a camera's picture, a downloaded portrait.
class RawPicture final : public Graphic {
    COMPONENT(RawPicture, Graphic);
    FIELD(RectArea, part){0, 0, 1, 1};  // from the top left
    FIELD(float, radius) = 0;           // rounds the corners

    std::shared_ptr<Texture> texture;

    void Draw(Painter& painter) override;
};

}  // namespace talmo
