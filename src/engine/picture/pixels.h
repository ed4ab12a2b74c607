#pragma once
// A picture in memory: 4 bytes a pixel (red, green, blue, alpha), top row first.
#include <cstdint>
#include <filesystem>
#include <optional>
#include <string_view>
#include <vector>

namespace talmo {

struct Pixels {
    int width = 0, height = 0;
    std::vector<std::uint8_t> rgba;

    Pixels() = default;
    Pixels(int width, int height);
    std::uint8_t* At(int x, int y) { return &rgba[(std::size_t(y) * width + x) * 4]; }
    const std::uint8_t* At(int x, int y) const { return &rgba[(std::size_t(y) * width + x) * 4]; }

    // Textures hold colours multiplied by their alpha, files hold plain ones.
    void Premultiply();
    void Unpremultiply();

    // PNG, WebP or JPEG. None when it is damaged or a side is longer than kMaxSide.
    static std::optional<Pixels> Load(const std::filesystem::path& file);
    static std::optional<Pixels> Decode(std::string_view bytes);
    static constexpr int kMaxSide = 4096;  // textures of this size work on every phone
    bool SavePng(const std::filesystem::path& file) const;
};

}  // namespace talmo
