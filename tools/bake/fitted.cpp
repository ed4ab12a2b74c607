#include "fitted.h"

#include <algorithm>
#include <cmath>

#include "engine/picture/baked_sides.h"

namespace talmo {
namespace {

constexpr int kPicture = BakedSides::kUsual;

Pixels Enlarged(Pixels picture) {
    int left = picture.width, right = 0, top = picture.height, bottom = 0;
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < picture.width; ++x) {
            if (picture.At(x, y)[3] < 16) continue;
            left = std::min(left, x), right = std::max(right, x + 1);
            top = std::min(top, y), bottom = std::max(bottom, y + 1);
        }
    const float side = float(std::max(right - left, bottom - top)) * 1.06f, step = side / float(picture.width);
    const float fromX = (float(left + right) - side) / 2, fromY = (float(top + bottom) - side) / 2;
    picture.Premultiply();
    Pixels large(picture.width, picture.height);
    for (int y = 0; y < large.height; ++y)
        for (int x = 0; x < large.width; ++x) {
            const float atX = std::clamp(fromX + (float(x) + 0.5f) * step - 0.5f, 0.0f, float(picture.width) - 1.001f);
            const float atY = std::clamp(fromY + (float(y) + 0.5f) * step - 0.5f, 0.0f, float(picture.height) - 1.001f);
            const int wholeX = int(atX), wholeY = int(atY);
            for (int i = 0; i < 4; ++i) {
                const auto row = [&](int down) {
                    return std::lerp(float(picture.At(wholeX, wholeY + down)[i]), float(picture.At(wholeX + 1, wholeY + down)[i]), atX - float(wholeX));
                };
                large.At(x, y)[i] = std::uint8_t(std::lround(std::lerp(row(0), row(1), atY - float(wholeY))));
            }
        }
    large.Unpremultiply();
    return large;
}

Pixels Middle(const Pixels& picture) {
    Pixels middle(kPicture, kPicture);
    const int left = (picture.width - kPicture) / 2, top = (picture.height - kPicture) / 2;
    for (int y = 0; y < kPicture; ++y)
        for (int x = 0; x < kPicture; ++x) {
            const auto* from = picture.At(std::clamp(x + left, 0, picture.width - 1), std::clamp(y + top, 0, picture.height - 1));
            std::copy_n(from, 4, middle.At(x, y));
        }
    return middle;
}

}  // namespace

std::optional<Pixels> Fitted(const Pixels& picture, bool isIcon) {
    const bool fits = picture.width == kPicture && picture.height == kPicture;
    if (isIcon) return Enlarged(fits ? picture : Middle(picture));
    if (fits) return std::nullopt;
    return Middle(picture);
}

}  // namespace talmo
