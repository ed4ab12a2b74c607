#pragma once
// The place of an object on a canvas. It hangs on its parent's rectangle by anchors (shares of the parent's
// width and height, from the bottom left) and writes the object's local position.
//
//     Rect: {anchor: top, position: [0, -40], size: [900, 120]}   # a point: `size` is its size
//     Rect: {anchor: fill, inset: 20}                             # stretched: 20 free on each side
//     Rect: {anchor: fill bottom, size: [0, 210]}                 # as wide as the parent, 210 high, at its foot
//
// y grows upwards. Fields may be written at any time and count from the next layout, or at once after Place().
// Who moves the object itself (GameObject::SetLocalPosition) moves the rectangle.
#include <array>
#include <optional>

#include "engine/core/component.h"

namespace talmo {

class Canvas;
class Graphic;
class Group;
class LayoutPart;
class Mask;

// In templates: center, top, left, "bottom right", fill, "fill top", ... or [left, bottom, right, top].
struct Anchors {
    Vec2 min{0.5f}, max{0.5f};
    bool operator==(const Anchors&) const = default;
    static Anchors At(Vec2 point) { return {point, point}; }
    static Anchors Fill() { return {Vec2(0), Vec2(1)}; }
    Vec2 Middle() const { return (min + max) * 0.5f; }
};
Type DescribeType(Anchors*);

// In templates: one number for all sides, [x, y], or [left, top, right, bottom].
struct Margins {
    float left = 0, top = 0, right = 0, bottom = 0;
    bool operator==(const Margins&) const = default;
    Vec2 Sum() const { return {left + right, top + bottom}; }
};
Type DescribeType(Margins*);

class Rect final : public Component {
    COMPONENT(Rect, Component);
    FIELD(Anchors, anchor);
    FIELD(std::optional<Vec2>, pivot);  // share of the own rectangle; where none is set, the anchors' middle
    FIELD(Vec2, position){0};           // of the pivot, from the same share between the anchors
    FIELD(Vec2, size){0};               // more than the anchors span
    FIELD(Margins, inset);              // a way to write position and size; folded into them at once

    FIELD(Vec2, placedAt){0};           // the local position as written last; not for templates

    // The rectangle in its own units, with the pivot at (0, 0).
    RectArea Area();
    Vec2 Size();
    float Width() { return Size().x; }
    float Height() { return Size().y; }
    Vec2 Pivot() const { return pivot.value_or(anchor.Middle()); }

    // These take effect at once.
    void SetPosition(Vec2 position);
    void SetSize(Vec2 full);          // whatever the anchors span
    void SetAnchors(Anchors anchors);  // position and size keep their numbers
    void SetPivot(Vec2 pivot);
    void SetArea(const RectArea& inParentArea);  // keeps anchors and pivot
    Vec2 OffsetMin() const { return position - size * Pivot(); }  // of the lower left corner from its anchor
    Vec2 OffsetMax() const { return position + size * (Vec2(1) - Pivot()); }
    void SetOffsets(Vec2 min, Vec2 max);

    // Brings the object to where the fields say, parents first.
    void Place();

    // --- Conversion
    std::array<Vec3, 4> WorldCorners();  // bottom left, top left, top right, bottom right
    Vec3 WorldCenter();
    Vec2 ToScreen(Vec2 local);           // screen pixels from the bottom left
    Vec2 FromScreen(Vec2 screen);        // to the rectangle's own units
    Vec2 FromWorld(Vec3 world);
    bool ContainsScreenPoint(Vec2 screen);
    // This rectangle's area as seen from another one.
    RectArea AreaIn(Rect& other);

    Canvas* GetCanvas() const;      // the nearest one, itself first
    Canvas* GetRootCanvas() const;
    Rect* ParentRect() const;

    static Rect* Of(const GameObject& object);  // faster than GetComponent

    // What lies inside is drawn so much aside, but stays where it is: a pressed button sinks.
    Vec2 contentShift{0};
    // Takes the colours from all that stands here and inside: a disabled button.
    bool grey = false;

private:
    friend class Canvas;
    friend class Graphic;
    friend class Group;
    friend class LayoutPart;
    friend class Mask;
    friend class UiPass;
    void OnCreate() override;
    void PlaceIn(const RectArea& parent);
    void SetAreaIn(const RectArea& parent, const RectArea& wanted);

    static void KeepPlace(GameObject& object);
    static const bool hooked_;

    RectArea area_;
    Vec2 span_{0};  // between the anchors
    const GameObject* placedUnder_ = nullptr;
    bool keepsPlace_ = false;  // under a new parent

    // What stands on the same object, while enabled.
    std::vector<Graphic*> graphics_;
    std::vector<LayoutPart*> layouts_;
    Canvas* canvas_ = nullptr;
    Group* group_ = nullptr;
    Mask* mask_ = nullptr;
    // The layout pass and the width in which the layouts gave it its size.
    int sizedIn_ = 0;
    float sizedWith_ = 0;
};

}  // namespace talmo
