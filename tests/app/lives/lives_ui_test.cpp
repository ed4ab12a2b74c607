/*
 * Drives the lives widget through the states a player can meet, then reads back which parts are
 * active and what they say. Lives change through LivesManager, time comes from a local TimeServer,
 * and frames are run in between so that answers can arrive. Without a server time the widget shows
 * NoInternet in place of the countdown, so tests that need one set up server, login and clock
 * first and run two seconds. The clock's text formats are checked apart from the widget.
 */
#include "app/lives/lives_ui.h"

#include "../../data/player_fixture.h"

#include "data/lives/lives_manager.h"
#include "data/neighbours.h"
#include "engine/core/templates.h"
#include "foundation/singletons/event_manager.h"
#include "foundation/time/system_real_time.h"
#include "net/sync/lives_messages.h"

namespace talmo {
namespace {

// 90,061 is 86,400 + 3,600 + 60 + 1, so the long form reads 01 four times, while the new format
// keeps the two largest units, 1d1h.
TEST(Clock, Texts) {
    struct Case {
        std::int64_t seconds;
        bool shortest, newFormat;
        const char* text;
    };
    for (const Case& c : {Case{59, false, false, "00:59"}, Case{3661, false, false, "01:01:01"},
                          Case{90'061, false, false, "01:01:01:01"}, Case{86'405, false, false, "01:00:00:05"},
                          Case{90'061, false, true, "1d1h"}, Case{3720, false, true, "1h2m"},
                          Case{65, true, false, "01:05"}, Case{3605, true, false, "01:05"}})
        EXPECT_EQ(CountDownTimeTMPController::ClockText(c.seconds, c.shortest, c.newFormat), c.text);
}

struct LivesWidget : PlayerTest {
    // Names come in the order of this list, not in that of the hierarchy, so the expected strings
    // must keep it too.
    std::string Shown() const {
        std::string names;
        for (const char* name : {"Count", "Unlimited", "Full", "Plus", "NoInternet", "Countdown", "Offered"})
            if (widget.Find(name)->IsActive()) names += std::string(names.empty() ? "" : " ") + name;
        return names;
    }
    std::string TextOf(const char* path) const { return widget.Find(path)->GetComponent<Text>()->text; }

    DataManager& player = DataManager::Instance();
    GameObject& widget = *Templates::Create("app/lives");
};

TEST_F(LivesWidget, ShowsWhatIsKnown) {
    Run(0.1);
    EXPECT_EQ(Shown(), "Count Full");
    LivesManager::DecreaseLives(2, SystemRealTime::DateTimeNow());
    EXPECT_EQ(Shown(), "Count NoInternet");
    EXPECT_EQ(TextOf("Count"), "3");

    // The answer is posted, not given inside the request, so it arrives while frames run. It lies
    // 7,200,000 ms, two hours, behind the device.
    const TimeServer server([](auto reply) {
        const std::string now = std::to_string(Time::EpochMilliseconds() - 7'200'000);  // the device is ahead
        MainThread::Post([reply, now] { reply(true, now); });
    });
    player.SetLoginSuccess(true);
    GameObject::Create("Clock")->AddComponent<SystemRealTime>();
    Run(2);
    EXPECT_EQ(Shown(), "Count Plus Countdown");
    // The last digit is left out because a few seconds may pass while frames run.
    EXPECT_EQ(TextOf("Countdown").substr(0, 4), "05:0");

    LivesManager::AddUnlimitedLivesTime(3600, SystemRealTime::DateTimeNow(), SourceSinkTypeEnum::TUT, false);
    EXPECT_EQ(Shown(), "Unlimited Countdown");

    SCGetFreeLivesData offers;
    offers.data.resize(2);
    EventManager::Instance().SCGetFreeLivesData(offers);
    EXPECT_EQ(Shown(), "Unlimited Countdown Offered");
    EXPECT_EQ(TextOf("Offered/Label"), "2");
}

TEST_F(LivesWidget, WaitsForTheNextLifeWithoutAQuestionMark) {
    StandIn session(ServerLink::isSessionActive, [] { return true; });
    const TimeServer server([](auto reply) {
        MainThread::Post([reply] { reply(true, std::to_string(Time::EpochMilliseconds())); });
    });
    player.SetLoginSuccess(true);
    GameObject::Create("Clock")->AddComponent<SystemRealTime>();
    Run(2);
    // A life takes 300 seconds, so this one is due in two. The fifty steps below cover five
    // seconds and cross that moment; with four of five lives the countdown must go on without a
    // gap.
    LivesManager::DecreaseLives(2, SystemRealTime::DateTimeUtcNow().AddSeconds(-298));
    EXPECT_EQ(Shown(), "Count Plus Countdown");
    for (int i = 0; i < 50; ++i) {
        Run(0.1);
        EXPECT_EQ(Shown(), "Count Plus Countdown");
    }
}

TEST_F(LivesWidget, CountsWhatCameWhileTheDeviceSlept) {
    std::int64_t slept = 0;
    const TimeServer server([&](auto reply) {
        // The reply reads slept when it runs, so raising it later shifts the next answer.
        MainThread::Post([&slept, reply] { reply(true, std::to_string(Time::EpochMilliseconds() + slept)); });
    });
    player.SetLoginSuccess(true);
    GameObject::Create("Clock")->AddComponent<SystemRealTime>();
    Run(2);
    LivesManager::DecreaseLives(4, SystemRealTime::DateTimeUtcNow());
    // One life is left, and 650 seconds hold two whole periods of 300, so 1 + 2 gives 3.
    slept = 650'000;
    SystemRealTime::AskAgain();
    Run(2);
    EXPECT_EQ(TextOf("Count"), "3");
}

}  // namespace
}  // namespace talmo
