/*
 * Runs the interface through each frame: it places rectangles, refreshes graphics, draws canvases
 * and finds what lies under a touch. The hooks below call LayOutAll in the layout phase and Draw
 * for each camera view, and once without one for what lies over all. Drawing and touching both
 * split the root canvases into sorted parts with PartsOf and walk each part's objects, parents
 * before children. They have to keep the same order, because the last object found by a touch is
 * taken to be the one on top.
 */
#include "engine/ui/ui_pass.h"

#include <deque>

#include "engine/core/frame_loop.h"
#include "engine/core/layers.h"
#include "engine/ui/font.h"
#include "engine/ui/graphic.h"
#include "engine/ui/group.h"
#include "engine/ui/layout.h"
#include "engine/ui/style.h"

namespace talmo {
namespace {

// Tells SizeItself whether a rectangle was already sized in the current layout pass.
int passNumber = 0;

// Being initialised before main is what registers these calls; nothing reads the value.
[[maybe_unused]] const bool hooked = [] {
    FrameLoop::Add(Phase::Layout, [] { UiPass::LayOutAll(); });
    Frame::AddDrawer(Frame::kCanvases, [](const CameraPass& view) { UiPass::Draw(&view); });
    Frame::AddOverlay(Frame::kCanvases, [] { UiPass::Draw(nullptr); });
    return true;
}();

// The box around a rectangle on the screen: left, bottom, right, top.
Vec4 ScreenBox(Rect& rect, Canvas& root, const Margins& around, Vec3 shift = Vec3(0)) {
    // All four corners are transformed, so the box also encloses a rectangle that is turned. The
    // margins are in the rectangle's own units, while the shift is added in the world.
    const RectArea area = rect.Area();
    Vec2 low(1e30f), high(-1e30f);
    for (const Vec2 corner : {Vec2(area.x - around.left, area.y - around.bottom),
                              Vec2(area.x - around.left, area.Top() + around.top),
                              Vec2(area.Right() + around.right, area.y - around.bottom),
                              Vec2(area.Right() + around.right, area.Top() + around.top)}) {
        const Vec2 seen = root.WorldToScreen(rect.Owner().ToWorld(Vec3(corner, 0)) + shift);
        low = glm::min(low, seen);
        high = glm::max(high, seen);
    }
    return {low, high};
}

// The right and top edges don't belong to the box, so a point between two neighbours lies in only
// one of them.
bool Holds(const Vec4& box, Vec2 point) {
    return point.x >= box.x && point.y >= box.y && point.x < box.z && point.y < box.w;
}

}  // namespace

// Created at the first call, so canvases can use the list even during static initialisation.
std::vector<Canvas*>& UiPass::Canvases() {
    static std::vector<Canvas*> canvases;
    return canvases;
}

// --- Layout

void UiPass::LayOutAll() {
    ++passNumber;
    // All roots are laid out before the first graphic is refreshed, so Refresh sees the areas of
    // this pass.
    const std::vector<Canvas*> canvases = Canvases();
    for (Canvas* canvas : canvases)
        if (canvas->IsRoot()) LayOut(canvas->Owner());
    // Refreshing may call listeners, which may change the list.
    for (const Ref<Canvas> canvas : std::vector<Ref<Canvas>>(canvases.begin(), canvases.end()))
        if (canvas && canvas->IsActiveAndEnabled() && canvas->IsRoot()) RefreshBelow(canvas->Owner());
}

// The branch places itself; what lies below it is placed by LayOutBelow within the parent's area.
void UiPass::LayOut(GameObject& branch) {
    Rect* rect = Rect::Of(branch);
    if (rect) rect->Place();
    LayOutBelow(branch, rect);
}

void UiPass::SizeItself(Rect& rect) {
    // Does its work once per pass and width. Asked again in the same pass at a width of 300, it
    // does nothing, but at 250 it resizes once more, since a height may depend on the width.
    if (rect.layouts_.empty()) return;
    if (rect.sizedIn_ == passNumber && rect.sizedWith_ == rect.area_.width) return;
    for (LayoutPart* layout : rect.layouts_) layout->Resize(rect);
    rect.sizedIn_ = passNumber;
    // Noted after Resize, which may have changed the width itself.
    rect.sizedWith_ = rect.area_.width;
}

// Works from the top down: an object gets its own size, then arranges its children, and only then
// are these placed and laid out in turn.
void UiPass::LayOutBelow(GameObject& object, Rect* rect) {
    if (rect) {
        SizeItself(*rect);
        for (LayoutPart* layout : rect->layouts_) layout->Arrange(*rect);
    }
    // Read after sizing, so the children see the final area. Below an object without a rectangle
    // they get an empty one.
    const RectArea area = rect ? rect->area_ : RectArea{};
    for (GameObject* child : object.Children()) {
        if (!child->IsActive()) continue;
        Rect* childRect = Rect::Of(*child);
        if (childRect) childRect->PlaceIn(area);
        LayOutBelow(*child, childRect);
    }
}

// Counts by index and asks for the size anew each time, because a listener called by Refresh may
// change these lists and make iterators invalid.
void UiPass::RefreshBelow(GameObject& object) {
    if (Rect* rect = Rect::Of(object))
        for (std::size_t i = 0; i < rect->graphics_.size(); ++i) rect->graphics_[i]->Refresh();
    for (std::size_t i = 0; i < object.Children().size(); ++i)
        if (GameObject* child = object.Children()[i]; child->IsActive()) RefreshBelow(*child);
}

// The new number makes sizes from earlier in the frame count as outdated. Graphics aren't
// refreshed here.
void Ui::LayOutNow(GameObject& branch) {
    ++passNumber;
    UiPass::LayOut(branch);
}

// --- What is drawn when

std::vector<Canvas*> UiPass::RootsSeenBy(const CameraPass* view) {
    std::vector<Canvas*> roots;
    for (Canvas* canvas : Canvases()) {
        if (!canvas->IsRoot()) continue;
        const Camera* camera = canvas->WorldCamera();
        // What lies over all is drawn only without a view, and the others only in the view of
        // their own camera.
        if (canvas->place == CanvasPlace::OverAll ? view != nullptr : !view || camera != view->camera) continue;
        if (view && !(view->layers & Layers::Mask(canvas->Owner().layer))) continue;
        roots.push_back(canvas);
    }
    return roots;
}

// Finds the sorted canvases below an object. `part` is a copy, so what a branch changes doesn't
// reach its siblings.
void UiPass::CollectParts(GameObject& object, Part part, std::vector<Part>& into) {
    if (const Rect* rect = Rect::Of(object)) {
        // The part is added before this object's own group is counted, because DrawObject and
        // FindTouched apply that group when they start from the object. Counted here too, an alpha
        // of 0.5 would become 0.25.
        if (Canvas* canvas = rect->canvas_; canvas && canvas != part.canvas && canvas->sorted) {
            part.canvas = canvas;
            part.layer = Styles::SortingLayer(canvas->sortingLayer);
            part.order = canvas->order;
            into.push_back(part);
        }
        if (const Group* group = rect->group_) {
            // Alphas multiply on the way down: 0.5 within 0.5 gives 0.25, or 0.5 again if the
            // inner group ignores its parents.
            part.alpha = (group->ignoreParentGroups ? 1 : part.alpha) * group->alpha;
            part.touchable = (group->ignoreParentGroups || part.touchable) && group->blocksTouches;
        }
    }
    for (GameObject* child : object.Children())
        if (child->IsActive()) CollectParts(*child, part, into);
}

std::vector<UiPass::Part> UiPass::PartsOf(const std::vector<Canvas*>& roots) {
    std::vector<Part> parts;
    for (Canvas* root : roots) {
        const Part part{root, root, Styles::SortingLayer(root->sortingLayer), root->order};
        parts.push_back(part);
        // Only a canvas with others inside needs the walk.
        if (Canvases().size() > roots.size()) CollectParts(root->Owner(), part, parts);
    }
    // Has to be stable: with equal layer and order, a canvas stays behind the ones nested in it,
    // and roots keep the order they came in.
    std::stable_sort(parts.begin(), parts.end(), [](const Part& a, const Part& b) {
        return std::tie(a.layer, a.order) < std::tie(b.layer, b.order);
    });
    return parts;
}

void UiPass::Draw(const CameraPass* view) {
    std::vector<Canvas*> roots = RootsSeenBy(view);
    // Without a view there are no solids to stand among, so all canvases go into the second group.
    const auto others = std::stable_partition(roots.begin(), roots.end(), [view](Canvas* canvas) { return view && canvas->amongSolids; });
    std::vector<Canvas*> amongSolids(roots.begin(), others);
    roots.erase(roots.begin(), others);
    if (!amongSolids.empty()) {
        // The farthest first
        const auto depth = [view](const Canvas* canvas) { return (view->view * Vec4(canvas->Owner().Position(), 1)).z; };
        // Further away means a smaller z in the camera's space, so -50 comes before -10.
        std::stable_sort(amongSolids.begin(), amongSolids.end(), [&](Canvas* a, Canvas* b) { return depth(a) < depth(b); });
        DrawRoots(amongSolids, view, true);
    }
    // Comes after the canvases among solids, so these lie on top.
    DrawRoots(roots, view, false);
    if (!view) Fonts::PictureIsDone();  // what lies over all is drawn last
}

void UiPass::DrawRoots(const std::vector<Canvas*>& roots, const CameraPass* view, bool amongSolids) {
    if (roots.empty()) return;
    // A graphic may have a camera draw, which may see other canvases.
    static std::deque<Painter>& painters = *new std::deque<Painter>;
    // Each nested call gets a painter of its own, so the outer one keeps what it has gathered. A
    // deque leaves references to its elements valid when it grows at the end.
    static std::size_t depth = 0;
    // Lowers the depth again however the function is left.
    struct Deeper {
        Deeper() { ++depth; }
        ~Deeper() { --depth; }
    } deeper;
    while (painters.size() < depth) painters.emplace_back();
    Painter& painter = painters[depth - 1];
    const std::vector<Part> parts = PartsOf(roots);
    painter.Begin();
    for (const Part& part : parts) {
        // Each part starts unclipped, so a sorted canvas isn't cut by masks around it.
        painter.clip_ = {};
        DrawObject(part.canvas->Owner(), part.alpha, *part.root, painter, true);
    }
    const Vec2 screen = Frame::Size();
    // Maps pixels to the range from -1 to 1: on a screen 1920 wide, 0 becomes -1, 960 becomes 0
    // and 1920 becomes 1. Depth is pressed nearly flat.
    const Mat4 pixels{Vec4(2 / screen.x, 0, 0, 0), Vec4(0, 2 / screen.y, 0, 0), Vec4(0, 0, 1e-5f, 0),
                      Vec4(-1, -1, 0, 1)};
    painter.Send(view ? view->viewProjection : pixels, amongSolids);
}

// Draws an object, then its children over it. Clip, grey and shift are changed in the painter for
// the branch and put back at the end, so siblings don't inherit them; alpha is handed down by
// value.
void UiPass::DrawObject(GameObject& object, float alpha, Canvas& root, Painter& painter, bool top) {
    const Painter::Clip clipBefore = painter.clip_;
    const float greyBefore = painter.grey_;
    const Vec3 shiftBefore = painter.shift_;
    if (Rect* rect = Rect::Of(object)) {
        // `top` is true for the object a part begins with; without it, a sorted canvas would skip
        // itself in its own turn.
        if (!top && rect->canvas_ && rect->canvas_->sorted) return;  // has its own turn
        if (const Group* group = rect->group_) alpha = (group->ignoreParentGroups ? 1 : alpha) * group->alpha;
        if (alpha <= 0) return;
        if (Mask* mask = rect->mask_) {
            Painter::Clip& clip = painter.clip_;
            // The scale turns the radius into pixels and is needed only if there is a radius or a
            // hole.
            const float scale = mask->radius > 0 || mask->hole ? root.Scale() : 1;
            if (mask->hole) {
                clip.hole = ScreenBox(*mask->hole, root, mask->around);
                clip.holeRadius = mask->radius * scale;
            } else {
                const Vec4 box = ScreenBox(*rect, root, {}, painter.shift_);
                // Nested masks leave only what they share: 0 to 100 and 50 to 150 give 50 to 100.
                clip.area = {glm::max(Vec2(clip.area), Vec2(box)), glm::min(Vec2(clip.area.z, clip.area.w), Vec2(box.z, box.w))};
                clip.radius = mask->radius * scale;
                // Nothing would be seen of the whole branch. The clip has to be put back here, as
                // this return passes over the end of the function.
                if (clip.area.z <= clip.area.x || clip.area.w <= clip.area.y) {
                    clip = clipBefore;
                    return;
                }
            }
        }
        // Only ever switched on, so all that lies below a grey object is grey as well.
        if (rect->grey) painter.grey_ = 1;
        if (!rect->graphics_.empty()) {
            painter.matrix_ = object.WorldMatrix();
            // The fourth column holds the position, so this moves the object in the world without
            // turning or scaling it.
            painter.matrix_[3] += Vec4(painter.shift_, 0);
            painter.alpha_ = alpha;
            for (Graphic* graphic : rect->graphics_) graphic->Draw(painter);
        }
        // Set after the object's own graphics, so only its children move. The last 0 makes it a
        // direction: it is turned and scaled with the object but not displaced by its position.
        if (rect->contentShift != Vec2(0)) painter.shift_ += Vec3(object.WorldMatrix() * Vec4(rect->contentShift, 0, 0));
    }
    for (GameObject* child : object.Children())
        if (child->IsActive()) DrawObject(*child, alpha, root, painter, false);
    painter.clip_ = clipBefore;
    painter.grey_ = greyBefore;
    painter.shift_ = shiftBefore;
}

// --- Touches

GameObject* UiPass::ObjectAt(Vec2 screen) {
    // Cameras in the order in which they are drawn, then what lies over all; the last one found is on top.
    std::vector<Canvas*> before, over;
    for (Canvas* canvas : Canvases()) {
        // Canvases among solids take no touches.
        if (!canvas->IsRoot() || canvas->amongSolids) continue;
        const Camera* camera = canvas->WorldCamera();
        if (canvas->place == CanvasPlace::OverAll) over.push_back(canvas);
        else if (camera && camera->IsActiveAndEnabled()) before.push_back(canvas);
    }
    std::stable_sort(before.begin(), before.end(), [](Canvas* a, Canvas* b) {
        return a->WorldCamera()->order < b->WorldCamera()->order;
    });
    GameObject* found = nullptr;
    std::size_t first = 0;
    while (first < before.size()) {
        // Parts are sorted only among canvases of the same camera. Otherwise a high layer of an
        // early camera would win over a later camera that draws over it.
        std::size_t end = first + 1;
        while (end < before.size() && before[end]->WorldCamera() == before[first]->WorldCamera()) ++end;
        for (const Part& part : PartsOf({before.begin() + first, before.begin() + end}))
            FindTouched(part.canvas->Owner(), screen, part.touchable, true, found);
        first = end;
    }
    for (const Part& part : PartsOf(over)) FindTouched(part.canvas->Owner(), screen, part.touchable, true, found);
    return found;
}

// Walks like DrawObject and overwrites `found` with each hit, so what is drawn later wins.
void UiPass::FindTouched(GameObject& object, Vec2 screen, bool touchable, bool top, GameObject*& found) {
    if (Rect* rect = Rect::Of(object)) {
        if (!top && rect->canvas_ && rect->canvas_->sorted) return;
        // The walk goes on even if touches are blocked, since a group further down may ignore its
        // parents.
        if (const Group* group = rect->group_)
            touchable = (group->ignoreParentGroups || touchable) && group->blocksTouches;
        if (Mask* mask = rect->mask_) {
            // A touch in the hole finds nothing in this branch and goes to what lies beneath. With
            // a plain mask it is the other way round: only touches inside its rectangle go on.
            if (mask->hole) {
                if (Canvas* root = rect->GetRootCanvas(); root && Holds(ScreenBox(*mask->hole, *root, mask->around), screen))
                    return;
            } else if (!rect->ContainsScreenPoint(screen)) {
                return;
            }
        }
        if (touchable)
            for (const Graphic* graphic : rect->graphics_)
                if (graphic->touchable && rect->ContainsScreenPoint(screen)) {
                    // One touchable graphic is enough. Children are looked at afterwards and may
                    // still replace the object.
                    found = &object;
                    break;
                }
    }
    for (GameObject* child : object.Children())
        if (child->IsActive()) FindTouched(*child, screen, touchable, false, found);
}

GameObject* Ui::ObjectAt(Vec2 screen) { return UiPass::ObjectAt(screen); }

// Climbs from the object to its ancestors. A group's own lock is tested before it may end the
// climb, so it holds even if the group ignores its parents. Disabled groups don't count, and
// without any group the answer is yes.
bool Ui::IsInteractable(const GameObject& object) {
    for (const GameObject* at = &object; at; at = at->Parent())
        if (const Group* group = at->GetComponent<Group>(); group && group->enabled()) {
            if (!group->interactable) return false;
            if (group->ignoreParentGroups) return true;
        }
    return true;
}

}  // namespace talmo
