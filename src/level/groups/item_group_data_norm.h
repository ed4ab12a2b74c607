/*
 * Declares the reflected fields of every saved kind, together with its conversion to the working
 * form and its item count. Groups are handled through the base, and the virtual GetType, supplied
 * by SavedGroup, lets reflection reach the fields of the concrete kind. Circles, polygons and
 * circle pyramids take their fields from templates shared with the working form, while rects
 * declare their own because the number types differ. Check a group with IsReadable or FindDamage
 * before asking for its layout.
 */
#pragma once
// Item groups as level files hold them.
#include "engine/core/json.h"
#include "level/groups/item_group_data.h"

namespace talmo {

struct ItemGroupDataNorm {
    RECORD(ItemGroupDataNorm)
    static constexpr float kDefaultRadius = 2;
    virtual ~ItemGroupDataNorm() = default;

    FIELD(std::string, uid);  // the group's identity in the editor; empty in level files
    FIELD_AS(BrushType, brushType, "b") = BrushType::Mono;
    FIELD(std::string, id);
    // A list can have any length, unlike the Vec3 of the working form, so code that indexes into
    // it depends on an earlier length check.
    FIELD_AS(std::vector<float>, positionCenter, "p") = {0, 0, 0};
    FIELD_AS(std::vector<float>, rotationEuler, "r") = {0, 0, 0};
    FIELD_AS(std::vector<float>, scale, "s") = {1, 1, 1};
    FIELD_AS(float, yParentRotationEuler, "pr") = 0;
    FIELD_AS(std::string, dynamicPropsJson, "dy");

    virtual std::shared_ptr<ItemGroupDataBase> Convert() const;  // the working form
    // HasSoundNumbers and ToJson start from this type; a kind that did not override it would be
    // treated as a plain base group, without its own fields.
    virtual const Type& GetType() const { return StaticType(); }
    // What a file must hold for the group to be laid out.
    virtual bool IsReadable() const;
    std::string FindDamage() const;  // why no level can hold it; empty when one can

    Vec3 GetPositionCenter() const { return ToVector(positionCenter); }
    Vec3 GetRotationEuler() const { return ToVector(rotationEuler); }
    Vec3 GetScale() const { return ToVector(scale); }
    std::shared_ptr<DynamicPropsBase> CastDynamicProps() const;

    void GenUid();
    void NormalizeIdVer1();
    virtual void NormalizeItemIdByConfig();
    virtual void NormalizeItemIdByConfigOnSave();
    virtual bool IsEqualAs(const ItemGroupDataNorm& other) const;
    virtual void TranslateOffset(Vec3 offset);
    virtual void SetNewValue(Vec3 position, Vec3 rotation, Vec3 newScale);
    void RoundFloat(int precision);
    std::string ToJson() const { return Json::WriteAs(GetType(), this, {}); }

    // A group of the plain base class has no items; each concrete kind overrides this.
    virtual int GetAmount() const { return 0; }
    virtual std::vector<ItemTransformData> GetItemTransformDataList() const;

    // The length is not checked here: the list must hold at least three numbers, and further ones
    // are ignored.
    static Vec3 ToVector(const std::vector<float>& numbers) { return {numbers[0], numbers[1], numbers[2]}; }

private:
    bool HasSoundNumbers() const;
};

// Knows its own class.
template <class Self, class Members = ItemGroupDataNorm>
struct SavedGroup : Members {
    // Self is the finished kind and Members the class that brings its fields. This layer adds no
    // fields, so the kinds name Members and not SavedGroup as their base in RECORD_FROM.
    const Type& GetType() const override { return TypeOf<Self>(); }
};

struct ItemGroupDataMonoNorm : SavedGroup<ItemGroupDataMonoNorm> {
    RECORD_FROM(ItemGroupDataMonoNorm, ItemGroupDataNorm)
    ItemGroupDataMonoNorm() = default;
    ItemGroupDataMonoNorm(const std::string& itemId, const std::string& transformDataJson);
    std::shared_ptr<ItemGroupDataBase> Convert() const override;
    int GetAmount() const override { return 1; }
};

// Common ground of rect and rect pyramid, not a kind of its own, so it does not go through
// SavedGroup. Adapt carries these fields to and from the working form.
struct RectMembersNorm : ItemGroupDataNorm {
    RECORD_FROM(RectMembersNorm, ItemGroupDataNorm)
    FIELD(std::vector<int>, size) = {2, 2};  // columns along x, rows along z
    FIELD_AS(std::vector<float>, space, "sp") = {1, 1};
    FIELD(bool, fill) = false;
    bool IsReadable() const override;
    Vec2 GetSize() const;  // old files put it into the scale
};

struct ItemGroupDataRectNorm : SavedGroup<ItemGroupDataRectNorm, RectMembersNorm> {
    RECORD_FROM(ItemGroupDataRectNorm, RectMembersNorm)
    std::shared_ptr<ItemGroupDataBase> Convert() const override;
    bool IsEqualAs(const ItemGroupDataNorm& other) const override;
    int GetAmount() const override;
};

struct ItemGroupDataRectPyramidNorm : SavedGroup<ItemGroupDataRectPyramidNorm, RectMembersNorm> {
    RECORD_FROM(ItemGroupDataRectPyramidNorm, RectMembersNorm)
    FIELD_AS(int, layers, "l") = 2;
    FIELD_AS(float, height, "h") = 1;
    std::shared_ptr<ItemGroupDataBase> Convert() const override;
    int GetAmount() const override;
};

// The shared template gives both forms the same field names and types, as CopySharedFields
// requires. Only the default radius differs: 2 here, 1 in the working form.
struct ItemGroupDataCircleNorm : SavedGroup<ItemGroupDataCircleNorm, CircleMembers<ItemGroupDataNorm>> {
    RECORD_FROM(ItemGroupDataCircleNorm, CircleMembers<ItemGroupDataNorm>)
    std::shared_ptr<ItemGroupDataBase> Convert() const override;
    bool IsEqualAs(const ItemGroupDataNorm& other) const override;
    int GetAmount() const override;
};

struct ItemGroupDataPolygonNorm : SavedGroup<ItemGroupDataPolygonNorm, PolygonMembers<ItemGroupDataNorm>> {
    RECORD_FROM(ItemGroupDataPolygonNorm, PolygonMembers<ItemGroupDataNorm>)
    std::shared_ptr<ItemGroupDataBase> Convert() const override;
    bool IsEqualAs(const ItemGroupDataNorm& other) const override;
    int GetAmount() const override;
};

// Built without RingMembers, so no places can be hidden and the count depends on layers and amount
// alone.
struct ItemGroupDataCirclePyramidNorm
    : SavedGroup<ItemGroupDataCirclePyramidNorm, CirclePyramidMembers<ItemGroupDataNorm>> {
    RECORD_FROM(ItemGroupDataCirclePyramidNorm, CirclePyramidMembers<ItemGroupDataNorm>)
    std::shared_ptr<ItemGroupDataBase> Convert() const override;
    int GetAmount() const override;
};

struct ItemGroupDataShapeNorm : SavedGroup<ItemGroupDataShapeNorm> {
    RECORD_FROM(ItemGroupDataShapeNorm, ItemGroupDataNorm)
    std::shared_ptr<ItemGroupDataBase> Convert() const override;
    // A shape has no items of its own, so there is no item id to replace.
    void NormalizeItemIdByConfig() override {}
    int GetAmount() const override;
};

struct ItemGroupDataShapeV2Norm : SavedGroup<ItemGroupDataShapeV2Norm> {
    RECORD_FROM(ItemGroupDataShapeV2Norm, ItemGroupDataNorm)
    std::vector<std::shared_ptr<ItemGroupDataNorm>> groupDataList;  // of any kind; no file holds them
    std::shared_ptr<ItemGroupDataBase> Convert() const override;
    void NormalizeItemIdByConfig() override {}
    int GetAmount() const override;
};

}  // namespace talmo
