/*
 * Reads compressed picture bytes into plain RGBA memory and writes such memory back as PNG. Decode
 * asks the WebP reader first, then looks for the two bytes that open a JPEG, and leaves everything
 * else to the PNG reader, so an unknown format fails there. Each path checks the size in the
 * header before it makes room for the pixels. The colours come out not multiplied by alpha;
 * Premultiply and Unpremultiply change them in place.
 */
#include "engine/picture/pixels.h"

#include <algorithm>
#include <csetjmp>
#include <cstdio>

#include <jpeglib.h>
#include <jerror.h>
#include <png.h>
#include <webp/decode.h>

#include <fstream>
#include <iterator>

namespace talmo {

Pixels::Pixels(int width, int height) : width(width), height(height), rgba(std::size_t(width) * height * 4) {}

// Adding 127 rounds to the nearest value: colour 200 with alpha 128 gives (25600 + 127) / 255 =
// 100.
void Pixels::Premultiply() {
    for (std::size_t i = 0; i < rgba.size(); i += 4)
        for (int c = 0; c < 3; ++c) rgba[i + c] = std::uint8_t((rgba[i + c] * rgba[i + 3] + 127) / 255);
}

// Not an exact way back: 100 with alpha 128 gives (25500 + 64) / 128 = 199, where 200 went in.
// Alpha 0 would divide by zero, and the limit of 255 catches a colour larger than its alpha.
void Pixels::Unpremultiply() {
    for (std::size_t i = 0; i < rgba.size(); i += 4) {
        int alpha = rgba[i + 3];
        if (alpha == 0 || alpha == 255) continue;
        for (int c = 0; c < 3; ++c)
            rgba[i + c] = std::uint8_t(std::min(255, (rgba[i + c] * 255 + alpha / 2) / alpha));
    }
}

namespace {

bool Fits(long width, long height) {
    return width > 0 && height > 0 && width <= Pixels::kMaxSide && height <= Pixels::kMaxSide;
}

struct JpegErrors : jpeg_error_mgr {
    std::jmp_buf giveUp;
};

// The library leaves with longjmp, so nothing here may need a destructor but what the caller holds.
bool DecodeJpeg(std::string_view bytes, Pixels& into, std::vector<std::uint8_t>& row) {
    jpeg_decompress_struct jpeg;
    JpegErrors errors;
    jpeg.err = jpeg_std_error(&errors);
    // Must not return, as the library counts on that; its own handler would end the program.
    errors.error_exit = [](j_common_ptr failed) {
        std::longjmp(static_cast<JpegErrors*>(failed->err)->giveUp, 1);
    };
    errors.output_message = [](j_common_ptr) {};
    errors.emit_message = [](j_common_ptr jpeg, int) {  // the library would fill up what is missing with grey
        if (jpeg->err->msg_code == JWRN_JPEG_EOF) jpeg->err->error_exit(jpeg);
    };
    // Has to come before the first library call that can fail. Errors land here a second time with
    // 1, and the decoder's memory is freed.
    if (setjmp(errors.giveUp)) {
        jpeg_destroy_decompress(&jpeg);
        return false;
    }
    jpeg_create_decompress(&jpeg);
    jpeg_mem_src(&jpeg, reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
    jpeg_read_header(&jpeg, TRUE);
    if (!Fits(jpeg.image_width, jpeg.image_height)) std::longjmp(errors.giveUp, 1);
    // Belongs between reading the header, which sets a default, and the start, which fixes the
    // output format.
    jpeg.out_color_space = JCS_RGB;
    jpeg_start_decompress(&jpeg);
    into = Pixels(int(jpeg.output_width), int(jpeg.output_height));
    row.resize(std::size_t(into.width) * 3);
    while (jpeg.output_scanline < jpeg.output_height) {
        std::uint8_t* to = into.At(0, int(jpeg.output_scanline));
        std::uint8_t* from = row.data();
        jpeg_read_scanlines(&jpeg, &from, 1);
        for (int x = 0; x < into.width; ++x, to += 4, from += 3) {
            std::copy_n(from, 3, to);
            to[3] = 255;
        }
    }
    jpeg_finish_decompress(&jpeg);
    jpeg_destroy_decompress(&jpeg);
    return true;
}

}  // namespace

// A file that can't be opened reads as no bytes, which every decoder refuses, so the result is
// none.
std::optional<Pixels> Pixels::Load(const std::filesystem::path& file) {
    std::ifstream in(file, std::ios::binary);
    return Decode(std::string(std::istreambuf_iterator<char>(in), {}));
}

std::optional<Pixels> Pixels::Decode(std::string_view bytes) {
    auto* data = reinterpret_cast<const std::uint8_t*>(bytes.data());
    int width = 0, height = 0;
    if (WebPGetInfo(data, bytes.size(), &width, &height)) {
        if (!Fits(width, height)) return {};
        Pixels pixels(width, height);
        if (!WebPDecodeRGBAInto(data, bytes.size(), pixels.rgba.data(), pixels.rgba.size(), width * 4))
            return {};
        return pixels;
    }
    if (bytes.starts_with("\xFF\xD8")) {
        Pixels pixels;
        std::vector<std::uint8_t> row;
        if (!DecodeJpeg(bytes, pixels, row)) return {};
        return pixels;
    }
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&png, bytes.data(), bytes.size())) return {};
    png.format = PNG_FORMAT_RGBA;
    if (!Fits(png.width, png.height)) {
        png_image_free(&png);
        return {};
    }
    Pixels pixels(int(png.width), int(png.height));
    // This call frees `png` whether it succeeds or not; only the early exit for a wrong size must
    // do so itself.
    if (!png_image_finish_read(&png, nullptr, pixels.rgba.data(), 0, nullptr)) return {};
    return pixels;
}

bool Pixels::SavePng(const std::filesystem::path& file) const {
    std::error_code ignored;
    // A failure here shows up below, when the file can't be written.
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
