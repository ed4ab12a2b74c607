// The way through the scenes: the cover and its moments, from the start into a level or home, and back again.
#include "../gameplay/level_view.h"
#include "../level/level_fixture.h"
#include "../net/notebook.h"

#include "app/neighbours.h"
#include "app/scenes/cover_loading_popup.h"
#include "app/scenes/play_scene_manager.h"
#include "app/scenes/scene_controller.h"
#include "engine/core/scene.h"
#include "engine/core/templates.h"
#include "engine/ui/controls.h"
#include "engine/ui/text.h"
#include "gameplay/run/in_game_manager.h"
#include "gameplay/run/run_neighbours.h"
#include "net/events/live_event.h"
#include "net/sync/all_event_data.h"

namespace talmo {
namespace {

struct Moments {
    float hidden, covered, gone;  // seconds; below 0: never
};

// A cover with its calls recorded twice over: when each came, and in which order. The time scale
// is global, so the destructor sets it back for the tests that follow.
class Cover : public testing::Test {
protected:
    ~Cover() override {
        Time::SetScale(1);
        FrameLoop::Shutdown();
    }
    static void Run(float seconds) {
        // Frames of 0.01 seconds, finer than elsewhere, because the moments are compared to within
        // two and a half of them.
        for (int i = 0; i < std::lround(seconds * 100); ++i) FrameLoop::Run(0.01);
    }
    // Has to be called right before the cover starts, since the moments count from here. What is
    // still -1 at the end was never called.
    void Listen() {
        // Unscaled time goes on at a time scale of 0, where scaled time would stand still and make
        // all moments equal.
        start = Time::UnscaledNow();
        seen = {-1, -1, -1};
        order.clear();
        const auto now = [this] { return float(Time::UnscaledNow() - start); };
        // The copy capture is for the local clock function, which is gone when the cover calls
        // back.
        cover.onBeforeCoverAction = [=, this] { seen.hidden = now(), order += "hidden "; };
        cover.Setup([=, this] { seen.covered = now(), order += "covered "; }, [=, this] { seen.gone = now(), order += "gone"; });
        cover.onCoverForLoadSceneAction = [this] { order += "load "; };
    }
    void Expect(const Moments& wanted) {
        // A moment that should never come is -1 on both sides, so this comparison covers it too.
        EXPECT_NEAR(seen.hidden, wanted.hidden, 0.025f);
        EXPECT_NEAR(seen.covered, wanted.covered, 0.025f);
        EXPECT_NEAR(seen.gone, wanted.gone, 0.025f);
    }
    CoverLoadingPopup& cover = *Templates::Create<CoverLoadingPopup>("app/cover");
    Moments seen{};
    std::string order;
    double start = 0;
};

// A cover that ends by itself and shows its bar stays hidden-to-covered for the bar's whole
// duration, 0.35 + 0.5 = 0.85 seconds. In the other cases 0.1 seconds lie between the two. Without
// the bar the screen is hidden sooner, at 0.225.
TEST_F(Cover, CallsAtItsMomentsAlsoWhileTheGameStandsStill) {
    struct Case {
        bool autoEnd, showLoading;
        Moments moments;
    };
    Time::SetScale(0);
    cover.progressBarDuration = 0.5f;
    for (const Case& one : {Case{true, true, {0.35f, 0.85f, 1.175f}}, {false, true, {0.35f, 0.45f, -1}},
                            {true, false, {0.225f, 0.325f, 0.5f}}, {false, false, {0.225f, 0.325f, -1}}}) {
        SCOPED_TRACE(testing::Message() << one.autoEnd << one.showLoading);
        Listen();
        cover.StartCover("", one.autoEnd, one.showLoading);
        Run(0.2f);
        EXPECT_NEAR(cover.bgSkeletonGraphic->color.a, 1, 0.05f);
        Run(1.5f);
        Expect(one.moments);
        EXPECT_EQ(order, one.autoEnd ? "hidden covered load gone" : "hidden covered load ");
        // A cover that doesn't end by itself is still up when the next case starts it again, so a
        // start from that state is tried as well.
        EXPECT_EQ(CoverLoadingPopup::IsShowing, !one.autoEnd);
        EXPECT_EQ(cover.Owner().IsActive(), !one.autoEnd);
        if (one.showLoading) {
            EXPECT_EQ(cover.sliderBar->value, one.autoEnd ? 1 : 0);
        }
    }
}

TEST_F(Cover, EndedEarlyKeepsItsCallsForTheNextOne) {
    Listen();
    cover.StartCover("Wait", false, true);
    EXPECT_EQ(cover.loadingTmp->text, "Wait");
    Run(0.1f);
    // Ended after 0.1 seconds, the cover has not yet hidden the screen. Only the last call is
    // made; the earlier ones stay and are made by the next start, without another Setup.
    cover.EndCover(true);
    Run(0.5f);
    EXPECT_EQ(order, "gone");
    cover.StartCover("", false, true);
    EXPECT_EQ(cover.loadingTmp->text, "Loading...");
    Run(0.5f);
    // The missing space shows where the first cover stopped: "gone" is logged without one.
    EXPECT_EQ(order, "gonehidden covered load ");

    Listen();
    cover.StartCoverForce();
    // No frame runs in between, so both calls are made inside StartCoverForce, and the one for the
    // hidden screen is left out.
    EXPECT_EQ(order, "covered gone");
}

// --- Scenes ---------------------------------------------------------------------------------------

constexpr const char* kPlay = R"(
children:
  - Manager: {PlaySceneManager: {inGameManager: Level, homeManager: Home}}
  - Home: {}
  - Level: {use: test/level, active: false}
)";

// Loads the real scene flow from small templates, with the home screen and the forced start of a
// level replaced by words in the log. The templates must be defined before Start loads the first
// scene.
class Scenery : public PlayerTest {
protected:
    Scenery() {
        Templates::Define("test/level", kLevelView);
        Templates::Define("scenes/Play", kPlay);
        Templates::Define("scenes/Loading", "children: [{Cover: {use: app/cover}}, {SceneController: {SceneController: {}}}]");
        Player();
    }
    void Start(int level) {
        // The level is set before the scene loads, as it decides where the way leads: level 3 goes
        // straight into play, level 4 to the home screen.
        Player().Game().level = level;
        Scenes::Load("Loading");
    }
    static void Run(float seconds) {
        for (int i = 0; i < std::lround(seconds * 50); ++i) FrameLoop::Run(0.02);
    }
    static PlaySceneManager& Manager() { return PlaySceneManager::Instance(); }

    std::string log;
    template <class T> StandIn<T> Logs(T& hook, const char* word) {
        return StandIn<T>(hook, [this, word](auto&&...) { log += std::string(word) + " "; });
    }
    StandIn<decltype(HomeScreen::forcePlay)> force_ = Logs(HomeScreen::forcePlay, "level");
    StandIn<decltype(HomeScreen::shown)> home_ = Logs(HomeScreen::shown, "home");
};

TEST_F(Scenery, TheFirstLevelsStartWithoutTheHomeScreen) {
    Start(3);
    Run(3);
    EXPECT_EQ(log, "level ");
    EXPECT_EQ(Scenes::ActiveName(), "Play");
    // The forced start only writes to the log here and no level is built, so nothing takes the
    // cover away.
    EXPECT_TRUE(CoverLoadingPopup::IsShowing) << "until the level stands";
}

TEST_F(Scenery, LaterTheHomeScreenComesFirst) {
    Start(4);
    Run(3);
    EXPECT_EQ(log, "home ");
    EXPECT_FALSE(CoverLoadingPopup::IsShowing);
    EXPECT_TRUE(Manager().homeManager->IsActive());
    EXPECT_EQ(Manager().currentScene, PlayScene::Home);
}

TEST_F(Scenery, ARestartGoesTheWholeWayOnce) {
    Start(4);
    Run(3);
    SceneController& controller = SceneController::Instance();
    // Traces of a game that is restarted in the middle: popups still counted as open and time
    // standing still. The restart must get through without scaled time and clear the count.
    controller.PopupShowing = 2;
    Time::SetScale(0);
    log.clear();
    controller.RestartGame();
    // A second call during the restart changes nothing, or the home screen would be shown twice.
    controller.RestartGame();
    Run(3);
    EXPECT_EQ(log, "home ");
    EXPECT_EQ(&SceneController::Instance(), &controller);
    EXPECT_EQ(controller.PopupShowing, 0);

    // While the player is on the way home, before the screen is hidden.
    Manager().LoadHomeScene();
    Run(0.1f);
    log.clear();
    controller.RestartGame();
    Run(4);
    EXPECT_EQ(log, "home ");
    EXPECT_FALSE(CoverLoadingPopup::IsShowing);
}

TEST_F(Scenery, ALevelBeginsAndLeadsHome) {
    Start(4);
    Run(3);
    auto banner = Logs(AppServices::restartBanner, "banner");
    const SignalToken started = LevelReports::started.Add([this](int) { log += "run "; });
    const LiveEvents::Entry duel{{.name = "duel", .beforeLevel = [this] { log += "duel "; }}};
    duel->gain = duel->itemsCaught = 5;
    // Both lists are windows over the last three levels. A new level drops the oldest entry and
    // adds a 0 at the end, so {1, 0, 1} becomes {0, 1, 0} and {2, 0, 3} becomes {0, 3, 0}.
    Player().Game().playerSkill.lastThreeTrys = {1, 0, 1};
    Player().Game().playerSkill.boosterUsed = {2, 0, 3};
    log.clear();
    Manager().PlayCurrentLevel(true);
    // No frame has run: the level starts within the call, first the report, then the event, then
    // the banner.
    EXPECT_EQ(log, "run duel banner ");
    EXPECT_EQ(duel->gain + duel->itemsCaught, 0);
    EXPECT_EQ(Player().Game().playerSkill.lastThreeTrys, (std::vector{0, 1, 0}));
    EXPECT_EQ(Player().Game().playerSkill.boosterUsed, (std::vector{0, 3, 0}));
    EXPECT_FALSE(Manager().homeManager->IsActive());
    EXPECT_EQ(Manager().currentScene, PlayScene::InGame);

    // With this key false, a level starts without asking for the banner.
    Configure(Keys({{"ONLY_SHOW_BANNER_INGAME", false}}));
    log.clear();
    Manager().RetryCurrentLevel();
    EXPECT_EQ(log, "run duel ");

    log.clear();
    Manager().inGameManager->Pause();
    Manager().LoadHomeScene();
    Run(0.4f);
    EXPECT_EQ(Time::Scale(), 1) << "what paused the level may go with it";
    // The scene changes while the screen is covered, and the home screen reports only later. The
    // empty log at 0.4 seconds and "home" at 0.9 keep these two steps apart.
    EXPECT_EQ(Manager().currentScene, PlayScene::Home);
    EXPECT_EQ(log, "");
    Run(0.5f);
    EXPECT_EQ(log, "home ");
    EXPECT_FALSE(Manager().inGameManager->Owner().IsActive());
    EXPECT_FALSE(CoverLoadingPopup::IsShowing);

    // Once more, but on the way home the player is sent into a level after all.
    for (float later : {0.0f, 0.1f, 0.4f}) {
        SCOPED_TRACE(later);
        Manager().PlayCurrentLevel(true);
        Run(0.1f);
        log.clear();
        Manager().LoadHomeScene();
        Run(later);
        Manager().RetryCurrentLevel();
        Run(1.5f);
        EXPECT_EQ(log, "run duel ");
        EXPECT_EQ(Manager().currentScene, PlayScene::InGame);
    }
    // The signal is static and its listener writes into this test, so it must not outlive it.
    LevelReports::started.Remove(started);
}

TEST_F(Scenery, TheHomeScreenAsksForTheEventsAtEachLogin) {
    WrittenLink link;
    // Lets the frames pass in which a request would go out, then gives the number sent since the
    // start, not since the last question.
    const auto asked = [&] {
        Run(0.2f);
        return link.Sent("cs_get_all_event_data_compress").size();
    };
    SystemRealTime::Reply tellTime;
    // The reply is kept and not given, so the test chooses when the server's time becomes known.
    TimeServer server([&](auto reply) { tellTime = reply; });
    GameObject::Create("Clock")->AddComponent<SystemRealTime>();
    GameObject& home = *GameObject::Create("Home");
    home.AddComponent<HomeManager>();
    EXPECT_EQ(asked(), 0u) << "a device's wrong clock would take the events for ended";
    tellTime(true, "1773662400000");
    EXPECT_EQ(asked(), 1u);
    link.Lose();
    link.LogIn();
    EXPECT_EQ(asked(), 2u) << "the first answer was lost with the link";
    home.SetActive(false);
    link.LogIn();
    EXPECT_EQ(asked(), 3u) << "in a level that began before the answer came";
    // From here the events count as known, and a login in a level no longer asks for them. Coming
    // back to the home screen does.
    SCGetAllEventData::OnHandled();
    link.LogIn();
    EXPECT_EQ(asked(), 3u) << "in a level, with the events known";
    home.SetActive(true);
    EXPECT_EQ(asked(), 4u);
    // Asking for the time again sends no request for events by itself. Only the answer does, here
    // because it lies 86,400,000 milliseconds, one day, after the first.
    SystemRealTime::AskAgain();
    EXPECT_EQ(asked(), 4u);
    tellTime(true, "1773748800000");
    EXPECT_EQ(asked(), 5u) << "the device has slept for a day";
}

}  // namespace
}  // namespace talmo
