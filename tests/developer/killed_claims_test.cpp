// The game, its server or both die at some moment of a claim: before a message leaves or is taken, before the record or the
// server's data are written. Or the player claims on two devices. What was won is his in the end, once.
//
//     build/test_developer --gtest_filter='KilledClaims*'                            a few moments of each
//     TALMO_KILLS=all build/test_developer --gtest_filter='KilledClaims*/party'      each one
#include <dlfcn.h>
#include <fcntl.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <random>
#include <thread>

#include "../data/player_fixture.h"
#include "engine/core/json.h"
#include "events/duel/duel_controller.h"
#include "events/party/party_controller.h"
#include "events/race/race_controller.h"
#include "events/space_jump/space_jump_controller.h"
#include "events/star_tournament/star_tournament_controller.h"
#include "events/team_collection/team_collection_controller.h"
#include "events/tower_climb/rules/tower_climb_controller.h"
#include "foundation/text/split.h"
#include "net/boards/leaderboard_event_manager.h"
#include "net/boards/board_messages.h"
#include "net/link/local_server.h"
#include "net/link/net_monobehavior.h"
#include "net/session/future.h"
#include "net/sync/all_event_data.h"
#include "net/transport/socket_io.h"
#include "net/teams/team_event_manager.h"
#include "social/boards/weekly_prize.h"
#include "social/chat/room_messages.h"
#include "social/chat/team_favours.h"

using namespace talmo;

// --- The moments. The game's own calls pass here on their way to the system.

namespace {
// Moments are counted while a claim is under way, and atomically, as calls may come from more than
// one thread. A lastMoment of 0 never strikes, because the count has reached 1 by the time it is
// compared.
std::atomic<bool> isClaiming = false;
std::atomic<int> moments = 0;
int lastMoment = 0;

// With lastMoment 3, the third call kills the process. SIGKILL can't be caught, so no destructor
// runs and no buffer is written out, as when the system ends an app.
void Pass() {
    if (isClaiming && ++moments == lastMoment) raise(SIGKILL);
}
// Finds the next definition after this program's own, which is the system's. Calling rename by
// name from the function below would only call itself.
template <class Function>
Function* System(const char* name) { return reinterpret_cast<Function*>(dlsym(RTLD_NEXT, name)); }
}  // namespace

// A function of this name in the program is found before the C library's. Dying ahead of the call
// leaves the old file in place and the new one under its temporary name.
extern "C" int rename(const char* from, const char* to) noexcept {
    Pass();
    static const auto pass = System<int(const char*, const char*)>("rename");
    return pass(from, to);
}
// Counted before the call: the message was meant to go but never left.
extern "C" ssize_t sendmsg(int socket, const msghdr* message, int flags) {
    Pass();
    static const auto pass = System<ssize_t(int, const msghdr*, int)>("sendmsg");
    return pass(socket, message, flags);
}
// Counted after the call: the bytes have left the socket, but the game hasn't acted on them. Calls
// that bring nothing don't count, or the number of moments would hang on how often the socket is
// asked.
extern "C" ssize_t recvmsg(int socket, msghdr* message, int flags) {
    static const auto pass = System<ssize_t(int, msghdr*, int)>("recvmsg");
    const ssize_t size = pass(socket, message, flags);
    if (size > 0) Pass();
    return size;
}
extern "C" ssize_t send(int socket, const void* data, size_t length, int flags) {
    Pass();
    static const auto pass = System<ssize_t(int, const void*, size_t, int)>("send");
    return pass(socket, data, length, flags);
}
extern "C" ssize_t recv(int socket, void* data, size_t length, int flags) {
    static const auto pass = System<ssize_t(int, void*, size_t, int)>("recv");
    const ssize_t size = pass(socket, data, length, flags);
    if (size > 0) Pass();
    return size;
}

namespace {

// --- The events

struct Case {
    // Also tells the started process which row to play, and becomes the last part of the test's
    // name.
    const char* name;
    std::vector<std::string> steps;  // until something is won: a request of the game, or a line for the server's control
    std::function<bool()> isWon;     // as the server told it last
    std::function<void()> claim;

    // GoogleTest calls this to show the parameter. Without it, a failure would print the bytes of
    // the struct.
    friend void PrintTo(const Case& event, std::ostream* out) { *out << event.name; }
};

// What the server told last about the week and the team's chat. The listeners of the claiming
// process fill them, and the rows for week, gift and help read them.
std::optional<NewRankingData> week;
std::vector<RoomMessageInfo> chat;

// The first message of this type that the player hasn't answered yet. A request for help that has
// got enough is passed over, a gift isn't. The pointer leads into chat and is good until the next
// list of messages replaces it.
const RoomMessageInfo* Open(RoomMessageType type) {
    const int me = DataManager::Instance().User().code;
    const auto open = std::ranges::find_if(chat, [=](const RoomMessageInfo& one) {
        const auto help = one.Content<TeamHelpData>();
        return one.Is(type) && !help.HasHelped(me) && (type != RoomMessageType::HELP || !help.IsComplete());
    });
    return open == chat.end() ? nullptr : &*open;
}

// For the race: one step to join and five wins, six steps in all. For the space jump, 1 + 7 * 2 =
// 15.
std::vector<std::string> Repeated(const char* first, const std::vector<std::string>& steps, int times) {
    std::vector<std::string> all{first};
    for (int i = 0; i < times; ++i) all.insert(all.end(), steps.begin(), steps.end());
    return all;
}

// Each row brings about its prize without luck or waiting: the tower's die has nothing but sixes,
// and the server's clock is moved on where an event has to end. The claims go through the game's
// own controllers, since it is their handling of a lost answer that is on trial.
const Case kCases[] = {
    {"party", {"cs_join_party", R"(cs_claim_party_score {"score": 10})"}, &PartyController::HasRewardToClaim,
     [] { PartyController::ClaimReward([](auto&&...) { return true; }); }},
    {"race", Repeated("cs_join_race", {"cs_win_race_level"}, 5),
     [] { return RaceController::IsWin(RaceController::RaceData); }, [] { RaceController::ClaimReward(0, [](auto&&...) { return true; }); }},
    {"star_tournament", {"cs_join_star_tournament", R"(cs_claim_star_tournament_score {"score": 2000})", "clock +1d"},
     &StarTournamentController::HasRewardToClaim, [] { StarTournamentController::ClaimReward(0, [](auto&&...) { return true; }); }},
    {"duel", {R"(share duel {"searchSeconds": 0.01})", "cs_join_duel", "duel 5 1", "clock +4h", "cs_finish_duel"}, &DuelController::HasRewardUnClaim,
     [] { DuelController::ClaimReward(0, [](auto&&...) { return true; }); }},
    {"tower_climb",
     {R"(share tower_climb {"floor": 98, "dice": 1, "faces": [6]})", "cs_join_tower_climb", "cs_get_tower_climb_data",
      R"(cs_roll_tower_climb {"dice": 1, "floor": 98})"},
     &TowerClimbController::HasRewardToClaim, [] { TowerClimbController::ClaimReward(0, [](auto&&...) { return true; }); }},
    {"space_jump", Repeated("cs_join_space_jump", {"cs_start_space_jump_level", R"(cs_win_space_jump_level {"win": 1})"}, 7),
     [] { return SpaceJumpController::Status() == 1 && SpaceJumpController::GetRewardCanClaim(); },
     [] { SpaceJumpController::ClaimReward([](auto&&...) { return true; }); }},
    {"team_collection",
     {R"(cs_team_create {"name": "Winners", "avatar_id": 1, "required_level": 50})", R"(cs_claim_team_collection_item {"scores": 1000})"},
     [] { return TeamCollectionController::InfoData && TeamCollectionController::InfoData->hasRewardNotReceived; },
     [] { TeamCollectionController::ClaimChest(TeamCollectionController::InfoData->eventId, 0, [](auto&&...) { return true; }); }},
    {"week", {R"(cs_complete_level {"level": 400})", "cs_get_weekly_leaderboard", "clock +7d"}, [] { return week && week->myEndData; },
     [] { WeeklyPrize::Claim(*week, *WeeklyPrize::GetRankingRewardData(week->myEndData->rank), [](auto&&...) { return true; }); }},
    {"gift", {R"(cs_team_join_req {"team_code": 1})", "team quiet", "team buy team_collection_offer_39_99"}, [] { return Open(RoomMessageType::GIFT); },
     [] { TeamFavours::ClaimGift(*Open(RoomMessageType::GIFT), [](auto&&...) { return true; }); }},
    {"help", {R"(cs_team_join_req {"team_code": 1})", "team quiet", "team ask"}, [] { return Open(RoomMessageType::HELP); },
     [] { TeamFavours::Help(*Open(RoomMessageType::HELP), [](auto&&...) { return true; }); }},
};

// --- The process that dies

struct Request : CSMessage {
    // Splits a step at its first blank into the event's name and its JSON. Without a blank the
    // whole line is the name, and the fields stay an empty map.
    explicit Request(std::string_view line) : event(line.substr(0, line.find(' '))) {
        if (event.size() < line.size()) Json::Parse(line.substr(event.size()), fields);
    }
    std::string_view GetEvent() const override { return event; }
    const Type& GetType() const override { return StaticType(); }
    std::shared_ptr<CSMessage> Clone() const override { return std::make_shared<Request>(*this); }
    // Works on a copy, so the fields stay as the step gave them, whatever _id and r are when the
    // message is written.
    std::string Body() const override {
        Value body = fields;
        if (_id) body["_id"] = Value(*_id);
        body["r"] = Value(r);
        return Json::Write(body);
    }

    std::string event;
    Value fields{Value::Map()};
};

// Runs the game frame by frame until the condition holds. The limit is counted in frames, 60 to a
// second, so 10 seconds are at most 600 frames. The condition is asked before a frame, so one that
// holds already costs none.
template <class Condition>
bool RunUntil(Condition holds, int seconds = 60) {
    for (int i = 0; i < seconds * 60; ++i) {
        if (holds()) return true;
        FrameLoop::Run(1.0 / 60);
    }
    return false;
}
// Goes by the game's unscaled clock and not by frames. RunUntil's own limit of 60 seconds caps it.
void RunFor(double seconds) {
    RunUntil([end = Time::UnscaledNow() + seconds] { return Time::UnscaledNow() >= end; });
}

// An open session isn't enough: the player's record must have been loaded and the server's time be
// known before anything is claimed.
bool IsConnected() { return NetMonobehavior::sessionActive && DataManager::Instance().LoginSuccess() && SystemRealTime::GetServerTimeSuccess(); }

// The rows judge by what the server told last, so this has to run before isWon is asked. The
// second at the end gives the three answers time to arrive.
void AskHowThingsStand() {
    CSGetAllEventData::Today().Send();
    CSGetWeeklyLeaderboardRanking().Send();
    Request(R"(cs_get_room_messages_compress {"room_type": "TEAM"})").Send();
    RunFor(1);
}

void Take(const std::string& step) {
    // Lines that aren't requests go to the server's control, which moves its clock or makes a team
    // mate act. The game doesn't learn of it by itself, so it asks.
    if (!step.starts_with("cs_")) {
        LocalServer::Command(NetworkConstant::PORT, step);
        return AskHowThingsStand();
    }
    bool isDone = false;
    // The answer's handler writes to this local. That holds because the function returns only
    // after success, and otherwise the process ends.
    Request(step).Send(FFuture::PROCESSED)->AddActionOnResponse([&](const CSSCResponse& answer) {
        if (!answer.success) Log::Error(step + ": " + answer.message);
        isDone = answer.success;
    });
    if (!RunUntil([&] { return isDone; }, 10)) _exit(4);
    AskHowThingsStand();
}

// Coins first, then the four boosters, as in "150 0 1 0 0". Runs are compared by this text, so a
// prize paid twice or not at all shows as a difference.
std::string Owned() {
    const DataManager& player = DataManager::Instance();
    std::string owned = std::to_string(player.Coin());
    for (int type = 0; type < 4; ++type) owned += " " + std::to_string(player.GetBoosterQuantityByType(Booster_PowerUp_Type(type)));
    return owned;
}

// The prize shows on both devices before it is claimed on one.
void AwaitTurn() {
    // One file tells the parent that the prize is in sight, another is awaited from it. No frame
    // runs in between, so this device can't notice what the other one does.
    Files::Replace(Files::DataFolder() / "shows", "");
    while (!std::filesystem::exists(Files::DataFolder() / "turn")) usleep(2000);
}

// Not a test: the process that the next one kills.
TEST(DISABLED_Claimant, Claims) {
    // The parent hands over its orders in the environment. An exit code of 0 means that all went
    // well; 2 to 5 tell where it got stuck: no connection, nothing won, a step refused, no end of
    // looking.
    const std::string name = std::getenv("TALMO_EVENT");
    const Case& event = *std::ranges::find(kCases, name, &Case::name);
    Files::SetDataFolder(std::getenv("TALMO_DATA"));
    NetworkConstant::PORT = std::atoi(std::getenv("TALMO_SERVER"));
    SocketIo::inStep = true;
    const StandIn<Hook<void()>> restart{AppShell::restartGame, [] {}};  // the other device's record has come
    LeaderBoardEventManager::Instance().GetNewMyRankingData.Add([](const NewRankingData& told) { week = told; });
    TeamEventManager::Instance().OnGetRoomMessages.Add([](const RoomMessagesData& told) { chat = told.messages; });
    GameObject::Create("Game")->AddComponent<DataManager>();
    GameObject::Create("Net")->AddComponent<NetMonobehavior>();
    GameObject::Create("Clock")->AddComponent<SystemRealTime>();
    ConfigResponse coinsOnly;
    // The team's chest pays coins here, 50, 60 or 70, so that Owned can see the prize.
    coinsOnly.configs["TC_PROGRESS_RW_CONFIG"] = Value("1+50|1+60|1+70");
    OrlekConfig::TakeOver(std::move(coinsOnly));
    if (!RunUntil(&IsConnected)) _exit(2);
    DataManager& player = DataManager::Instance();

    // The first run only wins and doesn't claim. What it leaves on disk is the start of the later
    // runs.
    if (std::getenv("TALMO_FIRST")) {
        player.Game().level = 400;
        RunFor(11);  // then the record may be sent again
        player.SaveData_Server();
        RunFor(1);
        for (const std::string& step : event.steps) Take(step);
        AskHowThingsStand();
        if (!RunUntil(event.isWon, 10)) _exit(3);
        // Longer than the 11 seconds above, so the record can be sent once more before the state
        // is kept.
        RunFor(12);
        Files::Replace(Files::DataFolder() / "owned", Owned());
        // Leaves at once, without going on to other tests or running destructors.
        _exit(0);
    }

    lastMoment = std::atoi(std::getenv("TALMO_MOMENT"));
    const std::string serverDies = std::getenv("TALMO_SERVER_DIES");
    // He looks, claims what lies there, and looks again until nothing does.
    for (int calm = 0, looks = 0; calm < 2;) {
        // A claim that never comes to rest ends here and not in an endless loop.
        if (++looks > 60) _exit(5);
        RunUntil(&IsConnected);
        AskHowThingsStand();
        // If the connection broke meanwhile, what is known may be old, so this look says nothing
        // about calm.
        if (!IsConnected()) continue;
        const bool isOpen = !player.Events().openClaims.empty();
        // Two looks in a row must find neither an open claim nor a prize. One alone could fall
        // between a claim and its effect.
        calm = isOpen || event.isWon() ? 0 : calm + 1;
        // A claim left open by an earlier run is the game's own to finish. Claiming again here
        // would hide it if the game didn't.
        if (isOpen || !event.isWon()) continue;
        // Told once, before the first claim, so the server's count begins where the game's does.
        if (serverDies != "0" && !isClaiming) LocalServer::Command(NetworkConstant::PORT, "die " + serverDies);
        if (!isClaiming && std::getenv("TALMO_TURNS")) AwaitTurn();
        // From here on the system calls are counted. It stays on through later looks, so retries
        // and the saving of the record have their moments too.
        isClaiming = true;
        event.claim();
        RunFor(3);
    }
    // Switched off first, so that the writes still to come are neither counted nor deadly.
    isClaiming = false;
    Workers::WaitUntilIdle();
    Files::Replace(Files::DataFolder() / "owned", Owned());
    // Written by a process that got to the end, so a killed one leaves no new count.
    Files::Replace(Files::DataFolder() / "moments", std::to_string(moments));
    _exit(0);
}

// Plays a row in processes of its own, against a real local server. The folder holds "won", the
// state with the prize still lying there, and "now", the copy a run works on, with one folder for
// the server and one for each device.
struct KilledClaims : testing::TestWithParam<Case> {
    enum class Victim { Nobody, Game, Server, Both };

    KilledClaims() {
        // An array and not a pointer to a literal, because mkdtemp writes the chosen name into it.
        char name[] = "/tmp/talmo_claims_XXXXXX";
        folder = mkdtemp(name);
        posix_spawn_file_actions_init(&quiet);
        // The started games' output and errors go nowhere, unless TALMO_LOUD is set.
        for (int output : {1, 2})
            if (!std::getenv("TALMO_LOUD")) posix_spawn_file_actions_addopen(&quiet, output, "/dev/null", O_WRONLY, 0);
    }
    ~KilledClaims() override {
        posix_spawn_file_actions_destroy(&quiet);
        // The server must have ended before the folder with its data is removed.
        server.reset();
        std::filesystem::remove_all(folder);
    }

    void StartServer() {
        // The first time, port 0 lets the system choose. Later the same port is used again, since
        // a game still running knows no other. The old server goes first, so that port and data
        // are free.
        const int port = server ? server->Port() : 0;
        server.reset();
        server = std::make_unique<LocalServer>(LocalServer::Options{.port = port, .udpPort = 0, .data = folder / "now/server"});
        server->AwaitReady();
        setenv("TALMO_SERVER", std::to_string(server->Port()).c_str(), 1);
    }

    // The environment is set before the start because the new process gets a copy of it then. A
    // moment of 0 means that nobody dies. TALMO_FIRST and TALMO_TURNS are left to the callers.
    pid_t Begin(const char* device = "game", int moment = 0, int serverDies = 0) {
        setenv("TALMO_EVENT", GetParam().name, 1);
        setenv("TALMO_DATA", (folder / "now" / device).c_str(), 1);
        setenv("TALMO_MOMENT", std::to_string(moment).c_str(), 1);
        setenv("TALMO_SERVER_DIES", std::to_string(serverDies).c_str(), 1);
        const char* arguments[] = {"test_developer", "--gtest_also_run_disabled_tests", "--gtest_filter=*Claimant*", nullptr};
        pid_t game = 0;
        // Starts this very program again, with a filter that picks the disabled test alone.
        EXPECT_EQ(posix_spawn(&game, "/proc/self/exe", &quiet, nullptr, const_cast<char**>(arguments), environ), 0);
        return game;
    }
    // How it ended. A dead server comes again while the game still runs.
    int Await(pid_t game) {
        int status = 0;
        // Asks without blocking, as the server has to be watched at the same time. The status is 0
        // only for a game that ended by itself with code 0, and not for a killed one.
        while (waitpid(game, &status, WNOHANG) == 0) {
            if (server->HasEnded()) StartServer();
            usleep(2000);
        }
        return status;
    }

    // A missing file reads as "nothing", which no list of what is owned can equal.
    std::string Read(const char* file, const char* device = "game") const {
        return Files::Read(folder / "now" / device / file).value_or("nothing");
    }
    void StartFromWon() {
        std::filesystem::remove_all(folder / "now");
        std::filesystem::copy(folder / "won", folder / "now", std::filesystem::copy_options::recursive);
        StartServer();
    }

    // What he owns in the end, and how many moments there were.
    std::pair<std::string, int> Run(Victim victim, int moment) {
        StartFromWon();
        const bool gameDies = victim == Victim::Game || victim == Victim::Both;
        // The moment goes to the one who is to die and the other gets 0. When both die, the game
        // falls at its moment and the server is told to die right after.
        const int status = Await(Begin("game", gameDies ? moment : 0, victim == Victim::Server ? moment : 0));
        if (victim == Victim::Both) {
            try {
                LocalServer::Command(server->Port(), "die");
            } catch (const std::exception&) {  // it can't answer
            }
            StartServer();
        }
        // A killed game wrote no count, and stoi would throw on "nothing", so the file is read
        // after a good end only.
        const int count = status == 0 ? std::stoi(Read("moments")) : 0;
        // The player comes back and nobody dies this time. Whatever the first run left half done
        // has to be settled now.
        EXPECT_EQ(Await(Begin()), 0);
        server.reset();
        return {Read("owned"), count};
    }

    // Claimed on one and then on the other, or on both at once. What he owns on each once they have met.
    std::pair<std::string, std::string> RunOnTwoDevices(bool isAtOnce) {
        StartFromWon();
        // The tablet starts from the same record, so to the server it is the same player.
        std::filesystem::copy(folder / "now/game", folder / "now/tablet", std::filesystem::copy_options::recursive);
        setenv("TALMO_TURNS", "1", 1);
        std::vector<pid_t> games;
        for (const char* device : {"game", "tablet"}) {
            games.push_back(Begin(device));
            // Waits up to a minute, 30,000 times 2 milliseconds, until this device sees the prize.
            // Neither may claim before both have seen it.
            for (int i = 0; i < 30'000 && Read("shows", device) == "nothing"; ++i) usleep(2000);
        }
        // The two running games have their copy already. The runs further down must not wait for a
        // turn.
        unsetenv("TALMO_TURNS");
        const auto begin = [&](const char* device) { Files::Replace(folder / "now" / device / "turn", ""); };
        // At once, both get their turn here. Otherwise the tablet gets it after the first game has
        // ended, still believing that the prize is there.
        begin("game");
        if (isAtOnce) begin("tablet");
        EXPECT_EQ(Await(games[0]), 0);
        begin("tablet");
        EXPECT_EQ(Await(games[1]), 0);
        // The first device looks once more after the tablet, so that it also learns what the
        // tablet changed last.
        for (const char* device : {"game", "tablet", "game"}) EXPECT_EQ(Await(Begin(device)), 0);
        server.reset();
        return {Read("owned"), Read("owned", "tablet")};
    }

    std::filesystem::path folder;
    std::unique_ptr<LocalServer> server;
    posix_spawn_file_actions_t quiet;
};

// Wins the prize once, then plays the claim from that same state again and again. A run that
// nobody disturbs sets the measure: what is owned at the end, and how many moments there are to
// die at.
TEST_P(KilledClaims, ArePaidOnce) {
    std::filesystem::create_directories(folder / "now/game");
    StartServer();
    setenv("TALMO_FIRST", "1", 1);
    ASSERT_EQ(Await(Begin()), 0) << "nothing was won";
    unsetenv("TALMO_FIRST");
    // The server is stopped before its data is moved away as "won".
    server.reset();
    const std::string before = Read("owned");
    std::filesystem::rename(folder / "now", folder / "won");

    const auto [owned, count] = Run(Victim::Nobody, 0);
    // If the prize didn't show in what is owned, the comparisons below would pass without proving
    // anything.
    ASSERT_NE(owned, before);
    ASSERT_GT(count, 0);
    const bool all = std::getenv("TALMO_KILLS");
    // Seeded with the event's name, so a repeated run picks the same moments and a failure can be
    // found again.
    std::minstd_rand random(unsigned(std::hash<std::string_view>()(GetParam().name)));
    for (const Victim victim : {Victim::Game, Victim::Server, Victim::Both})
        for (int i = 1; i <= (all ? count : 1); ++i) {
            // Lies between 1 and count, as 0 would kill nobody: with 12 moments, a random 30 gives
            // 1 + 30 % 12 = 7. The game's count serves as the range for the server too.
            const int moment = all ? i : 1 + int(random() % unsigned(count));
            EXPECT_EQ(Run(victim, moment).first, owned) << GetParam().name << ", victim " << int(victim) << ", moment " << moment;
        }
    for (const bool isAtOnce : {false, true})
        EXPECT_EQ(RunOnTwoDevices(isAtOnce), std::pair(owned, owned)) << (isAtOnce ? "at once" : "one after the other");
}

// With an empty prefix the names begin with KilledClaims and end in the event, as the filter at
// the top expects.
INSTANTIATE_TEST_SUITE_P(, KilledClaims, testing::ValuesIn(kCases), [](const auto& info) { return std::string(info.param.name); });

}  // namespace
