#pragma once
// The only door to the font libraries. Lengths are shares of the letter size.
#include <memory>
#include <string_view>
#include <vector>

#include "engine/core/math.h"

namespace talmo {

class Texture;

namespace Fonts {

struct PlacedGlyph {
    unsigned glyph;
    int character;   // the first one that it stands for
    float advance, x, y;
};

// Ascent and descent are those of the game's font, whatever font a letter comes from.
struct Metrics {
    float ascent, descent;
    float Height() const { return ascent + descent; }
};
const Metrics& Line();

// The font files that have these letters. One font has them all, where there is such a one: the game's own come first, as
// content/fonts.yaml names them, then the system's.
void FacesFor(std::u32string_view word, bool bold, int* faces);
// Letters of different scripts are joined apart from each other; 0 for those that go with any.
unsigned ScriptOf(char32_t letter);

// Joins letters [first, first + count) of the text; glyphs come from left to right.
void Shape(std::u32string_view text, int first, int count, int face, bool rightToLeft,
           std::vector<PlacedGlyph>& into);

// Of each letter, how deep it is embedded: odd levels run from right to left. Empty when nothing does.
std::vector<signed char> Directions(std::u32string_view paragraph);
bool BeginsRight(const std::vector<signed char>& directions);

// Where each sign begins that a reader takes for one: an emoji with its skin, a letter with its marks.
std::vector<std::size_t> SignStarts(std::u32string_view text);

// A glyph in a texture of distances to the outline.
struct Letter {
    RectArea part;  // of the texture, from the top left
    RectArea box;   // around the glyph's origin, with room for outlines; empty for blanks
    const Texture* texture = nullptr;
};
inline constexpr float kReach = 1 / 6.0f;  // how far from the outline distances are known
inline constexpr int kReachTexels = 12;    // the same in the texture
const Letter& Picture(int face, unsigned glyph);  // holds until the picture of this frame is drawn
// Draws letters beside the main thread, so that the first text that shows them needn't wait.
void DrawAhead(std::u32string_view letters);
void PictureIsDone();  // letters of screens long gone make room
// The box of the glyph itself, without that room.
RectArea Extent(int face, unsigned glyph);

}  // namespace Fonts
}  // namespace talmo
