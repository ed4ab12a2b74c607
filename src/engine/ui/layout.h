#pragma once
// Arranging children. Each of these may be switched off (SetEnabled) and leaves its children where they are.
// A child with a LayoutItem can stand aside or take a share of free room.
#include "engine/ui/rect.h"

namespace talmo {

class LayoutPart : public Component {
    COMPONENT(LayoutPart, Component);

    // The size that the content needs; negative where it has no say.
    virtual Vec2 ContentSize(Rect& rect) { (void)rect; return {-1, -1}; }
    // Sizes of the own rectangle, then places of the children.
    virtual void Resize(Rect& rect) { (void)rect; }
    virtual void Arrange(Rect& rect) { (void)rect; }

protected:
    struct Child {
        Rect* rect;
        Vec2 size;
        float grow, least;
        bool yields;
    };
    std::vector<Child> ChildrenOf(Rect& rect);  // the shown ones that take part, with their sizes
    static Vec2 SizeOf(const Rect& rect);
    static Vec2 ContentOf(Rect& rect, float width);  // of everything on the rectangle's object
    static void KeepWidth(Rect& child) { child.sizedWith_ = child.area_.width; }  // whatever its content needs
    static void Put(Rect& parent, Rect& child, const RectArea& area);

    void OnEnable() override;
    void OnDisable() override;
};

class LayoutItem final : public Component {
    COMPONENT(LayoutItem, Component);
    FIELD(bool, ignore) = false;  // the layout passes it over
    FIELD(float, grow) = 0;       // takes such a share of the room that the others leave
    FIELD(float, least) = 0;      // length of a growing one when there is no room left
    FIELD(bool, yields) = false;  // one that takes its content's size gets shorter when there is too little room
};

// Where children stand when there is room left: Anchors' words, such as `top left` or `center`.
class StackLayout : public LayoutPart {
    COMPONENT(StackLayout, LayoutPart);
    FIELD(Margins, padding);
    FIELD(float, spacing) = 0;
    FIELD(Anchors, align);
    FIELD(bool, stretch) = false;   // children as wide as a column, as high as a row
    FIELD(bool, reversed) = false;

    Vec2 ContentSize(Rect& rect) override;
    void Arrange(Rect& rect) override;

protected:
    virtual int Axis() const = 0;  // 0: side by side
};

class RowLayout final : public StackLayout {
    COMPONENT(RowLayout, StackLayout);
    int Axis() const override { return 0; }
};

class ColumnLayout final : public StackLayout {
    COMPONENT(ColumnLayout, StackLayout);
    int Axis() const override { return 1; }
};

// Cells of one size, row by row from the top left.
class GridLayout final : public LayoutPart {
    COMPONENT(GridLayout, LayoutPart);
    FIELD(Margins, padding);
    FIELD(Vec2, cell){100, 100};
    FIELD(Vec2, spacing){0};
    FIELD(int, columns) = 0;  // 0: as many as fit
    FIELD(Anchors, align);    // of an unfilled last row and of the whole
    FIELD(bool, stretch) = false;  // cells get wider until they fill a row

    Vec2 ContentSize(Rect& rect) override;
    void Arrange(Rect& rect) override;
    int Columns(Rect& rect, int count) const;
};

// The rectangle takes the size of its text, picture or arranged children.
class FitContent final : public LayoutPart {
    COMPONENT(FitContent, LayoutPart);
    FIELD(bool, width) = true;
    FIELD(bool, height) = true;
    FIELD(float, maxWidth) = 0;  // when set, a longer text wraps
    FIELD(Margins, padding);
    void Resize(Rect& rect) override;
};

// Keeps width / height inside the parent: all of it visible, or the parent covered.
class FitAspect final : public LayoutPart {
    COMPONENT(FitAspect, LayoutPart);
    FIELD(float, ratio) = 1;
    FIELD(bool, cover) = false;
    void Resize(Rect& rect) override;
};

// Keeps the size that it was drawn for, and scales with all that stands in it until it fits the parent.
class FitScale final : public LayoutPart {
    COMPONENT(FitScale, LayoutPart);
    void Resize(Rect& rect) override;
};

}  // namespace talmo
