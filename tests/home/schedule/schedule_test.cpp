/*
 * Checks which scheduled events the home may show. Server answers are read into the shared
 * manager, which gives the events their places according to a configured limit, the wins so far,
 * their unlock levels and whether the player has joined. The tests read the outcome as a string of
 * initials.
 */
#include "home/schedule/show_sequential_events.h"

#include "../../data/player_fixture.h"

using namespace talmo;
using namespace talmo::ShowSequentialEvents;

namespace {

class ScheduleTest : public PlayerTest {
protected:
    ScheduleTest() {
        // The manager is shared, so what an earlier test told it has to be cleared.
        Manager().Reset();
        for (auto [name, level] : {std::pair("race", 15), {"pinball", 25}, {"star_tournament", 35}, {"tower_climb", 50}})
            events_.push_back(std::make_unique<LiveEvents::Entry>(LiveEvent{
                .name = name, .unlockLevel = [level = level] { return level; },
                .turn = {name, [this, name = std::string(name)] { return name != isThrough; }}}));
    }
    static ShowSeqEventsManager& Manager() { return ShowSeqEventsManager::Instance(); }
    static void Answer(std::string_view json) {
        Value body;
        ASSERT_FALSE(Json::Parse(json, body));
        FClientManager::Read("sc_get_seq_event_info", body)->OnData();
    }
    // The initials come in the order of the unlock levels 15, 25, 35 and 50, whatever order the
    // places were given in.
    static std::string Shown() {
        std::string shown;
        for (const char* name : {"race", "pinball", "star_tournament", "tower_climb"})
            if (Manager().IsEventReady(name)) shown += name[0];
        return shown;
    }

    std::string isThrough;

private:
    std::vector<std::unique_ptr<LiveEvents::Entry>> events_;
};

constexpr const char* kAllRun = R"({"race":{"ie":1},"pinball":{"ie":1},"star_tournament":{"ie":1},"tower_climb":{"ie":1}})";

TEST_F(ScheduleTest, IsOffUntilConfigured) {
    EXPECT_EQ(Shown(), "rpst");
    Configure("SSE_CONFIG_NEW", "1|3|2");
    EXPECT_EQ(Shown(), "") << "nothing is known yet";
    EXPECT_TRUE(Manager().IsEventReady("garden")) << "not in the schedule";
    // The unreadable middle value does not switch the schedule off, but a text with just two
    // values does.
    Configure("SSE_CONFIG_NEW", "1|x|2");
    EXPECT_TRUE(SeqEventConfig::Enabled()) << "the values that read stay";
    Configure("SSE_CONFIG_NEW", "1|3");
    EXPECT_FALSE(SeqEventConfig::Enabled());
}

TEST_F(ScheduleTest, OpensOneMoreForEveryFewWins) {
    // Three events show at first, and one more for every two wins: 3 + 2 / 2 = 4. The new place
    // opens at CheckAndRefreshEvents, not at the win. With 0 as the last value the limit falls to
    // 1.
    Configure("SSE_CONFIG_NEW", "1|3|2");
    Answer(kAllRun);
    EXPECT_EQ(Shown(), "rps") << "the lowest unlock levels first";
    ShowSeqEventsController::IncreaseGamePlayed();
    ShowSeqEventsController::IncreaseGamePlayed();
    EXPECT_EQ(Shown(), "rps") << "the home screen has not shown since";
    Manager().CheckAndRefreshEvents();
    EXPECT_EQ(Shown(), "rpst");
    Configure("SSE_CONFIG_NEW", "1|3|0");
    EXPECT_EQ(ShowSeqEventsController::MaxEventsDisplay(), 1);
}

TEST_F(ScheduleTest, KeepsWhatThePlayerTakesPartIn) {
    // The limit is 1, and 100 wins for the next place keep it there.
    Configure("SSE_CONFIG_NEW", "1|1|100");
    Answer(R"({"tower_climb":{"ie":1}})");
    EXPECT_EQ(Shown(), "t");
    Answer(kAllRun);
    EXPECT_EQ(Shown(), "t") << "who has a place keeps it while it runs";
    // "tower_climb" no longer runs and loses its place. The two that show already exceed the
    // limit, so "race" gets none.
    Answer(R"({"race":{"ie":1},"pinball":{"ie":1,"j":1},"star_tournament":{"hr":1},"tower_climb":null})");
    EXPECT_EQ(Shown(), "ps") << "joined ones show beyond the maximum";
    Manager().Reset();
    isThrough = "pinball";
    Answer(R"({"race":{"ie":1},"pinball":{"ie":1,"j":1}})");
    // "pinball" is joined but through, so it takes no place from "race".
    EXPECT_EQ(Shown(), "r");
}

}  // namespace
