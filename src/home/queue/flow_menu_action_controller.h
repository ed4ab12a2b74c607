#pragma once
// What awaits a player who comes home: rewards fly to their counters, chests open, events offer what was won, offers and
// invitations present themselves. One after another, and few that have to be closed: three at the first visit after the
// start, one at each later one. What is forced counts, but comes in any case. What comes is said by the live events (HomePopup).
// An event whose button needs the server waits for it, and comes when it is back while the player is still there.
#include <array>
#include <deque>
#include <map>

#include "engine/core/component.h"
#include "engine/core/signal.h"
#include "net/events/live_event.h"

namespace talmo {

class FlowOutsideController;
class FlyRewards;
class Navigator;

class FlowMenuActionController : public Component {
    COMPONENT(FlowMenuActionController, Component);
    FIELD(Ref<FlyRewards>, flyRewards);
    FIELD(Ref<FlowOutsideController>, flowOutsideController);
    FIELD(Ref<Navigator>, navigator);

    static inline Ref<FlowMenuActionController> Instance;
    static inline bool InFlow = false;  // something of the queue plays

    void StartFlowActions();
    void LogAll(const std::string& label) const;  // what still waits
    void EndVisit();  // the player leaves: what would have followed doesn't come

protected:
    void OnCreate() override;
    void OnUpdate() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    static constexpr int kTurns = 4;
    struct Waiting {
        const LiveEvent* event;
        HomePopup popup;
    };
    enum class Dismissed { ForThisVisit, UntilClaimed };

    bool IsAtHome() const;
    void Serve(std::optional<HomeTurn> alone = {});
    void GoOnWithNews();
    Task GoOnAtHome();
    void NextAction();
    std::optional<Waiting> TakeNext();
    void Show(const Waiting& next);
    void OnClosed(const Waiting& closed);
    bool CanTriggerAction(HomeTurn turn, double now) const;
    void RefreshClaimRewardFlags();

    std::array<std::deque<Waiting>, kTurns> queues_;
    std::array<double, kTurns> lastTimes_{};
    std::map<std::string, Dismissed> dismissed_;  // what he has seen and left lying
    bool isFirstLaunch_ = true;
    bool isOver_ = false;      // the visit has brought all that it had, and nobody broke it off
    TaskHandle comesHome_;
    int visit_ = 0, spamCount_ = 0;
    bool hasOffered_ = false;  // in this visit
    bool awaitsNews_ = false;  // the server may have more for this visit
};

}  // namespace talmo
