/*
 * Picks the source of a picture by the prefix of the id. Tiles are rendered from their template,
 * shapes take their icon or else a render of their items, and other ids get the item icon. A
 * source may yield an empty Sprite, which switches the image off.
 */
#include "editor/screen/item_picture.h"

#include "app/downloads/resource_manager.h"
#include "data/ids/data_service.h"
#include "editor/devtools/screen_capture_mesh.h"
#include "editor/document/create_map_group.h"
#include "editor/document/editor_items.h"
#include "editor/document/shape_data.h"
#include "engine/picture/gpu.h"

namespace talmo {
namespace {

constexpr int kSide = 96, kRoom = 4;  // pixels

Sprite Picture(const Pixels& pixels) {
    // A capture of no width gives an empty Sprite, so callers need only test that.
    return pixels.width ? Sprite::Of(std::make_shared<Texture>(pixels)) : Sprite();
}

Sprite TilePicture(const std::string& id) {
    GameObject* tile = EditorItems::TemplateOf(id);
    return tile ? Picture(ScreenCaptureMesh{kSide, kSide, kRoom, 90}.CaptureMeshWithPadding(*tile)) : Sprite();
}

template <class Icons>
Sprite ShapePicture(BrushType brush, const std::string& id) {
    Sprite found;
    // found is local and read right after the call, so the service has to call back before it
    // returns.
    Icons::Instance().GetIconSprite(id, [&](const Sprite& icon) { found = icon; });
    if (found) return found;
    const CreateMapGroup group(CreateMapGroup::NewData(brush, id));
    return Picture(ScreenCaptureMesh{kSide, kSide, kRoom, 70}.CaptureMeshWithPadding(group.ItemInGamesList()));
}

}  // namespace

void ShowItemPicture(Image& image, const std::string& id) {
    const std::string_view kind = DataService::GetPrefix(id);
    image.sprite = kind == DataService::PrefixMapTile ? TilePicture(id)
                   : kind == "shape"                  ? ShapePicture<ShapeIconService>(BrushType::Shape, id)
                   : kind == "shape2"                 ? ShapePicture<ShapeIconServiceV2>(BrushType::ShapeV2, id)
                                                      : ResourceManager::ItemIcon(id);
    image.SetEnabled(bool(image.sprite));
}

}  // namespace talmo
