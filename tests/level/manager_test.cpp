// Which boosters are open, what a won level sets off, and the files that the server sends.
#include "level/manager/level_manager.h"

#include "data/ids/build_constant.h"
#include "data/neighbours.h"
#include "engine/core/threads.h"
#include "level/download/server_levels.h"
#include "level/manager/elo_messages.h"
#include "level/manager/try_times.h"
#include "level/manager/win_streak_config.h"
#include "level_fixture.h"
#include "net/events/live_event.h"

namespace talmo {
namespace {

namespace fs = std::filesystem;

// A configured pair of lists replaces the whole default table of seven boosters; it doesn't change
// single levels.
TEST_F(PlayerTest, BoostersOpenByTheConfiguration) {
    auto table = [] {
        std::string text;
        for (const auto& unlock : LevelManager::BoosterTypeUnlockDictionary())
            text += std::string(NameOf(unlock.type)) + std::to_string(unlock.level) + " ";
        return text;
    };
    EXPECT_EQ(table(), "SizeUp3 SpeedUp5 Freeze7 Magnet9 Compass11 Lightning13 Chrono14 ");
    // Names and levels are matched by position, and a pair is dropped when either side can't be
    // used: Chrono gets 9, Sizeup is no known spelling, Magnet meets x, Freeze gets 4 in spite of
    // its space, and SizeUp has no fifth level.
    Configure(Keys({{"BOOSTER_TYPE_UNLOCK_LIST", "Chrono,Sizeup,Magnet, Freeze,SizeUp"}, {"BOOSTER_LEVEL_CONFIG_NEW", "9,2,x,4"}}));
    EXPECT_EQ(table(), "Freeze4 Chrono9 ");
    EXPECT_EQ(LevelManager::GetLevelUnlockBooster(Booster_PowerUp_Type::Magnet), 0);
    // With the lists gone, the variant chooses the table: PELRO moves Magnet from 9 to 6 and
    // SpeedUp from 5 to 12, and an unknown variant falls back to the default.
    Configure({});
    Preferences::SetText("LEVELS_FILTER_AB_VARIANT", "PELRO");
    EXPECT_EQ(LevelManager::GetLevelUnlockBooster(Booster_PowerUp_Type::Magnet), 6);
    EXPECT_EQ(LevelManager::GetLevelUnlockBooster(Booster_PowerUp_Type::SpeedUp), 12);
    Preferences::SetText("LEVELS_FILTER_AB_VARIANT", "other");
    EXPECT_EQ(LevelManager::GetLevelUnlockBooster(Booster_PowerUp_Type::SpeedUp), 5);
}

TEST_F(PlayerTest, TriesAreOfOneLevel) {
    const StandIn restarts(AppShell::restartGame, [] {}), disconnects(ServerLink::disconnect, [] {});
    // A record with the same level 4 keeps the 2 tries; one with level 5 sets them to 0, because
    // they were counted on another level.
    for (const auto& [level, tries] : {std::pair(4, 2), {5, 0}}) {
        Player().Game().level = 4;
        TryTimes::Set(2);
        auto other = std::make_shared<GameData>(Player().Game());
        other->level = level;
        Player().UpdateGameDataFromServer(90, other);
        EXPECT_EQ(TryTimes::Get(), tries);
    }
}

TEST_F(PlayerTest, AWinStreakBringsWhatTheConfigurationSays) {
    struct Case { const char* lists; int streak, lightnings, chronos; };
    // Lightnings stand before the bar, chronos after it, and the streak is the index, held at the
    // last entry: 7 in a list of four gives 3. A lone list serves both, and a third one is
    // ignored. In place of an empty or unreadable list the streak's own number comes out here, as
    // x does with 2.
    for (const Case& one : {Case{"0,1,2,3|0,1,2,3", 0, 0, 0}, {"0,1,2,3|0,1,2,3", 3, 3, 3}, {"0,1,2,3|0,1,2,3", 7, 3, 3}, {"", 1, 1, 1},
                            {"0,2", 3, 2, 2}, {"0,1|0,0,0,5|9", 3, 1, 5}, {"x|0,4", 2, 2, 4}}) {
        Configure("WIN_STREAK_REWARD_AMOUNT_LIST", one.lists);
        EXPECT_EQ(WinStreakConfig::GetLightningItemAmountByWinStreak(one.streak), one.lightnings) << one.lists;
        EXPECT_EQ(WinStreakConfig::GetChronoItemAmountByWinStreak(one.streak), one.chronos) << one.lists;
    }
}

TEST_F(PlayerTest, AWonLevelIsPassedOnInOrder) {
    std::string steps;
    auto step = [&](std::string name) { return [&steps, name] { steps += name + " "; }; };
    const StandIn attribution(AfterWin::attribution, [&](int level, int stars) {
        steps += "af" + std::to_string(level * 10 + stars) + " ";
    });
    const StandIn mark(AfterWin::attributionMark, [&](std::string name) { steps += name + " "; });
    const StandIn result(AfterWin::levelResult, step("result"));
    // This handler throws on each win. As "last" still turns up in the steps, one event's failure
    // mustn't keep the others from hearing of the win.
    const LiveEvents::Entry party{{.name = "party", .afterWin = [&](int) { throw std::runtime_error("no party"); }}};
    const LiveEvents::Entry made{{.name = "made up", .afterWin = [&](int) { steps += "last "; }}};
    // Notes the highest open level at the time of the call: 30 after winning 29 shows that
    // progress is stored before afterWin runs. The chest comes ahead of "made up" although it is
    // registered later.
    const LiveEvents::Entry chest{{.name = "star_chest", .atWin = step("won"), .afterWin = [&](int stars) {
        steps += "chest" + std::to_string(stars) + "at" + std::to_string(LevelManager::GetMaxLevelUnlocked()) + " ";
    }}};

    Player().Game().level = 29;
    const int stars = Player().StarsLeft();
    LevelManager::CompleteLevel(29, 2, 0, false);
    EXPECT_EQ(steps, "af290 result won chest0at30 last ");
    EXPECT_EQ(Player().Game().winStreak, 3);
    EXPECT_EQ(Player().StarsLeft(), stars);
    steps.clear();
    LevelManager::CompleteLevel(30, 3, 2, false);
    EXPECT_EQ(steps, "af302 af_complete_level_30 result won chest2at31 last ");
    EXPECT_EQ(Player().Game().winStreak, 3);
    EXPECT_EQ(Player().StarsLeft(), stars + 2);
    steps.clear();
    // Progress goes one up from the player's own level, not from the level passed in: with 5
    // stored, winning 105 opens 6.
    Player().Game().level = 5;
    LevelManager::CompleteLevel(105, 1, 1, false);
    EXPECT_EQ(steps, "af1051 result won chest1at6 last ") << "from 100 on every fiftieth";
    EXPECT_EQ(Player().Game().winStreak, 1) << "streaks are not open yet";
    Player().Game().level = 0;
    EXPECT_EQ(LevelManager::GetMaxLevelUnlocked(), 1);
}

TEST_F(PlayerTest, TheRatingAsksForLevelsWithoutCoinMaps) {
    EXPECT_FALSE(CsGetEloDif(7, 4, 0).levelList);
    EXPECT_EQ(*CsGetEloDif(7, 4, 1).levelList, (std::vector{1, 2, 3, 4}));
    // A gap of 3 takes level 3 out, and the list goes on to 5 to keep its four entries. With a gap
    // of 1 no level is left, and the search has to end with an empty list.
    Configure(Keys({{"COIN_MAP_GAP", 3}}));
    EXPECT_EQ(*CsGetEloDif(7, 4, 1).levelList, (std::vector{1, 2, 4, 5}));
    Configure(Keys({{"COIN_MAP_GAP", 1}}));
    EXPECT_TRUE(CsGetEloDif(7, 4, 1).levelList->empty());
}

TEST_F(PlayerTest, LevelSetsAreWrittenOneAfterTheOther) {
    const fs::path folder = Files::DataFolder() / "LevelData";
    std::atomic<int> done = 0;
    std::string last;
    for (int set = 0; set < 20; ++set) {
        std::map<int, std::string> texts;
        for (int level = 1; level <= 6; ++level) texts[level] = std::string(20'000, char('a' + set));
        last = texts[1];
        // Saves run in the background. Twenty sets want the same six files, so a late write of an
        // earlier set would leave other letters than the t of the last one.
        LevelDataSaver(4).SaveLevelsAsync(texts, [&] { ++done; });
    }
    Workers::WaitUntilIdle();
    EXPECT_EQ(done, 20);
    for (int level = 1; level <= 6; ++level)
        EXPECT_EQ(LevelManager::LoadLevelDataByFileDownLoadFromServer(level, 1), last) << "the newest set stays";
    EXPECT_EQ(CheckVersionLevelMono::GetMaxLevelsFromServer(), 6) << "nothing else is left behind";

    // A file that cannot be written holds up none of the others.
    fs::create_directories(folder / "Level 8.txt/in the way");
    std::vector<LevelItem> items(4);
    for (int i = 0; i < 4; ++i) items[i].level = 6 + i, items[i].levelData = "new";
    items[3].levelData.reset();
    // Levels 6 to 9 are offered, to be written from 7 on: 6 keeps its old text, 8 fails because a
    // folder has its name, 9 has no data, and 7 is still written. The callback comes once all the
    // same.
    LevelDataSaver(4).SaveLevelsAsync(items, 7, [&] { ++done; });
    Workers::WaitUntilIdle();
    EXPECT_EQ(done, 21);
    EXPECT_EQ(LevelManager::LoadLevelDataByFileDownLoadFromServer(6, 1), last);
    EXPECT_EQ(LevelManager::LoadLevelDataByFileDownLoadFromServer(7, 1), "new");
    EXPECT_EQ(LevelManager::LoadLevelDataByFileDownLoadFromServer(9, 1), "");
}

TEST_F(PlayerTest, ANewAppDropsTheOldLevelSet) {
    Files::Replace(Files::DataFolder() / "LevelData/Level 4.txt", "old");
    auto check = [](const char* lastVersion, int levelSet) {
        if (lastVersion) Preferences::SetText("LAST_VERSION", lastVersion);
        Preferences::SetInt("VERSION_OF_LEVEL", levelSet);
        CheckVersionLevelMono::CheckVersion();
        EXPECT_EQ(Preferences::GetInt("VERSION_OF_LEVEL"), BuildConstant::versionOfLevel);
        return CheckVersionLevelMono::GetMaxLevelsFromServer();
    };
    // The one file is called Level 4, yet the answer is 1: files are counted, and their numbers
    // don't matter.
    EXPECT_EQ(check(nullptr, 0), 1) << "a first start keeps what is there";
    EXPECT_EQ(Preferences::GetText("LAST_VERSION"), BuildConstant::AppVersion);
    EXPECT_EQ(check("99.0", 5), 1);
    EXPECT_ANY_THROW(check("new", 5));
    // Coming from an older version empties the folder, while 99.0 above kept the file.
    EXPECT_EQ(check("0.9.10", 5), 0);
}

}  // namespace
}  // namespace talmo
