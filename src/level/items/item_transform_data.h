#pragma once
// One placed board item: which, and where. Level files hold the place as text, [[x,y,z],[x,y,z],[x,y,z]]:
// position, rotation in Euler degrees, scale.
#include <string>
#include <vector>

#include "engine/core/type.h"

namespace talmo {

class GameObject;

class ItemTransformData {
    RECORD(ItemTransformData)
    FIELD(std::string, id);
    FIELD_AS(std::string, transformDataJson, "tf");
    FIELD(std::string, uid);

    ItemTransformData() = default;
    ItemTransformData(std::string id, Vec3 position, Vec3 rotationEuler, Vec3 scale);  // rounded to 3 decimals
    ItemTransformData(std::string id, std::string uid, const GameObject& placed);
    ItemTransformData(std::string id, std::string uid, std::string transformDataJson);  // throws FormatError

    Vec3 GetPos() const;
    Vec3 GetRotationEuler() const;
    Vec3 GetScale() const;

    void InitProps() const;
    void RefreshTransformDataJsonByCache();
    void TranslatePositionData(Vec3 offset);
    void Shift(Vec3 offset) { position_ = GetPos() + offset; }  // the text stays as it is

    bool IsInRangeXZ(Vec3 min, Vec3 max) const;
    bool IsDynamicItem() const;
    std::vector<std::string> ToListStringData() const { return {transformDataJson, uid}; }

    // The largest of the chosen differences: squared distances, and the angle as a share of a full turn.
    float GetTheMaxDiff(const ItemTransformData& other, bool includePos, bool includeRot, bool includeScale) const;
    bool IsEqual(const ItemTransformData& other, bool includePos, bool includeRot, bool includeScale,
                 float tolerance) const;
    std::string ToString() const;

    static float RoundFloat(float value, int precision);  // ties to the even digit
    static std::string GetTransformDataJson(const GameObject& placed);
    static float TheDiffAngles(Vec3 eulerA, Vec3 eulerB);  // degrees

private:
    static std::string Write(Vec3 position, Vec3 rotationEuler, Vec3 scale);

    mutable Vec3 position_{0}, rotationEuler_{0}, scale_{0};
    mutable bool parsed_ = false;
};

}  // namespace talmo
