// A player joins all events that the server keeps, wins points and claims his prizes, while something goes wrong each time: a
// request or its answer gets lost, comes twice or late, the link breaks, he closes the popup, the app is killed, the events end
// before the link is back. In the end no point is lost or counted twice, and each prize was paid and shown once.
//
//     build/test_developer --gtest_filter='*TroubledEvents*'                    some seeds
//     TALMO_SEEDS=5-40 build/test_developer --gtest_filter='*TroubledEvents*'   these
//     TALMO_LOUD=1 ...                                                           with all that the game says
#include <fcntl.h>
#include <gtest/gtest.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <fstream>
#include <numeric>
#include <random>

#include "app/launch/launch.h"
#include "app/popups/way_on.h"
#include "app/rewards/reward_popup.h"
#include "app/scenes/play_scene_manager.h"
#include "data/save/data_manager.h"
#include "engine/core/files.h"
#include "engine/core/frame_loop.h"
#include "engine/core/time.h"
#include "engine/script/play_script.h"
#include "engine/script/state.h"
#include "engine/ui/controls.h"
#include "engine/ui/finger.h"
#include "events/duel/duel_controller.h"
#include "events/party/party_controller.h"
#include "events/race/race_controller.h"
#include "events/space_jump/space_jump_controller.h"
#include "events/space_jump/space_jump_end_popups.h"
#include "events/star_tournament/star_tournament_controller.h"
#include "events/team_collection/team_collection_controller.h"
#include "events/tower_climb/rules/tower_climb_controller.h"
#include "foundation/text/split.h"
#include "foundation/time/system_real_time.h"
#include "gameplay/run/run_neighbours.h"
#include "home/buttons/home_button.h"
#include "net/claims/claims.h"
#include "net/claims/reports.h"
#include "net/claims/wish.h"
#include "net/link/local_server.h"
#include "net/link/net_monobehavior.h"
#include "net/session/login_state.h"
#include "net/teams/team_event_manager.h"
#include "net/teams/team_messages.h"

using namespace talmo;

namespace {

// --- The events. Each prize brings another power of two, in units that no level's coins reach.

constexpr int kUnit = 1 << 15;
// In units of kUnit each prize is a single bit, so any sum of coins tells which prizes are in it.
// Coins(0) gives "1+32768" and Coins(1) gives "1+65536".
std::string Coins(int prize) { return "1+" + std::to_string(kUnit << prize); }
// Whichever of the three entries the player wins, it brings the same coins, so what the last step
// expects doesn't hang on his place.
std::string SameForAll(int prize) { return Coins(prize) + '|' + Coins(prize) + '|' + Coins(prize); }
std::string Three(int first) { return Coins(first) + '|' + Coins(first + 1) + '|' + Coins(first + 2); }

// One row per event, from which the server settings, the game's arguments, the script and the
// final sums are all built. The name is the key in each of them, and in the diary too.
struct Event {
    const char* name;
    std::string settings;             // of the stand-in server
    const char *join, *joinButton;    // the request, and what sends it; none: whoever is in a team takes part
    const char* report;               // the request that tells the points of a won level
    const char* claim;
    std::vector<const char*> claimButtons;  // where opening the popup isn't enough
    std::function<bool()> isWon;      // a prize waits
    const char* config;               // what it brings
    std::string prizes;
    // The prizes from firstPrize to firstPrize + count - 1 must belong to no other row, or a sum
    // could no longer be told apart. Team collection has 6 and 3, so it owns bits 6 to 8, which
    // are 448 units.
    int count, firstPrize;            // how many are won here
    // Where the count of points stops. The race ends at its 3 wins, so the game should know 3
    // points there even after 11 won levels.
    int mostPoints = INT_MAX;
};

const Event kEvents[] = {
    {"party", R"({"require": [3, 9999, 9999], "eventMinutes": 9000, "phaseMinutes": 9000})", "cs_join_party", "PartyJoin Popup/Panel/Join",
     "cs_claim_party_score", "cs_claim_party_reward", {"Party Popup/Panel/Claim"}, &PartyController::HasRewardToClaim, "PARTY_RW_CONFIG", SameForAll(0), 1, 0},
    {"race", R"({"wins": 3, "eventMinutes": 9000})", "cs_join_race", "RaceJoin Popup/Panel/Join", "cs_win_race_level", "cs_get_race_reward",
     {"Claim"}, [] { return RaceController::IsWin(RaceController::RaceData); }, "RACE_RW_CONFIG", SameForAll(1), 1, 1, 3},
    {"star_tournament", R"({"players": 3, "eventMinutes": 9000})", "cs_join_star_tournament", "StarTournament Join Popup/Panel/Join",
     "cs_claim_star_tournament_score", "cs_claim_star_tournament_reward", {}, &StarTournamentController::HasRewardToClaim, "ST_RW_CONFIG",
     SameForAll(2), 1, 2},
    {"duel", R"({"eventMinutes": 9000, "phaseMinutes": 1500, "searchSeconds": 1})", "cs_join_duel", "Foot/Go", "cs_claim_duel_score",
     "cs_claim_duel_reward", {"First/Claim"}, &DuelController::HasRewardUnClaim, "DUEL_RW_CONFIG", SameForAll(3), 1, 3},
    {"space_jump", R"({"players": 1, "eventMinutes": 9000, "coins": )" + std::to_string(kUnit << 4) + "}", "cs_join_space_jump",
     "SpaceJump Join Popup/Panel/Join", "cs_win_space_jump_level", "cs_claim_space_jump_reward", {},
     [] { return SpaceJumpController::Status() == 1 && SpaceJumpController::GetRewardCanClaim(); }, "", "", 1, 4},
    {"tower_climb", R"({"floor": 98, "faces": [6], "eventMinutes": 9000})", "cs_join_tower_climb", "TowerClimbJoin Popup/Panel/Join",
     "cs_change_dice_tower_climb", "cs_claim_tower_climb_reward", {}, &TowerClimbController::HasRewardToClaim, "TOWER_CLIMB_REWARD_CONFIG", Coins(5), 1, 5},
    {"team_collection", R"({"require": [3, 6, 9], "eventMinutes": 9000})", nullptr, nullptr, "cs_claim_team_collection_item", "cs_claim_tc_reward",
     {"Third/Claim", "Second/Claim", "First/Claim"}, &TeamCollectionController::IsShowNotice, "TC_PROGRESS_RW_CONFIG", Three(6), 3, 6},
};

// The name has to be in the table, as the result is dereferenced without a look at the end.
const Event& Find(std::string_view name) { return *std::ranges::find(kEvents, name, &Event::name); }
const LiveEvent& Live(const Event& event) { return *LiveEvents::Find(event.name); }

// --- What the player remembers over a killed app

class Diary {
public:
    // Takes up what earlier launches wrote. On the first launch there is no file yet, and the
    // diary starts empty.
    explicit Diary(std::filesystem::path file) : file_(std::move(file)) {
        std::ifstream lines(file_);
        for (std::string line; std::getline(lines, line);) lines_.push_back(line);
    }
    // The file is opened, flushed and closed for each line, so that a line is kept even if the
    // process is killed right afterwards.
    void Write(const std::string& line) {
        lines_.push_back(line);
        std::ofstream(file_, std::ios::app) << line << '\n' << std::flush;
    }
    // True for the first call with this line over all launches. The line is written before the
    // caller acts on it, so a kill during that act doesn't make it happen again after the restart.
    bool Once(const std::string& line) {
        if (std::ranges::count(lines_, line) > 0) return false;
        Write(line);
        return true;
    }
    // Collects the numbers behind a beginning: with "caught duel" the line "caught duel 5" gives
    // 5. What follows the beginning must be a number, or stoi throws.
    std::vector<int> Numbers(const std::string& about) const {
        std::vector<int> numbers;
        for (const std::string& line : lines_)
            if (line.starts_with(about + ' ')) numbers.push_back(std::stoi(line.substr(about.size() + 1)));
        return numbers;
    }

private:
    std::filesystem::path file_;
    std::vector<std::string> lines_;
};
// Filled only in the process that plays, once it knows its folder. The test that starts this
// process leaves it empty.
std::optional<Diary> diary;

// The server runs in the process of the test and outlives a killed game. What is ordered here
// therefore stays in force over a restart until it is taken back.
void Server(const std::string& line) { LocalServer::Command(NetworkConstant::PORT, line); }

// --- The trouble, drawn by seed and moment

enum class Trouble { None, RequestLost, AnswerLost, Doubled, Late, LinkCut, Closed, Killed, CutAndKilled, Over };

// The same seed and moment give the same trouble in each launch, whatever was drawn before. An
// entry that stands twice in the list comes up twice as often.
Trouble Draw(const std::string& moment, std::vector<Trouble> from) {
    std::seed_seq seed{unsigned(std::atoi(std::getenv("TALMO_SEED"))), unsigned(std::hash<std::string>()(moment))};
    return from[std::mt19937(seed)() % from.size()];
}

std::string lateAnswer;
// Moments on the unscaled clock at which Recover takes the trouble back; 0 means that nothing is
// pending. They are lost with the process, which is why DieNow has to clean up on the server
// first.
double lateUntil = 0, backAt = 0;

// What has to be wrong before the request leaves. One that is only late, or a link that is gone, comes back by itself.
void Spoil(Trouble trouble, const std::string& request) {
    using enum Trouble;
    if (trouble == RequestLost) Server("drop 1 " + request);
    if (trouble == AnswerLost) Server("drop 1 answer to " + request);
    if (trouble == Doubled) Server("repeat 1 answer to " + request);
    if (trouble == Late) {
        Server("delay 3000 " + (lateAnswer = "answer to " + request));
        lateUntil = Time::UnscaledNow() + 8;
    }
    if (trouble == LinkCut || trouble == CutAndKilled || trouble == Over) {
        Server("down");
        backAt = Time::UnscaledNow() + 3;
    }
}

// Runs each frame. The moment is reset before the command is sent, so each trouble is taken back
// once.
void Recover() {
    if (lateUntil > 0 && Time::UnscaledNow() > lateUntil) {
        lateUntil = 0;
        Server("delay 0 " + lateAnswer);
    }
    if (backAt > 0 && Time::UnscaledNow() > backAt) {
        backAt = 0;
        Server("up");
    }
}

// Link and delay are restored first, since the next launch knows nothing of them. SIGKILL can't be
// caught, so the game gets no chance to save or say goodbye, and it is the one signal after which
// LoseNothing starts the game again.
[[noreturn]] void DieNow() {
    Server("up");
    if (lateUntil > 0) Server("delay 0 " + lateAnswer);
    raise(SIGKILL);
    std::abort();
}

// --- Each won level

std::map<std::string, int> caught;
// Drawn in OnWin but also needed later, when LookAtLevel decides whether the app dies.
Trouble atWin = Trouble::None;
int lastLevel = 0;

// Notes what each event should get for this level and spoils one of the reports. The points stay
// in memory until LookAtLevel sees the level go up; only then do they count as won.
void OnWin(int level, int) {
    using enum Trouble;
    caught.clear();
    for (const Event& event : kEvents) {
        // Events that are still locked, or in which the player takes no part, get nothing for this
        // level and so must not enter the sum.
        const bool counts = level >= Live(event).UnlockLevel() && Live(event).TakesPart();
        if (counts && Live(event).points) caught[event.name] = std::string_view(event.name) == "race" ? 1 : Live(event).itemsCaught;
    }
    const std::string moment = "win " + std::to_string(level);
    atWin = Draw(moment, {None, RequestLost, AnswerLost, Doubled, Late, LinkCut, Killed, CutAndKilled});
    // The event depends on the level alone and not on the seed; the seed only changes which
    // trouble strikes its report.
    const Event& spoilt = kEvents[std::hash<std::string>()(moment) % std::size(kEvents)];
    std::fprintf(stderr, "%s: %d %s\n", moment.c_str(), int(atWin), spoilt.name);
    Spoil(atWin, spoilt.report);
}

void LookAtLevel() {
    if (DataManager::IsNull()) return;
    const int level = DataManager::Instance().CurrentLevel();
    // The last level is brought up to date on each call, also when there is nothing to write. With
    // 70 in the last frame and 71 now the points are written; in the first frame after a launch
    // the level rises from 0, but nothing is caught yet.
    if (std::exchange(lastLevel, level) >= level || caught.empty()) return;
    for (const auto& [event, points] : std::exchange(caught, {})) diary->Write("caught " + event + ' ' + std::to_string(points));
    // Only after the points are in the diary, or the next launch would have nothing to hold
    // against the server's count.
    if (atWin == Trouble::Killed || atWin == Trouble::CutAndKilled) DieNow();
}

// --- The player at home

GameObject* Reachable(const char* path) {
    GameObject* object = FindByPath(path);
    std::string why;
    return object && Finger::PointOn(*object, why) ? object : nullptr;
}

// Looks at the last opened popup only. The names go by preference: a button that begins with
// "Close" is taken before one with "Ok", wherever they stand. If none can be pressed, the popup's
// own way on is tried, and the result is null if that can't be reached either.
GameObject* WayOut() {
    const auto open = Popups::Open();
    if (open.empty()) return nullptr;
    std::string why;
    for (const char* name : {"Touch", "Close", "Continue", "Ok", "Skip", "HowTo", "Joining"})
        for (Button* button : open.back()->Owner().GetComponentsInChildren<Button>())
            if (button->Owner().name.starts_with(name) && Finger::PointOn(button->Owner(), why)) return &button->Owner();
    GameObject* way = Popups::WayOn(*open.back());
    return way && Finger::PointOn(*way, why) ? way : nullptr;
}

Task Pause(double seconds) {
    const double end = Time::UnscaledNow() + seconds;
    while (Time::UnscaledNow() < end) co_await NextFrame();
}

// Asks for the point anew, as the object may have been covered since it was found. Then nothing is
// pressed, and the loop in Fulfil tries again.
Task Press(GameObject& object) {
    std::string why;
    if (const auto point = Finger::PointOn(object, why)) co_await Finger::Press(*point);
}

bool IsAtHome() { return !PlaySceneManager::IsNullUnchecked() && PlaySceneManager::Instance().currentScene == PlayScene::Home; }

// Opens the event, and there presses the first of these buttons that can be pressed, until it is done. The first time something
// goes wrong.
struct Wish {
    const Event* event;
    std::string what;                  // for the diary
    const char* request;
    std::vector<const char*> buttons;
    std::function<bool()> isDone;
};

// Works in rounds of half a second: press a button of the wish, else open the event from home,
// else find a way out of what is in the way. It ends when the wish is done and no popup is left,
// so that the next step starts from a clear home screen. The wish is passed by value, since the
// coroutine needs it over many frames.
Task Fulfil(Wish wish) {
    using enum Trouble;
    while (!IsAtHome() || !Login::Succeeded() || !SystemRealTime::GetServerTimeSuccess()) co_await NextFrame();
    co_await Pause(3);
    const double end = Time::UnscaledNow() + 240;
    double lookedAt = Time::UnscaledNow();
    while (!wish.isDone() || !Popups::Open().empty()) {
        if (Time::UnscaledNow() > end) throw ScriptFailure(wish.what + " can't be done; popups: " + StateValue::Read("popups").AsText());
        co_await Pause(0.5);
        GameObject* goal = nullptr;
        // The first reachable button wins and the rest wait for a later round. That is how the
        // three team collection prizes are claimed one after another.
        for (const char* button : wish.buttons)
            if (!goal && !wish.isDone()) goal = Reachable(button);
        const auto* home = FindFirst<HomeButtons>();
        const HomeButton* entrance = home && Popups::Open().empty() ? home->Find(wish.event->name) : nullptr;
        const bool opens = !goal && entrance && !wish.isDone();
        // Without buttons it is the opening itself that sends the request, so the trouble has to
        // be ready before the entrance is pressed. With buttons, the entrance is pressed without
        // trouble further down.
        if (goal || (opens && wish.buttons.empty())) {
            // Noted before the press, so a killed app doesn't draw its death again in the next
            // launch. All later tries go without trouble. For a join, None stands in the list
            // twice in place of Over.
            const Trouble trouble = diary->Once("tried " + wish.what)
                ? Draw(wish.what, {None, RequestLost, AnswerLost, Doubled, Late, LinkCut, Closed, Killed, wish.what.starts_with("claim") ? Over : None})
                : None;
            std::fprintf(stderr, "%s: %d at %.1f (%s%s%s)\n", wish.what.c_str(), int(trouble), Time::UnscaledNow(), Login::Succeeded() ? "in " : "",
                         Joining::IsUnderWay(Live(*wish.event)) ? "joining " : "", Claims::IsOpen(wish.event->name) ? "claiming" : "");
            Spoil(trouble, wish.request);
            co_await Press(goal ? *goal : entrance->Owner());
            // Lets the press take effect, so that the popup is closed or the app killed just after
            // it.
            if (trouble == Closed || trouble == Killed) co_await Pause(0.1);
            if (trouble == Killed) DieNow();
            // The events last 9000 minutes, which is 6.25 days, so 8 days later they are over.
            // Spoil has cut the link already, and both clocks are moved before it comes back.
            if (trouble == Over) {
                Server("clock +8d");
                Time::SetWallClock(Time::UtcTicks() + 8 * 24 * 3600 * Time::kTicksPerSecond, 0);
                SystemRealTime::AskAgain();
            }
            GameObject* out = trouble == Closed ? WayOut() : nullptr;
            if (out) co_await Press(*out);
            lookedAt = Time::UnscaledNow();
        } else if (opens) {
            co_await Press(entrance->Owner());
            // Gives the popup 6 seconds to show its button before it is taken for an obstacle and
            // closed.
            lookedAt = Time::UnscaledNow();
        } else if (wish.isDone() || Time::UnscaledNow() > lookedAt + 6) {
            if (GameObject* out = WayOut()) co_await Press(*out);
        }
    }
}

// Coins below one unit are no prize of this test. The division drops the small change: 65536 coins
// and 40 more become "shown 2", the bit of the race.
void NoteShown(int coins) {
    if (coins >= kUnit) diary->Write("shown " + std::to_string(coins / kUnit));
}


// Its prize is claimed on the stage, after the seventh level in a row, and shown there.
void LookAtSpaceJump() {
    // Remembers the last frame, so that a popup is noted when it appears and not in each frame in
    // which it stands open.
    static bool wasShown = false;
    const auto* popup = FindFirst<SpaceJumpShareRewardPopup>();
    const bool isShown = popup && popup->IsShowing();
    if (isShown && !std::exchange(wasShown, isShown)) NoteShown(kUnit << Find("space_jump").firstPrize);
    wasShown = isShown;
    // Strikes once over all launches, in the first frame in which the prize can be claimed. The
    // line in the diary also tells the last step that this prize has to be paid.
    if (Find("space_jump").isWon() && diary->Once("won space_jump"))
        Spoil(Draw("claim space_jump", {Trouble::None, Trouble::RequestLost, Trouble::AnswerLost, Trouble::Doubled}), Find("space_jump").claim);
}

// The script starts from the top after each kill, so this step runs in each launch. The hooks live
// in the process and are set anew, while the server is told of the events only once.
const ScriptStep begin("all events begin", [](ScriptWords) -> Task {
    // Static, because the step ends at once but the rewards have to be watched as long as the game
    // runs.
    static const StandIn shown(RewardPopup::fillCardPacks, [](std::vector<RewardData>& rewards) {
        int coins = 0;
        for (const RewardData& reward : rewards)
            if (reward.GetRewardItemType() == RewardItemType::Coin) coins += reward.quantity;
        NoteShown(coins);
    });
    FrameLoop::Add(Phase::Update, [] {
        Recover();
        LookAtLevel();
        LookAtSpaceJump();
    });
    LevelReports::completed.Add(&OnWin);
    if (diary->Once("begun"))
        for (const Event& event : kEvents) Server(std::string("share ") + event.name + ' ' + event.settings);
    co_return;
});

// Creating a team may fail along the way, so it is asked for every 3 seconds until the player has
// one. In a later launch the step passes as soon as his team is known.
const ScriptStep team("be in a team", [](ScriptWords) -> Task {
    for (; !Teams::HasOwn(); co_await Pause(3)) {
        CSTeamCreate request;
        request.name = "Winners";
        request.description = "We win";
        request.required_level = 50;
        request.Send();
        Teams::AskForOwn();
    }
});

const ScriptStep join("join $event through trouble", [](ScriptWords words) -> Task {
    const Event& event = Find(words.Text(0));
    // Joined in an earlier launch; there is no button left to press.
    if (std::ranges::count(diary->Numbers("joined " + words.Text(0)), 1) > 0) co_return;
    co_await Fulfil({&event, "join " + words.Text(0), event.join, {event.joinButton}, Live(event).isJoined});
    diary->Write("joined " + words.Text(0) + " 1");
});

const ScriptStep climb("reach a checkpoint of the tower", [](ScriptWords) -> Task {
    // The diary decides and not the waiting reward: once that is claimed, a later launch would
    // otherwise roll the dice again.
    for (; diary->Numbers("climbed").empty(); co_await Pause(2)) {
        if (!Login::Succeeded() || !TowerClimbController::InRace()) continue;
        if (TowerClimbController::HasRewardToClaim()) diary->Write("climbed 1");
        else TowerClimbController::Roll(1, [](const CSSCResponse&) {});
    }
});

const ScriptStep claim("claim $event through trouble", [](ScriptWords words) -> Task {
    const Event& event = Find(words.Text(0));
    // An open claim still counts as undone, even if the game no longer shows a prize waiting.
    const auto isDone = [&event] { return !event.isWon() && !Claims::IsOpen(event.name); };
    co_await Fulfil({&event, "claim " + words.Text(0), event.claim, event.claimButtons, isDone});
});

// Runs before the claims and once only. It forces a fresh login, waits until no report is open,
// and then compares the points in the diary with those the game knows.
const ScriptStep agree("game and server agree on all points", [](ScriptWords) -> Task {
    if (!diary->Once("agreed")) co_return;
    for (const Event& event : kEvents) {  // what no request has met yet would spoil the last login
        Server(std::string("drop 0 ") + event.report);
        Server(std::string("drop 0 answer to ") + event.report);
    }
    Server("cut");
    co_await Pause(1);
    const auto isSettled = [] {
        return Login::Succeeded() && std::ranges::none_of(kEvents, [](const Event& event) { return Reports::IsOpen(event.name); });
    };
    // When the time is up the comparison is made all the same, and then tells which event lacks
    // points.
    const double end = Time::UnscaledNow() + 60;
    while (!isSettled() && Time::UnscaledNow() < end) co_await NextFrame();
    CSGetTeamCollectionData().Send();  // a game that has just started knows only the whole team's points
    co_await Pause(3);
    for (const Event& event : kEvents) {
        if (!Live(event).points) continue;
        int sum = 0;
        for (const int points : diary->Numbers(std::string("caught ") + event.name)) sum += points;
        const auto told = Live(event).points();
        // -1 stands for an unknown sum. It can't equal a sum of won points, so it fails even where
        // 0 were won.
        const int known = told && told->sum ? *told->sum : -1;
        if (known != std::min(sum, event.mostPoints))
            throw ScriptFailure(std::string(event.name) + ": " + std::to_string(sum) + " points were won, and " + std::to_string(known) + " counted");
    }
});

// Checks the purse and the diary against the same bits. With the space jump won all 9 prizes make
// 511, without it 495.
const ScriptStep paid("each prize was paid and shown once", [](ScriptWords) -> Task {
    int all = 0, seen = 0;
    for (const Event& event : kEvents)  // a level that begins without a link doesn't count for the space jump
        if (std::string_view(event.name) != "space_jump" || !diary->Once("won space_jump")) all |= ((1 << event.count) - 1) << event.firstPrize;
    // The division drops the coins of the levels. A prize paid twice shows up as well: the race's
    // 2 on top of 511 makes 513.
    const int coins = DataManager::Instance().Coin() / kUnit;
    if (coins != all) throw ScriptFailure("paid were " + std::to_string(coins) + ", not " + std::to_string(all));
    for (const int shown : diary->Numbers("shown")) {
        // A common bit means that a prize had been shown before.
        if (seen & shown) throw ScriptFailure("the prizes " + std::to_string(seen & shown) + " were shown twice");
        seen |= shown;
    }
    if (seen != all) throw ScriptFailure("the prizes " + std::to_string(all & ~seen) + " were never shown");
    co_return;
});

// Not a test: the game that is played and killed.
TEST(DISABLED_TroubledPlayer, Plays) {
    const std::filesystem::path folder = std::getenv("TALMO_DATA");
    diary.emplace(folder / "diary");
    std::vector<std::string> words{"talmo", "--headless", "--fast", "--data", folder / "game", "--server", std::getenv("TALMO_SERVER"),
                                   "--script", folder / "script.play", "--seed", std::getenv("TALMO_SEED")};
    std::vector<std::string> values{"SSE_CONFIG_NEW=0|2|2", "RATE_POPUP_LEVEL_UNLOCK=999", "DAILY_LOGIN_LEVEL_UNLOCK=999",
                                    "ENDGAME_EFFECT_ON_OFF=true", "TC_ITEM_RATIO=3_100", "TC_TOP_RW_CONFIG=1+1"};
    for (const Event& event : kEvents)
        if (*event.config) values.push_back(event.config + ('=' + event.prizes));
    // In the first launch only, or each restart would throw away the level and the coins reached
    // so far.
    if (diary->Once("started")) values.insert(values.end(), {"level=64", "coins=0"});
    std::string events;
    for (const Event& event : kEvents) events += (events.empty() ? "" : ",") + std::string(event.name);
    words.insert(words.end(), {"--events", events});
    for (const std::string& value : values) words.insert(words.end(), {"--set", value});
    // These point into the strings of words, which must not grow from here on.
    std::vector<char*> arguments;
    for (std::string& word : words) arguments.push_back(word.data());
    // Leaves at once with the game's own result, past the rest of the test framework; the waiting
    // test takes 0 as success.
    _exit(Launch(int(arguments.size()), arguments.data()));
}

class TroubledEvents : public testing::TestWithParam<int> {};

// Starts the server, writes the script and then launches the game as often as it gets killed.
// Server, folder and script stay the same over all launches, so each goes on from what the one
// before had saved.
TEST_P(TroubledEvents, LoseNothing) {
    const int seed = GetParam();
    SCOPED_TRACE("TALMO_SEEDS=" + std::to_string(seed));
    // An array and not a pointer to a literal, since mkdtemp writes the real name into it.
    char name[] = "/tmp/talmo_trouble_XXXXXX";
    const std::filesystem::path folder = mkdtemp(name);
    // Port 0 lets the system choose free ports, which are then read back for the game.
    auto server = std::make_unique<LocalServer>(LocalServer::Options{.port = 0, .udpPort = 0, .data = folder / "server"});
    server->AwaitReady();
    setenv("TALMO_DATA", folder.c_str(), 1);
    setenv("TALMO_SEED", std::to_string(seed).c_str(), 1);
    setenv("TALMO_SERVER", ("127.0.0.1:" + std::to_string(server->Port()) + ':' + std::to_string(server->UdpPort())).c_str(), 1);

    std::vector<std::string> order;
    for (const Event& event : kEvents) order.push_back(event.name);
    std::mt19937 random{unsigned(seed)};
    std::ofstream script(folder / "script.play");
    script << "ads Empty\nall events begin\nuntil state.loggedIn = true within 600\nserver team quiet\ntravel to level 65\nbe in a team\n";
    std::ranges::shuffle(order, random);
    for (const std::string& event : order)
        if (Find(event).join) script << "join " << event << " through trouble\n";
    // The points are compared before any prize is claimed. A phase of the duel lasts 1500 minutes,
    // or 25 hours, so 26 hours later it is over, while the events themselves go on.
    script << "travel to level 76\ngame and server agree on all points\nreach a checkpoint of the tower\nserver duel 9 1\nserver clock +26h\n";
    std::ranges::shuffle(order, random);
    for (const std::string& event : order) script << "claim " << event << " through trouble\n";
    script << "travel to level 77\neach prize was paid and shown once\n";
    // What is still buffered has to be in the file before the game reads it.
    script.close();

    posix_spawn_file_actions_t output;
    posix_spawn_file_actions_init(&output);
    const std::string log = folder / "log";
    for (int stream : {1, 2})
        if (!std::getenv("TALMO_LOUD")) posix_spawn_file_actions_addopen(&output, stream, log.c_str(), O_WRONLY | O_CREAT | O_APPEND, 0644);
    int status = 0;
    do {
        // The same program again, with a filter that picks only the disabled test that plays.
        const char* arguments[] = {"test_developer", "--gtest_also_run_disabled_tests", "--gtest_filter=*TroubledPlayer*", nullptr};
        pid_t game = 0;
        ASSERT_EQ(posix_spawn(&game, "/proc/self/exe", &output, nullptr, const_cast<char**>(arguments), environ), 0);
        waitpid(game, &status, 0);
    } while (WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL);
    posix_spawn_file_actions_destroy(&output);
    // This is the raw wait status, which is 0 only after a normal exit with 0. On failure the
    // diary and the last 1500 bytes of the log are shown.
    EXPECT_EQ(status, 0) << Files::Read(folder / "diary").value_or("") << Files::Read(log).value_or("").substr(std::max<std::int64_t>(0, std::int64_t(Files::Read(log).value_or("").size()) - 1500));
    // The server goes first, as its data lie in the folder that is removed next.
    server.reset();
    std::filesystem::remove_all(folder);
}

// "5-40" gives 36 seeds, and a single number gives just that one. The first must not be greater
// than the last.
std::vector<int> Seeds() {
    const char* wanted = std::getenv("TALMO_SEEDS");
    const auto range = SplitInts(wanted ? wanted : "1-2", '-');
    std::vector<int> seeds(std::size_t(range.back() - range.front() + 1));
    std::iota(seeds.begin(), seeds.end(), range.front());
    return seeds;
}
INSTANTIATE_TEST_SUITE_P(, TroubledEvents, testing::ValuesIn(Seeds()), testing::PrintToStringParamName());

}  // namespace
