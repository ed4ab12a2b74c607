#pragma once
// Rewards that the server grants and the game pays, each exactly once: also when the answer is late or lost, or when the
// app ends in between. A claim lies in the save record before the server is asked. A success pays it and clears it in one
// save. Otherwise the server's next word settles it, which the game asks for after each answer, after a silence and after
// each login while a claim is open.
//
//     const Claims::Kind chests{{
//         .of = "party",
//         .pay = [](const OpenClaim& claim) { DataManager::Instance().AddMultipleReward(ChestOf(claim.step), ..., false); },
//     }};
//     Claims::Send({"party", edition, "2"}, request, kAnswerSeconds, [](const Claims::Ending& ending) {...});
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

// How a claim ended for who waited.
struct Ending {
    bool isGranted = false;           // and paid
    std::vector<RewardData> rewards;  // what it brought
    bool isRefused = false;           // with neither the server is silent
    std::string refusal;              // for the player, where there is something to tell
};

// Called once. What is granted after a silence the player sees at home; so he does when this returns false, since nobody
// looks any more.
using OnEnd = std::function<bool(const Ending& ending)>;

// One claim is asked for once at a time. A second try while the first is under way only takes the place of who waits.
//
// Without an edition nothing tells this prize from the next one, and a prize that is gone may have been paid on the player's
// other device. Such a claim gets an id of its own, and when its first question is refused it ends unpaid.
void Send(OpenClaim claim, CSMessageWaitLoginSuccess& request, int seconds, OnEnd onEnd = {});

// The server has told how things stand: each status comes here. Open ones stay and are looked at again with its next word. So
// do all while the server's time is unknown, since editions are told apart by it.
enum class Fate { Open, Granted, Refused };
void Settle(std::string_view of, const std::function<Fate(const OpenClaim& claim)>& judge);

// For a prize without an edition: the server tells only whether one waits. With a granted claim its run is over, and another
// one may have been joined since.
void SettlePrize(std::string_view of, bool isWaiting);

// For an event whose editions are known by their end. That is told anew each time, in whole seconds and after a way
// through the network. The next edition comes only when all that was earned in the last one is claimed.
std::string EditionUntil(DateTime end);
Fate FateOf(const OpenClaim& claim, DateTime end, bool isClaimed);

void Ask(std::string_view of);  // for the message that tells how things stand

bool IsOpen(std::string_view of);
const OpenClaim* Find(std::string_view of, std::string_view step);
bool IsUnderWay(std::string_view of, std::string_view step);  // somebody waits for its end

// What was paid while nobody looked. The record keeps it until it was seen.
bool HasUnseen();
std::vector<RewardData> TakeUnseen();

}  // namespace talmo::Claims
