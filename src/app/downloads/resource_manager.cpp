/*
 * Finds sprites for keys and item ids, downloading the bundle first where needed. Both
 * asynchronous getters go through Fetch, which runs its callback at once for a size of 0 and after
 * a successful download otherwise. GetSprite reads a sprite's name from the bundle's text and
 * remembers the result in SpriteDic; icons are looked up anew through PictureOf. ItemIcon skips
 * Fetch and answers immediately.
 */
#include "app/downloads/resource_manager.h"

#include <map>

#include "data/ids/data_service.h"
#include "engine/core/assets.h"
#include "engine/picture/renderers.h"
#include "foundation/text/c_log.h"

namespace talmo {
namespace {

constexpr const char* ResourcePrefixLog = "<color=lime>[Resouces]</color>";
std::string NormLog(const std::string& message) { return std::string(ResourcePrefixLog) + ' ' + message; }

std::map<std::string, Sprite> SpriteDic;

// An item's icon is the sprite that bears the name of its mesh. The template is only read, not
// copied into the scene; a missing template, renderer or sprite gives an empty Sprite.
Sprite PictureOf(const std::string& id) {
    GameObject* item = Assets::LoadTemplate(id);
    auto* look = item ? item->GetComponentInChildren<MeshRenderer>(true) : nullptr;
    return look && Sprite::Exists(look->mesh.Name()) ? Sprite::Get(look->mesh.Name()) : Sprite();
}

// All coins that are scattered over a board look alike.
std::string IdOfPicture(const std::string& itemId) {
    return itemId == DataService::PrefixCoinBonus ? std::string(DataService::CoinItemId)
                                                  : std::string(DataService::GetRawId(itemId));
}

}  // namespace

void ResourceManager::Fetch(const std::string& key, std::function<void()> onDevice) {
    const std::optional<std::int64_t> size = Assets::DownloadSize(key);
    if (!size) return Log::Error("Get asset " + key + " size failed!");
    if (*size <= 0) return onDevice();
    CLog::LogWarning(NormLog("Asset " + key + " need to download " + std::to_string(*size) + " bytes!"));
    const auto download = Assets::Download(key);
    // The raw pointer is deliberate: a shared_ptr held by the download's own callback would keep
    // the download alive through itself.
    download->onDone.Add([key, download = download.get(), onDevice = std::move(onDevice)] {
        if (download->failed) return Log::Error(NormLog("Download asset " + key + " failed..."));
        Log::Warning(NormLog("Download asset " + key + " success! Start loading..."));
        onDevice();
    });
}

void ResourceManager::GetSprite(const std::string& key, OnSprite onSprite) {
    if (const auto known = SpriteDic.find(key); known != SpriteDic.end()) return onSprite(known->second);
    Fetch(key, [key, onSprite = std::move(onSprite)] {
        const std::string name = Assets::LoadText(key).value_or("");
        if (!Sprite::Exists(name)) return Log::Warning(NormLog("Không thể load asset " + key + "!"));
        // When two requests for one key were under way, emplace keeps the first entry and both
        // callers get that sprite. Failures aren't stored, so a later call tries again.
        onSprite(SpriteDic.emplace(key, Sprite::Get(name)).first->second);
    });
}

void ResourceManager::GetIconSprite(const std::string& itemId, OnSprite onSprite) {
    const std::string id = IdOfPicture(itemId);
    Fetch(id, [id, onSprite = std::move(onSprite)] {
        if (const Sprite picture = PictureOf(id)) onSprite(picture);
    });
}

Sprite ResourceManager::ItemIcon(const std::string& itemId) {
    const std::string id = IdOfPicture(itemId);
    const Sprite picture = PictureOf(id);
    // Theme 0 is tried only when the item's own picture is missing; the result may still be empty.
    return picture ? picture : PictureOf(DataService::ReplaceItemIdTheme(id, 0));
}

}  // namespace talmo
