// How the player learns of the end of an edition in which he had something.
#include "net/events/event_runs.h"

#include "../data/player_fixture.h"

namespace talmo {
namespace {

class EventRunsTest : public TimedTest {
protected:
    EventRunsTest() {
        Player().Events().runs.clear();
        GoTo(kStart);
    }

    // A year of editions, each of a week. Nobody knows which one runs before `Hear`.
    void Hear(std::optional<int> reached) {
        const int week = int((SystemRealTime::DateTimeUtcNow() - kStart).TotalDays() / 7);
        end_ = kStart.AddDays(7 * (week + 1));
        reached_ = reached;
        LiveEvents::changed();
    }
    // The app starts anew after so many days.
    void ComeBackAfter(double days) {
        end_ = {};
        reached_.reset();
        Restart();
        GoTo(SystemRealTime::DateTimeUtcNow().AddDays(days));
    }
    std::string Told() {
        std::string told;
        for (const EventRuns::Ended& one : EventRuns::Untold()) {
            told += one.event->run.told(one.reached) + " ";
            EventRuns::Tell(*one.event);
        }
        return told;
    }

    const DateTime kStart{2026, 3, 2};
    DateTime end_;
    std::optional<int> reached_;
    bool hasChest_ = false;
    LiveEvents::Entry event_{{
        .name = "fishing",
        .run = {.end = [this] { return end_; }, .reached = [this] { return reached_; }, .told = [](int fish) { return Words(std::to_string(fish) + " fish"); }},
        .popups = {{HomeTurn::EventRewardCanClaim, "Fishing", [this] { return hasChest_; }}},
    }};
};

TEST_F(EventRunsTest, AfterAMonthEachEndIsToldOnce) {
    Hear(2);
    Hear(3);
    EXPECT_EQ(Told(), "") << "it still runs";
    ComeBackAfter(30);
    EXPECT_EQ(Told(), "") << "the server may have more to say";
    Hear({});
    Hear(1);  // he plays before he has seen it
    EXPECT_EQ(Told(), "3 fish ");
    EXPECT_EQ(Told(), "");
    ComeBackAfter(30);
    Hear({});
    EXPECT_EQ(Told(), "1 fish ");
}

TEST_F(EventRunsTest, WhoHasNothingInItHearsNothing) {
    Hear({});
    ComeBackAfter(8);
    Hear({});
    EXPECT_EQ(Told(), "");
    Hear(4);
    Hear({});  // he has claimed all, or left
    ComeBackAfter(8);
    Hear({});
    EXPECT_EQ(Told(), "");
}

TEST_F(EventRunsTest, AnEventWithAPopupForItsEndTellsItThere) {
    Hear(5);
    ComeBackAfter(8);
    hasChest_ = true;
    end_ = kStart.AddDays(7);  // the server keeps him in it until the chest is claimed
    EXPECT_EQ(Told(), "");
    ComeBackAfter(1);
    end_ = kStart.AddDays(7);
    EXPECT_EQ(Told(), "") << "it waits for the popup, which he hasn't seen yet";
    const int saves = Player().ClientData().sequence;
    EventRuns::OpenOwnPopup(*event_);
    EXPECT_EQ(Player().ClientData().sequence, saves) << "it opens by itself, also on a device that is merely opened";
    hasChest_ = false;
    Hear({});
    EXPECT_EQ(Told(), "");
}

TEST_F(EventRunsTest, WhoSeesTheEndInTheLastSecondHearsItOnce) {
    Hear(5);
    GoTo(end_.AddSeconds(-5));
    Run((end_ - SystemRealTime::DateTimeUtcNow()).TotalSeconds() - 0.5);
    hasChest_ = true;  // the event counts whole seconds: none is left
    EventRuns::OpenOwnPopup(*event_);
    LiveEvents::changed();
    hasChest_ = false;
    Run(1);
    Hear({});
    EXPECT_EQ(Told(), "");
}

TEST_F(EventRunsTest, AWonLevelCountsAlsoWithoutALink) {
    Hear(5);
    reached_ = 6;
    Player().Game().level = 9;
    LiveEvents::WinLevel(3);
    Player().SaveData_Local(true);  // as a won level is
    ComeBackAfter(30);
    Hear({});
    EXPECT_EQ(Told(), "6 fish ");
}

TEST(EventRuns, AScoreHasItsThousandsApart) { EXPECT_EQ(EventRun::Score(12'086), "You ended with a score of 12,086."); }

}  // namespace
}  // namespace talmo
