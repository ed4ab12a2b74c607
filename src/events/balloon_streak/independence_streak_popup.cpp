/*
 * Shows the player's place on a vertical track and plays out what a level has changed there, with
 * an invitation popup and a pulsing home button beside it. The controller holds the rules and the
 * progress is already saved, so the main popup only replays a StreakChange from the old place to
 * the new one. OnShow starts one task, either the flight over the track after joining or
 * ShowChange, whose steps wait for each other: lost balloon, move, chest. While closed_ names a
 * milestone, its row looks unpaid and closing first hurries the show; it is cleared when the
 * reward popup closes.
 */
#include "events/balloon_streak/independence_streak_popup.h"

#include "app/audio/audio_manager.h"
#include "app/buttons/menu_buttons_controller.h"
#include "app/countdowns/time_count_down_format_dhm.h"
#include "app/guides/event_guide.h"
#include "app/lists/inf_scroll.h"
#include "app/localization/texts.h"
#include "app/popups/popups_loader.h"
#include "app/rewards/reward_popup.h"
#include "app/scenes/play_scene_manager.h"
#include "app/toasts/notify.h"
#include "data/save/data_manager.h"
#include "engine/core/time.h"
#include "engine/motion/figure.h"
#include "engine/ui/controls.h"
#include "engine/ui/pointer.h"
#include "engine/ui/scroll_view.h"
#include "events/balloon_streak/independence_row.h"
#include "home/menu/menu_ui.h"

namespace talmo {

DESCRIBE(IndependenceStreakPopup)
DESCRIBE(FlowerRiseJoinPopup)
DESCRIBE(IndependenceStreakBtn)

using Streak = IndependenceStreakController;

namespace {

IndependenceStreakData& Saved() { return DataManager::Instance().Events().independenceStreakData; }
bool IsAtHome() { return !PlaySceneManager::IsNullUnchecked() && PlaySceneManager::Instance().currentScene == PlayScene::Home; }

// Does the server's part for the samples: lifts the saved level to the unlock level if it is
// lower, and hands the controller an edition with 48,000 seconds left, which is 13 hours and 20
// minutes.
void TakeSample() {
    DataManager::Instance().Game().level = std::max(DataManager::Instance().CurrentLevel(), Streak::LevelUnlock());
    SCMountainStreakData status;
    status.eventIndex = 1;
    status.timeLeft = 48'000;
    Streak::TakeStatus(status);
}

}  // namespace

// --- Opening and closing ----------------------------------------------------------------------------

void IndependenceStreakPopup::OnShow() {
    InGamePopupBase::OnShow();
    const StreakChange standing = Streak::Standing();
    balloon_ = Saved().currentBalloon;
    timeCountDown->StartCountDown(Streak::GetTimeLeftTotalSecond(), [this] { playBtn->SetActive(false); });
    maxStreakTMP->text = std::to_string(Streak::GetMaxStreak());
    continueBtn->SetActive(false);
    upArrow->SetActive(false);
    downArrow->SetActive(false);
    // A task left from an earlier showing would go on changing the same character and track, so
    // both are stopped before new ones start.
    after_.Stop();
    ShowPlay();
    show_.Stop();
    // Reading change_ also empties it, so a level's change is shown once and a later opening falls
    // back to the present standing.
    show_ = StartTask(isIntro_ ? ShowIntro() : ShowChange(std::exchange(change_, {}).value_or(standing)));
}

void IndependenceStreakPopup::ShowPlay() {
    // Hidden during the intro as well; ShowIntro calls this again once it has cleared isIntro_.
    playBtn->SetActive(IsAtHome() && !isIntro_ && Streak::GetTimeLeftTotalSecond() > 0);
}

IndependenceStreakPopup& IndependenceStreakPopup::WithIntro() {
    isIntro_ = true;
    return *this;
}

void IndependenceStreakPopup::EndGameShow(const StreakChange& change, std::function<void()> onClosed) {
    // Stored before the popup is shown, because OnShow picks it up. The buttons are switched
    // afterwards, because OnShow hides Continue and may show Play.
    change_ = change;
    ShowThen(std::move(onClosed));
    playBtn->SetActive(false);
    continueBtn->SetActive(true);
}

void IndependenceStreakPopup::OnClose() {
    if (isIntro_) return;
    // With a chest still to come, a tap does not close: it ends the waiting and completes the
    // move, so that ShowChange gets on to ShowReward. Closing becomes possible when that task has
    // ended.
    if (closed_ && show_.IsRunning()) {
        isHurried_ = true;
        moveTween_.Complete();
        return;
    }
    show_.Stop();
    after_.Stop();
    moveTween_.Kill();
    InGamePopupBase::OnClose();
}

void IndependenceStreakPopup::OnPlay() {
    if (IsAtHome()) MenuUI::Instance().OnPlayClick();
    OnClose();
}

void IndependenceStreakPopup::ShowSample() {
    TakeSample();
    // The same number as the eventIndex in TakeSample, so the player counts as having joined that
    // edition. These values overwrite the saved ones.
    Saved().eventJoinIndex = 1;
    Saved().currentPos = 9;
    Saved().currentBalloon = 2;
    Saved().maxStreakGetBefore = 8;
    OnShow();
}

void IndependenceStreakPopup::ShowDetail() {
    // On the last place the congratulation waits for closed_ to be cleared, so it does not come
    // before the final chest is opened; ShowReward then calls this again.
    const bool isOver = Saved().currentPos >= Streak::GetMaxStreak() && !closed_;
    detailTmp->text = isOver ? Words::Of("9_Popups/BALLOON_STREAK.COMPLETE", "Congratulation!\nYou have completed the event.")
                             : Words::Of("9_Popups/BALLOON_STREAK.DETAIL", "Win levels without losing!\nIf you lose, you will fall.");
}

// --- The track --------------------------------------------------------------------------------------

float IndependenceStreakPopup::DepthOf(int place) const {
    // Rows count from the top and places from the bottom: of 15 places, place 15 has index 0 and
    // place 1 has index 14. Place 0 has no row, so it is measured from the first place, startBelow
    // further down.
    const int count = Streak::GetMaxStreak();
    const float first = -scroll->GetItemAnchoredPosOfIndex(count - 1).y;
    return place > 0 ? -scroll->GetItemAnchoredPosOfIndex(count - place).y : first + startBelow;
}

float IndependenceStreakPopup::ScrollTo(int place) const {
    const float height = scroll->ViewportRt().Height();
    // Puts the place at playerAt of the view's height, but never scrolls past the ends. In a view
    // 1000 high, a depth of 2000 gives 2000 - 610 = 1390, while a depth of 300 gives 0, the
    // track's top.
    return std::clamp(DepthOf(place) - playerAt * height, 0.f, std::max(0.f, scroll->ContentRt().Height() - height));
}

IndependenceRow* IndependenceStreakPopup::RowOf(int place) const {
    const int index = Streak::GetMaxStreak() - place;
    // Searches just the rows the list holds at the moment, so a place without one gives null and
    // callers must check.
    for (const auto& row : scroll->Items())
        if (row->Index == index) return row->GetComponent<IndependenceRow>();
    return nullptr;
}

// The saved maximum may already include the milestone just reached. Leaving out closed_ keeps its
// chest shut until the reward has been shown.
bool IndependenceStreakPopup::IsReceived(int place) const { return place <= Saved().maxStreakGetBefore && place != closed_; }

void IndependenceStreakPopup::ShowTrack(int place) {
    place_ = place;
    const int count = Streak::GetMaxStreak();
    // The handler reads place_ whenever a row is filled, which is why ColourRows can change the
    // colours by setting place_ and filling the rows again.
    scroll->OnRow<IndependenceRow>([this, count](IndependenceRow& row, int fromTop) {
        row.Init(count - fromTop, place_, IsReceived(count - fromTop));
    });
    scroll->Init(count, count - 1);
    scroll->ContentRt().SetPosition({scroll->ContentRt().position.x, ScrollTo(place)});
    // The content was moved directly, so the list has to work out anew which rows are in view.
    scroll->CalculateCachingIndex();
    // The player sits among the rows, and the last sibling is drawn over the others.
    player->Owner().SetAsLastSibling();
    StandAt(place);
}

void IndependenceStreakPopup::StandAt(int place) {
    player->SetPosition({player->position.x, -DepthOf(place)});
    progress->SetSilently(float(place) / float(std::max(1, Streak::GetMaxStreak())));
    streakTMP->text = std::to_string(place);
}

void IndependenceStreakPopup::ColourRows(int place) {
    place_ = place;
    streakTMP->text = std::to_string(place);
    for (const auto& row : scroll->Items()) row->OnRecycle(row->Index);
}

// --- What a level has changed -----------------------------------------------------------------------

Task IndependenceStreakPopup::ShowChange(StreakChange change) {
    // Set before ShowTrack fills the rows, since IsReceived depends on it.
    closed_ = change.isReward ? change.to : 0;
    isHurried_ = false;
    ShowDetail();
    BalloonIdle(change.balloons, change.from);
    co_await NextFrame();  // making the popup was enough for one
    ShowTrack(change.from);
    if (change.from == change.to && change.balloonsLeft == change.balloons && !closed_) co_return;

    // Leaves the old state visible for half a second of real time, unless a tap has set
    // isHurried_.
    for (double goes = Time::UnscaledNow() + 0.5; Time::UnscaledNow() < goes && !isHurried_;) co_await NextFrame();
    if (change.balloonsLeft < change.balloons) co_await LoseBalloon(change.balloonsLeft);
    if (change.from != change.to) co_await Move(change.from, change.to);
    // After the last balloon is lost the character goes on with one. Above the ground he is seen
    // getting it, which needs the longer wait; at place 0 BalloonIdle ignores the count.
    if (change.balloonsLeft < 1) {
        balloon_ = 1;
        if (change.to > 0) character->Play("bay-them1");
        after_ = StartTask(DelaySetIdleAnim(change.to > 0 ? 3.7f : 0.1f));
    }
    if (closed_) ShowReward();
}

Task IndependenceStreakPopup::LoseBalloon(int left) {
    // The number in the clip's name is the count of balloons gone: two left of three plays
    // bay-mat1, none left plays bay-mat3.
    character->Play("bay-mat" + std::to_string(Streak::maxBalloon - left));
    balloon_ = left;
    co_await RealSeconds(0.6);
    if (left > 0) after_ = StartTask(DelaySetIdleAnim(3));
}

Task IndependenceStreakPopup::Move(int from, int to) {
    const bool climbs = from < to;
    // A climb takes three seconds whatever its length, a fall a tenth of a second for each place:
    // from 12 down to 5 takes 0.7 seconds.
    const float duration = climbs ? 3.f : 0.1f * float(from - to);
    const Ease ease = climbs ? Ease::InOutQuint : Ease::InOutQuad;
    (climbs ? upArrow : downArrow)->SetActive(true);
    if (climbs && from == 0) {
        character->Play("bay-idle0");
        character->Queue("bay2-idle", true);
    }
    scroll->ScrollRect().Stop();
    Rect& content = scroll->ContentRt();
    const float begin = content.position.y, end = ScrollTo(to), startDepth = DepthOf(from), endDepth = DepthOf(to);
    // Track, player and progress bar follow the same share, so they start and arrive together.
    const auto step = [=, this, &content](float share) {
        content.SetPosition({content.position.x, begin + (end - begin) * share});
        player->SetPosition({player->position.x, -(startDepth + (endDepth - startDepth) * share)});
        progress->SetSilently((float(from) + float(to - from) * share) / float(Streak::GetMaxStreak()));
    };
    moveTween_ = Tween::Share(step, duration).SetTarget(this).SetEase(ease).SetRealTime();
    // The tap may have come before this tween existed, when OnClose had nothing to complete.
    if (isHurried_) moveTween_.Complete();
    co_await moveTween_;
    upArrow->SetActive(false);
    downArrow->SetActive(false);
    // The rows keep the colours of the old place until the player has arrived.
    ColourRows(to);
}

void IndependenceStreakPopup::ShowReward() {
    IndependenceRow* row = RowOf(closed_);
    const FlowerRiseData* milestone = Streak::At(closed_);
    const auto isBalloon = [](const RewardData& reward) { return reward.GetRewardItemType() == RewardItemType::Dandelion; };
    const bool hasBalloon = milestone && std::ranges::any_of(milestone->rewards, isBalloon);
    if (row) row->ShowFxGetStreak();
    if (!AudioManager::IsNull()) AudioManager::Instance().Play(AudioManager::SoundName::AchievementBell);
    auto& popup = Popups::Get<RewardPopup>();
    popup.ShowThen([self = Ref(this), hasBalloon] {
        // The streak popup may be gone or closed by the time the reward popup closes, hence the
        // Ref and this check.
        if (!self || !self->IsShowing()) return;
        self->closed_ = 0;
        self->ColourRows(self->place_);
        self->ShowDetail();
        if (!hasBalloon) return;
        // Read from the save only now, so that a balloon from the chest is counted.
        self->balloon_ = Saved().currentBalloon;
        self->character->Play("bay-them" + std::to_string(self->balloon_));
        self->after_ = self->StartTask(self->DelaySetIdleAnim(3));
    });
    // With a row at hand its own chest picture is opened, and the one on the track is hidden so
    // that it is not seen twice. Otherwise the milestone's rewards appear as a grid.
    if (row && row->RewardObj()) {
        popup.InitChestReward(*row->RewardObj()->chestIcon, {}, {.disAppearItems = true});
        row->RewardObj()->Owner().SetActive(false);
    } else if (milestone) {
        popup.InitReward(milestone->InChest(), {}, RewardPopup::Layout::Grid, {.disAppearItems = true});
    }
}

// --- Right after joining ------------------------------------------------------------------------------

Task IndependenceStreakPopup::ShowIntro() {
    closed_ = 0;
    ShowDetail();
    BalloonIdle(1, 0);
    co_await NextFrame();
    ShowTrack(0);
    Rect& content = scroll->ContentRt();
    // ShowTrack has scrolled to the ground. That position is kept as the goal, and the flight
    // starts from 0, the top.
    const float foot = content.position.y;
    content.SetPosition({content.position.x, 0});
    scroll->CalculateCachingIndex();
    // A touch ends the flight.
    for (double flies = Time::UnscaledNow() + 1; Time::UnscaledNow() < flies && !Input::WentDown();) co_await NextFrame();
    const auto step = [&content, foot](float share) { content.SetPosition({content.position.x, foot * share}); };
    moveTween_ = Tween::Share(step, 3).SetTarget(this).SetEase(Ease::InOutQuint).SetRealTime();
    // Four seconds outlast the tween's three. After a touch, Complete brings the track to its foot
    // at once.
    for (double lands = Time::UnscaledNow() + 4; Time::UnscaledNow() < lands && !Input::WentDown();) co_await NextFrame();
    moveTween_.Complete();
    guide->OnShow();
    isIntro_ = false;
    ShowPlay();
}

// --- The balloons -------------------------------------------------------------------------------------

void IndependenceStreakPopup::BalloonIdle(int balloons, int place) {
    // Here too the number counts missing balloons: three play bay-idle, two bay1-idle, one
    // bay2-idle. On the ground the count does not matter.
    const char* idle = place == 0 ? "idle0" : balloons <= 1 ? "bay2-idle" : balloons == 2 ? "bay1-idle" : "bay-idle";
    const FigureTrack* playing = character->Track(0);
    if (!playing || playing->animation != idle) character->Play(idle, true);
}

Task IndependenceStreakPopup::DelaySetIdleAnim(float seconds) {
    co_await RealSeconds(seconds);
    // Balloons and place are read after the wait, so whatever changed meanwhile is respected.
    BalloonIdle(balloon_, Saved().currentPos);
}

// --- Joining ------------------------------------------------------------------------------------------

void FlowerRiseJoinPopup::OnShow() {
    InGamePopupBase::OnShow();
    joiBtnObj->SetActive(true);
    timeCountDown->StartCountDown(Streak::GetTimeLeftTotalSecond(), [this] { joiBtnObj->SetActive(false); });
}

void FlowerRiseJoinPopup::ShowSample() {
    TakeSample();
    OnShow();
}

void FlowerRiseJoinPopup::BtnJoin() {
    // Checked again at the tap, since the time may have run out while the popup stood open.
    if (!Streak::InEventTime() || Streak::IsInEvent()) return Notify::Instance().FailedShowToast();
    Streak::JoinEventSuccess();
    GoOnTo(Popups::Get<IndependenceStreakPopup>().WithIntro());
}

// --- The home button ------------------------------------------------------------------------------------

void IndependenceStreakBtn::OnEnable() {
    // The flag is static, so it can be set while no button is enabled; the first one enabled takes
    // it and pulses once.
    if (std::exchange(streakTMPAnim, false)) StartTask(Pulse());
}

Task IndependenceStreakBtn::Pulse() {
    co_await Until(&MenuButtonsController::AreInPlace);
    Tween::Sequence(this).SetRealTime().Append(Tween::Scale(streakTMP, 2, 0.5f)).Append(Tween::Scale(streakTMP, 1, 0.5f));
}

}  // namespace talmo
