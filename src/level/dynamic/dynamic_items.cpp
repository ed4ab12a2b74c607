/*
 * Turns a level's placeholders into ordinary items, or leaves them out, by a difficulty that
 * follows from the player's last tries. ByKind ties each kind to its record class and serves group
 * settings, blank records and the records of a level alike. ResolveDynamicItems reads the records
 * of the kinds that the difficulty lets in, trades places where a swap is asked for and appends
 * the results to the items already placed. A record that cannot be read is logged and skipped.
 */
#include "level/dynamic/dynamic_items.h"

#include <numeric>

#include "data/ids/data_service.h"
#include "data/save/progress_records.h"
#include "engine/core/json.h"
#include "engine/core/log.h"
#include "level/items/item_transform_data.h"

namespace talmo {

namespace DynamicConfigService {

// Sets kind in either case, to None on failure. A type without a class of its own still returns
// true; ByKind then answers it with null.
bool TryGetDynamicObjectType(std::string_view id, DynamicObjectType& kind) {
    bool ok;
    int type = DataService::GetItemType(id, ok);
    kind = ok ? DynamicObjectType(type) : DynamicObjectType::None;
    return ok;
}

DynamicLevelType GetDynamicLevelType(const PlayerSkillForRenerateLevel* skill) {
    if (!skill) return DynamicLevelType::Easy;
    auto wins = std::count(skill->lastThreeTrys.begin(), skill->lastThreeTrys.end(), 1);
    int boosters = std::accumulate(skill->boosterUsed.begin(), skill->boosterUsed.end(), 0);
    // Easy is tested first, so three wins with three boosters are still Easy. Three wins without
    // boosters are Hard; three wins with one booster, or two wins with none, are Normal.
    if (wins < 2 || boosters > 2) return DynamicLevelType::Easy;
    return wins >= 3 && boosters == 0 ? DynamicLevelType::Hard : DynamicLevelType::Normal;
}

}  // namespace DynamicConfigService

namespace {

// Gives null when the text does not fit the record, so callers have to test the result.
template <class Record>
std::shared_ptr<Record> ReadRecord(const std::string& json) {
    auto record = std::make_shared<Record>();
    if (JsonError error = Json::Read(json, *record)) {
        Log::Error("A dynamic item does not read: " + error.Text());
        return nullptr;
    }
    return record;
}

// Calls make.template operator()<Class>() for the class of the kind.
template <class Result, class WillShow, class WillHide, class SwapPos, class Transformer, class Make>
Result ByKind(DynamicObjectType kind, Make make) {
    // The classes must be given in the order of the template's parameters. Two of them exchanged
    // would still compile, as each converts to the same Result, and records would be read as the
    // wrong kind.
    switch (kind) {
        case DynamicObjectType::WillShow: return make.template operator()<WillShow>();
        case DynamicObjectType::WillHide: return make.template operator()<WillHide>();
        case DynamicObjectType::SwapPos: return make.template operator()<SwapPos>();
        case DynamicObjectType::Transformer: return make.template operator()<Transformer>();
        default: return nullptr;
    }
}

}  // namespace

// --- Group settings -------------------------------------------------------------------------------

std::shared_ptr<DynamicPropsBase> DynamicPropsBase::Read(std::string_view groupId, const std::string& json) {
    DynamicObjectType kind;
    // No stored text, or an id that is not a special food, means no settings and is not logged.
    if (json.empty() || !DataService::IsSpecialFood(groupId)) return nullptr;
    if (!DynamicConfigService::TryGetDynamicObjectType(groupId, kind)) return nullptr;
    return ByKind<std::shared_ptr<DynamicPropsBase>, DynamicProps_WillShow, DynamicProps_WillHide,
                  DynamicProps_SwapPos, DynamicProps_Transformer>(
        kind, [&]<class Record>() { return ReadRecord<Record>(json); });
}

// --- Item records ---------------------------------------------------------------------------------

std::shared_ptr<DynamicItemData> DynamicItemData::Create(DynamicObjectType kind) {
    return ByKind<std::shared_ptr<DynamicItemData>, DynamicItemData_WillShow, DynamicItemData_WillHide,
                  DynamicItemData_SwapPos, DynamicItemData_Transformer>(
        kind, []<class Record>() { return std::make_shared<Record>(); });
}

// ItemId is virtual: a Transformer picks one of its three ids by the difficulty, the other kinds
// give their one id whatever it is.
ItemTransformData DynamicItemData::ToItemTransformData(DynamicLevelType type) const {
    return {ItemId(type), uid, transformDataJson};
}

// --- Resolution -----------------------------------------------------------------------------------

namespace {

// The added item and its target trade places; false when no item of the level has that uid.
bool SwapWithTarget(const std::string& targetUid, ItemTransformData& added, PlacedItems& items) {
    // An entry holds its transform at 0 and its uid at 1; shorter ones are passed over. With the
    // target at A and the added item at B, the target moves to B and the added item gets A. The
    // first match ends the search.
    for (auto& [id, entries] : items) {
        for (std::vector<std::string>& entry : entries) {
            if (entry.size() < 2 || entry[1] != targetUid) continue;
            std::swap(entry[0], added.transformDataJson);
            return true;
        }
    }
    return false;
}

// WillShow is there on Easy alone, SwapPos on Hard alone, and WillHide on everything but Hard. A
// Transformer is always there, as the difficulty only changes its id.
bool IsOnBoard(DynamicObjectType kind, DynamicLevelType type) {
    switch (kind) {
        case DynamicObjectType::WillShow: return DynamicConfigService::IsWillShowValid(type);
        case DynamicObjectType::WillHide: return !DynamicConfigService::IsWillHideValid(type);
        case DynamicObjectType::SwapPos: return DynamicConfigService::IsSwapPosValid(type);
        default: return true;
    }
}

}  // namespace

// Appends to items and does not clear them. The ordinary items should already be in, because a
// swap looks for its target among them.
void ResolveDynamicItems(const Dict<std::vector<std::string>>& dynamicItems, DynamicLevelType type,
                         PlacedItems& items) {
    for (const auto& [placeholderId, records] : dynamicItems) {
        DynamicObjectType kind;
        if (!DynamicConfigService::TryGetDynamicObjectType(placeholderId, kind) || !IsOnBoard(kind, type)) continue;
        for (const std::string& json : records) {
            auto record = ByKind<std::shared_ptr<DynamicItemData>, DynamicItemData_WillShow,
                                 DynamicItemData_WillHide, DynamicItemData_SwapPos, DynamicItemData_Transformer>(
                kind, [&]<class Record>() { return ReadRecord<Record>(json); });
            if (!record) continue;
            // Caught for each record, so that one that throws does not cost the level the rest.
            try {
                ItemTransformData added = record->ToItemTransformData(type);
                auto* swap = dynamic_cast<DynamicItemData_SwapPos*>(record.get());
                // Other kinds give a null swap and go straight on. A swap whose target is not
                // found is dropped without a message.
                if (swap && !SwapWithTarget(swap->targetUid, added, items)) continue;
                // An id that is not yet in items gets a new list here.
                items[added.id].push_back(added.ToListStringData());
            } catch (const std::exception& error) {
                Log::Error(std::string("A dynamic item does not read: ") + error.what());
            }
        }
    }
}

}  // namespace talmo
