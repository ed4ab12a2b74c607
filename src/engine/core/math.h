#pragma once
// The vocabulary of places and colours. World: x right, y up, z away from the player; degrees everywhere.
#include <glm/ext/quaternion_float.hpp>
#include <glm/glm.hpp>

namespace talmo {

using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Quat = glm::quat;
using Mat4 = glm::mat4;

struct Color {
    float r = 1, g = 1, b = 1, a = 1;
    bool operator==(const Color&) const = default;
    Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
};

struct RectArea {
    float x = 0, y = 0, width = 0, height = 0;
    bool operator==(const RectArea&) const = default;
    float Right() const { return x + width; }
    float Top() const { return y + height; }
    Vec2 Center() const { return {x + width / 2, y + height / 2}; }
    bool Contains(Vec2 p) const { return p.x >= x && p.x < Right() && p.y >= y && p.y < Top(); }
};

// Euler degrees turn about z first, then x, then y, and read back in [0, 360).
Quat EulerToQuat(Vec3 degrees);
Vec3 QuatToEuler(Quat rotation);

inline float Lerp(float a, float b, float t) { return a + (b - a) * t; }
inline float Clamp01(float t) { return t < 0 ? 0 : t > 1 ? 1 : t; }

}  // namespace talmo
