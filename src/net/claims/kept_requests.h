#pragma once
// Requests that mustn't get lost: the outcome of a counted level, a help, a paid double score. Each stays in the save
// record until the server has answered, and goes out again after each login. The server may so hear one twice.
#include <functional>
#include <string>
#include <string_view>

#include "data/save/open_claims.h"
#include "net/messages/gated_message.h"

namespace talmo::KeptRequests {

using OnAnswer = std::function<void(const CSSCResponse& answer, const std::string& key)>;

// Sent now, or as soon as the player is logged in. The same key replaces what is kept under it. Whoever is about to save
// anyway says so.
void Send(std::string key, const CSMessageWaitLoginSuccess& request, bool saveData = true);
// Not sent before the next start: what the server shall hear should the app end before another one takes its place.
void KeepForNextStart(std::string key, const CSMessageWaitLoginSuccess& request);
// All that may go, once more. Each login does so, before anything is asked; so does who sends what must come after them.
void SendAgain();
bool IsOpen(std::string_view key);
bool IsAnyOpen(std::string_view keysBegin);
void Forget(std::string_view key);

// A request as the record keeps it, and back again: whatever fields it had, from whichever version of the game.
KeptRequest Written(std::string key, const CSMessageWaitLoginSuccess& request);
std::shared_ptr<CSMessageWaitLoginSuccess> Read(const KeptRequest& kept);

// Hears the server's answers to these requests, also after a restart. What it changes is saved with the answered
// request, which is gone by then.
class Listener {
public:
    Listener(std::string event, OnAnswer onAnswer);  // "cs_..."
    ~Listener();
    Listener(const Listener&) = delete;
};

}  // namespace talmo::KeptRequests
