#pragma once
// What a level file holds. Version 0 lists every item, version 1 holds item groups; the editor has a form of its own.
#include <memory>
#include <string>
#include <vector>

#include "foundation/common/vectors.h"
#include "level/dynamic/dynamic_items.h"
#include "level/groups/groups_data.h"
#include "level/map/level_map_data_base.h"

namespace talmo {

struct LevelMapData : LevelMapDataBase {
    RECORD_FROM(LevelMapData, LevelMapDataBase)
    FIELD(PlacedItems, items);  // item id -> [transform, uid]
    FIELD(std::vector<std::vector<int>>, coinTiles);
    FIELD(std::vector<std::vector<int>>, evenItemTiles);
    FIELD(Dict<std::vector<std::string>>, dynamicItems);

    LevelMapData() { version = 0; }
    std::shared_ptr<LevelMapDataBase> Clone() const override;  // with the usual coins where it has no settings
    void HandleDynamicItem(DynamicLevelType type) override { ResolveDynamicItems(dynamicItems, type, items); }
    bool HasBomb() const override;
    std::vector<std::string> GetItemIdList() const override;
    Dict<int> GetItemAmountDic() const override;
    std::vector<std::shared_ptr<ItemTransformData>> GetItems() const override;
    std::string FindDamage() const override;

    // For tools: how far two maps are the same.
    bool IsEqual(const LevelMapData& other, bool& eItemAmount, bool& eItemRequire, bool& eItems, int& percent) const;

protected:
    void RewriteItemIds(const Dict<std::string>& itemIds) override;
};

struct LevelMapDataVer1 : LevelMapDataBase {
    RECORD_FROM(LevelMapDataVer1, LevelMapDataBase)
    FIELD(GroupsDataNormBasic, groupsDataNormBasic);

    // Groups are shared with the copy.
    std::shared_ptr<LevelMapDataBase> Clone() const override { return std::make_shared<LevelMapDataVer1>(*this); }
    void HandleDynamicItem(DynamicLevelType type) override;
    bool HasBomb() const override { return groupsDataNormBasic.HasBomb(); }
    std::vector<std::string> GetItemIdList() const override { return groupsDataNormBasic.GetIdList(); }
    Dict<int> GetItemAmountDic() const override;
    std::vector<std::shared_ptr<ItemTransformData>> GetItems() const override;
    std::string FindDamage() const override;
    std::string FindFault() const override;

    std::vector<ItemTransformData> GetItemTransformDataHasAlloc() const;
    void NormalizeItemIdByConfig();
    static std::shared_ptr<LevelMapDataVer1> FromText(std::string_view textCompressed);  // null for a damaged one

protected:
    void RewriteItemIds(const Dict<std::string>& itemIds) override;
};

struct Editor_LevelMapData {
    RECORD(Editor_LevelMapData)
    FIELD(LevelMapDataBase::TileTable, mapTiles);
    FIELD(GroupsDataNorm, groupsDataNorm);
    FIELD(Dict<int>, itemRequire);
    FIELD(std::vector<Vec3Int>, coinTiles);
    FIELD(std::vector<Vec3Int>, evenItemTiles);
    FIELD(int, estimatedTime) = 0;
    FIELD(int, timer) = 0;
    FIELD(int, startLevel) = 0;
    FIELD(float, tileSize) = 0;
    FIELD(std::optional<CoinDataProps>, coinDataProps);
    FIELD(LevelMapDataBase::MapType, mapType) = LevelMapDataBase::MapType::Normal;

    void NormalizeItemIdByConfig();
    void NormalizeItemIdOnSave();
    std::string FindDamage() const;
    static std::shared_ptr<Editor_LevelMapData> FromText(std::string_view compressedText);  // null for a damaged one
};

// From the text of a file. Returns why no reader can work with it; empty when it reads.
template <class Level>
std::string ReadLevel(std::string_view compressedText, Level& level);

}  // namespace talmo
