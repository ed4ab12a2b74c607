#pragma once
// Where the letters that somebody writes stand on their label, and which of them lies at a place.
#include <string>
#include <vector>

#include "engine/core/math.h"

namespace talmo {

class Text;

class TextPlaces {
public:
    struct Letter {
        float from = 0, to = 0;  // reading begins at `from`
        float baseline = 0, size = 0;
        float Low() const;
        float High() const;
    };
    struct Cursor { float x = 0, low = 0, high = 0; };

    TextPlaces(Text& label, const std::u32string& written);  // of the label's words as they are now

    const std::vector<Letter>& Letters() const { return letters_; }
    Cursor CursorAt(std::size_t letter) const;
    std::size_t LetterAt(Vec2 onLabel) const;
    std::size_t LetterBeyond(std::size_t letter, int up) const;  // on the line above or below

private:
    Text& label_;
    std::vector<Letter> letters_;
    bool beginsRight_;
};

}  // namespace talmo
