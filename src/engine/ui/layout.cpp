/*
 * Sizes rectangles by their content or parent and places children in rows, columns and grids.
 * Parts enlist with their object's rectangle while enabled. Resize may ask ContentOf, which
 * gathers the wishes of all layouts and graphics there; ContentSize and Arrange both begin with
 * ChildrenOf, which places and sizes the children before reading them, so measuring also writes to
 * their areas. The parent's area must be settled before its children are arranged.
 */
#include "engine/ui/layout.h"

#include "engine/ui/graphic.h"
#include "engine/ui/ui_pass.h"

namespace talmo {

DESCRIBE(LayoutPart)
DESCRIBE(LayoutItem)
DESCRIBE(StackLayout)
DESCRIBE(RowLayout)
DESCRIBE(ColumnLayout)
DESCRIBE(GridLayout)
DESCRIBE(FitContent)
DESCRIBE(FitAspect)
DESCRIBE(FitScale)

void LayoutPart::OnEnable() { Owner().GetOrAddComponent<Rect>()->layouts_.push_back(this); }
void LayoutPart::OnDisable() {
    if (Rect* rect = Rect::Of(Owner())) std::erase(rect->layouts_, this);
}

std::vector<LayoutPart::Child> LayoutPart::ChildrenOf(Rect& rect) {
    std::vector<Child> children;
    children.reserve(Owner().Children().size());
    for (GameObject* object : Owner().Children()) {
        if (!object->IsActive()) continue;
        Rect* child = Rect::Of(*object);
        if (!child) continue;
        // An object with a single component has only the Rect just found, so the search for an
        // item is spared.
        const LayoutItem* item = object->Components().size() > 1 ? object->GetComponent<LayoutItem>() : nullptr;
        if (item && item->enabled() && item->ignore) continue;
        // The order matters: the child is placed in the parent, then sizes itself, and only then
        // is its size read below.
        child->PlaceIn(rect.area_);
        UiPass::SizeItself(*child);
        // A disabled item counts as none: the child keeps its own size, neither growing nor
        // yielding.
        const bool counts = item && item->enabled(), grows = counts && item->grow > 0;
        children.push_back({child, SizeOf(*child), grows ? item->grow : 0, grows ? item->least : 0,
                            counts && item->yields});
    }
    return children;
}

Vec2 LayoutPart::SizeOf(const Rect& rect) { return {rect.area_.width, rect.area_.height}; }

void LayoutPart::Put(Rect& parent, Rect& child, const RectArea& area) {
    child.SetAreaIn(parent.area_, area);
}

Vec2 LayoutPart::ContentOf(Rect& rect, float width) {
    // Width and height are compared apart, so they may come from different parts; -1 remains where
    // none has a wish.
    Vec2 size(-1);
    for (LayoutPart* layout : rect.layouts_) size = glm::max(size, layout->ContentSize(rect));
    for (Graphic* graphic : rect.graphics_) size = glm::max(size, graphic->PreferredSize(width));
    return size;
}

Vec2 StackLayout::ContentSize(Rect& rect) {
    const int along = Axis(), across = 1 - along;
    Vec2 size(0);
    const std::vector<Child> children = ChildrenOf(rect);
    for (const Child& child : children) {
        // A growing child counts only with its least length: children of 100 and a growing one
        // with least 20, spaced by 10, need 130.
        size[along] += child.grow > 0 ? child.least : child.size[along];
        size[across] = std::max(size[across], child.size[across]);
    }
    if (!children.empty()) size[along] += spacing * float(children.size() - 1);
    return size + padding.Sum();
}

void StackLayout::Arrange(Rect& rect) {
    const int along = Axis(), across = 1 - along;
    std::vector<Child> children = ChildrenOf(rect);
    if (children.empty()) return;
    const RectArea area = rect.Area();
    const Vec2 room = Vec2(area.width, area.height) - padding.Sum();

    if (stretch)
        for (Child& child : children) {
            // A new width may give a text a new height.
            Vec2 size = child.size;
            // Only the size matters here, so the corner is 0; the final place comes in the last
            // loop.
            size[across] = room[across];
            Put(rect, *child.rect, {0, 0, size.x, size.y});
            UiPass::SizeItself(*child.rect);
            child.size = SizeOf(*child.rect);
            // Sizing itself may have changed this side again, so the stretched length is put back.
            child.size[across] = room[across];
        }

    // In a room of 300 without spacing, a child of 100 and two growing ones with least 25 use 150.
    // With grow 1 and 2 the free 150 splits into 50 and 100, which makes them 75 and 125 long.
    float used = spacing * float(children.size() - 1), shares = 0, yielding = 0;
    for (Child& child : children) {
        if (child.grow > 0) child.size[along] = child.least;
        used += child.size[along];
        shares += child.grow;
        if (child.yields) yielding += child.size[along];
    }
    float free = room[along] - used;
    if (shares > 0 && free > 0) {
        for (Child& child : children) child.size[along] += free * child.grow / shares;
        // Nothing is left for `align` to shift along the axis.
        free = 0;
    }
    if (yielding > 0 && free < 0) {
        // Yielding children shrink in proportion: with 60 too much and yielding lengths of 80 and
        // 40, both are halved. The minimum keeps lengths from going below zero; what is still
        // lacking stays in `free` as a negative number.
        const float taken = std::min(-free, yielding);
        for (Child& child : children)
            if (child.yields) child.size[along] *= 1 - taken / yielding;
        free += taken;
    }

    const Vec2 share = align.Middle();
    // Only after the sizes are settled, so reversing changes the places alone.
    if (reversed) std::reverse(children.begin(), children.end());
    // From the left, or from the top down.
    float at = along == 0 ? area.x + padding.left + free * share.x : area.Top() - padding.top - free * (1 - share.y);
    for (const Child& child : children) {
        Vec2 corner;
        if (along == 0) {
            corner = {at, area.y + padding.bottom + (room.y - child.size.y) * share.y};
            at += child.size.x + spacing;
        } else {
            corner = {area.x + padding.left + (room.x - child.size.x) * share.x, at - child.size.y};
            at -= child.size.y + spacing;
        }
        Put(rect, *child.rect, {corner.x, corner.y, child.size.x, child.size.y});
        // Must follow Put, since it notes the width that the child has by then.
        if (child.yields) KeepWidth(*child.rect);
    }
}

int GridLayout::Columns(Rect& rect, int count) const {
    if (columns > 0) return columns;
    // n cells have n - 1 gaps, so one more spacing is added to the room: 320 wide with cells of
    // 100 and spacing 10 gives 330 / 110 = 3. The small extra keeps rounding from losing a column
    // that just fits.
    const float room = rect.Width() - padding.left - padding.right + spacing.x + 0.01f;
    return std::clamp(int(room / std::max(1.0f, cell.x + spacing.x)), 1, std::max(1, count));
}

Vec2 GridLayout::ContentSize(Rect& rect) {
    // Rows are rounded up: 7 children in 3 columns make (7 + 2) / 3 = 3. Without children there
    // are no cells or gaps, and only the padding remains.
    const int count = int(ChildrenOf(rect).size()), wide = Columns(rect, count), high = (count + wide - 1) / wide;
    const Vec2 cells(std::min(wide, count), high);
    return cells * cell + glm::max(cells - 1.0f, Vec2(0)) * spacing + padding.Sum();
}

void GridLayout::Arrange(Rect& rect) {
    const std::vector<Child> children = ChildrenOf(rect);
    const int count = int(children.size());
    if (count == 0) return;
    const int wide = Columns(rect, count), high = (count + wide - 1) / wide;
    const RectArea area = rect.Area();
    const Vec2 share = align.Middle(), room = Vec2(area.width, area.height) - padding.Sum();
    Vec2 cell = this->cell;
    // Cells only ever widen: a room of 350 with 3 columns and spacing 10 gives 360 / 3 - 10 = 110.
    if (stretch) cell.x = std::max(cell.x, (room.x + spacing.x) / wide - spacing.x);
    const float top = area.Top() - padding.top - (room.y - high * cell.y - (high - 1) * spacing.y) * (1 - share.y);
    for (int i = 0; i < count; ++i) {
        // An unfilled last row has its own count and so its own free room, by which it is aligned.
        const int row = i / wide, inRow = std::min(wide, count - row * wide);
        const float free = room.x - inRow * cell.x - (inRow - 1) * spacing.x;
        Put(rect, *children[i].rect,
            {area.x + padding.left + free * share.x + (i % wide) * (cell.x + spacing.x),
             top - (row + 1) * cell.y - row * spacing.y, cell.x, cell.y});
    }
}

void FitContent::Resize(Rect& rect) {
    Vec2 size = SizeOf(rect);
    // The width first: it may give the content another height.
    if (width) {
        const float wanted = ContentOf(rect, 0).x;
        if (wanted >= 0) size.x = wanted + padding.left + padding.right;
        if (maxWidth > 0) size.x = std::min(size.x, maxWidth);
        // Set before the height is asked for, since GridLayout::Columns reads the rectangle's
        // width. The limit above includes the padding.
        rect.SetSize(size);
    }
    if (height) {
        const float wanted = ContentOf(rect, size.x - padding.left - padding.right).y;
        if (wanted >= 0) size.y = wanted + padding.top + padding.bottom;
        rect.SetSize(size);
    }
}

void FitAspect::Resize(Rect& rect) {
    const Rect* parent = rect.ParentRect();
    if (!parent || ratio <= 0) return;
    const Vec2 room = SizeOf(*parent);
    // `cover` turns the choice round. For ratio 1 in a room of 400 x 200, full width would be too
    // high, so the size is 200 x 200, or 400 x 400 when covering.
    const bool fullWidth = (room.x / ratio <= room.y) != cover;
    rect.SetSize(fullWidth ? Vec2(room.x, room.x / ratio) : Vec2(room.y * ratio, room.y));
}

void FitScale::Resize(Rect& rect) {
    const Rect* parent = rect.ParentRect();
    const Vec2 size = SizeOf(rect);
    if (!parent || size.x <= 0 || size.y <= 0) return;
    // The smaller share fits both sides: 400 x 400 in 200 x 300 is scaled by 0.5. Empty sizes were
    // turned away above, as they would divide by zero.
    const Vec2 share = SizeOf(*parent) / size;
    Owner().SetLocalScale(std::min(share.x, share.y));
}

}  // namespace talmo
