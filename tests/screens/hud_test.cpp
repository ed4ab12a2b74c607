// What stands over the board, and what makes a level stand still.
#include "../gameplay/level_view.h"
#include "../level/level_fixture.h"

#include "app/neighbours.h"
#include "app/rewards/reward_bubble.h"
#include "app/scenes/pause_controller.h"
#include "app/scenes/play_scene_manager.h"
#include "engine/core/layers.h"
#include "engine/core/templates.h"
#include "engine/ui/canvas.h"
#include "engine/ui/controls.h"
#include "engine/ui/text.h"
#include "foundation/singletons/event_manager.h"
#include "gameplay/boosters/level_boosters.h"
#include "gameplay/hole/level_controller.h"
#include "gameplay/hole/zadu_controller.h"
#include "gameplay/items/items.h"
#include "gameplay/physics/board_physics.h"
#include "gameplay/run/in_game_manager.h"
#include "gameplay/run/joystick.h"
#include "screens/hud/growth_display.h"
#include "screens/hud/level_timer.h"
#include "screens/hud/ui_booster.h"
#include "screens/hud/ui_event_items_and_golds_panel.h"
#include "screens/hud/ui_in_game_manager.h"
#include "screens/hud/ui_objectives_panel.h"
#include "screens/tutorial/tut_controller.h"

namespace talmo {
namespace {

// The manager names the level by its object name. The test/level template has to be defined before
// the scene is built.
constexpr const char* kScene = R"(
children:
  - Manager: {PlaySceneManager: {inGameManager: Level}}
  - Level: {use: test/level, children: [{Hud: {use: level/hud}}]}
)";

class HudTest : public PlayerTest {
protected:
    // Builds the scene, then plays a level of its own from a text asset. LevelJson(60) gives the
    // level 60 seconds, on which the clock tests below count.
    HudTest() {
        Templates::Define("test/level", kLevelView);
        GameObject* scene = Instantiate(Templates::Parse(kScene, "scene"));
        run = scene->GetComponentInChildren<InGameManager>();
        hud = scene->GetComponentInChildren<UIInGameManager>();
        PlaySceneManager::Instance().currentScene = PlayScene::InGame;
        Assets::SetText("test/1Lvl_3", Packed(LevelJson(60)));
        run->inGameAssetsData->localLevelList = {TextAsset("test/1Lvl_3")};
        run->PlayLevel(3, false);
        // Waits until the joystick is free, but gives up after 200 frames, which is 4 s, instead
        // of hanging.
        for (int i = 0; i < 200 && run->joystickController->IsBlocked(); ++i) Frames(1);
    }
    // Pause reasons, time scale and the asset are shared by the whole process and would reach the
    // next test.
    ~HudTest() override {
        PauseController::ResetAllPauseProperties();
        Time::SetScale(1);
        Assets::SetText("test/1Lvl_3", std::nullopt);
    }
    static void Frames(int count) {
        for (int i = 0; i < count; ++i) FrameLoop::Run(0.02);
    }
    // Rounds to the nearest frame at 50 a second: 0.3 s is 15 frames, even if the float product
    // falls just below it.
    static void Run(float seconds) { Frames(int(std::lround(seconds * 50))); }

    // What the shown children of an object say, in their order.
    template <class T>
    static std::vector<T*> Shown(GameObject& parent) {
        std::vector<T*> shown;
        for (GameObject* child : parent.Children())
            if (T* one = child->GetComponent<T>(); one && child->IsActive()) shown.push_back(one);
        return shown;
    }
    static std::string Counters(const CounterPanel& panel) {
        std::string all;
        for (const UIObjective* counter : Shown<UIObjective>(panel.objectivesContainer->Owner()))
            all += counter->amountTmp->text + " ";
        return all;
    }
    static std::size_t Flying(const CounterPanel& panel) {
        return Shown<UIObjectiveFly>(panel.flyContainer->Owner()).size();
    }

    InGameManager* run;
    UIInGameManager* hud;
};

// --- Pausing --------------------------------------------------------------------------------------

TEST_F(HudTest, ALevelStandsStillWhileAnyoneHasAReason) {
    using enum PauseConditionType;
    // Reasons are kept apart: taking one back leaves the level paused until the second has gone
    // too.
    PauseController::SetPauseCondition(PausePopupOpening, true);
    PauseController::SetPauseCondition(BuyBoosterPopupOpening, true);
    EXPECT_EQ(Time::Scale(), 0);
    PauseController::SetPauseCondition(PausePopupOpening, false);
    EXPECT_TRUE(run->IsPausing());
    PauseController::SetPauseCondition(BuyBoosterPopupOpening, false);
    EXPECT_FALSE(run->IsPausing());
    EXPECT_EQ(Time::Scale(), 1);

    // Outside a level a reason is recorded but time goes on.
    PlaySceneManager::Instance().currentScene = PlayScene::Home;
    PauseController::SetPauseCondition(MiniShopPopup, true);
    EXPECT_EQ(Time::Scale(), 1);
    EXPECT_TRUE(PauseController::Pausing());
    PauseController::ResetAllPauseProperties();
    EXPECT_FALSE(PauseController::Pausing());
}

TEST_F(HudTest, TheGoalsLeaveRoomForTheButtonsBesideThem) {
    UIObjectivesPanel& panel = *hud->objectivesPanel;
    const Rect* pause = Rect::Of(hud->pauseButton->Owner());
    // Half the frame's width is taken after scaling, so a panel that fits by shrinking is clear
    // too.
    const auto isClear = [&] {
        const float half = panel.frame->size.x * panel.frame->Owner().LocalScale().x / 2;
        return half < 540 + pause->position.x - pause->size.x;
    };
    for (int kinds : {1, 5, 7}) {
        Dict<int> goals;
        for (int i = 0; i < kinds; ++i) goals["f." + std::to_string(i + 1) + ".0"] = 300;
        panel.Init(&goals);
        Run(0.1f);
        EXPECT_TRUE(isClear()) << kinds;
    }
}

TEST_F(HudTest, ATapOnABoosterSpendsOneOrOffersMore) {
    std::string log;
    std::function<void()> close;
    StandIn start(UIInGameManager::startBooster, [&](UIBooster& one) { log += std::string(NameOf(one.type)) + " "; });
    // Keeps onClose instead of opening a popup, so the test decides when the player closes it.
    StandIn buy(UIInGameManager::buyBooster, [&](UIBooster&, std::function<void()> onClose) {
        log += "buy ";
        close = std::move(onClose);
    });
    Player().Game().level = 50;
    const auto type = Booster_PowerUp_Type::Magnet;
    // Brings the stock to exactly 1 from whatever it is: with 3 in hand this adds -2.
    Player().AddBooster(type, 1 - Player().GetBoosterQuantityByType(type), SourceSinkTypeEnum::InGame, {}, false);
    Button& magnet = *hud->boosters[1]->button;

    // The one Magnet in stock is spent, so the quantity falls to 0 and the start is logged. With
    // none left the next tap asks to buy and pauses the level.
    magnet.Click();
    EXPECT_EQ(log, "Magnet ");
    EXPECT_EQ(Player().GetBoosterQuantityByType(type), 0);
    EXPECT_EQ(Player().Game().playerSkill.boosterUsed.back(), 1);
    magnet.Click();
    EXPECT_EQ(log, "Magnet buy ");
    EXPECT_TRUE(run->IsPausing());
    magnet.Click();  // the popup is open
    close();
    EXPECT_FALSE(run->IsPausing());
    // A Magnet at work blocks the tap. The flag is taken back before the status changes, so the
    // last tap is stopped by the lost level alone. The unchanged log covers both taps and the one
    // under the open popup.
    run->SetUsingBooster(Booster_PowerUp_Type::Magnet, true);
    magnet.Click();
    run->SetUsingBooster(Booster_PowerUp_Type::Magnet, false);
    run->SetStatus(GameStatus::Lose);
    magnet.Click();
    EXPECT_EQ(log, "Magnet buy ");
}

TEST_F(HudTest, BoostersWorkForTheirTimeAndNeverReachTheNextLevel) {
    using enum Booster_PowerUp_Type;
    const auto speed = [&] { return run->zaduController->SpeedFinal(); };
    const float usual = speed();
    // The second start while the first runs is ignored, so one use is counted.
    LevelBoosters::Start(SpeedUp);
    LevelBoosters::Start(SpeedUp);
    EXPECT_EQ(run->ResultData().speed_up, 1);
    EXPECT_GT(speed(), usual);
    // A booster lasts between 9.5 and 10.5 s of play: it is still on after 9.5 s, the 2 s of pause
    // take nothing off, and 1 s more ends it.
    Run(9.5f);
    EXPECT_TRUE(run->IsUsingBooster(SpeedUp));
    PauseController::SetPauseCondition(PauseConditionType::PausePopupOpening, true);
    Run(2);
    EXPECT_TRUE(run->IsUsingBooster(SpeedUp));
    PauseController::SetPauseCondition(PauseConditionType::PausePopupOpening, false);
    Run(1);
    EXPECT_FALSE(run->IsUsingBooster(SpeedUp));
    EXPECT_EQ(speed(), usual);

    for (auto type : {SizeUp, Magnet, Compass, Freeze, SpeedUp}) LevelBoosters::Start(type);
    EXPECT_EQ(run->ScaleSizeBonus, 2);
    // A new level ends the five at once, and the size bonus goes from 2 back to 0.
    run->PlayLevel(3, false);
    for (auto type : {SizeUp, Magnet, Compass, Freeze, SpeedUp}) EXPECT_FALSE(run->IsUsingBooster(type));
    EXPECT_EQ(run->ScaleSizeBonus, 0);
    for (int i = 0; i < 200 && run->joystickController->IsBlocked(); ++i) Frames(1);
    LevelBoosters::Start(SizeUp);  // the old countdown must not end it
    Run(9);
    EXPECT_TRUE(run->IsUsingBooster(SizeUp));

    // The win comes after 9 s of SizeUp. At 9.5 s it is still on and at 10.5 s its bonus is gone,
    // so the countdown goes on after a win.
    run->AutoWin();
    Run(0.5f);
    EXPECT_EQ(run->GetStatus(), GameStatus::Win);
    EXPECT_TRUE(run->IsUsingBooster(SizeUp)) << "a win lets them run out";
    Run(1);
    EXPECT_FALSE(run->IsUsingBooster(SizeUp));
    EXPECT_EQ(run->ScaleSizeBonus, 0);
}

TEST_F(HudTest, TheCornerOffersTheShopOrALevelWithoutAds) {
    bool isPaid = false;
    StandIn removed(UIInGameManager::isAdsRemoved, [&] { return isPaid; });
    // The shop button takes the corner when it is configured. Without it the ads button is shown,
    // unless ads have been paid away, and then both are hidden.
    for (auto [hasShop, paid] : {std::pair(true, false), {false, false}, {false, true}}) {
        Configure(Keys({{"MINISHOP_BTN_INGAME", hasShop}}));
        isPaid = paid;
        // The buttons are chosen when the hud becomes active, so it is switched off and on after
        // each change.
        hud->Owner().SetActive(false);
        hud->Owner().SetActive(true);
        EXPECT_EQ(hud->miniShopBtn->Owner().IsActive(), hasShop);
        EXPECT_EQ(hud->removeAdsBtn->Owner().IsActive(), !hasShop && !paid);
    }
}

// --- Lessons --------------------------------------------------------------------------------------

TEST_F(HudTest, HintsFollowOneAnotherAndGoWithTheLevel) {
    TUTController& lessons = *Templates::Create<TUTController>("tutorial/lessons");
    // The steps told in order, the step that holds in the end, and whether a bubble stands then.
    struct Case { std::vector<int> told; int step; bool speaks; };
    // A step counts if it may follow the current one: after 0 a 2 is ignored, and after 0, 1, 2 a
    // 4 is too. 5 may follow 0 directly and 6 follows 5, but 6 after 0 is ignored. 0 starts over,
    // as {0, 1, 0} shows, which also frees each case from the one before it.
    for (const Case& one : {Case{{0, 1}, 1, true}, {{0, 2}, 0, false}, {{0, 1, 3}, 1, true}, {{0, 1, 2, 4}, 2, true}, {{0, 1, 2, 3}, 3, true},
                            {{0, 1, 2, 3, 4}, 4, false}, {{0, 5}, 5, true}, {{0, 5, 6, 6}, 6, false}, {{0, 6}, 0, false}, {{0, 1, 0}, 0, false}}) {
        for (int step : one.told) EventManager::Instance().OnTUT(step);
        EXPECT_EQ(TUTController::stepIndex, one.step) << testing::PrintToString(one.told);
        Run(0.3f);
        EXPECT_EQ(lessons.GetComponentInChildren<Bubble>() != nullptr, one.speaks) << testing::PrintToString(one.told);
    }
}

TEST_F(HudTest, TheFirstLevelKeepsTheHoleInItsPictureUntilTheFirstGoal) {
    run->boardPhysics = GameObject::Create("Board")->AddComponent<BoardPhysics>();
    run->boardPhysics->holeWalls = GameObject::Create("Walls");
    run->boardPhysics->holeWalls->layer = Layers::Number("HoleWall");
    Templates::Create("tutorial/lessons");
    // Gives one order to move per frame, 50 a second, and returns how far right the hole has come.
    const auto goRight = [&](float seconds) {
        for (int i = 0; i < int(seconds * 50); ++i) run->zaduController->Move({1, 0, 0}), Frames(1);
        return run->ZaduGo()->Position().x;
    };
    for (int step : {0, 1, 2}) EventManager::Instance().OnTUT(step);
    const float edge = goRight(15);
    EXPECT_LT(edge, 10);
    EXPECT_GT(edge, 3) << "what is asked for lies farther out";
    EventManager::Instance().OnTUT(3);
    EXPECT_GT(goRight(5), edge + 3);
}

// --- Time -----------------------------------------------------------------------------------------

TEST_F(HudTest, StarsGoOutAsTheBarRunsDown) {
    UITimerFill& bar = *hud->timerFill;
    hud->InitTimer(true);
    const float whole = bar.fillContainer->Width();
    // The share of time left, the width of each layer as a part of the whole bar, and the number
    // of stars still on.
    struct Case {
        float left;
        float layers[3];
        int lit;
    };
    // Each layer is as wide as the smaller of its own limit and the time left: 0.76 gives 0.51,
    // 0.76 and 0.76. Above 1 the bar stays full and below 0 it is empty.
    for (const Case& one : {Case{1.4f, {0.51f, 0.76f, 1}, 3}, {0.76f, {0.51f, 0.76f, 0.76f}, 2}, {0.5f, {0.5f, 0.5f, 0.5f}, 1},
                            {0.26f, {0.26f, 0.26f, 0.26f}, 0}, {-1, {0, 0, 0}, 0}}) {
        SCOPED_TRACE(one.left);
        hud->SetFill(one.left);
        for (int i = 0; i < 3; ++i) {
            EXPECT_NEAR(bar.fillImages[i]->Width(), whole * one.layers[i], 0.1f);
            EXPECT_EQ(bar.starIcons[i]->IsActive(), i < one.lit);
        }
    }
    // The first star stands at a quarter of the bar after an inset of 24: in a bar 424 wide that
    // is 24 + 400 * 0.25 = 124.
    EXPECT_NEAR(bar.stars[0]->position.x, 24 + (whole - 24) * 0.25f, 0.1f);
    hud->InitTimer(false);
    EXPECT_FALSE(bar.stars[0]->Owner().IsActive());
}

TEST_F(HudTest, ATimeBonusCountsUpOnTheClock) {
    int ended = 0;
    hud->SetTime(20, false);
    // The count is done before its second is over: 26 after 0.4 s and 30 after 0.8 s. The callback
    // waits for the end and has come by 1.1 s.
    hud->ShowIncreaseTime(20, 10, 1, [&] { ++ended; });
    Run(0.4f);
    EXPECT_EQ(hud->timerTmp->text, "00:26");
    Run(0.4f);
    EXPECT_EQ(hud->timerTmp->text, "00:30");
    EXPECT_EQ(ended, 0);
    Run(0.3f);
    EXPECT_EQ(ended, 1);
    EXPECT_EQ(hud->timerTmp->color, Color());
    // A bonus of 0 has nothing to count and calls back within the call.
    hud->ShowIncreaseTime(30, 0, 1, [&] { ++ended; });
    EXPECT_EQ(ended, 2) << "else the level's clock would stand for ever";
}

TEST_F(HudTest, TheLevelsClockGoesOnWhenABonusHasBeenCounted) {
    run->CheckFirstMove();
    for (int caught = 0; caught < 2; ++caught) {
        run->IncreaseTime(10, {1, 0, 2});
        Run(0.3f);
    }
    EXPECT_EQ(Shown<Rect>(hud->increaseTimePanel->fxContainer->Owner()).size(), 6u) << "three for each";
    Run(0.8f);
    run->IncreaseTime(10, {1, 0, 2});  // still flies when the second one has been counted
    Run(1.8f);
    // 3.2 s have been run since the first bonus, but less than 0.5 s has been taken from the
    // level: its clock stands still while bonuses fly and count. 60 s and three times 10 make
    // 01:30.
    const float lapse = run->Clock().TimeLapse();
    EXPECT_LT(lapse, 0.5f);
    EXPECT_EQ(hud->timerTmp->text, "01:30");
    Run(2);
    EXPECT_NEAR(run->Clock().TimeLapse() - lapse, 2, 0.05f);
    EXPECT_EQ(Shown<Rect>(hud->increaseTimePanel->fxContainer->Owner()).size(), 0u);
}

// --- Counters -------------------------------------------------------------------------------------

TEST_F(HudTest, TheCoinsOfOneItemFlyInHandfuls) {
    auto* coin = GameObject::Create("Coin")->AddComponent<ItemInGame_CoinBonus>();
    auto& flying = hud->objectivesPanel->flyTemplate;
    // A copy takes the template's place, so the changed duration doesn't get into the shared
    // template.
    flying = Instantiate(*flying);
    flying->duration = 0.7f;  // all of them are on their way at once
    // The numbers fit handfuls of a fifth of the coins, rounded up: 12 coins make 4 flights of 3,
    // while 13 make four of 3 and one of 1, so 5 flights.
    for (auto [coins, flights] : {std::pair(0, 0u), {1, 1u}, {10, 5u}, {12, 4u}, {13, 5u}}) {
        SCOPED_TRACE(coins);
        hud->InitBonusCoinObjective();
        coin->data.coin = coins;
        hud->LootABonusCoin(*coin);
        Run(0.5f);
        EXPECT_EQ(Flying(*hud->objectivesPanel), flights);
        Run(1.5f);
        EXPECT_EQ(Counters(*hud->objectivesPanel), std::to_string(coins) + " ");
    }
}

TEST_F(HudTest, ManyCatchesAtOnceCountWithoutAnIcon) {
    Dict<int> wanted;
    wanted["f.1.0"] = 30, wanted["f.2.0"] = 2, wanted["f.3.0"] = 0;
    UIObjectivesPanel& panel = *hud->objectivesPanel;
    panel.Init(&wanted);
    EXPECT_EQ(Counters(panel), "30 2 ");
    // 14 catches at one place bring 11 icons. The other 3 are counted at once, hence 27, while the
    // 11 count when they land. The catch of f.3.0, of which 0 are wanted, adds no icon.
    for (int i = 0; i < 14; ++i) panel.LootAFoodObjective("f.1.0", {0, 0, 2}, 1);
    panel.LootAFoodObjective("f.3.0", {0, 0, 2}, 1);
    EXPECT_EQ(Flying(panel), 11u);
    EXPECT_EQ(Counters(panel), "27 2 ");

    // In a later frame too, where icons of its kind fly close by and more are still asked for.
    Frames(1);
    run->ItemRequire()["f.1.0"] = 11;
    panel.LootAFoodObjective("f.1.0", {0, 0, 2}, 1);
    EXPECT_EQ(Flying(panel), 12u) << "the last ones are all seen flying";
    run->ItemRequire()["f.1.0"] = 20;
    panel.LootAFoodObjective("f.1.0", {3, 0, 2}, 1);
    EXPECT_EQ(Flying(panel), 13u) << "from elsewhere";
    // Same place as the first icons and 20 still asked for: no icon, and the counter falls at once
    // to 26. The 13 icons in the air then bring it down to 13 as they land.
    panel.LootAFoodObjective("f.1.0", {0, 0, 2}, 1);
    EXPECT_EQ(Flying(panel), 13u);
    EXPECT_EQ(Counters(panel), "26 2 ");
    Run(1.5f);
    EXPECT_EQ(Flying(panel), 0u);
    EXPECT_EQ(Counters(panel), "13 2 ");

    // A finished counter leaves and the others close up.
    panel.LootAFoodObjective("f.1.0", {0, 0, 2}, 13);
    Run(2);
    EXPECT_EQ(Counters(panel), "2 ");
    EXPECT_NEAR(Rect::Of(Shown<UIObjective>(panel.objectivesContainer->Owner())[0]->Owner())->position.x,
                panel.padding.left, 0.1f);
    panel.LootAFoodObjective("f.2.0", {0, 0, 2}, 1);
    hud->ReleaseAll();
    Run(1.5f);
    EXPECT_EQ(Counters(panel), "2 ") << "what flew when the level was left never lands";
}

TEST_F(HudTest, ExtrasStandInAGridAndCloseUp) {
    UIEventItemsAndGoldsPanel& panel = *hud->eventItemsAndGoldsPanel;
    const Vec2 cell{100, 50}, gap{10, 6};
    // Index, total, then the place expected. With three columns a step is 100 + 10 across and 50 +
    // 6 down: index 2 stands at x 220, index 3 begins the second row. Two rows stand at 28 and -28
    // around the middle, one row at 0.
    for (auto [index, total, x, y] : {std::tuple(0, 5, 0, 28), {2, 5, 220, 28}, {3, 5, 0, -28}, {0, 2, 0, 0}}) {
        const Vec2 place = UIEventItemsAndGoldsPanel::GetAnchoredPosition_LeftMiddle_Centered(index, total, 3, cell, gap);
        EXPECT_EQ(place, Vec2(x, y)) << index << " of " << total;
    }

    Dict<int> extras;
    extras["c.0.0"] = 2, extras["e.100.0"] = 0, extras["e.200.0"] = 1, extras["e.300.0"] = 3;
    panel.Init(&extras);
    EXPECT_EQ(Counters(panel), "0/2 0/1 0/3 ");
    // Two of two: the counter is complete and leaves, and the remaining ones move up to the places
    // of a panel with two.
    panel.LootAnItem("c.0.0", Vec3(0), 2);
    Run(2.5f);
    EXPECT_EQ(Counters(panel), "0/1 0/3 ");
    panel.LootAnItem("c.0.0", Vec3(0), 2);  // coins may be worth more than one
    Run(2.5f);
    EXPECT_EQ(Counters(panel), "0/1 0/3 ") << "a finished counter doesn't come back";
    const auto left = Shown<UIObjective>(panel.objectivesContainer->Owner());
    for (int i = 0; i < 2; ++i)
        EXPECT_NEAR(glm::distance(Rect::Of(left[std::size_t(i)]->Owner())->position, panel.GetAnchoredPosByIndex(i, 2)), 0, 0.1f);

    // Left while a counter says goodbye: each is there once when the next level needs them.
    panel.LootAnItem("e.200.0", Vec3(0), 1);
    while (Flying(panel) > 0) Frames(1);
    panel.Init(nullptr);
    Run(1);
    panel.Init(&extras);
    EXPECT_EQ(Shown<UIObjective>(panel.objectivesContainer->Owner()).size(), 3u);
}

// --- Growth ---------------------------------------------------------------------------------------

TEST_F(HudTest, TheBarMakesTheHoleGrow) {
    run->levelController->Init(0);
    Run(0.5f);
    const float small = run->ZaduGo()->LocalScale().x;
    // The level rises within the call, but the size follows in the frames after it.
    run->levelController->IncreaseExp(100);
    const int level = run->ZaduLevel();
    EXPECT_GT(level, 2);
    EXPECT_EQ(run->ZaduGo()->LocalScale().x, small);
    Run(1);
    EXPECT_GT(run->ZaduGo()->LocalScale().x, small * 1.1f);
}

TEST_F(HudTest, RisingPointsNeverJam) {
    UIExpIncreaseController& points = *hud->expIncreaseController;
    const auto shown = [&] { return Shown<UIExpIncrease>(points.expIncreaseContainer->Owner()).size(); };
    // 200 calls in one frame leave 71 showing, and these are gone after 1 s.
    for (int i = 0; i < 200; ++i) points.ShowExp(1, Vec3(0));
    EXPECT_EQ(shown(), 71u);
    Run(1);
    EXPECT_EQ(shown(), 0u);
    // 60 is below that limit, so each one shows, the 0 among them. Once the level is won no more
    // are added.
    for (int i = 0; i < 60; ++i) points.ShowExp(i, Vec3(0));
    EXPECT_EQ(shown(), 60u);
    run->SetStatus(GameStatus::Win);
    points.ShowExp(1, Vec3(0));
    EXPECT_EQ(shown(), 60u);
}

}  // namespace
}  // namespace talmo
