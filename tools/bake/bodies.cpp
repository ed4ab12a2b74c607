#include "bodies.h"

#include <algorithm>
#include <cmath>

namespace talmo {
namespace {

Vec3 Lerp3(Vec3 from, Vec3 to, float share) { return from + (to - from) * share; }

}  // namespace

glm::mat3 Turned(Vec3 degrees) {
    const Vec3 angle = glm::radians(degrees);
    const auto about = [](Vec3 axis, float turn) { return glm::mat3(glm::rotate(glm::mat4(1), turn, axis)); };
    return about({0, 0, 1}, angle.z) * about({0, 1, 0}, angle.y) * about({1, 0, 0}, angle.x);
}

Vec3 Body::Color(Vec3 point) const {
    if (colors.size() == 1) return colors[0];
    const float at = std::clamp(shape.along(place.Undo(point)), 0.0f, 1.0f) * float(colors.size() - 1);
    const std::size_t first = std::min(std::size_t(at), colors.size() - 2);
    return Lerp3(colors[first], colors[first + 1], at - float(first));
}

Bodies::Bodies(const std::vector<Body>& all) {
    for (const Body& body : all) entries_.push_back({&body, body.Middle(), body.Reach()});
}

Bodies Bodies::Near(Vec2 low, Vec2 high, float margin) const {
    Bodies near;
    for (const Entry& entry : entries_) {
        const Vec2 middle(entry.middle), away = middle - glm::clamp(middle, low, high);
        if (glm::length(away) < entry.reach + entry.body->melt + margin) near.entries_.push_back(entry);
    }
    return near;
}

float Bodies::Distance(Vec3 point) const {
    float distance = 1000;
    for (const auto& [body, middle, reach] : entries_) {
        if (body->work == Body::Work::Dye) continue;
        const bool isCut = body->work == Body::Work::Cut;
        const float atLeast = glm::distance(point, middle) - reach, melt = std::max(body->melt, 1e-4f);
        if (isCut ? melt - atLeast <= distance : atLeast - melt >= distance) continue;
        const float own = isCut ? -body->Distance(point) : body->Distance(point), side = isCut ? -1.0f : 1.0f;
        const float share = std::clamp(0.5f + side * 0.5f * (distance - own) / melt, 0.0f, 1.0f);
        distance = std::lerp(distance, own, share) - side * melt * share * (1 - share);
    }
    return distance;
}

Surface Bodies::At(Vec3 point) const {
    Surface surface;
    float distance = 1000;
    for (const Entry& entry : entries_) {
        const Body& body = *entry.body;
        float own = body.Distance(point), share;
        if (body.work == Body::Work::Dye) {
            share = glm::smoothstep(-0.008f, 0.008f, -own);
        } else {
            const float side = body.work == Body::Work::Cut ? -1.0f : 1.0f, melt = std::max(body.melt, 1e-4f);
            own *= side;
            share = std::clamp(0.5f + side * 0.5f * (distance - own) / melt, 0.0f, 1.0f);
            distance = std::lerp(distance, own, share) - side * melt * share * (1 - share);
        }
        if (share <= 0) continue;
        surface.color = Lerp3(surface.color, body.Color(point), share);
        surface.gloss = std::lerp(surface.gloss, body.gloss, share);
        surface.light = std::lerp(surface.light, body.light, share);
        surface.foil = std::lerp(surface.foil, body.foil, share);
    }
    return surface;
}

Vec3 Normal(const Bodies& bodies, Vec3 point) {
    constexpr float kStep = 0.0015f;
    Vec3 normal(0);
    for (const Vec3 way : {Vec3(1, -1, -1), Vec3(-1, -1, 1), Vec3(-1, 1, -1), Vec3(1, 1, 1)})
        normal += way * bodies.Distance(point + way * kStep);
    return normal / std::max(glm::length(normal), 1e-9f);
}

std::optional<float> Bodies::Meet(Vec2 ray) const {
    float z = 2.2f;
    for (int i = 0; i < 110 && z > -2.2f; ++i) {
        const float distance = Distance({ray, z});
        if (distance < 0.0012f) return z;
        z -= distance * 0.85f;
    }
    return std::nullopt;
}

}  // namespace talmo
