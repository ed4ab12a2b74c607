// Rewards on show: where they fly to, and what the popup does with requests, card packs and callbacks.
#include "app/rewards/reward_popup.h"

#include <gtest/gtest.h>

#include "app/popups/popups_loader.h"
#include "app/rewards/reward_bubble.h"
#include "app/rewards/reward_places.h"
#include "app/widgets/des_fx.h"
#include "app/widgets/text_amount_animator.h"
#include "engine/core/frame_loop.h"
#include "engine/core/templates.h"
#include "engine/ui/layout.h"

namespace talmo {
namespace {

using enum RewardItemType;

// A negative count must not get here: the cast to size_t would turn it into an enormous length.
std::vector<RewardData> Coins(int count) { return std::vector<RewardData>(std::size_t(count), RewardData(Coin, 5)); }

// Row i of the table holds the arcs for i + 1 rewards, the outermost first, and the counts in a
// row add up to that number: the ninth has 4 + 3 + 2. The places have to come in the same order,
// arc by arc, because one running index is compared with them.
TEST(RewardPlaces, LieOnArcsTheOutermostFirst) {
    struct Arc {
        float radius;
        int count;
        float step;
    };
    const std::vector<std::vector<Arc>> arcs = {
        {{690, 1, 40}}, {{690, 2, 40}}, {{690, 3, 30}}, {{830, 3, 30}, {550, 1, 40}}, {{830, 3, 30}, {550, 2, 40}},
        {{830, 4, 19}, {550, 2, 40}}, {{830, 4, 19}, {550, 3, 30}}, {{830, 5, 19}, {550, 3, 30}},
        {{970, 4, 16}, {690, 3, 25}, {410, 2, 45}}, {{970, 5, 16}, {690, 3, 25}, {410, 2, 45}}};
    for (std::size_t i = 0; i < arcs.size(); ++i) {
        const std::vector<Vec2> places = RewardPlaces::Around(int(i) + 1);
        std::size_t place = 0;
        for (const Arc& arc : arcs[i])
            for (int j = 0; j < arc.count; ++j, ++place) {
                SCOPED_TRACE(testing::Message() << i + 1 << " rewards, place " << place);
                // An assertion, not an expectation, since the next lines would read past the end
                // if there were too few places. Too many are noticed after the loops.
                ASSERT_LT(place, places.size());
                EXPECT_NEAR(glm::length(places[place]), arc.radius, 0.01);
                // Each arc is centred on straight up, 90 degrees, and runs from left to right.
                // Three rewards with a step of 30 stand at 120, 90 and 60 degrees; two with a step
                // of 40 at 110 and 70.
                const float angle = 90 + (float(arc.count - 1) / 2 - float(j)) * arc.step;
                EXPECT_NEAR(glm::degrees(std::atan2(places[place].y, places[place].x)), angle, 0.01);
            }
        EXPECT_EQ(place, places.size());
    }
}

// A pack goes to the right end of an arc, and the other rewards close up around it. For ten
// rewards the arcs hold 5, 3 and 2, so two packs land on indices 4 and 7, wherever they stood in
// the request.
TEST(RewardPlaces, CardPacksTakeTheirOwnFirst) {
    const RewardData pack(CardPack, 1), coins(Coin, 5);
    const auto marks = [](const std::vector<RewardData>& rewards) {
        std::string marks;
        for (const RewardData& reward : RewardPlaces::PlaceCards(rewards)) marks += reward.GetRewardItemType() == CardPack ? "c" : "-";
        return marks;
    };
    EXPECT_EQ(marks({pack, coins}), "-c");
    EXPECT_EQ(marks({pack, coins, pack, coins}), "--cc");
    EXPECT_EQ(marks({pack, pack, pack}), "ccc") << "more packs than places";
    EXPECT_EQ(marks({pack, coins, coins, coins, coins, coins, coins, coins, coins, pack}), "----c--c--");
}

// The popup under test with its card pack opener replaced, and a log in which the order of the
// calls can be read. The callback given to ShowThen in the constructor is the "closed" that the
// tests wait for.
struct Rewards : testing::Test {
    Rewards() {
        popup.ShowThen([this] { log += "closed "; });
    }
    // The flag is static and would carry over into the next test, so it is put back by hand once
    // the frame loop is down.
    ~Rewards() override {
        FrameLoop::Shutdown();
        PopupBase::IsShowingPopup = false;
    }
    static void Run(double seconds) {
        // Fifty frames make a second. Rounding keeps a product that falls just short of a whole
        // number from losing a frame.
        for (int i = 0; i < std::lround(seconds * 50); ++i) FrameLoop::Run(0.02);
    }
    int Shown() const { return int(popup.RewardUIs().size()); }

    std::string log;
    RewardPopup& popup = Popups::Get<RewardPopup>();
    StandIn<decltype(RewardPopup::openCardPacks)> cards{
        RewardPopup::openCardPacks, [this](const std::vector<RewardPopup::CardPack>& packs, std::function<void()> onClosed) {
            // Only the number of packs is logged, and the callback is kept instead of called, so
            // that a test decides when the opening of the packs is over.
            log += std::to_string(packs.size()) + " packs ";
            seen = onClosed;
        }};
    std::function<void()> seen;
};

TEST_F(Rewards, AreShownRequestByRequest) {
    // Seven coins are shown at once, while the request after them has to wait for its turn.
    popup.InitReward({"WoodenChest", Coins(7)}, "One");
    popup.InitReward({"", Coins(3)}, "Two", RewardPopup::Layout::Circle,
                     {.autoSkip = 1, .disAppearItems = true, .detail = "lost", .isButtonContinue = true});
    EXPECT_EQ(Shown(), 7);
    Run(1);
    EXPECT_FALSE(popup.continueBtn->IsActive());
    Run(4);
    EXPECT_TRUE(popup.continueBtn->IsActive());
    EXPECT_TRUE(popup.chestRewards[0]->Owner().IsActive());
    // With a request waiting, a close brings that one on in the same call, with its own title and
    // without the chest of the one before.
    popup.OnClose();
    EXPECT_EQ(Shown(), 3);
    EXPECT_EQ(popup.titleTmp->text, "Two");
    EXPECT_FALSE(popup.chestRewards[0]->Owner().IsActive());
    Run(3);
    EXPECT_TRUE(popup.Owner().IsActive()) << "one that waited doesn't close by itself";
    popup.OnClose();
    // A second tap while the items vanish must not close anything twice. The request made 0.3
    // seconds later still finds the popup open and takes it over, which is why the log stays empty
    // until the next close.
    popup.OnClose();
    Run(0.3);
    popup.InitReward({"", Coins(4)}, "While they vanish");
    Run(0.5);
    EXPECT_EQ(Shown(), 4);
    EXPECT_EQ(log, "");
    popup.OnClose();
    Run(1);
    EXPECT_EQ(log, "closed ");
    EXPECT_FALSE(popup.Owner().IsActive());

    // Asked for while it fades out.
    popup.OnShow();
    popup.InitReward({"", Coins(1)}, "Five");
    Run(0.5);
    popup.OnClose();
    // The fade has begun but not ended. Showing the popup again has to stop it, or its end would
    // switch off the popup with the new request in it.
    Run(0.1);
    popup.InitReward({"", Coins(2)}, "Six");
    popup.OnShow();
    Run(0.5);
    EXPECT_TRUE(popup.Owner().IsActive());
    EXPECT_EQ(popup.titleTmp->text, "Six");
}

// Packs are collected over all requests and handed over together after the last close. The log
// counts entries, one from each request, and not their quantities, which would make 3.
TEST_F(Rewards, CardPacksOfAllRequestsAreOpenedAtTheEnd) {
    popup.InitReward({"WoodenChest", {RewardData(CardPack, 1), RewardData(Coin, 5)}}, "");
    popup.InitReward({"", {RewardData(CardPack, 2)}}, "");
    popup.OnClose();
    popup.OnClose();
    Run(1);
    EXPECT_EQ(log, "2 packs ");
    // Whoever waits for the popup hears of the close only when the packs have been opened too.
    seen();
    EXPECT_EQ(log, "2 packs closed ");
    // Another showing starts with nothing left over: neither the old packs nor the callback that
    // has already been answered may come again.
    popup.OnShow();
    popup.InitReward({"", Coins(1)}, "");
    popup.OnClose();
    Run(1);
    EXPECT_EQ(log, "2 packs closed ");
}

// Hooks and callbacks of all requests are held back until nothing waits any more. Then the hooks
// run in the order of the requests, and after them the ShowThen callbacks in the order they were
// added.
TEST_F(Rewards, EverybodyWhoAskedIsAnsweredAtTheLastClose) {
    const auto flies = [this](std::string name) {
        // The hook is assigned after its request was made, and the second assignment must not push
        // out the first. The name is captured by value because the hook outlives this call.
        popup.beforOnClose = [this, name] { log += name + std::to_string(Shown()) + " "; };
    };
    popup.InitReward({"", Coins(3)}, "");
    flies("chest");
    popup.ShowThen([this] { log += "bought "; });
    popup.InitReward({"", Coins(2)}, "");
    flies("pack");
    popup.OnClose();
    EXPECT_EQ(log, "");
    popup.OnClose();
    Run(1);
    // The numbers tell that each hook finds the views of its own request: the chest sees 3,
    // although the 2 of the pack were the last on show.
    EXPECT_EQ(log, "chest3 pack2 closed bought ");
}

TEST_F(Rewards, OddBundlesDoNoHarm) {
    // No rewards at all, one more than the largest arrangement in the table of arcs above, and far
    // more under a name that is no chest. Each must show all it has and still offer the button.
    for (const MultipleRewardData& odd : {MultipleRewardData{"WoodenChest", {}}, {"WoodenChest", Coins(11)}, {"Nothing", Coins(30)}}) {
        popup.OnShow();
        popup.InitReward(odd, "", RewardPopup::Layout::Circle);
        Run(0.5);
        EXPECT_EQ(Shown(), int(odd.rewardDatas.size()));
        EXPECT_TRUE(popup.continueBtn->IsActive());
        popup.OnClose();
        Run(0.5);
    }
}

TEST_F(Rewards, ABubbleTellsWhatIsInside) {
    GameObject* screen = Templates::Create("base/screen");
    GameObject *chest = Templates::Create("base/chest", screen), *other = Templates::Create("base/chest", screen);
    Run(0.1);
    const auto marks = [] {  // the rewards in it, with a plus between neighbours
        std::string marks;
        auto* bubble = FindFirst<BubbleController>();
        // A bubble that was never made and one that is switched off count the same.
        if (!bubble || !bubble->bubble->Owner().IsActive()) return std::string("none");
        for (const GameObject* reward : bubble->gridLayout->Owner().Children())
            if (reward->IsActive()) marks += reward->Find("Plus")->IsActive() ? "r+" : "r ";
        return marks;
    };
    BubbleManager::ShowRewardBubble(*chest, Coins(5));
    Run(0.3);
    // A plus joins neighbours within a row only, so the third of five, the last in its row, has
    // none.
    EXPECT_EQ(marks(), "r+r+r r+r ");
    BubbleManager::ShowRewardBubble(*other, Coins(4));
    Run(0.3);
    EXPECT_EQ(marks(), "r+r+r+r ");
    BubbleManager::ShowRewardBubble(*other, Coins(4));  // touched again
    Run(0.3);
    EXPECT_EQ(marks(), "none");
    BubbleManager::ShowRewardBubble(*chest, Coins(9), ChestPays::OneOfThem);
    Run(0.3);
    // Of these the player gets just one, so nothing is added up and no plus appears.
    EXPECT_EQ(marks(), "r r r r r r r r r ");
    EXPECT_EQ(FindFirst<BubbleController>()->gridLayout->columns, 3);
    BubbleManager::ShowRewardBubble(*other, Coins(1));
    // The bubble must not stay behind when the screen with its chest is switched off, nor, further
    // down, when the chest itself is destroyed.
    screen->SetActive(false);
    Run(0.3);
    EXPECT_EQ(marks(), "none");
    BubbleManager::ShowRewardBubble(*chest, {});
    EXPECT_EQ(marks(), "none");
    screen->SetActive(true);
    BubbleManager::ShowRewardBubble(*chest, Coins(2));
    Run(0.3);
    EXPECT_EQ(marks(), "r+r ");
    Destroy(chest);  // a list is filled anew
    Run(0.3);
    EXPECT_EQ(marks(), "none");
}

TEST_F(Rewards, ABurstEndsOnce) {
    int ended = 0;
    auto* effect = GameObject::Create("Effect")->AddComponent<DesFx>();
    effect->Owner().AddComponent<Particles>()->effect = "puff";
    auto* manager = GameObject::Create("Manager")->AddComponent<DesFxManager>();
    manager->fxTemplate = effect;
    for (int i = 1; i <= 3; ++i) {
        // The callback has to come once for each burst, also from the second on, when the
        // manager's single child is played again instead of a new copy.
        manager->ShowFx(nullptr, [&] { ++ended; });
        Run(1.5);
        EXPECT_EQ(ended, i);
        EXPECT_EQ(manager->Owner().ChildCount(), 1) << "it is used again";
    }
}

TEST_F(Rewards, ANumberCounts) {
    auto* text = GameObject::Create("Number")->AddComponent<Text>();
    auto* number = text->Owner().AddComponent<TextAmountAnimator>();
    number->PlayAnim(1, 3, 0.2f, "", "", [&] { log += "stopped "; });
    // A new count takes over from the running one, whose callback is dropped: "stopped" never
    // reaches the log. The first number stands there at once, before any frame has run.
    number->PlayAnim(10, 15, 0.2f, "+", "!", [&] { log += "done "; });
    EXPECT_EQ(text->text, "+10!");
    Run(0.3);
    EXPECT_EQ(text->text, "+15!");
    EXPECT_EQ(log, "done ");
}

}  // namespace
}  // namespace talmo
