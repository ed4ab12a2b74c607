/*
 * Moves a content rectangle inside a viewport by drag, by wheel and by the speed left after
 * letting go. The drag calls place the content at once; OnLateUpdate then measures its speed
 * during a drag, and otherwise lets the speed run down or springs the content back. Both work on
 * the content's lower left corner in the viewport's units, against the range from GetRoom. Each
 * full update ends by keeping the corner for the next measurement, setting the bar and raising
 * onChange if the position changed.
 */
#include "engine/ui/scroll_view.h"

#include "engine/core/time.h"
#include "engine/ui/canvas.h"

namespace talmo {

DESCRIBE(ScrollView)
namespace {
// After this time exp(-1), about 37 %, of the way is left.
constexpr float kSpringTime = 0.09f;  // seconds to make up most of the way back
constexpr float kWheelStep = 120;
// Past the end the content follows more and more slowly, never by more than the view itself.
float Stretched(float past, float view) { return view <= 0 ? 0 : (1 - 1 / (std::abs(past) * 0.55f / view + 1)) * view * (past < 0 ? -1 : 1); }
}  // namespace

Rect& ScrollView::Viewport() { return viewport ? *viewport : *Owner().GetOrAddComponent<Rect>(); }

RectArea ScrollView::ContentArea() { return content->AreaIn(Viewport()); }

// The room for moving the content's lower left corner. Content smaller than the view stays at its top left.
ScrollView::Room ScrollView::GetRoom() {
    const RectArea view = Viewport().Area(), inside = ContentArea();
    // A view 800 high at y 0 with content 2000 high gives low.y = -1200, where the top is seen,
    // and high.y = 0, where the foot is seen.
    Room room{{view.Right() - inside.width, view.Top() - inside.height}, {view.x, view.y}};
    // Smaller content would give low above high, which std::clamp doesn't allow, so both ends
    // become one.
    if (inside.width <= view.width) room.low.x = room.high.x = view.x;
    if (inside.height <= view.height) room.low.y = room.high.y = view.Top() - inside.height;
    return room;
}

Vec2 ScrollView::NormalizedPosition() {
    if (!content) return Vec2(0);
    const Room room = GetRoom();
    const RectArea inside = ContentArea();
    // Runs from 0 at `high` to 1 at `low`: between -1200 and 0 a corner at -300 gives 0.25.
    const auto share = [](float low, float high, float at, float whenNone) {
        return high - low > 0.001f ? (high - at) / (high - low) : whenNone;
    };
    return {share(room.low.x, room.high.x, inside.x, 0), share(room.low.y, room.high.y, inside.y, 1)};
}

void ScrollView::SetNormalizedPosition(Vec2 position) {
    if (!content) return;
    const Room room = GetRoom();
    const RectArea inside = ContentArea();
    // The reverse of NormalizedPosition, without a clamp, so values outside 0 to 1 lead past the
    // ends. The speed stays as it is.
    Vec2 by = room.high - position * (room.high - room.low) - Vec2(inside.x, inside.y);
    if (!horizontal) by.x = 0;
    if (!vertical) by.y = 0;
    MoveContent(by);
}

// `by` counts in the viewport's units.
void ScrollView::MoveContent(Vec2 by) {
    if (by != Vec2(0)) content->SetPosition(content->position + by);
}

void ScrollView::MoveUnseen(Vec2 by) {
    MoveContent(by);
    // Both move along; otherwise the next OnDrag would undo the shift and the next update would
    // take it for speed.
    dragged_ += by;
    lastCorner_ += by;
}

void ScrollView::OnDragReady(const PointerEvent&) { velocity_ = Vec2(0); }

void ScrollView::OnDragBegin(const PointerEvent& event) {
    if (!content) return;
    dragging_ = true;
    // From here on, not from where the finger went down, so that the content doesn't jump.
    dragStart_ = Viewport().FromScreen(event.position);
    dragged_ = {ContentArea().x, ContentArea().y};
}

void ScrollView::OnDrag(const PointerEvent& event) {
    if (!dragging_ || !content) return;
    const Room room = GetRoom();
    const RectArea view = Viewport().Area(), inside = ContentArea();
    // Counted from the start of the drag, so the stretching doesn't add up from event to event. In
    // a view of 800, 200 past the end shows as about 97.
    Vec2 corner = dragged_ + Viewport().FromScreen(event.position) - dragStart_;
    const Vec2 nearest = glm::clamp(corner, room.low, room.high), past = corner - nearest;
    corner = nearest;
    if (elastic) corner += Vec2(Stretched(past.x, view.width), Stretched(past.y, view.height));
    MoveContent({horizontal ? corner.x - inside.x : 0, vertical ? corner.y - inside.y : 0});
}

// Keeps velocity_, so the content coasts on; OnDisable drops it.
void ScrollView::OnDragEnd(const PointerEvent&) { dragging_ = false; }
void ScrollView::OnDisable() {
    dragging_ = false;
    velocity_ = Vec2(0);
}

void ScrollView::OnLateUpdate() {
    const float delta = Time::UnscaledDelta();
    if (!content || delta <= 0) return;
    if (const float wheel = Input::Wheel(); wheel != 0 && !dragging_) {
        const GameObject* under = Ui::ObjectAt(Input::Position());
        // One step adds 720 units a second, which at the default slowDown coasts about 360 units.
        if (under && under->IsChildOf(Owner())) velocity_ += Vec2(0, -wheel * kWheelStep * 6);
    }
    const Room room = GetRoom();
    RectArea inside = ContentArea();
    Vec2 corner(inside.x, inside.y);
    if (dragging_) {
        const Vec2 speed = (corner - lastCorner_) / delta;
        // Smooths out jerky events: at 60 frames a second each one takes over a fifth of the new
        // speed.
        velocity_ = glm::mix(velocity_, speed, std::min(1.0f, delta * 12));
    } else {
        for (int axis : {0, 1}) {
            if (axis == 0 ? !horizontal : !vertical) {
                velocity_[axis] = 0;
                continue;
            }
            float& speed = velocity_[axis];
            const float end = std::clamp(corner[axis], room.low[axis], room.high[axis]), past = corner[axis] - end;
            if (std::abs(past) > 0.01f) {
                // A spring without overshoot takes it back.
                speed = 0;
                // The exponent makes the way back independent of the frame rate: 100 past the end
                // becomes about 83 after a 60th of a second. The last half unit is skipped, as the
                // curve never quite arrives.
                corner[axis] = std::abs(past) < 0.5f ? end : end + past * std::exp(-delta / kSpringTime);
                continue;
            }
            if (!inertia) speed = 0;
            speed *= std::pow(slowDown, delta);
            if (std::abs(speed) < 1) speed = 0;
            corner[axis] += speed * delta;
            if (!elastic) corner[axis] = std::clamp(corner[axis], room.low[axis], room.high[axis]);
        }
        MoveContent(corner - Vec2(inside.x, inside.y));
    }
    lastCorner_ = corner;
    // Must come before ShowBar, which reads shownPosition_. The huge negative start value keeps
    // the first update from raising onChange.
    const Vec2 before = std::exchange(shownPosition_, NormalizedPosition());
    ShowBar();
    if (before != shownPosition_ && before.x > -1e8f) onChange.Raise(shownPosition_);
}

void ScrollView::ShowBar() {
    if (!bar) return;
    const float view = Viewport().Area().height, whole = std::max(ContentArea().height, 1.0f);
    const float length = std::clamp(view / whole, 0.08f, 1.0f);
    bar->Owner().SetActive(length < 1);  // there is something to scroll
    // With view 800, whole 2000 and position 0.25 the handle is 0.4 long and reaches from 0.15 to
    // 0.55. The clamp keeps it inside its parent past the ends.
    const float from = Clamp01(shownPosition_.y) * (1 - length);
    bar->SetAnchors({{bar->anchor.min.x, from}, {bar->anchor.max.x, from + length}});
}

}  // namespace talmo
