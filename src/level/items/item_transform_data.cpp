/*
 * Keeps an item's place in two forms, the JSON text that is stored and three vectors used for
 * reckoning. The getters parse the text on first use and InitProps fills the vectors, with parsed_
 * telling whether that has happened. Changes are made to the vectors, and
 * RefreshTransformDataJsonByCache carries them back into the text.
 */
#include "level/items/item_transform_data.h"

#include "data/ids/data_service.h"
#include "engine/core/game_object.h"
#include "foundation/codec/json_float_list_parser.h"
#include "foundation/common/core_extensions.h"
#include "foundation/common/math_utils.h"

namespace talmo {

// The values are already known, so parsed_ starts true; otherwise the first getter would parse the
// empty text and overwrite them. The text stays empty until it is refreshed.
ItemTransformData::ItemTransformData(std::string id, Vec3 position, Vec3 rotationEuler, Vec3 scale)
    : id(std::move(id)),
      position_(CoreExtensions::RoundFloat(position, 3)),
      rotationEuler_(CoreExtensions::RoundFloat(rotationEuler, 3)),
      scale_(CoreExtensions::RoundFloat(scale, 3)),
      parsed_(true) {}

// Going through the text gives the vectors the same rounded values that are stored.
ItemTransformData::ItemTransformData(std::string id, std::string uid, const GameObject& placed)
    : ItemTransformData(std::move(id), std::move(uid), GetTransformDataJson(placed)) {}

ItemTransformData::ItemTransformData(std::string id, std::string uid, std::string json)
    : id(std::move(id)), transformDataJson(std::move(json)), uid(std::move(uid)) {
    InitProps();
}

void ItemTransformData::InitProps() const {
    // Set before parsing, so text without any lists is logged once and not again by every getter.
    parsed_ = true;
    auto lists = JsonFloatListParserOptimized::Parse(transformDataJson);
    if (lists.empty()) {
        Log::Error("Cannot get props from json: " + transformDataJson);
        position_ = rotationEuler_ = Vec3(0);
        scale_ = Vec3(1);
        return;
    }
    Vec3* parts[] = {&position_, &rotationEuler_, &scale_};
    // A part without exactly three numbers keeps its earlier value, and parts after the third are
    // ignored. [[1,2,3],[0,90]] sets the position alone and logs a count of 2.
    for (std::size_t i = 0; i < std::min<std::size_t>(lists.size(), 3); ++i)
        if (lists[i].size() == 3) *parts[i] = {lists[i][0], lists[i][1], lists[i][2]};
    if (lists.size() < 3) Log::Error("Transform Props: " + std::to_string(lists.size()));
}

Vec3 ItemTransformData::GetPos() const {
    if (!parsed_) InitProps();
    return position_;
}
Vec3 ItemTransformData::GetRotationEuler() const {
    if (!parsed_) InitProps();
    return rotationEuler_;
}
Vec3 ItemTransformData::GetScale() const {
    if (!parsed_) InitProps();
    return scale_;
}

void ItemTransformData::RefreshTransformDataJsonByCache() {
    transformDataJson = Write(GetPos(), GetRotationEuler(), GetScale());
}

void ItemTransformData::TranslatePositionData(Vec3 offset) {
    // GetPos parses first if needed; otherwise the refresh would read the old text and lose the
    // shift. The vector keeps digits that the text rounds away.
    position_ = GetPos() + offset;
    RefreshTransformDataJsonByCache();
}

bool ItemTransformData::IsInRangeXZ(Vec3 min, Vec3 max) const {
    // The bounds are inclusive and the height is ignored.
    Vec3 p = GetPos();
    return min.x <= p.x && p.x <= max.x && min.z <= p.z && p.z <= max.z;
}

bool ItemTransformData::IsDynamicItem() const { return DataService::IsSpecialFood(id); }

float ItemTransformData::GetTheMaxDiff(const ItemTransformData& other, bool includePos, bool includeRot,
                                       bool includeScale) const {
    // A move of 0.1 counts as 0.01, while a turn of 36 degrees counts as 0.1.
    auto squaredDistance = [](Vec3 a, Vec3 b) { return glm::dot(a - b, a - b); };
    float pos = includePos ? squaredDistance(GetPos(), other.GetPos()) : 0;
    float rot = includeRot ? TheDiffAngles(GetRotationEuler(), other.GetRotationEuler()) / 360 : 0;
    float scale = includeScale ? squaredDistance(GetScale(), other.GetScale()) : 0;
    return std::max({pos, rot, scale});
}

bool ItemTransformData::IsEqual(const ItemTransformData& other, bool includePos, bool includeRot, bool includeScale,
                                float tolerance) const {
    // The comparison is strict, so with a tolerance of 0 nothing is equal, not even an item to
    // itself.
    return id == other.id && GetTheMaxDiff(other, includePos, includeRot, includeScale) < tolerance;
}

std::string ItemTransformData::ToString() const { return Json::Write(*this); }

float ItemTransformData::RoundFloat(float value, int precision) {
    float scale = std::pow(10.0f, float(std::max(precision, 0)));
    // At precision 3, 0.0625 becomes 62.5, then 62, and ends as 0.062. A negative precision counts
    // as 0.
    return std::nearbyint(value * scale) / scale;
}

std::string ItemTransformData::GetTransformDataJson(const GameObject& placed) {
    return Write(placed.Position(), MathUtils::NormalizeEuler(placed.Euler()), placed.LocalScale());
}

std::string ItemTransformData::Write(Vec3 position, Vec3 rotationEuler, Vec3 scale) {
    std::vector<std::vector<float>> lists;
    // InitProps reads the parts back by index, so this order must not change.
    for (Vec3 part : {position, rotationEuler, scale})
        lists.push_back({RoundFloat(part.x, 3), RoundFloat(part.y, 3), RoundFloat(part.z, 3)});
    return Json::Write(lists);
}

float ItemTransformData::TheDiffAngles(Vec3 eulerA, Vec3 eulerB) {
    // A quaternion and its negative are the same rotation, hence the abs; the cap at 1 keeps acos
    // from returning NaN after a rounding error. Turns below about 0.16 degrees count as 0.
    float d = std::min(std::abs(glm::dot(EulerToQuat(eulerA), EulerToQuat(eulerB))), 1.0f);
    return d > 0.999999f ? 0 : glm::degrees(2 * std::acos(d));
}

}  // namespace talmo
