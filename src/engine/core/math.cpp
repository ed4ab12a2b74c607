#include "engine/core/math.h"

#include <glm/gtc/quaternion.hpp>

namespace talmo {

Quat EulerToQuat(Vec3 degrees) {
    Vec3 half = glm::radians(degrees) * 0.5f;
    Quat x(std::cos(half.x), std::sin(half.x), 0, 0);
    Quat y(std::cos(half.y), 0, std::sin(half.y), 0);
    Quat z(std::cos(half.z), 0, 0, std::sin(half.z));
    return y * x * z;
}

Vec3 QuatToEuler(Quat q) {
    // The rotation is Ry * Rx * Rz, so its matrix gives x from row 2, column 3.
    glm::mat3 m = glm::mat3_cast(glm::normalize(q));
    float sinX = -m[2][1];
    Vec3 radians;
    if (std::abs(sinX) < 0.99999f) {
        radians = {std::asin(sinX), std::atan2(m[2][0], m[2][2]), std::atan2(m[0][1], m[1][1])};
    } else {
        // Looking straight up or down, y and z turn about the same axis: give it all to y.
        radians = {std::copysign(glm::half_pi<float>(), sinX), std::atan2(-m[0][2], m[0][0]), 0};
    }
    Vec3 degrees = glm::degrees(radians);
    for (int i = 0; i < 3; ++i) {
        if (degrees[i] < 0) degrees[i] += 360;
        if (degrees[i] < 1e-5f || degrees[i] >= 360) degrees[i] = 0;  // a whole turn, but for rounding
    }
    return degrees;
}

}  // namespace talmo
