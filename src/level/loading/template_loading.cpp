// A level names items and tiles with a theme. What that theme has not on the device comes from another: for food
// first the theme's variant under test, then the configured replacements, then lower themes. The tiles of a
// board always come from one theme.
#include "data/config/game_config.h"
#include "data/config/game_config_service.h"
#include "data/ids/data_service.h"
#include "engine/core/assets.h"
#include "engine/core/content.h"
#include "foundation/common/addressable_utility.h"
#include "level/board/map_tile.h"
#include "level/loading/download_theme_controller.h"
#include "level/loading/in_game_assets_data.h"
#include "level/map/level_map_data.h"
#include "net/events/live_event.h"

namespace talmo {
namespace {

// Fixed for the run: a change of the configuration takes effect at the next start.
int VariantOffset() {
    // A setting of 2 gives 2000, so food of theme 3 is first looked up as theme 2003.
    static const int offset = GameConfig::Now().AB_TEST_NEW_THEME * 1000;
    return offset;
}

// Far above every theme and its variants: a damaged id must not have millions of themes tried.
constexpr int kHighestTheme = 9999;

// Hands out the themes to try for one id, one after the other.
class ThemeChoice {
public:
    // A theme below zero makes IsOver true at once, so nothing is tried for it.
    ThemeChoice(int theme, int variantOffset, int (*replace)(int))
        : theme_(std::min(theme, kHighestTheme)), variantOffset_(variantOffset), replace_(replace) {}

    bool IsOver() const { return theme_ < 0; }
    // The theme without variant or replacement. Next can lower it, so it must be read after Next
    // to match the theme just handed out.
    int BaseTheme() const { return theme_; }

    // With theme 3 and offset 2000 and no replacements, the first call gives 2003 and the second
    // 3. The base stays at 3 until GoBelow lowers it, or until Next finds its choice already
    // tried.
    int Next() {
        for (;;) {
            // A theme on its way is passed over for the next lower one, and noted as tried so that
            // no replacement leads back to it. Theme 0 is not passed over, as nothing lies below
            // it.
            if (DownloadThemeController::IsDownloadingTheme(theme_) && theme_ >= 1) {
                tried_.push_back(theme_--);
                continue;
            }
            // The exchange sets the offset to 0 while using it, so the variant counts for one try
            // only.
            int chosen = replace_(theme_ + std::exchange(variantOffset_, 0));
            // Below zero even a theme already tried is handed out; otherwise this loop would not
            // end.
            if (std::find(tried_.begin(), tried_.end(), chosen) == tried_.end() || theme_ < 0) {
                tried_.push_back(chosen);
                return chosen;
            }
            --theme_;
        }
    }
    // Capped again, because the caller may pass a theme that came from a replacement.
    void GoBelow(int theme) { theme_ = std::min(theme, kHighestTheme) - 1; }

private:
    int theme_;
    int variantOffset_;  // spent on the first try
    int (*replace_)(int);
    std::vector<int> tried_;
};

// Replacements that lead back to a theme would go round for ever.
bool IsAskedAgain(std::vector<int>& asked, int theme) {
    // Looked up before it is added, so the first asking gives false and a repeat gives true.
    bool isKnown = std::find(asked.begin(), asked.end(), theme) != asked.end();
    asked.push_back(theme);
    return isKnown;
}

std::string& IdOf(ItemInGame& item) { return item.Data()->id; }
std::string& IdOf(MapTile& tile) { return tile.mapTileProps.id; }

// There are three results. A component is a find. Null with isLoaded true means the object is
// there but has no such component, and the callers stop searching. Null with isLoaded false means
// it is not on the device, and they try another theme. The caller must set isLoaded to true
// beforehand, as a find in the table leaves it untouched.
template <class T>
T* FindTemplate(std::map<std::string, Ref<T>>& found, const std::string& id, bool& isLoaded) {
    // An entry with an empty reference counts as missing and is loaded again.
    if (auto known = found.find(id); known != found.end() && known->second) return known->second;
    isLoaded = false;
    // An unknown size also differs from 0, so only what is known to be complete on the device gets
    // loaded.
    if (Assets::DownloadSize(id) != 0) return nullptr;
    GameObject* object = nullptr;
    try {
        object = Assets::LoadTemplate(id);
    } catch (const ContentError& damaged) {  // such as a solid that can't be read: as good as not on the device
        Log::Error(damaged.what());
    }
    if (!object) return nullptr;
    isLoaded = true;
    T* component = object->GetComponent<T>();
    if (!component) return nullptr;
    if (IdOf(*component).empty()) IdOf(*component) = id;  // a template need not repeat what it is listed under
    // Only finds are remembered; a template that was missing is looked for anew each time.
    found[id] = component;
    return component;
}

}  // namespace

// --- Items ----------------------------------------------------------------------------------------

Task InGameAssetsData::IEGetItemFallbackById(std::string id, OnItem onGetSuccess) {
    // onGetSuccess is called once on every way out, with null and zeros if the id has no theme or
    // nothing was found.
    bool ok;
    int theme = DataService::GetItemThemeInt(id, ok);
    if (!ok) {
        Log::Error("Cannot get theme int from id (" + id + ")!");
        co_return onGetSuccess(nullptr, 0, 0);
    }
    ThemeChoice choice(theme, DataService::IsFood(id) ? VariantOffset() : 0, GameConfigService::GetItemThemeAbReplace);
    std::string loadingId;
    while (!choice.IsOver()) {
        int chosen = choice.Next();
        // Theme 3 tried as 2003 gives 2000, and the base theme itself gives 0.
        int offset = chosen - choice.BaseTheme();
        loadingId = DataService::ReplaceItemIdTheme(id, chosen);
        bool isLoaded = true;
        ItemInGame* item = FindTemplate(itemAssetDic_, loadingId, isLoaded);
        if (item || isLoaded) co_return onGetSuccess(item, chosen, offset);
        if (auto size = Assets::DownloadSize(loadingId); size && *size > 0)
            Log::Error("Asset " + loadingId + " need to download! " + AddressableUtility::GetSizeStr(*size));
        // Only a miss of the base theme leads lower. After a missing variant the same base is
        // tried without the offset.
        if (offset == 0) choice.GoBelow(choice.BaseTheme());
    }
    Log::Error("Item default (" + loadingId + ") does not exist...");
    onGetSuccess(nullptr, 0, 0);
}

Task InGameAssetsData::IELoadItemFallback(std::function<void(ItemTable, Dict<std::string>)> onGetItemComplete) {
    // Without a map onGetItemComplete is not called at all.
    if (!OriginLevelMapData) co_return;
    std::vector<std::string> ids = OriginLevelMapData->GetItemIdList();
    // The coin is left out only if the map's coin data allows less than one; a map without coin
    // data gets it.
    if (const auto& coins = OriginLevelMapData->coinDataProps; !coins || coins->amountMax >= 1)
        ids.emplace_back(DataService::CoinItemId);
    for (const EventItem* item : LiveEvents::ItemsToSpawn()) ids.push_back(item->id());
    ids.insert(ids.end(), {"p.1.0", "p.2.0"});

    ItemTable templates;
    Dict<std::string> table;
    for (const std::string& id : ids) {
        bool ok;
        int wanted = DataService::GetItemThemeInt(id, ok);
        std::vector<int> asked;
        for (bool changed = true; changed && wanted >= 0;) {
            changed = false;
            // A theme asked for a second time is the last pass: its answer is taken as it is,
            // which ends the loop.
            bool isLast = IsAskedAgain(asked, wanted);
            std::string candidate = DataService::ReplaceItemIdTheme(id, wanted);
            std::string rawCandidate(DataService::GetRawId(candidate));
            // Captures by reference, which holds because the search is awaited within the same
            // pass.
            OnItem onGetSuccess = [&](ItemInGame* item, int abTheme, int offset) {
                // Subtracting the offset leaves the base theme. Wanted 5 and found as 2005 with
                // offset 2000 still counts as 5 and is accepted; found as 3 with offset 0 it is
                // not, and the next pass asks for theme 3.
                if (abTheme - offset != wanted && !isLast) {
                    Log::Info("Load item " + rawCandidate + " failed... Fallback theme " + std::to_string(wanted) +
                              " >> " + std::to_string(abTheme));
                    // An item that no theme has is not asked for again below theme 0.
                    wanted = item ? abTheme : -1;
                    changed = true;
                    return;
                }
                if (!item) return;
                candidate = DataService::ReplaceItemIdTheme(candidate, abTheme);
                // Objectives name their items without a suffix.
                for (const auto& [from, to] : {std::pair(std::string_view(id), std::string_view(candidate)),
                                               std::pair(DataService::GetRawId(id), DataService::GetRawId(candidate))}) {
                    // Two ids may end at the same template: the first entry stays, and the table
                    // still leads both ids to it.
                    if (!templates.Has(to)) templates[to] = item;
                    table[from] = to;
                }
            };
            co_await IEGetItemFallbackById(rawCandidate, onGetSuccess);
        }
    }
    onGetItemComplete(std::move(templates), std::move(table));
}

// --- Tiles ----------------------------------------------------------------------------------------

Task InGameAssetsData::IEGetTileFallbackById(std::string id, OnTile onGetSuccess) {
    bool ok;
    int theme = DataService::GetItemThemeInt(id, ok);
    if (!ok) co_return onGetSuccess(nullptr, 0);
    ThemeChoice choice(theme, 0, GameConfigService::GetTileThemeAbReplace);
    while (!choice.IsOver()) {
        int chosen = choice.Next();
        bool isLoaded = true;
        MapTile* tile = FindTemplate(tileAssetDic_, DataService::ReplaceTileIdTheme(id, chosen), isLoaded);
        if (tile || isLoaded) co_return onGetSuccess(tile, chosen);
        // If theme 2 is replaced by 5 and 5 is missing, the search goes on from 4. Back at 2, Next
        // finds 5 already tried and steps down to 1.
        choice.GoBelow(chosen);
    }
    onGetSuccess(nullptr, 0);
}

Task InGameAssetsData::IELoadTileFallback(std::function<void(TileTable, Dict<std::string>)> onGetTileComplete) {
    if (!OriginLevelMapData) co_return;
    int wanted = OriginLevelMapData->GetTileTheme();
    std::vector<int> asked;
    TileTable templates;
    Dict<std::string> table;
    // One pass asks for all tiles in one theme. If the third tile of theme 4 is only found in
    // theme 2, the pass is dropped and every tile is asked for again in theme 2.
    for (bool changed = true; changed && wanted >= 0;) {
        changed = false;
        bool isLastPass = IsAskedAgain(asked, wanted);
        templates.Clear();
        table.Clear();
        for (const auto& [id, tiles] : OriginLevelMapData->mapTiles) {
            std::string candidate = DataService::ReplaceTileIdTheme(id, wanted);
            OnTile onGetSuccess = [&](MapTile* tile, int theme) {
                if (theme != wanted && !isLastPass) {
                    Log::Info("Load tile " + candidate + " failed... Fallback theme " + std::to_string(wanted) +
                              " >> " + std::to_string(theme));
                    // A tile found nowhere reports theme 0, so a pass for theme 0 follows. If it
                    // is missing there too, it stays out of both tables.
                    wanted = theme;
                    changed = true;
                    return;
                }
                if (!tile) return;
                candidate = DataService::ReplaceTileIdTheme(candidate, theme);
                if (!templates.Has(candidate)) templates[candidate] = tile;
                table[id] = candidate;
            };
            co_await IEGetTileFallbackById(candidate, onGetSuccess);
            // The tables hold tiles of the dropped theme now; the next pass clears them before it
            // fills them.
            if (changed) break;
        }
    }
    onGetTileComplete(std::move(templates), std::move(table));
}

}  // namespace talmo
