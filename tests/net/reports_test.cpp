// Points of won levels, and what a player joins: the game goes by what the server told last, whatever got lost on the way.
#include "net/claims/reports.h"

#include <gmock/gmock.h>

#include "../data/player_fixture.h"
#include "net/claims/claims.h"
#include "net/claims/wish.h"
#include "net/events/live_event.h"
#include "notebook.h"

using namespace talmo;
using testing::ElementsAre;

namespace {

// Requests of the test's own, so that no real event's rules play a part. Both are of the kind that
// waits for a login.
struct CsCount : CSMessageWaitLoginSuccess {
    MESSAGE(CsCount, CSMessageWaitLoginSuccess, "cs_count")
    FIELD(int, points) = 0;
};

struct CsEnter : CSMessageWaitLoginSuccess {
    MESSAGE(CsEnter, CSMessageWaitLoginSuccess, "cs_enter")
};

class ReportsTest : public PlayerTest {
protected:
    ReportsTest() { Run(0.1); }

    // The save comes after the report, so the report is in the record and a restart finds it
    // again.
    void Win(int points) {
        ++Player().Game().level;
        CsCount report;
        report.points = points;
        Reports::Send("fair", report, points);
        Player().SaveData_Local(true);
    }
    // Plays the server's news: the new sum is put in place first, then `Settle` judges the open
    // reports by it.
    void Tell(int sum) {
        sum_ = sum;
        Reports::Settle("fair");
    }
    // After a mere loss the same notebook goes on. A new start brings an empty one, so `Sent` then
    // knows nothing of what went out before.
    void NextLogin(bool isNewStart = false) {
        if (isNewStart) {
            link_.reset();
            Restart();
            Run(0.1);
            link_.emplace();
        } else {
            link_->Lose();
            link_->LogIn();
        }
    }
    std::vector<std::int64_t> Sent() const {
        std::vector<std::int64_t> points;
        for (const Value& one : link_->Sent("cs_count")) points.push_back(one["points"].AsInt());
        return points;
    }

    int sum_ = 10, asked_ = 0;
    bool isIn_ = true;
    DateTime end_{2026, 3, 20};
    LiveEvents::Entry event_{{.name = "fair",
                              .join = [] { return std::make_shared<CsEnter>(); },
                              .isJoined = [this] { return isIn_; },
                              .points = [this] { return isIn_ ? std::optional(EventPoints{&sum_, end_}) : std::nullopt; }}};
    Claims::Kind kind_{{.of = "fair", .pay = [](const OpenClaim&) {}, .ask = [this] { ++asked_; }}};
    // Declared last: the event and the claims are registered before its constructor logs in, and
    // they are still there when it is destroyed.
    std::optional<WrittenLink> link_{std::in_place};
};

TEST_F(ReportsTest, AnAnswerEndsOne) {
    Win(3);
    Win(4);
    EXPECT_THAT(Sent(), ElementsAre(3)) << "one after another";
    Run(20);
    // The answer adds the points itself, 10 + 3 = 13, and lets the next report go.
    link_->Answer("cs_count");
    EXPECT_EQ(sum_, 13) << "however late";
    EXPECT_THAT(Sent(), ElementsAre(3, 4));
    // The server's news already holds the 4 points. The answer must leave 13 + 4 = 17 alone and
    // not make it 21.
    sum_ = 17;
    link_->Answer("cs_count");
    EXPECT_EQ(sum_, 17) << "news were faster";
    EXPECT_EQ(event_->gain, 7);
    Win(5);
    // A refusal ends the report as well, but adds nothing.
    link_->Answer("cs_count", false);
    EXPECT_EQ(sum_, 17) << "refused";
    EXPECT_FALSE(Reports::IsOpen("fair"));
}

TEST_F(ReportsTest, AfterALoginTheSumTellsWhetherOneWasCounted) {
    for (const bool isNewStart : {false, true}) {
        SCOPED_TRACE(isNewStart);
        asked_ = 0;
        sum_ = 10;
        const auto before = isNewStart ? 0 : Sent().size();
        Win(3);
        Win(4);
        // The sum hasn't moved, but within one connection that is no reason to send again. After a
        // login it is: still 10 means that the 3 points were lost, while 13 means that they were
        // counted.
        Tell(10);
        EXPECT_EQ(Sent().back(), 3) << "the server may be slow";
        NextLogin(isNewStart);
        EXPECT_GE(asked_, 1);
        Tell(10);
        EXPECT_EQ(Sent().back(), 3) << "once more";
        NextLogin();
        Tell(13);
        EXPECT_EQ(Sent().back(), 4) << "it was counted";
        Tell(17);
        EXPECT_FALSE(Reports::IsOpen("fair"));
        // With the same notebook 3, 3 and 4 were sent. After a new start the first 3 stands in the
        // old notebook, which leaves two.
        EXPECT_EQ(Sent().size() - before, isNewStart ? 2u : 3u);
    }
}

TEST_F(ReportsTest, WithoutALinkTheyWait) {
    link_->Lose();
    Win(3);
    Win(4);
    EXPECT_TRUE(Sent().empty());
    link_->LogIn();
    Tell(12);
    EXPECT_THAT(Sent(), ElementsAre(3)) << "it was never sent, so other points have changed the sum";
}

TEST_F(ReportsTest, OneThatWentOutAfterALoginIsKnownAtTheNextStart) {
    link_->Lose();
    Win(3);
    // The report goes out after `Win` has saved. That it was sent, and at which sum, must
    // therefore reach the record later, or the next start would take it for unsent and send it
    // again.
    link_->LogIn();
    Tell(10);
    EXPECT_THAT(Sent(), ElementsAre(3));
    NextLogin(true);
    Tell(13);
    EXPECT_TRUE(Sent().empty()) << "it was counted";
    EXPECT_FALSE(Reports::IsOpen("fair"));
}

TEST_F(ReportsTest, WhatBelongsToAnEarlierRunIsDropped) {
    // Three signs that the points belong to a run that is over: the player is out, the end has
    // moved by a week, or he joins anew.
    const std::function<void()> changes[] = {
        [&] { isIn_ = false; },
        [&] { end_ = end_.AddDays(7); },
        [&] { Joining::Send(*event_); },
    };
    for (const auto& change : changes) {
        isIn_ = true;
        link_->Lose();
        Win(3);
        link_->LogIn();
        change();
        Tell(10);
        EXPECT_FALSE(Reports::IsOpen("fair"));
        EXPECT_TRUE(Sent().empty());
    }
}

TEST_F(ReportsTest, WhoWantsToJoinGoesOnFromHowThingsStand) {
    constexpr const char* kStatus = "cs_get_all_event_data_compress";
    std::vector<std::string> ends;
    const auto join = [&] { Joining::Send(*event_, [&](bool, const std::string& refusal) { ends.push_back(refusal); }); };
    // `Answer` gives no reason for a refusal, so the response is written out here with its text.
    const auto refuse = [&] { CSSCResponse(link_->Sent("cs_enter").back()["_id"].Text(), false, "You are in already", "").OnData(); };
    isIn_ = false;
    join();
    join();
    EXPECT_EQ(link_->Sent("cs_enter").size(), 1u) << "a second tap";
    // Six seconds without an answer don't end the attempt. The status does: the player isn't in
    // and no refusal came, so it ends with an empty text and he may try again.
    Run(6);
    EXPECT_TRUE(Joining::IsUnderWay(*event_));
    link_->Answer(kStatus);
    EXPECT_THAT(ends, ElementsAre("")) << "the server never heard of it";
    EXPECT_FALSE(Joining::IsUnderWay(*event_));

    join();
    refuse();
    link_->Answer(kStatus);
    join();
    refuse();
    // The same refusal as before, but now the status shows him in. He has what he wanted, so the
    // text is dropped.
    isIn_ = true;
    link_->Answer(kStatus);
    EXPECT_THAT(ends, ElementsAre("", "You are in already", "")) << "told only to who isn't in";

    isIn_ = false;
    join();
    link_->Lose();
    // Counted after the loss, so that what is asked next is due to the login.
    const auto asked = link_->Sent(kStatus).size();
    link_->LogIn();
    EXPECT_GT(link_->Sent(kStatus).size(), asked) << "a lost answer";
}

}  // namespace
