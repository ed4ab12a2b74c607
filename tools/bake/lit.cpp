// Light for bodies: a soft lamp from the upper left, shade where they meet, a bright rim, gloss and foil.
#include <algorithm>
#include <cmath>

#include "bodies.h"

namespace talmo {
namespace {

constexpr int kTile = 16, kFine = 2;
constexpr float kShadeReach = 0.225f;  // farther bodies throw no shade

float Soft(float from, float to, float value) {
    const float share = std::clamp((value - from) / (to - from), 0.0f, 1.0f);
    return share * share * (3 - 2 * share);
}

float Openness(const Bodies& bodies, Vec3 point, Vec3 normal) {
    float open = 1;
    for (int i = 1; i < 6; ++i) {
        const float away = kShadeReach / 5 * float(i);
        open -= (away - bodies.Distance(point + normal * away)) / away * 0.3f / float(i);
    }
    return std::clamp(open, 0.0f, 1.0f);
}

// `around` throw shade on what is met.
Vec3 Shade(const Bodies& met, const Bodies& around, Vec3 point) {
    constexpr Vec3 kLamp(-0.36f, 0.62f, 0.70f), kGlint(-0.19f, 0.33f, 0.92f);
    constexpr Vec3 kDark(0.74f, 0.56f, 0.80f), kCrease(0.56f, 0.40f, 0.62f);
    const Vec3 normal = Normal(met, point);
    const float open = Openness(around, point, normal);
    const Surface surface = met.At(point);
    const float lamp = glm::dot(normal, kLamp) * 0.5f + 0.5f;
    const float glint = std::pow(std::clamp(glm::dot(normal, kGlint), 0.0f, 1.0f), 28.0f);
    const float rim = std::pow(1 - std::clamp(normal.z, 0.0f, 1.0f), 3.0f);

    Vec3 color = surface.color * glm::mix(kDark, Vec3(1.04f), Soft(0.1f, 0.92f, lamp)) * glm::mix(kCrease, Vec3(1), open);
    color += (1.0f - color) * (0.16f * Soft(0.78f, 1, lamp) + glint * surface.gloss * 0.55f);
    color += rim * open * 0.8f * (normal.y > -0.1f || normal.x < 0 ? Vec3(0.20f, 0.17f, 0.26f) : Vec3(0.2f, 0.06f, 0.2f));
    // Foil mirrors a bright window above, a strip beside it and a dark floor.
    const float mirror = normal.y * 0.9f - normal.x * 0.45f, strip = (mirror + 0.03f) / 0.05f;
    const float sheen = surface.foil * (0.5f * Soft(0.12f, 0.4f, mirror) + 0.32f * std::exp(-strip * strip) - 0.34f * Soft(0.08f, 0.5f, -mirror));
    color = sheen > 0 ? glm::mix(color, glm::mix(surface.color, Vec3(1), 0.55f), sheen) : color * (1 + sheen);
    return glm::mix(color, surface.color, surface.light);
}

// Calls `each` for all pixels, with the bodies that their rays can meet and those that shade what they meet.
template <class Each>
void Look(const Bodies& bodies, int size, const Frame& frame, Each each) {
    const Vec2 corner = frame.middle + Vec2(-frame.half, frame.half);
    const float step = 2 * frame.half / float(size);
    for (int top = 0; top < size; top += kTile)
        for (int left = 0; left < size; left += kTile) {
            const Vec2 from = corner + Vec2(left, -top - kTile) * step, to = from + kTile * step;
            const Bodies met = bodies.Near(from, to, 0.01f), around = met.IsEmpty() ? met : bodies.Near(from, to, 2 * kShadeReach);
            for (int y = top; y < std::min(top + kTile, size) && !met.IsEmpty(); ++y)
                for (int x = left; x < std::min(left + kTile, size); ++x) each(x, y, corner + Vec2(x, -y) * step, step, met, around);
        }
}

}  // namespace

Frame FrameOf(const Bodies& bodies) {
    Vec2 low(9), high(-9);
    Look(bodies, 96, {{0, 0}, 2}, [&](int, int, Vec2 corner, float step, const Bodies& met, const Bodies&) {
        const Vec2 ray = corner + Vec2(step, -step) / 2.0f;
        if (met.Meet(ray)) low = glm::min(low, ray), high = glm::max(high, ray);
    });
    return {(low + high) / 2.0f, std::max(high.x - low.x, high.y - low.y) / 2 * 1.05f + 0.02f};
}

Pixels DrawLit(const Bodies& bodies, int size, const Frame& frame) {
    Pixels picture(size, size);
    Look(bodies, size, frame, [&](int x, int y, Vec2 corner, float step, const Bodies& met, const Bodies& around) {
        Vec3 sum(0);
        int hits = 0;
        for (int i = 0; i < kFine * kFine; ++i) {
            const Vec2 ray = corner + Vec2(float(i % kFine) + 0.5f, -float(i / kFine) - 0.5f) * step / float(kFine);
            if (const auto z = met.Meet(ray)) sum += glm::clamp(Shade(met, around, {ray, *z}), 0.0f, 1.0f), ++hits;
        }
        if (!hits) return;
        const float grain = std::fmod(std::sin(float(x) * 12.9898f + float(y) * 78.233f) * 43758.5453f, 1.0f) * 0.005f;
        std::uint8_t* pixel = picture.At(x, y);
        for (int i = 0; i < 3; ++i) pixel[i] = std::uint8_t(std::clamp(sum[i] / float(hits) + grain, 0.0f, 1.0f) * 255 + 0.5f);
        pixel[3] = std::uint8_t(float(hits) / (kFine * kFine) * 255 + 0.5f);
    });
    return picture;
}

}  // namespace talmo
