/*
 * Finds an item's icon through its template: the first mesh in it names the sprite, and an empty
 * sprite is returned when any link is missing.
 */
#include "screens/hud/item_icon.h"

#include "data/ids/data_service.h"
#include "engine/core/assets.h"
#include "engine/picture/renderers.h"

namespace talmo {

Sprite ItemIcon(const std::string& itemId) {
    std::string id = itemId == DataService::PrefixCoinBonus ? std::string(DataService::CoinItemId)
                                                            : std::string(DataService::GetRawId(itemId));
    GameObject* item = Assets::LoadTemplate(id);
    // An item without a template in its own theme borrows the look of theme 0.
    if (!item) item = Assets::LoadTemplate(DataService::ReplaceItemIdTheme(id, 0));
    auto* look = item ? item->GetComponentInChildren<MeshRenderer>(true) : nullptr;
    return look && Sprite::Exists(look->mesh.Name()) ? Sprite::Get(look->mesh.Name()) : Sprite();
}

}  // namespace talmo
