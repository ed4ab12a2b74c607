/*
 * Turns a working item group into its saved form and back. Both directions build a new object, set
 * the common members by hand, let CopySharedFields carry over what the two types describe alike,
 * and call Adapt for members whose form differs. Kinds without an Adapt of their own fall to the
 * two empty overloads through conversion to their base. Dynamic props are read and written out as
 * JSON on the way to the saved form and set anew on the way back.
 */
#pragma once
// Between the two forms of an item group. Members that both forms describe under one name are copied; the
// others have an Adapt of their own.
#include "level/groups/item_group_data_norm.h"

namespace talmo {

void CopySharedFields(const Type& fromType, const void* from, const Type& toType, void* to);

inline void Adapt(const ItemGroupDataBase&, ItemGroupDataNorm&) {}
inline void Adapt(const ItemGroupDataNorm&, ItemGroupDataBase&) {}
void Adapt(const ItemGroupDataRect& from, RectMembersNorm& to);
void Adapt(const RectMembersNorm& from, ItemGroupDataRect& to);
void Adapt(const ItemGroupDataRectPyramid& from, ItemGroupDataRectPyramidNorm& to);
void Adapt(const ItemGroupDataRectPyramidNorm& from, ItemGroupDataRectPyramid& to);

template <class Saved, class Working>
std::shared_ptr<Saved> ToSaved(const Working& group) {
    auto numbers = [](Vec3 v) { return std::vector<float>{v.x, v.y, v.z}; };
    auto saved = std::make_shared<Saved>();
    saved->uid = group.uid;
    saved->brushType = group.brushType;
    saved->id = group.id;
    saved->positionCenter = numbers(group.positionCenter);
    saved->rotationEuler = numbers(group.rotationEuler);
    saved->scale = numbers(group.scale);
    saved->yParentRotationEuler = group.yParentRotationEuler;
    // A placeholder may have become ordinary food, or one of another kind.
    const auto props = DynamicPropsBase::Read(group.id, group.dynamicPropsJson);
    saved->dynamicPropsJson = props ? props->ToJson() : "";
    CopySharedFields(TypeOf<Working>(), &group, TypeOf<Saved>(), saved.get());
    // Runs after the shared copy, so what it writes wins over a value copied by name.
    Adapt(group, *saved);
    return saved;
}

template <class Working, class Saved>
std::shared_ptr<Working> ToWorking(const Saved& saved) {
    auto group = std::make_shared<Working>();
    group->uid = saved.uid;
    group->brushType = saved.brushType;
    group->id = saved.id;
    group->positionCenter = saved.GetPositionCenter();
    group->rotationEuler = saved.GetRotationEuler();
    // A saved scale with fewer than three numbers becomes 1 on each axis, so such a group keeps
    // its natural size.
    group->scale = saved.scale.size() < 3 ? Vec3(1) : saved.GetScale();
    group->yParentRotationEuler = saved.yParentRotationEuler;
    CopySharedFields(TypeOf<Saved>(), &saved, TypeOf<Working>(), group.get());
    Adapt(saved, *group);
    group->SetDynamicProps(saved.CastDynamicProps());
    return group;
}

}  // namespace talmo
