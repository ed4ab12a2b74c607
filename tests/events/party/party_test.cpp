/*
 * Plays the server for the party event: statuses with three chests go in through
 * PartyController::TakeStatus, and the tests read what the player may do, claim or be told. A
 * claim on record without an answer is settled by a later status, whose claimed flags tell whether
 * it was granted. The last status is static and is dropped after each test.
 */
#include "events/party/party_controller.h"

#include "../../data/player_fixture.h"
#include "../../net/notebook.h"
#include "app/popups/popups_loader.h"
#include "app/toasts/notify.h"
#include "app/toasts/toast_cell.h"
#include "engine/core/json.h"
#include "engine/core/templates.h"
#include "events/party/party_popups.h"

using namespace talmo;

namespace {

constexpr std::int64_t kHour = 3'600'000;

class PartyTest : public TimedTest {
protected:
    PartyTest() { Player().Game().level = 40; }
    ~PartyTest() override { PartyController::PartyData.reset(); }

    // The chests ask for 10, 20 and 30 points, and as many as claimed says are marked as taken,
    // from the first on. Both times are milliseconds; a negative phaseLeft is a phase that has run
    // out.
    static void Take(int status, int progress, int claimed, std::int64_t phaseLeft = kHour, std::int64_t left = 10 * kHour) {
        PartyData data;
        data.status = status;
        data.progress = progress;
        data.timeLeft = left;
        data.timeOfPhase = phaseLeft;
        data.timePerPhase = 60;
        for (int i = 0; i < 3; ++i) {
            auto phase = std::make_shared<PartyRewardData>();
            phase->require = 10 * (i + 1);
            phase->claimed = i < claimed;
            data.rewards.push_back(phase);
        }
        PartyController::TakeStatus(data);
    }
};

TEST_F(PartyTest, ShowsWhatThePlayerCanDo) {
    struct Case {
        int status, progress, claimed;
        std::int64_t phaseLeft;
        bool button, notice, inParty, claimable;
    };
    // 3 points are too few for the first chest, 10 meet its requirement exactly and may be
    // claimed. A phase that ran out still gives a notice, although the player is no longer in the
    // party.
    for (const Case& one : {
             Case{0, 0, 0, 0, true, true, false, false},          // may join
             Case{1, 3, 0, kHour, true, false, true, false},      // plays
             Case{1, 10, 0, kHour, true, true, true, true},       // may claim
             Case{1, 3, 0, -1000, true, true, false, false},      // out of time
             Case{2, 3, 0, kHour, false, false, false, false},    // no event
             Case{1, 99, 3, kHour, false, false, false, false}})  // all claimed
    {
        SCOPED_TRACE(one.status * 1000 + one.progress);
        Take(one.status, one.progress, one.claimed, one.phaseLeft);
        EXPECT_EQ(PartyController::IsShowEventButton(), one.button);
        EXPECT_EQ(PartyController::IsShowNotice(), one.notice);
        EXPECT_EQ(PartyController::InParty(), one.inParty);
        EXPECT_EQ(PartyController::HasRewardToClaim(), one.claimable);
    }
    Take(1, 3, 0);
    Run(11);
    EXPECT_TRUE(PartyController::InParty());
    Player().Game().level = 29;
    EXPECT_FALSE(PartyController::IsShowNotice()) << "not open yet";
}

TEST_F(PartyTest, AClaimWithoutAnswerIsSettledByTheNextStatus) {
    const auto askedFor = [](int phase) {
        Player().Events().pendingClaims["party"] = {phase, PartyController::TimeEnd.Ticks()};  // as older versions did
        // The record goes through a save and a restart, so it is read back from storage before the
        // next status settles it.
        Player().SaveData_Local(true);
        Restart();
    };
    Take(1, 10, 0);
    askedFor(0);
    const int coins = Player().Coin();
    // The first chest is now marked as claimed, so the request had arrived and its 50 coins are
    // paid here.
    Take(1, 0, 1);
    EXPECT_EQ(Player().Coin(), coins + 50) << "the server had granted it";
    Take(1, 0, 1);
    EXPECT_EQ(Player().Coin(), coins + 50) << "once";

    askedFor(1);
    // The second chest is still unclaimed with its 20 points in place, so the record is dropped
    // without payment.
    Take(1, 20, 1);
    EXPECT_TRUE(Player().Events().openClaims.empty()) << "the server never heard of it";
    askedFor(1);
    // The end has moved from 10 to 80 hours away, yet the second chest's flag still settles the
    // claim: 50 + 100 = 150.
    Take(1, 0, 2, kHour, 80 * kHour);
    EXPECT_EQ(Player().Coin(), coins + 150) << "the next party comes only when all is claimed";
}

TEST_F(PartyTest, ASilentServerHasRefusedNothing) {
    GoTo(DateTime(2026, 3, 16, 12));
    // Toasts are counted as cells under this Notify, so it is created before the first claim.
    Notify& notify = *Templates::Create<Notify>("app/notify");
    const auto toasts = [&] { return notify.toastCellParent->GetComponentsInChildren<ToastCell>().size(); };
    WrittenLink link;
    Take(1, 10, 0);
    PartyPopup& popup = Popups::Get<PartyPopup>();
    popup.OnShow();
    Run(1);
    popup.OnClaim();
    // Five seconds without an answer must stay quiet, since the claim may have been granted.
    Run(5);
    EXPECT_EQ(toasts(), 0u);
    link.Answer("cs_claim_party_reward", false);
    Take(1, 10, 0);
    popup.OnClaim();
    link.Answer("cs_claim_party_reward", false);
    Take(1, 10, 0);
    Run(0.2);
    EXPECT_EQ(toasts(), 1u);
    link.Lose();
    popup.OnClaim();
    Run(1);
    EXPECT_EQ(toasts(), 2u) << "it could not go out";
}

TEST_F(PartyTest, RewardsAndItemsComeFromTheConfiguration) {
    EXPECT_EQ(PartyController::GetPartyRewardDataByConfig(1)->chestType, "Party_2");
    EXPECT_FALSE(PartyController::GetPartyRewardDataByConfig(3));
    Configure("PARTY_ITEMS_SPAWN", "5,5");
    EXPECT_EQ(PartyController::GetItemCanSpawn(), std::pair(5, 5));
    // "many" holds no pair of numbers, so the default of 3 and 3 comes back, not the 5 and 5 set
    // before.
    Configure("PARTY_ITEMS_SPAWN", "many");
    EXPECT_EQ(PartyController::GetItemCanSpawn(), std::pair(3, 3));
}

}  // namespace
