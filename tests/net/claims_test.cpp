// What the server grants is paid once, and what it must hear it hears, whatever happens to link and app.
#include "net/claims/claims.h"

#include <gmock/gmock.h>

#include "../data/player_fixture.h"
#include "data/neighbours.h"
#include "foundation/text/split.h"
#include "net/account/login.h"
#include "net/claims/kept_requests.h"
#include "net/sync/record_messages.h"
#include "notebook.h"

using namespace talmo;
using testing::ElementsAre;

namespace {

struct CsTake : CSMessageWaitLoginSuccess {
    MESSAGE(CsTake, CSMessageWaitLoginSuccess, "cs_take")
    FIELD(int, n) = 0;
};

CsTake Take(int n) {
    CsTake take;
    take.n = n;
    return take;
}

class ClaimsTest : public PlayerTest {
protected:
    // Opens a claim for coins and notes how it ends: the amount when granted, "no " and the
    // refusal otherwise. Without an answer, Run(3) is long enough for the status to be asked for,
    // and Run(5) also for the claim to stop waiting.
    void Send(const std::string& step, int coins) {
        CsTake request;
        Claims::Send({"gift", "may", step, {{RewardItemType::Coin, coins}}}, request, 2, [this](const Claims::Ending& ending) {
            endings_.push_back(ending.isGranted ? std::to_string(ending.rewards.at(0).quantity) : "no " + ending.refusal);
            // False means that nobody sees the prize, which then joins the unseen rewards.
            return looks_;
        });
    }
    static int Unseen() {
        int coins = 0;
        for (const RewardData& reward : Player().Events().unseenRewards) coins += reward.quantity;
        return coins;
    }
    static void Tell(Claims::Fate fate) {
        Claims::Settle("gift", [=](const OpenClaim&) { return fate; });
    }
    // The old link goes before the restart and a new one comes after it, so Sent() counts from
    // this start on. What the claims still know afterwards was saved.
    void StartAgain() {
        link_.reset();
        Restart();
        Run(0.1);
        link_.emplace();
    }

    int asked_ = 0;
    bool looks_ = true;
    std::vector<std::string> endings_;
    Claims::Kind gifts_{{.of = "gift",
                         .pay = [](const OpenClaim& claim) {
                             Player().AddReward(claim.rewards, SourceSinkTypeEnum::PartyPopup, "Test", "", false);
                         },
                         .ask = [this] { ++asked_; }}};
    std::optional<WrittenLink> link_{std::in_place};
};

TEST_F(ClaimsTest, PaysOnceHoweverTheAnswerComes) {
    const int coins = Player().Coin();
    const int saves = Player().ClientData().sequence;
    Send("1", 5);
    // The second call with the same step finds the claim open and sends nothing. The second answer
    // finds it settled and pays nothing, so 5 coins come, not 10.
    Send("1", 5);
    EXPECT_EQ(link_->Sent("cs_take").size(), 1u) << "one at a time";
    link_->Answer("cs_take");
    link_->Answer("cs_take");
    EXPECT_EQ(Player().Coin(), coins + 5);
    EXPECT_LE(Player().ClientData().sequence, saves + 2) << "one save before the question, one for the payment";

    Send("2", 10);
    Run(3);
    EXPECT_EQ(asked_, 2) << "how things stand: after the answer, and after a silence";
    EXPECT_TRUE(Claims::IsUnderWay("gift", "2"));
    link_->Answer("cs_take");
    EXPECT_EQ(Player().Coin(), coins + 15) << "late";

    Send("3", 20);
    // A refusal right after the question may have been written before the server heard of it, so
    // the claim stays open. The grant pays 20, and the answer that follows adds nothing: 5 + 10 +
    // 20 = 35.
    Tell(Claims::Fate::Refused);
    EXPECT_TRUE(Claims::IsOpen("gift")) << "that status is older than the question";
    Tell(Claims::Fate::Granted);
    link_->Answer("cs_take");
    EXPECT_EQ(Player().Coin(), coins + 35) << "overtaken by a status";
    EXPECT_THAT(endings_, ElementsAre("5", "10", "20"));
    EXPECT_EQ(Unseen(), 0);
}

TEST_F(ClaimsTest, WhatNobodySeesWaitsAtHome) {
    Send("1", 5);
    // Giving up ends only the waiting. The claim can still be paid, but its callback has been used
    // by then, so the 5 coins of the late answer count as unseen.
    Run(5);
    EXPECT_THAT(endings_, ElementsAre("no ")) << "he isn't held up for ever";
    EXPECT_FALSE(Claims::IsUnderWay("gift", "1"));
    link_->Answer("cs_take");
    EXPECT_EQ(Unseen(), 5) << "too late";
    looks_ = false;
    Send("2", 10);
    link_->Answer("cs_take");
    // The callback is lost with the restart, so nobody is there to show the grant to: 5 late, 10
    // not looked at and 20 after the restart make 35.
    Send("3", 20);
    StartAgain();
    Tell(Claims::Fate::Granted);
    EXPECT_EQ(Unseen(), 35) << "his popup was closed, or the app";
    StartAgain();
    EXPECT_EQ(Unseen(), 35);
    EXPECT_EQ(Claims::TakeUnseen().size(), 3u);
    StartAgain();
    EXPECT_FALSE(Claims::HasUnseen());
}

TEST_F(ClaimsTest, AskedAfterTheNextLoginWhenTheAnswerIsLost) {
    const int coins = Player().Coin();
    Send("1", 5);
    StartAgain();
    EXPECT_EQ(asked_, 1);
    Tell(Claims::Fate::Open);
    Tell(Claims::Fate::Granted);
    Tell(Claims::Fate::Granted);
    EXPECT_EQ(Player().Coin(), coins + 5);
    StartAgain();
    EXPECT_EQ(asked_, 1);
    EXPECT_EQ(Player().Coin(), coins + 5) << "saved with the claim";
}

TEST_F(ClaimsTest, ARefusalIsSettledByTheStatusUnlessNothingWasAsked) {
    const int coins = Player().Coin();
    Send("1", 5);
    link_->Answer("cs_take", false);
    EXPECT_TRUE(Claims::IsOpen("gift"));
    EXPECT_EQ(asked_, 1);
    Tell(Claims::Fate::Refused);
    EXPECT_FALSE(Claims::IsOpen("gift"));

    Send("2", 10);
    Run(5);
    // The first question got no answer and may have been granted. So the refusal of the second
    // mustn't drop the claim, and the status then pays 10.
    Send("2", 10);
    link_->Answer("cs_take", false);
    Tell(Claims::Fate::Granted);
    EXPECT_EQ(Player().Coin(), coins + 10) << "a repeated one is refused because the first one was granted";

    link_->Lose();
    Send("3", 20);
    EXPECT_FALSE(Claims::IsOpen("gift"));
    EXPECT_THAT(endings_, ElementsAre("no ", "no ", "10", "no Unconnect to server!"));
}

// No message tells of which race a prize is. So when none waits any more, another device of the player may have been faster.
TEST_F(ClaimsTest, APrizeWithoutAnEditionIsPaidToOneDevice) {
    struct Case {
        const char* story;
        int coins;
    };
    // "gone" is a status without a waiting prize, "waits" one that shows it. In "ask refused gone"
    // the prize went elsewhere and brings 0. With a silence before, the first question may have
    // taken it, so the refusal of the second still ends in 5. A "waits" in between proves that the
    // first question took nothing, and 0 comes again.
    for (const Case& one : {Case{"ask granted gone", 5}, Case{"ask granted ask granted", 10},
                            Case{"ask refused gone", 0}, Case{"ask gone refused gone", 0},  // the other device's
                            Case{"ask gone granted gone", 5},
                            Case{"ask silence gone", 5}, Case{"ask restart gone", 5},  // the answer is lost
                            Case{"ask silence ask refused gone", 5}, Case{"ask silence restart ask refused gone", 5},
                            Case{"ask silence restart waits ask refused gone", 0}}) {
        SCOPED_TRACE(one.story);
        const int coins = Player().Coin();
        for (const std::string_view step : Split(one.story, ' ')) {
            CsTake request;
            if (step == "ask") Claims::Send({"gift", "", "1", {{RewardItemType::Coin, 5}}}, request, 2, {});
            if (step == "granted" || step == "refused") link_->Answer("cs_take", step == "granted");
            if (step == "silence") Run(5);
            if (step == "restart") StartAgain();
            if (step == "gone" || step == "waits") Claims::SettlePrize("gift", step == "waits");
        }
        EXPECT_EQ(Player().Coin(), coins + one.coins);
        EXPECT_FALSE(Claims::IsOpen("gift"));
    }
}

TEST_F(ClaimsTest, RequestsAreKeptUntilAnswered) {
    std::vector<std::string> heard;
    const KeptRequests::Listener listener("cs_take", [&](auto& answer, auto& key) { heard.push_back(key + (answer.success ? "+" : "-")); });
    link_->Lose();
    KeptRequests::Send("a", Take(1));
    KeptRequests::Send("b", Take(2));
    KeptRequests::Send("c", Take(3));
    // A second request under the key a replaces the first and goes to the end, so 2, 3 and 4 are
    // sent in this order after the restart.
    KeptRequests::Send("a", Take(4));
    StartAgain();
    Run(3);
    const auto sent = link_->Sent("cs_take");
    ASSERT_EQ(sent.size(), 3u);
    EXPECT_EQ(sent[0]["n"], Value(2));
    EXPECT_EQ(sent[2]["n"], Value(4));
    // The answer belongs to the last one sent, a. A refusal is an answer, too, so a is dropped,
    // and only b and c are sent again.
    link_->Answer("cs_take", false);
    EXPECT_THAT(heard, ElementsAre("a-"));
    EXPECT_FALSE(KeptRequests::IsOpen("a"));
    StartAgain();
    Run(3);
    EXPECT_EQ(link_->Sent("cs_take").size(), 2u);
}

TEST_F(ClaimsTest, ARequestMayWaitForTheNextStart) {
    KeptRequests::Send("a", Take(1));
    KeptRequests::KeepForNextStart("b", Take(2));
    // A login while the app runs may repeat a, but holds back b, which has to wait for a restart.
    Login::OnLogin.RaiseGuarded();
    for (const Value& sent : link_->Sent("cs_take")) EXPECT_EQ(sent["n"], Value(1)) << "the app runs";
    KeptRequests::Send("b", Take(3));
    EXPECT_EQ(link_->Sent("cs_take").back()["n"], Value(3));
    // b was sent with 3 and is now kept again before the answer comes. If that answer closed it,
    // nothing would be left to send after the restart.
    KeptRequests::KeepForNextStart("b", Take(3));
    link_->Answer("cs_take");
    EXPECT_TRUE(KeptRequests::IsOpen("b")) << "the answer was for the one before";
    StartAgain();
    Run(3);
    EXPECT_EQ(link_->Sent("cs_take").back()["n"], Value(3));
}

// A newer record takes over, of another device or from the server: what was settled on this one comes into that, too.
class OtherRecordTest : public ClaimsTest {
protected:
    OtherRecordTest() { Player().User().code = 7; }
    // Goes through JSON because parts of the record are held by pointers, and a plain copy would
    // share them with the player.
    static ClientData Copy() {
        ClientData record;
        EXPECT_FALSE(Json::Read(Json::Write(Player().ClientData(), kEngineJson), record, kEngineJson));
        return record;
    }
    void Claim(const std::string& step, std::vector<RewardData> rewards, std::string edition = "may") {
        CsTake request;
        Claims::Send({"gift", std::move(edition), step, std::move(rewards)}, request, 2, {});
        link_->Answer("cs_take");
    }
    static int Magnets() { return Player().GetBoosterQuantityByType(Booster_PowerUp_Type::Magnet); }

    const StandIn<Hook<void()>> restarts_{AppShell::restartGame, [] {}}, disconnects_{ServerLink::disconnect, [] {}};
};

TEST_F(OtherRecordTest, GetsWhatItLacksOnce) {
    Send("1", 5);
    link_->Answer("cs_take");
    ClientData other = Copy();
    other.gameData->level = 40;
    Send("2", 10);
    link_->Answer("cs_take");
    Send("3", 20);
    KeptRequests::Send("a", Take(1));
    KeptRequests::KeepForNextStart("b", Take(2));

    // The other record was copied after claim 1 and before claim 2, so it holds the first 5 coins
    // and gets only the 10. Claim 3 is carried over open and pays its 20 later, which makes 30.
    const int coins = other.currency->coin;
    Player().UpdateAllDataFromServer(other);
    EXPECT_EQ(Player().CurrentLevel(), 40);
    EXPECT_EQ(Player().Coin(), coins + 10);
    EXPECT_TRUE(KeptRequests::IsOpen("a"));
    EXPECT_FALSE(KeptRequests::IsOpen("b")) << "the newer record ended that level, not the player";
    link_->LogIn();
    Tell(Claims::Fate::Granted);
    EXPECT_EQ(Player().Coin(), coins + 30);

    other = Copy();
    Send("4", 5);
    OpenClaim settled = Player().Events().openClaims.back();
    settled.rewards = {{RewardItemType::Coin, 5}};
    // The other record lists claim 4 as settled, so its coins count as included: the claim closes
    // here and nothing is added.
    SettledClaims::Note(other.gameData->settledClaims, settled);
    Player().UpdateAllDataFromServer(other);
    EXPECT_FALSE(Claims::IsOpen("gift")) << "the other device has settled it";
    EXPECT_EQ(Player().Coin(), coins + 30);

    link_->LogIn();
    Send("5", 5);
    other = Copy();
    other.userData->code = 8;
    *other.eventData = {};
    other.gameData->settledClaims.clear();
    Player().UpdateAllDataFromServer(other);
    EXPECT_FALSE(Claims::IsOpen("gift")) << "another player's record";
    EXPECT_EQ(Player().Coin(), coins + 30);
}

TEST_F(OtherRecordTest, TellsNothingOfALevelThatTheOtherDeviceIsPlaying) {
    KeptRequests::Send("a", Take(1));
    KeptRequests::KeepForNextStart("b", Take(2));
    ScUpdateAllData other;
    // The message is made while both requests are kept. They are forgotten here before it arrives,
    // so a can only come back out of the message.
    other.data = CsUpdateDataCompress(Player().ClientData()).data;
    for (const char* key : {"a", "b"}) KeptRequests::Forget(key);
    other.OnData();
    EXPECT_TRUE(KeptRequests::IsOpen("a"));
    EXPECT_FALSE(KeptRequests::IsOpen("b"));
}

// What stayed has its share already, and lacks what only the new part knows of.
TEST_F(OtherRecordTest, MayBeAPartAlone) {
    const ClientData start = Copy();
    const std::vector<RewardData> both{{RewardItemType::Coin, 5}, {RewardItemType::Magnet, 1}};
    const int coins = Player().Coin(), magnets = Magnets();
    Claim("here", both);
    OpenClaim there{"gift", "may", "there", {{RewardItemType::Coin, 50}, {RewardItemType::Magnet, 10}}};
    // Acts as another device that settled a claim: the game part gets the magnets and the note,
    // but the 50 coins aren't in any currency passed on. The claim is captured by reference, so
    // the step changed further down makes it a new one.
    const auto change = [&](GameData& game) {
        game.level = 9;
        game.boosterData.magnet += 10;
        SettledClaims::Note(game.settledClaims, there);
    };
    ClientData other = start;
    other.gameData = std::make_shared<GameData>(*start.gameData);
    change(*other.gameData);
    Player().UpdateGameDataFromServer(90, other.gameData);
    // The currency that stayed has the 5 from here and lacks the 50; the new game part has its 10
    // magnets and lacks the 1.
    EXPECT_EQ(Player().Coin(), coins + 55);
    EXPECT_EQ(Magnets(), magnets + 11);

    there.step = "there, too";
    other = Copy();
    other.currency.reset();
    change(*other.gameData);
    Claim("here, too", both);
    // The second round brings nothing, as both claims are noted by then: 55 + 5 + 50 = 110 coins
    // and 11 + 1 + 10 = 22 magnets.
    for (int i = 0; i < 2; ++i) Player().UpdateAllDataFromServer(other);
    EXPECT_EQ(Player().Coin(), coins + 110);
    EXPECT_EQ(Magnets(), magnets + 22);
}

TEST_F(OtherRecordTest, HasForgottenWhatNoOldDeviceRemembers) {
    constexpr std::int64_t kDay = 86'400'000;
    std::vector<OpenClaim> history;
    const auto gift = [](int day) { return OpenClaim{"gift", "may", std::to_string(day), {}, day * kDay}; };
    for (int day = 1; day < 100; ++day) {
        EXPECT_TRUE(SettledClaims::Lacks(history, gift(day)));
        SettledClaims::Note(history, gift(day));
        for (int old = 1; old <= day; ++old) ASSERT_FALSE(SettledClaims::Lacks(history, gift(old)));
    }
    // Fewer than 50 of 99 notes are left, yet the loop found none of the old gifts lacking. So a
    // claim from before the kept notes counts as settled, while one without a date, as below,
    // doesn't.
    EXPECT_LT(history.size(), 50u);
    EXPECT_TRUE(SettledClaims::Lacks(history, OpenClaim{"gift", "may", "of an older version", {}}));
}

// An event's end is told in whole seconds. Where nothing tells the edition, each question is its own.
TEST_F(OtherRecordTest, KnowsAClaimAgain) {
    const auto claim = [](std::string edition, std::int64_t date) { return OpenClaim{"gift", std::move(edition), "1", {}, date}; };
    const DateTime end(2026, 3, 20);
    // With an edition the date is ignored, and ends 2 seconds apart are the same edition, while an
    // hour makes another. With an empty edition the date decides.
    EXPECT_TRUE(claim(Claims::EditionUntil(end), 1).IsSame(claim(Claims::EditionUntil(end.AddSeconds(2)), 2)));
    EXPECT_FALSE(claim(Claims::EditionUntil(end), 1).IsSame(claim(Claims::EditionUntil(end.AddHours(1)), 1)));
    EXPECT_FALSE(claim("5", 1).IsSame(claim("6", 1)));
    EXPECT_FALSE(claim("", 1).IsSame(claim("", 2)));
    EXPECT_TRUE(claim("", 1).IsSame(claim("", 1)));
}

// The lists of older versions: what was settled there they named without what it had brought.
TEST_F(OtherRecordTest, MayReplaceOneOfAnOlderVersion) {
    const ClientData other = Copy();
    Player().Events().paidClaims = {{"gift", "may", "1", {{RewardItemType::Coin, 5}}}};
    const ClientData same = Copy();
    Player().UpdateAllDataFromServer(same);
    EXPECT_FALSE(Claims::IsOpen("gift"));
    // This record lacks the paid claim, which is opened again instead of being paid at once. The
    // one before had it in its own list, so nothing opened.
    Player().UpdateAllDataFromServer(other);
    EXPECT_TRUE(Claims::IsOpen("gift")) << "the server tells whether it was granted";
}

}  // namespace
