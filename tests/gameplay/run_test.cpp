// One level from start to end: its clock, what each catch is worth, and the ways in which it ends.
#include "../level/level_fixture.h"
#include "level_view.h"

#include <cmath>

#include "engine/core/templates.h"
#include "engine/picture/camera.h"
#include "foundation/singletons/event_manager.h"
#include "gameplay/camera/camera_controller.h"
#include "gameplay/hole/level_controller.h"
#include "gameplay/items/items.h"
#include "gameplay/run/in_game_manager.h"
#include "gameplay/run/joystick.h"
#include "gameplay/run/level_hud.h"
#include "gameplay/run/run_neighbours.h"
#include "level/manager/try_times.h"
#include "level/board/map_controller.h"

namespace talmo {
namespace {

// Tests the level clock alone, then plays whole levels through InGameManager with the player's
// stored data. LevelRunTest builds the scene from kLevelView; Play writes a board, starts it,
// waits until the stick is free and makes the first move that sets the clock going. Run lets time
// pass and Catch hands items from the board to Loot. How a level ends arrives through the
// LevelOutcome handlers, which the fixture replaces to collect words, stars and coins for the
// expectations.
TEST(LevelClock, ShowsEachSecondOnceAndEndsOnce) {
    // The first number is the time shown, the second is hidden extra time. 30 and 5 show thirty
    // seconds but last thirty-five, so each shown second takes a little longer than a real one.
    for (auto [timer, bonus] : {std::pair(60.0f, 0.0f), {30, 5}, {90, 18}, {120, 40}}) {
        for (double rate : {50.0, 59.94, 60.0, 144.0}) {
            LevelClock clock;
            clock.Start(timer, bonus);
            EXPECT_EQ(std::ceil(clock.TimeLeftDisplay()), timer);
            int shown = int(timer), ends = 0;
            double seconds = 0;
            // Runs two seconds past the end to catch a clock that reports its end twice.
            for (; seconds < timer + bonus + 2; seconds += 1 / rate) {
                LevelClock::Step step = clock.Advance(float(1 / rate));
                // Once zero has been shown, further new seconds are ignored here.
                if (step.showsNewSecond && shown > 0) {
                    // Each report must lower the display by exactly one, so neither a skipped nor
                    // a repeated second passes.
                    EXPECT_EQ(std::ceil(clock.TimeLeftDisplay()), --shown);
                }
                if (!step.isTimeUp) continue;
                ++ends;
                // The end must come after the full time including the extra, whatever the frame
                // rate.
                EXPECT_NEAR(seconds, timer + bonus, 0.1);
            }
            EXPECT_EQ(shown, 0);
            EXPECT_EQ(ends, 1);
        }
    }
}

TEST(LevelClock, IsUpAtExactlyZero) {
    LevelClock clock;
    // Two steps of 0.5 add up to exactly 1 in floating point, so the time left becomes zero and
    // not merely close to it.
    clock.Start(1, 0);
    EXPECT_FALSE(clock.Advance(0.5f).isTimeUp);
    EXPECT_TRUE(clock.Advance(0.5f).isTimeUp);
    // The end is reported once; the clock stays silent until time is added, even if that is zero
    // seconds.
    EXPECT_FALSE(clock.Advance(0.5f).isTimeUp);
    clock.AddShownSeconds(0);  // played on for nothing
    EXPECT_TRUE(clock.Advance(0.5f).isTimeUp);

    clock.Start(100, 20);
    clock.AddShownSeconds(10);
    // 100 shown seconds last 120, a factor of 1.2. Ten more shown seconds therefore add 12 to the
    // real time, giving 132, and 10 to the display, giving 110.
    EXPECT_FLOAT_EQ(clock.FinalTimer(), 132) << "what is added runs as slowly as the rest";
    EXPECT_FLOAT_EQ(clock.TimeLeftDisplay(), 110);
}

// A time bonus lands when the test says so.
struct FlyingBonus : LevelHud {
    FlyingBonus() { BecomeCurrent(); }
    // Keeps the callback instead of calling it, so the bonus stays in the air until the test calls
    // land.
    void ShowTimerIncreaseFx(Vec3, std::function<void()> onArrive) override { land = std::move(onArrive); }
    std::function<void()> land = [] {};
};

class LevelRunTest : public PlayerTest {
protected:
    LevelRunTest() : run(Instantiate(Templates::Parse(kLevelView, "level"))->GetComponent<InGameManager>()) {
        // With a single board in the list, the run has nothing else to choose from.
        run->inGameAssetsData->localLevelList = {TextAsset("test/1Lvl_3")};
    }
    // Takes the board's text away again, so that it does not outlive the test.
    ~LevelRunTest() override { Assets::SetText("test/1Lvl_3", std::nullopt); }

    void Play(int timer = 60, const std::string& require = R"({"f.1.0":2})", int mapType = 0) {
        // The board asks for f.1.0 unless told otherwise and also holds one f.2.0 and four bombs.
        // The tests depend on these numbers: one of them uses up all four bombs, and with fewer
        // its last Catch would fail.
        Assets::SetText("test/1Lvl_3", Packed(R"({"mapTiles":{"m.0.4":[{"p":[0,0,0]}]},"itemRequire":)" + require +
                                              R"(,"timer":)" + std::to_string(timer) + R"(,"mapType":)" +
                                              std::to_string(mapType) + R"(,"groupsDataNormBasic":{"rect":[
            {"b":2,"id":"f.1.0","size":[2,2],"fill":true}],"mono":[{"id":"f.2.0"},{"id":"b.0.0"},{"id":"b.0.0"},
            {"id":"b.0.0"},{"id":"b.0.0"}]},"version":1})"));
        run->PlayLevel(3, false);
        // Run(0.1) rounds 2.5 up to three frames, so this waits at most 24 seconds of game time.
        for (int i = 0; i < 200 && run->joystickController->IsBlocked(); ++i) Run(0.1);
        // A failed assertion leaves Play but not the test that called it, so later expectations
        // may fail as well.
        ASSERT_FALSE(run->joystickController->IsBlocked());
        // The clock stands until the first move, so without this call no test would see time pass.
        run->CheckFirstMove();
    }
    // The level loads at once; what is seen of that has to wait.
    void WaitsForTheCover(const std::function<bool()>& isDone) {
        std::function<void()> cover;
        // Holds on to the callback that tells the run the screen is covered, so the test decides
        // when that happens.
        StandIn raised(LevelCover::raise, [&](std::function<void()> onCovered) { cover = std::move(onCovered); });
        run->PlayLevel(3, true);
        Run(3);
        EXPECT_FALSE(isDone());
        // Calling an empty function would throw, hence the assertion before the call.
        ASSERT_TRUE(cover);
        cover();
        Run(3);
        EXPECT_TRUE(isDone());
    }
    // Time passes in steps of 0.04 seconds, rounded to whole frames: 2.5 seconds become 63 frames,
    // or 2.52 seconds.
    static void Run(double seconds) {
        for (int i = 0; i < std::lround(seconds * 25); ++i) FrameLoop::Run(0.04);
    }
    void Catch(const std::string& id) {
        // Takes the first active item with this id. It leaves the board before it is looted, and
        // returning there means that FAIL is reached only if none was found.
        for (const Ref<ItemInGame>& item : run->mapController->SpawnedItems()) {
            if (item->Data()->id != id || !item->Owner().IsActive()) continue;
            item->LeaveBoard();
            return run->Loot(*item);
        }
        FAIL() << "no " << id << " is left";
    }
    void Eat(const std::string& id) { Catch(id); }
    void CatchBomb() { Catch("b.0.0"); }

    InGameManager* run;
    // The endings in the order they were reported, each followed by a space. An empty string means
    // that none has come yet.
    std::string ends;
    // -1 stands for no win reported, which a win with zero stars must not be confused with.
    int stars = -1, coins = -1;
    // The handlers write to the members above through this. Being declared after them, they are
    // destroyed before them.
    StandIn<decltype(LevelOutcome::won)> won_{LevelOutcome::won, [this](const LevelOutcome::Win& win) {
                                                   ends += "won ";
                                                   stars = win.stars;
                                                   coins = win.coins;
                                               }};
    StandIn<decltype(LevelOutcome::timeUp)> timeUp_{LevelOutcome::timeUp, [this] { ends += "time "; }};
    StandIn<decltype(LevelOutcome::exploded)> exploded_{LevelOutcome::exploded, [this] { ends += "bomb "; }};
};

TEST_F(LevelRunTest, ClockStandsUntilTheFirstMoveWhileFrozenAndDuringABonus) {
    FlyingBonus hud;
    Play(10);
    // Measures how far the level's clock moves while the given real time passes.
    auto passed = [&](float seconds) {
        const float before = run->Clock().TimeLapse();
        Run(seconds);
        return run->Clock().TimeLapse() - before;
    };
    EXPECT_NEAR(passed(2), 2, 0.15f);
    run->SetUsingBooster(Booster_PowerUp_Type::Freeze, true);
    EXPECT_EQ(passed(1), 0);
    run->SetUsingBooster(Booster_PowerUp_Type::Freeze, false);
    run->IncreaseTime(10, Vec3(0));
    // The clock stands as long as the bonus is on its way.
    EXPECT_EQ(passed(1), 0);
    hud.land();
    EXPECT_NEAR(passed(1), 1, 0.15f);
    // 10 seconds plus 10, less the 2 and the 1 that counted. The frozen second and the second of
    // flight cost nothing.
    EXPECT_NEAR(run->Clock().TimeLeft(), 17, 0.3f);

    run->PlayLevel(3, false);
    Run(3);
    EXPECT_EQ(run->GetStatus(), GameStatus::Playing);
    // Started again without a first move, the level is playing but its clock has not moved.
    EXPECT_EQ(run->Clock().TimeLapse(), 0);
}

TEST_F(LevelRunTest, TheFirstLessonGivesTheCameraBackToTheHole) {
    Play();
    FollowCamera& eye = *run->cameraController->virtualCamera;
    eye.target = nullptr;  // as it stands while the first level opens
    EventManager::Instance().OnTUT(2);
    // The second step must leave the camera without a target; it is the third that gives it back.
    EXPECT_FALSE(eye.target);
    EventManager::Instance().OnTUT(3);
    EXPECT_EQ(eye.target.Get(), run->ZaduGo());
}

TEST_F(LevelRunTest, OneFingerSteers) {
    Play();
    FloatingJoystick& stick = *run->joystickController;
    auto at = [](int finger, Vec2 position) {
        PointerEvent event;
        // All the events claim to have been pressed at the origin, so only the finger and its
        // place differ.
        event.pointer = finger, event.position = position, event.pressedAt = Vec2(0);
        return event;
    };
    stick.OnPointerDown(at(0, Vec2(0)));
    stick.OnDrag(at(0, {0, 3000}));
    // While the first finger is down, a second one that presses, drags and lifts must not change
    // the direction.
    stick.OnPointerDown(at(1, Vec2(0)));
    stick.OnDrag(at(1, {3000, 0}));
    stick.OnPointerUp(at(1, {3000, 0}));
    EXPECT_EQ(stick.Direction(), Vec2(0, 1));
    // The finger is still 2000 above where it was pressed, yet the direction already points down.
    // It therefore cannot come from the distance to the pressed point alone.
    stick.OnDrag(at(0, {0, 2000}));
    EXPECT_EQ(stick.Direction(), Vec2(0, -1)) << "turning back needs no way back first";
    stick.Block();
    stick.OnDrag(at(0, {0, 3000}));
    stick.Unblock();
    // The drag during the block must not come through afterwards.
    EXPECT_EQ(stick.Direction(), Vec2(0)) << "as if the finger had been lifted";
}

TEST_F(LevelRunTest, PlayingOnAfterTheTimeIsUp) {
    Play(2);
    Run(3);
    EXPECT_EQ(run->GetStatus(), GameStatus::Lose);
    EXPECT_TRUE(run->joystickController->IsBlocked());
    run->PlayOn_TimesUp(3);
    EXPECT_EQ(run->GetStatus(), GameStatus::Playing);
    EXPECT_FALSE(run->joystickController->IsBlocked());
    EXPECT_EQ(run->PlayOnTime(), 2) << "the next one costs more";
    EXPECT_EQ(run->ResultData().revive, 1);
    // About 2.5 of the 3 added seconds, so no second ending yet; the next second brings it.
    Run(2.5);
    EXPECT_EQ(ends, "time ");
    Run(1);
    EXPECT_EQ(ends, "time time ");
}

TEST_F(LevelRunTest, AWinWaitsBehindABomb) {
    Play();
    CatchBomb();
    Eat("f.1.0");
    Eat("f.1.0");
    // The last food fulfils the requirement, but with a bomb already caught the explosion is the
    // one ending reported, even after five seconds.
    Run(5);
    EXPECT_EQ(ends, "bomb ");
    EXPECT_EQ(run->GetStatus(), GameStatus::Lose);
    run->PlayOn_Exploded();
    // The win was already due, so a fraction of a second after playing on is enough for it.
    Run(0.3);
    EXPECT_EQ(ends, "bomb won ") << "and has waited long enough";
    EXPECT_EQ(stars, 3);

    // Who declines starts anew, and nothing is left of the last try.
    Play();
    CatchBomb();
    Eat("f.1.0");
    Eat("f.1.0");
    // Starts anew before the bomb has gone off.
    Play();
    EXPECT_EQ(run->ItemRequire()["f.1.0"], 2);
    Run(5);
    // Five seconds into the new level neither the old bomb nor the old win has been reported.
    EXPECT_EQ(ends, "bomb won ");
    EXPECT_EQ(run->GetStatus(), GameStatus::Playing);
}

TEST_F(LevelRunTest, OnlyABombThatGoesOffDisarmsTheNext) {
    Play(2);
    CatchBomb();
    CatchBomb();
    Run(4);
    // Two bombs are caught, but one explosion is reported.
    EXPECT_EQ(ends, "bomb ");
    run->PlayOn_Exploded();
    Run(3);
    // The second bomb does not go off after playing on either, so the short clock runs out
    // instead.
    EXPECT_EQ(ends, "bomb time ");
    CatchBomb();  // falls in while the player makes up their mind
    run->PlayOn_TimesUp(60);
    Run(1);
    CatchBomb();
    Run(4);
    // Two more bombs, one caught while the level was lost and one after playing on, add exactly
    // one explosion.
    EXPECT_EQ(ends, "bomb time bomb ");
}

TEST_F(LevelRunTest, AWinIsSavedBeforeItIsShown) {
    Play();
    const int level = Player().CurrentLevel(), coins = Player().Coin();
    // Made by hand, since the board of Play holds no coins, and looted directly.
    auto* coin = GameObject::Create("Caught")->AddComponent<ItemInGame_Coin>();
    coin->data.amount = 3;
    run->Loot(*coin);
    Eat("f.1.0");
    Eat("f.1.0");
    // No frame has run since the win, so whatever is found after the restart must have been stored
    // by the last catch itself.
    Restart();
    EXPECT_EQ(Player().CurrentLevel(), level + 1);
    EXPECT_EQ(Player().StarsLeft(), 3);
    // 3 for the coin and 10 that come with the win.
    EXPECT_EQ(Player().Coin(), coins + 13);
    EXPECT_EQ(ends, "");
}

TEST_F(LevelRunTest, TheReportOfAWinKnowsTheLastCatch) {
    Play();
    int caught = 0, reported = -1;
    // Copies the count at the moment the end is reported; if the end came before the last catch,
    // this would be 1.
    const SignalToken tokens[] = {LevelReports::itemCaught.Add([&](const std::string&) { ++caught; }),
                                  LevelReports::ended.Add([&](bool) { reported = caught; })};
    Eat("f.1.0");
    Eat("f.1.0");
    // The handlers refer to variables of this test and have to go before those do.
    LevelReports::itemCaught.Remove(tokens[0]);
    LevelReports::ended.Remove(tokens[1]);
    EXPECT_EQ(reported, 2);
}

TEST_F(LevelRunTest, CoinsThatFallInAfterTheWinAreAdded) {
    Play();
    const int before = Player().Coin();
    Eat("f.1.0");
    Eat("f.1.0");
    auto* coin = GameObject::Create("Caught")->AddComponent<ItemInGame_Coin>();
    coin->data.amount = 3;
    // Falls in when the level is already won but the win has not been reported. It must reach both
    // the report and the player's purse: 10 and 3.
    run->Loot(*coin);
    Run(3);
    EXPECT_EQ(coins, 13);
    EXPECT_EQ(Player().Coin(), before + 13);
}

TEST_F(LevelRunTest, ABoardThatCannotBeWonGivesWayToTheNext) {
    // This board asks for f.99.0. It goes to the front of the list, so it is tried before the good
    // one.
    Assets::SetText("other/1Lvl_3", Packed(R"({"mapTiles":{"m.0.4":[{"p":[0,0,0]}]},"itemRequire":{"f.99.0":1},"timer":50,
        "groupsDataNormBasic":{"mono":[{"id":"f.99.0"},{"id":"f.1.0"}]},"version":1})"));
    run->inGameAssetsData->localLevelList.insert(run->inGameAssetsData->localLevelList.begin(), TextAsset("other/1Lvl_3"));
    Play(60);
    // 60 is the good board's time; the rejected one would give 50.
    EXPECT_EQ(run->Clock().FinalTimer(), 60);
    EXPECT_EQ(run->ItemRequire()["f.1.0"], 2);

    int notStarted = 0;
    StandIn given(LevelOutcome::notStarted, [&] { ++notStarted; });
    // Leaves just the board that cannot be won.
    run->inGameAssetsData->localLevelList.resize(1);
    run->PlayLevel(3, false);
    Run(1);
    EXPECT_EQ(notStarted, 1) << "and who finds none says so";
    // With a cover the report has to wait too, until the screen is hidden.
    WaitsForTheCover([&] { return notStarted == 2; });
    Assets::SetText("other/1Lvl_3", std::nullopt);
}

TEST_F(LevelRunTest, TheBoardComesOnceTheCoverHidesTheScreen) {
    Play();
    WaitsForTheCover([&] { return run->GetStatus() == GameStatus::Playing; });
}

TEST_F(LevelRunTest, TimeStandsStillInTheBackground) {
    Play();
    FrameLoop::SetAppPaused(true);
    // Frames still run here, so it is the paused state and not a lack of frames that holds the
    // clock.
    Run(5);
    EXPECT_EQ(run->Clock().TimeLapse(), 0);
    FrameLoop::SetAppPaused(false);
    Run(1);
    EXPECT_GT(run->Clock().TimeLapse(), 0.9f);
}

TEST_F(LevelRunTest, StarsCountTheTimeLeft) {
    // Seconds waited out of ten, and the stars expected. A win after eight seconds brings no star
    // but is a win all the same.
    for (auto [waited, expected] : {std::pair(1, 3), {4, 2}, {7, 1}, {8, 0}}) {
        Play(10);
        Run(waited);
        Eat("f.1.0");
        Eat("f.1.0");
        Eat("f.1.0");  // no second win
        EXPECT_EQ(run->GetStatus(), GameStatus::Win);
        Run(2);
        EXPECT_EQ(stars, expected) << waited;
    }
    EXPECT_EQ(ends, "won won won won ");
}

TEST_F(LevelRunTest, FoodCountsDownAndMakesTheHoleGrow) {
    Play(60, R"({"f.1.0":1,"f.2.0":1})");
    const LevelController& growth = *run->levelController;
    Eat("f.1.0");
    // The worth of one f.1.0, measured rather than written down, so the test does not depend on
    // the actual figure.
    const int each = growth.Exp();
    EXPECT_GT(each, 0);
    Eat("f.1.0");
    EXPECT_EQ(growth.Exp(), 2 * each) << "more than asked for is food all the same";
    // The count stops at zero and does not go below it.
    EXPECT_EQ(run->ItemRequire()["f.1.0"], 0);
    // A second f.1.0 does not make up for the f.2.0 that is still asked for.
    EXPECT_EQ(run->GetStatus(), GameStatus::Playing);
    Eat("f.2.0");
    const int atEnd = growth.Exp();
    EXPECT_EQ(run->GetStatus(), GameStatus::Win);
    Eat("f.1.0");
    // Once the level is won, food no longer makes the hole grow.
    EXPECT_EQ(growth.Exp(), atEnd);
}

TEST_F(LevelRunTest, OtherCatches) {
    Play();
    auto* lightning = GameObject::Create("Caught")->AddComponent<ItemInGame_Lightning>();
    auto* chrono = GameObject::Create("Caught")->AddComponent<ItemInGame_Chrono>();
    auto* coin = GameObject::Create("Caught")->AddComponent<ItemInGame_Coin>();
    auto* bonus = GameObject::Create("Caught")->AddComponent<ItemInGame_CoinBonus>();
    coin->data.amount = 3;
    bonus->data.coin = 5, bonus->data.score = 2;
    // Set before the chrono is looted, so that its worth is known to be 7 seconds.
    Configure(Keys({{"CHRONO_POWER_SECONDS", 7}}));
    struct Case {
        std::function<void()> loot;
        int exp, coins;
        float seconds;
    };
    // What each catch adds in points, coins and seconds. The bonus gives both: its score of 2
    // becomes 4 points, and its 5 coins count in full.
    for (const Case& one : {Case{[&] { run->Loot(*lightning); }, 10, 0, 0}, {[&] { run->Loot(*chrono); }, 0, 0, 7},
                            {[&] { run->Loot(*coin); }, 0, 3, 0}, {[&] { run->Loot(*bonus); }, 4, 5, 0}}) {
        // Compares differences, as the catches add up from case to case.
        const int exp = run->levelController->Exp(), coins = run->CoinEarned();
        const float timer = run->Clock().FinalTimer();
        one.loot();
        EXPECT_EQ(run->levelController->Exp() - exp, one.exp);
        EXPECT_EQ(run->CoinEarned() - coins, one.coins);
        EXPECT_EQ(run->Clock().FinalTimer() - timer, one.seconds);
    }
    run->SetStatus(GameStatus::Win);
    run->Loot(*coin);
    run->Loot(*bonus);
    run->Loot(*lightning);
    // 10 from the lightning and 4 from the bonus; the lightning after the win adds nothing.
    EXPECT_EQ(run->levelController->Exp(), 14);
    // 3 and 5 from before the win and 3 from the late coin. The late bonus is left out, or it
    // would be 16.
    EXPECT_EQ(run->CoinEarned(), 11) << "coins that the last sweep brings still count";
    // Both lightnings are counted, even the one that no longer had an effect.
    EXPECT_EQ(run->ResultData().winstreak_lighting, 2);
}

TEST_F(LevelRunTest, BoostersChosenBeforeTheLevelAreSpentOnceItStands) {
    Player().AddBooster(Booster_PowerUp_Type::Lightning, 3, SourceSinkTypeEnum::InGame, {}, false);
    Player().AddBooster(Booster_PowerUp_Type::Chrono, 3, SourceSinkTypeEnum::InGame, {}, false);
    const int lightnings = Player().GetBoosterQuantityByType(Booster_PowerUp_Type::Lightning);
    const int chronos = Player().GetBoosterQuantityByType(Booster_PowerUp_Type::Chrono);
    // Chosen before Play, because starting the level is what uses them. One is paid from the
    // stock, the other is free of charge, so the stock of chronos must stay as it was.
    run->SetPreBooster(Booster_PowerUp_Type::Lightning, PreBoosterUse::Quantity);
    run->SetPreBooster(Booster_PowerUp_Type::Chrono, PreBoosterUse::Unlimited);
    Play();
    EXPECT_EQ(Player().GetBoosterQuantityByType(Booster_PowerUp_Type::Lightning), lightnings - 1);
    EXPECT_EQ(Player().GetBoosterQuantityByType(Booster_PowerUp_Type::Chrono), chronos);
    EXPECT_EQ(run->levelController->Exp(), 10);
    // The level's 60 seconds and 10 from the chrono.
    EXPECT_FLOAT_EQ(run->Clock().FinalTimer(), 70);
    EXPECT_EQ(run->ResultData().pre_lighting, 1);
    EXPECT_EQ(run->ResultData().pre_chrono, 1);
}

TEST_F(LevelRunTest, EachStartIsATryAndSetsTheStreakAside) {
    Player().Game().winStreak = 2;
    Play();
    EXPECT_EQ(Player().Game().winStreak, 0) << "until the level is won";
    Play();
    // The second start counts as a second try, although the first was not finished.
    EXPECT_EQ(run->ResultData().tryTimes, 2);
}

TEST_F(LevelRunTest, WhatAnotherDevicesRecordEndsCostsNothing) {
    // Restarting and disconnecting do nothing here, so the test can go on and look at the player's
    // data after the update.
    const StandIn restart(AppShell::restartGame, [] {}), disconnect(ServerLink::disconnect, [] {});
    Player().Game().level = 3;
    Player().User().code = 7;
    ClientData other = ClientData::Empty();
    // The same player code as here, but another level and another save.
    other.userData->code = 7;
    other.gameData->level = 2;
    other.save = "another";
    struct Moment {
        const char* name;
        std::function<void()> reach;
        bool isFree;
    };
    for (const Moment& moment : {
             Moment{"in the middle", [] {}, true},
             Moment{"asked to play on", [&] { Run(4); ASSERT_EQ(run->GetStatus(), GameStatus::Lose); }, true},
             Moment{"the player has left it", [&] { run->SendResult(false); }, false},
         }) {
        SCOPED_TRACE(moment.name);
        // Each moment starts from the same figures: a streak of 2, five lives and one try.
        Player().Game().winStreak = 2;
        Player().Game().livesData.livesQuantity = 5;
        TryTimes::Set(1);
        Play(3);
        // The life is taken at the start of the level, not when it is lost.
        EXPECT_EQ(Player().Game().livesData.livesQuantity, 4);
        moment.reach();
        Player().UpdateAllDataFromServer(other);
        // Cut short by the other record, the level gives back life, streak and try. Once its
        // result has been sent, the loss stands: four lives, no streak and two tries.
        EXPECT_EQ(Player().Game().livesData.livesQuantity, moment.isFree ? 5 : 4);
        EXPECT_EQ(Player().Game().winStreak, moment.isFree ? 2 : 0);
        EXPECT_EQ(TryTimes::Get(), moment.isFree ? 1 : 2);
    }
}

TEST_F(LevelRunTest, AWinStreakLeapsOntoTheBoard) {
    Player().Game().winStreak = 2;
    Play();
    // Gives the gifts time to land before their places are measured.
    Run(2);
    std::vector<ItemInGame_WinStreakItem*> gifts = run->mapController->Owner().GetComponentsInChildren<ItemInGame_WinStreakItem>();
    ASSERT_EQ(gifts.size(), 4u);
    float nearest = 1e9f;
    for (ItemInGame_WinStreakItem* gift : gifts) {
        nearest = std::min(nearest, glm::length(gift->Owner().Position()));
        gift->StartAffected(0.5f, 0);
        // Begins and breaks off the pull of a magnet, after which the scale has to be exactly 1
        // again.
        gift->ForceEndAffected();
        EXPECT_EQ(gift->Owner().LocalScale(), Vec3(1)) << "a magnet leaves it as it was";
        gift->LeaveBoard();
        run->Loot(*gift);
    }
    EXPECT_GT(nearest, 0.5f) << "clear of the opening";
    // A streak of 2 put four gifts on the board, two of each kind.
    EXPECT_EQ(run->ResultData().winstreak_lighting, 2);
    EXPECT_EQ(run->ResultData().winstreak_chrono, 2);
}

TEST_F(LevelRunTest, ACoinMapIsWonByTheClock) {
    run->SetPreBooster(Booster_PowerUp_Type::Lightning, PreBoosterUse::Quantity);
    // Nothing is asked for and the map type is 1, so no catch can end this level, just the clock.
    Play(2, "{}", 1);
    // The lightning chosen beforehand is not used on such a map.
    EXPECT_EQ(run->ResultData().pre_lighting, 0);
    Run(3);
    EXPECT_EQ(ends, "won ");
    // All three stars, although no time is left; on an ordinary board a late win brings fewer.
    EXPECT_EQ(stars, 3);
}

}  // namespace
}  // namespace talmo
