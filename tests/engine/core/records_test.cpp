/*
 * Writes records to JSON and reads them back, in a general dialect and in the engine's, and checks
 * what becomes of fields the text omits, of faulty text and of numbers. The records declared first
 * carry defaults, which lets a test tell a kept value from a fresh one. Reading returns an error
 * object that is false on success.
 */
#include "engine/core/json.h"
#include "core_test.h"

#include <clocale>

namespace talmo {
namespace {

ENUM(Fruit, Apple, Pear = 4, Plum)

struct Seed {
    RECORD(Seed)
    FIELD(int, weight) = 1;
};
struct Plant {
    RECORD(Plant)
    FIELD(std::string, name);
    // Written as h in the general dialect and as height in the engine's.
    FIELD_AS(int, height, "h") = 3;
};
using Counts = Dict<int>;
struct Tree : Plant {
    RECORD_FROM(Tree, Plant)
    FIELD(Fruit, fruit) = Fruit::Pear;
    FIELD(std::vector<Seed>, seeds);
    FIELD(std::shared_ptr<Seed>, first);
    FIELD(std::optional<float>, sweetness);
    FIELD(Counts, counts);
    FIELD(std::int64_t, planted) = 0;
    FIELD(bool, wild) = false;
    FIELD(Vec2, place){0};
};

TEST(Records, AreWrittenInBothDialects) {
    Tree tree;
    // The engine's dialect writes no null here: an unset first becomes a default Seed and an unset
    // sweetness becomes 0.
    EXPECT_EQ(Json::Write(tree, kEngineJson),
              R"({"name":"","height":3,"fruit":4,"seeds":[],"first":{"weight":1},"sweetness":0,"counts":{},)"
              R"("planted":0,"wild":false,"place":{"x":0,"y":0}})");
    tree.name = "Ol\"d \xC3\xA4";
    tree.seeds = {{2}, {}};
    tree.sweetness = 0.12345f;
    tree.counts["z"] = 1;
    // Added after z and expected after it: entries keep the order of insertion, not of the
    // alphabet.
    tree.counts["a"] = 2;
    tree.planted = 9007199254740993;  // more than a double can hold
    const std::string text = Json::Write(tree, {.floatDecimals = 3});
    EXPECT_EQ(text, R"({"name":"Ol\"d ä","h":3,"fruit":4,"seeds":[{"weight":2},{"weight":1}],"first":null,)"
                    R"("sweetness":0.123,"counts":{"z":1,"a":2},"planted":9007199254740993,"wild":false,)"
                    R"("place":{"x":0,"y":0}})");
    Tree back;
    ASSERT_FALSE(Json::Read(text, back));
    // The text holds three decimals, so the expected value is cut to match.
    tree.sweetness = 0.123f;
    EXPECT_TRUE(EqualValues(TypeOf<Tree>(), &tree, &back));
}

TEST(Records, KeepWhatTheTextLeavesOut) {
    Tree tree;
    tree.name = "Oak";
    tree.seeds = {{5}, {6}};
    tree.first = std::make_shared<Seed>();
    ASSERT_FALSE(Json::Read(R"({"seeds":[{}],"first":null,"unknown":[1,{"a":2}],"h":7.0,"fruit":"Plum"})", tree));
    EXPECT_EQ(tree.name, "Oak");
    ASSERT_EQ(tree.seeds.size(), 1u);
    EXPECT_EQ(tree.seeds[0].weight, 1);  // a new one, not the old 5
    EXPECT_EQ(tree.first, nullptr);
    EXPECT_EQ(tree.height, 7);
    EXPECT_EQ(tree.fruit, Fruit::Plum);
}

struct Garden {
    RECORD(Garden)
    FIELD(Tree, tree);
    Garden() { tree.name = "Oak"; }
};

TEST(Records, AreReplacedInsideOthersByTheGeneralDialectOnly) {
    Garden general, engine;
    // The general dialect starts a nested record anew, losing the name Oak; the engine's reads
    // into the one already there.
    ASSERT_FALSE(Json::Read(R"({"tree":{"h":9}})", general));
    ASSERT_FALSE(Json::Read(R"({"tree":{"height":9}})", engine, kEngineJson));
    EXPECT_EQ(general.tree.name, "");
    EXPECT_EQ(engine.tree.name, "Oak");
    EXPECT_EQ(general.tree.height + engine.tree.height, 18);
}

TEST(Records, TellWhereATextIsWrong) {
    struct Case {
        std::string text;
        const char* told;
    };
    // Bytes are counted from 0, so the stray x after the seven bytes of {"h":1} is byte 7.
    // 3000000000 is above 2147483647, the largest 32-bit int.
    for (const Case& one : {Case{"", "byte 0"}, {"{\"name\":", "byte 8"}, {"{\"h\":1}x", "byte 7"},
                            {"[1,2]", "object expected"}, {R"({"seeds":[{},{"weight":"heavy"}]})", "seeds[1].weight"},
                            {R"({"h":3000000000})", "h: "}, {R"({"name":["x"]})", "name: "},
                            {std::string(100'000, '['), "deep"}, {"{\"name\":\"\xff\"}", "byte"}}) {
        Tree tree;
        tree.name = "as it was";
        const JsonError error = Json::Read(one.text, tree);
        EXPECT_TRUE(error) << one.text.substr(0, 40);
        EXPECT_NE(error.Text().find(one.told), std::string::npos) << error.Text();
        // A failed read leaves the target alone, even where name itself was the faulty field.
        EXPECT_EQ(tree.name, "as it was");
    }
}

TEST(Records, NumbersAreTheSameInEveryLocale) {
    // Copied, since a later setlocale may overwrite the text it returned.
    const std::string before = std::setlocale(LC_ALL, nullptr);
    for (const char* locale : {"de_DE.UTF-8", "fr_FR.UTF-8", "C"}) {
        if (!std::setlocale(LC_ALL, locale)) continue;
        double number = 0;
        EXPECT_FALSE(Json::Read("1234.5", number));
        EXPECT_EQ(Json::Write(number), "1234.5");
    }
    std::setlocale(LC_ALL, before.c_str());
    // The shortest digits that give the same float back, not 0.10000000149.
    EXPECT_EQ(Json::Write(0.1f), "0.1");
    EXPECT_EQ(Json::Write(1e20), "1e+20");
    EXPECT_EQ(Json::Write(0.0625, {.floatDecimals = 3}), "0.062");  // ties go to the even digit
}

}  // namespace
}  // namespace talmo
