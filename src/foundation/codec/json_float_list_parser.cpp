/*
 * Turns JSON-like text of number lists into floats in one pass, without building a document first.
 * The reading functions share one string_view by reference, and each takes what it has read off
 * the front, so the nested lambdas carry on where the last one stopped. Parse is strict and throws
 * FormatError, while AddOffsetToFirstVector3 ignores the brackets and picks out whatever numbers
 * it finds.
 */
#include "foundation/codec/json_float_list_parser.h"

#include <array>

#include "foundation/text/any_text.h"
#include "foundation/text/characters.h"

namespace talmo::JsonFloatListParserOptimized {
namespace {

constexpr std::string_view kNumberCharacters = "0123456789+-.eE";

// "[", elements with "," between them, "]".
template <class ReadElement>
void ReadList(std::string_view& text, const char* noStart, const char* noEnd, ReadElement readElement) {
    text = SkipBlanks(text);
    if (!text.starts_with('[')) throw FormatError(noStart);
    // The first pass drops the '[' and later ones the ',', so one line serves both. An empty list,
    // or a comma right before ']', ends at the break.
    do {
        text.remove_prefix(1);
        text = SkipBlanks(text);
        if (text.empty() || text[0] == ']') break;
        readElement();
        text = SkipBlanks(text);
    } while (text.starts_with(','));
    if (!text.starts_with(']')) throw FormatError(noEnd);
    text.remove_prefix(1);
}

std::string_view TakeNumber(std::string_view& text) {
    std::string_view number = text.substr(0, text.find_first_not_of(kNumberCharacters));
    text.remove_prefix(number.size());
    return number;
}

}  // namespace

std::vector<std::vector<float>> Parse(std::string_view text) {
    std::vector<std::vector<float>> lists;
    ReadList(text, "Expected '[' at the beginning of the JSON array.", "Expected ']' at the end of the JSON array.", [&] {
        std::vector<float>& list = lists.emplace_back();
        list.reserve(3);
        ReadList(text, "Expected '[' at the beginning of the inner array.",
                 "Expected ']' at the end of the inner array.", [&] {
                     std::string_view number = TakeNumber(text);
                     auto value = ParseFloat(number);
                     if (!value) throw FormatError("Invalid float value: " + std::string(number));
                     list.push_back(*value);
                 });
    });
    return lists;
}

std::string AddOffsetToFirstVector3(std::string_view text, Vec3 offset) {
    std::array<float, 9> numbers{};
    // found moves on only for a readable number. A run that fails to parse has already been taken
    // off the text, so the loop still advances. Numbers that are missing stay 0.
    for (std::size_t found = 0; found < numbers.size();) {
        text.remove_prefix(std::min(text.find_first_of("0123456789-."), text.size()));
        if (text.empty()) break;
        if (auto value = ParseFloat(TakeNumber(text))) numbers[found++] = *value;
    }
    for (int i = 0; i < 3; ++i) numbers[i] += offset[i];

    std::string moved = "[[";
    for (std::size_t i = 0; i < numbers.size(); ++i) {
        // A new triple opens at indexes 3 and 6.
        if (i > 0) moved += i % 3 == 0 ? "],[" : ",";
        moved += GeneralText(numbers[i]);
    }
    return moved + "]]";
}

}  // namespace talmo::JsonFloatListParserOptimized
