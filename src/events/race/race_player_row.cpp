/*
 * Draws one racer's tunnel and plays his progress. Init puts everything where the player last saw
 * it, without motion, and IncreaseProgress then builds a sequence from there to the present
 * points; so Init has to run first. Both take their positions from GetAnchorXByPoint, which keeps
 * drill, tunnel and step marks in line. currentPoint_ holds the points on display and is the start
 * of the next motion. The sequence is returned so that the popup can play all rows together, and
 * at its end the player's own row offers the prize.
 */
#include "events/race/race_player_row.h"

#include "app/players/player_name.h"
#include "app/rewards/chest_icon_rw.h"
#include "app/rewards/reward_bubble.h"
#include "data/save/data_manager.h"
#include "engine/core/templates.h"
#include "events/race/race_controller.h"
#include "events/race/race_popups.h"

namespace talmo {

DESCRIBE(RacePlayerRow)

namespace {
constexpr float kDrillHeight = -5.7f, kTunnelHeight = 120, kTunnelAhead = 58;  // the tunnel ends so far beyond the drill's middle
constexpr float kOutside = 113, kInside = -113;  // where the chest stands, from the track's end
}  // namespace

// Rows come from a pool and are used again, so whatever an earlier race may have left is set anew,
// beginning with a sequence that may still run. The claim button stays hidden here even for a
// winner; the end of IncreaseProgress shows it.
void RacePlayerRow::Init(const RacePlayerData& racer, int points, int rank, bool isLast, RacePopup& popup) {
    controller_ = &popup;
    increaseSeq_.Kill();
    isMine_ = racer.code == DataManager::Instance().User().code;
    avatarUI->Init(racer.code, racer.avatarId, racer.avatar_url, racer.frameId, racer.frameExpiration);
    nameDisplay->Init(racer.code, racer.name, 11);
    playerNameController->SetNameStyle(isMine_, racer.nameStyleData);
    bottomLine->SetActive(!isLast);
    userBoard->style = isMine_ ? myBoard : otherBoard;
    claimTmp->SetActive(isMine_);
    claimBtn->SetActive(false);

    const int maxWin = RaceController::MaxWin;
    mascotTrans->SetPosition({GetAnchorXByPoint(points), kDrillHeight});
    mascotTrans->Owner().SetActive(points < maxWin);
    drill->SetSkin(isMine_ ? "green" : "blue");
    Drill(false);
    tunnelRect->SetSize({TunnelWidth(points), kTunnelHeight});
    MarkSteps();
    ShowPoints(points);
    ShowRank(rank, isMine_, points >= maxWin);
    finishFx->Stop();
}

// `rank` is the present one, while `hasArrived` is judged by the points shown last. A racer who
// has just reached the goal therefore still has his chest outside, and IncreaseProgress slides it
// in.
void RacePlayerRow::ShowRank(int rank, bool isMine, bool hasArrived) {
    const bool hasPrize = rank < RaceController::MaxReward(), isRewarded = hasArrived && hasPrize;
    Rect& medal = *Rect::Of(rankMedal->Owner());
    rankMedal->Owner().SetActive(hasPrize);
    rankBoard->Owner().SetActive(!isRewarded);  // the chest takes its place
    rankMedal->touchable = true;
    goalFlag->SetActive(!hasPrize);
    medal.SetPosition({isRewarded ? kInside : 0, medal.position.y});
    rewardTrans->SetPosition({isRewarded ? kInside : kOutside, rewardTrans->position.y});
    // Ranks outside the list are drawn to its nearest end: with three medals, -1 gives the first
    // and 7 the third. The list needs at least one sprite, as size() - 1 would wrap round at 0.
    rankMedal->sprite = medals[std::min(std::size_t(std::max(0, rank)), medals.size() - 1)];
    rankBoard->style = isMine ? myRankBoard : rank >= 0 && rank < std::ssize(rankBoards) ? rankBoards[std::size_t(rank)] : otherRankBoard;
    const auto reward = RaceController::GetRaceRewardDataByConfig(rank);
    chestIconRW->Init(reward ? &*reward : nullptr, isMine ? ChestState::IdleAnim : ChestState::Idle);
}

// Splits the track between the margins into MaxWin equal steps. On a track 1000 wide with 5 levels
// a step is (1000 - 231 - 214) / 5 = 111, so 3 points stand at 231 + 333 = 564. The lower bound of
// 1 keeps a MaxWin of 0 from dividing by zero.
float RacePlayerRow::GetAnchorXByPoint(int points) {
    const int maxWin = std::max(1, RaceController::MaxWin);
    return marginLeft + (rowTrans->Width() - marginLeft - marginRight) / float(maxWin) * float(std::clamp(points, 0, maxWin));
}

// Ends a little beyond the drill, at 564 + 58 = 622 in the example above, but with all points the
// tunnel takes the whole track.
float RacePlayerRow::TunnelWidth(int points) {
    return points >= RaceController::MaxWin ? rowTrans->Width() : GetAnchorXByPoint(points) + kTunnelAhead;
}

void RacePlayerRow::MarkSteps() {
    for (GameObject* mark : steps->Children()) Destroy(mark);
    // The goal gets no mark: 5 levels make marks at 1 to 4.
    for (int point = 1; point < RaceController::MaxWin; ++point)
        Rect::Of(*Templates::Create("events/race/step", steps))->SetPosition({GetAnchorXByPoint(point), 0});
}

void RacePlayerRow::ShowPoints(int points) {
    currentPoint_ = points;
    pointTmp->text = std::to_string(points);
}

void RacePlayerRow::Drill(bool drills) {
    drill->Play(drills ? "khoan" : "idle", true);
    if (drills) earth->Restart();
    else earth->Stop();
}

// Example with 5 levels, from 2 to 5 points, no delay and a prize left: the drill runs 3 * 0.5 =
// 1.5 s, drives out until 1.8 s, and the chest slides in until 2.1 s, with finishFx at 1.95 s.
// `at` carries the start of the next part. Fewer points than shown count as no gain, and nothing
// moves back.
Tween RacePlayerRow::IncreaseProgress(float delay, int points, int rank) {
    const int gained = std::max(0, points - currentPoint_);
    // Who had already arrived when the row was set up has gained nothing and doesn't drive out
    // again.
    const bool isFinished = points >= RaceController::MaxWin, drivesOut = isFinished && gained > 0;
    const bool isRewarded = isFinished && rank < RaceController::MaxReward();
    const float duration = increaseDuration * float(gained);
    float at = delay + duration;

    increaseSeq_.Kill();
    increaseSeq_ = Tween::Sequence(this).SetRealTime();
    if (gained > 0) {
        const float x = GetAnchorXByPoint(points);
        increaseSeq_.InsertCall(delay, [this] { Drill(true); });
        // ShowPoints also writes currentPoint_, so the getter follows the number on display.
        increaseSeq_.Insert(delay, Tween::To(this, [this] { return currentPoint_; }, [this](int shown) { ShowPoints(shown); }, points, duration).SetEase(Ease::Linear));
        // Drill and tunnel share start, duration and easing, so the tunnel's end keeps its
        // distance ahead of the drill.
        increaseSeq_.Insert(delay, Tween::MoveRect(mascotTrans, Axis::X, x, duration).SetEase(Ease::Linear));
        increaseSeq_.Insert(delay, Tween::Resize(tunnelRect, {x + kTunnelAhead, kTunnelHeight}, duration).SetEase(Ease::Linear));
        increaseSeq_.InsertCall(at, [this] { Drill(false); });
    }
    if (drivesOut) {
        const float end = rowTrans->Width();
        increaseSeq_.Insert(at, Tween::MoveRect(mascotTrans, Axis::X, end + marginLeft, finishDuration).SetEase(finishCurve));
        increaseSeq_.Insert(at, Tween::Resize(tunnelRect, {end, kTunnelHeight}, finishDuration).SetEase(finishCurve));
        at += finishDuration;
    }
    if (isRewarded) {
        // Takes effect at once, not when the chest moves; the next Init makes the medal touchable
        // again.
        rankMedal->touchable = false;
        increaseSeq_.InsertCall(at, [this] { rankBoard->Owner().SetActive(false); });
        increaseSeq_.Insert(at, Tween::MoveRect(rewardTrans, Axis::X, kInside, rwDuration).SetEase(rwCurve));
        increaseSeq_.Insert(at, Tween::MoveRect(rankMedal, Axis::X, kInside, rwDuration).SetEase(rwCurve));
        if (drivesOut) increaseSeq_.InsertCall(at + rwDuration / 2, [this] { finishFx->Restart(); });
        // Also reached by a racer who had arrived before, for whom the chest is already inside;
        // that is how a reopened popup gets its claim button back.
        increaseSeq_.OnComplete([this] {
            claimBtn->SetActive(isMine_);
            if (isMine_) controller_->ShowDriver(true);
        });
    }
    return increaseSeq_;
}

void RacePlayerRow::OnClaim() { controller_->OnClaimReward(*chestIconRW); }

// Shows nothing while the chest icon is switched off or has no rewards.
void RacePlayerRow::OnViewReward() {
    const auto& rewards = chestIconRW->MultipleReward().rewardDatas;
    if (chestIconRW->Owner().IsActiveSelf() && !rewards.empty()) BubbleManager::ShowRewardBubble(rankMedal->Owner(), rewards);
}

}  // namespace talmo
