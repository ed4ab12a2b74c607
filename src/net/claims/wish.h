#pragma once
// What only the server can grant and the record knows nothing of: a place in an event, the way out of a team.
//
//     Wish leaving{{.isGranted = [] { return !Teams::HasOwn(); }, .ask = [] { return std::make_shared<CSTeamInfoCompress>(); }}};
//     CSTeamLeave request;
//     leaving.Send(request, [](bool isGranted, const std::string& refusal) {...});
//
// Whatever is answered, and also when nothing is, the game then asks how things stand and goes on from there. A refusal counts
// only if the wish isn't granted by then: the answer to an earlier request may have got lost.
#include "engine/core/signal.h"
#include "net/messages/gated_message.h"

namespace talmo {

struct LiveEvent;

class Wish {
public:
    struct Rules {
        std::function<bool()> isGranted;  // as the server told it last
        std::function<std::shared_ptr<CSMessageWaitLoginSuccess>()> ask;  // how things stand; without it, for the status of all events
    };
    // Once. With neither a grant nor a refusal nobody knows.
    using OnEnd = std::function<void(bool isGranted, const std::string& refusal)>;

    explicit Wish(Rules rules);
    ~Wish();
    Wish(const Wish&) = delete;

    void Send(CSMessageWaitLoginSuccess& request, OnEnd onEnd = {});  // nothing while one is under way
    bool IsUnderWay() const { return isUnderWay_; }                   // its button waits so long

private:
    void Ask(int number, const std::string& refusal);
    void End(int number, bool isGranted, const std::string& refusal = "");

    Rules rules_;
    OnEnd onEnd_;
    int number_ = 0;  // of the last time
    bool isUnderWay_ = false;
    bool isOpen_ = false;  // the server hasn't told yet how it ended; asked again after the next login
    SignalToken onLogin_, onStart_;
};

// The wish to join an event. What the player may do there follows from its last status alone.
namespace Joining {
void Send(const LiveEvent& event, Wish::OnEnd onEnd = {});
bool IsUnderWay(const LiveEvent& event);
}

}  // namespace talmo
