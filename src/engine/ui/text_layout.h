#pragma once
// Turns a text into placed letters. Knows nothing of the screen.
#include <array>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/type.h"

namespace talmo {

class Sprite;

ENUM(TextAlign, Left, Center, Right, Start);  // Start is where reading begins: right for Arabic, else left
ENUM(TextAnchor, Top, Middle, Bottom);
ENUM(TextOverflow, Show, Cut, Dots);  // Cut and Dots drop what does not fit into the rectangle

struct TextRequest {
    std::string_view text;
    float size = 44;
    float minSize = 0;  // above 0: as large as fits, between the two
    float width = 0, height = 0;  // 0: unbounded
    TextAlign align = TextAlign::Left;
    TextAnchor anchor = TextAnchor::Top;
    TextOverflow overflow = TextOverflow::Show;
    bool wrap = false;
    bool tags = true;
    bool bold = false;
    float lineSpacing = 1;
    float letterSpacing = 0;
    std::span<const Sprite> sprites;  // what <sprite=0> and its like stand for
};

// One drawn character or inline picture, in reading order of the screen.
struct TextCharacter {
    int index = 0;     // of its character in the text without tags
    int line = 0;
    int face = 0;      // for Fonts::Picture
    unsigned glyph = 0;
    std::string sprite;   // in place of a glyph
    float size = 0;
    float baseline = 0;
    std::array<Vec3, 4> corners{};  // bottom left, top left, top right, bottom right; without room for outlines
    bool visible = true;            // blanks are not
    bool tinted = false;            // <color> was set
    Color color;
    float left = 0, advance = 0;    // its place on the line
    float slant = 0;
};

struct TextStrike {
    float left, right, y, thickness;
    Color color;
    bool tinted;
};

struct TextLine {
    float left = 0, width = 0, baseline = 0;
    int first = 0, count = 0;  // characters
};

struct TextLayout {
    std::vector<TextCharacter> characters;
    std::vector<TextLine> lines;
    std::vector<TextStrike> strikes;
    Vec2 size{0};       // width of the widest line, height of all lines
    float fontSize = 0;  // after fitting
    bool complete = true;  // false when something was cut
    bool torn = false;     // a line ends within a word, which is longer than its room

    RectArea Bounds() const;  // of the drawn characters
};

// y grows upwards; (0, 0) is the top left corner of the area that `width` and `height` give.
TextLayout LayOutText(const TextRequest& request);
Vec2 MeasureText(const TextRequest& request);

}  // namespace talmo
