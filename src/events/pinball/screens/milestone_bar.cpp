/*
 * Plays back a pull whose results are already in the record; nothing is paid here. One sequence
 * fills the bar for each milestone passed and shows its prize when the bar is full, either as
 * balls flying to the counter or as a popup, with or without a candy. A popup pauses that
 * sequence, so later milestones wait until it closes. Init ends a running show and sets the bar
 * straight from the record.
 */
#include "events/pinball/screens/milestone_bar.h"

#include "app/rewards/claim_toast_reward.h"
#include "app/rewards/reward_popup.h"
#include "engine/ui/rect.h"
#include "events/pinball/screens/candy_opening.h"
#include "events/pinball/screens/reward_ladder.h"
#include "events/pinball/screens/ticket_flight.h"

namespace talmo {

DESCRIBE(MilestoneBar)

namespace {

constexpr float kFill = 0.5f;

}  // namespace

// --- The bar ----------------------------------------------------------------------------------------

void MilestoneBar::ShowCount(int points, int target) {
    // Remembered so that the next fill starts from the number on screen, since the record has
    // already moved on by then.
    shown_ = points;
    progressTmp->text = std::to_string(points) + "/" + std::to_string(target);
}

void MilestoneBar::Init() {
    Stop();
    const PinBallData& data = PinBallController::Data();
    ShowCount(data.score, data.currentMileStones);
    // 300 of 600 points make half the width, 390 of 780. The max keeps a milestone of 0 from
    // dividing by zero.
    fillProgress->size.x = std::min(fillSizeX, float(data.score) * fillSizeX / float(std::max(1, data.currentMileStones)));
    pinBallRewardRowUI->Owner().SetLocalScale(PinBallController::NotReachedMaxProgressYet() ? 1 : 0);
    ShowPrize(*pinBallRewardRowUI, data.progress);
}

// Killing the sequences leaves things as they were in mid-flight, so the candy and the flying
// balls are hidden here as well.
void MilestoneBar::Stop() {
    for (Tween* running : {&onFillSeq_, &rowSeq_, &ballSeq_}) running->Kill();
    candyOpening->Stop();
    ballFlyParent->SetActive(false);
}

void MilestoneBar::Fill(float at, int from, int to, int target, int milestone) {
    const Vec2 full{float(to) * fillSizeX / float(std::max(1, milestone)), fillProgress->size.y};
    onFillSeq_.Insert(at, Tween::Resize(fillProgress, full, kFill))
        .Insert(at, Tween::To(this, [from] { return from; }, [this, target](int points) { ShowCount(points, target); }, to, kFill));
}

void MilestoneBar::OnFillProgress(const PinBallPull& pull, std::function<void()> onComplete) {
    const PinBallData& after = pull.after;
    // The index of the oldest milestone passed: progress 5 with two passed gives 3, and prizes 3
    // and 4 are shown in that order.
    const int passed = int(pull.milestones.size()), first = after.progress - passed;
    onFillSeq_.Kill();
    onFillSeq_ = Tween::Sequence(this);
    float at = 0;
    const auto empty = [&] {
        onFillSeq_.Insert(at, Tween::Resize(fillProgress, {0, fillProgress->size.y}, resetFillDur));
        at += resetFillDur;
    };
    // Times are laid out in advance. With the default durations the first bar is full at 0.5 and
    // shows its prize, the next round begins at 1.6, the bar is empty at 1.9 and full again at
    // 2.4.
    for (int i = 0; i < passed; ++i) {
        if (i > 0) empty();
        const int milestone = pull.milestones[std::size_t(i)];
        Fill(at, i == 0 ? shown_ : 0, milestone, milestone, milestone);
        onFillSeq_.InsertCall(at + kFill, [this, index = first + i] { ShowReward(index); });
        at += kFill + delayFullFill + scaleRewardDur;
    }
    // The bar stays full once there is nothing more to win.
    if (passed > 0 && after.progress < PinBallController::GetMaxProgress()) empty();
    // Last comes the score left over, measured against the new milestone. With none passed, this
    // is the only fill and starts from the number shown.
    if (passed == 0 || after.progress < PinBallController::GetMaxProgress())
        Fill(at, passed > 0 ? 0 : shown_, after.score, after.currentMileStones, after.currentMileStones);
    onFillSeq_.OnComplete(std::move(onComplete));
}

// --- Prizes, which are paid already -----------------------------------------------------------------

void MilestoneBar::ShowReward(int index) {
    const auto rewards = PinBallController::GetPinBallRewardDatas(index);
    if (!rewards) return;
    if (const RewardData* balls = rewards->GetBallReward()) FlyBalls(balls->quantity, index + 1);
    else Present(*rewards, index + 1);
}

void MilestoneBar::FlyBalls(int quantity, int next) {
    const auto placeOf = [this](GameObject& thing) { return ballFlyParent->ToLocal(thing.Position()); };
    GameObject& row = pinBallRewardRowUI->Owner();
    const Vec3 start = placeOf(*ballRwRect);
    ballFlyParent->SetActive(true);
    ballFlyRect->SetActive(true);
    ballFlyRect->SetLocalPosition(start);
    ballFlyRect->SetLocalScale(1);
    ballFlyTmp->text = "x" + std::to_string(quantity);
    row.SetLocalScale(0);

    ballSeq_.Kill();
    ballSeq_ = Tween::Sequence(this);
    // The balls curve to the origin of ballFlyParent, growing to double size, and rest there
    // before they leave for the counter.
    ballSeq_.Insert(0, Tween::MoveLocal(ballFlyRect, {Bezier::Bent(start, Vec3(0), A2, B2)}, ballFlyToMidDur))
        .Insert(0, Tween::Scale(ballFlyRect, 2, ballFlyToMidDur));
    // The row is at scale 0 by now, so the next prize is put in unseen and then grows. After the
    // last prize it stays hidden.
    if (next < PinBallController::GetMaxProgress()) {
        ShowPrize(*pinBallRewardRowUI, next);
        ballSeq_.Insert(scaleRewardDur, Tween::Scale(row, 1, scaleRewardDur));
    }
    // By default they leave at 1.4 and land at 1.9. The main sequence is not paused meanwhile, and
    // its next prize comes 1.9 seconds after this one. A longer flight could be killed by the
    // following one before onBalls is called.
    const float leaves = ballFlyToMidDur + ballIdleAtMidDur;
    ballSeq_.Insert(leaves, Tween::MoveLocal(ballFlyRect, placeOf(*ballDesRect), ballFlyToDesDur).SetEase(Ease::InBack))
        .Insert(leaves, Tween::Scale(ballFlyRect, 0.7f, ballFlyToDesDur).SetEase(Ease::InBack))
        .OnComplete([this, quantity] {
            ballRewardPtc->Restart();
            ballFlyParent->SetActive(false);
            if (onBalls) onBalls(quantity);
        });
}

void MilestoneBar::ChangeRow(int next) {
    rowSeq_.Kill();
    rowSeq_ = Tween::Sequence(this);
    // The prize changes only once the row has shrunk to nothing, so the swap is not seen.
    rowSeq_.Append(Tween::Scale(pinBallRewardRowUI, 0, scaleRewardDur).SetEase(Ease::InBack)).AppendCall([this, next] {
        fillRewardPtc->Restart();
        if (next < PinBallController::GetMaxProgress()) ShowPrize(*pinBallRewardRowUI, next);
    });
    if (next < PinBallController::GetMaxProgress()) rowSeq_.Append(Tween::Scale(pinBallRewardRowUI, 1, scaleRewardDur));
}

// The bar goes on once the player has closed the popup with the prize.
void MilestoneBar::Present(const PinBallMultipleRewardData& rewards, int next) {
    const MultipleRewardData prize = rewards.ToMultipleRewardData();
    if (prize.rewardDatas.empty()) return ChangeRow(next);
    // Paused before the candy starts, so the wait covers both its opening and the popup. Only the
    // popup's closing resumes the sequence.
    onFillSeq_.Pause();
    // Takes the prize by value, because the candy calls this long after Present has returned.
    const auto present = [this, prize] {
        RewardPopup& popup = RewardPopup::PresentBundle(prize, RewardTitleType::None, {.disAppearItems = true});
        // The popup may outlive the bar, so the callback holds a Ref and checks it before
        // resuming.
        popup.beforOnClose = [self = Ref(this)] {
            if (self) self->onFillSeq_.Resume();
        };
    };
    if (rewards.candyType != 0) candyOpening->OnClaimCandy(rewards.Candy(), present);
    else present();
    claimToastReward->OnClaim(prize.rewardDatas, [this, next] { ChangeRow(next); });
}

}  // namespace talmo
