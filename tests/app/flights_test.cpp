// What was won flies to where it belongs: no counter stays too low, no lock stays behind.
#include "../data/player_fixture.h"

#include "app/buttons/menu_buttons_controller.h"
#include "app/counters/counters.h"
#include "app/counters/pending_rewards.h"
#include "app/flights/flow_outside.h"
#include "app/flights/fly_rewards.h"
#include "app/scenes/play_scene_manager.h"
#include "app/widgets/lock_action_manager.h"
#include "engine/core/templates.h"
#include "foundation/singletons/event_manager.h"
#include "net/events/live_event.h"

namespace talmo {
namespace {

using enum RewardItemType;

struct Flights : PlayerTest {
    // The coins are set before the template is created so that the counter starts at 100, and the
    // short run at the end lets the components start. The Duel button begins hidden.
    Flights() {
        Templates::Define("test/flights", R"(
children:
  - Events: {EventManager: }
  - Popups: {use: app/popups}
  - Play: {PlaySceneManager: }
  - Lock: {LockActionManager: {lockGO: Pane}, children: [Pane: {active: false}]}
  - Home:
      use: base/screen
      children:
        - Coins: {use: app/coins}
        - Race: {use: base/event_button, FlowOutsideShared: {event: race}}
        - Duel: {use: base/event_button, active: false, FlowOutsideShared: {event: duel}}
        - Magnets: {Rect: {size: 50}, BoosterCurrencyUI: {type: Magnet, quantityObj: Count, plusObj: Plus}, children: [Count, Plus]}
  - Flights: {use: app/flights, FlyRewards: {counters: [Home/Coins, Home/Magnets]}}
)");
        Player().SetCoin(100);
        root = Templates::Create("test/flights");
        coins = root->FindDeep("Coins")->GetComponent<CoinUI>();
        flights = root->GetComponentInChildren<FlyRewards>();
        flow = root->GetComponentInChildren<FlowOutsideController>();
        Run(0.1);
    }
    ~Flights() override { FrameLoop::Shutdown(); }
    static void Run(double seconds) {
        for (int i = 0; i < std::lround(seconds * 50); ++i) FrameLoop::Run(0.02);
    }
    static int Locks() { return LockActionManager::Instance()->LockCount(); }
    // Notes the reward as pending before paying it out, so that the counters hold it back: after
    // 50 coins are won the player owns 150 and the counter still reads 100.
    void Win(const RewardData& reward) {
        PendingRewards::AddResourceToCacheUI(reward);
        Player().AddReward({reward}, SourceSinkTypeEnum::TUT, "", "", false);
    }
    // The calls add to one shared count, so an end that is reported twice would show.
    std::function<void()> Done() {
        return [this] { ++done; };
    }

    GameObject* root;
    CoinUI* coins;
    FlyRewards* flights;
    FlowOutsideController* flow;
    int done = 0;
};

TEST_F(Flights, CountersGrowAsRewardsLand) {
    const RewardData won(Coin, 50), magnets(Magnet, 2);
    Win(won);
    Win(magnets);
    auto* counter = root->FindDeep("Magnets")->GetComponent<BoosterCurrencyUI>();
    const int had = counter->currentValue;
    EXPECT_EQ(coins->currentValue, 100) << "held back";
    // AvatarFrame has no counter in the template and must not keep the flow from ending.
    flights->PlayAllRewardRemainInCache({won, magnets, RewardData(AvatarFrame, 1)}, 0, Done());
    EXPECT_EQ(Locks(), 1);
    Run(1.2);
    EXPECT_EQ(counter->currentValue, had + 2);
    EXPECT_TRUE(counter->quantityObj->IsActive() && !counter->plusObj->IsActive());
    // The coins land in portions: at 1.2 s some are counted and some still fly, while both magnets
    // are in.
    EXPECT_GT(coins->currentValue, 100);
    EXPECT_LT(coins->currentValue, 150);
    Run(2);
    EXPECT_EQ(coins->currentValue, 150);
    EXPECT_EQ(coins->valueTMP->text, "150");
    EXPECT_EQ(done, 1);
    EXPECT_EQ(Locks(), 0);

    Player().SetCoin(30);
    // With nothing pending the counter follows at once, downwards too.
    EventManager::Instance().UpdateCoin(30);
    EXPECT_EQ(coins->currentValue, 30);
}

TEST_F(Flights, OneThatIsCutShortLeavesNothingBehind) {
    const RewardData won(Coin, 50);
    Win(won);
    flights->PlayAllRewardRemainInCache({won}, 0, Done());
    Run(1);
    Win(won);
    FlyRewards::Coins = 50;
    flights->StartPlay(Done());  // ends the one before
    // StartPlay first finishes the flight under way: its callback runs and the counter takes the
    // full 100 + 50. The new 50 stay pending, and there is one lock, not two.
    EXPECT_EQ(done, 1);
    EXPECT_EQ(coins->currentValue, 150);
    EXPECT_EQ(Locks(), 1);
    Run(0.5);
    // Hiding the object in mid-flight counts as an end: callback, lock and the last 50 coins are
    // settled at once.
    root->FindDeep("Flights")->SetActive(false);
    EXPECT_EQ(done, 2);
    EXPECT_EQ(Locks(), 0);
    EXPECT_EQ(coins->currentValue, 200);
    flights->StartPlay(Done());
    EXPECT_EQ(done, 3) << "there is nothing to fly";

    Win(won);
    // A restart forgets pending rewards, or a counter would stay 50 too low afterwards.
    DataManager::OnRestartGameEvent();
    EXPECT_EQ(PendingRewards::Of(Coin), 0);
}

TEST_F(Flights, GainsFlyToTheButtonsOfTheirEvents) {
    const LiveEvents::Entry race{{.name = "race", .icon = "race_car"}}, duel{{.name = "duel"}}, unseen{{.name = "unseen"}};
    // Following has not been set, so StartFlow calls back at once and nothing flies.
    flow->StartFlow(Done());
    EXPECT_EQ(done, 1) << "no level was played";

    std::function<void()> next;
    std::string log;
    auto* button = root->FindDeep("Race")->GetComponent<FlowOutsideShared>();
    button->firstObjectCompleteFlyAction.Add([&] { log += "first "; });
    button->allObjectsCompleteFlyAction.Add([&] { log += "all "; });
    // Keeps the callback instead of calling it, which puts the end of the flow into the test's
    // hands.
    button->afterArrival = [&](std::function<void()> onDone) { next = onDone; };
    race->gain = 40;
    duel->gain = unseen->gain = 7;
    FlowOutsideController::Following = true;
    flow->StartFlow(Done());
    // A gain without a visible button is dropped as the flow starts, since no flight could deliver
    // it.
    EXPECT_EQ(duel->gain, 0) << "its button is hidden";
    EXPECT_EQ(unseen->gain, 0) << "it has none";
    Run(0.4);
    // 15 coins fly for a gain of 40, so their number is not the gain.
    EXPECT_EQ(flow->stream->Owner().GetComponentsInChildren<CoinInPlayReward>().size(), 15u);
    EXPECT_EQ(log, "");
    Run(2);
    EXPECT_EQ(log, "first all ");
    EXPECT_EQ(race->gain, 0);
    EXPECT_EQ(done, 1) << "the event still plays what follows";
    // The coins have landed, yet the lock stays until the event calls back through next.
    EXPECT_EQ(Locks(), 1);
    next();
    Run(0.1);
    EXPECT_EQ(done, 2);
    EXPECT_EQ(Locks(), 0);

    // An event that never calls back holds up the home for ten seconds.
    race->gain = 1;
    FlowOutsideController::Following = true;
    flow->StartFlow(Done());
    // This time next is not called: at 9.5 s the flow still waits, and by 10.5 s it has ended by
    // itself.
    Run(9.5);
    EXPECT_EQ(done, 2);
    Run(1);
    EXPECT_EQ(done, 3);
}

TEST_F(Flights, WhatTheServerConfirmsDuringAFlightFliesAfterIt) {
    const LiveEvents::Entry race{{.name = "race"}}, duel{{.name = "duel"}};
    root->FindDeep("Duel")->SetActive(true);
    race->gain = 1;
    FlowOutsideController::Following = true;
    flow->StartFlow(Done());
    Run(0.4);
    // The first gain is still in the air. The later one flies without another StartFlow, and the
    // callback comes once.
    duel->gain = 1;
    Run(3);
    EXPECT_EQ(duel->gain, 0);
    EXPECT_EQ(done, 1) << "the home screen is still held up";
}

TEST_F(Flights, GainsLandOnButtonsThatHaveSlidIn) {
    const LiveEvents::Entry party{{.name = "party"}};
    Templates::Define("test/sides", R"(
Rect: {anchor: fill}
MenuButtonsController: {leftButtonsRect: Party, minDelay: 0.2}
children:
  - Party: {use: base/event_button, Rect: {position: [-400, 300]}, FlowOutsideShared: {event: party}}
)");
    // Static, so it is reset here: the buttons must slide in again and are not yet in place when
    // the flow starts.
    MenuButtonsController::IsShowed = false;
    GameObject& button = *Templates::Create("test/sides", root->FindDeep("Home"))->FindDeep("Party");
    std::optional<float> missedBy;
    button.GetComponent<FlowOutsideShared>()->firstObjectCompleteFlyAction.Add([&] {
        // At the landing the button must stand at its own place, x = -400, with the coin within 1
        // unit of it; a flight aimed at where the button began would miss.
        EXPECT_NEAR(Rect::Of(button)->position.x, -400, 1);
        missedBy = glm::length(PlaceIn(button, flow->stream->GetComponentInChildren<CoinInPlayReward>()->Owner()));
    });
    party->gain = 1;
    FlowOutsideController::Following = true;
    flow->StartFlow(Done());
    Run(1.2);
    EXPECT_EQ(done, 1) << "without a word of the server";
    // If no coin has landed, the 1000 makes this fail.
    EXPECT_LT(missedBy.value_or(1000), 1);
}

}  // namespace
}  // namespace talmo
