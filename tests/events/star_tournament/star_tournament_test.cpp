/*
 * Checks the star tournament from its messages to its popup: when home calls the player, how
 * caught stars are kept, and how his row climbs in the table. Take sends a status, and TakeData
 * hands the controller a table of ten with the player at a chosen rank. The climb starts from
 * Star::LastRank, the rank shown before, so in those tests the order of the tables matters. Run
 * moves the animations on, and the checks fall before, during and after them.
 */
#include "../../data/player_fixture.h"
#include "app/countdowns/time_count_down_format_dhm.h"
#include "app/popups/popups_loader.h"
#include "app/rewards/chest_icon_rw.h"
#include "events/star_tournament/star_tournament_controller.h"
#include "events/star_tournament/star_tournament_popups.h"
#include "net/claims/reports.h"

namespace talmo {
namespace {

using Star = StarTournamentController;
constexpr int kMe = 1001;
constexpr std::int64_t kHour = 3'600'000;

class StarTournamentTest : public PlayerTest {
protected:
    StarTournamentTest() {
        Player().Game().level = 40;
        Player().User().code = kMe;
    }
    ~StarTournamentTest() override { Star::Forget(); }

    static void Take(int status, std::int64_t timeLeft = 10 * kHour) {
        SCGetStarTournamentStatus message;
        message.status = status;
        message.timeLeft = timeLeft;
        message.OnData();
    }
    // Ranks count from 0 and scores fall from 100 to 91. The others have the code i + 1, so place
    // 1 belongs to code 2. A rank outside 0 to 9 leaves the player out of the table.
    static void TakeData(int rank, std::int64_t phaseLeft = kHour) {
        StarTournamentData data;
        data.rewards.resize(3);
        data.timeLeftOfPhase = phaseLeft;
        for (int i = 0; i < 10; ++i) {
            StarTournamentPlayerData player;
            player.rank = i;
            player.code = i == rank ? kMe : i + 1;
            player.score = 100 - i;
            data.playersData.push_back(player);
        }
        Star::TakeTournament(data);
    }

    // What stands on the column's rows, from the top.
    static std::string Ranks() {
        std::vector<StarTournamentPlayerRow*> rows;
        for (const auto& row : Popups::Get<StarTournamentPopup>().overTop3PlayerRows) rows.push_back(row);
        // Sorted by height, since during a climb a row's place in the list doesn't tell where it
        // stands. The texts show the rank plus one and "<" marks the player's arrow: rank 5 reads
        // "4 5 6< 7 8 9 10 ".
        std::ranges::sort(rows, std::greater(), [](auto* row) { return Rect::Of(row->Owner())->position.y; });
        std::string ranks;
        for (const auto* row : rows) ranks += std::string(row->txtRank->text) + (row->arrow->IsActive() ? "< " : " ");
        return ranks;
    }
    static void ShowAt(int rank) {
        auto& popup = Popups::Get<StarTournamentPopup>();
        popup.OnShow();
        TakeData(rank);
        // Long enough for the table to appear and too short for the climb to begin, so a test can
        // still see the old order.
        Run(0.35);
    }
};

TEST_F(StarTournamentTest, CallsThePlayerWhileThereIsSomethingForHim) {
    struct Case {
        int status;
        std::int64_t timeLeft, phaseLeft;
        int rank;
        bool notice, button, runs;
    };
    // The call to join needs more than half an hour: 1'801'000 ms brings a notice, 1'800'000
    // doesn't. Rank 1 is among the first three and has a chest waiting once the phase is over,
    // while rank 3 has none.
    for (const Case& one : {Case{0, 1'801'000, 0, -1, true, true, false}, Case{0, 1'800'000, 0, -1, false, true, false},
                            Case{1, 10 * kHour, kHour, 1, false, true, true}, Case{1, 10 * kHour, 0, 1, true, true, false},
                            Case{1, 0, 0, 1, true, true, false},  // the chest waits also after the event
                            Case{1, 0, 0, 3, false, false, false}, Case{2, 10 * kHour, 0, -1, false, false, false}}) {
        SCOPED_TRACE(testing::Message() << one.status << " " << one.timeLeft << " " << one.rank);
        // A table from the previous case would lend its chest to this one. Cases with rank -1 go
        // without a table.
        Star::Forget();
        Take(one.status, one.timeLeft);
        if (one.rank >= 0) TakeData(one.rank, one.phaseLeft);
        EXPECT_EQ(Star::IsShowNotice(), one.notice);
        EXPECT_EQ(Star::IsShowButton(), one.button);
        EXPECT_EQ(Star::InTour(), one.runs);
    }
}

TEST_F(StarTournamentTest, KeepsCaughtStarsWhenARivalWinsBeforeItsStatusIsKnown) {
    Take(1);
    TakeData(4);
    Reports::Send(Star::Name, CSClaimStarTournamentScore(), 3);
    // After this the table arrives while the status is still unknown. That must not pass for the
    // end of the tournament, or the three reported stars would be dropped.
    Star::Forget();
    TakeData(4);
    EXPECT_TRUE(Reports::IsOpen(Star::Name));
    Take(1);
    TakeData(4);
    EXPECT_TRUE(Reports::IsOpen(Star::Name));
}

TEST_F(StarTournamentTest, LevelsHoldAsManyStarsAsConfigured) {
    // Both numbers have to be readable. Otherwise the whole pair falls back to 2 and 4, and the 3
    // that could be read isn't used.
    for (const auto& [text, min, max] : {std::tuple("0,0", 0, 0), {"3,5", 3, 5}, {"3", 2, 4}, {"3,x", 2, 4}}) {
        Configure("ST_ITEMS_SPAWN", text);
        EXPECT_EQ(Star::GetItemCanSpawn(), std::pair(min, max)) << text;
    }
}

TEST_F(StarTournamentTest, ShowsItsTimeAtOnceAndThenWhoIsInIt) {
    // 50.5 hours are 2 days and 2.5 hours, and the half hour isn't shown. The time needs only the
    // status, while the names wait for the table. Rank 3 is the first one below the top three,
    // hence row 0.
    Take(1, 50 * kHour + kHour / 2);
    auto& popup = Popups::Get<StarTournamentPopup>();
    popup.OnShow();
    EXPECT_EQ(popup.eventCountDown->txtTime->text, "2d 2h");
    TakeData(3);
    EXPECT_EQ(popup.top3PlayerRows[1]->txtId->text, "ID: 2");
    EXPECT_EQ(popup.overTop3PlayerRows[0]->txtId->text, "ID: 1001");
}

TEST_F(StarTournamentTest, TheRowClimbsPastThoseItHasOvertaken) {
    Take(1);
    ShowAt(9);
    EXPECT_EQ(Ranks(), "4 5 6 7 8 9 10< ") << "no climb the first time";
    Popups::Get<StarTournamentPopup>().OnClose();
    Run(1);

    ShowAt(5);
    EXPECT_EQ(Ranks(), "4 5 6 7 8 9 10 ") << "as it was";
    // Two seconds in steps of 0.1: at each step all seven numbers must be on the rows, so none may
    // vanish or be overwritten while the rows change places.
    for (int i = 0; i < 20; ++i) {
        Run(0.1);
        std::string ranks = Ranks();
        for (const char* rank : {"4", "5", "6", "7", "8", "9", "10"}) EXPECT_NE(ranks.find(rank), std::string::npos) << ranks;
    }
    EXPECT_EQ(Ranks(), "4 5 6< 7 8 9 10 ");
    EXPECT_FALSE(Popups::Get<StarTournamentPopup>().lockGo->IsActive());

    // Rank 1 has its row among the first three, so the arrow leaves this column and the seven rows
    // stand in plain order.
    TakeData(1);  // while he looks on
    Run(1);
    EXPECT_TRUE(Popups::Get<StarTournamentPopup>().top3PlayerRows[1]->arrow->IsActive());
    EXPECT_EQ(Ranks(), "4 5 6 7 8 9 10 ");
    StarTournamentData unranked = *Star::Data;
    // Entry 1 is the player himself. Without a rank there is no climb, and the rank shown last
    // must stay as it was.
    unranked.playersData[1].rank = -1;
    Star::TakeTournament(unranked);
    EXPECT_EQ(Star::LastRank, 1) << "nothing to show";
    Star::LastRank = 25;  // where there is no row
    // Rows here cover ranks 3 to 9, so there is none to climb from. The player must still end up
    // in his place, and the lock must open again.
    TakeData(4);
    Run(1);
    EXPECT_EQ(Ranks(), "4 5< 6 7 8 9 10 ");
    EXPECT_FALSE(Popups::Get<StarTournamentPopup>().lockGo->IsActive());
    Star::LastRank = 25;
    TakeData(0);
    EXPECT_TRUE(Popups::Get<StarTournamentPopup>().lockGo->IsActive()) << "he pops up among the first, from wherever he came";
    Run(1);
    EXPECT_TRUE(Popups::Get<StarTournamentPopup>().top3PlayerRows[0]->arrow->IsActive());
}

TEST_F(StarTournamentTest, WithoutAChestItEndsAtOnce) {
    Take(1);
    Popups::Get<StarTournamentPopup>().OnShow();
    // The phase is over and rank 3 earns no chest, so nothing is left to claim. The tournament is
    // forgotten at once, while the popup stays to show the loss.
    TakeData(3, 0);
    Run(1);
    EXPECT_TRUE(Popups::Get<StarTournamentPopup>().loseGo->IsActive());
    EXPECT_FALSE(Star::Data);
    EXPECT_EQ(Star::EventStatus, 0);
    EXPECT_FALSE(Popups::Get<StarTournamentPopup>().lockGo->IsActive());
}

TEST_F(StarTournamentTest, IsLeftWhenItsChestWasClaimedOnAnotherDevice) {
    Take(1);
    Popups::Get<StarTournamentPopup>().OnShow();
    // The same status again must leave the popup open. Only the change to 0 closes it.
    Take(1);
    EXPECT_TRUE(Popups::Get<StarTournamentPopup>().IsShowing());
    Take(0);
    Run(1);
    EXPECT_FALSE(Popups::Get<StarTournamentPopup>().IsShowing());
}

TEST_F(StarTournamentTest, ItsEndIsToldWithThousandsApart) {
    EXPECT_EQ(LiveEvents::Find("star_tournament")->run.told(12'086), "You caught 12,086 stars.");
}

}  // namespace
}  // namespace talmo
