/*
 * Draws the bar towards the next milestone and plays the points that the home screen hasn't shown
 * yet. RefreshUIWithAnimation fills the bar up to one milestone at most; if that is reached, Claim
 * opens the popup, and closing the popup starts the next round until nothing is left to play. The
 * file-wide filling overrides the controller's score meanwhile, for every bar that asks Now. The
 * controller is told of the progress when a fill has ended, so a fill that is broken off can be
 * played again.
 */
#include "events/golden_treasure/golden_treasure_progress.h"

#include "app/popups/popups_loader.h"
#include "app/rewards/chest_icon_rw.h"
#include "app/rewards/reward_bubble.h"
#include "app/rewards/reward_places.h"
#include "app/widgets/lock_action_manager.h"
#include "app/widgets/place_in.h"
#include "engine/core/listening.h"
#include "engine/ui/controls.h"
#include "events/golden_treasure/golden_treasure_controller.h"
#include "net/events/live_event.h"

namespace talmo {

DESCRIBE(GoldenTreasurePrize)
DESCRIBE(GoldenTreasureProgress)
DESCRIBE(ClaimGoldenTreasureRewardPopup)

namespace {

using Treasure = GoldenTreasureController;

// While the bar fills up, the milestone stays the same to the brim.
struct Filling {
    int milestone;
    float score;
};
std::optional<Filling> filling;

constexpr float kHurry = 3;  // after a touch

int RequiredBefore(int milestone) { return milestone > 0 ? Treasure::MilestoneData()[std::size_t(milestone - 1)].require : 0; }

}  // namespace

// --- What a milestone brings ------------------------------------------------------------------------

void GoldenTreasurePrize::Init(int milestone) {
    const auto& all = Treasure::MilestoneData();
    const bool isKnown = milestone >= 0 && milestone < std::ssize(all);
    const GoldenTreasureMilestoneData data = isKnown ? all[std::size_t(milestone)] : GoldenTreasureMilestoneData();
    const MultipleRewardData bundle = data.InChest();
    // Several rewards need a chest even if the data names none. A milestone outside the list
    // counts as one without rewards: no chest bundle, and the single reward is hidden.
    const bool isChest = data.chest != 0 || data.rewards.size() > 1;
    inChest_ = isChest ? RewardPlaces::ByType(data.rewards) : std::vector<RewardData>();
    chest->Init(isChest ? &bundle : nullptr, ChestState::Idle);
    reward->Owner().SetActive(!isChest && !data.rewards.empty());
    if (reward->Owner().IsActiveSelf()) reward->Init(data.rewards[0], "x");
}

void GoldenTreasurePrize::ViewRewards() {
    // For a single reward inChest_ is empty, so a touch shows no bubble.
    if (!inChest_.empty()) BubbleManager::ShowRewardBubble(chest->Owner(), inChest_);
}

// --- The bar ----------------------------------------------------------------------------------------

Words GoldenTreasureProgress::Step::Count() const {
    return std::to_string(int(std::lround(score))) + "/" + std::to_string(required);
}

// Milestones count from the edition's start, the bar from the milestone before. With milestones at
// 10 and 25, a score of 18 gives 8/15. Once all are reached the last one stays, and the clamp
// keeps it at 15/15. The minimum of 1 keeps Share from dividing by zero.
GoldenTreasureProgress::Step GoldenTreasureProgress::Now() {
    const auto& all = Treasure::MilestoneData();
    if (all.empty()) return {};
    const float score = filling ? filling->score : float(Treasure::ShownScore());
    const int next = filling ? filling->milestone : Treasure::GetNextMilestoneIndex(int(score));
    const int milestone = next >= 0 ? next : int(all.size()) - 1;
    const int before = RequiredBefore(milestone), required = std::max(1, all[std::size_t(milestone)].require - before);
    return {milestone, std::clamp(score - float(before), 0.f, float(required)), required};
}

void GoldenTreasureProgress::ResetUI() {
    const Step now = Now();
    if (now.milestone < 0) return;
    // The controller may know of a complete ladder before the home bar has played it; the tick
    // waits for that.
    const bool isComplete = Treasure::IsCompleteEvent() && !Treasure::HasAnimation();
    slider->SetSilently(now.Share());
    progressTmp->text = now.Count();
    prize->Owner().SetActive(!isComplete);
    if (tick) tick->SetActive(isComplete);
    // This runs at every step of a fill, and the prize needn't be set up again each time.
    if (!isComplete && !fill_.IsActive()) prize->Init(now.milestone);
}

void GoldenTreasureProgress::OnEnable() {
    if (plays) home_ = this;
    ListenWhileEnabled(LiveEvents::changed, this, &GoldenTreasureProgress::ResetUI);
    ResetUI();
}

void GoldenTreasureProgress::OnDisable() {
    if (!plays) return;
    fill_.Kill();  // it begins anew when the player is back
    filling.reset();
    LockTouches(false);
}

void GoldenTreasureProgress::OnUpdate() {
    // Touches hurry the fill just while they are locked; otherwise the player is free to use them
    // for something else.
    if (locks_ && Input::WentDown()) fill_.SetSpeed(kHurry);
}

// Nothing may come between a full bar and its reward.
void GoldenTreasureProgress::LockTouches(bool lock) {
    LockActionManager* manager = LockActionManager::Instance();
    // Acting on changes alone keeps Lock and Unlock in pairs, so OnDisable may unlock without
    // knowing whether a lock is held.
    if (std::exchange(locks_, lock) == lock || !manager) return;
    if (lock) manager->Lock();
    else manager->Unlock();
}

void GoldenTreasureProgress::PlayAtHome(std::function<void()> onComplete) {
    // Without an active home bar nothing can be played, so everything is released and the caller
    // goes on at once.
    if (home_ && home_->Owner().IsActive()) return home_->RefreshUIWithAnimation(std::move(onComplete));
    Treasure::ReleaseAll();
    onComplete();
}

void GoldenTreasureProgress::RefreshUIWithAnimation(std::function<void()> onComplete) {
    const int from = Treasure::ShownScore(), milestone = Treasure::GetNextMilestoneIndex(from);
    // Also the end of the rounds that Claim starts.
    if (!Treasure::HasAnimation() || milestone < 0) {
        Treasure::ReleaseAll();
        LiveEvents::changed.RaiseGuarded();  // a complete ladder takes the bar away
        return onComplete();
    }
    const int required = Treasure::MilestoneData()[std::size_t(milestone)].require;
    // One round stops at the milestone. With milestones at 10, 25 and 40, 8 shown and 30 banked,
    // the rounds go from 8 to 10, 10 to 25 and 25 to 30; the first two end in a claim. By the
    // default durations they take 0.4, 1 and 1 seconds, as the third field caps the time.
    const int to = std::min(Treasure::BankedScore(), required);
    const bool isReached = to == required;
    LockTouches(isReached);
    fill_.Kill();
    filling = {milestone, float(from)};
    // Has to come after the old fill is killed and before the new one starts, because ResetUI sets
    // up the prize only while no fill is active.
    ResetUI();
    fill_ = Tween::Sequence(this).SetRealTime();
    fill_.Insert(delayFill, Tween::To(this, [] { return filling->score; }, [this](float score) {
        filling->score = score;
        ResetUI();
    }, float(to), std::min(maxFillDur, fillDurPerPoint * float(to - from))));
    fill_.OnComplete([this, to, milestone, isReached, onComplete] {
        // From here on the points count as shown. On a claim, filling stays set, so that the bar
        // remains full behind the popup instead of moving to the next milestone.
        Treasure::Play(to);
        if (isReached) return Claim(milestone, onComplete);
        filling.reset();
        ResetUI();
    });
    if (!isReached) onComplete();  // whoever wants to play on needn't wait for it
}

void GoldenTreasureProgress::Claim(int milestone, std::function<void()> onComplete) {
    auto& popup = Popups::Get<ClaimGoldenTreasureRewardPopup>();
    LockTouches(false);
    popup.ShowReward(milestone, prize->Owner());
    prize->Owner().SetActive(false);
    // The bar may be gone when the popup closes; the caller is still told then, so that it doesn't
    // wait forever.
    popup.onCloseAction = [self = Ref(this), onComplete] {
        filling.reset();
        if (self) self->RefreshUIWithAnimation(onComplete);
        else onComplete();
    };
}

// --- Claiming ---------------------------------------------------------------------------------------

void ClaimGoldenTreasureRewardPopup::ShowReward(int milestone, const GameObject& from) {
    // The bar's prize and the flying one have different parents, so its place is converted into
    // the space in which the flight moves.
    home_ = PlaceIn(*prize->Owner().Parent(), from);
    prize->Owner().SetActive(false);
    onShowCompleteAction = [this, milestone] { Fly(milestone); };
    OnShow();
}

// With the default durations the prize arrives at 0.75 s, rests until 1.25, and has shrunk away at
// 1.45. The next milestone's prize then grows until 1.65 and is back on the bar at 2.4. After the
// last milestone there is no next prize, and the popup closes at 1.45.
void ClaimGoldenTreasureRewardPopup::Fly(int milestone) {
    GameObject& flying = prize->Owner();
    flying.SetActive(true);
    flying.SetLocalPosition(home_);
    flying.SetLocalScale(1);
    prize->Init(milestone);

    const Vec3 middle = PlaceIn(*flying.Parent(), middleTrans->Owner());
    const Bezier out = Bezier::Bent(home_, middle, A, B), back = Bezier::Bent(middle, home_, A, B);
    const float claimed = moveDuration + idleDuration, gone = claimed + scaleDuration;
    showSeq_.Kill();
    showSeq_ = Tween::Sequence(this).SetRealTime();
    showSeq_.Insert(0, Tween::MoveLocal(prize, std::vector{out}, moveDuration).SetEase(Ease::OutBack))
        .Insert(0, Tween::Scale(prize, 2, moveDuration).SetEase(Ease::OutBack))
        .Insert(claimed, Tween::Scale(prize, 0, scaleDuration).SetEase(Ease::InBack))
        .InsertCall(claimed, [milestone] { Treasure::ReleaseRewards(milestone); });
    if (const int next = milestone + 1; next < std::ssize(Treasure::MilestoneData()))
        showSeq_.InsertCall(gone, [this, next] { prize->Init(next); })
            .Insert(gone, Tween::Scale(prize, 2, scaleDuration).SetEase(Ease::OutBack))
            .Insert(gone + scaleDuration, Tween::MoveLocal(prize, std::vector{back}, moveDuration).SetEase(Ease::InBack))
            .Insert(gone + scaleDuration, Tween::Scale(prize, 1, moveDuration).SetEase(Ease::InBack));
    showSeq_.OnComplete([this] { OnClose(); });
}

void ClaimGoldenTreasureRewardPopup::OnUpdate() {
    if (Input::WentDown()) showSeq_.SetSpeed(kHurry);
}

void ClaimGoldenTreasureRewardPopup::ShowSample() {
    onShowCompleteAction = [this] { Fly(2); };
    OnShow();
}

}  // namespace talmo
