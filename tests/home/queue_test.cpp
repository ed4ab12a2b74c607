// What awaits a player who comes home, and how much of it at a time.
#include "home/queue/flow_menu_action_controller.h"

#include "../data/player_fixture.h"
#include "foundation/time/system_real_time.h"
#include "home/schedule/show_sequential_events.h"

namespace talmo {
namespace {

// Drives the flow directly, without a menu, against popups that merely write down their names.
// Each shown popup leaves its callback in close, and calling that is how a test lets the flow go
// on.
class HomeQueue : public TimedTest {
protected:
    HomeQueue() {
        // Takes the popups out of the events already known, so that the tests see only their own.
        // The events themselves stay registered and are not owned here.
        for (LiveEvent* event : LiveEvents::InOrder()) others_.emplace_back(event, std::exchange(event->popups, {}));
        flow_ = GameObject::Create("Flow")->AddComponent<FlowMenuActionController>();
    }
    ~HomeQueue() override {
        // The events outlive this fixture, so their popups have to be given back.
        for (auto& [event, popups] : others_) event->popups = std::move(popups);
    }

    // An uncounted popup does not use up the number a visit may show. isDue is asked by the flow
    // whenever it chooses, so a test can change the answer between two popups.
    void Add(HomeTurn turn, std::string name, std::function<bool()> isDue = [] { return true; }, bool isCounted = true) {
        LiveEvent event{.name = name};
        event.popups = {{turn, name, std::move(isDue), [this, name](auto onClosed) {
                             shown_ += name + " ";
                             close = onClosed;
                         }, isCounted}};
        events_.push_back(std::make_unique<LiveEvents::Entry>(std::move(event)));
    }
    // Comes home and closes whatever shows.
    std::string Visit() {
        shown_.clear();
        flow_->StartFlowActions();
        // The bound of 20 stops the loop if a flow should keep showing popups without end. The
        // names come back in the order shown, each followed by a space.
        for (int i = 0; i < 20 && FlowMenuActionController::InFlow; ++i) close();
        return shown_;
    }

    std::function<void()> close;
    Ref<FlowMenuActionController> flow_;
    std::string shown_;

private:
    std::vector<std::pair<LiveEvent*, std::vector<HomePopup>>> others_;  // the game's own, which stay silent
    std::vector<std::unique_ptr<LiveEvents::Entry>> events_;
};

// The order shown follows the turn and not the order of adding. "chest" and "coins" are uncounted
// and come at both visits beside the limit. The first visit has room for three counted ones,
// "claim", "offer" and "join", and the later ones for a single one.
TEST_F(HomeQueue, ShowsThreeAtFirstAndThenOne) {
    Add(HomeTurn::EventCanJoin, "join");
    Add(HomeTurn::IAP, "offer");
    bool waits = true;
    Add(HomeTurn::EventRewardCanClaim, "claim", [&] { return waits; });
    Add(HomeTurn::ForceClaimReward, "chest", [] { return true; }, false);
    Add(HomeTurn::ForceClaimReward, "coins", [] { return true; }, false);
    EXPECT_EQ(Visit(), "chest coins claim offer join ");
    EXPECT_EQ(Visit(), "chest coins join ") << "a reward left lying is not offered again; offers come after invitations now";
    waits = false;
    // The flow has to notice that the reward is gone for a moment, or its return would count as
    // the same one left lying. changed() is called while waits is false for that reason.
    LiveEvents::changed();
    waits = true;
    EXPECT_EQ(Visit(), "chest coins claim ") << "it was taken, and a new one came";
}

TEST_F(HomeQueue, TellsWhatHeMissedBeforeItInvites) {
    bool isTold = false;  // by the server
    Add(HomeTurn::IAP, "offer");
    Add(HomeTurn::EventCanJoin, "join");
    Add(HomeTurn::ForceClaimReward, "ended", [&] { return isTold; });
    flow_->StartFlowActions();
    // The news arrives while "offer" is open. What is due is asked anew after each close, so
    // "ended" still gets in before "join".
    isTold = true;
    close();
    close();
    EXPECT_EQ(shown_, "offer ended join ");
    close();

    isTold = false;
    shown_.clear();
    flow_->StartFlowActions();
    // Now "join" is already open and has taken this visit's single place. "ended" comes all the
    // same, as this turn is not held back by the limit.
    isTold = true;
    close();
    EXPECT_EQ(shown_, "join ended ") << "however many he had to close before";
    close();
    EXPECT_FALSE(FlowMenuActionController::InFlow) << "and once a visit";
}

TEST_F(HomeQueue, InvitesNobodyWhileTheServerHasMoreToTell) {
    auto& schedule = ShowSequentialEvents::ShowSeqEventsManager::Instance();
    // The schedule is a shared instance, so it is emptied first. Logged in but without its answer,
    // the flow holds the invitation back and shows nothing.
    schedule = {};
    GoTo(DateTime(2026, 3, 16, 12));
    Player().SetLoginSuccess(true);
    bool isTold = false;
    Add(HomeTurn::EventCanJoin, "join");
    Add(HomeTurn::ForceClaimReward, "ended", [&] { return isTold; });
    EXPECT_EQ(Visit(), "");
    isTold = true;
    // The answer alone sets the waiting visit going again, with no new StartFlowActions. "ended"
    // has become due by then and goes ahead of "join".
    schedule.SetAllSuccess({});
    close();
    EXPECT_EQ(shown_, "ended join ");
}

TEST_F(HomeQueue, WhatAWelcomeLeftLyingIsNotOfferedAtOnce) {
    bool isNew = true;
    // Asking uses the answer up: the welcome is due once for each time isNew is set.
    Add(HomeTurn::ForceClaimReward, "season", [&] { return std::exchange(isNew, false); });
    LiveEvent* season = LiveEvents::Find("season");
    // The second popup is a copy that shows under the same name, but as a reward that is due at
    // any time. If it were offered right after the welcome, Visit would return "season season ".
    season->popups.push_back(season->popups[0]);
    season->popups[1].turn = HomeTurn::EventRewardCanClaim;
    season->popups[1].isDue = [] { return true; };
    EXPECT_EQ(Visit(), "season ");
    isNew = true;
    EXPECT_EQ(Visit(), "season ") << "the next one is welcomed all the same";
}

TEST_F(HomeQueue, InvitesOnceAVisitWhileAnEventCanBeJoined) {
    bool runs = true;
    for (const char* name : {"a", "b", "c"}) Add(HomeTurn::EventCanJoin, name, [&] { return runs; });
    std::set<std::string> seen;
    // Each visit must bring exactly one invitation, as two would enter the set as "a b " or the
    // like. That all three names turn up shows that the choice changes from visit to visit.
    for (int i = 0; i < 100; ++i) seen.insert(Visit());
    EXPECT_EQ(seen, (std::set<std::string>{"a ", "b ", "c "}));
    runs = false;
    EXPECT_EQ(Visit(), "");
}

TEST_F(HomeQueue, WhatNeedsTheServerWaitsForItWhileHeStaysAtHome) {
    auto& schedule = ShowSequentialEvents::ShowSeqEventsManager::Instance();
    schedule = {};
    GoTo(DateTime(2026, 3, 16, 12));
    bool flies = true;
    Add(HomeTurn::EventCanJoin, "streak", [&] { return flies; });
    Add(HomeTurn::EventCanJoin, "race");
    Add(HomeTurn::EventRewardCanClaim, "prize");
    for (const char* name : {"race", "prize"}) LiveEvents::Find(name)->button.needsServer = true;
    for (int i = 0; i < 3; ++i) EXPECT_EQ(Visit(), "streak ");
    // Login and the schedule's answer are both needed before "race" and "prize" may come.
    const auto reach = [&] {
        Player().SetLoginSuccess(true);
        schedule.SetAllSuccess({});
    };
    flow_->EndVisit();  // he looks at the next level, and stays
    // The answer comes after EndVisit, yet "prize" is added to what the visit has shown. "race" is
    // not, because "streak" was this visit's invitation.
    reach();
    EXPECT_EQ(shown_, "streak prize ") << "he is still there";
    close();
    flies = false;
    EXPECT_EQ(Visit(), "race ");
    // Losing and regaining the server twice must not repeat or add a popup when nothing was held
    // back for it.
    for (int i = 0; i < 2; ++i) {
        Player().SetLoginSuccess(false);
        LiveEvents::changed();
        reach();
    }
    EXPECT_EQ(shown_, "race ") << "nothing had to wait";
    EXPECT_EQ(Visit(), "race ") << "he has left the prize lying";
}

TEST_F(HomeQueue, WhatComesAtEachVisitComesOnceWhateverTheServerTellsMeanwhile) {
    Add(HomeTurn::EventRewardCanClaim, "prize");
    // comesAgain lifts the rule that a reward left lying is not offered again, but for the next
    // visit and not within the same one.
    LiveEvents::Find("prize")->popups[0].comesAgain = true;
    EXPECT_EQ(Visit(), "prize ");
    Add(HomeTurn::EventCanJoin, "join");
    // The first news brings "join", which was added after the visit began. The second finds
    // nothing new, and "prize" is not repeated by either.
    for (int news = 0; news < 2; ++news) {
        SystemRealTime::OnGetSystemTimeEvent.RaiseGuarded();
        close();
    }
    EXPECT_EQ(shown_, "prize join ");
    EXPECT_EQ(Visit(), "prize ") << "it was left lying";
}

TEST_F(HomeQueue, OffersKeepTheirDistance) {
    Add(HomeTurn::IAP, "offer");
    EXPECT_EQ(Visit(), "offer ");
    EXPECT_EQ(Visit(), "") << "too soon after the start";
    // Time is counted from the last offer: 301 is enough, 200 is not, and 200 + 101 makes 301
    // again.
    Run(301);
    EXPECT_EQ(Visit(), "offer ");
    Run(200);
    EXPECT_EQ(Visit(), "");
    Run(101);
    EXPECT_EQ(Visit(), "offer ");
}

TEST_F(HomeQueue, NewsOfTheServerBringNoOfferTwice) {
    Add(HomeTurn::IAP, "offer");
    EXPECT_EQ(Visit(), "offer ");
    Add(HomeTurn::EventCanJoin, "join");
    // The news lets the flow look again for what is due. It finds "join", while the offer already
    // shown stays out, also after the close.
    SystemRealTime::OnGetSystemTimeEvent.RaiseGuarded();
    EXPECT_EQ(shown_, "offer join ");
    close();
    EXPECT_EQ(shown_, "offer join ");
}

TEST_F(HomeQueue, AGapInTheLinkAddsOnlyWhatWaitedForTheServer) {
    auto& schedule = ShowSequentialEvents::ShowSeqEventsManager::Instance();
    schedule = {};
    GoTo(DateTime(2026, 3, 16, 12));
    std::set<std::string> due;
    const auto add = [&](HomeTurn turn, const char* name) { Add(turn, name, [&due, name] { return due.contains(name); }); };
    add(HomeTurn::ForceClaimReward, "rating");
    add(HomeTurn::EventRewardCanClaim, "prize");
    add(HomeTurn::IAP, "offer");
    add(HomeTurn::EventCanJoin, "streak");
    add(HomeTurn::EventCanJoin, "race");
    LiveEvents::Find("race")->button.needsServer = true;
    Visit();
    // Lets enough time pass for an offer, so that its absence below is not due to the distance
    // between offers.
    Run(301);
    using Case = std::pair<std::set<std::string>, std::string>;
    // "race" needs the server and "streak" does not. A waiting "race" keeps the offer back, and
    // after "streak" the offer is not added either. "streak" and "race" both come, one at once and
    // one after the answer. "rating" takes the place that "race" was waiting for.
    for (const auto& [waiting, shown] : {Case({"race", "offer"}, "race "), Case({"streak", "offer"}, "streak "),
                                         Case({"streak", "race"}, "streak race "), Case({"race", "rating"}, "rating ")}) {
        Player().SetLoginSuccess(false);
        schedule = {};
        due = waiting;
        Visit();
        Player().SetLoginSuccess(true);
        // The time arrives before the schedule does, and this earlier news must not upset the
        // outcome.
        SystemRealTime::OnGetSystemTimeEvent();  // before its word on the events
        schedule.SetAllSuccess({});
        for (int i = 0; i < 9 && FlowMenuActionController::InFlow; ++i) close();
        EXPECT_EQ(shown_, shown);
    }
}

TEST_F(HomeQueue, LeavingTheHomeEndsTheVisit) {
    Add(HomeTurn::EventRewardCanClaim, "claim");
    Add(HomeTurn::EventCanJoin, "join");
    flow_->StartFlowActions();
    // Keeps the callback of the popup open when the visit ended. Calling it late must not bring up
    // "join".
    const auto closeLater = close;
    flow_->EndVisit();
    EXPECT_FALSE(FlowMenuActionController::InFlow);
    closeLater();
    EXPECT_EQ(shown_, "claim ");
    // Two counted popups in one visit show that the larger allowance of the first visit still
    // holds, and "claim" does not count as left lying.
    EXPECT_EQ(Visit(), "claim join ") << "the first visit was not over";
}

TEST_F(HomeQueue, WhatFailsHoldsUpNothing) {
    LiveEvent broken{.name = "broken"};
    // The exception is thrown while the popup is being shown, so its onClosed is never called. The
    // flow has to go on to "join" by itself.
    broken.popups = {{HomeTurn::ForceClaimReward, "broken", [] { return true; }, [](auto) { throw std::runtime_error("no such popup"); }}};
    LiveEvents::Entry entry(broken);
    Add(HomeTurn::EventCanJoin, "join");
    EXPECT_EQ(Visit(), "join ");
    EXPECT_FALSE(FlowMenuActionController::InFlow);
}

}  // namespace
}  // namespace talmo
