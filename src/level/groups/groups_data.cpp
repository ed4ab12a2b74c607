/*
 * Keeps the item groups of a level in typed lists of shared pointers and converts, compares,
 * merges and checks them. EachList serves the work that needs a list's own type, while BasicGroups
 * flattens the six lists into pointers to the same groups, so a change made through it reaches the
 * set. ToDataNormList is virtual and adds the editor's shapes; methods built on BasicGroups leave
 * shapes out. Copying a set copies pointers only, until CopyGroups gives the six lists groups of
 * their own.
 */
#include "level/groups/groups_data.h"

#include "data/ids/data_service.h"
#include "engine/core/log.h"
#include "level/groups/group_data_service.h"
#include "level/items/item_transform_data.h"

namespace talmo {
namespace {

template <class Group>
bool AddToList(GroupList<Group>& list, const std::shared_ptr<ItemGroupDataNorm>& group) {
    auto fitting = std::dynamic_pointer_cast<Group>(group);
    // The cast fails for null and for another kind. Duplicates are found by pointer, so an equal
    // but separate group is still added.
    if (!fitting || std::find(list.begin(), list.end(), fitting) != list.end()) return false;
    list.push_back(fitting);
    return true;
}

template <class Group>
bool AreEqual(const GroupList<Group>& a, const GroupList<Group>& b) {
    return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                      [](const auto& x, const auto& y) { return x->IsEqualAs(*y); });
}

}  // namespace

GroupList<ItemGroupDataNorm> GroupsDataNormBasic::BasicGroups() const {
    GroupList<ItemGroupDataNorm> all;
    EachList([&](const auto& list) { all.insert(all.end(), list.begin(), list.end()); }, *this);
    return all;
}

GroupList<ItemGroupDataNorm> GroupsDataNormBasic::ToDataNormList() const { return BasicGroups(); }

GroupList<ItemGroupDataBase> GroupsDataNormBasic::ToDataBaseList() const {
    GroupList<ItemGroupDataBase> all;
    for (const auto& group : ToDataNormList()) all.push_back(group->Convert());
    return all;
}

void GroupsDataNormBasic::NormalizeItemIdByConfig() {
    for (const auto& group : BasicGroups()) group->NormalizeItemIdByConfig();
}
void GroupsDataNormBasic::NormalizeItemIdByConfigOnSave() {
    for (const auto& group : BasicGroups()) group->NormalizeItemIdByConfigOnSave();
}
void GroupsDataNormBasic::ClearUid() {
    for (const auto& group : BasicGroups()) group->uid.clear();
}
void GroupsDataNormBasic::RoundFloat() {
    for (const auto& group : BasicGroups()) group->RoundFloat(3);
}

bool GroupsDataNormBasic::Add(const std::shared_ptr<ItemGroupDataNorm>& group) {
    bool added = false;
    EachList([&](auto& list) { added = added || AddToList(list, group); }, *this);
    return added;
}

bool GroupsDataNormBasic::Add(const GroupsDataNormBasic* other) {
    if (!other) return false;
    // The groups are shared with the other set, and there is no duplicate check as in the single
    // Add.
    EachList([](auto& list, const auto& more) { list.insert(list.end(), more.begin(), more.end()); }, *this, *other);
    return true;
}

bool GroupsDataNormBasic::IsEqualAs(const GroupsDataNormBasic* other) const {
    bool equal = other != nullptr;
    if (equal) EachList([&](const auto& a, const auto& b) { equal = equal && AreEqual(a, b); }, *this, *other);
    return equal;
}

float GroupsDataNormBasic::Match(const GroupsDataNormBasic* other) const {
    if (!other) return 0;
    std::size_t sum = 0, matched = 0;
    EachList(
        [&](const auto& list, const auto& others) {
            sum += list.size() + others.size();
            for (const auto& group : list)
                matched += std::any_of(others.begin(), others.end(), [&](const auto& o) { return group->IsEqualAs(*o); });
        },
        *this, *other);
    // The matches are doubled because the sum counts both sides: 3 groups here, 5 there and 2
    // matches give 4 / 8 = 0.5.
    return sum == 0 ? -1 : float(matched * 2) / float(sum);
}

std::vector<ItemTransformData> GroupsDataNormBasic::GetItemTransformDataHasAlloc(int) const {
    std::vector<ItemTransformData> items;
    for (const auto& group : BasicGroups())
        for (ItemTransformData& item : group->GetItemTransformDataList()) items.push_back(std::move(item));
    return items;
}

bool GroupsDataNormBasic::HasBomb() const {
    auto groups = BasicGroups();
    return std::any_of(groups.begin(), groups.end(),
                       [](const auto& group) { return DataService::GetPrefix(group->id) == DataService::PrefixBomb; });
}

std::string GroupsDataNormBasic::FindDamage() const {
    // Runs first and over shapes too, because the loop after it dereferences the groups and asks
    // for their amounts.
    for (const auto& group : ToDataNormList())
        if (std::string damage = group ? group->FindDamage() : "an item group is missing"; !damage.empty()) return damage;
    std::int64_t items = 0;
    for (const auto& group : BasicGroups()) {
        const int amount = group->GetAmount();
        // A negative amount would lower the running total and could hide a crowd.
        if (amount < 0) return "the group of " + group->id + " has no sound size";
        // Checked after each group, so counting stops as soon as the limit is passed: 19,990 and
        // 20 more give 20,010.
        if (std::string crowd = FindCrowd(items += amount); !crowd.empty()) return crowd;
    }
    return "";
}

std::string GroupsDataNormBasic::FindCrowd(std::int64_t items) {
    constexpr int kMostItems = 20'000;  // far beyond any level; a damaged count must not eat the memory
    return items > kMostItems ? "it has more than " + std::to_string(kMostItems) + " items" : "";
}

// Lists an id once, in the order of first appearance.
std::vector<std::string> GroupsDataNormBasic::GetIdList() const {
    std::vector<std::string> ids;
    for (const auto& group : BasicGroups())
        if (std::find(ids.begin(), ids.end(), group->id) == ids.end()) ids.push_back(group->id);
    return ids;
}

void GroupsDataNormBasic::Fallback(const Dict<std::string>& itemIdFallbackDic) {
    // One lookup per group, not a chain: with A to B and B to C, a group of A ends as B.
    for (const auto& group : ToDataNormList())
        if (const std::string* id = itemIdFallbackDic.Find(group->id)) group->id = *id;
}

void GroupsDataNormBasic::CopyGroups() {
    EachList(
        []<class Group>(GroupList<Group>& list) {
            // The list knows its concrete type, so the copy keeps the members of that kind.
            for (auto& group : list) group = std::make_shared<Group>(*group);
        },
        *this);
}

// --- The editor's ---------------------------------------------------------------------------------

GroupList<ItemGroupDataNorm> GroupsDataNorm::ToDataNormList() const {
    auto all = BasicGroups();
    all.insert(all.end(), shape.begin(), shape.end());
    return all;
}

bool GroupsDataNorm::Add(const std::shared_ptr<ItemGroupDataNorm>& group) {
    // A group that is already in a list fails both tries as well, so it too is logged and answered
    // with false.
    if (GroupsDataNormBasic::Add(group) || AddToList(shape, group)) return true;
    Log::Error("Cannot handle " + (group ? group->GetType().name : "nothing") + "!");
    return false;
}

bool GroupsDataNorm::Add(const GroupsDataNormBasic* other) {
    GroupsDataNormBasic::Add(other);
    // A basic set, or null, yields null here and brings no shapes.
    if (auto* editors = dynamic_cast<const GroupsDataNorm*>(other))
        shape.insert(shape.end(), editors->shape.begin(), editors->shape.end());
    return true;
}

bool GroupsDataNorm::IsEqualAs(const GroupsDataNormBasic* other) const {
    auto* editors = dynamic_cast<const GroupsDataNorm*>(other);
    // A basic set is never equal to an editor's, even when there are no shapes.
    return editors && AreEqual(shape, editors->shape) && GroupsDataNormBasic::IsEqualAs(other);
}

GroupsDataNormBasic GroupsDataNorm::ConvertToVer1() {
    // Copying into the base type leaves the shapes behind. The steps below edit shared groups, so
    // a caller that needs its own unchanged has to call CopyGroups beforehand.
    GroupsDataNormBasic level = *this;
    level.ClearUid();
    level.RoundFloat();
    level.NormalizeItemIdByConfigOnSave();
    return level;
}

}  // namespace talmo
