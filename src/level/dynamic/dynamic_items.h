#pragma once
// Dynamic items: placeholders that a level's designer sets. What each becomes, or whether it is there at all,
// follows from how the player's last levels went.
#include <memory>
#include <string>
#include <vector>

#include "engine/core/json.h"

namespace talmo {

class ItemTransformData;
struct PlayerSkillForRenerateLevel;

ENUM(DynamicObjectType, None = -1, WillShow = 0, WillHide = 1, SwapPos = 2, Transformer = 3)
ENUM(DynamicLevelType, Easy = -1, Normal = 0, Hard = 1)

namespace DynamicConfigService {

// The kind is the type field of a placeholder's id.
bool TryGetDynamicObjectType(std::string_view id, DynamicObjectType& kind);
DynamicLevelType GetDynamicLevelType(const PlayerSkillForRenerateLevel* playerSkill);
inline bool IsWillShowValid(DynamicLevelType type) { return type == DynamicLevelType::Easy; }
inline bool IsWillHideValid(DynamicLevelType type) { return type == DynamicLevelType::Hard; }
inline bool IsSwapPosValid(DynamicLevelType type) { return type == DynamicLevelType::Hard; }

}  // namespace DynamicConfigService

// --- What the editor sets for a group of placeholders -----------------------------------------------

struct DynamicPropsBase {
    RECORD(DynamicPropsBase)
    virtual ~DynamicPropsBase() = default;
    virtual std::shared_ptr<DynamicPropsBase> Clone() const = 0;
    virtual std::string ToJson() const = 0;
    // By the group's id and its stored text; null when there is none.
    static std::shared_ptr<DynamicPropsBase> Read(std::string_view groupId, const std::string& json);
};

template <class Self>
struct DynamicPropsOf : DynamicPropsBase {
    std::shared_ptr<DynamicPropsBase> Clone() const override { return std::make_shared<Self>(AsSelf()); }
    std::string ToJson() const override { return Json::Write(AsSelf()); }

private:
    const Self& AsSelf() const { return static_cast<const Self&>(*this); }
};

struct DynamicProps_WillShow : DynamicPropsOf<DynamicProps_WillShow> {
    RECORD_FROM(DynamicProps_WillShow, DynamicPropsBase)
    FIELD(std::string, id);
};

struct DynamicProps_WillHide : DynamicPropsOf<DynamicProps_WillHide> {
    RECORD_FROM(DynamicProps_WillHide, DynamicPropsBase)
    FIELD(std::string, id);
};

struct DynamicProps_SwapPos : DynamicPropsOf<DynamicProps_SwapPos> {
    RECORD_FROM(DynamicProps_SwapPos, DynamicPropsBase)
    FIELD(std::string, id);
    FIELD(std::string, tguid);  // uid of the group to trade places with
};

struct DynamicProps_Transformer : DynamicPropsOf<DynamicProps_Transformer> {
    RECORD_FROM(DynamicProps_Transformer, DynamicPropsBase)
    FIELD(std::string, id);    // when the level is normal
    FIELD(std::string, tid);   // easy
    FIELD(std::string, ftid);  // hard
};

// --- What a level file holds for each placeholder ---------------------------------------------------

struct DynamicItemData {
    RECORD(DynamicItemData)
    virtual ~DynamicItemData() = default;
    FIELD(std::string, uid);
    FIELD_AS(std::string, transformDataJson, "tf");

    static std::shared_ptr<DynamicItemData> Create(DynamicObjectType kind);  // null for None
    ItemTransformData ToItemTransformData(DynamicLevelType type = DynamicLevelType::Normal) const;
    virtual std::string ToJsonCustom() const = 0;

protected:
    virtual const std::string& ItemId(DynamicLevelType type) const = 0;
};

template <class Self>
struct DynamicItemOf : DynamicItemData {
    std::string ToJsonCustom() const override { return Json::Write(AsSelf()); }

protected:
    const std::string& ItemId(DynamicLevelType) const override { return AsSelf().id; }

private:
    const Self& AsSelf() const { return static_cast<const Self&>(*this); }
};

struct DynamicItemData_WillShow : DynamicItemOf<DynamicItemData_WillShow> {
    RECORD_FROM(DynamicItemData_WillShow, DynamicItemData)
    FIELD(std::string, id);
};

struct DynamicItemData_WillHide : DynamicItemOf<DynamicItemData_WillHide> {
    RECORD_FROM(DynamicItemData_WillHide, DynamicItemData)
    FIELD(std::string, id);
};

struct DynamicItemData_SwapPos : DynamicItemOf<DynamicItemData_SwapPos> {
    RECORD_FROM(DynamicItemData_SwapPos, DynamicItemData)
    FIELD(std::string, id);
    FIELD_AS(std::string, targetUid, "tuid");
};

struct DynamicItemData_Transformer : DynamicItemOf<DynamicItemData_Transformer> {
    RECORD_FROM(DynamicItemData_Transformer, DynamicItemData)
    FIELD(std::string, id);
    FIELD_AS(std::string, targetId, "tuid");
    FIELD_AS(std::string, fakeTargetId, "ftuid");

protected:
    const std::string& ItemId(DynamicLevelType type) const override {
        return type == DynamicLevelType::Hard ? fakeTargetId : type == DynamicLevelType::Easy ? targetId : id;
    }
};

// Turns the records of a level into ordinary items, or drops them: `dynamicItems` into `items`.
using PlacedItems = Dict<std::vector<std::vector<std::string>>>;
void ResolveDynamicItems(const Dict<std::vector<std::string>>& dynamicItems, DynamicLevelType type,
                         PlacedItems& items);

}  // namespace talmo
