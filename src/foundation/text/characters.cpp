/*
 * Walks UTF-8 text by its bytes: a character is one byte plus the continuation bytes that follow
 * it. NextCharacter makes that cut, FirstCharacters and SkipBlanks step forward by its results,
 * and Trim also walks backward from the end. The views returned point into the caller's buffer,
 * which must outlive them.
 */
#include "foundation/text/characters.h"

#include <algorithm>

namespace talmo {
namespace {
// Continuation bytes have 10 as their top two bits, so the mask leaves 0x80.
bool IsInner(char byte) { return (byte & 0xC0) == 0x80; }
}

int CharacterCount(std::string_view text) {
    return int(std::count_if(text.begin(), text.end(), [](char byte) { return !IsInner(byte); }));
}

std::string_view FirstCharacters(std::string_view text, int count) {
    std::size_t size = 0;
    // Stops early when the text runs out; a count of zero or less gives an empty view.
    for (; count > 0 && size < text.size(); --count) size += NextCharacter(text.substr(size)).size();
    return text.substr(0, size);
}

std::string_view NextCharacter(std::string_view text) {
    std::size_t size = text.empty() ? 0 : 1;
    while (size > 0 && size < text.size() && IsInner(text[size])) ++size;
    return text.substr(0, size);
}

bool IsBlank(std::string_view character) {
    if (character.size() == 1) return character[0] == ' ' || (character[0] >= '\t' && character[0] <= '\r');
    static constexpr std::string_view kOthers[] = {
        "\u0085", "\u00A0", "\u1680", "\u2000", "\u2001", "\u2002", "\u2003", "\u2004", "\u2005", "\u2006",
        "\u2007", "\u2008", "\u2009", "\u200A", "\u2028", "\u2029", "\u202F", "\u205F", "\u3000"};
    return std::find(std::begin(kOthers), std::end(kOthers), character) != std::end(kOthers);
}

std::string_view SkipBlanks(std::string_view text) {
    while (true) {
        std::string_view next = NextCharacter(text);
        if (next.empty() || !IsBlank(next)) return text;
        text.remove_prefix(next.size());
    }
}

std::string_view Trim(std::string_view text) {
    text = SkipBlanks(text);
    while (!text.empty()) {
        std::size_t last = text.size() - 1;
        while (last > 0 && IsInner(text[last])) --last;
        // From last on there is one whole character, so cutting there does not split it.
        if (!IsBlank(text.substr(last))) break;
        text = text.substr(0, last);
    }
    return text;
}

std::string UpperCase(std::string text) {
    // The bytes of longer UTF-8 characters lie outside a to z and pass unchanged.
    for (char& letter : text)
        if (letter >= 'a' && letter <= 'z') letter += 'A' - 'a';
    return text;
}

}  // namespace talmo
