/*
 * Creates, copies and saves the working item groups and computes where their items stand and how
 * they are turned. A layout goes from item index to place or layer, then to a local position,
 * which is turned about the y axis by yParentRotationEuler and moved by positionCenter. Circles
 * and polygons first translate the item index into a visible place: their GetFinalEulerAngle takes
 * an item, their GetEulerAngle a place. Pyramids walk their layers from the bottom and take the
 * amounts from GroupDataService.
 */
#include "level/groups/item_group_data.h"

#include "engine/core/codec.h"
#include "engine/core/log.h"
#include "foundation/common/core_extensions.h"
#include "level/dynamic/dynamic_items.h"
#include "level/groups/group_conversion.h"
#include "level/groups/group_data_service.h"
#include "level/items/item_transform_data.h"

namespace talmo {

ItemGroupDataBase::ItemGroupDataBase() : uid(Codec::NewGuid()) {}

std::shared_ptr<ItemGroupDataBase> ItemGroupDataBase::CreateByBrushType(BrushType type, const std::string& itemId) {
    std::shared_ptr<ItemGroupDataBase> group;
    switch (type) {
        case BrushType::Mono: group = std::make_shared<ItemGroupDataMono>(); break;
        case BrushType::Rect: group = std::make_shared<ItemGroupDataRect>(); break;
        case BrushType::Circle: group = std::make_shared<ItemGroupDataCircle>(); break;
        case BrushType::RectPyramid: group = std::make_shared<ItemGroupDataRectPyramid>(); break;
        case BrushType::CirclePyramid: group = std::make_shared<ItemGroupDataCirclePyramid>(); break;
        case BrushType::Polygon: group = std::make_shared<ItemGroupDataPolygon>(); break;
        case BrushType::Shape: group = std::make_shared<ItemGroupDataShape>(); break;
        case BrushType::ShapeV2: group = std::make_shared<ItemGroupDataShapeV2>(); break;
    }
    if (!group) {
        Log::Error("Cannot create instance by type " + std::to_string(int(type)));
        return nullptr;
    }
    group->id = itemId;
    group->brushType = type;
    return group;
}

const std::string& ItemGroupDataBase::Uid() {
    // A uid emptied by ClearUid comes back empty from ToWorking and is replaced here, on first
    // use.
    if (uid.empty()) uid = Codec::NewGuid();
    return uid;
}

void ItemGroupDataBase::SetDynamicProps(std::shared_ptr<DynamicPropsBase> props) {
    // The JSON has to be written before the move empties props. Null props leave the old JSON in
    // place.
    if (props) dynamicPropsJson = props->ToJson();
    dynamicProps_ = std::move(props);
}

void ItemGroupDataBase::Round() {
    positionCenter = CoreExtensions::RoundFloat(positionCenter, 3);
    rotationEuler = CoreExtensions::RoundFloat(rotationEuler, 3);
    scale = CoreExtensions::RoundFloat(scale, 3);
    yParentRotationEuler = CoreExtensions::Round(yParentRotationEuler, 3);
}

ItemTransformData ItemGroupDataBase::ToTransformData() const { return {id, positionCenter, rotationEuler, scale}; }

// --- Copies and the saved form --------------------------------------------------------------------

namespace {

template <class Group>
std::shared_ptr<Group> CopyWithOwnUid(const Group& group) {
    auto copy = std::make_shared<Group>(group);
    copy->uid = Codec::NewGuid();
    // SetDynamicProps keeps the JSON when the props are null, so the copied text has to go first.
    copy->dynamicPropsJson.clear();
    copy->SetDynamicProps(group.DynamicProps());
    return copy;
}

}  // namespace

// ToSaved and CopyWithOwnUid need the concrete type, so each kind defines the pair for itself; one
// that inherited the base's versions would lose its own members.
#define TALMO_GROUP_KIND(Class)                                                                        \
    std::shared_ptr<ItemGroupDataNorm> Class::Normalize() const { return ToSaved<Class##Norm>(*this); } \
    std::shared_ptr<ItemGroupDataBase> Class::Clone() const { return CopyWithOwnUid(*this); }
TALMO_GROUP_KIND(ItemGroupDataMono)
TALMO_GROUP_KIND(ItemGroupDataRect)
TALMO_GROUP_KIND(ItemGroupDataRectPyramid)
TALMO_GROUP_KIND(ItemGroupDataCircle)
TALMO_GROUP_KIND(ItemGroupDataPolygon)
TALMO_GROUP_KIND(ItemGroupDataCirclePyramid)
TALMO_GROUP_KIND(ItemGroupDataShape)
#undef TALMO_GROUP_KIND

std::shared_ptr<ItemGroupDataNorm> ItemGroupDataBase::Normalize() const { return ToSaved<ItemGroupDataNorm>(*this); }
std::shared_ptr<ItemGroupDataBase> ItemGroupDataBase::Clone() const { return CopyWithOwnUid(*this); }

std::shared_ptr<ItemGroupDataNorm> ItemGroupDataShapeV2::Normalize() const {
    auto saved = ToSaved<ItemGroupDataShapeV2Norm>(*this);
    // A nested group is saved through its own Normalize, which keeps its kind.
    for (const auto& group : groupDataList) saved->groupDataList.push_back(group->Normalize());
    return saved;
}

std::shared_ptr<ItemGroupDataBase> ItemGroupDataShapeV2::Clone() const {
    auto copy = CopyWithOwnUid(*this);
    // The copied list still points to the original's groups; without this step an edit inside the
    // copy would change both.
    for (auto& group : copy->groupDataList) group = group->Clone();
    return copy;
}

// --- Layout ---------------------------------------------------------------------------------------

namespace {

constexpr float kRadiansPerDegree = 0.017453292f, kQuarterTurn = 1.5707963f;

Vec3 OnRing(float radius, float radians, float height = 0) {
    return {radius * std::cos(radians), height, radius * std::sin(radians)};
}

// A centripetal item looks along its place on the ring.
Vec3 TurnedByPlace(Vec3 euler, bool centripetal, int place, int places) {
    // Place 2 of 8 takes 2 * 360 / 8 = 90 degrees off the y angle. Callers have to rule out zero
    // places before the division.
    if (centripetal) euler.y -= place * 360 / float(places);
    return euler;
}

// Writes the minimum back to the group's own space, so a layout method that calls it cannot be
// const.
void KeepApart(Vec2& space) { space = glm::max(space, Vec2(0.1f)); }

}  // namespace

Vec3 ItemGroupDataBase::GetDefaultLocalPosition(int) { return Vec3(0); }
Vec3 ItemGroupDataBase::GetEulerAngle(int) const { return rotationEuler; }
Vec3 ItemGroupDataBase::GetScale(int) const { return scale; }

Vec3 ItemGroupDataBase::TurnedAround(Vec3 local) const {
    return EulerToQuat({0, yParentRotationEuler, 0}) * local;
}

std::vector<Vec3> ItemGroupDataBase::GetFinalPosition(int itemsAmount) {
    std::vector<Vec3> positions;
    for (int i = 0; i < itemsAmount; ++i)
        positions.push_back(positionCenter + TurnedAround(GetDefaultLocalPosition(i)));
    return positions;
}

Vec3 ItemGroupDataRect::GetDefaultLocalPosition(int itemIndex) {
    KeepApart(space);
    int amount = GroupDataService::GetAmount_Rect(size.x, size.y, fill);
    // Also keeps GetCell from dividing by zero columns, since a rectangle without columns has
    // amount 0.
    if (itemIndex < 0 || itemIndex >= amount) return Vec3(0);
    int columns = GroupDataService::RoundToInt(size.x), rows = GroupDataService::RoundToInt(size.y);
    auto [column, row] = GroupDataService::GetCell(itemIndex, columns, rows, fill);
    // Subtracting half the span centres the grid: 5 columns at space 2 run from -4 to 4.
    return CoreExtensions::RoundFloat(
        {space.x * column - space.x * (columns - 1) / 2, 0, space.y * row - space.y * (rows - 1) / 2}, 3);
}

// The factor sets size and height: 1 lies at 0, while 0, which a single layer gets too, lies at
// full height. With size 5 by 5, space 1 and factor 0.5 a layer has 2 by 2 cells, at x -0.25 and
// 0.75 but at z -0.5 and 0.5.
Vec3 ItemGroupDataRectPyramid::GetDefaultLocalPosition(int indexOnLayer, float factor) {
    KeepApart(space);
    auto [columns, rows] = GroupDataService::RectPyramid_GetLayerSize(factor, size.x, size.y);
    auto [column, row] = GroupDataService::GetCell(indexOnLayer, columns, rows, fill);
    // Upper layers are centred along z only; saved levels rely on where that puts their items.
    return CoreExtensions::RoundFloat({space.x * column - space.x * factor * (columns - 1) / 2, (1 - factor) * height,
                                       space.y * row - space.y * (rows - 1) / 2}, 3);
}

// The layers decide how many positions there are, so the amount passed in is not read. Items come
// in the order that RectPyramid_GetItemInfo counts them.
std::vector<Vec3> ItemGroupDataRectPyramid::GetFinalPosition(int) {
    std::vector<Vec3> positions;
    for (int layer = 0; layer < layers; ++layer) {
        float factor = GroupDataService::RectPyramid_GetFactor(layer, layers);
        int amount = GroupDataService::GetAmount_RectPyramidByFactor(factor, size.x, size.y, fill);
        // The layout turns by twice the angle, which saved levels rely on too.
        for (int i = 0; i < amount; ++i)
            positions.push_back(positionCenter + TurnedAround(TurnedAround(GetDefaultLocalPosition(i, factor))));
    }
    return positions;
}

Vec3 ItemGroupDataCircle::GetDefaultLocalPosition(int itemIndex) {
    int place = Ring(amount, hideStart, hideAmount, hideReverse).PlaceOf(itemIndex);
    // The step comes from the full amount, so hidden places stay as gaps. With 8 places and 1 and
    // 2 hidden, item 1 stands at place 3, at 3 * 45 + 90 = 225 degrees. An amount of 0 yields
    // place -1 and does not reach the division.
    return place < 0 ? Vec3(0) : OnRing(radius, 360.0f / amount * place * kRadiansPerDegree + kQuarterTurn);
}
Vec3 ItemGroupDataCircle::GetFinalEulerAngle(int itemIndex) const {
    int place = Ring(amount, hideStart, hideAmount, hideReverse).PlaceOf(itemIndex);
    return place < 0 ? Vec3(0) : GetEulerAngle(place);
}
Vec3 ItemGroupDataCircle::GetEulerAngle(int place) const {
    return amount == 0 ? Vec3(0) : TurnedByPlace(rotationEuler, centripetal, place, amount);
}

int ItemGroupDataPolygon::GetFullAmount() const {
    return GroupDataService::GetFullAmount_Polygon(vertices, amountPerEdge);
}
Vec3 ItemGroupDataPolygon::GetDefaultLocalPosition(int itemIndex) {
    int place = Ring(GetFullAmount(), hideStart, hideAmount, hideReverse).PlaceOf(itemIndex);
    // Without the test for -1, Polygon_GetLocalPosition would log an error for an item past the
    // last.
    return place < 0 ? Vec3(0) : GroupDataService::Polygon_GetLocalPosition(place, vertices, amountPerEdge, space);
}
Vec3 ItemGroupDataPolygon::GetFinalEulerAngle(int itemIndex) const {
    int place = Ring(GetFullAmount(), hideStart, hideAmount, hideReverse).PlaceOf(itemIndex);
    return place < 0 ? Vec3(0) : GetEulerAngle(place);
}
Vec3 ItemGroupDataPolygon::GetEulerAngle(int place) const {
    int places = GetFullAmount();
    return places == 0 ? Vec3(0) : TurnedByPlace(rotationEuler, centripetal, place, places);
}

Vec3 ItemGroupDataCirclePyramid::GetDefaultLocalPosition(int indexOnLayer, int layerAmount, double factor) const {
    // angleOffset twists the bottom layer in full and fades to nothing at the top: 30 degrees
    // become 15 at factor 0.5. The same factor shrinks the ring, so radius 4 and height 6 give
    // radius 2 at height 3.
    double angle = 360.0f / layerAmount * indexOnLayer * 0.01745329 + 1.5707963 + angleOffset * 0.01745329 * factor;
    return CoreExtensions::RoundFloat(OnRing(float(radius * factor), float(angle), float((1 - factor) * height)), 3);
}

std::vector<Vec3> ItemGroupDataCirclePyramid::GetFinalPosition(int) {
    std::vector<Vec3> positions;
    // The whole pyramid leans with rotationEuler, unlike the rectangle pyramid, whose positions
    // ignore it. The tilt is applied after the turn about y; swapping the two would move the
    // items.
    Quat tilt = EulerToQuat(rotationEuler);
    for (int layer = 0; layer < layers; ++layer) {
        double factor = GroupDataService::CirclePyramid_GetFactor(layer, layers);
        int onLayer = GroupDataService::GetAmountOnLayer_CirclePyramid(factor, amount);
        for (int i = 0; i < onLayer; ++i)
            positions.push_back(positionCenter + tilt * TurnedAround(GetDefaultLocalPosition(i, onLayer, factor)));
    }
    return positions;
}

Vec3 ItemGroupDataCirclePyramid::GetEulerAngle(int itemIndex) const {
    LayerPlace<double> place = GroupDataService::CirclePyramid_GetItemInfo(itemIndex, layers, amount);
    // layerAmount is that of the item's own layer, so each ring shares out a full turn among its
    // items. Past the last item the default index 0 leaves rotationEuler as it is.
    return TurnedByPlace(rotationEuler, centripetal, place.indexOnLayer, place.layerAmount);
}

}  // namespace talmo
