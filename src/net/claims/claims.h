#pragma once
// Rewards that the server grants and the game pays, each exactly once: also when the answer is late or lost, or when the
// app ends in between. A claim lies in the save record before the server is asked. A success pays it and clears it in one
// save. Otherwise the server's next word settles it, which the game asks for after each login while a claim is open.
//
//     const Claims::Kind chests{{
//         .of = "party",
//         .pay = [](const OpenClaim& claim) { DataManager::Instance().AddMultipleReward(ChestOf(claim.step), ..., false); },
//     }};
//     Claims::Send({"party", edition, "2"}, request, kAnswerSeconds, [](const CSSCResponse& answer) {...});
//     Claims::Settle("party", [](const OpenClaim& claim) { return WasClaimed(claim) ? Claims::Fate::Granted : Claims::Fate::Refused; });
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "data/save/open_claims.h"
#include "foundation/time/date_time.h"
#include "net/messages/gated_message.h"

namespace talmo::Claims {

struct Rules {
    std::string of;  // an event's name, or what else has something to claim: "chat_gift", "weekly_prize"
    // Credits what the claim brings, without saving: the claim goes in the same save.
    std::function<void(const OpenClaim& claim)> pay;
    // Asks for the message that tells what was granted. Without it, that is the status of all events.
    std::function<void()> ask;
};

class Kind {
public:
    Kind(Rules rules);
    ~Kind();
    Kind(const Kind&) = delete;

private:
    std::string of_;
};

// `answer` is the server's, or a refusal made here when it couldn't be asked. The reward is paid and saved before it is
// called. One claim is asked for once at a time: a second try while the first is under way does nothing. When the answer gets
// lost, but the server's next word pays the claim, `onPaidByStatus` takes its place. Who has nothing of his own to do in the
// silence leaves `onSilence` out: then the server is asked for that word.
using OnAnswer = std::function<void(const CSSCResponse& answer)>;
void Send(const OpenClaim& claim, CSMessageWaitLoginSuccess& request, int seconds, OnAnswer onAnswer = {},
          std::function<void()> onSilence = {}, std::function<void()> onPaidByStatus = {});

// The server has told how things stand: each status comes here. Open ones stay and are looked at again with its next word. So
// do all while the server's time is unknown, since editions are told apart by it.
enum class Fate { Open, Granted, Refused };
void Settle(std::string_view of, const std::function<Fate(const OpenClaim& claim)>& judge);

// For an event whose editions are known by their end. That is told anew each time, in whole seconds and after a way
// through the network. The next edition comes only when all that was earned in the last one is claimed.
std::string EditionUntil(DateTime end);
Fate FateOf(const OpenClaim& claim, DateTime end, bool isClaimed);

void Ask(std::string_view of);  // for the message that tells how things stand
int StatusesOf(std::string_view of);  // how many came

bool IsOpen(std::string_view of);
const OpenClaim* Find(std::string_view of, std::string_view step);
bool IsUnderWay(std::string_view of, std::string_view step);  // asked, and neither answered nor given up

}  // namespace talmo::Claims
