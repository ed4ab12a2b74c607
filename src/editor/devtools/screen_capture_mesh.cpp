/*
 * Takes pictures of a template or of a set of placed items with a camera made for that one
 * picture. Both public methods put copies into a temporary studio object and hand it to
 * Photograph. That one gives the copies a layer the camera looks at, measures them as the camera
 * sees them, fits the view and destroys the studio. The tool handles one item in a run and returns
 * the ids that are left in its report.
 */
#include "editor/devtools/screen_capture_mesh.h"

#include "data/ids/data_service.h"
#include "editor/checks/level_files.h"
#include "editor/document/editor_items.h"
#include "engine/picture/camera.h"
#include "engine/picture/renderers.h"

namespace talmo {
namespace {

constexpr const char* kLayer = "UI";  // nothing else stands there

// Goes down the whole tree, because the camera takes in this layer alone and a child left on
// another one would be missing from the picture.
void Isolate(GameObject& object) {
    object.layer = Layers::Number(kLayer);
    for (GameObject* child : object.Children()) Isolate(*child);
}

}  // namespace

Pixels ScreenCaptureMesh::CaptureMeshWithPadding(const GameObject& original) const {
    GameObject& studio = *GameObject::Create("Studio");
    Instantiate(original, &studio);
    return Photograph(studio);
}

Pixels ScreenCaptureMesh::CaptureMeshWithPadding(const std::vector<ItemTransformData>& items) const {
    GameObject& studio = *GameObject::Create("Studio");
    for (const ItemTransformData& item : items) {
        GameObject& object = *Instantiate(*EditorItems::TemplateOf(item.id), &studio);
        object.SetPosition(item.GetPos());
        object.SetEuler(item.GetRotationEuler());
        object.SetLocalScale(item.GetScale());
    }
    return Photograph(studio);
}

Pixels ScreenCaptureMesh::Photograph(GameObject& studio) const {
    Isolate(studio);
    auto* camera = GameObject::Create("Camera", &studio)->AddComponent<Camera>();
    // The tilt has to be set before the measuring below, which projects the corners onto the
    // camera's own axes.
    camera->Owner().SetEuler({tilt, 0, 0});
    camera->orthographic = true;
    camera->shadows = false;
    camera->overlay = true;
    camera->layers = {kLayer};

    // The range starts inside out, so the first corner replaces both ends. Without a mesh low
    // stays above high, and the picture stays empty.
    Vec2 low(1e9f), high(-1e9f);  // in the camera's plane
    for (MeshRenderer* renderer : studio.GetComponentsInChildren<MeshRenderer>()) {
        renderer->blob = 0;  // there is no ground
        const Vec3 min = renderer->mesh.Min() * renderer->size, max = renderer->mesh.Max() * renderer->size;
        // The three bits choose min or max for x, y and z: 5 gives max.x, min.y and max.z. All
        // eight corners are needed, since a turned box may reach furthest with any of them.
        for (int corner = 0; corner < 8; ++corner) {
            const Vec3 at{corner & 1 ? max.x : min.x, corner & 2 ? max.y : min.y, corner & 4 ? max.z : min.z};
            const Vec2 seen(camera->Owner().ToLocal(renderer->Owner().ToWorld(at)));
            low = glm::min(low, seen);
            high = glm::max(high, seen);
        }
    }
    Pixels picture;
    if (low.x < high.x) {
        const Vec2 room = Vec2(width, height) - 2.0f * float(padding), size = high - low;
        // The larger ratio wins, so that both directions fit. At 256 by 256 with a padding of 16
        // the room is 224; an object of 2.24 by 1.12 needs 0.01 units a pixel, and half the height
        // gives 1.28.
        camera->orthographicSize = std::max(size.x / room.x, size.y / room.y) * float(height) / 2;
        // The extent was measured from where the camera stands now, so its middle must be turned
        // into a world position before the camera moves.
        camera->Owner().SetPosition(camera->Owner().ToWorld(Vec3((low + high) * 0.5f, -20)));
        picture = camera->Photograph(width, height);
    }
    // The camera is a child of the studio and goes with it, also when no picture was taken.
    DestroyNow(&studio);
    return picture;
}

namespace {

// Below the folder, by theme: "Screenshots/0/f.1.0.png".
const LevelTool genTextures("GenTextures", "a picture of the given items, or of all", [](const ToolInput& input) {
    std::vector<std::string> ids = Chosen(input);
    if (ids.empty()) ids = EditorItems::Items();
    const std::string id = ids.front();
    const GameObject* item = EditorItems::TemplateOf(id);
    if (!item) throw std::invalid_argument("There is no item " + id);
    const auto file = input.folder / "Screenshots" / DataService::GetItemThemeString(id) / (id + ".png");
    std::filesystem::create_directories(file.parent_path());
    Pixels picture = ScreenCaptureMesh{1920, 1080, 50}.CaptureMeshWithPadding(*item);
    // PNG keeps colours that are not multiplied by their alpha, so this has to come before saving.
    picture.Unpremultiply();
    // An empty picture counts as a failure, and no file is written for it.
    const bool isSaved = picture.width > 0 && picture.SavePng(file);
    ids.erase(ids.begin());
    return ToolReport{(isSaved ? "Transparent screenshot saved at: " : "Cannot save ") + file.string() + "\n", isSaved, {}, Join(ids, ",")};
});

}  // namespace
}  // namespace talmo
