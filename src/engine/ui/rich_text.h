#pragma once
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/math.h"

namespace talmo {

class Sprite;

// A text freed of its tags, and how each letter is to look.
struct RichText {
    struct Look {
        bool bold = false, italic = false, strike = false, tinted = false;
        Color color;
        float size = 0;   // in units, 0 where none was set
        float scale = 1;  // of the text's own size
        std::string sprite;
        bool operator==(const Look&) const = default;
    };
    static constexpr char32_t kSprite = 0xFFFC;
    static constexpr int kTab = 4;  // spaces

    std::u32string letters;
    std::vector<Look> looks;
    std::vector<std::uint16_t> lookOf;  // one a letter

    const Look& LookOf(std::size_t letter) const { return looks[lookOf[letter]]; }
    void Append(char32_t letter, std::uint16_t look) {
        if (letter == U'\t')
            for (int i = 1; i < kTab; ++i) Append(U' ', look);
        letters.push_back(letter == U'\t' ? U' ' : letter);
        lookOf.push_back(look);
    }
    void Cut(std::size_t count) {
        letters.resize(count);
        lookOf.resize(count);
    }

    // `numbered`: what <sprite=0> and its like stand for.
    static RichText Parse(std::string_view text, bool tags, std::span<const Sprite> numbered = {});
};

// Of each letter that a text without tags shows, which one of the text it begins with: an emoji shows as a single one.
std::vector<std::size_t> ShownLetters(std::string_view text);

// What somebody wrote, for the middle of a text with tags: it shows as it stands.
std::string WithoutMeaning(std::string_view written);

// For what a player wrote, such as a name, in a text with tags: it shows as it was written, whatever tags it looks like.
std::string Literally(std::string_view words);

// Broken bytes become U+FFFD.
std::u32string Utf8ToLetters(std::string_view text);
char32_t NextLetter(std::string_view text, std::size_t& at);
std::string LettersToUtf8(std::u32string_view letters);

}  // namespace talmo
