#pragma once
// Loads one level: finds its text, reads it, fits it to the player, and finds a template for every item and tile.
//
// The text comes from the first source that has a level that can be played: the file downloaded from the game
// server, the scene's own list, the asset bundles, and last the generator. A damaged one is passed over.
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/text_asset.h"
#include "level/board/board_pools.h"
#include "level/board/item_in_game.h"

namespace talmo {

struct LevelMapDataBase;

class InGameAssetsData : public Component {
    COMPONENT(InGameAssetsData, Component);
    FIELD(std::vector<TextAsset>, localLevelList);

    using ItemTable = decltype(BoardTemplates::items);
    using TileTable = decltype(BoardTemplates::tiles);

    // --- Loading (level_loading.cpp)
    Task LoadLevelDataAndAssets(int level, std::function<void()> onComplete = {});
    Task IELoadLevelData(int level);  // the sources behind the downloaded file
    Task GetLevelGenerateLevel();

    std::shared_ptr<LevelMapDataBase> OriginLevelMapData;         // as read, and fitted to the player
    const std::shared_ptr<LevelMapDataBase>& FinalLevelMapData() const { return finalLevelMapData_; }
    static inline bool IsGenerateLevel = false;                   // the current level came from the generator

    // Null for an item that the level doesn't have, or of another kind.
    template <class T> T* GetProps(const std::string& itemId) const { return dynamic_cast<T*>(FindProps(itemId)); }
    template <class T> T* GetPropsFaster(const std::string& itemId) const {
        T* props = GetProps<T>(itemId);
        if (!props && templates_.items.Has(itemId)) Log::Error("Cannot get props of " + itemId + " cause props is null.");
        return props;
    }

    // --- The coin maps of bonus levels; remembered on the device until the level is won
    static std::string PreCoinMapName();
    static void SetPreCoinMapName(const std::string& name);
    static std::string CurrentCoinMapName();
    static void SetCurrentCoinMapName(const std::string& name);
    static void ResetCacheCoinMapLevel();

    // --- Templates (template_loading.cpp). What is not on the device is taken from a lower theme.
    using OnItem = std::function<void(ItemInGame* item, int abTheme, int abThemeOffset)>;
    using OnTile = std::function<void(MapTile* tile, int theme)>;
    Task IELoadItemFallback(std::function<void(ItemTable, Dict<std::string>)> onGetItemComplete);
    Task IEGetItemFallbackById(std::string id, OnItem onGetSuccess);
    Task IELoadTileFallback(std::function<void(TileTable, Dict<std::string>)> onGetTileComplete);
    Task IEGetTileFallbackById(std::string id, OnTile onGetSuccess);
    const BoardTemplates& Templates() const { return templates_; }

private:
    std::shared_ptr<LevelMapDataBase> ReadLevel(const std::string& packed, int level, int version, bool isShipped);
    std::string ChooseCoinMap();
    void FitToPlayer(int level, bool isBonusCoin);
    ItemInGameProps* FindProps(const std::string& itemId) const;

    std::shared_ptr<LevelMapDataBase> finalLevelMapData_;

    // Of the current level, by the id that was loaded; and that id by the one the level wanted.
    BoardTemplates templates_;
    Dict<std::string> fallbackItemIdDic_, fallbackTileIdDic_;

    // Every template found so far.
    std::map<std::string, Ref<ItemInGame>> itemAssetDic_;
    std::map<std::string, Ref<MapTile>> tileAssetDic_;
};

}  // namespace talmo
