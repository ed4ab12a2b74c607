/*
 * Turns anchors, position and size into a local position and an area around the pivot, and reads
 * anchors and margins from templates. Place climbs to the topmost connected Rect and works
 * downwards, so that PlaceIn finds the parent's area fresh. PlaceIn also compares the object's
 * local position with the one it wrote last and folds a foreign move back into the fields. Most
 * setters therefore place before they write, to take in such moves, and again afterwards to apply
 * the new value.
 */
#include "engine/ui/rect.h"

#include "engine/core/value.h"
#include "engine/core/world.h"
#include "engine/ui/canvas.h"
#include "engine/ui/group.h"

namespace talmo {

DESCRIBE(Rect)
namespace {

// "top" gives the point (0.5, 1); "fill bottom" gives (0, 0) to (1, 0), the whole lower edge. An
// unknown word, or the empty one between two spaces, returns false and leaves `anchors` untouched.
// If two words name the same axis, the later wins.
bool ReadAnchorWords(std::string_view text, Anchors& anchors) {
    // Unnamed sides stand in the middle, or stretch after `fill`.
    bool fill = false;
    std::optional<float> x, y;
    while (!text.empty()) {
        const std::size_t end = std::min(text.find(' '), text.size());
        const std::string_view word = text.substr(0, end);
        text.remove_prefix(std::min(end + 1, text.size()));
        if (word == "fill") fill = true;
        else if (word == "left") x = 0;
        else if (word == "right") x = 1;
        else if (word == "bottom") y = 0;
        else if (word == "top") y = 1;
        else if (word != "center") return false;
    }
    const float low = fill ? 0 : 0.5f, high = fill ? 1 : 0.5f;
    anchors = {Vec2(x.value_or(low), y.value_or(low)), Vec2(x.value_or(high), y.value_or(high))};
    return true;
}

Value Numbers(std::initializer_list<float> numbers) {
    Value::List list;
    for (float number : numbers) list.push_back(number);
    return list;
}

// One number or a list of them; empty when something else is among them.
std::vector<float> ReadNumbers(const Value& from) {
    std::vector<float> numbers;
    for (const Value& item : from.IsList() ? from.Items() : Value::List{from}) {
        numbers.push_back(float(item.AsFloat(std::nan(""))));
        // NaN is the fallback handed to AsFloat, so it marks an item that is no number.
        if (std::isnan(numbers.back())) return {};
    }
    return numbers;
}

}  // namespace

// Only a rectangle last placed under a parent has a place to keep. The mark lasts until the next
// PlaceIn uses it up.
void Rect::KeepPlace(GameObject& object) {
    if (Rect* rect = Of(object)) rect->keepsPlace_ = rect->placedUnder_ != nullptr;
}
[[maybe_unused]] const bool Rect::hooked_ = (World::Get().onPlaceKept = KeepPlace, true);

// Written as four numbers even if read from words. Two numbers mean a point; another count is
// refused without changing the value.
Type DescribeType(Anchors*) {
    Type type = detail::Basic<Anchors>(Kind::Custom, "Anchors");
    type.write = [](const void* value) {
        const auto& anchors = *static_cast<const Anchors*>(value);
        return Numbers({anchors.min.x, anchors.min.y, anchors.max.x, anchors.max.y});
    };
    type.read = [](void* value, const Value& from) {
        auto& anchors = *static_cast<Anchors*>(value);
        if (from.IsText()) return ReadAnchorWords(from.Text(), anchors);
        const std::vector<float> n = ReadNumbers(from);
        if (n.size() == 2) anchors = Anchors::At({n[0], n[1]});
        if (n.size() == 4) anchors = {{n[0], n[1]}, {n[2], n[3]}};
        return n.size() == 2 || n.size() == 4;
    };
    return type;
}

Type DescribeType(Margins*) {
    Type type = detail::Basic<Margins>(Kind::Custom, "Margins");
    type.write = [](const void* value) {
        const auto& margins = *static_cast<const Margins*>(value);
        return Numbers({margins.left, margins.top, margins.right, margins.bottom});
    };
    type.read = [](void* value, const Value& from) {
        auto& margins = *static_cast<Margins*>(value);
        const std::vector<float> n = ReadNumbers(from);
        // [10, 20] becomes left and right 10, top and bottom 20.
        if (n.size() == 1) margins = {n[0], n[0], n[0], n[0]};
        if (n.size() == 2) margins = {n[0], n[1], n[0], n[1]};
        if (n.size() == 4) margins = {n[0], n[1], n[2], n[3]};
        return n.size() == 1 || n.size() == 2 || n.size() == 4;
    };
    return type;
}

// Comparing the exact type is enough because Rect is final.
Rect* Rect::Of(const GameObject& object) {
    for (Component* component : object.Components())
        if (&component->GetType() == &StaticType()) return static_cast<Rect*>(component);
    return nullptr;
}

// Looks one level up only; a parent without a Rect ends the chain.
Rect* Rect::ParentRect() const {
    const GameObject* parent = Owner().Parent();
    return parent ? Of(*parent) : nullptr;
}

void Rect::OnCreate() { Place(); }

void Rect::Place() {
    if (canvas_ && canvas_->IsRoot() && canvas_->PlaceRoot(*this)) return;
    if (Rect* parent = ParentRect()) {
        parent->Place();
        PlaceIn(parent->area_);
    } else {
        // In an empty area the anchors span nothing, so `size` is the full size and `position`
        // counts from the origin.
        PlaceIn({});
    }
}

void Rect::PlaceIn(const RectArea& parent) {
    const Vec2 pivot = Pivot();
    // Left 30 and right 10 with pivot 0.5 add 30 - 40 * 0.5 = 10 to position.x and take 40 from
    // size.x. Clearing the inset keeps it from being applied again at the next placing.
    if (inset != Margins{}) {
        const Vec2 sum = inset.Sum();
        position += Vec2(inset.left, inset.bottom) - sum * pivot;
        size -= sum;
        inset = {};
    }
    const Vec3 local = Owner().LocalPosition();
    const Vec2 parentSize(parent.width, parent.height);
    const Vec2 span = (anchor.max - anchor.min) * parentSize;
    const bool keepsPlace = std::exchange(keepsPlace_, false);
    // Holds the full size under the new parent: if the span grows from 100 to 300, a size of 20
    // becomes -180 and the sum stays 120.
    if (keepsPlace) size += span_ - span;
    span_ = span;
    // A kept place needs this even when the numbers agree, since the same local position lies
    // elsewhere relative to new anchors.
    if (const Vec2 moved(local); keepsPlace || moved != placedAt) {
        // Somebody moved the object, perhaps by giving it a new parent.
        const bool hungElsewhere = placedUnder_ && placedUnder_ != Owner().Parent();
        // Under another parent the old position means nothing, so it is solved anew from the sum
        // below that gives placedAt. Under the same parent the distance moved is simply added.
        position = hungElsewhere ? moved - (Vec2(parent.x, parent.y) + anchor.min * parentSize + span * pivot)
                                 : position + moved - placedAt;
    }
    // Only ever compared in these methods, never followed, as that parent may be gone by the next
    // call.
    placedUnder_ = Owner().Parent();
    const Vec2 full = span + size;
    area_ = {-pivot.x * full.x, -pivot.y * full.y, full.x, full.y};
    // Anchor and pivot (0.5, 1), position (0, -40) and size 900 by 120 in a parent area from
    // (-500, -400), 1000 by 800, give (0, 360): the upper edge lies 40 below the parent's, which
    // is at 400.
    placedAt = Vec2(parent.x, parent.y) + anchor.min * parentSize + span * pivot + position;
    if (Vec2(local) != placedAt) Owner().SetLocalPosition(Vec3(placedAt, local.z));
}

RectArea Rect::Area() {
    Place();
    return area_;
}

Vec2 Rect::Size() {
    Place();
    return {area_.width, area_.height};
}

void Rect::SetPosition(Vec2 wanted) {
    // Without this, a move made from outside would be added to the wanted position by the Place
    // below.
    Place();
    position = wanted;
    Place();
}

void Rect::SetSize(Vec2 full) {
    Place();
    // `size` is what exceeds the span, so the difference is added: span 300 and size -40 make 260;
    // asking for 200 brings size to -100.
    size += full - Vec2(area_.width, area_.height);
    Place();
}

void Rect::SetAnchors(Anchors wanted) {
    Place();
    // An unset pivot follows the anchors' middle and would jump with them, so it is fixed first.
    if (!pivot) pivot = Pivot();
    anchor = wanted;
    Place();
}

void Rect::SetPivot(Vec2 wanted) {
    Place();
    pivot = wanted;
    Place();
}

void Rect::SetOffsets(Vec2 min, Vec2 max) {
    Place();
    size = max - min;
    // Undoes OffsetMin: min 10 and max -10 give size -20 and, with pivot 0.5, position 0.
    position = min + size * Pivot();
    Place();
}

// Takes the parent's area as last placed, without placing it again.
void Rect::SetArea(const RectArea& inParent) {
    const Rect* parent = ParentRect();
    SetAreaIn(parent ? parent->area_ : RectArea{}, inParent);
}

void Rect::SetAreaIn(const RectArea& parent, const RectArea& wanted) {
    const Vec2 parentSize(parent.width, parent.height);
    const Vec2 span = (anchor.max - anchor.min) * parentSize, full(wanted.width, wanted.height);
    // PlaceIn solved backwards for size and position, with anchors and pivot as they are.
    size = full - span;
    position = Vec2(wanted.x, wanted.y) + Pivot() * full -
               (Vec2(parent.x, parent.y) + anchor.min * parentSize + span * Pivot());
    // Makes PlaceIn see no foreign move, which it would otherwise add to the position just
    // computed.
    placedAt = Vec2(Owner().LocalPosition());
    PlaceIn(parent);
}

std::array<Vec3, 4> Rect::WorldCorners() {
    Place();
    const Mat4& world = Owner().WorldMatrix();
    const auto at = [&](float x, float y) { return Vec3(world * Vec4(x, y, 0, 1)); };
    return {at(area_.x, area_.y), at(area_.x, area_.Top()), at(area_.Right(), area_.Top()), at(area_.Right(), area_.y)};
}

Vec3 Rect::WorldCenter() {
    Place();
    return Owner().ToWorld(Vec3(area_.Center(), 0));
}

Canvas* Rect::GetCanvas() const { return Owner().GetComponentInParent<Canvas>(); }

Canvas* Rect::GetRootCanvas() const {
    Canvas* canvas = GetCanvas();
    return canvas ? &canvas->Root() : nullptr;
}

Vec2 Rect::ToScreen(Vec2 local) {
    Place();
    const Vec3 world = Owner().ToWorld(Vec3(local, 0));
    Canvas* canvas = GetRootCanvas();
    // With no canvas, world units count as pixels, and FromScreen does the same in reverse.
    return canvas ? canvas->WorldToScreen(world) : Vec2(world);
}

Vec2 Rect::FromScreen(Vec2 screen) {
    Place();
    Canvas* canvas = GetRootCanvas();
    return Vec2(Owner().ToLocal(canvas ? canvas->ScreenToWorld(screen, Owner()) : Vec3(screen, 0)));
}

Vec2 Rect::FromWorld(Vec3 world) {
    Place();
    return Vec2(Owner().ToLocal(world));
}

// The point is brought into the rectangle's own units, so turned and scaled rectangles are tested
// by their true shape.
bool Rect::ContainsScreenPoint(Vec2 screen) { return Area().Contains(FromScreen(screen)); }

// The upright box around the four corners, hence larger than the rectangle if the two are turned
// against each other: a square of 100 at 45 degrees gives about 141 by 141.
RectArea Rect::AreaIn(Rect& other) {
    Vec2 low(1e30f), high(-1e30f);
    for (const Vec3& corner : WorldCorners()) {
        const Vec2 seen = other.FromWorld(corner);
        low = glm::min(low, seen);
        high = glm::max(high, seen);
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

}  // namespace talmo
