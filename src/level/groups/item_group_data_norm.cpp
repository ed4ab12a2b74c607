/*
 * Converts saved groups into working ones, judges whether a group can be laid out, and compares,
 * moves and counts groups. For a layout, Convert builds a working copy, GetAmount counts from the
 * saved numbers, and GetItemTransformDataList joins the two into placed items. List lengths are
 * not fixed by the types, so IsReadable or FindDamage belongs before anything that indexes into
 * them. CopySharedFields and HasSoundNumbers walk the reflected fields from the concrete class up
 * through its bases.
 */
#include "level/groups/item_group_data_norm.h"

#include "data/config/game_config_service.h"
#include "data/ids/data_service.h"
#include "engine/core/codec.h"
#include "foundation/common/core_extensions.h"
#include "level/dynamic/dynamic_items.h"
#include "level/groups/group_conversion.h"
#include "level/groups/group_data_service.h"
#include "level/items/item_transform_data.h"

namespace talmo {

// --- Conversion -----------------------------------------------------------------------------------

void CopySharedFields(const Type& fromType, const void* from, const Type& toType, void* to) {
    // Fields are matched by name through the source class and its bases. One without a twin of the
    // same type on the other side is skipped, so a value whose type differs between the forms
    // needs an Adapt.
    for (const Type* type = &fromType; type; type = type->base) {
        for (const Field& field : type->fields) {
            std::size_t fromOffset, toOffset;
            fromType.FindField(field.name, fromOffset);
            const Field* twin = toType.FindField(field.name, toOffset);
            if (twin && twin->type == field.type)
                field.type().copy(static_cast<char*>(to) + toOffset, static_cast<const char*>(from) + fromOffset);
        }
    }
}

// The working size is a pair of floats and the saved one a list of ints, so it is rounded here to
// whole columns and rows.
void Adapt(const ItemGroupDataRect& from, RectMembersNorm& to) {
    to.size = {GroupDataService::RoundToInt(from.size.x), GroupDataService::RoundToInt(from.size.y)};
    to.space = {from.space.x, from.space.y};
    to.fill = from.fill;
}
void Adapt(const RectMembersNorm& from, ItemGroupDataRect& to) {
    // GetSize stands in for the raw list because the numbers may sit in the scale. The space is
    // indexed directly and needs two entries, which RectMembersNorm::IsReadable asks for.
    to.size = from.GetSize();
    to.space = {from.space[0], from.space[1]};
    to.fill = from.fill;
}
void Adapt(const ItemGroupDataRectPyramid& from, ItemGroupDataRectPyramidNorm& to) {
    // The casts pick the rect overload; without them the call would match this very function and
    // recurse without end.
    Adapt(static_cast<const ItemGroupDataRect&>(from), static_cast<RectMembersNorm&>(to));
    to.layers = from.layers;
    to.height = from.height;
}
void Adapt(const ItemGroupDataRectPyramidNorm& from, ItemGroupDataRectPyramid& to) {
    Adapt(static_cast<const RectMembersNorm&>(from), static_cast<ItemGroupDataRect&>(to));
    to.layers = from.layers;
    to.height = from.height;
}

// The macro joins the names: ItemGroupDataCircle defines ItemGroupDataCircleNorm::Convert. Mono
// and ShapeV2 are written out below because they do more than call ToWorking.
#define TALMO_SAVED_KIND(Class) \
    std::shared_ptr<ItemGroupDataBase> Class##Norm::Convert() const { return ToWorking<Class>(*this); }
TALMO_SAVED_KIND(ItemGroupDataRect)
TALMO_SAVED_KIND(ItemGroupDataRectPyramid)
TALMO_SAVED_KIND(ItemGroupDataCircle)
TALMO_SAVED_KIND(ItemGroupDataPolygon)
TALMO_SAVED_KIND(ItemGroupDataCirclePyramid)
TALMO_SAVED_KIND(ItemGroupDataShape)
#undef TALMO_SAVED_KIND

std::shared_ptr<ItemGroupDataBase> ItemGroupDataNorm::Convert() const { return ToWorking<ItemGroupDataBase>(*this); }

std::shared_ptr<ItemGroupDataBase> ItemGroupDataMonoNorm::Convert() const {
    auto group = ToWorking<ItemGroupDataMono>(*this);
    // Only the working copy is rounded, 1.23456 to 1.235; the saved lists keep their digits.
    group->positionCenter = CoreExtensions::RoundFloat(group->positionCenter, 3);
    group->rotationEuler = CoreExtensions::RoundFloat(group->rotationEuler, 3);
    group->scale = CoreExtensions::RoundFloat(group->scale, 3);
    return group;
}

std::shared_ptr<ItemGroupDataBase> ItemGroupDataShapeV2Norm::Convert() const {
    auto group = ToWorking<ItemGroupDataShapeV2>(*this);
    // Convert is virtual, so each child becomes the working form of its own kind, in the same
    // order, and nested groups convert their children in turn.
    for (const auto& saved : groupDataList) group->groupDataList.push_back(saved->Convert());
    return group;
}

// --- All kinds ------------------------------------------------------------------------------------

bool ItemGroupDataNorm::IsReadable() const {
    return !id.empty() && positionCenter.size() >= 3 && rotationEuler.size() >= 3 && scale.size() >= 3;
}

std::string ItemGroupDataNorm::FindDamage() const {
    // IsReadable comes first to settle the list lengths before the position is judged. It is
    // virtual, so rects apply their own rule. Only the first problem found is reported.
    if (!IsReadable()) return "the group of " + id + " is incomplete or too wide";
    if (!GroupDataService::IsPlace(positionCenter)) return "the group of " + id + GroupDataService::kNoPlace;
    return HasSoundNumbers() ? "" : "the group of " + id + " has a number that is too large";
}

// Counting its items must not take for ever, and what is reckoned with its sizes must stay a number.
bool ItemGroupDataNorm::HasSoundNumbers() const {
    // Both bounds are inclusive and apply to either sign: 20,000 passes, -20,001 does not. The
    // float bound leaves room for products, as 1e15 squared is 1e30 and a float reaches about
    // 3.4e38.
    constexpr int kMost = 20'000;
    constexpr float kLargest = 1e15f;
    const auto isSound = [](auto number) {
        // Widening first keeps std::abs defined for the smallest int, whose positive twin does not
        // fit an int. In the float branch NaN and infinity fail the comparison and are refused.
        if constexpr (std::is_same_v<decltype(number), int>) return std::abs(std::int64_t(number)) <= kMost;
        else return std::abs(number) <= kLargest;
    };
    const auto holds = [&](const Field& field) {
        const auto* at = reinterpret_cast<const char*>(this) + field.offset;
        const auto is = [&]<class T>(T) {  // one such number, or a list of them
            // A field's type is known only at run time, so it is matched before its bytes are read
            // as a T or a list of T. Other types, such as strings, count as sound.
            if (&field.type() == &TypeOf<T>()) return isSound(*reinterpret_cast<const T*>(at));
            if (&field.type() != &TypeOf<std::vector<T>>()) return true;
            return std::ranges::all_of(*reinterpret_cast<const std::vector<T>*>(at), isSound);
        };
        return is(int()) && is(float());
    };
    for (const Type* type = &GetType(); type; type = type->base)
        if (!std::ranges::all_of(type->fields, holds)) return false;
    return true;
}

std::shared_ptr<DynamicPropsBase> ItemGroupDataNorm::CastDynamicProps() const {
    return DynamicPropsBase::Read(id, dynamicPropsJson);
}

void ItemGroupDataNorm::GenUid() {
    // An existing uid stays, so a second call does not change the group's identity.
    if (uid.empty()) uid = Codec::NewGuid();
}
void ItemGroupDataNorm::NormalizeIdVer1() { id = std::string(DataService::GetRawId(id)); }
void ItemGroupDataNorm::NormalizeItemIdByConfig() { id = GameConfigService::GetItemThemeAbReplace(id); }
void ItemGroupDataNorm::NormalizeItemIdByConfigOnSave() { id = DataService::NormalizeIdByConfigOnSaveData(id); }

namespace {

bool Near(const std::vector<float>& a, const std::vector<float>& b) {
    // With both ends given, lists of different length are unequal and neither is read past its
    // end.
    return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                      [](float x, float y) { return std::abs(x - y) <= 0.001f; });
}

}  // namespace

bool ItemGroupDataNorm::IsEqualAs(const ItemGroupDataNorm& other) const {
    // The uid is left out, so separate groups with the same content can be equal. Dynamic
    // properties are compared as text and angles as plain numbers, so 0 and 360 differ.
    return brushType == other.brushType && id == other.id && Near(positionCenter, other.positionCenter) &&
           Near(rotationEuler, other.rotationEuler) && Near(scale, other.scale) &&
           std::abs(yParentRotationEuler - other.yParentRotationEuler) < 0.001f &&
           dynamicPropsJson == other.dynamicPropsJson;
}

void ItemGroupDataNorm::TranslateOffset(Vec3 offset) {
    if (positionCenter.size() < 3) {
        Log::Error("positionCenter out of range! Cannot translate offset.");
        return;
    }
    for (int i = 0; i < 3; ++i) positionCenter[i] += offset[i];
}

void ItemGroupDataNorm::SetNewValue(Vec3 position, Vec3 rotation, Vec3 newScale) {
    // Overwrites existing entries, so all three lists must already hold three numbers, as their
    // defaults do.
    for (int i = 0; i < 3; ++i) {
        positionCenter[i] = position[i];
        rotationEuler[i] = rotation[i];
        scale[i] = newScale[i];
    }
}

void ItemGroupDataNorm::RoundFloat(int precision) {
    for (auto* numbers : {&positionCenter, &rotationEuler, &scale})
        for (float& number : *numbers) number = CoreExtensions::Round(number, precision);
}

std::vector<ItemTransformData> ItemGroupDataNorm::GetItemTransformDataList() const {
    // Places and turns come from the working copy, the count from the saved form. The positions
    // must number at least as many as the count, and index i has to mean the same item in every
    // call.
    auto group = Convert();
    int amount = GetAmount();
    std::vector<Vec3> positions = group->GetFinalPosition(amount);
    std::vector<ItemTransformData> items;
    items.reserve(amount);
    for (int i = 0; i < amount; ++i)
        items.emplace_back(id, positions[i], group->GetFinalEulerAngle(i), group->GetScale(i));
    return items;
}

// --- Single kinds ---------------------------------------------------------------------------------

ItemGroupDataMonoNorm::ItemGroupDataMonoNorm(const std::string& itemId, const std::string& transformDataJson) {
    GenUid();
    id = itemId;
    ItemTransformData item(itemId, "", transformDataJson);
    SetNewValue(item.GetPos(), item.GetRotationEuler(), item.GetScale());
}

Vec2 RectMembersNorm::GetSize() const {
    // With an empty size and a scale of {4, 3, 1}, the result is 4 columns and 3 rows.
    return size.size() >= 2 ? Vec2(size[0], size[1]) : Vec2(scale[0], scale[1]);
}
bool RectMembersNorm::IsReadable() const {
    constexpr float kWidest = 10'000;
    // The length tests must stay ahead of GetSize, which indexes into one of the two lists. The
    // width limit is tighter than HasSoundNumbers: a width of 12,000 would pass there but fails
    // here.
    return !id.empty() && positionCenter.size() >= 3 && rotationEuler.size() >= 3 && space.size() >= 2 &&
           (size.size() >= 2 || scale.size() >= 2) && std::abs(GetSize().x) <= kWidest &&
           std::abs(GetSize().y) <= kWidest;
}

bool ItemGroupDataRectNorm::IsEqualAs(const ItemGroupDataNorm& other) const {
    // A group of another class gives null and is unequal, even a rect pyramid, which does not
    // derive from this struct.
    auto* rect = dynamic_cast<const ItemGroupDataRectNorm*>(&other);
    return rect && ItemGroupDataNorm::IsEqualAs(other) && size == rect->size && Near(space, rect->space);
}
int ItemGroupDataRectNorm::GetAmount() const {
    return GroupDataService::GetAmount_Rect(GetSize().x, GetSize().y, fill);
}
int ItemGroupDataRectPyramidNorm::GetAmount() const {
    return GroupDataService::GetAmount_RectPyramid(layers, GetSize().x, GetSize().y, fill);
}

bool ItemGroupDataCircleNorm::IsEqualAs(const ItemGroupDataNorm& other) const {
    auto* circle = dynamic_cast<const ItemGroupDataCircleNorm*>(&other);
    // The radius is held to a millionth, closer than the thousandth used for places; counts and
    // flags must match exactly.
    return circle && ItemGroupDataNorm::IsEqualAs(other) && std::abs(radius - circle->radius) < 0.000001f &&
           std::tie(amount, fill, centripetal, hideStart, hideAmount, hideReverse) ==
               std::tie(circle->amount, circle->fill, circle->centripetal, circle->hideStart, circle->hideAmount,
                        circle->hideReverse);
}
int ItemGroupDataCircleNorm::GetAmount() const {
    return GroupDataService::GetAmount_Circle(amount, hideStart, hideAmount, hideReverse);
}

bool ItemGroupDataPolygonNorm::IsEqualAs(const ItemGroupDataNorm& other) const {
    auto* polygon = dynamic_cast<const ItemGroupDataPolygonNorm*>(&other);
    return polygon && ItemGroupDataNorm::IsEqualAs(other) && std::abs(space - polygon->space) < 0.000001f &&
           std::tie(vertices, amountPerEdge, centripetal, hideStart, hideAmount, hideReverse) ==
               std::tie(polygon->vertices, polygon->amountPerEdge, polygon->centripetal, polygon->hideStart,
                        polygon->hideAmount, polygon->hideReverse);
}
int ItemGroupDataPolygonNorm::GetAmount() const {
    return GroupDataService::GetAmount_Polygon(vertices, amountPerEdge, hideStart, hideAmount, hideReverse);
}

int ItemGroupDataCirclePyramidNorm::GetAmount() const {
    return GroupDataService::GetAmount_CirclePyramid(layers, amount);
}

int ItemGroupDataShapeNorm::GetAmount() const {
    // Logs on each call, and the 0 makes GetItemTransformDataList return an empty list.
    Log::Error("Shape luôn trả về GetAmount() là 0!");
    return 0;
}

int ItemGroupDataShapeV2Norm::GetAmount() const {
    int sum = 0;
    // Each child answers by its own kind, so two monos give 2; a null entry adds nothing.
    for (const auto& group : groupDataList)
        if (group) sum += group->GetAmount();
    return sum;
}

}  // namespace talmo
