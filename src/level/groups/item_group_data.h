#pragma once
// Item groups at work: each is one stroke of the level editor's brush, items of one kind laid out in a shape.
// The editor changes them and the board expands them; item_group_data_norm.h has the form that files hold.
#include <memory>
#include <string>
#include <vector>

#include "engine/core/type.h"

namespace talmo {

class ItemTransformData;
struct DynamicPropsBase;
struct ItemGroupDataNorm;

ENUM(BrushType, Mono = 0, Rect = 2, Circle = 4, RectPyramid = 8, CirclePyramid = 16, Polygon = 32, Shape = 0x8000,
     ShapeV2 = 0x10000)

// What circles and polygons have in common in both forms: a run of places may stay empty.
template <class Form>
struct RingMembers : Form {
    RECORD_FROM(RingMembers, Form)
    FIELD_AS(bool, centripetal, "c") = false;  // each item is turned by its angle on the ring
    FIELD_AS(int, hideStart, "hds") = 0;
    FIELD_AS(int, hideAmount, "hda") = 0;
    FIELD_AS(int, hideReverse, "hcr") = 0;
};

template <class Form>
struct CircleMembers : RingMembers<Form> {
    RECORD_FROM(CircleMembers, RingMembers<Form>)
    FIELD_AS(float, radius, "ra") = Form::kDefaultRadius;
    FIELD_AS(int, amount, "a") = 12;
    FIELD_AS(bool, fill, "f") = false;  // kept and compared, of no effect on the layout
};

template <class Form>
struct PolygonMembers : RingMembers<Form> {
    RECORD_FROM(PolygonMembers, RingMembers<Form>)
    FIELD_AS(float, space, "sp") = 1;
    FIELD_AS(int, vertices, "v") = 12;
    FIELD_AS(int, amountPerEdge, "ape") = 2;  // with both corners
};

template <class Form>
struct CirclePyramidMembers : Form {
    RECORD_FROM(CirclePyramidMembers, Form)
    FIELD_AS(float, radius, "ra") = Form::kDefaultRadius;
    FIELD_AS(int, amount, "a") = 12;  // on the bottom ring
    FIELD_AS(bool, fill, "f") = false;
    FIELD_AS(bool, centripetal, "c") = false;
    FIELD_AS(int, layers, "l") = 2;
    FIELD_AS(float, height, "h") = 1;       // of the top layer above the bottom one
    FIELD_AS(float, angleOffset, "ao") = 0;  // extra turn of a ring, by its layer's factor
};

struct ItemGroupDataBase {
    RECORD(ItemGroupDataBase)
    static constexpr float kDefaultRadius = 1;

    ItemGroupDataBase();
    virtual ~ItemGroupDataBase() = default;

    std::string uid;
    std::string id;  // of the items
    BrushType brushType = BrushType::Mono;
    Vec3 positionCenter{0};
    Vec3 rotationEuler{0};
    Vec3 scale{1};
    float yParentRotationEuler = 0;  // turns the whole layout
    std::string dynamicPropsJson;

    // Null, with an error line, for what is no brush.
    static std::shared_ptr<ItemGroupDataBase> CreateByBrushType(BrushType type, const std::string& itemId);

    const std::string& Uid();  // made when missing
    const std::shared_ptr<DynamicPropsBase>& DynamicProps() const { return dynamicProps_; }
    void SetDynamicProps(std::shared_ptr<DynamicPropsBase> props);

    void Round();
    ItemTransformData ToTransformData() const;
    virtual std::shared_ptr<ItemGroupDataNorm> Normalize() const;  // the saved form
    virtual std::shared_ptr<ItemGroupDataBase> Clone() const;      // with a uid of its own

    // The layout. Items have the group's own rotation and scale, unless the kind says otherwise.
    virtual std::vector<Vec3> GetFinalPosition(int itemsAmount);
    virtual Vec3 GetDefaultLocalPosition(int itemIndex);  // from the centre, before any turn
    virtual Vec3 GetFinalEulerAngle(int itemIndex) const { return GetEulerAngle(itemIndex); }
    virtual Vec3 GetEulerAngle(int index) const;
    virtual Vec3 GetScale(int index) const;

protected:
    Vec3 TurnedAround(Vec3 local) const;  // by yParentRotationEuler

private:
    std::shared_ptr<DynamicPropsBase> dynamicProps_;
};

struct ItemGroupDataMono : ItemGroupDataBase {
    std::shared_ptr<ItemGroupDataNorm> Normalize() const override;
    std::shared_ptr<ItemGroupDataBase> Clone() const override;
};

struct ItemGroupDataRect : ItemGroupDataBase {
    Vec2 size{2, 2};  // columns along x, rows along z
    Vec2 space{1, 1};
    bool fill = false;  // else only the border

    std::shared_ptr<ItemGroupDataNorm> Normalize() const override;
    std::shared_ptr<ItemGroupDataBase> Clone() const override;
    Vec3 GetDefaultLocalPosition(int itemIndex) override;
};

struct ItemGroupDataRectPyramid : ItemGroupDataRect {
    int layers = 2;
    float height = 1;  // of the top layer above the bottom one

    std::shared_ptr<ItemGroupDataNorm> Normalize() const override;
    std::shared_ptr<ItemGroupDataBase> Clone() const override;
    std::vector<Vec3> GetFinalPosition(int itemsAmount) override;
    Vec3 GetDefaultLocalPosition(int) override { return Vec3(0); }
    Vec3 GetDefaultLocalPosition(int indexOnLayer, float factor);
};

struct ItemGroupDataCircle : CircleMembers<ItemGroupDataBase> {
    std::shared_ptr<ItemGroupDataNorm> Normalize() const override;
    std::shared_ptr<ItemGroupDataBase> Clone() const override;
    Vec3 GetDefaultLocalPosition(int itemIndex) override;
    Vec3 GetFinalEulerAngle(int itemIndex) const override;
    Vec3 GetEulerAngle(int place) const override;
};

struct ItemGroupDataPolygon : PolygonMembers<ItemGroupDataBase> {
    int GetFullAmount() const;  // places before hiding
    std::shared_ptr<ItemGroupDataNorm> Normalize() const override;
    std::shared_ptr<ItemGroupDataBase> Clone() const override;
    Vec3 GetDefaultLocalPosition(int itemIndex) override;
    Vec3 GetFinalEulerAngle(int itemIndex) const override;
    Vec3 GetEulerAngle(int place) const override;
};

struct ItemGroupDataCirclePyramid : CirclePyramidMembers<ItemGroupDataBase> {
    std::shared_ptr<ItemGroupDataNorm> Normalize() const override;
    std::shared_ptr<ItemGroupDataBase> Clone() const override;
    std::vector<Vec3> GetFinalPosition(int itemsAmount) override;
    Vec3 GetDefaultLocalPosition(int) override { return Vec3(0); }
    Vec3 GetDefaultLocalPosition(int indexOnLayer, int layerAmount, double factor) const;
    Vec3 GetEulerAngle(int itemIndex) const override;
};

// A free shape of the editor: no items of its own.
struct ItemGroupDataShape : ItemGroupDataBase {
    std::shared_ptr<ItemGroupDataNorm> Normalize() const override;
    std::shared_ptr<ItemGroupDataBase> Clone() const override;
};

// A group made of groups.
struct ItemGroupDataShapeV2 : ItemGroupDataBase {
    std::vector<std::shared_ptr<ItemGroupDataBase>> groupDataList;

    std::shared_ptr<ItemGroupDataNorm> Normalize() const override;
    std::shared_ptr<ItemGroupDataBase> Clone() const override;
};

}  // namespace talmo
