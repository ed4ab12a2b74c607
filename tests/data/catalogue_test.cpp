/*
 * Checks how rewards, chests and item ids get from their short text forms to values and back, and
 * that what the player sees of them has a name, a quantity and a picture. Most expectations are
 * tables of inputs and results, and rewards are compared as text through two small helpers. The
 * tests that use the player's level and events run on the player fixture; those on ids and on the
 * saved text form need none. Broken input is part of the tables: it must give an empty or default
 * result.
 */
#include "data/catalogue/item_config.h"
#include "data/ids/data_service.h"
#include "data/ids/item_data_primal.h"
#include "foundation/time/date_time_extension.h"
#include "player_fixture.h"

namespace talmo {
namespace {

struct CatalogueTest : PlayerTest {};

// Type name, quantity and form with spaces between, so that "Coin 80 0" is 80 coins of form 0.
std::string Text(const RewardData& reward) {
    return reward.rewardType + ' ' + std::to_string(reward.quantity) + ' ' + std::to_string(reward.form);
}
std::string Text(const std::vector<RewardData>& rewards) {
    std::string text;
    for (const RewardData& reward : rewards) text += (text.empty() ? "" : ", ") + Text(reward);
    return text;
}

// A reward is written as type, quantity and an optional form, joined by plus signs. A missing form
// is 0 and a fourth field is ignored. An unknown type, a missing or unreadable quantity and a type
// too large for an int give no reward, but a negative quantity passes.
TEST_F(CatalogueTest, RewardTexts) {
    for (auto [text, reward] : std::initializer_list<std::pair<const char*, const char*>>{
             {"1+80", "Coin 80 0"}, {"18+1+2", "CardPack 1 2"}, {"18+1+0+9", "CardPack 1 0"}, {"1+-5", "Coin -5 0"},
             {"0+50", ""}, {"19+3", ""}, {"23+x", ""}, {"23", ""}, {"", ""}, {"99999999999+1", ""}}) {
        const auto parsed = ItemConfig::GetRewardDataFromStringConfig(text);
        EXPECT_EQ(parsed ? Text(*parsed) : "", reward) << text;
    }
    // Entries that give no reward are left out without spoiling the rest: of these five, the one
    // of type 0 and the empty one disappear.
    EXPECT_EQ(Text(ItemConfig::GetListRewardDataFromStringConfig("1+500,0+3,20+1,,2+1")),
              "Coin 500 0, SpeedUp 1 0, SizeUp 1 0");
}

TEST_F(CatalogueTest, Chests) {
    MultipleRewardData chest("", {{RewardItemType::Coin, 50}, {RewardItemType::AvatarFrame, 1, 3},
                                  {RewardItemType::CardPack, 1}, {RewardItemType::Coin, 30}, {RewardItemType::SizeUp, 1}});
    // The card pack is dropped from the result as long as the player can't use it, which leaves
    // four of five. The chest itself keeps it, as the later checks show.
    EXPECT_EQ(chest.RewardFixed().rewardDatas.size(), 4u);
    // The end lies 100 seconds ahead, so the collection is running while the test does. That alone
    // is not enough; the level has to be high enough too.
    Player().Events().collectionData.timeEnd = DateTimeExtension::UtcDateTimeToMilSecond(DateTime::UtcNow()) + 100'000;
    EXPECT_EQ(chest.RewardFixed().rewardDatas.size(), 4u);  // the player's level is too low
    Player().Game().level = 75;
    EXPECT_EQ(chest.RewardFixed().rewardDatas.size(), 5u);
    chest.Collapse();
    // Equal rewards are merged, 50 + 30 coins making 80, and the result is ordered by type name
    // and not by type number.
    EXPECT_EQ(Text(chest.rewardDatas), "AvatarFrame 1 3, CardPack 1 0, Coin 80 0, SizeUp 1 0");
}

TEST_F(CatalogueTest, Texts) {
    using enum RewardItemType;
    // The quantity is in minutes and is written as a time, without the prefix.
    EXPECT_EQ(ItemConfig::GetRewardItemQuantityString(LivesUnlimited, 90, "x", ""), "1h30m");
    EXPECT_EQ(ItemConfig::GetRewardItemQuantityString(Coin, 12500, "x", ""), "x12,500");
    // The short form cuts 12345 down to thousands with one decimal, after a comma, and here leaves
    // out the prefix as well.
    EXPECT_EQ(ItemConfig::GetRewardItemQuantityStringCollapsed(Coin, 12345, "x", "", true), "12,3K");
    EXPECT_EQ(ItemConfig::SplitCamelCase("CardPackGold"), "Card Pack Gold");
    EXPECT_EQ(ItemConfig::GetCountryName("ci"), "Côte d'Ivoire");
    EXPECT_EQ(ItemConfig::GetCountryName("no"), "Norway");
    EXPECT_EQ(ItemConfig::GetCountryName("XX"), "None");
    // Types with a number at the end belong to series, and each step may have its own skin. A type
    // without one gives an empty text, whether it is a known name or not.
    for (auto [type, skin] : std::initializer_list<std::pair<const char*, const char*>>{
             {"WoodenChest", "hom1"}, {"StarChest", "hom6"}, {"RedBox", ""}, {"HT_5", "hom11"}, {"Party_3", "case3"},
             {"ST_2", ""}, {"Duel_1", "hom12"}, {"TC_2", "hom16"}, {"TC_3", "hom17"}, {"x", ""}})
        EXPECT_EQ(ItemConfig::GetChestSkinName(type), skin) << type;
}

TEST_F(CatalogueTest, EverythingHasAPicture) {
    for (int number = 1; number <= int(RewardItemType::Star); ++number) {
        const auto type = RewardItemType(number);
        // The numbering of the types has gaps, and a number without a name needs no picture.
        if (NameOf(type).empty()) continue;
        EXPECT_NE(ItemConfig::GetRewardItemSprite(type), "") << number;
        EXPECT_NE(ItemConfig::GetRewardItemSharedSprite(type, 3), "") << number;
    }
    for (int number = 1; number <= int(ChestType::TC_3); ++number)
        EXPECT_NE(ItemConfig::GetChestSprite(ChestType(number)), "") << number;
    for (int form : ItemConfig::ListSkinForm()) EXPECT_NE(ItemConfig::GetSkinTemplate(form), "") << form;
    EXPECT_EQ(ItemConfig::ListSkinForm().size(), 18u);
    // An unknown background falls back to the first one, and an unknown country below still gets
    // some flag, so neither leaves a hole on the screen.
    EXPECT_EQ(ItemConfig::GetBackgroundSpr(99), ItemConfig::GetBackgroundSpr(1));
    EXPECT_NE(ItemConfig::GetNationFlagSprite("??"), "");
}

// The theme is the third field between dots, without what follows an underscore. If the field is
// missing, the careful reader gives 0 and calls it fine; if it is there but not a number, it gives
// 0 and reports failure.
TEST(DataServiceTest, Fields) {
    struct Case {
        std::string_view id, prefix, raw;
        int theme;
        bool ok;
        int fastTheme;
        std::string_view with1003;
    };
    for (const Case& c : {
             Case{"f.12.3_5", "f", "f.12.3", 3, true, 3, "f.12.1003_5"},
             Case{"f.12.3_", "f", "f.12.3", 3, true, 3, "f.12.1003_"},
             Case{"f.5.1002_7_8", "f", "f.5.1002", 1002, true, 1002, "f.5.1003_7_8"},
             Case{"f.5.abc", "f", "f.5.abc", 0, false, 0, "f.5.1003"},
             Case{"f.5.", "f", "f.5.", 0, false, -1, "f.5.1003"},
             Case{"f.5", "f", "f.5", 0, true, 5, "f.5.1003"},
             Case{"f_5", "f_5", "f", 0, true, -1, "f.1003_5"},
             Case{"cb", "cb", "cb", 0, true, -1, "cb.1003"},
             Case{"", "?", "", 0, true, -1, "1003"},
         }) {
        bool ok = false;
        EXPECT_EQ(DataService::GetPrefix(c.id), c.prefix);
        EXPECT_EQ(DataService::GetRawId(c.id), c.raw);
        EXPECT_EQ(DataService::GetItemThemeInt(c.id, ok), c.theme) << c.id;
        // Must be checked before the next call, which writes to the same flag.
        EXPECT_EQ(ok, c.ok) << c.id;
        // The fast reader just takes what follows the last dot, so "f.5" gives 5 although it has
        // no theme. Without a dot, or with nothing after it, the result is -1.
        EXPECT_EQ(DataService::GetItemThemeIntFasterNotSafe(c.id, ok), c.fastTheme) << c.id;
        // A missing theme is added, not only replaced, and always before the underscore: "f_5"
        // becomes "f.1003_5".
        EXPECT_EQ(DataService::ReplaceItemIdTheme(c.id, 1003), c.with1003);
    }
    EXPECT_TRUE(DataService::IsEdgeTile("m.104.2"));
    EXPECT_TRUE(DataService::IsNormalTile("m.x.2"));
    EXPECT_FALSE(DataService::IsNormalTile("m.6.2"));
    // In saved data theme 1003 is written as 3, and an id without a theme gets 0.
    EXPECT_EQ(DataService::NormalizeIdByConfigOnSaveData("f.3.1003"), "f.3.3");
    EXPECT_EQ(DataService::NormalizeIdByConfigOnSaveData("f.3"), "f.3.0");
}

// The saved form is type, underscore, form, bar, quantity. Without a form it is -1, not 0 as in
// the configuration texts, and a third part after a second bar is ignored. Text without a bar, or
// with nothing before it, is invalid.
TEST(ItemDataPrimalTest, TextForm) {
    struct Case {
        const char* text;
        bool valid;
        int type, form, quantity;
        const char* shown;
    };
    for (const Case& c : {Case{"3_|2", true, 3, -1, 2, "x2"}, Case{"14_5|1", true, 14, 5, 1, ""},
                          Case{"16|1", true, 16, -1, 1, ""}, Case{"1_|70|9", true, 1, -1, 70, "70"},
                          Case{"11_|90", true, 11, -1, 90, "1h30m"}, Case{"7", false, 0, -1, 0, "x0"},
                          Case{"|5", false, 0, -1, 5, "x5"}}) {
        const ItemDataPrimal item(c.text);
        EXPECT_EQ(item.IsValid(), c.valid) << c.text;
        EXPECT_EQ(int(item.RewardItemType()), c.type) << c.text;
        EXPECT_EQ(item.Form(), c.form) << c.text;
        EXPECT_EQ(item.quantity, c.quantity) << c.text;
        // Types owned just once show no quantity, coins show it without the "x", and type 11 shows
        // minutes as a time.
        EXPECT_EQ(item.QuantityString(), c.shown) << c.text;
    }
    const auto rewards = ItemUtils::ToRewardsData(R"(["14_5|1","","3_|2"])");
    // The empty entry in the middle is skipped, and the two others must be there before they are
    // looked at by index.
    ASSERT_EQ(rewards.size(), 2u);
    EXPECT_EQ(Text(rewards), "AvatarFrame 1 5, Magnet 2 -1");
    EXPECT_EQ(ItemUtils::ToItemDataPrimal(rewards[0]).ToRawData(), "14_5|1");
    // A form of -1 is written as nothing, but the underscore stays, so the text comes back exactly
    // as it was read.
    EXPECT_EQ(ItemUtils::ToItemDataPrimal(rewards[1]).ToRawData(), "3_|2");
    // Entries that are not valid are dropped from the list, and a JSON null counts as a list with
    // nothing in it.
    EXPECT_EQ(ItemUtils::GetItemDataPrimalListFromJson(R"(["3_|2","7"])").size(), 1u);
    EXPECT_TRUE(ItemUtils::GetItemDataPrimalListFromJson("null").empty());
}

}  // namespace
}  // namespace talmo
