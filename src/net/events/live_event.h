#pragma once
// What the game knows of a live event. An event lives in a folder of its own and registers one description; the rooms
// below walk over all of them and name none. Whatever it doesn't fill in it has no part in:
//
//     static const LiveEvents::Entry race{{
//         .name = "race",
//         .unlockLevel = [] { return GameConfig::Now().RACE_LEVEL_UNLOCK; },
//         .takesPart = &IsInRace,
//         .status = {"raceStatus", &EventStatus::AsMessage<SCGetRaceStatus>},
//         .afterWin = [](int) { ReportWin(); },
//     }};
//
// content/events.yaml says who comes first. Chests, the piggy bank and the season pass hang in the game in the same way.
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/json.h"
#include "engine/core/signal.h"
#include "engine/core/words.h"
#include "foundation/time/date_time.h"

namespace talmo {

struct CSMessageWaitLoginSuccess;

// The event's part of what the server tells about all of them each time the home screen shows.
struct EventStatus {
    std::string part;  // "raceStatus"
    std::function<void(const Value& status)> take;

    // For parts that look like the event's own message: it is handled as if it had come by itself.
    template <class Message>
    static void AsMessage(const Value& status) {
        Message message;
        if (JsonError error = Json::Read(status, message)) throw std::runtime_error(error.Text());
        message._id.reset();
        message.r = 0;
        message.OnData();
    }
};

// What the event puts on random tiles of a level. Its template (content/bundles) carries ItemInGame_Event with the
// event's name.
struct EventItem {
    enum class Link { Session, Clock, None };  // what has to be there before they are laid out

    std::function<std::string()> id;
    std::function<int()> drawAmount;
    Link needs = Link::Session;

    static int Draw(std::pair<int, int> range);  // both ends count
};

// Its place in the schedule that opens the events one after another. Without one its button may always show.
struct EventTurn {
    std::string part;                      // of the server's answer: "p"
    std::function<bool()> countsAsJoined;  // who has joined but is through may give way; without it he never does
};

// The event's button on the home screen, which looks like all the others unless it brings a template of its own.
ENUM(HomePlace, None, Left, Right, LevelChest, StarChest, Meadow, AbovePlay)  // the last is for something wide
ENUM(UnlockGround, Blue, Yellow, Green)  // behind what tells at which level an event opens
// The numbers are part of what the device keeps.
ENUM(EventName, None = -1, Zedora_Didoduvo, Travel_Frenzy, Zerurir_Pass, Vadova_Vuzoziro, Garden_Treasure, Flower_Raise_Streak,
     Divor_Avuz, Sweet_Pinball, Star_Treasure, Level_Treasure, Balloon_Battle, Team_Collection, Treasure_Hunt, DailyLogin,
     Tower_Climb, Collection)

struct EventButton {
    HomePlace place = HomePlace::None;
    std::string icon;                               // where it isn't the event's
    std::function<bool()> isShown;                  // once the schedule has given the event its turn
    std::function<bool()> hasNotice;                // the dot
    std::function<std::int64_t()> secondsLeft;      // counts down below the picture
    std::function<Words()> tag;                     // or says this there
    std::function<void()> open;                     // the player taps it
    bool needsServer = false;                       // a tap without it only says so
    std::function<std::string()> picture;           // one that changes, in place of the icon
    std::function<Words()> count;                   // a number or a mark on the picture, in the dot where that shows
    std::function<float()> progress;                // a bar below it, from 0 to 1
    std::string popup;                              // lies in a bundle, which a tap downloads before it opens
    std::function<void()> onTimeUp;                 // the countdown has ended
    EventName newTag = EventName::None;             // says "New" until the player has opened it
    std::optional<UnlockGround> lockedGround;       // a tap before the unlock level; without one a toast names the level
    std::string view = "home/event_button";         // a template with a HomeButton
    bool waitsForItsTurn = true;                    // still locked, it shows only as the next one that opens; daily gift,
                                                    // season pass and endless treasure show always
};

// What the queue of popups brings up when the player comes home.
ENUM(HomeTurn, ForceClaimReward, EventRewardCanClaim, IAP, EventCanJoin)
struct HomePopup {
    HomeTurn turn;
    std::string name;
    std::function<bool()> isDue;
    std::function<void(std::function<void()> onClosed)> show;
    bool isCounted = true;    // the player has to close it: few of these come at a time. Forced ones say so themselves.
    bool needsButton = true;  // due only while its button shows and its bundle is here
    bool comesAgain = false;  // a reward that was left lying is offered at each visit, not only at the next start
};

// The player's points in an event that the server keeps, as it told them last.
struct EventPoints {
    int* sum = nullptr;  // his own, in this race, phase or edition; null until they were told
    DateTime end;        // tells it from the next
};

// What the player has in the edition that runs (see event_runs.h).
struct EventRun {
    std::function<DateTime()> end;                // DateTime() as long as nobody has told how things stand
    // In places, dice, cards; none while nothing there is his. Without it, his points (LiveEvent::points).
    std::function<std::optional<int>()> reached;
    std::function<Words(int reached)> told = &Score;  // "You climbed up to floor 37."

    static std::optional<int> Some(int reached) { return reached > 0 ? std::optional(reached) : std::nullopt; }
    static Words Score(int reached);
};

struct LiveEvent {
    using Step = std::function<void()>;

    std::string name;  // its folder's
    std::function<int()> unlockLevel;
    // Whether levels bring the player something here now: then its items lie there, and a caught one counts. Without it
    // they always do. Nobody takes part below the unlock level.
    std::function<bool()> takesPart;
    EventStatus status;
    // Where the server keeps who takes part (net/claims/wish.h), and the points of won levels (net/claims/reports.h).
    std::function<std::shared_ptr<CSMessageWaitLoginSuccess>()> join;
    std::function<bool()> isJoined;  // as the server told it last
    std::function<std::optional<EventPoints>()> points;
    EventItem item;
    EventTurn turn;
    EventRun run;

    // --- Moments
    Step atHome;       // the home screen shows
    Step beforeLevel;  // one begins to load, also on a retry
    Step atWin;        // the next level isn't open yet
    std::function<void(int stars)> afterWin;  // of a level in which the player took part
    // May show a popup over the result of a level; they call `next` once that is closed.
    std::function<void(Step next)> afterWinShown, afterLoss;
    std::function<std::optional<int>()> atStake;  // what giving up would lose: an amount, or 0 for what has none
    Step levelNeverBegan;                         // it couldn't be loaded: what was staked comes back
    Step forget;                                  // another player's record took over

    // --- Home
    std::string title;  // "Travel Frenzy"; in the player's language where there is a text for it
    std::string icon;   // a picture: of what flies to the button, of what is at stake
    EventButton button;
    std::vector<HomePopup> popups;

    // --- Kept for every event
    int itemsCaught = 0;  // in this level, or in the one that was won
    int gain = 0;         // brought by the last level, still to fly to the button

    int UnlockLevel() const { return unlockLevel ? unlockLevel() : 0; }
    bool IsUnlocked() const;
    bool TakesPart() const { return IsUnlocked() && (!takesPart || takesPart()); }
    std::optional<int> AtStake() const;  // without a word of the event's own: the items caught
    std::optional<int> Reached() const;  // in the edition that runs
};

struct EventOrder {
    RECORD(EventOrder)
    FIELD(std::vector<std::string>, events);  // where nothing else is said
    FIELD(std::vector<std::string>, always);  // run whatever --events says
    // Moments with an order of their own. Who isn't named there comes later, in the order above.
    FIELD(std::vector<std::string>, status);
    FIELD(std::vector<std::string>, board);
    FIELD(std::vector<std::string>, schedule);
    FIELD(std::vector<std::string>, home);      // buttons and popups
};

namespace LiveEvents {

class Entry {
public:
    Entry(LiveEvent event);
    ~Entry();
    Entry(const Entry&) = delete;

    LiveEvent* operator->() const { return event_.get(); }
    LiveEvent& operator*() const { return *event_; }

private:
    std::unique_ptr<LiveEvent> event_;
};

using Moment = std::vector<std::string> EventOrder::*;
std::vector<LiveEvent*> InOrder(Moment moment = &EventOrder::events);
LiveEvent* Find(std::string_view name);

// Calls a step of each event that has it. One that fails is logged and holds up no other.
template <class... Args>
void Tell(std::function<void(Args...)> LiveEvent::*step, std::type_identity_t<Args>... args) {
    Signal<Args...> steps;
    for (LiveEvent* event : InOrder())
        if (event->*step) steps.Add(event->*step);
    steps.RaiseGuarded(args...);
}

// Each event's step in its turn, then `done`.
void TellInTurn(std::function<void(LiveEvent::Step next)> LiveEvent::*step, LiveEvent::Step done);

void TakeStatus(const Value& all);  // each event its part; then the buttons follow
void BeginLevel();  // what the last one brought is forgotten; then each event's own step
void WinLevel(int stars);  // afterWin; the next level is open by now
std::vector<const EventItem*> ItemsToSpawn();  // on the board that is being set up
void CatchItem(std::string_view event);

inline Signal<> changed;  // something about an event: buttons and open popups follow

}  // namespace LiveEvents
}  // namespace talmo
