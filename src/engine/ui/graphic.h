#pragma once
// Whatever shows on a canvas. Graphics are drawn in the order of the tree, parents before children.
#include "engine/core/content_name.h"
#include "engine/picture/camera.h"
#include "engine/picture/sprite.h"
#include "engine/ui/rect.h"

namespace talmo {

class Painter;
struct BoxStyleNames;

class Graphic : public Component {
    COMPONENT(Graphic, Component);
    FIELD(Color, color);            // tints; its alpha fades
    FIELD(bool, touchable) = true;  // stops touches for what lies behind it

    Rect& GetRect() const { return rect_ ? *rect_ : *Owner().GetOrAddComponent<Rect>(); }

    // The size it would like, in canvas units, when it may be so wide; negative where it has no wish.
    virtual Vec2 PreferredSize(float width) { (void)width; return {-1, -1}; }
    // At the end of the frame's layout, before drawing: brings what depends on the fields up to date.
    virtual void Refresh() {}
    // The painter stands in the units of the object's rectangle.
    virtual void Draw(Painter& painter) = 0;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    Rect* rect_ = nullptr;
};

// A rounded box drawn from a named style of content/styles.yaml; sharp at every size, needs no picture.
class Box final : public Graphic {
    COMPONENT(Box, Graphic);
    FIELD(ContentName<BoxStyleNames>, style);
    FIELD(std::optional<float>, radius);  // in place of the style's; never more than half of the smaller side
    FIELD(std::optional<float>, lip);
    FIELD(float, grey) = 0;               // 0 to 1

    float Lip() const;
    float sunk = 0;  // in units: how far a pressed box has gone down into its lip

    void Draw(Painter& painter) override;
};

ENUM(FillWay, None, Right, Left, Up, Down, Clockwise, CounterClockwise);  // where it grows to

// A picture by name, or one that somebody made (`image->sprite = Sprite::Of(texture)`).
class Image final : public Graphic {
    COMPONENT(Image, Graphic);
    FIELD(Sprite, sprite);
    FIELD(bool, stretch) = false;  // to the rectangle's shape; else the picture keeps its own
    FIELD(Margins, slices);        // pixels of the picture that stay unstretched at its sides
    FIELD(FillWay, fill) = FillWay::None;
    FIELD(float, amount) = 1;      // of the fill, 0 to 1
    FIELD(float, radius) = 0;      // rounds the corners
    FIELD(float, grey) = 0;        // 0 to 1
    FIELD(float, shine) = -1;      // place of a band of light that runs over the picture, 0 to 1
    FIELD(bool, glowing) = false;  // adds its light to what lies behind


    Vec2 PreferredSize(float width) override;
    void Draw(Painter& painter) override;

private:
    void DrawSliced(Painter& painter, const RectArea& area);
};

// What a camera sees, as a picture on the canvas: solid things among flat ones. The camera is `overlay`, so that it
// draws nowhere else; it and what it looks at may be children without a rectangle.
class CameraImage final : public Graphic {
    COMPONENT(CameraImage, Graphic);
    FIELD(Ref<Camera>, camera);
    FIELD(float, radius) = 0;  // rounds the corners

    ~CameraImage() override;
    void Draw(Painter& painter) override;

private:
    std::unique_ptr<RenderTarget> picture_;
};

}  // namespace talmo
