/*
 * Finds a font face for each letter, shapes text into placed glyphs and keeps pictures of the
 * glyphs in texture pages. All of it but the script and direction helpers goes through one
 * Library, made on first use. FacesFor hands out face numbers, which Shape, Picture and Extent
 * take; they index a list that only grows, so they stay good. Picture results don't: PictureIsDone
 * may drop every page, so ask again for each picture. Workers share just drawn_, under its lock,
 * and the atomic drawnAheadFor_ with the rest, which has no lock and belongs to one thread.
 */
#include "engine/ui/font.h"

#include <atomic>
#include <map>
#include <mutex>
#include <set>

#include <fontconfig/fontconfig.h>
#include <fribidi.h>
#include <ft2build.h>
#include <hb-ft.h>
#include <hb.h>

#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include "engine/core/content.h"
#include "engine/core/files.h"
#include "engine/core/language.h"
#include "engine/core/log.h"
#include "engine/core/threads.h"
#include "engine/picture/gpu.h"
#include "engine/ui/distance_field.h"
#include "engine/ui/rich_text.h"

namespace talmo::Fonts {
namespace {

constexpr int kPageSize = 2048;  // room for 440 ideographs, or all letters of most languages
constexpr float kLetterSize = kReachTexels / kReach;  // pixels in the texture

// Both maps go by glyph number, not by letter. The letters point into texture pages and are
// cleared with them; the extents are plain measures and stay.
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

    // FreeType counts in 64ths of a pixel: 160 is 2.5.
    static Vec2 Place(const FT_Vector* v) { return Vec2(v->x, v->y) / 64.0f; }
    void LineTo(Vec2 to) {
        pieces.push_back({at, to});
        at = to;
    }
    template <class Curve>
    void CurveTo(Vec2 end, float length, Curve curve) {
        // The length is that of the lines through the control points, which is never less than the
        // curve's. A length of 20 gives 8 pieces; anything under 7.5 gives 2.
        const int count = std::clamp(int(length / 2.5f), 2, 24);
        for (int i = 1; i < count; ++i) LineTo(curve(float(i) / float(count)));
        // The last point is taken as given and not computed, so that the next piece begins exactly
        // where the font says.
        LineTo(end);
    }
};

std::vector<ShapeOutline::Piece> PiecesOf(FT_Outline& outline) {
    // Zeroed, so that shift and delta leave the points as they are. The callbacks return 0 because
    // any other result stops FT_Outline_Decompose.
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
            // Mixes neighbouring points again and again until one is left, which lies on the curve
            // at t.
            const Vec2 ab = glm::mix(a, b, t), bc = glm::mix(b, c, t), cd = glm::mix(c, d, t);
            return glm::mix(glm::mix(ab, bc, t), glm::mix(bc, cd, t), t);
        });
        return 0;
    };
    Pen pen;
    FT_Outline_Decompose(&outline, &calls, &pen);
    // A member isn't moved out by itself on return; without std::move the pieces would be copied.
    return std::move(pen.pieces);
}

// A font of the game's own. Its files have different letters, and it is opened once a text needs it.
struct Font {
    std::string name;
    std::vector<int> faces[2];  // usual and bold
    bool isOpen[2] = {};
};

class Library {
public:
    Library() {
        FT_Init_FreeType(&freeType_);
        Workers::Run([] { FcInit(); });  // looks through the system's fonts; only rare letters need them
        const Value table = Content::Load("fonts.yaml")["fontAssets"];
        if (!table.IsList()) throw ContentError("content/fonts.yaml", 0, "fontAssets must name the fonts");
        // The order in the table is the order of preference, and a name that comes twice counts
        // once.
        for (const Value& name : table.Items())
            if (std::ranges::find(fonts_, name.AsText(), &Font::name) == fonts_.end()) fonts_.push_back({name.AsText(), {}, {}});
        int face;
        // Opens the first font that has an A, whose heights then hold for every line. They are in
        // parts of the letter size: 1900 of 2000 units is 0.95. FreeType's descender is negative
        // below the line, hence the minus.
        FacesFor(U"A", false, &face);
        const FT_Face font = faces_[face].font;
        line = {float(font->ascender) / font->units_per_EM, -float(font->descender) / font->units_per_EM};
    }

    // Gives each letter the first face that has it, then tries to bring a word that fell apart
    // back into one font. The array must have room for as many numbers as the word has letters.
    void FacesFor(std::u32string_view word, bool bold, int* faces) {
        std::size_t first = 0, last = 0;
        for (std::size_t i = 0; i < word.size(); ++i) {
            const Place& place = PlaceOf(word[i], bold);
            faces[i] = place.face;
            if (i == 0) first = place.font;
            last = std::max(last, place.font);
            first = std::min(first, place.font);
        }
        if (std::all_of(faces, faces + word.size(), [&](int face) { return face == faces[0]; })) return;
        // Several files of one and the same font look alike, so such a word stays as it is. The
        // system's fonts don't count as one here.
        if (first == last && last < fonts_.size()) return;
        // The letters are spread over several fonts: one that has them all may come later.
        for (std::size_t font = last; font < fonts_.size(); ++font)
            if (std::ranges::all_of(word, [&](char32_t letter) { return FaceIn(fonts_[font], letter, bold) >= 0; })) {
                // The search began at the last font used, since a letter placed there is in none
                // before it: with letters in fonts 0 and 2, font 1 can't have the whole word.
                for (std::size_t i = 0; i < word.size(); ++i) faces[i] = FaceIn(fonts_[font], word[i], bold);
                return;
            }
        // If no system font has the whole word either, the letters keep the mixed faces found
        // above.
        if (const int system = SystemFaceFor(word, bold); system >= 0) std::fill_n(faces, word.size(), system);
    }

    // The reference holds only until the next Open, which may move the list.
    Face& At(int face) { return faces_[face]; }

    const Letter& Picture(int face, unsigned glyph) {
        auto [known, isNew] = faces_[face].letters.try_emplace(glyph);
        if (!isNew) return known->second;
        const DistanceField distances = TakeDrawn(face, glyph);
        // A blank has no pixels. Its empty Letter, without a texture, stays in the map, so it
        // isn't drawn again on the next call.
        if (distances.width == 0) return known->second;
        // Must come before pages_.back(), as it may add the page on which the letter gets its
        // place.
        const Vec2 at = Reserve(distances.width, distances.height);
        Texture& texture = *pages_.back();
        texture.Update(int(at.x), int(at.y), distances.width, distances.height, distances.values.data());
        Letter& letter = known->second;
        letter.texture = &texture;
        letter.part = {at.x / kPageSize, at.y / kPageSize, float(distances.width) / kPageSize, float(distances.height) / kPageSize};
        // In parts of the letter size, with y up from the base line: a top of 30 and a height of
        // 40 put the lower edge at -10. The margin of the distance field is part of the box.
        letter.box = {float(distances.left) / kLetterSize, float(distances.top - distances.height) / kLetterSize,
                      float(distances.width) / kLetterSize, float(distances.height) / kLetterSize};
        return letter;
    }

    void DrawAhead(std::u32string_view letters) {
        constexpr std::size_t kAtOnce = 100;
        std::map<int, std::vector<unsigned>> glyphs;  // by face
        // A new number makes the jobs of earlier calls stop at their next glyph.
        const int wanted = ++drawnAheadFor_;
        const auto draw = [&](int face, std::vector<unsigned> list) {
            Workers::Run([this, wanted, face, file = faces_[face].file, list = std::move(list)] { DrawAhead(wanted, face, file, list); });
        };
        for (char32_t letter : letters) {
            const Place place = PlaceOf(letter, false);
            // The worker opens its file at index 0, as FaceIn does for the game's own fonts; a
            // system font may sit at another index of its file.
            if (place.font >= fonts_.size()) continue;
            std::vector<unsigned>& list = glyphs[place.face];
            // Looked up here because this FT_Face must not be used on the worker, which opens its
            // own.
            list.push_back(FT_Get_Char_Index(faces_[place.face].font, letter));
            // Full lists go off at once and leave an empty one behind; the loop below sends what
            // remains.
            if (list.size() == kAtOnce) draw(place.face, std::exchange(list, {}));
        }
        for (auto& [face, list] : glyphs) draw(face, std::move(list));
    }

    // What one screen needs always stays whole: only between two pictures the pages are begun anew.
    void PictureIsDone() {
        // Right after a fresh start the number of pages is what one picture needs, and the limit
        // becomes that and three more. A picture that needs 2 sets it to 5, so the sixth page
        // brings the next fresh start. Without this, a screen that needs more than the first limit
        // would be drawn anew every time.
        if (isBegunAnew_) mostPages_ = pages_.size() + kSparePages;
        isBegunAnew_ = pages_.size() > mostPages_;
        if (!isBegunAnew_) return;
        // Goes together with the pages: each Letter points at a texture that is about to be
        // destroyed.
        for (Face& face : faces_) face.letters.clear();
        pages_.clear();
        x_ = y_ = row_ = 0;
    }

    // The box of the glyph's ink in parts of the letter size, from the font's own units and
    // without drawing anything. A glyph that can't be loaded has an empty box, which is remembered
    // too.
    RectArea Extent(int face, unsigned glyph) {
        auto [known, isNew] = faces_[face].extents.try_emplace(glyph);
        if (!isNew) return known->second;
        const FT_Face font = faces_[face].font;
        if (FT_Load_Glyph(font, glyph, FT_LOAD_NO_SCALE | FT_LOAD_NO_BITMAP)) return {};
        const FT_Glyph_Metrics& box = font->glyph->metrics;
        const float unit = 1.0f / font->units_per_EM;
        // The bearing is the upper edge, so the height is taken off to get the lower one.
        return known->second = {box.horiBearingX * unit, (box.horiBearingY - box.height) * unit, box.width * unit,
                                box.height * unit};
    }

    Metrics line{};

private:
    struct Place {
        std::size_t font;  // of fonts_; behind the last for the system's
        int face;
    };

    // Where a letter stands that is alone.
    const Place& PlaceOf(char32_t letter, bool bold) {
        // Remembered for each weight apart. No call below adds to this map, so the iterator stays
        // valid until the result is stored.
        const auto [known, isNew] = faceOf_[bold].try_emplace(letter);
        if (!isNew) return known->second;
        for (std::size_t font = 0; font < fonts_.size(); ++font)
            if (const int face = FaceIn(fonts_[font], letter, bold); face >= 0) return known->second = {font, face};
        const int system = OpenSystemFont({&letter, 1}, bold);
        // Fontconfig gives the nearest font even if it lacks the letter, so this has to be asked
        // again.
        if (system >= 0 && FT_Get_Char_Index(faces_[system].font, letter)) return known->second = {fonts_.size(), system};
        // No font has the letter: it gets a face all the same, and shaping then yields that face's
        // sign for missing letters.
        return known->second = {0, std::max(FaceIn(fonts_[0], 'A', bold), 0)};
    }

    // -1 where none has the whole word. It takes long to find out.
    int SystemFaceFor(std::u32string_view word, bool bold) {
        constexpr std::size_t kMostWords = 1000;
        auto& known = systemFaceOf_[bold];
        // Emptied before the new entry goes in, as clearing later would take that entry away.
        if (known.size() > kMostWords) known.clear();
        // The -1 stays in the map for a word that no font has, so the slow search isn't repeated
        // for it.
        const auto [found, isNew] = known.try_emplace(std::u32string(word), -1);
        if (!isNew) return found->second;
        const int face = OpenSystemFont(word, bold);
        const auto has = [&](char32_t letter) { return FT_Get_Char_Index(faces_[face].font, letter) != 0; };
        return found->second = face >= 0 && std::ranges::all_of(word, has) ? face : -1;
    }

    // Opens the font's files for this weight on the first call and then asks them in order.
    // Returns -1 if none has the letter.
    int FaceIn(Font& font, char32_t letter, bool bold) {
        if (!std::exchange(font.isOpen[bold], true)) {
            const std::filesystem::path folder = Files::BakedFolder() / "fonts" / font.name;
            // Takes the error of a folder that isn't there; without it the iterator would throw.
            // The list then stays empty and the next weight is tried, so a font without bold files
            // uses its usual ones.
            std::error_code none;
            for (const char* weight : {bold ? "bold" : "usual", "usual"}) {
                std::vector<std::string> files;
                for (const auto& entry : std::filesystem::directory_iterator(folder / weight, none)) files.push_back(entry.path());
                // Some letters are in several: "latin" before "latin-ext", so that a word needn't change.
                std::ranges::sort(files, {}, [](const std::string& file) { return std::pair(file.size(), file); });
                for (const std::string& file : files)
                    if (const int face = Open(file, 0); face >= 0) font.faces[bold].push_back(face);
                if (!files.empty()) break;
            }
        }
        const auto has = [&](int face) { return FT_Get_Char_Index(faces_[face].font, letter) != 0; };
        const auto found = std::ranges::find_if(font.faces[bold], has);
        return found == font.faces[bold].end() ? -1 : *found;
    }

    int Open(const std::string& file, int index) {
        // A file that is open already keeps its number, so a system font found for many words
        // takes one place in the list.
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
        // The shaper holds a reference of its own, and through it the FT_Face, so this one can be
        // given up.
        hb_face_destroy(tables);
        // Makes HarfBuzz answer in the font's own units, which Shape divides by units_per_EM.
        hb_font_set_scale(face.shaper, face.font->units_per_EM, face.font->units_per_EM);
        face.file = file;
        faces_.push_back(std::move(face));
        return int(faces_.size()) - 1;
    }

    // Returns the face nearest to the wish, or -1. It may lack some of the letters, so both
    // callers check.
    int OpenSystemFont(std::u32string_view word, bool bold) {
        FcPattern* wanted = FcPatternCreate();
        FcCharSet* letters = FcCharSetCreate();
        for (char32_t letter : word) FcCharSetAddChar(letters, letter);
        FcPatternAddCharSet(wanted, FC_CHARSET, letters);
        FcPatternAddString(wanted, FC_FAMILY, reinterpret_cast<const FcChar8*>("sans"));
        FcPatternAddInteger(wanted, FC_WEIGHT, bold ? FC_WEIGHT_BOLD : FC_WEIGHT_DEMIBOLD);
        FcPatternAddBool(wanted, FC_SCALABLE, FcTrue);
        FcPatternAddBool(wanted, FC_COLOR, FcFalse);
        // Fontconfig wants both substitutions done before FcFontMatch.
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
        // The path belongs to this pattern, so it is destroyed only after Open has made its own
        // copy.
        if (found) FcPatternDestroy(found);
        FcCharSetDestroy(letters);
        FcPatternDestroy(wanted);
        return face;
    }

    // On a worker. FreeType's own things belong to one thread each.
    void DrawAhead(int wanted, int face, const std::string& file, const std::vector<unsigned>& glyphs) {
        FT_Library freeType = nullptr;
        FT_Face font = nullptr;
        FT_Init_FreeType(&freeType);
        if (!FT_New_Face(freeType, file.c_str(), 0, &font))
            for (const unsigned glyph : glyphs) {
                if (drawnAheadFor_ != wanted) break;  // another language by now
                // Drawn before the lock is taken, so that Picture waits for no more than the move
                // into the map.
                DistanceField distances = Draw(font, glyph);
                const std::scoped_lock lock(drawnLock_);
                drawn_[{face, glyph}] = std::move(distances);
            }
        // Closes the face along with the library.
        FT_Done_FreeType(freeType);
    }

    DistanceField TakeDrawn(int face, unsigned glyph) {
        {
            const std::scoped_lock lock(drawnLock_);
            // Taken out and not copied: a picture drawn ahead serves once, and after that the
            // texture has it.
            if (auto ahead = drawn_.extract({face, glyph})) return std::move(ahead.mapped());
        }
        // Not drawn ahead, or not yet: it is drawn here, with the lock already released.
        return Draw(faces_[face].font, glyph);
    }

    // Uses no member of Library, so a worker may call it with its own FT_Face.
    static DistanceField Draw(FT_Face font, unsigned glyph) { return DistanceField::Of(OutlineOf(font, glyph), kReachTexels); }

    // If loading or rendering fails the size stays 0, from which DistanceField::Of makes an empty
    // field.
    static ShapeOutline OutlineOf(FT_Face font, unsigned glyph) {
        ShapeOutline shape;
        FT_Set_Pixel_Sizes(font, 0, unsigned(kLetterSize));
        if (FT_Load_Glyph(font, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP)) return shape;
        // Must be read before FT_Render_Glyph, which turns the glyph into a bitmap.
        if (font->glyph->format == FT_GLYPH_FORMAT_OUTLINE) shape.pieces = PiecesOf(font->glyph->outline);
        if (FT_Render_Glyph(font->glyph, FT_RENDER_MODE_NORMAL)) return shape;
        const FT_Bitmap& bitmap = font->glyph->bitmap;
        shape.width = int(bitmap.width);
        shape.height = int(bitmap.rows);
        shape.left = font->glyph->bitmap_left;
        shape.top = font->glyph->bitmap_top;
        // Row by row, because pitch, the step from one row to the next, may be more than the
        // width.
        for (int y = 0; y < shape.height; ++y)
            shape.coverage.insert(shape.coverage.end(), bitmap.buffer + y * bitmap.pitch,
                                  bitmap.buffer + y * bitmap.pitch + shape.width);
        return shape;
    }

    // Rows of letters, filled from the left.
    Vec2 Reserve(int width, int height) {
        if (x_ + width > kPageSize) {
            x_ = 0;
            y_ += row_ + 1;
            row_ = 0;
        }
        if (pages_.empty() || y_ + height > kPageSize) {
            // Zero means far outside, so the gaps between letters draw nothing.
            const std::vector<std::uint8_t> empty(kPageSize * kPageSize);
            pages_.push_back(std::make_unique<Texture>(kPageSize, kPageSize, TextureOptions{.format = TextureFormat::Single}, empty.data()));
            x_ = y_ = row_ = 0;
        }
        const Vec2 at(x_, y_);
        x_ += width + 1;
        row_ = std::max(row_, height);
        return at;
    }

    static constexpr std::size_t kSparePages = 3;

    FT_Library freeType_ = nullptr;
    std::vector<Face> faces_;
    std::vector<Font> fonts_;
    std::unordered_map<char32_t, Place> faceOf_[2];
    std::unordered_map<std::u32string, int> systemFaceOf_[2];
    std::vector<std::unique_ptr<Texture>> pages_;
    std::size_t mostPages_ = kSparePages;
    bool isBegunAnew_ = false;
    int x_ = 0, y_ = 0, row_ = 0;

    // Atomic because workers compare it between glyphs without taking the lock.
    std::atomic<int> drawnAheadFor_ = 0;
    std::mutex drawnLock_;
    std::map<std::pair<int, unsigned>, DistanceField> drawn_;  // drawnLock_
};

Library& TheLibrary() {
    static Library& library = *new Library();  // lives as long as the process: textures may outlast statics
    return library;
}

[[maybe_unused]] const SignalToken followLanguage = Language::OnChange().Add([] {
    // Latin letters are drawn in no time.
    std::set<char32_t> others;
    // Cyrillic begins at 0x400; what is below is left to Picture. The set keeps each letter once,
    // however often the texts use it.
    for (char32_t letter : Utf8ToLetters(Language::AllTexts()))
        if (letter >= 0x400) others.insert(letter);
    Fonts::DrawAhead(std::u32string(others.begin(), others.end()));
});

}  // namespace

const Metrics& Line() { return TheLibrary().line; }
void FacesFor(std::u32string_view word, bool bold, int* faces) { TheLibrary().FacesFor(word, bold, faces); }
const Letter& Picture(int face, unsigned glyph) { return TheLibrary().Picture(face, glyph); }
void DrawAhead(std::u32string_view letters) { TheLibrary().DrawAhead(letters); }
void PictureIsDone() { TheLibrary().PictureIsDone(); }
RectArea Extent(int face, unsigned glyph) { return TheLibrary().Extent(face, glyph); }

unsigned ScriptOf(char32_t letter) {
    const hb_script_t script = hb_unicode_script(hb_unicode_funcs_get_default(), letter);
    // Digits, blanks and accents that take on the script of their neighbours give 0, as they have
    // none of their own.
    return script == HB_SCRIPT_COMMON || script == HB_SCRIPT_INHERITED ? 0 : unsigned(script);
}

void Shape(std::u32string_view text, int first, int count, int face, bool rightToLeft,
           std::vector<PlacedGlyph>& into) {
    // One buffer serves all calls, so two threads must not shape at once.
    static hb_buffer_t* buffer = hb_buffer_create();
    const Face& font = TheLibrary().At(face);
    hb_buffer_reset(buffer);
    // HarfBuzz gets the whole text and shapes only the part. It thus sees the neighbours, on which
    // the form of an Arabic letter depends, and its clusters are places in the whole text.
    hb_buffer_add_utf32(buffer, reinterpret_cast<const std::uint32_t*>(text.data()), int(text.size()), first, count);
    hb_buffer_set_direction(buffer, rightToLeft ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    // Fills in script and language; the direction set above stays.
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(font.shaper, buffer, nullptr, 0);
    unsigned glyphCount;
    const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer, &glyphCount);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &glyphCount);
    const float unit = 1.0f / font.font->units_per_EM;
    // Glyphs come from left to right as they are seen, so in a run from right to left the clusters
    // fall.
    for (unsigned i = 0; i < glyphCount; ++i) {
        // A blank keeps its width: before a V our font leaves a third of it, and two words become one.
        const bool isBlank = text[glyphs[i].cluster] == U' ';
        const int width = isBlank ? hb_font_get_glyph_h_advance(font.shaper, glyphs[i].codepoint) : places[i].x_advance;
        into.push_back({glyphs[i].codepoint, int(glyphs[i].cluster), width * unit, places[i].x_offset * unit,
                        places[i].y_offset * unit});
    }
}

// One level for each letter, even for left to right and odd for right to left: two Latin letters
// and then two Hebrew ones give 0 0 1 1. An empty result means that all runs from left to right,
// or that FriBidi failed.
std::vector<signed char> Directions(std::u32string_view paragraph) {
    // Hebrew is the first script in the table that runs from right to left.
    if (std::none_of(paragraph.begin(), paragraph.end(), [](char32_t c) { return c >= 0x590; })) return {};
    const int count = int(paragraph.size());
    const auto* letters = reinterpret_cast<const FriBidiChar*>(paragraph.data());
    std::vector<FriBidiCharType> types(count);
    std::vector<FriBidiBracketType> brackets(count);
    fribidi_get_bidi_types(letters, count, types.data());
    fribidi_get_bracket_types(letters, count, types.data(), brackets.data());
    // Lets the first letter that has a direction decide for the paragraph.
    FriBidiParType direction = FRIBIDI_PAR_ON;
    std::vector<signed char> levels(count);
    if (!fribidi_get_par_embedding_levels_ex(types.data(), brackets.data(), count, &direction, levels.data()) ||
        std::all_of(levels.begin(), levels.end(), [](signed char level) { return level == 0; }))
        return {};
    return levels;
}

bool BeginsRight(const std::vector<signed char>& directions) {
    // The lowest level is the paragraph's own: Latin words within Hebrew give levels 1 and 2, so 1
    // and true; Hebrew within Latin gives 0 and 1, so false.
    return !directions.empty() && *std::ranges::min_element(directions) % 2 == 1;
}

// Where each sign begins that a reader takes for one: an e, a combining accent and an x give 0 and
// 2.
std::vector<std::size_t> SignStarts(std::u32string_view text) {
    // A font without letters joins none for their looks, as others do in "ffi".
    static hb_font_t* plain = hb_font_create(hb_face_create(nullptr, 0));
    hb_buffer_t* buffer = hb_buffer_create();
    hb_buffer_add_utf32(buffer, reinterpret_cast<const std::uint32_t*>(text.data()), int(text.size()), 0, int(text.size()));
    // Set for every script, so that the clusters rise and a repeated one always directly follows
    // its like.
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
