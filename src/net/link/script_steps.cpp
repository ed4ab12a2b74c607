// Play scripts may disturb the server, see what it received, and read the state of the link.
#include <chrono>
#include <thread>

#include "data/save/data_manager.h"
#include "engine/core/json.h"
#include "engine/core/threads.h"
#include "engine/core/time.h"
#include "engine/script/play_script.h"
#include "engine/script/state.h"
#include "foundation/time/system_real_time.h"
#include "net/link/local_server.h"
#include "net/link/net_monobehavior.h"
#include "net/session/login_state.h"

namespace talmo {
namespace {

const StateValue connected("connected", [] { return Value(NetMonobehavior::sessionActive); });
const StateValue loggedIn("loggedIn", [] { return Value(Login::Succeeded()); });
const StateValue account("account", [] {
    return DataManager::IsNull() ? Value() : Value(DataManager::Instance().User().code);
});

struct Answer {
    bool isHere = false;
    std::string text, error;
};

// On a worker, so that the game's frames go on.
std::shared_ptr<Answer> Ask(std::function<std::string()> ask) {
    auto answer = std::make_shared<Answer>();
    Workers::Run([answer, ask = std::move(ask)] {
        std::string text, error;
        try {
            text = ask();
        } catch (const std::exception& failure) {
            error = failure.what();
        }
        MainThread::Post([answer, text, error] { *answer = {true, text, error}; });
    });
    return answer;
}

// Time passes for the game too. "+0s" takes over the server's time, where another game has moved it.
const ScriptStep serverClock("server clock $change", [](ScriptWords words) -> Task {
    auto answer = Ask([line = "clock " + words.Text(0)] { return LocalServer::Command(NetworkConstant::PORT, line); });
    while (!answer->isHere) co_await NextFrame();
    if (!answer->error.empty()) throw ScriptFailure(answer->error);
    Value moved;
    if (const auto error = Json::Parse(answer->text, moved)) throw ScriptFailure(error.Text());
    Time::SetWallClock(Time::kEpochTicks + moved["now"].AsInt() * 10'000, Time::ZoneOffset(Time::UtcTicks()));
    SystemRealTime::AskAgain();
    while (Login::Succeeded() && !SystemRealTime::GetServerTimeSuccess()) co_await NextFrame();
});

const ScriptStep server("server $command", [](ScriptWords words) -> Task {
    auto answer = Ask([line = words.Text(0)] { return LocalServer::Command(NetworkConstant::PORT, line); });
    auto isHere = [answer] { return answer->isHere; };
    co_await Until(isHere);
    if (!answer->error.empty()) throw ScriptFailure(answer->error);
});

Task UntilHeard(std::string event, std::string text, double seconds) {
    const double end = Time::UnscaledNow() + seconds;
    const auto holdsText = [&text](const Value& one) { return Json::Print(one["body"]).find(text) != text.npos; };
    while (true) {
        auto answer = Ask([event] { return LocalServer::Received(NetworkConstant::PORT, event); });
        while (!answer->isHere) co_await NextFrame();
        if (!answer->error.empty()) throw ScriptFailure(answer->error);
        Value heard;
        if (!Json::Parse(answer->text, heard) && std::ranges::any_of(heard["received"].Items(), holdsText)) co_return;
        if (Time::UnscaledNow() >= end) throw ScriptFailure("the server heard " + Json::Print(heard["received"]));
        std::this_thread::sleep_for(std::chrono::milliseconds(16));  // other games need their time, also beside a fast run
        co_await NextFrame();
    }
}

// With a piece of its JSON:
//     until server heard cs_level_start with "level":7 within 60
const ScriptStep serverHeardWith("until server heard $event with $text within #seconds", [](ScriptWords words) {
    return UntilHeard(words.Text(0), words.Text(1), words.Number(2));
});
const ScriptStep serverHeard("until server heard $event within #seconds", [](ScriptWords words) {
    return UntilHeard(words.Text(0), "", words.Number(1));
});

}  // namespace
}  // namespace talmo
