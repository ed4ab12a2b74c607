/*
 * Checks that the player's record survives restarts, damaged texts, a lost key, a blocked disk and
 * a killed process, and how it is reconciled with copies from the server. Tests typically change
 * the record in memory through DataManager, save it, call Restart and read what was loaded again.
 * The sequence number counts saves and is watched closely, because it helps to decide which of two
 * copies is ahead. At the end a child process saves without pause in the same folder while its
 * parent kills it, and counters in shared memory tell the parent which coins the stored record may
 * hold.
 */
#include "player_fixture.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <fstream>

#include "foundation/sdk/f_game_obj.h"

namespace talmo {
namespace {

class SaveTest : public PlayerTest {
protected:
    // The same store that DataManager loads from, so a test can plant a raw text before the start
    // or look at what was put aside.
    static SecureStore Store() { return SecureStore("player"); }
    // Starts from Empty() so that the nested parts exist before they are written to. Both the code
    // and the level are set, since a copy without either one is ignored, and the numbers differ
    // from a new player's to show whose record won.
    static ClientData SomebodyElse() {
        ClientData copy = ClientData::Empty();
        copy.sequence = 90;
        copy.userData->code = 77;
        copy.userData->token = "secret";
        copy.gameData->level = 42;
        copy.gameData->boosterData.magnet = 6;
        copy.currency->coin = 1234;
        return copy;
    }
};

TEST_F(SaveTest, TheFirstStartMakesAPlayerAndTheNextOneKnowsHim) {
    DataManager& player = Player();
    EXPECT_EQ(player.ClientData().sequence, 1);
    EXPECT_EQ(player.Game().loginAndSessionData.sessions, 1);
    EXPECT_EQ(player.Game().livesData.livesQuantity, 5);
    // The digits differ from player to player, so just the length is compared.
    EXPECT_EQ(player.User().displayName.size(), std::string("Player_1234567").size());
    EXPECT_EQ(player.Game().weekendLoopPackData, nullptr);
    const std::string id = player.User().device_id;

    player.SetCoin(250);
    player.Game().level = 7;
    player.SetBoosterQuantityByType(Booster_PowerUp_Type::Chrono, 3);
    player.Game().preBoosterData.chronoTime = "12/18/2026 14:05:09";
    player.Events().pinBallData.ball = 9;
    player.Game().levelStar = {1, 2, 3};
    player.SaveData_Local(true);

    const int saves = player.ClientData().sequence;
    Restart();
    Player().ThirdParty().firebase_data.token = Player().ThirdParty().appsflyer_data.appsflyer_id = "known";
    // Saving with false stores the ids without counting as a save: the sequence below still has
    // the value from before.
    Player().SaveData_Local(false);
    Restart();
    Player().SaveNews_Server();
    EXPECT_EQ(Player().ClientData().sequence, saves) << "who only opens the app has nothing to tell";
    EXPECT_EQ(Player().User().device_id, id);
    // One for the first start and one for each of the two restarts.
    EXPECT_EQ(Player().Game().loginAndSessionData.sessions, 3);
    EXPECT_EQ(Player().Coin(), 250);
    EXPECT_EQ(Player().CurrentLevel(), 7);
    EXPECT_EQ(Player().Game().preBoosterData.chrono, 3);
    EXPECT_EQ(Player().Game().preBoosterData.chronoTime, "12/18/2026 14:05:09");
    EXPECT_EQ(Player().Events().pinBallData.ball, 9);
    // Entry i of levelStar is the number of levels won with i + 1 stars: 1 * 1 + 2 * 2 + 3 * 3 =
    // 14.
    EXPECT_EQ(Player().TotalStars(), 14);
    EXPECT_NE(Player().Game().weekendLoopPackData, nullptr);  // the text always holds an object there
}

TEST_F(SaveTest, ANameThatWasCutInTheMiddleOfALetterCostsNothing) {
    Player().SetCoin(250);
    // \xC3 opens a two-byte letter, but a blank follows instead of its second byte. It comes back
    // as the replacement character U+FFFD, while the complete four-byte character after it stays
    // whole.
    Player().User().displayName = "Zo\xC3 \xF0\x9F\x8D\x95";
    Player().SaveData_Local(true);
    Restart();
    EXPECT_EQ(Player().Coin(), 250);
    EXPECT_EQ(Player().User().displayName, "Zo\uFFFD \U0001F355");
}

TEST_F(SaveTest, ANewAccountTakesOverWhatWasEarnedOffline) {
    Player().Game().level = 12;
    Player().Game().levelStar = {0, 0, 11};
    Player().AddSkin(4, false);
    Player().User().displayName = "Zoe";
    // Changes who the player is but keeps the progress. The 11 levels with three stars each still
    // make 33.
    Player().StartNewAccount(8, "token");
    Player().SaveData_Local(true);
    Restart();
    EXPECT_EQ(Player().User().code, 8);
    EXPECT_EQ(Player().CurrentLevel(), 12);
    EXPECT_EQ(Player().TotalStars(), 33);
    EXPECT_TRUE(Player().Game().skinOwned.IsOwned(4));
    EXPECT_EQ(Player().User().displayName, "Zoe");
}

TEST_F(SaveTest, AnUnreadableRecordIsKeptAside) {
    // One text breaks off in the middle, the other is valid JSON with a word where a number
    // belongs. Both go to the second key unchanged, and the player starts anew at level 1.
    for (const std::string text : {R"({"sequence":5,"userData":{"token":"secret")", R"({"sequence":"many"})"}) {
        Store().Set(DataManager::keyDataAntiCheat, text);
        Restart();
        EXPECT_EQ(Player().CurrentLevel(), 1);
        EXPECT_EQ(Store().Get("keyDataAntiCheat_unreadable"), text);
        Restart();
        EXPECT_EQ(Player().Game().loginAndSessionData.sessions, 2);  // the new record was stored in its place
    }
}

TEST_F(SaveTest, ARecordThatTheDeviceReadsLaterIsKeptAside) {
    Player().SetCoin(5000);
    Player().SaveData_Local(true);
    FrameLoop::Shutdown();
    const auto device = Files::DataFolder();
    const std::string key = *Files::Read(device / "device.key");
    Files::SetDataFolder(device / "elsewhere");  // the store forgets the key that it knew
    Store().Set("anything", "");
    Files::SetDataFolder(device);
    // A directory under the file's name can't be read as a file, so the store gets neither the key
    // nor its copy.
    for (const char* file : {"device.key", "device.key.copy"}) {
        std::filesystem::remove(device / file);
        std::filesystem::create_directory(device / file);
    }

    // Without the key the old record can't be read, and the game starts with a new player instead
    // of stopping.
    EXPECT_EQ(Player().Coin(), 0);
    std::filesystem::remove(device / "device.key");
    Files::Replace(device / "device.key", key);
    // With the key back in place, the running game finds the old record again within these seconds
    // and puts it aside; the new player's record isn't replaced by it.
    Run(2.5);
    ClientData kept;
    ASSERT_FALSE(Json::Read(Store().Get("keyDataAntiCheat_unreadable").value_or(""), kept, kEngineJson));
    EXPECT_EQ(kept.currency->coin, 5000);
}

TEST_F(SaveTest, ShortListsInARecordAreRepaired) {
    // Planted before the first call of Player(), which loads it. Code elsewhere can then index
    // these lists without checking their length.
    Store().Set(DataManager::keyDataAntiCheat,
                R"({"gameData":{"levelStar":[4],"frame":{"frameList":[3]},"playerSkill":{"lastThreeTrys":[]}},)"
                R"("eventData":{"collectionData":{"listCollection":[{"listCard":[1]}]}}})");
    // A short levelStar is replaced and not filled up, or its 4 would count as four stars. The
    // card list below keeps its 1 and gets zeros up to nine entries.
    EXPECT_EQ(Player().TotalStars(), 0);
    EXPECT_EQ(Player().Game().frame.frameList.size(), 6u);
    EXPECT_EQ(Player().Game().playerSkill.lastThreeTrys, (std::vector{1, 1, 1}));
    ASSERT_EQ(Player().Events().collectionData.listCollection.size(), 9u);
    EXPECT_EQ(Player().Events().collectionData.listCollection[0].listCard, (std::vector{1, 0, 0, 0, 0, 0, 0, 0, 0}));
}

TEST_F(SaveTest, AFullDiskIsTriedAgain) {
    Player().SaveData_Local(true);
    // The first save has to be on the disk before the folder is renamed, or it could end up in
    // either place.
    Workers::WaitUntilIdle();
    const auto store = Files::DataFolder() / "store", aside = Files::DataFolder() / "aside";
    std::filesystem::rename(store, aside);
    // A plain file where the folder belongs makes writing fail. After the folder returns no
    // further save is asked for, so the 99 coins have to come from the game's own next attempt.
    std::ofstream(store) << "in the way";
    Player().SetCoin(99);
    Player().SaveData_Local(true);
    Run(1);
    std::filesystem::remove(store);
    std::filesystem::rename(aside, store);
    Run(2);
    Restart();
    EXPECT_EQ(Player().Coin(), 99);
}

TEST_F(SaveTest, PushesAtMostOnceInTenSeconds) {
    int pushes = 0;
    bool active = false;
    StandIn session(ServerLink::isSessionActive, [&] { return active; });
    StandIn push(ServerLink::pushRecord, [&](const ClientData& record) {
        ++pushes;
        EXPECT_EQ(record.currency->coin, 5);
        // "soon" isn't a date and is sent as 0. The end of the unlimited lives is sent in
        // milliseconds since 1970; a value in seconds would stay far below this bound.
        EXPECT_EQ(record.gameData->livesData.lastTimeRefillUtc, 0);
        EXPECT_GT(record.gameData->livesData.unlimitedLivesEndTimeUtc, 1'700'000'000'000);
    });
    Player().SetCoin(5);
    Player().Game().livesData.unlimitedLivesEndTime = "12/18/2026 14:05:09";
    Player().Game().livesData.lastTimeRefillStr = "soon";
    const int before = Player().ClientData().sequence;
    Player().SaveData_Server();
    // The saves count even though no session is there to take a push.
    EXPECT_EQ(Player().ClientData().sequence, before + 2);
    EXPECT_EQ(pushes, 0);

    active = true;
    Player().SaveData_Server();
    EXPECT_EQ(pushes, 1);
    const int saves = Player().ClientData().sequence;
    Player().SaveNews_Server();
    EXPECT_EQ(Player().ClientData().sequence, saves) << "a push is no news";
    Run(3);
    // Three seconds after the last push this one is held back. Eight more make eleven, and the
    // next goes out.
    Player().SaveData_Server();
    EXPECT_EQ(pushes, 1);
    Run(8);
    Player().SaveData_Server();
    EXPECT_EQ(pushes, 2);

    // A login lifts the wait for one push: the first of these two saves goes out and the second is
    // held back again.
    Player().SetLoginSuccess(true);
    Player().SaveData_Server();
    Player().SaveData_Server();
    EXPECT_EQ(pushes, 3);
    // Stopping the game sends what was held back without waiting out the ten seconds. The second
    // stop finds nothing new and stays silent.
    FGameObj::OnGameStop();
    FGameObj::OnGameStop();
    EXPECT_EQ(pushes, 4) << "another device goes on with the last save";

    const StandIn attribution(Insights::attribution, [] { return AppsFlyerData{.appsflyer_id = "late"}; });
    Player().UpdateThirdPartyData();
    EXPECT_EQ(pushes, 5) << "the next login wouldn't ask for it";
}

TEST_F(SaveTest, AServerCopyTakesThePlaceOfTheRecord) {
    int restarts = 0, disconnects = 0;
    StandIn restart(AppShell::restartGame, [&] { ++restarts; });
    StandIn disconnect(ServerLink::disconnect, [&] { ++disconnects; });
    // The description of the device belongs to this device and must survive the server's copy.
    Player().ClientData().deviceInfo->deviceModel = "mine";
    Player().UpdateAllDataFromServer(SomebodyElse());
    EXPECT_EQ(restarts, 1);
    EXPECT_EQ(disconnects, 1);
    EXPECT_TRUE(Player().LoginSuccess());
    EXPECT_EQ(Player().ClientData().deviceInfo->deviceModel, "mine");

    Restart();
    EXPECT_EQ(Player().User().code, 77);
    EXPECT_EQ(Player().CurrentLevel(), 42);
    EXPECT_EQ(Player().Game().boosterData.magnet, 6);
    EXPECT_EQ(Player().Coin(), 1234);

    auto progress = std::make_shared<GameData>();
    progress->level = 50;
    Player().SetCoin(10);
    // Takes over the progress alone: the coins and the user stay, and the sequence becomes the
    // server's 95 as it stands.
    Player().UpdateGameDataFromServer(95, progress);
    EXPECT_EQ(Player().CurrentLevel(), 50);
    EXPECT_EQ(Player().Coin(), 10);
    EXPECT_EQ(Player().User().code, 77);
    EXPECT_EQ(Player().ClientData().sequence, 95);
    EXPECT_FALSE(Player().ClientData().save.empty()) << "another device with as many saves has to hear of it";
    Player().SaveData_Local(true);
    // The local save before this holds parts that the server hasn't seen, so the record takes 97 +
    // 1 and counts as newer than the server's.
    Player().UpdateGameDataFromServer(97, progress);
    EXPECT_EQ(Player().ClientData().sequence, 98) << "the server lacks the last save of the other parts";
}

TEST_F(SaveTest, ARecordThatIsAheadOfTheCopyTakesInWhatThatOneHas) {
    const StandIn restart(AppShell::restartGame, [] {}), disconnect(ServerLink::disconnect, [] {});
    const StandIn session(ServerLink::isSessionActive, [] { return true; });
    const StandIn push(ServerLink::pushRecord, [](const ClientData&) {});
    struct Case {
        const char* of;
        int level, sequence;
        const char *save, *ofCopy;
        bool isAhead;
    };
    // The local record has level 26 and 51 saves. The higher level wins first, however many saves
    // the other side has; with equal levels the number of saves decides. The same mark on both
    // sides means the server's own continuation of this record, which is taken even with a lower
    // level, but two empty marks don't count as the same.
    for (const Case& one : {
             Case{"a device that was opened often", 25, 900, "mine", "another", true},
             Case{"a device with more won levels", 27, 1, "mine", "another", false},
             Case{"a device with more saves", 26, 900, "mine", "another", false},
             Case{"a device with fewer saves, which the server sends back", 26, 1, "mine", "another", true},
             Case{"another device, before both were updated", 25, 900, "", "", true},
             Case{"the server itself", 25, 1, "mine", "mine", false},
         }) {
        SCOPED_TRACE(one.of);
        Player().User().code = 77;
        Player().Game().level = 26;
        // Otherwise the gift of an earlier case would already be known and its coins wouldn't be
        // added in this one.
        Player().Game().settledClaims.clear();
        Player().SetCoin(10);
        Player().ClientData().sequence = 50;
        Player().SetLoginSuccess(true);
        Player().SaveData_Server();
        // Set after the save, so that the comparison meets the case's mark and not one that saving
        // may have written.
        Player().ClientData().save = one.save;

        ClientData copy = SomebodyElse();
        copy.gameData->level = one.level;
        copy.gameData->livesData.unlimitedLivesMinutesFromCSKH = 60;
        copy.gameData->settledClaims = {{"gift", "may", "1", {{RewardItemType::Coin, 5}}}};
        copy.sequence = one.sequence;
        copy.save = one.ofCopy;
        Player().UpdateAllDataFromServer(copy);
        Restart();
        EXPECT_EQ(Player().CurrentLevel(), one.isAhead ? 26 : one.level);
        // A record that stays ahead still takes in the copy's claim: 10 + 5 = 15. When the copy
        // wins, its 1234 coins stay as they are, without another 5.
        EXPECT_EQ(Player().Coin(), one.isAhead ? 15 : 1234);
        // The kept record goes past both sides, so it counts as the newest everywhere: max(51,
        // 900) + 1 = 901, or max(51, 1) + 1 = 52.
        EXPECT_EQ(Player().ClientData().sequence, one.isAhead ? std::max(51, one.sequence) + 1 : one.sequence);
        EXPECT_EQ(Player().Game().livesData.unlimitedLivesMinutesFromCSKH, 60);
    }
}

TEST_F(SaveTest, AServerCopyWithoutAPlayerIsIgnored) {
    Player().Game().level = 30;
    Player().SetCoin(600);
    // These texts can be parsed, so the reader raises no error. It is the missing user or progress
    // that must keep them from wiping out a real player.
    for (const char* text : {"{}", R"({"userData":{"code":5}})", R"({"gameData":{"level":9}})",
                             R"({"userData":{},"gameData":{"level":9}})", R"({"userData":{"code":5},"gameData":{}})"}) {
        ClientData copy;
        ASSERT_FALSE(Json::Read(text, copy, kEngineJson)) << text;
        Player().UpdateAllDataFromServer(copy);
        EXPECT_EQ(Player().CurrentLevel(), 30) << text;
        EXPECT_EQ(Player().Coin(), 600) << text;
    }
    Player().UpdateGameDataFromServer(9, nullptr);
    Player().UpdateGameDataFromServer(9, std::make_shared<GameData>());
    EXPECT_EQ(Player().CurrentLevel(), 30);
}

// --- The game is killed while it saves

struct Progress {
    // Coin amounts: begun is written before a save and finished after it, so the stored amount
    // must lie between the two, ends included.
    std::atomic<int> begun, finished;
};

// Maps the file into memory that both processes see and that keeps its values when one of them is
// killed. A new file is filled with zeros, which starts both counters at 0, and setting the same
// size again in later rounds leaves them untouched. The mapping stays valid after close.
Progress* Share(const char* file) {
    const int descriptor = open(file, O_RDWR | O_CREAT, 0600);
    if (ftruncate(descriptor, sizeof(Progress)) != 0) return nullptr;
    void* memory = mmap(nullptr, sizeof(Progress), PROT_READ | PROT_WRITE, MAP_SHARED, descriptor, 0);
    close(descriptor);
    return static_cast<Progress*>(memory);
}

// Not a test: the process that the next one kills.
TEST(DISABLED_SaveForever, Here) {
    Files::SetDataFolder(std::getenv("TALMO_VICTIM"));
    Progress& progress = *Share((Files::DataFolder() / "progress").c_str());
    DataManager& player = DataManager::Instance();
    for (;;) {
        // The order carries the test: begun must rise before the save can reach the disk, and
        // finished may rise only after SaveData_Local has returned.
        progress.begun = player.Coin() + 1;
        player.SetCoin(progress.begun);
        player.SaveData_Local(true);
        progress.finished = player.Coin();
    }
}

TEST_F(SaveTest, AKilledGameLosesNoFinishedSave) {
    // The parent doesn't call Player() in this test, so the child is the one process that writes
    // the record.
    const std::string folder = Files::DataFolder().string();
    Progress& progress = *Share((folder + "/progress").c_str());
    setenv("TALMO_VICTIM", folder.c_str(), 1);
    const char* arguments[] = {"test_data", "--gtest_also_run_disabled_tests", "--gtest_filter=*SaveForever*",
                               "--gtest_brief=1", nullptr};
    posix_spawn_file_actions_t quiet;
    posix_spawn_file_actions_init(&quiet);
    posix_spawn_file_actions_addopen(&quiet, 1, "/dev/null", O_WRONLY, 0);
    posix_spawn_file_actions_addopen(&quiet, 2, "/dev/null", O_WRONLY, 0);

    // A fixed seed gives the same series of delays in each run.
    std::srand(7);
    for (int round = 0; round < 20; ++round) {
        const int before = progress.finished;
        pid_t victim = 0;
        ASSERT_EQ(posix_spawn(&victim, "/proc/self/exe", &quiet, nullptr, const_cast<char**>(arguments), environ), 0);
        // Waits for three more finished saves, for about 20 seconds at most. The random delay of
        // under 5 milliseconds then lets the kill hit different points of a save.
        for (int waited = 0; progress.finished < before + 3 && waited < 20'000; ++waited) usleep(1000);
        usleep(std::rand() % 5000);
        kill(victim, SIGKILL);
        // The child has to be gone before its store and counters are read, or they could still
        // change in between.
        waitpid(victim, nullptr, 0);

        ClientData record;
        const auto text = SecureStore("player").Get(DataManager::keyDataAntiCheat);
        ASSERT_TRUE(text.has_value());
        ASSERT_FALSE(Json::Read(*text, record, kEngineJson));
        // With finished at 7 and begun at 8, the record may hold 7 or 8. A 6 would mean that a
        // save was lost after it had been reported as done.
        EXPECT_GE(record.currency->coin, progress.finished);
        EXPECT_LE(record.currency->coin, progress.begun);
        // A child that didn't get to save would pass the two checks above without proving
        // anything, so the round must have moved the counter.
        ASSERT_GT(progress.finished, before);
    }
    posix_spawn_file_actions_destroy(&quiet);
}

}  // namespace
}  // namespace talmo
