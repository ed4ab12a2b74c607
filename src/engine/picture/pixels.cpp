#include "engine/picture/pixels.h"

#include <png.h>
#include <webp/decode.h>

#include <fstream>
#include <iterator>

namespace talmo {

void Pixels::Premultiply() {
    for (std::size_t i = 0; i < rgba.size(); i += 4)
        for (int c = 0; c < 3; ++c) rgba[i + c] = std::uint8_t((rgba[i + c] * rgba[i + 3] + 127) / 255);
}

void Pixels::Unpremultiply() {
    for (std::size_t i = 0; i < rgba.size(); i += 4) {
        int alpha = rgba[i + 3];
        if (alpha == 0 || alpha == 255) continue;
        for (int c = 0; c < 3; ++c) rgba[i + c] = std::uint8_t(std::min(255, (rgba[i + c] * 255 + alpha / 2) / alpha));
    }
}

std::optional<Pixels> Pixels::Load(const std::filesystem::path& file) {
    std::ifstream in(file, std::ios::binary);
    std::string bytes(std::istreambuf_iterator<char>(in), {});
    auto* data = reinterpret_cast<const std::uint8_t*>(bytes.data());
    int width = 0, height = 0;
    if (WebPGetInfo(data, bytes.size(), &width, &height)) {
        Pixels pixels(width, height);
        if (!WebPDecodeRGBAInto(data, bytes.size(), pixels.rgba.data(), pixels.rgba.size(), width * 4)) return {};
        return pixels;
    }
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&png, bytes.data(), bytes.size())) return {};
    png.format = PNG_FORMAT_RGBA;
    Pixels pixels(int(png.width), int(png.height));
    if (!png_image_finish_read(&png, nullptr, pixels.rgba.data(), 0, nullptr)) return {};
    return pixels;
}

bool Pixels::SavePng(const std::filesystem::path& file) const {
    std::error_code ignored;
    if (file.has_parent_path()) std::filesystem::create_directories(file.parent_path(), ignored);
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = png_uint_32(width);
    png.height = png_uint_32(height);
    png.flags = PNG_IMAGE_FLAG_FAST;
    png.format = PNG_FORMAT_RGBA;
    return png_image_write_to_file(&png, file.c_str(), 0, rgba.data(), 0, nullptr) != 0;
}

}  // namespace talmo
