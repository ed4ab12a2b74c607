// The rankings' page: which data fill which list, and that a week's prize is paid once.
#include <gmock/gmock.h>

#include "../data/player_fixture.h"
#include "../net/notebook.h"
#include "app/guides/event_guide.h"
#include "app/lists/inf_scroll.h"
#include "app/players/avatar_ui.h"
#include "app/popups/popups_loader.h"
#include "app/widgets/place_in.h"
#include "data/catalogue/item_config.h"
#include "engine/core/templates.h"
#include "engine/ui/scroll_view.h"
#include "foundation/codec/json_compress.h"
#include "net/boards/board_messages.h"
#include "social/boards/board_list.h"
#include "social/boards/bubble_chat.h"
#include "social/boards/bubble_lines.h"
#include "social/boards/player_leaderboard.h"
#include "social/boards/ranking_leaderboard.h"
#include "social/boards/weekly_prize.h"
#include "social/friends/friend_rows.h"

namespace talmo {
namespace {

// Lies outside the codes 1 to 20 that TellWeek gives the other entries, so an entry is the
// player's own just where ownRank puts him.
constexpr int kMe = 1001;
// In milliseconds, 604,800,000, to match the clock that End adds it to.
constexpr std::int64_t kWeek = 7 * 24 * 3'600'000LL;

// Sets up a player who may use the page and plays the server for it. Answers don't travel over the
// link: the Tell methods fill a message and call its OnData themselves, while the link records
// what the page asks. Each step is followed by a short Run, so that its effects are there when a
// test looks.
struct Rankings : PlayerTest {
    Rankings() {
        GameObject::Create("Catalogue")->AddComponent<ItemConfig>()->listFrame = {"frames/0"};
        Player().User().code = kMe;
        Player().User().displayName = "Foxy";
        Player().Game().level = 60;
        // With 1 the guide stays out of the way. At 0 it would hold back the week's prize, as
        // TheWeeksPrizeWaitsUntilTheGuideHasGone shows.
        Preferences::SetInt("lB_GUDE", 1);
        page = Templates::Create<RankingPage>("social/boards/page", Templates::Create("base/screen"));
        Run(0.2);
    }
    void Open() {
        page->OnSelect();
        Run(0.2);
    }
    void Choose(LeaderboardType type) {
        LeaderBoardEventManager::Instance().SelectLeaderBoardType(type);
        Run(0.2);
    }
    // Takes the path of a compressed answer: the data become JSON, are packed into the reply's
    // data and have to be unpacked by its OnData.
    template <class Reply, class Data>
    static void Tell(const Data& data) {
        Reply reply;
        reply.data = JsonCompressing::Compressing(Json::Write(data));
        reply.OnData();
        Run(0.2);
    }
    static PlayerLBDataNew Entry(int code, int rank) {
        PlayerLBDataNew entry;
        entry.info.code = code;
        entry.rank = rank;
        return entry;
    }
    // Each entry's code equals its rank, except at ownRank: with 16 players and ownRank 5 the
    // codes are 1 to 4, 1001, 6 to 16. The default of -1 matches no rank, so the player is missing
    // from the list but still has his own entry in myData.
    static void TellWeek(int players, std::int64_t end = End(), int ownRank = -1) {
        NewPlayerRankingData week;
        for (int rank = 1; rank <= players; ++rank) week.playerDatas.push_back(Entry(rank == ownRank ? kMe : rank, rank));
        week.myData = std::make_shared<PlayerLBDataNew>(Entry(kMe, ownRank));
        week.timeEnd = end;
        Tell<SCGetWeeklyLeaderboard>(week);
    }
    // A rank of 0 leaves myEndData null, which stands for a server that has no finished week to
    // report for the player.
    static void TellStanding(std::int64_t end, int rank) {
        SCGetWeeklyLeaderboardRanking standing;
        standing.rankingData.timeEnd = end;
        if (rank > 0) standing.rankingData.myEndData = std::make_shared<PlayerLBDataNew>(Entry(kMe, rank));
        standing.OnData();
        Run(0.2);
    }
    static std::int64_t End() { return SystemRealTime::EpochMilliseconds() + kWeek; }
    // One week ago: now plus one week, less two. It moves with the clock, so tests that tell of
    // the same week twice keep the value in a variable.
    static std::int64_t Past() { return End() - 2 * kWeek; }
    std::size_t Asked(const char* event) const { return link->Sent(event).size(); }
    LeaderboardController& Controller() { return *page->controller; }
    RankingLeaderboard& Week() { return *Controller().rankingLB; }

    // Made before the constructor's body runs, so it is there when the page is created, and
    // destroyed after page, which is declared below it.
    std::optional<WrittenLink> link{std::in_place};
    Ref<RankingPage> page;
};

TEST_F(Rankings, AnAnswerFillsItsOwnTabHoweverLateItComes) {
    Open();
    Choose(LeaderboardType::Team);
    EXPECT_TRUE(Controller().loadingObj->IsActive());
    // This answer belongs to the Player tab while Team is open. It has to be kept without showing
    // the solo list or ending the wait for the teams.
    TellWeek(20);
    EXPECT_FALSE(Week().soloLB->IsActive());
    EXPECT_TRUE(Controller().loadingObj->IsActive());
    SCGetTeamRankingData teams;
    teams.teamDatas.resize(5);
    teams.OnData();
    EXPECT_TRUE(Week().teamLB->IsActive());
    // The first three places stand apart from the list, so it holds the rest: 5 - 3 = 2 teams here
    // and 20 - 3 = 17 players below.
    EXPECT_EQ(Week().teams->list->MaxIndex, 2);
    EXPECT_FALSE(Controller().loadingObj->IsActive());
    Choose(LeaderboardType::Player);
    EXPECT_TRUE(Week().soloLB->IsActive());
    EXPECT_EQ(Week().players->list->MaxIndex, 17);
    // Going back to the Player tab showed the answer that had come meanwhile, without a second
    // request.
    EXPECT_EQ(Asked("cs_get_weekly_leaderboard"), 1u);
}

TEST_F(Rankings, WhatWasAskedWithoutALoginIsAskedAgain) {
    Open();
    link->Lose();
    Controller().defaultLBName->SelectToggle();
    LeaderBoardEventManager::Instance().SelectLeaderBoardName(LeaderboardName::Player);
    // Counted after the tab was chosen with the link down, so the one request more can come just
    // from the login.
    const std::size_t before = Asked("cs_get_new_lb_data_compress");
    link->LogIn();
    Run(0.3);
    EXPECT_EQ(Asked("cs_get_new_lb_data_compress"), before + 1);
    NewPlayerLBData list;
    list.leaderboardName = int(LeaderboardName::Player);
    // Right board but wrong type: the Global tab is open, so this answer must not end its loading.
    list.leaderboardType = int(LeaderboardType::National);
    list.playerDatas = {Entry(1, 1)};
    Tell<SCGetNewPlayerLBDataCompress>(list);
    EXPECT_TRUE(Controller().loadingObj->IsActive()) << "another tab's";
    list.leaderboardType = int(LeaderboardType::Global);
    Tell<SCGetNewPlayerLBDataCompress>(list);
    EXPECT_FALSE(Controller().loadingObj->IsActive());
}

TEST_F(Rankings, APrizeIsPaidOnceAlsoWhenTheAnswerIsLost) {
    const int before = Player().Coin();
    // Kept once, so that both standings below name the very same week and the second can be
    // recognised as a repetition.
    const std::int64_t over = Past();
    Open();
    TellStanding(over, 1);
    TellStanding(over, 1);
    EXPECT_EQ(Asked("cs_claim_weekly_leaderboard_reward"), 1u);
    page->OnDeselect();
    // Time passes without an answer to the claim, and nothing may be paid on a mere request.
    Run(4);
    EXPECT_EQ(Player().Coin(), before);
    // The server no longer reports the finished week, which proves that the claim got through
    // though its answer was lost. The 500 coins are paid on this evidence.
    TellStanding(End(), 0);
    EXPECT_EQ(Player().Coin(), before + 500);
    // The answer turns up after all. Neither it nor another standing may pay a second time.
    link->Answer("cs_claim_weekly_leaderboard_reward");
    TellStanding(End(), 0);
    EXPECT_EQ(Player().Coin(), before + 500);
    EXPECT_FALSE(PageManager::LockSwipe);
}

TEST_F(Rankings, AnAnsweredRequestLeavesTheOthersWhereTheyAre) {
    Open();
    LeaderBoardEventManager::Instance().SelectLeaderBoardName(LeaderboardName::Friends);
    Choose(LeaderboardType::FriendsRequest);
    const auto tell = [] {
        SCFriendRequests asking;
        for (int code = 1; code <= 30; ++code) asking.users.emplace_back().code = code;
        asking.OnData();
        Run(0.2);
    };
    tell();
    InfScroll& list = *page->GetComponentInChildren<FriendRequestController>()->infScroll;
    // Finds the row by its Index, since the list reuses its rows and their order in Items() says
    // nothing about the place they show. The index has to be that of a row the list holds at the
    // moment.
    const auto refuse = [&](int index) {
        const auto row = std::ranges::find(list.Items(), index, [](const auto& one) { return one->Index; });
        (*row)->GetComponent<PlayerRequestRow>()->OnResponseRequest(0);
        Run(0.2);
    };
    list.SetDefaultScrollBarValue(0.5f);
    Run(0.2);
    // Refusing the row just below the first visible one has to leave the list scrolled where it
    // was.
    const int top = list.CachingIndex();
    refuse(top + 1);
    EXPECT_EQ(list.CachingIndex(), top);
    list.SetDefaultScrollBarValue(0);
    Run(0.2);
    // After the first refusal 29 requests are left with indexes 0 to 28, so this is the last one.
    // The list stands at its end, position 0, and has to stay there when it gets shorter.
    refuse(28);
    EXPECT_EQ(list.ScrollRect().VerticalPosition(), 0) << "at the end, where one less leaves no gap";
    // Leaving the tab and coming back counts as a new opening, so the fresh answer starts the list
    // at its top instead of keeping the old position.
    Choose(LeaderboardType::Friends);
    Choose(LeaderboardType::FriendsRequest);
    tell();
    EXPECT_EQ(list.CachingIndex(), 0) << "opened anew";
}

TEST_F(Rankings, AWeekWithoutAPrizeEndsAtOnceAndARefusedClaimPaysNothing) {
    const int before = Player().Coin();
    Open();
    TellWeek(20);
    const std::int64_t over = Past();
    // Sixth place two weeks ago wins nothing, so its window must close by itself and leave the way
    // free for the next finished week.
    TellStanding(over - kWeek, 6);
    EXPECT_FALSE(Controller().soloEndWeek->IsActive()) << "another one may wait";
    TellStanding(over, 2);
    link->Answer("cs_claim_weekly_leaderboard_reward", false);
    // The claim for this week was refused, so telling of it again must not pay. The window stays
    // open and swiping stays locked until CloseSoloEndWeek releases both.
    for (int i = 0; i < 3; ++i) TellStanding(over, 2);
    EXPECT_EQ(Player().Coin(), before);
    EXPECT_TRUE(Controller().soloEndWeek->IsActive());
    EXPECT_TRUE(PageManager::LockSwipe);
    Controller().CloseSoloEndWeek();
    EXPECT_FALSE(PageManager::LockSwipe);
    EXPECT_FALSE(Controller().soloEndWeek->IsActive());
}

TEST_F(Rankings, TheWeeksPrizeWaitsUntilTheGuideHasGone) {
    // Set after the fixture has created the page but before Open, which is early enough for the
    // guide to appear.
    Preferences::SetInt("lB_GUDE", 0);
    Open();
    TellStanding(Past(), 1);
    EXPECT_EQ(Asked("cs_claim_weekly_leaderboard_reward"), 0u);
    Controller().guide->OnClose();
    Run(1);
    EXPECT_EQ(Asked("cs_claim_weekly_leaderboard_reward"), 1u);
}

// Level 10 is the first that opens the page. At 9 there is the lock alone and no request, and
// opening again at 10 removes the lock and sends the first one.
TEST_F(Rankings, BelowItsLevelThePageAsksForNothing) {
    Player().Game().level = 9;
    Open();
    EXPECT_TRUE(Controller().lockPopup->IsActive());
    EXPECT_EQ(Asked("cs_get_weekly_leaderboard_ranking"), 0u);
    Player().Game().level = 10;
    Open();
    EXPECT_FALSE(Controller().lockPopup->IsActive());
    EXPECT_EQ(Asked("cs_get_weekly_leaderboard_ranking"), 1u);
}

TEST_F(Rankings, PrizesAreReadByPlace) {
    Configure("WEEKLY_RANKING_REWARD", "x|1+100|1+50,2+1|1+40,2+1|1+30");
    std::string all;
    // Rank r reads the field r - 1 between the bars. First place meets the unreadable x and gets
    // nothing, rank 2 gets a SilverChest with the single reward of 1+100, rank 3 a BronzeChest
    // with two. Ranks -1, 0 and 6 lie outside the five fields.
    for (int rank = -1; rank <= 6; ++rank) {
        const auto prize = WeeklyPrize::GetRankingRewardData(rank);
        all += prize ? prize->chestType + std::to_string(prize->rewardDatas.size()) + ' ' : "- ";
    }
    EXPECT_EQ(all, "- - - SilverChest1 BronzeChest2 WoodenChest2 None1 - ");
}

TEST_F(Rankings, BubblesKeepApartAndThePlayersOwnOneGivesWay) {
    Open();
    TellWeek(20);
    Run(1);
    BubbleChatController& bubbles = *Week().bubbles;
    for (int i = 0; i < 50; ++i) bubbles.ShowRandomBubble();
    const int others = bubbles.BubbleCount();
    EXPECT_GE(others, 1);
    // Of 20 places at most seven can be three apart: 1, 4, 7, 10, 13, 16 and 19. However often a
    // bubble is tried, the count stays within that.
    EXPECT_LE(others, 7) << "three places apart";
    bubbles.OnChat("Hello");
    EXPECT_EQ(bubbles.BubbleCount(), others + 1);
    Run(2);
    bubbles.OnChat("Hello again");
    Run(0.5);
    // The player's second line takes the place of his first, so the count is the same as after
    // one.
    EXPECT_EQ(bubbles.BubbleCount(), others + 1);
    Run(11);
    EXPECT_EQ(bubbles.BubbleCount(), 0);
}

TEST_F(Rankings, ThePlayersBubbleStandsWhereHeSeesHimself) {
    constexpr int kPlayers = 16;
    Open();
    BubbleChatController& bubbles = *Week().bubbles;
    // Tells which row shows the player on the screen. Ranks 1 to 3 have fixed rows; from 4 on it
    // is the separate own row while that is active, otherwise the list's row with index rank - 4,
    // so rank 4 is index 0 and rank 16 index 12.
    const auto seen = [this](int rank) -> PlayerRow* {
        if (rank <= 3) return Week().playerTop[std::size_t(rank - 1)];
        RecyclableBase* row = Week().players->ownRow->detectedElement;
        if (!row->Owner().IsActive()) row = *std::ranges::find(Week().players->list->Items(), rank - 4, &RecyclableBase::Index);
        return row->GetComponent<PlayerRow>();
    };
    // Both ends of the list, top and bottom, so that each rank from 4 on is checked with the list
    // at either end.
    for (const float scrolled : {1.f, 0.f}) {
        for (int rank = 1; rank <= kPlayers; ++rank) {
            TellWeek(kPlayers, End(), rank);
            Week().players->list->SetDefaultScrollBarValue(scrolled);
            Run(1.5);
            bubbles.OnChat("Hello");
            Run(0.2);
            const Vec3 place = bubbles.GetComponentInChildren<BubbleChatUI>()->Owner().LocalPosition();
            // PlaceIn expresses the avatar's place in the space of the bubbles' owner, where the
            // bubble's local position can be compared with it. Less than one unit apart counts as
            // the same place.
            EXPECT_LT(glm::distance(place, PlaceIn(bubbles.Owner(), seen(rank)->avatar->Owner())), 1) << rank << " at " << scrolled;
        }
    }
}

TEST(BubbleLines, AreShortOverTheFirstPlace) {
    // Twelve characters fit as they are. A longer text is broken after a space, here behind the
    // nine characters of "eight ch ", and one without a space is cut to nine letters and three
    // dots, twelve again.
    EXPECT_EQ(BubbleLines::ForTheTop("twelve chars"), "twelve chars");
    EXPECT_EQ(BubbleLines::ForTheTop("eight ch then more"), "eight ch \nthen more");
    EXPECT_EQ(BubbleLines::ForTheTop("abcdefghijklmnopqrst"), "abcdefghi...");
}

}  // namespace
}  // namespace talmo
