#include "engine/ui/font.h"

#include <fontconfig/fontconfig.h>
#include <fribidi.h>
#include <ft2build.h>
#include <hb-ft.h>
#include <hb.h>

#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include "engine/core/files.h"
#include "engine/core/log.h"
#include "engine/core/threads.h"
#include "engine/picture/gpu.h"
#include "engine/ui/distance_field.h"

namespace talmo::Fonts {
namespace {

constexpr int kAtlasWidth = 2048, kAtlasHeight = 2048;
constexpr float kLetterSize = kReachTexels / kReach;  // pixels in the texture

struct Face {
    FT_Face font = nullptr;
    hb_font_t* shaper = nullptr;
    std::unordered_map<unsigned, Letter> letters;
    std::unordered_map<unsigned, RectArea> extents;
    std::string file;
};

// Curves in so many straight pieces that no corner shows.
struct Pen {
    std::vector<ShapeOutline::Piece> pieces;
    Vec2 at{0};

    static Vec2 Place(const FT_Vector* v) { return Vec2(v->x, v->y) / 64.0f; }
    void LineTo(Vec2 to) {
        pieces.push_back({at, to});
        at = to;
    }
    template <class Curve>
    void CurveTo(Vec2 end, float length, Curve curve) {
        const int count = std::clamp(int(length / 2.5f), 2, 24);
        for (int i = 1; i < count; ++i) LineTo(curve(float(i) / float(count)));
        LineTo(end);
    }
};

std::vector<ShapeOutline::Piece> PiecesOf(FT_Outline& outline) {
    FT_Outline_Funcs calls{};
    calls.move_to = [](const FT_Vector* to, void* pen) {
        static_cast<Pen*>(pen)->at = Pen::Place(to);
        return 0;
    };
    calls.line_to = [](const FT_Vector* to, void* pen) {
        static_cast<Pen*>(pen)->LineTo(Pen::Place(to));
        return 0;
    };
    calls.conic_to = [](const FT_Vector* control, const FT_Vector* to, void* user) {
        Pen& pen = *static_cast<Pen*>(user);
        const Vec2 a = pen.at, b = Pen::Place(control), c = Pen::Place(to);
        pen.CurveTo(c, glm::distance(a, b) + glm::distance(b, c),
                    [=](float t) { return glm::mix(glm::mix(a, b, t), glm::mix(b, c, t), t); });
        return 0;
    };
    calls.cubic_to = [](const FT_Vector* first, const FT_Vector* second, const FT_Vector* to, void* user) {
        Pen& pen = *static_cast<Pen*>(user);
        const Vec2 a = pen.at, b = Pen::Place(first), c = Pen::Place(second), d = Pen::Place(to);
        pen.CurveTo(d, glm::distance(a, b) + glm::distance(b, c) + glm::distance(c, d), [=](float t) {
            const Vec2 ab = glm::mix(a, b, t), bc = glm::mix(b, c, t), cd = glm::mix(c, d, t);
            return glm::mix(glm::mix(ab, bc, t), glm::mix(bc, cd, t), t);
        });
        return 0;
    };
    Pen pen;
    FT_Outline_Decompose(&outline, &calls, &pen);
    return std::move(pen.pieces);
}

class Library {
public:
    Library() {
        FT_Init_FreeType(&freeType_);
        Workers::Run([] { FcInit(); });  // looks through the system's fonts; only rare letters need them
        for (int bold : {0, 1})
            for (const char* part : {"fredoka-latin", "fredoka-latin-ext", "fredoka-hebrew", "baloo-2-vietnamese", "baloo-2-latin-ext"}) {
                const std::string name = std::string(part) + (bold ? "-700" : "-600") + "-normal.woff2";
                const int face = Open((Files::BakedFolder() / "fonts" / name).string(), 0);
                if (face >= 0) own_[bold].push_back(face);
            }
        for (auto& own : own_)
            if (own.empty()) own.push_back(OpenSystemFont('A', false));
        const FT_Face font = faces_[own_[0][0]].font;
        line = {float(font->ascender) / font->units_per_EM, -float(font->descender) / font->units_per_EM};
    }

    int FaceFor(char32_t letter, bool bold) {
        auto [known, isNew] = faceOf_[bold].try_emplace(letter, own_[bold][0]);
        if (!isNew) return known->second;
        for (int face : own_[bold])
            if (FT_Get_Char_Index(faces_[face].font, letter)) return known->second = face;
        const int fallback = OpenSystemFont(letter, bold);
        if (fallback >= 0 && FT_Get_Char_Index(faces_[fallback].font, letter))
            return known->second = fallback;
        return known->second;
    }

    Face& At(int face) { return faces_[face]; }

    const Letter& Picture(int face, unsigned glyph) {
        if (auto known = faces_[face].letters.find(glyph); known != faces_[face].letters.end())
            return known->second;
        const DistanceField distances = DistanceField::Of(Draw(face, glyph), kReachTexels);
        if (distances.width == 0) return faces_[face].letters[glyph] = {};
        Vec2 at = Reserve(distances.width, distances.height);
        texture_->Update(int(at.x), int(at.y), distances.width, distances.height, distances.values.data());
        Letter letter;
        letter.part = {at.x / kAtlasWidth, at.y / kAtlasHeight, float(distances.width) / kAtlasWidth,
                       float(distances.height) / kAtlasHeight};
        letter.box = {float(distances.left) / kLetterSize, float(distances.top - distances.height) / kLetterSize,
                      float(distances.width) / kLetterSize, float(distances.height) / kLetterSize};
        return faces_[face].letters[glyph] = letter;
    }

    const Texture& Pictures() {
        if (!texture_) {
            const std::vector<std::uint8_t> empty(kAtlasWidth * kAtlasHeight);
            texture_ = std::make_unique<Texture>(kAtlasWidth, kAtlasHeight,
                                                 TextureOptions{.format = TextureFormat::Single}, empty.data());
        }
        return *texture_;
    }

    RectArea Extent(int face, unsigned glyph) {
        auto [known, isNew] = faces_[face].extents.try_emplace(glyph);
        if (!isNew) return known->second;
        const FT_Face font = faces_[face].font;
        if (FT_Load_Glyph(font, glyph, FT_LOAD_NO_SCALE | FT_LOAD_NO_BITMAP)) return {};
        const FT_Glyph_Metrics& box = font->glyph->metrics;
        const float unit = 1.0f / font->units_per_EM;
        return known->second = {box.horiBearingX * unit, (box.horiBearingY - box.height) * unit, box.width * unit,
                                box.height * unit};
    }

    Metrics line{};
    int begun = 1;

private:
    int Open(const std::string& file, int index) {
        for (std::size_t i = 0; i < faces_.size(); ++i)
            if (faces_[i].file == file) return int(i);
        Face face;
        if (FT_New_Face(freeType_, file.c_str(), index, &face.font)) {
            Log::Warning("Cannot open the font " + file);
            return -1;
        }
        // Bitmap fonts have no outlines to measure distances from.
        if (!FT_IS_SCALABLE(face.font)) return -1;
        hb_face_t* tables = hb_ft_face_create_referenced(face.font);
        face.shaper = hb_font_create(tables);
        hb_face_destroy(tables);
        hb_font_set_scale(face.shaper, face.font->units_per_EM, face.font->units_per_EM);
        face.file = file;
        faces_.push_back(std::move(face));
        return int(faces_.size()) - 1;
    }

    int OpenSystemFont(char32_t letter, bool bold) {
        FcPattern* wanted = FcPatternCreate();
        FcCharSet* letters = FcCharSetCreate();
        FcCharSetAddChar(letters, letter);
        FcPatternAddCharSet(wanted, FC_CHARSET, letters);
        FcPatternAddString(wanted, FC_FAMILY, reinterpret_cast<const FcChar8*>("sans"));
        FcPatternAddInteger(wanted, FC_WEIGHT, bold ? FC_WEIGHT_BOLD : FC_WEIGHT_DEMIBOLD);
        FcPatternAddBool(wanted, FC_SCALABLE, FcTrue);
        FcPatternAddBool(wanted, FC_COLOR, FcFalse);
        FcConfigSubstitute(nullptr, wanted, FcMatchPattern);
        FcDefaultSubstitute(wanted);
        FcResult result;
        FcPattern* found = FcFontMatch(nullptr, wanted, &result);
        int face = -1;
        FcChar8* file = nullptr;
        int index = 0;
        if (found && FcPatternGetString(found, FC_FILE, 0, &file) == FcResultMatch) {
            FcPatternGetInteger(found, FC_INDEX, 0, &index);
            face = Open(reinterpret_cast<const char*>(file), index);
        }
        if (found) FcPatternDestroy(found);
        FcCharSetDestroy(letters);
        FcPatternDestroy(wanted);
        return face;
    }

    ShapeOutline Draw(int face, unsigned glyph) {
        const FT_Face font = faces_[face].font;
        ShapeOutline shape;
        FT_Set_Pixel_Sizes(font, 0, unsigned(kLetterSize));
        if (FT_Load_Glyph(font, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP)) return shape;
        if (font->glyph->format == FT_GLYPH_FORMAT_OUTLINE) shape.pieces = PiecesOf(font->glyph->outline);
        if (FT_Render_Glyph(font->glyph, FT_RENDER_MODE_NORMAL)) return shape;
        const FT_Bitmap& bitmap = font->glyph->bitmap;
        shape.width = int(bitmap.width);
        shape.height = int(bitmap.rows);
        shape.left = font->glyph->bitmap_left;
        shape.top = font->glyph->bitmap_top;
        for (int y = 0; y < shape.height; ++y)
            shape.coverage.insert(shape.coverage.end(), bitmap.buffer + y * bitmap.pitch,
                                  bitmap.buffer + y * bitmap.pitch + shape.width);
        return shape;
    }

    // Rows of letters, filled from the left. A full texture is begun anew; letters still in use come back when
    // they are drawn next.
    Vec2 Reserve(int width, int height) {
        Pictures();
        if (x_ + width > kAtlasWidth) {
            x_ = 0;
            y_ += row_ + 1;
            row_ = 0;
        }
        if (y_ + height > kAtlasHeight) {
            for (Face& face : faces_) face.letters.clear();
            x_ = y_ = row_ = 0;
            ++begun;
        }
        const Vec2 at(x_, y_);
        x_ += width + 1;
        row_ = std::max(row_, height);
        return at;
    }

    FT_Library freeType_ = nullptr;
    std::vector<Face> faces_;
    std::vector<int> own_[2];
    std::unordered_map<char32_t, int> faceOf_[2];
    std::unique_ptr<Texture> texture_;
    int x_ = 0, y_ = 0, row_ = 0;
};

Library& TheLibrary() {
    static Library& library = *new Library();  // lives as long as the process: textures may outlast statics
    return library;
}

}  // namespace

const Metrics& Line() { return TheLibrary().line; }
int FaceFor(char32_t letter, bool bold) { return TheLibrary().FaceFor(letter, bold); }
const Letter& Picture(int face, unsigned glyph) { return TheLibrary().Picture(face, glyph); }
const Texture& Pictures() { return TheLibrary().Pictures(); }
int PicturesBegun() { return TheLibrary().begun; }
RectArea Extent(int face, unsigned glyph) { return TheLibrary().Extent(face, glyph); }

unsigned ScriptOf(char32_t letter) {
    const hb_script_t script = hb_unicode_script(hb_unicode_funcs_get_default(), letter);
    return script == HB_SCRIPT_COMMON || script == HB_SCRIPT_INHERITED ? 0 : unsigned(script);
}

void Shape(std::u32string_view text, int first, int count, int face, bool rightToLeft,
           std::vector<PlacedGlyph>& into) {
    static hb_buffer_t* buffer = hb_buffer_create();
    const Face& font = TheLibrary().At(face);
    hb_buffer_reset(buffer);
    hb_buffer_add_utf32(buffer, reinterpret_cast<const std::uint32_t*>(text.data()), int(text.size()), first, count);
    hb_buffer_set_direction(buffer, rightToLeft ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(font.shaper, buffer, nullptr, 0);
    unsigned glyphCount;
    const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer, &glyphCount);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &glyphCount);
    const float unit = 1.0f / font.font->units_per_EM;
    for (unsigned i = 0; i < glyphCount; ++i)
        into.push_back({glyphs[i].codepoint, int(glyphs[i].cluster), places[i].x_advance * unit,
                        places[i].x_offset * unit, places[i].y_offset * unit});
}

std::vector<signed char> Directions(std::u32string_view paragraph) {
    // Hebrew is the first script in the table that runs from right to left.
    if (std::none_of(paragraph.begin(), paragraph.end(), [](char32_t c) { return c >= 0x590; })) return {};
    const int count = int(paragraph.size());
    const auto* letters = reinterpret_cast<const FriBidiChar*>(paragraph.data());
    std::vector<FriBidiCharType> types(count);
    std::vector<FriBidiBracketType> brackets(count);
    fribidi_get_bidi_types(letters, count, types.data());
    fribidi_get_bracket_types(letters, count, types.data(), brackets.data());
    FriBidiParType direction = FRIBIDI_PAR_ON;
    std::vector<signed char> levels(count);
    if (!fribidi_get_par_embedding_levels_ex(types.data(), brackets.data(), count, &direction, levels.data()) ||
        std::all_of(levels.begin(), levels.end(), [](signed char level) { return level == 0; }))
        return {};
    return levels;
}

bool BeginsRight(const std::vector<signed char>& directions) {
    return !directions.empty() && *std::ranges::min_element(directions) % 2 == 1;
}

std::vector<std::size_t> SignStarts(std::u32string_view text) {
    // A font without letters joins none for their looks, as others do in "ffi".
    static hb_font_t* plain = hb_font_create(hb_face_create(nullptr, 0));
    hb_buffer_t* buffer = hb_buffer_create();
    hb_buffer_add_utf32(buffer, reinterpret_cast<const std::uint32_t*>(text.data()), int(text.size()), 0, int(text.size()));
    hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
    hb_buffer_set_script(buffer, HB_SCRIPT_COMMON);
    hb_shape(plain, buffer, nullptr, 0);
    unsigned count;
    const hb_glyph_info_t* signs = hb_buffer_get_glyph_infos(buffer, &count);
    std::vector<std::size_t> starts;
    for (unsigned i = 0; i < count; ++i)
        if (starts.empty() || starts.back() != signs[i].cluster) starts.push_back(signs[i].cluster);
    hb_buffer_destroy(buffer);
    return starts;
}

}  // namespace talmo::Fonts
