// Who gets how much help, and what that makes of a level.
#include "../level/level_fixture.h"

#include "data/config/game_config.h"
#include "gameplay/difficulty/closest_subset.h"
#include "gameplay/difficulty/config_points.h"
#include "gameplay/difficulty/level_custom_controller.h"
#include "gameplay/difficulty/level_custom_service.h"
#include "gameplay/difficulty/level_relief.h"
#include "gameplay/difficulty/same_same_item.h"
#include "gameplay/items/item_props.h"
#include "gameplay/run/level_clock.h"
#include "level/manager/elo_messages.h"
#include "level/manager/level_manager.h"

namespace talmo {
namespace {

using LevelCustomController::Steps;

// A bonus of -90 takes half of the 180 seconds, while -180 and -5000 would take all of it or more.
// The scale stays at 0.5 in all three cases, so the clock keeps running forwards.
TEST(LevelClock, NoBonusStopsTheClockOrTurnsItBack) {
    for (float bonus : {-90.0f, -180.0f, -5000.0f}) {
        LevelClock clock;
        clock.Start(180, bonus);
        EXPECT_FLOAT_EQ(clock.DilationTimeScale(), 0.5f);
    }
}

// Item groups with so many items each.
ClosestSubset::Groups GroupsOf(const std::vector<int>& amounts) {
    ClosestSubset::Groups groups;
    for (int amount : amounts) {
        auto group = std::make_shared<ItemGroupDataRectNorm>();
        // A filled rectangle of amount by 1 holds exactly that many items, so a test can state
        // sizes as plain numbers.
        group->size = {amount, 1};
        group->fill = true;
        groups.push_back(group);
    }
    return groups;
}

TEST(ClosestSubset, ComesAsNearAsItsToleranceAsks) {
    // One choice to make: the group sizes on offer, the sum wanted, the tolerance in percent, and
    // the sizes expected in the order they are chosen.
    struct Case {
        std::vector<int> amounts;
        int target, tolerance;
        std::vector<int> chosen;
    };
    // With 5, 4 and 3 for a target of 7, a tolerance of 10 finds 4 + 3, while 0 and 15 settle for
    // the 5. For 9 and 9 against 4 the answer is empty, since taking nothing misses by 4 and a 9
    // misses by 5.
    for (const Case& c : std::vector<Case>{
             {{5, 4, 3}, 7, 0, {5}},
             {{5, 4, 3}, 7, 10, {4, 3}},          // tried out in full
             {{5, 4, 3}, 7, 15, {5}},             // too much tolerance for that
             {{9, 9}, 4, 10, {}},
             {{4, 6}, 5, 14, {4}},                // 4 and 6 are as near: the smaller
             {std::vector<int>(20, 2), 6, 10, {2, 2, 2}},
             {{}, 6, 10, {}},
         }) {
        std::vector<int> chosen;
        for (const auto& group : ClosestSubset::Choose(GroupsOf(c.amounts), c.target, c.tolerance))
            chosen.push_back(group->GetAmount());
        EXPECT_EQ(chosen, c.chosen) << c.target << " with " << c.tolerance << "%";
    }
}

TEST(SameSameItem, FindsTheFirstGroupOfTheExactId) {
    const auto first = [](std::string_view id) {
        // Gives the first id of the list and the length of the list, or "none" where the lookup
        // returns null.
        const auto* list = SameSameItem::GetSameList(id);
        return list ? list->front() + "x" + std::to_string(list->size()) : "none";
    };
    EXPECT_EQ(first("f.3.1002"), "f.0.1002x10");
    // This list begins with f.3.1002, yet looking up that id above led to the list of f.0.1002. An
    // id that stands in two lists gets the first of them.
    EXPECT_EQ(first("f.10.1002"), "f.3.1002x5");
    EXPECT_EQ(first("f.12.0"), "f.12.0x1");
    // Ids that are unknown, cut short, empty or not made of plain numbers all have to end in null
    // and not in an exception.
    for (const char* stranger : {"f.3.2", "f.3.7", "f.99.0", "b", "", "f.1.x", "f.1.-3"})
        EXPECT_EQ(first(stranger), "none") << stranger;
}

TEST(LevelCustomConfig, KeepsTheDefaultOfWhatDoesNotRead) {
    const auto read = [](const char* first, const char* second) {
        GameConfig config;
        config.LC_1_CONFIG = first;
        config.LC_2_CONFIG = second;
        return LevelCustomConfig::Read(config);
    };
    using Values = std::vector<int>;
    // The first string is too short, so even its 60 gives way to the default 50, while the second
    // is complete and is read. The two strings are judged apart from each other.
    EXPECT_EQ(read("60,2000,4", "5,1,2"), (Values{50, 2000, 4, 30, 2, 50, 50, 5, 1, 2}));
    // Here one bad part costs no more than its own value: x becomes the default 2000 and the 60
    // stays. The surplus 9 at the end is ignored, and the second string, now too short, falls back
    // to 3, 35, 60.
    EXPECT_EQ(read("60,x,4,3,1,0,0,9", "5,1"), (Values{60, 2000, 4, 3, 1, 0, 0, 3, 35, 60}));
    EXPECT_EQ(read("60,1,4,3,1,0,0", ""), (Values{50, 2000, 4, 30, 2, 50, 50, 3, 35, 60}));
}

TEST(ConfigPoint, MovesOneKindOfReliefAtATime) {
    // Positive points are dealt out from the first field to the last, negative ones from the last
    // to the first. So 2 gives one step each to the first two, 9 makes three full rounds, and -4
    // makes one round and then takes one more from the last field.
    for (auto [point, steps] : {std::pair(0, Steps{0, 0, 0}), {1, {1, 0, 0}}, {2, {1, 1, 0}}, {3, {1, 1, 1}},
                                {-1, {0, 0, -1}}, {-2, {0, -1, -1}}, {-4, {-1, -1, -2}}, {9, {3, 3, 3}}})
        EXPECT_EQ(LevelCustomController::GetFieldPointsByConfigPoint(point), steps) << point;
}

// --- The bands ------------------------------------------------------------------------------------

struct DifficultyTest : PlayerTest {
    LevelCustomData data;
    GameConfig config;

    // Writes a relief as one line so that a failed check shows every value: kinds dropped,
    // percentage, kinds affected, time bonus and then the band, if there is one. Where no relief
    // applies the text is "none".
    std::string Relief(LevelCustomController::Player player, LevelType type = LevelType::Normal) {
        const auto relief = LevelCustomController::FromBands(LevelCustomService::Read(config), player, type);
        if (!relief) return "none";
        const auto& band = relief->clientCache;
        return std::to_string(relief->decreaseAmount) + " " + std::to_string(relief->increasePercentage) + "% " +
               std::to_string(relief->itemTypesAffected) + " " + std::to_string(relief->timeBonus) + "s" +
               (band ? (band->isNormalLevel ? " normal " : " hard ") + std::to_string(band->eloDif) : "");
    }
};

TEST_F(DifficultyTest, ConfigPointsScaleABandWithinItsBounds) {
    const auto at = [&](int point, int eloDif = 130) {
        // Points are added and not set, so the difference to the present value is what gets added.
        // That makes the checks independent of the points left by the one before.
        const int now = ConfigPoints::GetConfigPoint(data, true, false, eloDif);
        ConfigPoints::AddConfigPoint(data, true, false, eloDif, point - now);
        return Relief({data, false, eloDif});
    };
    // A difficulty of 130 falls into the band that begins at 120. Each step in time is worth 15
    // seconds: 2 points do not reach that field and leave 60, -4 takes two steps and gives 30, and
    // 9 adds three and gives 105.
    EXPECT_EQ(at(2), "2 26% -1 60s normal 120");
    EXPECT_EQ(at(-4), "0 18% -1 30s normal 120");
    EXPECT_EQ(at(9), "4 38% -1 105s normal 120");
    // A huge count still fits an int, and the bounds of the band stop it at 50% and 120 seconds.
    EXPECT_EQ(at(2'000'000'000), "4 50% -1 120s normal 120");
    EXPECT_EQ(at(0, 29), "none") << "below the lowest band";
    config.LC_V2_NORM_CONFIG = "1,50,15";
    config.LEVEL_CUSTOM_CONFIG_V2_NORM = R"([{"e":30,"p":[[0,5,0,1,0],[0]]}])";
    EXPECT_EQ(at(0, 40), "none") << "a row needs both kinds of players";
    config.LEVEL_CUSTOM_CONFIG_V2_NORM = R"([{"e":30,"p":[[0,5,0,1,0],[0,5,0,1,0]]}])";
    // One point goes to the percentage alone and raises 5 by half, to 7.5.
    ConfigPoints::AddConfigPoint(data, true, false, 30, 1);
    EXPECT_EQ(Relief({data, false, 30}), "0 8% 1 0s normal 30") << "7.5 goes to the even number";
}

TEST_F(DifficultyTest, OlderTablesGoByFailsAndPerfectWins) {
    config.LEVEL_CUSTOM_VER = 1;
    data.pw = 1;
    // The last number is the count of fails, which these older tables use beside pw from the saved
    // data.
    EXPECT_EQ(Relief({data, false, 100, 3}), "1 15% 3 45s");
    data.pw = 0;
    EXPECT_EQ(Relief({data, false, 150, 20}), "2 50% -1 60s");
    // A table that cannot be parsed means no relief, and must not throw.
    config.LEVEL_CUSTOM_CONFIG = "[{";
    EXPECT_EQ(Relief({data, false, 150, 20}), "none");
}

TEST_F(DifficultyTest, PerfectWinsLeadToTheHardTableAndAFailBack) {
    // Looks the band up afresh each time, so it sees what the calls in between have changed in the
    // saved data.
    const auto adapt = [&] {
        return LevelCustomController::FromBands(LevelCustomService::Read(config), {data, true, 130}, LevelType::Normal);
    };
    // The table is still the normal one before each of the three wins, so it is exactly the third
    // that leads to the hard one.
    for (int win = 0; win < 3; ++win) {
        EXPECT_TRUE(adapt()->clientCache->isNormalLevel);
        ConfigPoints::AddPerfectWinStreak(data, adapt()->clientCache.get());
    }
    const auto hard = adapt()->clientCache;
    EXPECT_FALSE(hard->isNormalLevel);
    // This mark tells a hard band reached through a streak from an ordinary one. The reset is
    // handed that band, and afterwards the lookup is back in the normal table.
    EXPECT_TRUE(hard->isHardLevelConvertFromWinStreak);
    ConfigPoints::ResetPerfectWinStreak(data, hard.get());
    EXPECT_TRUE(adapt()->clientCache->isNormalLevel);
}

TEST_F(DifficultyTest, RecordsFollowTheTablesButNotABrokenOne) {
    // The records are made to disagree with the tables: 125 is no band there, and 30 holds one
    // number where a pair is needed.
    data.ncp = {{.ed = 150, .cp = {4, 5}}, {.ed = 125, .cp = {1, 1}}, {.ed = 30, .cp = {7}}};
    const auto bands = [&] {
        std::string text;
        for (const ConfigPointInfo& band : data.ncp) text += std::to_string(band.ed) + " ";
        return text;
    };
    Configure(Keys({{"LEVEL_CUSTOM_CONFIG_V2_NORM", "oops"}}));
    // The records stay untouched while the table is broken, so a bad configuration cannot wipe a
    // player's points. The second flag picks the number from the pair, here the 5.
    EXPECT_EQ(ConfigPoints::GetConfigPoint(data, true, true, 150), 5);
    EXPECT_EQ(bands(), "150 125 30 ");
    Configure({});
    EXPECT_EQ(ConfigPoints::GetConfigPoint(data, true, true, 150), 5);
    // With a table that reads, 125 is gone and the missing bands are filled in from high to low.
    // Band 150 keeps its points.
    EXPECT_EQ(bands(), "150 120 100 80 60 40 30 ");
    // A difficulty of 35 falls into band 30, whose single 7 is thrown away and not taken for half
    // of a pair.
    EXPECT_EQ(ConfigPoints::GetConfigPoint(data, true, false, 35), 0) << "a damaged pair begins anew";
}

// --- A level's start --------------------------------------------------------------------------------

TEST_F(DifficultyTest, TheServerSaysHowHardALevelIs) {
    Restart();
    DataManager& player = Player();
    player.Game().level = 60;
    // Gives the case the relief came from, or -1 for none. Below, 0 comes from the bands, 1 from
    // counted fails and 2 from a relief sent along with the reply.
    const auto relief = [](bool isGenerated = false) {
        const auto found = LevelCustomController::GetRuntimeLevelCustomInfo(isGenerated);
        return found ? found->inCase : -1;
    };
    // Plays the server's reply by filling the message and calling its handler directly, so no
    // connection is needed.
    const auto answer = [](int level, int apply, std::shared_ptr<LevelCustomRuntimeInfo> info = nullptr) {
        ScGetEloDif reply;
        reply.level = level;
        reply.eloDif = 130;
        reply.apply = apply;
        reply.overrideInfo = info;
        reply.OnData();
    };
    EXPECT_EQ(relief(), -1) << "not known yet";
    answer(60, 1);
    EXPECT_EQ(relief(), 0);
    EXPECT_EQ(relief(true), -1) << "bands don't fit generated levels";
    answer(60, 0);
    EXPECT_EQ(relief(), -1);
    player.Game().level = 50;
    answer(50, 1);
    EXPECT_EQ(relief(), -1) << "too early for bands";
    // A relief that the reply itself carries applies at level 50 too, where the bands do not yet.
    answer(50, 1, std::make_shared<LevelCustomRuntimeInfo>());
    EXPECT_EQ(relief(), 2);

    // Fails count from the next session on.
    player.Game().levelCustomData.sfc = 4;
    EXPECT_EQ(relief(), 2);
    // The restart event moves the 4 fails from sfc to psf, and it is psf that counts for the
    // relief. Until then the new fails change nothing.
    DataManager::OnRestartGameEvent.Raise();
    EXPECT_EQ(relief(true), 1);
    EXPECT_EQ(player.Game().levelCustomData.psf, 4);
    // Completing the level ends the relief that the fails had brought.
    LevelManager::CompleteLevel(50, 0, 3, false);
    EXPECT_EQ(relief(true), -1);
}

// --- Applying it --------------------------------------------------------------------------------------

struct ReliefTest : LevelTest {
    // Berries look alike, the cake is larger, and so is the seventh kind.
    static const FoodInGameProps* PropsOf(const std::string& id) {
        // The map is built once and kept, because the function hands out pointers into it that
        // must stay valid while a relief is applied. An id that is not listed gives null, which is
        // how a kind without props is played.
        static std::map<std::string, FoodInGameProps> all = [] {
            std::map<std::string, FoodInGameProps> made;
            for (auto [id, level] : {std::pair("f.1.0", 1), {"f.2.0", 1}, {"f.6.0", 1}, {"f.9.0", 1}, {"f.4.0", 3}, {"f.7.0", 3}})
                made[id].level = level;
            made["f.11.0"].level = 6;
            return made;
        }();
        const auto found = all.find(id);
        return found == all.end() ? nullptr : &found->second;
    }
    void Adapt(LevelCustomRuntimeInfo relief) {
        Finish(LevelRelief::Apply(relief, level, &PropsOf));
    }
    void Put(const std::string& id, int amount) {
        // The cast is sound because GroupsOf makes no other type of group. The group takes its id
        // here, as it leaves GroupsOf without one.
        auto group = std::static_pointer_cast<ItemGroupDataRectNorm>(GroupsOf({amount})[0]);
        group->id = id;
        level.groupsDataNormBasic.rect.push_back(group);
    }
    LevelMapDataVer1 level;
};

TEST_F(ReliefTest, DropsTheHardestKindsButOne) {
    const auto left = [this](Dict<int> required, int drop) {
        level.itemRequire = std::move(required);
        Adapt({.decreaseAmount = drop});
        std::string text;
        // A dropped kind may stay in the list with a count of 0, so kinds are written only if
        // something is still asked of them.
        for (const auto& [id, count] : level.itemRequire) text += count > 0 ? id + " " : "";
        return text;
    };
    const auto kinds = [](std::initializer_list<std::pair<const char*, int>> entries) {
        Dict<int> dict;
        for (const auto& [id, count] : entries) dict[id] = count;
        return dict;
    };
    const Dict<int> four = kinds({{"f.1.0", 5}, {"f.2.0", 5}, {"f.4.0", 7}, {"f.7.0", 9}});
    // f.4.0 and f.7.0 share the highest level, 3. One has to go, and it is f.4.0, of which 7 are
    // wanted against 9.
    EXPECT_EQ(left(four, 1), "f.1.0 f.2.0 f.7.0 ");
    // Asking for more drops than there are kinds still leaves one, so the level keeps a goal.
    EXPECT_EQ(left(four, 9), "f.1.0 ");
    EXPECT_EQ(left(kinds({{"f.1.0", 5}}), 2), "f.1.0 ");
    EXPECT_EQ(left(kinds({{"f.1.0", 5}, {"f.99.0", 5}}), 2), "f.99.0 ") << "a kind without props is left alone";
}

TEST_F(ReliefTest, TurnsLookAlikesOfOneSizeIntoWhatIsWanted) {
    level.itemRequire["f.1.0"] = 20;
    level.itemRequire["f.6.0"] = 4;
    for (auto [id, amount] : {std::pair("f.1.0", 20), {"f.6.0", 4}, {"f.2.0", 4}, {"f.9.0", 3}, {"f.11.0", 5}, {"f.4.0", 5}})
        Put(id, amount);
    // A quarter of the 20 wanted is 5. The look-alikes f.2.0 and f.9.0 come in whole groups of 4
    // and 3, so 3, 4 or 7 are possible and 4 is nearest.
    Adapt({.increasePercentage = 25, .itemTypesAffected = 1});
    const Dict<int> placed = level.GetItemAmountDic();
    // A kind whose groups were all turned into another may be missing from the amounts, so the
    // lookup is guarded and counts as 0.
    const auto count = [&](const char* id) { return placed.Has(id) ? *placed.Find(id) : 0; };
    // The sum of both is checked because either look-alike may turn into the other: 20 + 4 were
    // placed and 4 have joined.
    EXPECT_EQ(count("f.6.0") + count("f.1.0"), 24 + 4);
    // This group of 5 would have met the target exactly, so leaving it out shows that size, level
    // 6 against 1, comes before a perfect count.
    EXPECT_EQ(count("f.11.0"), 5) << "it looks alike but is far larger";
    EXPECT_EQ(count("f.4.0"), 5);
    EXPECT_EQ(*level.itemRequire.Find("f.1.0"), 20) << "no more is asked for";
}

}  // namespace
}  // namespace talmo
