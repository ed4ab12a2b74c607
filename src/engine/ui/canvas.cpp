/*
 * Fits a root canvas to the screen or to a camera's view, and converts between screen points and
 * world points. An enabled canvas enters the list that UiPass holds and links itself to its Rect.
 * Scale and camera are taken from the outermost canvas, so nested ones agree with it.
 */
#include "engine/ui/canvas.h"

#include "engine/core/templates.h"
#include "engine/ui/style.h"
#include "engine/ui/ui_pass.h"

namespace talmo {

DESCRIBE(Canvas)

void Canvas::OnEnable() {
    rect_ = Owner().GetOrAddComponent<Rect>();
    rect_->canvas_ = this;
    UiPass::Canvases().push_back(this);
    rect_->Place();
}

void Canvas::OnDisable() {
    rect_->canvas_ = nullptr;
    std::erase(UiPass::Canvases(), this);
}

bool Canvas::IsRoot() const {
    const GameObject* parent = Owner().Parent();
    return !parent || !parent->GetComponentInParent<Canvas>();
}

Canvas& Canvas::Root() {
    Canvas* root = this;
    for (const GameObject* object = Owner().Parent(); object; object = object->Parent())
        if (Canvas* canvas = object->GetComponent<Canvas>()) root = canvas;
    return *root;
}

Camera* Canvas::WorldCamera() {
    Canvas& root = Root();
    if (root.place == CanvasPlace::OverAll) return nullptr;
    if (root.camera) return root.camera;
    return root.cameraTag.empty() ? Camera::Main() : Camera::WithTag(root.cameraTag);
}

namespace {
// The whole reference picture is to be seen; what is left over becomes room.
float ScaleFor(Vec2 screen, Vec2 reference) {
    // The smaller ratio wins: a screen of 1080 x 2400 gives min(1, 1.25) = 1 and so 1080 x 2400
    // units. The lower bound keeps PlaceRoot from dividing by zero on a screen without size.
    return std::max(0.01f, std::min(screen.x / reference.x, screen.y / reference.y));
}
}  // namespace

float Canvas::Scale() {
    Canvas& root = Root();
    Camera* camera = WorldCamera();
    return ScaleFor(camera ? camera->PixelSize() : Frame::Size(), root.reference);
}

bool Canvas::PlaceRoot(Rect& rect) {
    if (place == CanvasPlace::World) return false;
    Camera* seenBy = WorldCamera();
    if (place == CanvasPlace::BeforeCamera && !seenBy) return false;
    const Vec2 screen = seenBy ? seenBy->PixelSize() : Frame::Size();
    const float scale = ScaleFor(screen, reference);
    const Vec2 size = screen / scale;
    rect.area_ = {-size.x / 2, -size.y / 2, size.x, size.y};
    GameObject& object = Owner();
    const auto move = [&](Vec3 position, Quat rotation, float unit) {
        if (object.Position() != position) object.SetPosition(position);
        if (object.Rotation() != rotation) object.SetRotation(rotation);
        if (object.LocalScale() != Vec3(unit)) object.SetLocalScale(unit);
    };
    if (!seenBy) {
        // The area is centred on the object, so half the screen puts its corner on pixel 0.
        move(Vec3(screen / 2.0f, 0), Quat(1, 0, 0, 0), scale);
    } else {
        // The height the camera sees at this distance; divided by size.y it makes the canvas fill
        // the view. At distance 100 and 60 degrees it is about 115.5, a scale of 0.06 for 1920
        // units.
        const float height = seenBy->orthographic
            ? 2 * seenBy->orthographicSize
            : 2 * distance * std::tan(glm::radians(seenBy->fieldOfView) / 2);
        const GameObject& eye = seenBy->Owner();
        move(eye.Position() + eye.Rotation() * Vec3(0, 0, distance), eye.Rotation(), height / size.y);
    }
    rect.placedAt = Vec2(object.LocalPosition());
    return true;
}

Vec2 Canvas::WorldToScreen(Vec3 world) {
    Camera* seenBy = WorldCamera();
    return seenBy ? Vec2(seenBy->WorldToScreen(world)) : Vec2(world);
}

Vec3 Canvas::ScreenToWorld(Vec2 screen, const GameObject& on) {
    Camera* seenBy = WorldCamera();
    Ray ray = seenBy ? seenBy->ScreenRay(screen) : Ray{Vec3(screen, -1e4f), Vec3(0, 0, 1)};
    const Vec3 normal = on.Rotation() * Vec3(0, 0, 1);
    const float against = glm::dot(ray.direction, normal);
    // A ray along the plane has no single meeting point with it, and dividing by almost nothing
    // would throw the result far off, so the origin is returned.
    if (std::abs(against) < 1e-6f) return ray.origin;
    return ray.origin + ray.direction * (glm::dot(on.Position() - ray.origin, normal) / against);
}

GameObject* Ui::Show(std::string_view templateName) {
    const GameObject& original = Templates::Get(templateName);
    if (!Rect::Of(original) || original.GetComponent<Canvas>()) return Instantiate(original);
    GameObject* canvas = GameObject::Create("Canvas");
    canvas->AddComponent<Canvas>();
    // The caller gets the copy of the template, not the canvas made around it.
    return Instantiate(original, canvas);
}

}  // namespace talmo
