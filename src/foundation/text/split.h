#pragma once
// Texts that hold lists.
#include <algorithm>
#include <optional>
#include <string_view>
#include <utility>
#include <vector>

#include "foundation/text/any_text.h"

namespace talmo {

// All pieces, empty ones too; an empty text is one empty piece. The pieces point into the text.
inline std::vector<std::string_view> Split(std::string_view text, char separator) {
    std::vector<std::string_view> pieces;
    for (std::size_t from = 0;;) {
        const std::size_t to = text.find(separator, from);
        pieces.push_back(text.substr(from, to - from));
        if (to == text.npos) return pieces;
        from = to + 1;
    }
}

// Whether one of the pieces is this text; an empty list holds the empty text.
inline bool IsInList(std::string_view list, char separator, std::string_view wanted) {
    const auto pieces = Split(list, separator);
    return std::find(pieces.begin(), pieces.end(), wanted) != pieces.end();
}

// Without the empty ones.
inline std::vector<std::string_view> SplitFilled(std::string_view text, char separator) {
    auto pieces = Split(text, separator);
    std::erase_if(pieces, [](std::string_view piece) { return piece.empty(); });
    return pieces;
}

// The pieces that are whole numbers.
inline std::vector<int> SplitInts(std::string_view text, char separator) {
    std::vector<int> numbers;
    for (std::string_view piece : Split(text, separator))
        if (auto number = ParseInt(piece)) numbers.push_back(*number);
    return numbers;
}

inline std::optional<std::pair<int, int>> ReadPair(std::string_view text, char separator) {
    const auto parts = Split(text, separator);
    const auto first = ParseInt(parts[0]), second = parts.size() > 1 ? ParseInt(parts[1]) : std::nullopt;
    return first && second ? std::optional(std::pair(*first, *second)) : std::nullopt;
}

// "3,5": from 3 to 5.
inline std::pair<int, int> ReadRange(std::string_view text, std::pair<int, int> otherwise) {
    return ReadPair(text, ',').value_or(otherwise);
}

}  // namespace talmo
