/*
 * Shows the invitation and the ranking, and plays the climb of the player's row. Opening the
 * ranking puts up the loading view and requests the data; when it arrives, the rows are filled and
 * the player's rank is compared with the one he last saw. Either his row is marked at once or it
 * climbs first, with lockGo shown meanwhile. The step that follows unlocks the popup or, after the
 * tournament's end, claims the chest or finishes without one. Rows are reused, so each filling
 * starts by putting them back.
 */
#include "events/star_tournament/star_tournament_popups.h"

#include "app/countdowns/time_count_down_format_dhm.h"
#include "app/players/avatar_ui.h"
#include "app/popups/popups_loader.h"
#include "app/rewards/chest_icon_rw.h"
#include "app/rewards/reward_popup.h"
#include "app/toasts/notify.h"
#include "data/catalogue/item_config.h"
#include "data/save/data_manager.h"
#include "engine/core/listening.h"
#include "engine/picture/particles.h"
#include "events/star_tournament/star_tournament_controller.h"
#include "foundation/time/system_real_time.h"
#include "net/events/live_event.h"

namespace talmo {

DESCRIBE(StarTournamentJoinPopup)
DESCRIBE(StarTournamentPlayerRow)
DESCRIBE(StarTournamentPopup)

namespace {

using Star = StarTournamentController;

// The status keeps its default 0, so the sample is an event that may be joined, with 108,000,000
// ms or 30 hours left.
void TakeSample() {
    SCGetStarTournamentStatus status;
    status.timeLeft = 108'000'000;
    Star::TakeStatus(status);
}

// Three empty rewards are enough to fill up to three top rows, since only their number is used.
// The phase has 18,720,000 ms left, which is 5 hours and 12 minutes.
StarTournamentData SampleTournament() {
    StarTournamentData data;
    data.timeLeftOfPhase = 18'720'000;
    data.rewards.resize(3);
    const std::pair<const char*, int> players[] = {{"Luna", 148}, {"Bao", 131}, {"Leo", 117}, {"Hopper", 102}, {"Tiger", 96},
                                                   {"You", 88}, {"Koa", 81}, {"Truffle the Pig", 74}, {"Stella", 69}, {"Max", 12}};
    for (const auto& [name, score] : players) {
        StarTournamentPlayerData player;
        player.rank = int(data.playersData.size());
        // The sixth record gets the user's own code, so that GetMyData finds it; the others get
        // their place from 1.
        player.code = player.rank == 5 ? DataManager::Instance().User().code : player.rank + 1;
        player.name = name;
        player.avatarId = player.rank % 7;
        player.score = score;
        data.playersData.push_back(player);
    }
    return data;
}

}  // namespace

// --- Joining ----------------------------------------------------------------------------------------

void StarTournamentJoinPopup::GoOn() { GoOnTo(Popups::Get<StarTournamentPopup>()); }

void StarTournamentJoinPopup::ShowSample() {
    TakeSample();
    OnShow();
}

// --- Rows -------------------------------------------------------------------------------------------

void StarTournamentPlayerRow::Show(const StarTournamentPlayerData& player, std::optional<MultipleRewardData> reward) {
    Owner().SetActive(true);
    // Asked before the reward is moved into Init, after which it can't be relied on.
    const bool hasReward = reward.has_value();
    Init({{player.code, player.name, player.avatarId, player.avatar_url, player.frameId, player.frameExpire, player.nameStyle},
          player.rank + 1, player.score, std::move(reward)});
    if (hasReward && rewardIcon) rewardIcon->SetAnim(ChestState::IdleAnim);
    // The row may have been the player's at the last filling, so his marks go off here and
    // MarkMyRow sets them anew.
    arrow->SetActive(false);
    podium->SetActive(false);
}

void StarTournamentPlayerRow::IdleMyRow() {
    arrow->SetActive(true);
    podium->SetActive(true);
}

// --- The tournament -----------------------------------------------------------------------------------

void StarTournamentPopup::OnCreate() {
    InGamePopupBase::OnCreate();
    // The places are read once, before a climb has moved a row. PutRowsBack and MoveRowUp rely on
    // them as the resting places.
    for (const auto& row : overTop3PlayerRows) overTop3Pos_.push_back(Rect::Of(row->Owner())->position);
}
void StarTournamentPopup::OnEnable() {
    ListenWhileEnabled(Star::OnTournamentData, this, &StarTournamentPopup::OnGetDataSuccess);
    ListenWhileEnabled(LiveEvents::changed, this, &StarTournamentPopup::CloseWithoutTournament);
}

void StarTournamentPopup::OnShow() {
    InGamePopupBase::OnShow();
    loadingGo->SetActive(true);
    dataGo->SetActive(false);
    eventCountDown->StartCountDown(Star::GetTimeLeft());
    // A showing that was closed in the middle of a climb or a claim may have left the lock on.
    Unlock();
    CSGetStarTournamentData().Send();
}

void StarTournamentPopup::OnClose() {
    InGamePopupBase::OnClose();
    LiveEvents::changed.RaiseGuarded();
}

// The order counts. The status is set to 1 first, or TakeTournament would see a step from 0 to 1
// and clear LastRank. The popup is shown before the data comes, because OnGetDataSuccess ignores
// data while it is hidden. The row then climbs from rank 8 to rank 5.
void StarTournamentPopup::ShowSample() {
    TakeSample();
    Star::EventStatus = 1;
    Star::LastRank = 8;
    OnShow();
    Star::TakeTournament(SampleTournament());
}

void StarTournamentPopup::OnGetDataSuccess() {
    if (!IsShowing()) return;
    loadingGo->SetActive(false);
    dataGo->SetActive(true);
    const StarTournamentPlayerData* me = Star::GetMyData(Star::Data);
    if (!me || me->rank < 0 || Star::Data->rewards.empty()) return;
    // Data that comes while a claim is under way must not start the last step a second time.
    if (Star::IsClaiming(me->rank)) return;  // its answer is on its way

    const std::int64_t phaseLeft = Star::GetPhaseTimeLeft();
    const bool isFinished = phaseLeft <= 0, hasReward = Star::GetMyRewardData(Star::Data).has_value();
    ruleGo->SetActive(!isFinished);
    congraGo->SetActive(isFinished && hasReward);
    loseGo->SetActive(isFinished && !hasReward);
    eventCountDown->StartCountDown(Star::GetTimeLeft());
    // The callback requests the data again, and its arrival runs this method once more with the
    // new time.
    phaseCountDown->CountDownWhileLeft(phaseLeft, [] { CSGetStarTournamentData().Send(); });
    // From here on the popup is locked; the step given to InitToShow is responsible for unlocking
    // it.
    lockGo->SetActive(true);
    InitToShow(*Star::Data, me->rank, isFinished ? &StarTournamentPopup::CheckAndFinishTour : &StarTournamentPopup::Unlock);
}

// Its chest was claimed on another device.
void StarTournamentPopup::CloseWithoutTournament() {
    // Only a popup that still waits for its data closes. FinishTour also sets the status to 0 and
    // raises changed, but by then loadingGo is off and the ranking stays open.
    if (!IsShowing() || !loadingGo->IsActive() || Star::EventStatus != 0) return;
    // Off before OnClose, which raises changed again: the test above then stops a second round.
    loadingGo->SetActive(false);
    OnClose();
}

void StarTournamentPopup::Unlock() { lockGo->SetActive(false); }

// The sequence is killed first, so that it can't move a row afterwards. Rows that were passed have
// tweens of their own outside of it, hence KillAll for each. A pop that was cut short may have
// left infoTrans at scale 0.
void StarTournamentPopup::PutRowsBack() {
    showSeq_.Kill();
    for (std::size_t i = 0; i < overTop3Pos_.size(); ++i) {
        GameObject& row = overTop3PlayerRows[i]->Owner();
        Tween::KillAll(row);
        Rect::Of(row)->SetPosition(overTop3Pos_[i]);
        row.SetLocalScale(1);
    }
    for (const auto& row : top3PlayerRows) row->infoTrans->SetLocalScale(1);
    appearRowFx->StopNow();
}

void StarTournamentPopup::InitToShow(const StarTournamentData& data, int rank, Step next) {
    PutRowsBack();
    // LastRank is replaced at once, so a climb that is interrupted isn't played again.
    const int oldRank = std::exchange(Star::LastRank, rank), top = int(top3PlayerRows.size());
    rank_ = rank;
    const int lastRow = std::min(top + int(overTop3PlayerRows.size()), int(data.playersData.size())) - 1;
    // A smaller rank is better, and an oldRank of -1 never counts as a climb. With three top rows,
    // seven below and ten players, lastRow is 9: from 8 to 5 the row climbs. From 12 to 5 it
    // doesn't, because it had no row to start from, while a climb into the top three may start
    // anywhere.
    const bool isOnTop = rank < top, hasClimbed = oldRank > rank && (isOnTop || oldRank <= lastRow);
    // For a climb within the column the rows first show the old order, and Pass changes them one
    // by one. In the other cases the new order is filled in directly.
    InitData(hasClimbed && !isOnTop ? GetOldPlayerDatas(data.playersData, rank, oldRank) : data.playersData, int(data.rewards.size()));
    if (!hasClimbed) {
        MarkMyRow(rank);
        return (this->*next)();
    }

    // Hidden right away, so that the row isn't seen before its pop begins.
    if (isOnTop) top3PlayerRows[std::size_t(rank)]->infoTrans->SetLocalScale(0);
    // May run after this method has returned, so it captures values and not data, which is only a
    // reference.
    const auto climb = [this, rank, oldRank, top, isOnTop, next] {
        constexpr float kPop = 0.5f;
        showSeq_ = isOnTop ? Tween::Sequence(this).SetRealTime() : MoveRowUp(oldRank - top, rank - top);
        if (isOnTop) showSeq_.Insert(0, Tween::Scale(top3PlayerRows[std::size_t(rank)]->infoTrans, 1, kPop).SetEase(Ease::OutBack));
        showSeq_.InsertCall(isOnTop ? kPop : ClimbDuration(oldRank - rank), [this, rank, oldRank, isOnTop, next] {
            MarkMyRow(isOnTop ? rank : oldRank);  // the row that has climbed is still the same one
            if (isOnTop) SparkleAt(top3PlayerRows[std::size_t(rank)]->avatar->Owner());
            (this->*next)();
        });
    };
    if (CompleteShow()) climb();
    else onShowCompleteAction = climb;
}

// A player below the last row has nothing to mark, and both tests fail for him.
void StarTournamentPopup::MarkMyRow(int rank) {
    const int top = int(top3PlayerRows.size()), below = rank - top;
    if (rank < top) top3PlayerRows[std::size_t(rank)]->IdleMyRow();
    else if (below < std::ssize(overTop3PlayerRows)) overTop3PlayerRows[std::size_t(below)]->IdleMyRow();
}

// The sizes are signed on purpose: with fewer players than top rows, count - top is negative and
// the second loop doesn't run.
void StarTournamentPopup::InitData(const Players& players, int prizes) {
    const int top = int(top3PlayerRows.size()), count = int(players.size());
    for (int i = 0; i < std::min({top, count, prizes}); ++i) {
        const auto& player = players[std::size_t(i)];
        top3PlayerRows[std::size_t(i)]->Show(player, Star::GetStarTournamentRewardDataByConfig(i));
    }
    for (int i = 0; i < std::min(int(overTop3PlayerRows.size()), count - top); ++i)
        overTop3PlayerRows[std::size_t(i)]->Show(players[std::size_t(i + top)], std::nullopt);
}

// Everybody has the rank of the place on which he stood.
StarTournamentPopup::Players StarTournamentPopup::GetOldPlayerDatas(Players players, int rank, int oldRank) {
    // From 8 to 5, the player at index 5 goes to index 8 and those at 6, 7 and 8 move up to 5, 6
    // and 7. This needs rank < oldRank < players.size(), which hasClimbed ensures. The list is a
    // copy, so Data keeps the new order.
    std::rotate(players.begin() + rank, players.begin() + rank + 1, players.begin() + oldRank + 1);
    for (std::size_t i = 0; i < players.size(); ++i) players[i].rank = int(i);
    return players;
}

// Until the row lands. It still settles while the player may go on.
float StarTournamentPopup::ClimbDuration(int places) const {
    // With the default durations, three places take 0.6 + 0.3 + 0.3 = 1.2 seconds.
    return moveDuration * float(places) + scaleDuration + 3 * pickIdleDuration;
}

// With the default durations and three places, the row is lifted until 0.3 s, travels from 0.4 to
// 1.0 s and is set down from 1.1 to 1.4 s; the sparkle comes at 1.2 s. Both indices count within
// the column, and from must be greater than to.
Tween StarTournamentPopup::MoveRowUp(int from, int to) {
    StarTournamentPlayerRow& climber = *overTop3PlayerRows[std::size_t(from)];
    GameObject& row = climber.Owner();
    const auto height = [this](int place) { return overTop3Pos_[std::size_t(place)].y; };
    const float travel = moveDuration * float(from - to), lifted = scaleDuration + pickIdleDuration, landed = ClimbDuration(from - to), settle = landed - pickIdleDuration;
    // Shared, because the lambda is copied into the tween and its count has to last from one
    // update to the next.
    const auto next = std::make_shared<int>(from - 1);  // the row to pass
    const auto passUpTo = [this, &climber, next, to](float reached) {
        // A loop, since one update may carry the row past several others. The travel ends
        // pickOffsetY above the target, so the row at to is passed as well. From 5 to 2 it passes
        // 4, 3 and 2.
        for (; *next >= to && reached >= overTop3Pos_[std::size_t(*next)].y; --*next) Pass(climber, *next);
    };

    // The last sibling is drawn over the others, so the row climbs in front of them.
    row.SetAsLastSibling();
    Tween climb = Tween::Sequence(this).SetRealTime();
    climb.Insert(0, Tween::MoveRect(row, Axis::Y, height(from) + pickOffsetY, scaleDuration).SetEase(Ease::Linear));
    climb.Insert(0, Tween::Scale(row, 1.1f, scaleDuration).SetEase(Ease::OutBack));
    climb.Insert(lifted, Tween::MoveRect(row, Axis::Y, height(to) + pickOffsetY, travel).SetEase(Ease::InCubic).OnUpdate([&row, passUpTo] {
        passUpTo(Rect::Of(row)->position.y);
    }));
    climb.Insert(settle, Tween::MoveRect(row, Axis::Y, height(to), scaleDuration).SetEase(Ease::Linear));
    climb.Insert(settle, Tween::Scale(row, 1, scaleDuration).SetEase(Ease::InBack));
    climb.InsertCall(landed, [this, &row] { SparkleAt(row); });
    return climb;
}

void StarTournamentPopup::SparkleAt(const GameObject& row) {
    appearRowFx->Owner().SetPosition(row.Position());
    appearRowFx->RestartAll();
}

// With three top rows and passed at 4, the climber now shows rank 8 and the other row rank 9,
// sliding down to place 5. Its tween runs beside showSeq_.
void StarTournamentPopup::Pass(StarTournamentPlayerRow& climber, int passed) {
    const int rank = passed + int(top3PlayerRows.size()) + 1;  // from 1
    StarTournamentPlayerRow& row = *overTop3PlayerRows[std::size_t(passed)];
    climber.ForceInitRank(rank);
    row.ForceInitRank(rank + 1);
    Tween::MoveRect(row, Axis::Y, overTop3Pos_[std::size_t(passed + 1)].y, moveDuration).SetRealTime();
}

// --- Its end ------------------------------------------------------------------------------------------

void StarTournamentPopup::CheckAndFinishTour() {
    const bool isOnTop = rank_ >= 0 && rank_ < std::ssize(top3PlayerRows);
    ChestIconRW* chest = isOnTop ? top3PlayerRows[std::size_t(rank_)]->rewardIcon.Get() : nullptr;
    // A copy, because Data is reset once the claim is granted.
    const auto reward = Star::GetMyRewardData(Star::Data);
    // Without a reward there is nothing to wait for, and the tournament is finished at once.
    if (!reward) {
        Star::FinishTour();
        return Unlock();
    }
    // The answer may come when the popup is closed or gone, so it is held by a Ref and checked.
    // The result tells the claim whether the player was shown his reward here: true only if it was
    // granted and presented.
    Star::ClaimReward(rank_, [self = Ref(this), chest = Ref(chest), reward = *reward](const Claims::Ending& ending) {
        Notify::ShowRefusal(ending.refusal);
        if (!self || !self->IsShowing()) return false;
        if (ending.isGranted) self->Present(reward, chest);
        else self->Unlock();
        return ending.isGranted;
    });
}

// Beyond the pillars nobody has a chest that could open.
void StarTournamentPopup::Present(const MultipleRewardData& reward, ChestIconRW* chest) {
    // The lock stays on under the reward and goes off when that popup closes.
    RewardPopup& popup = Popups::Get<RewardPopup>();
    popup.ShowThen([self = Ref(this)] {
        if (self) self->Unlock();
    });
    const Words title = ItemConfig::GetRewardTittle(RewardTitleType::Default);
    if (chest) popup.InitChestReward(*chest, title);
    else popup.InitReward(reward, title);
}

}  // namespace talmo
