#include "home/queue/flow_menu_action_controller.h"

#include "app/downloads/require_extended_bundles.h"
#include "app/scenes/cover_loading_popup.h"
#include "app/scenes/scene_controller.h"
#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "foundation/common/some_common_function.h"
#include "foundation/time/system_real_time.h"
#include "home/buttons/home_button.h"
#include "home/pages/page_manager.h"
#include "home/schedule/show_sequential_events.h"
#include "net/claims/claims.h"
#include "net/events/event_runs.h"

namespace talmo {

DESCRIBE(FlowMenuActionController)

namespace {

ShowSequentialEvents::ShowSeqEventsManager& Schedule() { return ShowSequentialEvents::ShowSeqEventsManager::Instance(); }

// Right after the start the server's time and its word on the events are still on their way, and most of what waits for
// the player depends on them.
bool KnowsAll() {
    return DataManager::Instance().LoginSuccess() && SystemRealTime::GetServerTimeSuccess() && Schedule().AreAllEventsReady();
}

const Fill isQueuePlaying(PageManager::isQueuePlaying, [] { return FlowMenuActionController::InFlow; });

// A popup that belongs to a button comes only where a tap on that would open it at once.
bool IsReady(const LiveEvent& event) {
    return (!event.button.isShown || HomeButton::IsShown(event)) && DownloadedPopup::IsHere(event.button.popup);
}

// He could neither join nor claim anything now.
bool WaitsForServer(const LiveEvent& event) { return event.button.needsServer && !DataManager::Instance().LoginSuccess(); }

bool IsDue(const LiveEvent& event, const HomePopup& popup) {
    try {
        return event.IsUnlocked() && (!popup.needsButton || IsReady(event)) && (!popup.isDue || popup.isDue());
    } catch (const std::exception& error) {
        Log::Error("Home queue, " + popup.name + ": " + error.what());
        return false;
    }
}

}  // namespace

void FlowMenuActionController::OnCreate() {
    Instance = this;
    LiveEvents::changed.Add(this, &FlowMenuActionController::RefreshClaimRewardFlags);
    SystemRealTime::OnGetSystemTimeEvent.Add(this, &FlowMenuActionController::GoOnWithNews);
    Schedule().OnAllEventsReady.Add(this, &FlowMenuActionController::GoOnWithNews);
}
void FlowMenuActionController::OnDestroy() {
    LiveEvents::changed.Remove(this, &FlowMenuActionController::RefreshClaimRewardFlags);
    SystemRealTime::OnGetSystemTimeEvent.Remove(this, &FlowMenuActionController::GoOnWithNews);
    Schedule().OnAllEventsReady.Remove(this, &FlowMenuActionController::GoOnWithNews);
}

void FlowMenuActionController::OnDisable() {
    EndVisit();
    awaitsNews_ = false;
}

// What is granted late shows where he stands, and brings along no invitation or offer.
void FlowMenuActionController::OnUpdate() {
    if (Claims::HasUnseen() && !InFlow && !CoverLoadingPopup::IsShowing && IsAtHome()) Serve(HomeTurn::ForceClaimReward);
}

void FlowMenuActionController::RefreshClaimRewardFlags() {
    if (dismissed_.empty()) return;
    for (const LiveEvent* event : LiveEvents::InOrder(&EventOrder::home)) {
        if (WaitsForServer(*event)) continue;  // nothing was claimed meanwhile
        for (const HomePopup& popup : event->popups)
            if (popup.turn == HomeTurn::EventRewardCanClaim && !IsDue(*event, popup)) dismissed_.erase(popup.name);
    }
}

// Nothing opens over the shop or another popup.
bool FlowMenuActionController::IsAtHome() const {
    const PageBase* page = navigator ? navigator->CurrentPage() : nullptr;
    return SceneController::Instance().PopupShowing == 0 && (!page || page->GetType().Is(HomePage::StaticType()));
}

void FlowMenuActionController::StartFlowActions() {
    isFirstLaunch_ &= !isOver_;
    spamCount_ = 0;
    hasOffered_ = false;
    std::erase_if(dismissed_, [](const auto& one) { return one.second == Dismissed::ForThisVisit; });
    Serve();
}

void FlowMenuActionController::GoOnWithNews() {
    if (!awaitsNews_ || InFlow) return;
    if (!isFirstLaunch_ && !KnowsAll()) return;  // only the first visit goes on with each piece of news
    if (!IsAtHome()) {
        if (!comesHome_.IsRunning()) comesHome_ = StartTask(GoOnAtHome());
        return;
    }
    // What he closed while the server was away keeps nothing off but offers.
    if (!isFirstLaunch_ && std::exchange(spamCount_, 0) > 0) hasOffered_ = true;
    Serve();
}

Task FlowMenuActionController::GoOnAtHome() {
    co_await Until([this] { return IsAtHome(); });
    comesHome_ = {};
    GoOnWithNews();
}

void FlowMenuActionController::Serve(std::optional<HomeTurn> alone) {
    EndVisit();
    isOver_ = false;
    if (!alone) awaitsNews_ = isFirstLaunch_ && !KnowsAll();
    for (const LiveEvent* event : LiveEvents::InOrder(&EventOrder::home))
        for (const HomePopup& popup : event->popups)
            if (!alone || popup.turn == alone) queues_[std::size_t(popup.turn)].push_back({event, popup});
    for (HomeTurn turn : {HomeTurn::EventRewardCanClaim, HomeTurn::IAP, HomeTurn::EventCanJoin})
        SomeCommonFunction::Shuffle(queues_[std::size_t(turn)]);
    NextAction();
}

void FlowMenuActionController::LogAll(const std::string& label) const {
    if (std::ranges::all_of(queues_, [](const auto& queue) { return queue.empty(); })) return Log::Info(label + "\nAction queue is empty");
    std::string text = label + "\n===== ACTION QUEUE CONTENTS =====\n";
    for (std::size_t turn = 0; turn < queues_.size(); ++turn) {
        text += "▶ " + std::string(NameOf(HomeTurn(turn))) + ":\n" + (queues_[turn].empty() ? "   (Empty)\n" : "");
        for (const Waiting& one : queues_[turn]) text += "     • " + one.popup.name + ":\n";
    }
    Log::Info(text);
}

void FlowMenuActionController::EndVisit() {
    ++visit_;
    InFlow = false;
    for (auto& queue : queues_) queue.clear();
}

bool FlowMenuActionController::CanTriggerAction(HomeTurn turn, double now) const {
    if (turn == HomeTurn::ForceClaimReward) return true;  // however much he had to close before
    if (spamCount_ >= (isFirstLaunch_ ? 3 : 1)) return false;
    // First the server tells how the last editions ended, and what waits there.
    if (turn == HomeTurn::EventCanJoin) return !awaitsNews_ || !DataManager::Instance().LoginSuccess();
    if (turn != HomeTurn::IAP) return true;
    if (hasOffered_) return false;  // news that come later bring no second one
    if (isFirstLaunch_) return true;
    return now - lastTimes_[std::size_t(turn)] >= GameConfig::Now().DELAY_SPAM_POPUP;
}

void FlowMenuActionController::NextAction() {
    const std::optional<Waiting> next = TakeNext();
    if (next) return Show(*next);
    EndVisit();
    isOver_ = true;
    if (KnowsAll()) GoOnWithNews();  // it came meanwhile
}

std::optional<FlowMenuActionController::Waiting> FlowMenuActionController::TakeNext() {
    using enum HomeTurn;
    const double now = Time::Now();
    // Paid offers come before invitations only once, right after the start.
    const auto order = isFirstLaunch_ ? std::array{ForceClaimReward, EventRewardCanClaim, IAP, EventCanJoin}
                                      : std::array{ForceClaimReward, EventRewardCanClaim, EventCanJoin, IAP};
    bool isHeldUp = false;  // something waits for the server
    for (HomeTurn turn : order) {
        auto& queue = queues_[std::size_t(turn)];
        if (queue.empty() || !CanTriggerAction(turn, now)) continue;
        if (turn != ForceClaimReward) awaitsNews_ |= !KnowsAll();  // there was still room for what it has
        if (!isFirstLaunch_) lastTimes_[std::size_t(turn)] = now;
        const auto due = std::ranges::find_if(queue, [&](const Waiting& one) {
            const bool isPutAside = turn != ForceClaimReward && dismissed_.contains(one.popup.name);
            if (isPutAside || !IsDue(*one.event, one.popup)) return false;
            if (!WaitsForServer(*one.event)) return true;
            isHeldUp = true;
            return false;
        });
        const std::optional<Waiting> next = due == queue.end() ? std::nullopt : std::optional(*due);
        // What is forced may become due later in the visit, as the server tells more. Of the others one of a kind comes, or none.
        if (turn != ForceClaimReward) queue.clear();
        else if (next) queue.erase(due);
        if (next) return next;
        if (turn == EventCanJoin && isHeldUp) break;  // no offer takes its place
    }
    return {};
}

void FlowMenuActionController::Show(const Waiting& next) {
    InFlow = true;
    Ref<FlowMenuActionController> self = this;
    const bool tellsEnd = next.popup.turn == HomeTurn::EventRewardCanClaim && EventRuns::OpenOwnPopup(*next.event);
    auto onClosed = [self, next, tellsEnd, visit = visit_, isOver = std::make_shared<bool>(false)] {
        if (!self || std::exchange(*isOver, true)) return;
        if (tellsEnd) DataManager::Instance().SaveData_Local(true);
        if (visit == self->visit_) self->OnClosed(next);
    };
    try {
        next.popup.show(onClosed);
    } catch (const std::exception& error) {
        Log::Error("Home queue, " + next.popup.name + ": " + error.what());
        onClosed();
    }
}

void FlowMenuActionController::OnClosed(const Waiting& closed) {
    const HomePopup& popup = closed.popup;
    if (popup.isCounted) ++spamCount_;
    if (popup.turn == HomeTurn::IAP) hasOffered_ = true;
    if (popup.turn == HomeTurn::EventCanJoin) dismissed_[popup.name] = Dismissed::ForThisVisit;
    // Also when something else brought up what has the reward, such as the welcome to a new season.
    for (const HomePopup& one : closed.event->popups)
        if (one.turn == HomeTurn::EventRewardCanClaim && one.name == popup.name && IsDue(*closed.event, one))
            dismissed_[one.name] = one.comesAgain ? Dismissed::ForThisVisit : Dismissed::UntilClaimed;
    NextAction();
}

}  // namespace talmo
