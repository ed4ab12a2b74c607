/*
 * Converts a level between the editor's form and the two versions that the game reads. Settings go
 * through one shared template, while items take a path for each form: version 1 keeps groups,
 * version 0 spells out single items. For version 0, ItemList lays out the groups, numbers the
 * ordinary items and only then writes the placeholders, since a swap refers to its partner by
 * number.
 */
#include "level/map/level_forms.h"

#include "data/ids/data_service.h"
#include "level/dynamic/dynamic_items.h"

namespace talmo::LevelForms {
namespace {

// What all forms of a level have in common.
template <class To, class From>
void CopySettings(To& to, const From& from) {
    to.mapTiles = from.mapTiles;
    // The cast lets the forms hold the timer in different number types.
    to.timer = decltype(to.timer)(from.timer);
    to.startLevel = from.startLevel;
    to.tileSize = from.tileSize;
    // Missing coin settings become the default ones, so the result has a value here even if the
    // source had none.
    to.coinDataProps = from.coinDataProps.value_or(CoinDataProps());
    to.mapType = from.mapType;
}

// Objectives with an amount of zero or less are dropped. Ids that normalize to the same one are
// added up: amounts of 3 and 2 become 5.
Dict<int> WantedItems(const Editor_LevelMapData& level) {
    Dict<int> wanted;
    for (const auto& [id, amount] : level.itemRequire)
        if (amount > 0) wanted[DataService::NormalizeIdByConfigOnSaveData(id)] += amount;
    return wanted;
}

std::vector<std::vector<int>> Places(const std::vector<Vec3Int>& cells) {
    std::vector<std::vector<int>> places;
    for (const Vec3Int& cell : cells) places.push_back({cell.x, cell.z});
    return places;
}

// Numbers the items as they are written, so that placeholders can name others.
class ItemList {
public:
    // The steps depend on each other: groups are laid out, ids are collected, ordinary items get
    // their uids, and placeholders come last because they look those uids up.
    ItemList(const Editor_LevelMapData& level, const ItemsOf& itemsOf) {
        for (const auto& group : level.groupsDataNorm.ToDataNormList()) groups_.push_back({group.get(), itemsOf(*group), {}});
        std::vector<std::string> ids;  // the file lists items by their ids, in the order in which those first come
        for (const Group& group : groups_)
            for (const ItemTransformData& item : group.items)
                if (!IsPlaceholder(group) && std::ranges::find(ids, item.id) == ids.end()) ids.push_back(item.id);
        // Numbering follows the ids, not the groups. With groups [x, x], [y] and [x], the x items
        // get 0, 1 and 2, and y gets 3.
        for (const std::string& id : ids)
            for (Group& group : groups_) {
                if (IsPlaceholder(group)) continue;
                // Each uid stands at the index of its item, which the pairing of swaps relies on.
                // Later rounds for other ids resize to the same length and so keep what is there.
                group.uids.resize(group.items.size());
                for (std::size_t i = 0; i < group.items.size(); ++i)
                    if (group.items[i].id == id) AddItem(group, i);
            }
        for (Group& group : groups_)
            if (IsPlaceholder(group)) AddPlaceholders(group);
    }

    PlacedItems items;
    Dict<std::vector<std::string>> placeholders;

private:
    struct Group {
        const ItemGroupDataNorm* data;
        std::vector<ItemTransformData> items;
        std::vector<std::string> uids;
    };

    static bool IsPlaceholder(const Group& group) { return DataService::IsSpecialFood(group.data->id); }
    std::string NextUid() { return std::to_string(count_++); }

    void AddItem(Group& group, std::size_t index) {
        ItemTransformData& item = group.items[index];
        item.uid = group.uids[index] = NextUid();
        item.RefreshTransformDataJsonByCache();
        items[DataService::NormalizeIdByConfigOnSaveData(item.id)].push_back(item.ToListStringData());
    }

    void AddPlaceholders(Group& group) {
        DynamicObjectType kind;
        // A group of unknown kind leaves no entry at all, whereas one without properties leaves an
        // empty list under its id.
        if (!DynamicConfigService::TryGetDynamicObjectType(group.data->id, kind)) return;
        std::vector<std::string>& records = placeholders[group.data->id];  // empty until somebody says what they become
        const auto props = group.data->CastDynamicProps();
        if (!props) return;
        const auto* swap = dynamic_cast<const DynamicProps_SwapPos*>(props.get());
        const Group* target = swap ? FindGroup(swap->tguid) : nullptr;
        // A swap pairs its item i with item i of the target group, so the shorter side decides: 5
        // placeholders and 3 targets give 3 records. Without a target group there are none.
        const std::size_t count = swap ? std::min(group.items.size(), target ? target->uids.size() : 0) : group.items.size();
        for (std::size_t i = 0; i < count; ++i) {
            const auto record = DynamicItemData::Create(kind);
            if (!record) return;
            ItemTransformData& item = group.items[i];
            item.RefreshTransformDataJsonByCache();
            record->transformDataJson = item.transformDataJson;
            // Placeholders go on with the same count as the items, so a uid is not given out twice
            // within a level.
            record->uid = NextUid();
            group.uids.push_back(record->uid);
            Fill(*record, *props, target ? target->uids[i] : "");
            records.push_back(record->ToJsonCustom());
        }
    }

    // The record's type picks the branch, and the properties are then cast without a check. They
    // must therefore be of the same kind as the record; the caller takes both from one group.
    static void Fill(DynamicItemData& record, const DynamicPropsBase& props, const std::string& targetUid) {
        if (auto* show = dynamic_cast<DynamicItemData_WillShow*>(&record)) {
            show->id = static_cast<const DynamicProps_WillShow&>(props).id;
        } else if (auto* hide = dynamic_cast<DynamicItemData_WillHide*>(&record)) {
            hide->id = static_cast<const DynamicProps_WillHide&>(props).id;
        } else if (auto* swap = dynamic_cast<DynamicItemData_SwapPos*>(&record)) {
            swap->id = static_cast<const DynamicProps_SwapPos&>(props).id;
            swap->targetUid = targetUid;
        } else if (auto* turn = dynamic_cast<DynamicItemData_Transformer*>(&record)) {
            const auto& chosen = static_cast<const DynamicProps_Transformer&>(props);
            turn->id = chosen.id;
            turn->targetId = chosen.tid;
            turn->fakeTargetId = chosen.ftid;
        }
    }

    const Group* FindGroup(const std::string& uid) const {
        // An empty uid matches nothing; otherwise a swap without a target would pair with the
        // first group that has no uid.
        for (const Group& group : groups_)
            if (!uid.empty() && group.data->uid == uid) return &group;
        return nullptr;
    }

    std::vector<Group> groups_;
    int count_ = 0;
};

}  // namespace

Editor_LevelMapData ToEditor(const LevelMapDataVer1& level) {
    Editor_LevelMapData editors;
    CopySettings(editors, level);
    editors.itemRequire = level.itemRequire;
    editors.groupsDataNorm.Add(&level.groupsDataNormBasic);
    // The groups were added from the source level, so they are copied before they get new uids.
    // The marker tiles and the estimated time are not filled in from version 1 and keep their
    // defaults.
    editors.groupsDataNorm.CopyGroups();
    for (const auto& group : editors.groupsDataNorm.ToDataNormList()) group->GenUid();
    return editors;
}

LevelMapDataVer1 ToVersion1(const Editor_LevelMapData& level) {
    LevelMapDataVer1 result;
    CopySettings(result, level);
    result.itemRequire = WantedItems(level);
    GroupsDataNorm groups;
    for (const auto& group : level.groupsDataNorm.ToDataNormList())
        if (!DataService::IsSpecialFood(group->id)) groups.Add(group);
    groups.CopyGroups();  // the conversion changes them
    result.groupsDataNormBasic = groups.ConvertToVer1();
    return result;
}

LevelMapData ToVersion0(const Editor_LevelMapData& level, const ItemsOf& itemsOf) {
    LevelMapData result;
    CopySettings(result, level);
    result.itemRequire = WantedItems(level);
    result.coinTiles = Places(level.coinTiles);
    result.evenItemTiles = Places(level.evenItemTiles);
    // Both tables are complete once the constructor returns, so they can be moved out.
    ItemList list(level, itemsOf);
    result.items = std::move(list.items);
    result.dynamicItems = std::move(list.placeholders);
    return result;
}

}  // namespace talmo::LevelForms
