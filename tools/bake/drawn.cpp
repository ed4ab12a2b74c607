#include "drawn.h"

#include <algorithm>
#include <cmath>

namespace talmo {

namespace {
constexpr int kFine = 4;
constexpr float kPi = 3.14159265f;

float Inside(float distance) { return distance < 0 ? 1.f : 0.f; }
float Soft(float from, float to, float value) {
    const float t = std::clamp((value - from) / (to - from), 0.f, 1.f);
    return t * t * (3 - 2 * t);
}
float Crest(float x, float y) {
    const float radius = y > 0 ? 0.44f : 0.86f;  // of its upper corners, and of its foot
    const float aside = std::max(std::abs(x) - (0.88f - radius), 0.f);
    return Inside(std::hypot(aside, std::max(std::abs(y) - (0.96f - radius), 0.f)) - radius);
}
}  // namespace

const std::map<std::string, Cover>& DrawnPictures() {
    static const std::map<std::string, Cover> pictures = {
        {"circle", [](float x, float y) { return Inside(std::hypot(x, y) - 0.94f); }},
        {"ring", [](float x, float y) { return Inside(std::abs(std::hypot(x, y) - 0.84f) - 0.1f); }},
        {"dashes",
         [](float x, float y) {  // a broken ring
             const float along = std::atan2(y, x) / kPi * 18;
             return along - std::floor(along) < 0.6f ? Inside(std::abs(std::hypot(x, y) - 0.95f) - 0.014f) : 0.f;
         }},
        {"square",
         [](float x, float y) {  // with round corners
             return Inside(std::hypot(std::max(std::abs(x) - 0.7f, 0.f), std::max(std::abs(y) - 0.7f, 0.f)) -
                           0.22f);
         }},
        {"chevron",
         [](float x, float y) {  // points to the right
             const float back = std::clamp((0.34f - x + std::abs(y)) / 2, 0.f, 0.56f);
             return Inside(std::hypot(x - 0.34f + back, std::abs(y) - back) - 0.16f);
         }},
        {"heads",
         [](float x, float y) {  // two people, one behind the other
             const auto person = [=](float middle) {
                 const float body = std::max(std::abs(x - middle) - 0.2f, 0.f);
                 return Inside(std::min(std::hypot(x - middle, y - 0.42f) - 0.27f,
                                        std::max(std::hypot(body, std::max(y + 0.42f, 0.f)) - 0.32f, -0.64f - y)));
             };
             return std::max(person(-0.42f), 0.5f * person(0.42f));
         }},
        {"crest", [](float x, float y) { return Crest(x, y); }},  // a shield
        {"crest_light", [](float x, float y) { return Crest(x, y) * std::clamp((y + 0.9f) / 1.7f, 0.f, 1.f); }},
        {"triangle",
         [](float x, float y) {  // points up
             const float side = std::max(std::abs(x) * 0.866f + y * 0.5f, -y) - 0.32f;
             return Inside(side - 0.14f);
         }},
        {"glow", [](float x, float y) { return std::pow(Soft(0.98f, 0, std::hypot(x, y)), 1.6f); }},
        {"spark",
         [](float x, float y) {  // a star of four thin rays
             const float ray = 0.02f / (std::abs(x * y) + 0.012f) * Soft(0.95f, 0.1f, std::hypot(x, y));
             return std::clamp(ray, 0.f, 1.f);
         }},
        {"streak",
         [](float x, float y) { return Soft(0.3f, 0, std::abs(x)) * Soft(0.96f, 0.2f, std::abs(y)); }},
        {"rays",
         [](float x, float y) {  // a turning sun behind a prize
             const float ray = Soft(-0.05f, 0.05f, std::sin(std::atan2(y, x) * 10));
             return ray * Soft(0.97f, 0.1f, std::hypot(x, y));
         }},
        {"beam",
         [](float x, float y) {  // light out of a gap below: narrow there, wide and weak above
             const float up = (1 + y) / 2, half = 0.3f + 0.66f * up;
             return Soft(half, half * 0.4f, std::abs(x)) * Soft(1.f, 0.1f, up) * Soft(0, 0.03f, up);
         }},
        {"vignette",
         [](float x, float y) {  // only the rims of the screen
             return 0.75f * std::max(Soft(0.62f, 1.05f, std::abs(x)), Soft(0.8f, 1.05f, std::abs(y)));
         }},
        {"flake",
         [](float x, float y) {  // a curled scrap of paper
             const float bend = y + 0.35f * std::sin(x * 2.2f);
             return Inside(std::max(std::abs(x) - 0.85f, std::abs(bend) - 0.38f));
         }},
        {"pennant",
         [](float x, float y) {  // a little flag of a garland, round below
             return Inside(std::max(std::hypot(x, std::min(y + 0.2f, 0.f)) - 0.78f, y - 0.98f));
         }},
        {"facets",
         [](float x, float y) {  // the lit mirrors of a ball
             if (std::hypot(x, y) > 0.94f) return 0.f;
             const float up = std::asin(y / 0.94f) / kPi * 8, round = std::sqrt(0.8836f - y * y);
             const float along = std::asin(std::clamp(x / round, -1.f, 1.f)) / kPi * 9;
             const float row = std::floor(up), column = std::floor(along);
             const float glint = std::sin(row * 12.9898f + column * 78.233f) * 43758.5453f;
             const float light = Soft(1.5f, 0, std::hypot(x + 0.35f, y - 0.4f));
             const bool isSeam = up - row < 0.07f || along - column < 0.07f;
             return isSeam ? 0 : std::min(1.f, light * (0.45f + 0.55f * (glint - std::floor(glint))));
         }},
        {"swirl",
         [](float x, float y) {
             const float away = std::hypot(x, y), angle = std::atan2(y, x) / kPi;
             return Soft(0.3f, 0.7f, std::abs(std::fmod(angle * 1.5f + away * 2.5f + 10, 1.f) * 2 - 1)) *
                    Soft(0.97f, 0.6f, away) * Soft(0.05f, 0.3f, away);
         }},
    };
    return pictures;
}

Pixels Draw(const Cover& cover, int size) {
    Pixels pixels(size, size);
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            float sum = 0;
            for (int i = 0; i < kFine * kFine; ++i) {
                const float atX = float(x) + (float(i % kFine) + 0.5f) / kFine,
                            atY = float(y) + (float(i / kFine) + 0.5f) / kFine;
                sum += cover(atX / float(size) * 2 - 1, 1 - atY / float(size) * 2);
            }
            std::uint8_t* pixel = pixels.At(x, y);
            std::fill_n(pixel, 3, std::uint8_t(255));
            pixel[3] = std::uint8_t(sum / (kFine * kFine) * 255 + 0.5f);
        }
    return pixels;
}

}  // namespace talmo
