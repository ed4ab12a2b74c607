// The home screen and what live events bring there, by their descriptions alone.
#include "../data/player_fixture.h"

#include "app/buttons/button_ui_base.h"
#include "app/buttons/tag_event_button_controller.h"
#include "app/flights/flow_outside.h"
#include "engine/core/http.h"
#include "engine/core/scene.h"
#include "engine/picture/frame.h"
#include "engine/ui/canvas.h"
#include "home/buttons/home_button.h"
#include "home/menu/menu_ui.h"
#include "home/queue/flow_menu_action_controller.h"

namespace talmo {
namespace {

// Runs the game from its loading scene with made-up events added. The device is offline for the
// length of a test, so what the home shows does not depend on a server's answer.
class HomeWithEvents : public PlayerTest {
protected:
    HomeWithEvents() { Device::SetOnline(false); }
    // A destructor's body runs before the members are destroyed, so the frame loop is shut down
    // while the entries in events_ still exist. The online state and the frame size outlive the
    // fixture and have to be put back for the tests that follow.
    ~HomeWithEvents() override {
        FrameLoop::Shutdown();
        Device::SetOnline(true);
        Frame::SetSize(1080, 1920);
    }

    // An event is known to LiveEvents through its entry, so events_ has to hold it until the test
    // ends. The tests add their events before they call Open, so that the home finds them when it
    // is built.
    void Add(LiveEvent event) { events_.push_back(std::make_unique<LiveEvents::Entry>(std::move(event))); }
    // The level is set after Restart, so that it reaches the player the restarted game uses, and
    // before the scene loads. Run(12) gives the game time to pass from loading to the home; the
    // menu is asked for after that.
    static MenuUI& Open() {
        Restart();
        Player().Game().level = 1234;
        Scenes::Load("Loading");
        Run(12);
        return MenuUI::Instance();
    }
    // The event must have a button in the menu now open, as the result of Find is dereferenced at
    // once.
    static HomeButton& ButtonOf(std::string_view event) { return *MenuUI::Instance().buttons->Find(event); }

private:
    std::vector<std::unique_ptr<LiveEvents::Entry>> events_;
};

TEST_F(HomeWithEvents, HasRoomForAllOfThem) {
    std::vector<std::string> names;
    const auto add = [&](HomePlace place) {
        // The number is taken before the name is added, so the names run from "made up 0". They
        // have to differ, because ButtonOf finds a button by its event's name.
        names.push_back("made up " + std::to_string(names.size()));
        Add({.name = names.back(), .icon = "star", .button = {.place = place, .isShown = [] { return true; }}});
    };
    // i % 4 is 0 for 0, 4, 8, 12 and 16, so five buttons go to the left and fourteen to the right.
    for (int i = 0; i < 19; ++i) add(i % 4 ? HomePlace::Right : HomePlace::Left);
    add(HomePlace::LevelChest);
    for (HomePlace place : {HomePlace::StarChest, HomePlace::AbovePlay}) add(place);

    // The three sizes differ in shape, with heights of about 1.78, 2.22 and 1.33 times the width.
    // The size is set before Open, so that the menu is built for it.
    for (auto [width, height] : {std::pair(750, 1334), {1080, 2400}, {1536, 2048}}) {
        Frame::SetSize(width, height);
        MenuUI& menu = Open();
        Rect& screen = *Rect::Of(menu.Owner());
        std::vector<std::pair<std::string, RectArea>> areas;
        // Areas are measured relative to the menu's own rectangle, which makes them comparable
        // with each other and with screen.Area().
        const auto note = [&](const std::string& name, GameObject& object) {
            areas.emplace_back(name, Rect::Of(object)->AreaIn(screen));
        };
        for (const std::string& name : names) note(name, ButtonOf(name).Owner());
        for (const char* path : {"Pages/Home/Play", "Pages/Home/Profile", "Pages/Home/Settings", "Top/Coins", "Top/Lives", "Foot",
                                 "Pages/Home/Badge/Title"})
            note(path, *menu.Owner().Find(path));
        for (GameObject* digit : menu.Owner().Find("Pages/Home/Badge/Number")->Children())
            if (digit->IsActive()) note("a digit", *digit);

        const RectArea all = screen.Area();
        for (std::size_t i = 0; i < areas.size(); ++i) {
            const auto& [name, a] = areas[i];
            // Each edge may stick out by less than one unit, so that rounding in the layout does
            // not fail the test.
            EXPECT_TRUE(a.x > all.x - 1 && a.x + a.width < all.x + all.width + 1 && a.y > all.y - 1 && a.y + a.height < all.y + all.height + 1)
                << name << " leaves a screen of " << width << " x " << height;
            for (std::size_t j = 0; j < i; ++j) {
                const auto& [other, b] = areas[j];
                // The digits of one number may touch or overlap each other, but not anything else.
                const bool areDigits = name == "a digit" && other == name;
                // Two rectangles are apart if one ends before the other begins on either axis,
                // give or take one unit. With a from 0 to 100 and b starting at 99.5, 100 < 100.5
                // still counts as apart.
                EXPECT_TRUE(areDigits || a.x + a.width < b.x + 1 || b.x + b.width < a.x + 1 || a.y + a.height < b.y + 1 || b.y + b.height < a.y + 1)
                    << name << " lies on " << other << " at " << width << " x " << height;
            }
        }
    }
}

TEST_F(HomeWithEvents, ADescriptionIsAllThatAnEventNeeds) {
    // The lambdas below capture these variables by reference, so the test can change what the
    // event reports and call back its popup later.
    bool hasNotice = true;
    std::vector<std::string> shown;
    std::function<void()> close;
    Add({.name = "fireflies",
         .icon = "star",
         .button = {.place = HomePlace::Left, .isShown = [] { return true; }, .hasNotice = [&] { return hasNotice; },
                    .secondsLeft = [] { return 0; }, .newTag = EventName::Collection},
         .popups = {{HomeTurn::EventCanJoin, "Fireflies", [] { return true; },
                     [&](auto onClosed) {
                         shown.push_back("invitation");
                         // The popup stays open until the test calls close, which is what keeps
                         // InFlow true in between.
                         close = onClosed;
                     }}}});
    // Has to be set before Open, since the button takes the gain over while the home opens and
    // leaves 0 behind.
    LiveEvents::Find("fireflies")->gain = 7;
    FlowOutsideController::Following = true;
    Open();
    HomeButton& button = ButtonOf("fireflies");
    EXPECT_TRUE(button.dot->IsActive());
    EXPECT_EQ(LiveEvents::Find("fireflies")->gain, 0) << "flown to the button";
    ASSERT_EQ(shown, std::vector<std::string>{"invitation"});
    EXPECT_TRUE(FlowMenuActionController::InFlow);
    close();
    EXPECT_FALSE(FlowMenuActionController::InFlow);
    hasNotice = false;
    EXPECT_TRUE(button.newTag->Owner().IsActive());
    // The click is what ends the tag, while the dot goes because changed() makes the button ask
    // hasNotice again.
    button.button->Click();
    LiveEvents::changed();
    EXPECT_FALSE(button.dot->IsActive());
    EXPECT_FALSE(button.newTag->Owner().IsActive()) << "new only until it was opened";
}

// Both events have a notice and so a dot; they differ in the turn of their popup. Neither popup is
// ever due, so none opens over the home.
TEST_F(HomeWithEvents, WhatIsForSaleDoesNotMoveToCallThePlayer) {
    for (auto [name, turn] : {std::pair("gift", HomeTurn::EventRewardCanClaim), {"sale", HomeTurn::IAP}})
        Add({.name = name, .icon = "star",
             .button = {.place = HomePlace::Left, .isShown = [] { return true; }, .hasNotice = [] { return true; }},
             .popups = {{turn, name, [] { return false; }}}});
    Open();
    EXPECT_TRUE(ButtonOf("sale").dot->IsActive());
    std::set<std::string> moving;  // each rests for a while between two hops
    // A single look could fall into a rest, when the scale is 1 for a hopping icon too. Thirty
    // looks 0.1 apart cover a span of 3, and the set keeps a name once however often it was seen
    // moving.
    for (int i = 0; i < 30; ++i) {
        Run(0.1);
        for (const char* name : {"gift", "sale"})
            if (ButtonOf(name).icon->Owner().LocalScale() != Vec3(1)) moving.insert(name);
    }
    EXPECT_EQ(moving, std::set<std::string>{"gift"});
}

TEST_F(HomeWithEvents, WhoeverPlaysFromAPopupIsHeldUpByNoOther) {
    std::string shown;
    std::function<void()> close;
    for (const auto& [name, turn] : {std::pair("claim", HomeTurn::EventRewardCanClaim), {"join", HomeTurn::EventCanJoin}})
        Add({.name = name, .popups = {{turn, name, [] { return true; }, [&, name = name](auto onClosed) {
                                           shown += name;
                                           close = onClosed;
                                       }}}});
    MenuUI& menu = Open();
    ASSERT_EQ(shown, "claim");
    // Play is pressed while "claim" is still open. Closing it afterwards must end the flow; had it
    // gone on to the invitation, shown would read "claimjoin".
    menu.OnPlayClick();
    close();
    Run(1);
    EXPECT_EQ(shown, "claim");
    EXPECT_FALSE(FlowMenuActionController::InFlow);
}

// Open sets level 1234, so all three events are still locked. "always there" unlocks between the
// other two, which shows that waitsForItsTurn decides here and not the order of the levels.
TEST_F(HomeWithEvents, OfThoseStillClosedOnlyTheNextOneShows) {
    for (auto [name, level, waits] : {std::tuple("sooner", 2000, true), {"later", 3000, true}, {"always there", 2500, false}})
        Add({.name = name, .unlockLevel = [level = level] { return level; },
             .button = {.place = HomePlace::Left, .isShown = [] { return true; }, .waitsForItsTurn = waits}});
    Open();
    EXPECT_TRUE(ButtonOf("sooner").Owner().IsActive());
    EXPECT_FALSE(ButtonOf("later").Owner().IsActive());
    EXPECT_TRUE(ButtonOf("always there").Owner().IsActive());
    // With the setting off, waiting events are no longer hidden behind the next one. The buttons
    // take this up at changed().
    Configure("CONTROLL_EVENT_UNLOCK_BUTTON", "false");
    LiveEvents::changed();
    EXPECT_TRUE(ButtonOf("later").Owner().IsActive());
}

}  // namespace
}  // namespace talmo
