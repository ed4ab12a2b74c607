/*
 * Exercises the small helpers for rounding, number and text formatting, collection comparison,
 * ring ranges, interpolation, chance, reward merging and vectors, together with the expression
 * parser and the tagged logger. Most tests walk a table of inputs and expected results, and the
 * tables hold the edge cases that define each rule. The chance tests use tolerances wide enough
 * for random results.
 */
#include <gtest/gtest.h>

#include "engine/core/log.h"
#include "foundation/codec/json_extension.h"
#include "foundation/common/core_extensions.h"
#include "foundation/common/math_parser.h"
#include "foundation/common/math_utils.h"
#include "foundation/common/some_common_function.h"
#include "foundation/common/vectors.h"
#include "foundation/text/c_log.h"

namespace talmo {
namespace {

TEST(Rounding, HasThreeRules) {
    struct Case { double value; int precision; float asFloat; double asDouble; };
    // Floats round a tie to the even digit and doubles round it away from zero: 0.125 becomes 0.12
    // or 0.13, and 2.5 becomes 2 or 3.
    const Case cases[] = {
        {2.675, 2, 2.68f, 2.68},  // seven digits of a float make it a tie again
        {2.665, 2, 2.66f, 2.67},
        {0.125, 2, 0.12f, 0.13},
        {-0.125, 2, -0.12f, -0.13},
        {2.5, 0, 2, 3},
        {3.5, 0, 4, 4},
        {1234567, 2, 1234567, 1234567},
        {0.0004, 3, 0, 0},
        {99.9996, 3, 100, 100},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.value);
        EXPECT_EQ(CoreExtensions::Round(float(c.value), c.precision), c.asFloat);
        EXPECT_DOUBLE_EQ(CoreExtensions::Round(c.value, c.precision), c.asDouble);
    }
    std::vector<double> numbers{0.0625, 0.1875, 2.5, 1.23456};
    // The third rule: JSON output rounds doubles to three places with ties to even, so 0.0625
    // gives 0.062 and not 0.063.
    EXPECT_EQ(Json::Write(numbers, JsonExtension::JsonWriteRoundFloatSettings), "[0.062,0.188,2.5,1.235]");
    FloatRoundConverter converter(3);
    EXPECT_EQ(converter.WriteJson(0.0625), Value(0.062));
    EXPECT_TRUE(converter.WriteJson(std::nullopt).IsNull());
    // The converter works in one direction only, so reading through it is an error.
    EXPECT_THROW(converter.ReadJson(1), std::logic_error);
    EXPECT_EQ(CoreExtensions::Round(INFINITY, 2), INFINITY);
}

TEST(Numbers, AreWrittenShort) {
    // Digits are cut and not rounded, so 12999 gives 12,9K and never 13K. A zero after the comma
    // is dropped, and numbers below 10000, negative ones included, stay as they are.
    const std::pair<int, std::string> shortForms[] = {
        {-20000, "-20000"}, {9999, "9999"}, {10000, "10K"}, {12345, "12,3K"}, {12999, "12,9K"}, {999999, "999,9K"},
        {1000000, "1M"}, {1234567, "1,2M"}, {999999999, "999,9M"}, {1000000000, "1B"}, {2147483647, "2,1B"}};
    for (const auto& [number, text] : shortForms) EXPECT_EQ(SomeCommonFunction::NumberFormatShort(number), text);

    // Only the last three digits are set apart, however long the number is, and negative numbers
    // get no comma.
    const std::pair<int, std::string> plainForms[] = {{999, "999"}, {-5000, "-5000"}, {1234, "1,234"}, {1234567, "1234,567"}};
    for (const auto& [number, text] : plainForms) EXPECT_EQ(SomeCommonFunction::NumberFormat(number), text);

    // A part that is zero is left out, and hours do not turn into days: 1440 minutes stay 24h.
    const std::pair<int, std::string> minutes[] = {{45, "45m"}, {60, "1h"}, {90, "1h30m"}, {1440, "24h"}};
    for (const auto& [number, text] : minutes) EXPECT_EQ(SomeCommonFunction::GetTimeValueTMPFromMinutes(number), text);

    // Half of 255 is 127.5, which rounds up to 128, or 80 in hexadecimal.
    EXPECT_EQ(SomeCommonFunction::ColorToHex({1, 0.5f, 0}), "#FF8000");
}

TEST(Texts, AreCutAndPaddedByCharacter) {
    struct Case { std::string text; int length; std::string cut; std::string padded; };
    // Lengths count characters and not bytes, which the accented texts show. The two dots are part
    // of the length, so 5 leaves three letters, and at length 2 there is no room for them. Padding
    // only adds spaces and never shortens.
    const Case cases[] = {
        {"abcdef", 4, "ab..", "abcdef"}, {"abcdef", 2, "ab", "abcdef"}, {"abc", 3, "abc", "abc"}, {"", 2, "", "  "},
        {"Đặng Văn", 5, "Đặn..", "Đặng Văn"}, {"été", 5, "été", "été  "}};
    for (const Case& c : cases) {
        EXPECT_EQ(CoreExtensions::TruncateWithDots(c.text, c.length), c.cut);
        EXPECT_EQ(CoreExtensions::PadToLength(c.text, c.length), c.padded);
    }
}

TEST(Collections, CompareByContent) {
    using List = std::vector<std::string>;
    // Lists match when their sizes agree and they hold the same values. How often a value occurs
    // does not matter, so a, b, a equals b, b, a.
    EXPECT_TRUE(CoreExtensions::AreListStringEquals(List{"a", "b", "a"}, List{"b", "b", "a"}));
    EXPECT_FALSE(CoreExtensions::AreListStringEquals(List{"a"}, List{"a", "a"}));
    EXPECT_FALSE(CoreExtensions::AreListStringEquals(List{"a"}, List{"b"}));
    // Two missing lists are equal, while a missing dictionary differs from a present one.
    EXPECT_TRUE(CoreExtensions::AreListStringEquals(nullptr, nullptr));
    Dict<int> one, two;
    one["a"] = 1, one["b"] = 2;
    two["b"] = 2, two["a"] = 1;
    EXPECT_TRUE(CoreExtensions::AreDicStringIntEquals(one, two));
    two["a"] = 3;
    EXPECT_FALSE(CoreExtensions::AreDicStringIntEquals(one, two));
    EXPECT_FALSE(CoreExtensions::AreDicStringIntEquals(&one, nullptr));
}

TEST(Rings, GiveRunsOfPlaces) {
    using MathUtils::IndexRanges;
    struct Case { int n, start, amount; IndexRanges forward, backward; };
    // From 6 in a ring of 8, four places forward are 6, 7, 0, 1, which splits into two runs at the
    // end of the ring. Backward they are 6, 5, 4, 3, a single run with its higher end first. A
    // start of -1 wraps to 7.
    const Case cases[] = {
        {8, 6, 4, {{6, 7}, {0, 1}}, {{6, 3}}},
        {8, -1, 2, {{7, 7}, {0, 0}}, {{7, 6}}},
        {8, 1, 4, {{1, 4}}, {{1, 0}, {7, 6}}},
        {0, 1, 4, {}, {}},
        {8, 1, 0, {}, {}}};
    for (const Case& c : cases) {
        EXPECT_EQ(MathUtils::GetCircleRanges(c.n, c.start, c.amount), c.forward);
        EXPECT_EQ(MathUtils::GetCircleRangesReverse(c.n, c.start, c.amount), c.backward);
    }
    // An index is hidden when it lies inside one of the runs. The flag tells that the runs go
    // backward, with the larger bound first.
    EXPECT_TRUE(MathUtils::IsIndexHidden(0, false, cases[0].forward));
    EXPECT_FALSE(MathUtils::IsIndexHidden(2, false, cases[0].forward));
    EXPECT_TRUE(MathUtils::IsIndexHidden(7, true, cases[2].backward));
    EXPECT_FALSE(MathUtils::IsIndexHidden(2, true, cases[2].backward));
}

TEST(Mapping, AnglesAndCurves) {
    EXPECT_FLOAT_EQ(MathUtils::Map(5, 0, 10, 100, 200), 150);
    // A source range without width would mean dividing by zero, so the start of the target range
    // is returned.
    EXPECT_FLOAT_EQ(MathUtils::Map(5, 3, 3, 100, 200), 100);
    EXPECT_FLOAT_EQ(MathUtils::MapClamped(20, 0, 10, 200, 100), 100);
    EXPECT_FLOAT_EQ(MathUtils::NormalizeAngle(-90), 270);
    EXPECT_FLOAT_EQ(MathUtils::NormalizeAngle(720), 0);
    // Adding 360 to so small a negative angle gives exactly 360 in float, which must still come
    // out below 360.
    EXPECT_LT(MathUtils::NormalizeAngle(-1e-6f), 360);
    // At 0.5 the four points weigh 1/8, 3/8, 3/8 and 1/8, so x = 1.5 + 0.5 = 2 and y = 1.5 + 1.5 =
    // 3.
    Vec3 middle = MathExtensions::CubicBezier({0, 0, 0}, {0, 4, 0}, {4, 4, 0}, {4, 0, 0}, 0.5f);
    EXPECT_EQ(middle, Vec3(2, 3, 0));
}

TEST(Chance, FollowsItsRate) {
    int hits = 0;
    for (int i = 0; i < 10'000; ++i) {
        EXPECT_FALSE(SomeCommonFunction::GetBooleanByRate(0));
        EXPECT_TRUE(SomeCommonFunction::GetBooleanByRate(100));
        hits += SomeCommonFunction::GetBooleanByRate(30);
    }
    // The standard deviation is about 46, so a margin of 300 practically never fails by chance.
    EXPECT_NEAR(hits, 3000, 300);

    // Every order of three comes about equally often.
    std::map<std::vector<int>, int> orders;
    for (int i = 0; i < 6000; ++i) {
        std::vector<int> list{1, 2, 3};
        SomeCommonFunction::Shuffle(list);
        ++orders[list];
    }
    ASSERT_EQ(orders.size(), 6u);
    // Each of the six orders is expected 1000 times with a deviation of about 29. A biased shuffle
    // would favour some of them.
    for (const auto& [order, count] : orders) EXPECT_NEAR(count, 1000, 200);
}

TEST(Rewards, OfOneKindBecomeOne) {
    struct Reward {
        std::string rewardType;
        int quantity;
        int form;
        std::int64_t expiration;
    };
    // Rewards merge when both type and form agree: 10 + 5 coins make 15 and keep the first
    // expiration, 7, while the coin of form 2 stays apart. The results keep the order in which
    // each kind first appears.
    std::vector<Reward> merged = SomeCommonFunction::GetCollapseRewards(
        std::vector<Reward>{{"Coin", 10, 0, 7}, {"SizeUp", 1, 0, -1}, {"Coin", 5, 0, 9}, {"Coin", 1, 2, -1}});
    ASSERT_EQ(merged.size(), 3u);
    EXPECT_EQ(merged[0].quantity, 15);
    EXPECT_EQ(merged[0].expiration, 7);
    EXPECT_EQ(merged[1].rewardType, "SizeUp");
    EXPECT_EQ(merged[2].form, 2);
}

TEST(Vectors, MeetTheirLists) {
    EXPECT_EQ(Vec3Int(std::vector<int>{1, 2}), Vec3Int(1, 2, 0));
    EXPECT_EQ(Vec3Int(1, 2, 3).ToString(), R"({"x":1,"y":2,"z":3})");
    EXPECT_EQ(Vec2Int(4, 5).ToVec3Int().ToList(), (std::vector<int>{4, 5, 0}));
    Vec3Float rounded(1.23456f, 0.0625f, 2);
    rounded.Round(3);
    EXPECT_EQ(rounded, Vec3Float(1.235f, 0.062f, 2));
    EXPECT_EQ(CoreExtensions::Clone(Vec3Int(1, 2, 3)), Vec3Int(1, 2, 3));

    const std::vector<std::vector<int>> grid{{1, 2}, {3, 4}};
    // The pair is row and then column, or -1 twice when the value is not in the grid.
    EXPECT_EQ(SomeCommonFunction::FindElementIndex(grid, 3), std::pair(1, 0));
    EXPECT_EQ(SomeCommonFunction::FindElementIndex(grid, 9), std::pair(-1, -1));
}

TEST(MathParser, EvaluatesOrSaysWhy) {
    struct Case { std::string text; double value; std::string error; };
    // A minus at the start, after an opening bracket or right after an operator is the sign of a
    // number, so "2*-3" gives -6. With a space before it, as in "2 * -3", or in front of a
    // bracket, the expression is invalid.
    const Case cases[] = {
        {"2+3*4", 14, ""}, {"(2+3)*4", 20, ""}, {"10/4", 2.5, ""}, {"8-3-2", 3, ""}, {"-5+2", -3, ""},
        {"3*(-2)", -6, ""}, {"2*-3", -6, ""}, {" 1 + .5 ", 1.5, ""}, {"((7))", 7, ""}, {"2/(1-3)*4", -4, ""},
        {"1/0", 0, "Attempted to divide by zero."},
        {"(1+2", 0, "Mismatched parentheses"}, {"1+2)", 0, "Mismatched parentheses"},
        {"", 0, "Invalid expression"}, {"  ", 0, "Invalid expression"}, {"2 * -3", 0, "Invalid expression"},
        {"-(3)", 0, "Invalid expression"}, {"1 2", 0, "Invalid expression"},
        {"1.2.3", 0, "Invalid token: 1.2.3"}, {"2^3", 0, "Invalid character: ^"}, {"1,5", 0, "Invalid character: ,"},
        {"2×3", 0, "Invalid character: ×"}, {"nan", 0, "Invalid character: n"}};
    for (const Case& c : cases) {
        SCOPED_TRACE(c.text);
        // Starts at 99 to show that a failed evaluation writes 0.
        double value = 99;
        EXPECT_EQ(MathParser::TryEvaluate(c.text, value), c.error.empty());
        EXPECT_DOUBLE_EQ(value, c.value);
        try {
            EXPECT_DOUBLE_EQ(MathParser::Evaluate(c.text), c.value);
            // Reached only when nothing was thrown, so it fails for a case that should have ended
            // in an error.
            EXPECT_EQ(c.error, "");
        } catch (const std::exception& error) {
            EXPECT_EQ(error.what(), c.error);
        }
    }
    float rounded = 0;
    EXPECT_TRUE(MathParser::TryEvaluateFloat("2/3", 2, rounded));
    EXPECT_FLOAT_EQ(rounded, 0.67f);
    // A negative precision is refused: the Try form returns false, and the other one throws.
    EXPECT_FALSE(MathParser::TryEvaluateFloat("2/3", -1, rounded));
    EXPECT_THROW(MathParser::EvaluateFloat("2/3", -1), std::out_of_range);
    EXPECT_THROW(MathParser::EvaluateFloat("1/0"), std::invalid_argument);
    EXPECT_THROW(MathParser::ApplyOperator(1, 2, '%'), std::invalid_argument);
}

TEST(CLog, MarksItsLines) {
    std::vector<LogLine> lines;
    Log::Sink sink([&](const LogLine& line) { lines.push_back(line); });
    CLog::Log(42);
    // A null value is logged as an empty text, which leaves the tag and the space after it.
    CLog::LogError(nullptr);
    CLog::LogWarning("low");
    ASSERT_EQ(lines.size(), 3u);
    EXPECT_EQ(lines[0].text, "<color=#ffca38>[CLog]</color> 42");
    EXPECT_EQ(lines[1].text, "<color=#ffca38>[CLog]</color> ");
    EXPECT_EQ(lines[1].level, LogLevel::Error);
    EXPECT_EQ(lines[2].level, LogLevel::Warning);
}

}  // namespace
}  // namespace talmo
