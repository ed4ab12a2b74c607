// What the server grants is paid once, and what it must hear it hears, whatever happens to link and app.
#include "net/claims/claims.h"

#include <gmock/gmock.h>

#include "../data/player_fixture.h"
#include "data/neighbours.h"
#include "net/account/login.h"
#include "net/claims/kept_requests.h"
#include "net/claims/reports.h"
#include "net/events/live_event.h"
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
    void Send(const std::string& step, int coins) {
        CsTake request;
        Claims::Send({"gift", "may", step, {{RewardItemType::Coin, coins}}}, request, 2,
                     [this](const CSSCResponse& answer) { answers_.push_back(answer.success); }, [this] { ++silences_; });
    }
    static void Tell(Claims::Fate fate) {
        Claims::Settle("gift", [=](const OpenClaim&) { return fate; });
    }
    void StartAgain() {
        link_.reset();
        Restart();
        Run(0.1);
        link_.emplace();
    }

    int asked_ = 0, silences_ = 0;
    std::vector<bool> answers_;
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
    Send("1", 5);
    EXPECT_EQ(link_->Sent("cs_take").size(), 1u) << "one at a time";
    link_->Answer("cs_take");
    EXPECT_EQ(Player().Coin(), coins + 5);
    EXPECT_LE(Player().ClientData().sequence, saves + 2) << "one save before the question, one for the payment";

    Send("2", 10);
    Run(3);
    EXPECT_EQ(silences_, 1);
    EXPECT_FALSE(Claims::IsUnderWay("gift", "2"));
    link_->Answer("cs_take");
    EXPECT_EQ(Player().Coin(), coins + 15) << "late";

    Send("3", 20);
    Tell(Claims::Fate::Refused);
    EXPECT_TRUE(Claims::IsOpen("gift")) << "that status is older than the question";
    Tell(Claims::Fate::Granted);
    link_->Answer("cs_take");
    EXPECT_EQ(Player().Coin(), coins + 35) << "overtaken by a status";
    EXPECT_THAT(answers_, ElementsAre(true, true, true));
}

TEST_F(ClaimsTest, WhoeverWaitsHearsOnceThatHeWasPaid) {
    int answers = 0, paidByStatus = 0;
    const auto send = [&](const std::string& step) {
        CsTake request;
        Claims::Send({"gift", "may", step, {{RewardItemType::Coin, 5}}}, request, 2, [&](const CSSCResponse&) { ++answers; }, {}, [&] { ++paidByStatus; });
    };
    const int coins = Player().Coin();
    send("1");
    Tell(Claims::Fate::Granted);
    link_->Answer("cs_take");
    EXPECT_EQ(std::pair(answers, paidByStatus), std::pair(0, 1)) << "the status came first";

    send("2");
    Run(3);
    link_->Answer("cs_take");
    Tell(Claims::Fate::Granted);
    EXPECT_EQ(std::pair(answers, paidByStatus), std::pair(1, 1)) << "a late answer came first";

    send("3");
    Login::OnLogin.RaiseGuarded();
    Tell(Claims::Fate::Refused);
    send("3");
    Login::OnLogin.RaiseGuarded();
    Tell(Claims::Fate::Granted);
    EXPECT_EQ(std::pair(answers, paidByStatus), std::pair(1, 2)) << "the link was lost";
    EXPECT_EQ(Player().Coin(), coins + 15);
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
    Send("1", 5);
    link_->Answer("cs_take", false);
    EXPECT_TRUE(Claims::IsOpen("gift"));
    EXPECT_EQ(asked_, 1);
    Tell(Claims::Fate::Refused);
    EXPECT_FALSE(Claims::IsOpen("gift"));

    link_->Lose();
    Send("2", 5);
    EXPECT_FALSE(Claims::IsOpen("gift"));
    EXPECT_THAT(answers_, ElementsAre(false, false));
}

TEST_F(ClaimsTest, RequestsAreKeptUntilAnswered) {
    std::vector<std::string> heard;
    const KeptRequests::Listener listener("cs_take", [&](auto& answer, auto& key) { heard.push_back(key + (answer.success ? "+" : "-")); });
    link_->Lose();
    KeptRequests::Send("a", Take(1));
    KeptRequests::Send("b", Take(2));
    KeptRequests::Send("c", Take(3));
    KeptRequests::Send("a", Take(4));
    StartAgain();
    Run(3);
    const auto sent = link_->Sent("cs_take");
    ASSERT_EQ(sent.size(), 3u);
    EXPECT_EQ(sent[0]["n"], Value(2));
    EXPECT_EQ(sent[2]["n"], Value(4));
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
    Login::OnLogin.RaiseGuarded();
    for (const Value& sent : link_->Sent("cs_take")) EXPECT_EQ(sent["n"], Value(1)) << "the app runs";
    KeptRequests::Send("b", Take(3));
    EXPECT_EQ(link_->Sent("cs_take").back()["n"], Value(3));
    KeptRequests::KeepForNextStart("b", Take(3));
    link_->Answer("cs_take");
    EXPECT_TRUE(KeptRequests::IsOpen("b")) << "the answer was for the one before";
    StartAgain();
    Run(3);
    EXPECT_EQ(link_->Sent("cs_take").back()["n"], Value(3));
}

// A newer record of another device takes over: what the server has granted to this one comes into that, too, and only once.
TEST_F(ClaimsTest, OutliveARecordThatTakesOver) {
    const StandIn restarts(AppShell::restartGame, [] {}), disconnects(ServerLink::disconnect, [] {});
    Player().User().code = 7;
    const auto copy = [] {
        ClientData record;
        EXPECT_FALSE(Json::Read(Json::Write(Player().ClientData(), kEngineJson), record, kEngineJson));
        return record;
    };
    Send("1", 5);
    link_->Answer("cs_take");
    ClientData other = copy();
    other.gameData->level = 40;
    Send("2", 10);
    link_->Answer("cs_take");
    Send("3", 20);
    KeptRequests::Send("a", Take(1));
    KeptRequests::KeepForNextStart("b", Take(2));

    const int coins = other.currency->coin;
    Player().UpdateAllDataFromServer(other);
    EXPECT_EQ(Player().CurrentLevel(), 40);
    EXPECT_TRUE(KeptRequests::IsOpen("a"));
    EXPECT_FALSE(KeptRequests::IsOpen("b")) << "the newer record ended that level, not the player";
    link_->LogIn();
    Tell(Claims::Fate::Granted);
    EXPECT_EQ(Player().Coin(), coins + 30);

    Send("4", 5);
    Run(11);
    Player().SaveData_Server();
    other = copy();
    other.eventData->openClaims.clear();
    Player().UpdateAllDataFromServer(other);
    EXPECT_FALSE(Claims::IsOpen("gift")) << "the other device knew of it, and has settled it";

    link_->LogIn();
    Send("5", 5);
    other = copy();
    other.userData->code = 8;
    other.eventData = std::make_shared<EventData>();
    Player().UpdateAllDataFromServer(other);
    EXPECT_FALSE(Claims::IsOpen("gift")) << "another player's record";
}

TEST_F(ClaimsTest, PointsOfAWinCountOnce) {
    const LiveEvents::Entry event{{.name = "gift"}};
    int score = 0;
    const auto report = [&] {
        CsTake request;
        Reports::Send(*event.operator->(), request, 3, 2, [&](int points) { score += points; });
    };
    report();
    Run(3);
    link_->Answer("cs_take");
    EXPECT_EQ(score, 3) << "late";
    report();
    score = 6;
    Tell(Claims::Fate::Open);
    link_->Answer("cs_take");
    EXPECT_EQ(score, 6) << "the status held them already";
    EXPECT_EQ(asked_, 1) << "or not: the server tells";
    EXPECT_EQ(event->gain, 6);
}

}  // namespace
