/*
 * Checks two readers of text: JSON packed with gzip and Base64, and a parser for lists of float
 * lists. Two classes do the packing, and each has to read what the other wrote; on bad input both
 * return an empty text, but just one of them logs an error. The parser throws a FormatError with
 * an exact message, while the function that moves the first point takes whatever numbers it finds.
 */
#include <gtest/gtest.h>

#include "engine/core/codec.h"
#include "engine/core/log.h"
#include "foundation/codec/json_compress.h"
#include "foundation/codec/json_float_list_parser.h"

namespace talmo {
namespace {

TEST(CompressedJson, GivesBackWhatWasPacked) {
    std::string large;
    // Makes more than 20 MB of text. 7919 shares no factor with 1000, so the numbers run through
    // all of 0 to 999 in mixed order: 0, 919, 838 and so on.
    for (int i = 0; large.size() < 20'000'000; ++i) large += R"({"id":"Cake_)" + std::to_string(i % 1000 * 7919 % 1000) + "\"},";
    // The length is given for the text that starts with a zero byte, as it would otherwise end
    // there.
    for (const std::string& text : {std::string("{}"), std::string("{\"name\":\"Đặng 🍰\"}"), std::string("\0x", 2), large}) {
        EXPECT_EQ(JsonCompress::Decompress(JsonCompressing::Compressing(text)), text);
        EXPECT_EQ(JsonCompressing::Decompressing(JsonCompress::Compress(text)), text);
    }
    // As another program packed it, with a byte-order mark in front.
    EXPECT_EQ(JsonCompress::Decompress("H4sIAAAAAAACA6tWMlKyMq4FADZ7nhsHAAAA"), "{\"2\":3}");
    EXPECT_EQ(JsonCompress::Decompress(Codec::Base64(Codec::Gzip("\xEF\xBB\xBF{}"))), "{}");
}

TEST(CompressedJson, FailsWithNothing) {
    const std::string packed = JsonCompress::Compress(R"({"items":[1,2,3,4,5,6,7,8,9]})");
    std::string damaged = *Codec::FromBase64(packed);
    // One byte in the middle is changed, so the gzip header stays whole and the damage shows up
    // during unpacking.
    damaged[damaged.size() / 2] ^= 0x55;
    struct Case { std::string text; int errors; };
    // An empty text counts as nothing to do, not as an error. The last case keeps about half of
    // the text, cut to a multiple of four characters: it is still valid Base64, and what fails is
    // the gzip data that ends too soon.
    const Case cases[] = {{"", 0},
                          {"abc", 1},
                          {"not Base64!!", 1},
                          {Codec::Base64("plain bytes"), 1},
                          {Codec::Base64(damaged), 1},
                          {packed.substr(0, packed.size() / 8 * 4), 1}};
    for (const Case& c : cases) {
        SCOPED_TRACE(c.text);
        int errors = 0;
        Log::Sink sink([&](const LogLine& line) { errors += line.level == LogLevel::Error; });
        EXPECT_EQ(JsonCompressing::Decompressing(c.text), "");
        // Checked between the two calls, so that any error counted later comes from the second
        // one.
        EXPECT_EQ(errors, 0);
        EXPECT_EQ(JsonCompress::Decompress(c.text), "");
        EXPECT_EQ(errors, c.errors);
    }
    EXPECT_EQ(JsonCompress::Compress(""), "");
}

TEST(FloatLists, AreReadOrRefused) {
    using Lists = std::vector<std::vector<float>>;
    // Spaces, a comma before a closing bracket and text after the end are accepted. Numbers too
    // small for a float become 0 instead of failing, and a negative zero compares equal to it.
    const std::pair<std::string, Lists> good[] = {
        {"[[1,2,3],[0,90,0],[1,1,1]]", {{1, 2, 3}, {0, 90, 0}, {1, 1, 1}}},
        {" [ [ -1.5 , 2e1 ,] , ] and more", {{-1.5, 20}}}, {"[]", {}}, {"[[]]", {{}}}, {"\u00A0[[+1]]", {{1}}},
        {"[[1e-50,-2E-400]]", {{0, 0}}}};  // as a rotation may come out
    for (const auto& [text, lists] : good) EXPECT_EQ(JsonFloatListParserOptimized::Parse(text), lists) << text;

    // A value runs up to the next separator, which is why "1-2" is reported whole. A comma may
    // stand last, but two in a row leave an empty value, and that is refused.
    const std::pair<std::string, std::string> bad[] = {
        {"", "Expected '[' at the beginning of the JSON array."},
        {"[[1,2,3] [4]]", "Expected ']' at the end of the JSON array."},
        {"[1,2]", "Expected '[' at the beginning of the inner array."},
        {"[[1 2]]", "Expected ']' at the end of the inner array."},
        {"[[1", "Expected ']' at the end of the inner array."},
        {"[[1,,2]]", "Invalid float value: "},
        {"[[1-2]]", "Invalid float value: 1-2"}};
    for (const auto& [text, message] : bad) {
        try {
            JsonFloatListParserOptimized::Parse(text);
            ADD_FAILURE() << text;
        } catch (const FormatError& error) {
            EXPECT_EQ(error.what(), message);
        }
    }
}

TEST(FloatLists, MoveTheirFirstPoint) {
    // The result has three groups of three. Missing numbers become 0 and those after the ninth are
    // dropped. In "1.2.3 4" the first piece is no number, so 4 becomes x and gives 4 + 10 = 14.
    // Results are written with seven digits: 10.123456789 becomes 10.12346.
    const std::pair<std::string, std::string> cases[] = {
        {"[[1,2,3],[0,0,0],[1,1,1]]", "[[11,2,2],[0,0,0],[1,1,1]]"},
        {"[[0.5,-2.25,1e1]]", "[[10.5,-2.25,9],[0,0,0],[0,0,0]]"},
        {"1.2.3 4", "[[14,0,-1],[0,0,0],[0,0,0]]"},  // what is no number takes no place
        {"", "[[10,0,-1],[0,0,0],[0,0,0]]"},
        {"[[0.123456789,20000000,0],[1,2,3],[4,5,6],[7]]", "[[10.12346,2E+07,-1],[1,2,3],[4,5,6]]"}};
    for (const auto& [text, moved] : cases)
        EXPECT_EQ(JsonFloatListParserOptimized::AddOffsetToFirstVector3(text, {10, 0, -1}), moved);
}

}  // namespace
}  // namespace talmo
