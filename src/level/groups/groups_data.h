#pragma once
// All item groups of a level, one list a shape. Groups are always taken in the order of these lists.
#include "level/groups/item_group_data_norm.h"

namespace talmo {

template <class Group>
using GroupList = std::vector<std::shared_ptr<Group>>;

struct GroupsDataNormBasic {
    RECORD(GroupsDataNormBasic)
    virtual ~GroupsDataNormBasic() = default;
    FIELD(GroupList<ItemGroupDataMonoNorm>, mono);
    FIELD(GroupList<ItemGroupDataRectNorm>, rect);
    FIELD(GroupList<ItemGroupDataCircleNorm>, circle);
    FIELD(GroupList<ItemGroupDataRectPyramidNorm>, rectPyramid);
    FIELD(GroupList<ItemGroupDataCirclePyramidNorm>, circlePyramid);
    FIELD(GroupList<ItemGroupDataPolygonNorm>, polygon);

    GroupList<ItemGroupDataBase> ToDataBaseList() const;
    virtual GroupList<ItemGroupDataNorm> ToDataNormList() const;
    void NormalizeItemIdByConfig();
    void NormalizeItemIdByConfigOnSave();
    virtual bool Add(const std::shared_ptr<ItemGroupDataNorm>& group);  // false when it fits nowhere or is there
    virtual bool Add(const GroupsDataNormBasic* other);
    virtual bool IsEqualAs(const GroupsDataNormBasic* other) const;
    float Match(const GroupsDataNormBasic* other) const;  // share of groups found in both; -1 when both are empty
    std::vector<ItemTransformData> GetItemTransformDataHasAlloc(int version = 1) const;
    void ClearUid();
    bool HasBomb() const;
    std::string FindDamage() const;  // what keeps the groups from being laid out; empty when nothing does
    static std::string FindCrowd(std::int64_t items);  // whether no level can hold so many
    std::vector<std::string> GetIdList() const;
    void Fallback(const Dict<std::string>& itemIdFallbackDic);
    void RoundFloat();
    void CopyGroups();  // from now on this set's groups are its own

protected:
    // Calls visit(list) for each of the six lists of a set, or visit(list, otherList) for those of two sets.
    template <class Visit, class... Sets>
    static void EachList(Visit visit, Sets&... sets) {
        visit(sets.mono...);
        visit(sets.rect...);
        visit(sets.circle...);
        visit(sets.rectPyramid...);
        visit(sets.circlePyramid...);
        visit(sets.polygon...);
    }
    GroupList<ItemGroupDataNorm> BasicGroups() const;
};

// The editor's groups: free shapes too.
struct GroupsDataNorm : GroupsDataNormBasic {
    RECORD_FROM(GroupsDataNorm, GroupsDataNormBasic)
    FIELD(GroupList<ItemGroupDataShapeNorm>, shape);

    GroupList<ItemGroupDataNorm> ToDataNormList() const override;
    bool Add(const std::shared_ptr<ItemGroupDataNorm>& group) override;
    bool Add(const GroupsDataNormBasic* other) override;
    bool IsEqualAs(const GroupsDataNormBasic* other) const override;
    GroupsDataNormBasic ConvertToVer1();  // for a level file; the groups are shared and change with it
    GroupsDataNorm Clone() const { return *this; }
};

struct ItemRequire {
    RECORD(ItemRequire)
    FIELD(std::string, id);
    FIELD(int, amount) = 0;
    ItemRequire() = default;
    ItemRequire(std::string id, int amount) : id(std::move(id)), amount(amount) {}
};

struct Editor_ItemRequire {
    RECORD(Editor_ItemRequire)
    FIELD(int, onMap) = 0;
    FIELD(ItemRequire, itemRequire);
    Editor_ItemRequire() = default;
    Editor_ItemRequire(int onMap, ItemRequire require) : onMap(onMap), itemRequire(std::move(require)) {}
};

}  // namespace talmo
