// How the player's card climbs on the week's strip below a finished level.
#include "../data/player_fixture.h"

#include "data/catalogue/item_config.h"
#include "engine/core/templates.h"
#include "engine/ui/rect.h"
#include "screens/banner/weekly_banner.h"

namespace talmo {
namespace {

constexpr int kMe = 1001;

struct WeeklyBanner : PlayerTest {
    // The banner below is a member with an initializer, so it already exists when this body runs.
    // The frame, the player's code and the reset therefore have to be in place before the first
    // Show, not before its creation. Data is static, and a board left by an earlier test would
    // count as the one to climb from.
    WeeklyBanner() {
        GameObject::Create("Catalogue")->AddComponent<ItemConfig>()->listFrame = {"frames/0"};
        Player().User().code = kMe;
        WeeklyLeaderboardEndgameBanner::Data.reset();
        RunFor(0.1);
    }
    // The others stand in the order of their numbers.
    static NewPlayerRankingData Board(int rank, int score, int rows = 10, std::int64_t timeEnd = 4'000'000'000'000) {
        NewPlayerRankingData board;
        board.timeEnd = timeEnd;
        const auto entry = [](int code, int place, int points) {
            PlayerLBDataNew one;
            one.info.code = code;
            one.rank = place;
            one.score = points;
            return one;
        };
        board.myData = std::make_shared<PlayerLBDataNew>(entry(kMe, rank, score));
        for (int place = 1, other = 1; place <= rows; ++place)
            board.playerDatas.push_back(place == rank ? *board.myData : entry(other++, place, 1000 - 10 * place));
        return board;
    }
    static void RunFor(double seconds) {
        // Time passes in steps of 0.01, as the animations need frames. The slack of 0.001 keeps a
        // sum that rounds to just under the target from adding one frame more.
        for (double time = 0; time < seconds - 0.001; time += 0.01) FrameLoop::Run(0.01);
    }
    void Climb(int from, int to, int rows = 10) {
        // No frame runs between the two boards, so the climb starts from the first one as it was
        // just set, with the score going from 120 to 150.
        banner.Show(Board(from, 120, rows));
        banner.Show(Board(to, 150, rows));
    }
    WLEndgamePlayerUI& Card(int code) {
        for (const auto& card : banner.Players())
            if (card->Data.info.code == code) return *card;
        throw std::logic_error("no such card");
    }
    // Codes as they stand from left to right, and whether each shows its place.
    std::vector<int> Order() {
        std::vector<WLEndgamePlayerUI*> cards(banner.Players().begin(), banner.Players().end());
        std::ranges::sort(cards, {}, [](WLEndgamePlayerUI* card) { return card->Place().position.x; });
        std::vector<int> codes;
        for (WLEndgamePlayerUI* card : cards) {
            codes.push_back(card->Data.info.code);
            // The code has just been added, so the size is this card's place counted from one.
            // Every call of Order() thus also checks the ranks shown from left to right.
            EXPECT_EQ(card->shownRank, std::ssize(codes));
        }
        return codes;
    }

    WeeklyLeaderboardEndgameBanner& banner =
        *Templates::Create<WeeklyLeaderboardEndgameBanner>("screens/weekly_banner", Templates::Create("base/screen"));
};

TEST_F(WeeklyBanner, ACardCountsUpAndThenPassesWhomItHasPassed) {
    Climb(7, 4);
    WLEndgamePlayerUI& own = Card(kMe);
    const auto expect = [&](double seconds, const char* score, int rank) {
        RunFor(seconds);
        EXPECT_EQ(own.txtScore->text, score);
        EXPECT_EQ(own.shownRank, rank);
    };
    // A step is one card and the gap after it, the distance between neighbouring places. From 7 to
    // 4 the card has to move three of them to the left.
    const float start = own.Place().position.x, step = own.Place().size.x + banner.spacing;
    expect(1.35, "120", 7);  // slid in 0.35, trails 0.2 + 0.75, a pause of 0.1
    expect(0.65, "150", 7);  // counted up in 0.5
    EXPECT_FLOAT_EQ(own.Place().position.x, start);
    // Added up, the checks fall at 1.35, 2.0, 2.4 and 2.9 seconds. Counting ends at 1.9, the lift
    // at 2.25 and three places at 2.85, so the third check meets the card on its way and the last
    // one after it has arrived.
    expect(0.4, "150", 7);   // a pause of 0.1 and the lift of 0.25, then 0.2 a place
    EXPECT_LT(own.Place().position.x, start);
    expect(0.5, "150", 4);
    EXPECT_FLOAT_EQ(own.Place().position.x, start - 3 * step);
    EXPECT_FALSE(own.rankUp->IsActive());
    RunFor(0.5);
    EXPECT_TRUE(own.rankUp->IsActive());
    EXPECT_EQ(own.rankUpTmp->text, "3");
    EXPECT_EQ(Order(), (std::vector{1, 2, 3, kMe, 4, 5, 6, 7, 8, 9}));
}

TEST_F(WeeklyBanner, ManyArePassedWithinOneSecond) {
    // At 0.2 a place, passing 49 cards would take 9.8 seconds. All has to be over after 4.5, so
    // long climbs must go faster.
    Climb(50, 1, 50);
    RunFor(4.5);
    EXPECT_EQ(Order().front(), kMe);
    // This one is a fall. The card still ends in its place, index 8 being the ninth, but the sign
    // for a rise stays hidden.
    Climb(2, 9);
    RunFor(4.5);
    EXPECT_EQ(Order()[8], kMe);
    EXPECT_FALSE(Card(kMe).rankUp->IsActive());
}

TEST_F(WeeklyBanner, BoardsThatCantBeComparedJustShow) {
    const struct {
        NewPlayerRankingData before, now;
    } cases[] = {{Board(-1, 0), Board(5, 10)},                   // his first points
                 {Board(5, 10), Board(-1, 0)},
                 {Board(30, 10), Board(5, 20)},                  // from beyond the rows
                 {Board(1, 10, 1), Board(1, 20, 1)},             // he is alone
                 {Board(2, 900, 10, 3'000'000'000'000), Board(8, 10)}};  // the last week's
    for (const auto& [before, now] : cases) {
        banner.Show(before);
        banner.Show(now);
        // Half a second is enough for sliding in, which takes 0.35. The order taken then has to be
        // the same four seconds later, which shows that no card has moved.
        RunFor(0.5);
        const std::vector<int> order = Order();
        RunFor(4);
        EXPECT_EQ(Order(), order);
        for (const auto& card : banner.Players()) {
            EXPECT_EQ(card->shownRank, card->Data.rank);
            EXPECT_FALSE(card->Data.info.code == kMe && card->rankUp->IsActive());
        }
    }
}

}  // namespace
}  // namespace talmo
