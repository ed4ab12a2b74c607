/*
 * Runs the main screen of the race: tower, dice, multiplier and what follows a roll. New data
 * waits behind hasNewData_ until OnUpdate finds the screen free; ShowData then passes through
 * guide, push notice, open rewards, the end of the race and the tutorial, one step starting the
 * next by callback. A roll leads from OnRollClick through OnRollSuccess, OnRoll and OnMove to a
 * claim or a push, and then to the check for the end. The flags isRolling_, isMoving_ and
 * isClaiming_ mark what is under way, so a step that breaks its callback chain leaves them set
 * until the next OnEnable.
 */
#include "events/tower_climb/screens/tower_climb_popup.h"

#include "app/audio/sound_pool.h"
#include "app/buttons/button_ui_base.h"
#include "app/countdowns/time_count_down_format_dhm.h"
#include "app/guides/event_guide.h"
#include "app/popups/popups_loader.h"
#include "app/rewards/reward_popup.h"
#include "app/toasts/notify.h"
#include "app/widgets/place_in.h"
#include "app/widgets/popping_object.h"
#include "data/catalogue/item_config.h"
#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "engine/core/files.h"
#include "engine/core/listening.h"
#include "engine/core/log.h"
#include "engine/core/templates.h"
#include "engine/motion/animator.h"
#include "engine/picture/particles.h"
#include "engine/ui/group.h"
#include "events/tower_climb/screens/tower_climb_lists.h"
#include "events/tower_climb/screens/tower_climb_notices.h"
#include "events/tower_climb/screens/tower_climb_tutorial.h"
#include "events/tower_climb/tower/background_slide.h"
#include "events/tower_climb/tower/tower_view.h"
#include "foundation/text/with_values.h"
#include "foundation/time/system_real_time.h"
#include "net/claims/reports.h"
#include "net/events/live_event.h"

namespace talmo {

DESCRIBE(TowerClimbPopup)

namespace {

// For what the player has received already.
void ShowReceived(const MultipleRewardData& rewards, const Words& detail, std::function<void()> onClosed) {
    RewardPopup& popup = Popups::Get<RewardPopup>();
    popup.ShowThen(std::move(onClosed));
    popup.InitReward(rewards, ItemConfig::GetRewardTittle(RewardTitleType::Default), RewardPopup::Layout::Grid,
                     {.disAppearItems = true, .detail = detail});
}

}  // namespace

// --- Opening --------------------------------------------------------------------------------------

void TowerClimbPopup::OnCreate() {
    InGamePopupBase::OnCreate();
    // The tower and the dice are objects of their own, outside the popup; the popup only shows the
    // pictures of their cameras. That is why they have to be switched and destroyed separately.
    tower_ = Templates::Create<TowerClimbUIController>("events/tower_climb/tower");
    tower_->scrollView = scrollView;
    towerImage->camera = tower_->mapCamera;
    sky->tower = tower_->towerContainer;
    scrollView->onChange.Add([this](Vec2) { tower_->OnScrollValueChanged(); });
    GameObject& dice = *Templates::Create("events/tower_climb/dice");
    diceAnimator_ = dice.GetComponent<Animator>();
    diceImage->camera = dice.GetComponentInChildren<Camera>(true);
}

void TowerClimbPopup::OnDestroy() {
    if (tower_) Destroy(&tower_->Owner());
    if (diceAnimator_) Destroy(&diceAnimator_->Owner());
    InGamePopupBase::OnDestroy();
}

void TowerClimbPopup::ShowWorlds(bool show) {
    if (tower_) tower_->Owner().SetActive(show);
    // The dice stay off even when the worlds are shown; OnRoll turns them on for the length of a
    // throw.
    if (diceAnimator_) diceAnimator_->Owner().SetActive(false);
}

void TowerClimbPopup::OnShow() {
    InGamePopupBase::OnShow();
    beforOnClose = [] { LiveEvents::changed.RaiseGuarded(); };
}

void TowerClimbPopup::OnEnable() {
    ListenWhileEnabled(Race::OnData, this, &TowerClimbPopup::OnGetDataSuccess);
    ListenWhileEnabled(Race::OnRolled, this, &TowerClimbPopup::OnRollSuccess);
    ShowWorlds(true);
    StartLoading();
    // A visit may have ended in the middle of a roll or a claim, and flags left over from it would
    // keep the popup busy.
    isRolling_ = isMoving_ = isClaiming_ = hasNewData_ = hasShownHint_ = false;
    // A reward refused during the last visit may be tried again in this one.
    refused_.clear();
    InitMultiplier(0);
    ShowDiceAndTime();  // as the device knows them, until the server answers
    for (GameObject* hidden : {&rollValueCanvasGroup->Owner(), multiplierParticle.Get(), rollBgObj.Get()})
        hidden->SetActive(false);
    LockTouches(false);
    Race::AskData();
    // Without an answer he can still go.
    answer_ = Tween::Call(this, Race::kAnswerSeconds + 0.5f, [this] {
        // After the wait the cover goes and the data is asked for once more. The timer runs in
        // real time, so a changed game speed doesn't stretch it.
        StopLoading();
        Race::AskData();
    }).SetRealTime();
}

void TowerClimbPopup::OnDisable() {
    Race::GiveUpRoll();
    // Killed tweens can't call back into a popup that is no longer shown.
    for (Tween* tween : {&rollSeq_, &loadingTween_, &answer_}) tween->Kill();
    ShowWorlds(false);
}

void TowerClimbPopup::OnUpdate() {
    // The flag stays up while the screen is busy or another popup lies on top, so data that comes
    // during a roll isn't lost but shown in the first free frame.
    if (!hasNewData_ || IsBusy() || IsOnWayOut()) return;
    const auto open = Popups::Open();
    if (!open.empty() && open.back() != this) return;
    hasNewData_ = false;
    ShowData();
}

void TowerClimbPopup::ShowData() {
    answer_.Kill();
    StopLoading();
    if (!Race::Data || !Race::Data->IsWhole()) return;
    tower_->InitTower(*Race::Data, Race::Data->CheckPointFloor(), Race::Data->TotalFloor());
    ShowDiceAndTime();
    // The index stays the same; the call is for the button, whose grey state depends on the new
    // number of dice.
    InitMultiplier(multipliersIndex_);
    // The key is set when the guide is shown, not when it is completed, so a guide left halfway
    // doesn't open by itself again. Later visits go straight on to the push notice.
    if (Preferences::GetInt(GUIDE_KEY)) return OnKnockOuted();
    guidePopup->OnComplete = [this] { OnKnockOuted(); };
    OnShowGuide();
    Preferences::SetInt(GUIDE_KEY, 1);
}

void TowerClimbPopup::OnShowGuide() { guidePopup->OnShow(); }

void TowerClimbPopup::OnKnockOuted() {
    const auto next = [this] { CheckAndClaimValidRewardAtStart([this] { OnRewardClaimed(); }); };
    if (!TowerClimbKnockOutPopup::HasKnockOut()) return next();
    Popups::Get<TowerClimbKnockOutPopup>().ShowThen(next);
}

// Claims the first open reward and then calls itself until none is left. Refused ones are filtered
// out, or the same index would come first again without end: with 2 and 3 open and 2 refused, the
// next pass claims 3.
void TowerClimbPopup::CheckAndClaimValidRewardAtStart(Step onComplete) {
    std::vector<int> open = Race::GetRewardCanClaimByIndex();
    std::erase_if(open, [this](int index) { return std::find(refused_.begin(), refused_.end(), index) != refused_.end(); });
    if (open.empty() || !Race::GetRewardDataByConfig(open.front())) return onComplete();
    ClaimReward(open.front(), [=, this] { CheckAndClaimValidRewardAtStart(onComplete); });
}

void TowerClimbPopup::OnRewardClaimed() {
    if (CheckAndFinishRace()) LiveEvents::changed.RaiseGuarded();
    else OnShowTutorial();
}

void TowerClimbPopup::OnShowTutorial() {
    // The task waits for a free screen, so a second one must not start while the first is still
    // waiting.
    if (!hasShownHint_ && !tutorial_.IsRunning() && Owner().IsActive()) tutorial_ = StartTask(IEWaitToShowTutorial());
}

// At most one step at a visit.
Task TowerClimbPopup::IEWaitToShowTutorial() {
    co_await EndOfFrame();
    while (IsBusy()) co_await NextFrame();
    if (!Race::Data || !Race::Data->IsWhole()) co_return;
    using enum TowerClimbTutorialStep;
    // Steps are tried in the order of the enum, and the first one that fits ends the search.
    for (int step = int(Roll); step <= int(ReachCheckPoint); ++step) {
        if (!miniGameTutorialManager->CanShow(step)) continue;
        if (step == int(Roll) && Race::Data->dice < 1) continue;
        // The multiplier is explained once the player has dice enough for the second one; before
        // that, switching it would only turn the button grey.
        if (step == int(Multiplier) && multipliers.size() > 1 && Race::Data->dice < multipliers[1]) continue;
        // With checkpoints 100 floors apart, floor 97 leaves a remainder of 97 and nothing is
        // shown. The hint flag stays down, so a later call in the same visit can try again.
        if (step == int(ReachCheckPoint) && Race::Data->myData->floor % Race::Data->CheckPointFloor() != 0) co_return;
        hasShownHint_ = true;
        miniGameTutorialManager->ShowTutorial(step);
        co_return;
    }
}

void TowerClimbPopup::ShowSample() {
    TowerClimbData race;
    race.dice = 24;
    race.totalPlayer = 20;
    race.myData = std::make_shared<TowerClimbPlayerData>();
    race.myData->floor = 97;
    race.myData->data.code = DataManager::Instance().User().code;
    const std::pair<const char*, int> others[] = {{"Leo", 93}, {"Luna", 95}, {"Bao", 109}, {"Anna Magdalena", 111}};
    for (const auto& [name, floor] : others) {
        TowerClimbPlayerData one;
        one.data.code = floor;
        one.data.displayName = name;
        one.data.online = floor != 109;
        one.floor = floor;
        race.playerData.push_back(one);
    }
    for (int floor = 100; floor <= 1000; floor += 100) {
        race.rewardData.emplace_back();
        race.rewardData.back().floor = floor;
    }
    // Marking the guide and the tutorial steps as seen keeps them from covering the sample. These
    // preferences are the real ones and stay set afterwards.
    Preferences::SetInt(GUIDE_KEY, 1);
    for (int step = 0; step < 6; ++step) Preferences::SetInt(miniGameTutorialManager->GetStrKey(step), 1);
    Race::TimeEnd = SystemRealTime::DateTimeUtcNow().AddSeconds(32 * 3600);
    Race::Data = std::move(race);
    OnShow();
    // The sample takes the same way as an answer from the server: OnUpdate picks it up.
    hasNewData_ = true;
}

// --- What the player sees -------------------------------------------------------------------------

void TowerClimbPopup::InitMultiplier(int index) {
    // The remainder wraps the index: with four multipliers, index 4 is the first again, so a
    // caller can simply pass the next number.
    if (!multipliers.empty()) multipliersIndex_ = index % int(multipliers.size());
    multiplierTmp->text = "x" + std::to_string(Multiplier());
    if (Race::Data) multiplierBtn->SetIsGrey(Race::Data->dice < Multiplier());
}

void TowerClimbPopup::ShowDiceAndTime() {
    UpdateDiceUI(false);
    timeCountDownFormatDHM->CountDownWhileLeft(Race::GetTimeLeft(), &Race::AskData);
}

void TowerClimbPopup::UpdateDiceUI(bool isAnim) {
    // A dash, not a 0, as the number is unknown until data comes.
    diceTmp->text = Race::Data ? std::to_string(Race::Data->dice) : "–";
    if (isAnim) dicePopping->PlayPopping();
}

// Answers that come soon show no cover.
void TowerClimbPopup::StartLoading() {
    loadingTween_.Kill();
    loadingCanvasGroup->Owner().SetActive(true);
    // The cover is active at once but fully transparent: it starts to appear after 0.5 seconds and
    // is complete after 0.7.
    loadingCanvasGroup->alpha = 0;
    loadingTween_ = Tween::Fade(loadingCanvasGroup, 1, 0.2f).SetDelay(0.5f);
}

void TowerClimbPopup::StopLoading() {
    // The fade may still be waiting out its delay, so it has to be stopped as well as the cover
    // hidden.
    loadingTween_.Kill();
    loadingCanvasGroup->Owner().SetActive(false);
}

void TowerClimbPopup::ShowRewards() { Popups::Get<TowerClimbRewardPopup>().OnShow(); }
void TowerClimbPopup::ShowHistory() { Popups::Get<TowerClimbHistoryPopup>().OnShow(); }
void TowerClimbPopup::ShowLeaderboard() { Popups::Get<TowerClimbLeaderboardPopup>().OnShow(); }

// --- Rolling --------------------------------------------------------------------------------------

void TowerClimbPopup::OnRollClick() {
    Notify& notify = Notify::Instance();
    if (!SystemRealTime::IsConnected()) return notify.UnConnectToServer();
    if (!Race::InEventTime()) return notify.EventFinished();
    if (Race::RaceFinished()) return notify.ShowText("Race has finished!");
    // The multiplier is the number of dice that a roll costs, so owning one die isn't enough at a
    // higher multiplier.
    if (!Race::Data || !Race::Data->IsWhole() || Race::Data->dice < Multiplier()) return notify.ShowText("You don't have enough dice!");
    if (Reports::IsOpen(Race::Name)) {  // only the sum of the dice tells whether the last ones were counted
        Race::AskData();
        return notify.WaitAMomentShowToast();
    }
    if (IsBusy()) return Log::Info(WithValues("The roll waits: rolling {0}, moving {1}", {std::to_string(isRolling_), std::to_string(isMoving_)}));
    // Raised before the request goes out; GiveUpRoll does nothing without it.
    isRolling_ = true;
    StartLoading();
    // Whatever gets lost on the way, the player isn't locked in.
    answer_ = Tween::Call(this, Race::kAnswerSeconds + 0.5f, [this] { GiveUpRoll(); }).SetRealTime();
    // Only a failure is handled here; a success arrives through Race::OnRolled. The Ref tells
    // whether the popup still exists when the answer comes.
    Race::Roll(Multiplier(), [self = Ref(this)](const CSSCResponse& answer) {
        if (answer.success || !self || !self->IsActiveAndEnabled()) return;
        if (!answer.message.empty()) Notify::Instance().ShowText(answer.message);
        self->GiveUpRoll();
    });
}

void TowerClimbPopup::LockTouches(bool lock) {
    lockObj->SetActive(lock);
    rollBtn->SetIsGrey(lock);
}

// The server's data then tell whether it has rolled.
void TowerClimbPopup::GiveUpRoll() {
    // Both the timer and a failed answer can lead here, and the second call finds nothing to do.
    // Once the figure moves, the roll has been answered and can't be given up.
    if (!isRolling_ || isMoving_) return;
    answer_.Kill();
    Race::GiveUpRoll();
    isRolling_ = false;
    StopLoading();
    Race::AskData();
}

void TowerClimbPopup::OnRollSuccess(const Race::Rolled& rolled) {
    answer_.Kill();
    // Set before isRolling_ falls, so that there is no gap between throw and walk in which new
    // data could slip in.
    isMoving_ = true;
    UpdateDiceUI(true);
    InitMultiplier(multipliersIndex_);
    StopLoading();
    LockTouches(true);
    tower_->LookAtMe();
    const float first = float(multipliers.front()), last = float(multipliers.back());
    // Grows in a straight line from 1 at the first multiplier to 1.5 at the last: if they ran from
    // 1 to 5, a roll with 3 dice would give 1.25. With a single multiplier the division would be
    // by zero, so it is 1.
    const float timeScale = last > first ? 1 + 0.5f * (float(rolled.dice) - first) / (last - first) : 1;
    OnRoll(rolled.face, rolled.dice, [=, this] {
        isRolling_ = false;
        OnMove(rolled, [this] {
            isMoving_ = false;
            LockTouches(false);
            CheckAndFinishRace();
        }, timeScale);
    });
}

void TowerClimbPopup::OnRoll(int face, int multiplier, Step onComplete) {
    const std::string clip = "DiceRoll_" + std::to_string(face);
    // All times count from the start of the sequence: the dice roll and rest, the label appears at
    // shown, the multiplier starts at flies and hits the label at lands. Changing one duration
    // moves what comes after it.
    const float rolled = diceAnimator_->Length(clip), shown = rolled + diceIdleDuration;
    const float flies = shown + intervalMultiplier, lands = flies + flyMultiplerDuration;
    GameObject& label = rollValueCanvasGroup->Owner();
    rollValueCanvasGroup->alpha = 0;
    rollValueTmp->text = WithValues("+{0} <sprite=stairs>", {std::to_string(face)});
    rollValueTmp->style = rollValueOriginMat;
    flyingMultiplierTmp->text = "x" + std::to_string(multiplier);
    // The last roll left the label higher up, where it faded out.
    Rect::Of(label)->SetPosition(rollValuePlace);

    // Both ends are measured inside fxContainer, as the particle moves by its local position.
    const Vec3 start = PlaceIn(*fxContainer, multiplierBtn->Owner()), end = PlaceIn(*fxContainer, label);
    multiplierParticle->SetLocalPosition(start);

    rollSeq_.Kill();
    rollSeq_ = Tween::Sequence(this);
    rollSeq_.InsertCall(0, [=, this] {
        rollBgObj->SetActive(true);
        diceAnimator_->Owner().SetActive(true);
        diceAnimator_->Play(clip);
    });
    rollSeq_.InsertCall(rolled * 0.5f, [this] { soundPool->PlaySound(rollSound, 0.5f, 1); });
    // The captured label refers to the GameObject itself, not to a local of this method, so it can
    // be used after OnRoll has returned.
    rollSeq_.InsertCall(shown, [this, &label] {
        rollBgObj->SetActive(false);
        diceAnimator_->Owner().SetActive(false);
        label.SetLocalScale(0.f);
        label.SetActive(true);
    });
    rollSeq_.Insert(shown, Tween::Scale(label, 1, rollValueAppearDuration).SetEase(Ease::OutBack));
    rollSeq_.Insert(shown, Tween::Fade(rollValueCanvasGroup, 1, rollValueAppearDuration).SetEase(Ease::OutBack));
    rollSeq_.InsertCall(flies, [this] { multiplierParticle->SetActive(true); });
    rollSeq_.Insert(flies, Tween::MoveLocal(multiplierParticle, {Bezier::Bent(start, end, A, B)}, flyMultiplerDuration).SetEase(Ease::InBack));
    rollSeq_.InsertCall(lands, [=, this] {
        soundPool->PlaySound(explodeSound, 0.1f, 1);
        multiplierParticle->SetActive(false);
        // The label first shows the face alone and now the product: a 4 with x3 turns from +4 into
        // +12.
        rollValueTmp->text = WithValues("+{0} <sprite=stairs>", {std::to_string(face * multiplier)});
        rollValueTmp->style = rollValueMultipleMat;
        rollValueParticle->Play();
    });
    rollSeq_.Insert(lands, Tween::Scale(label, 1.2f, 0.3f).SetEase(poppingRollValueCurve));
    rollSeq_.Insert(lands + 0.3f, Tween::MoveRect(label, Axis::Y, rollValuePlace.y + rollValueDisappearTopY, rollValueDisappearDuration).SetEase(Ease::InBack));
    rollSeq_.Insert(lands + 0.4f, Tween::Fade(rollValueCanvasGroup, 0, rollValueDisappearDuration).SetEase(Ease::InBack));
    // Reached when the fade, which starts last, is over; the walk up the tower begins from here.
    rollSeq_.OnComplete([&label, onComplete] {
        label.SetActive(false);
        onComplete();
    });
}

// The way stops at the highest checkpoint that it reaches, where the player receives its reward.
void TowerClimbPopup::OnMove(const Race::Rolled& rolled, Step onComplete, float timeScale) {
    // With checkpoints 100 apart, a way from 97 to 103 gives checkpoint 100 and reward 0: he walks
    // to 100, claims, walks on to 103 and then pushes. Below the first checkpoint the reward is
    // -1, which isOpen rules out.
    const int every = Race::Data->CheckPointFloor(), to = rolled.to, reward = to / every - 1, checkpoint = to / every * every;
    const auto& rewards = Race::Data->rewardData;
    const bool isOpen = reward >= 0 && reward < std::ssize(rewards) && !rewards[std::size_t(reward)].claim;
    // The list is copied, because rolled is a reference and the walk ends long after this call.
    const auto push = [=, this, pushed = rolled.pushed] {
        if (pushed.empty()) onComplete();
        else OnKnockOut(pushed, onComplete);
    };
    // Stopping right on an open checkpoint ends with the claim; this path has no push.
    if (isOpen && to == checkpoint) {
        tower_->AnimateTowerForNewFloor(rolled.from, to, [=, this] { ClaimReward(reward, onComplete); }, timeScale);
    } else if (isOpen && rolled.from / every < to / every) {
        const auto goOn = [=, this] { tower_->AnimateTowerForNewFloor(checkpoint, to, push, timeScale); };
        tower_->AnimateTowerForNewFloor(rolled.from, checkpoint, [=, this] { ClaimReward(reward, goOn); }, timeScale);
    } else {
        // Also taken when the checkpoint's reward was claimed before or the way doesn't cross into
        // a new section.
        tower_->AnimateTowerForNewFloor(rolled.from, to, push, timeScale);
    }
}

void TowerClimbPopup::ClaimReward(int index, Step onComplete) {
    isClaiming_ = true;
    StartLoading();
    // The callback returns true only where it shows the rewards itself.
    Race::ClaimReward(index, [=, self = Ref(this)](const Claims::Ending& ending) {
        if (!self || !self->IsActiveAndEnabled()) return false;
        self->StopLoading();
        // For a granted reward this runs after the reward popup closes, so isClaiming_ holds until
        // then. The popup may be gone by that time, hence the second check.
        const auto goOn = [=] {
            if (!self) return;
            self->isClaiming_ = false;
            onComplete();
        };
        self->tower_->ShowClaimed(index);
        if (ending.isGranted) return ShowReceived({"", ending.rewards}, {}, goOn), true;
        // Remembered for this visit, so that CheckAndClaimValidRewardAtStart doesn't ask for it
        // again. The chain goes on all the same, or the player would be stuck.
        self->refused_.push_back(index);
        goOn();
        return false;
    });
}

// --- Pushing others down --------------------------------------------------------------------------

void TowerClimbPopup::OnKnockOut(const std::vector<int>& pushed, Step onComplete) {
    pushing_.Stop();
    // On an inactive popup nothing starts and onComplete isn't called; the next OnEnable clears
    // the flags.
    if (Owner().IsActive()) pushing_ = StartTask(PushDown(pushed, std::move(onComplete)));
}

// Both parameters are taken by value, as the task goes on after its caller's own are gone.
Task TowerClimbPopup::PushDown(std::vector<int> pushed, Step onComplete) {
    constexpr float kStepsAside = 0.25f, kFistLands = 0.3f;
    // Read before the first wait, since Race::Data may be replaced while the task sleeps.
    const int floor = Race::Data->myData->floor;
    const auto rivals = tower_->Confront(pushed, kStepsAside);
    // Pushed players who have no figure to confront cost no waiting time, but they still count for
    // the coins below.
    if (!rivals.empty()) co_await Seconds(kStepsAside);
    tower_->MyUI().KnockOut();
    if (!rivals.empty()) co_await Seconds(kFistLands);
    float longest = 0;
    for (const Ref<TowerClimbPlayerUI>& rival : rivals) {
        // A figure can disappear during the waits above.
        if (!rival) continue;
        const float duration = rival->BeingKnockOut([part = Ref(tower_->PartWith(floor)), rival, floor] {
            if (part && rival) part->Despawn(floor, rival);
        });
        // The sound plays only when a fall lasts longer than those before it, so three equal falls
        // make one sound instead of three at once.
        if (duration <= longest) continue;
        longest = duration;
        soundPool->PlaySound(knockOutSound, 0.1f, 1);
    }
    if (!rivals.empty()) Tween::Shake(towerImage, 0.4f, {.strength = {22, 14, 0}});
    for (int code : pushed) tower_->Hide(code);
    co_await Seconds(longest);
    // Coins are paid per pushed player, so three of them bring three times
    // TOWER_CLIMB_KICK_REWARD.
    const int count = int(pushed.size());
    const Words detail = Words::Of("9_Popups/TOWER_CLIMB.PUSHED", "You pushed {0} {0|player|players} down").With("{0}", count);
    ShowReceived({"", {{RewardItemType::Coin, GameConfig::Now().TOWER_CLIMB_KICK_REWARD * count}}}, detail, onComplete);
}

// --- The end --------------------------------------------------------------------------------------

bool TowerClimbPopup::CheckAndFinishRace() {
    const TowerClimbPlayerData* winner = Race::FirstAtTop();
    if (!winner && Race::IsWin()) winner = Race::Data->myData.get();
    if (!winner) {
        // Without a winner the race stays open while its time runs, and afterwards for as long as
        // a reward waits to be claimed.
        if (Race::InEventTime() || Race::HasRewardToClaim()) return false;
        Race::FinishRace();  // over, and nothing is left to claim: the next race may begin
        OnClose();
        return true;
    }
    TowerClimbFinishPopup& notice = Popups::Get<TowerClimbFinishPopup>();
    notice.InitAndShow(winner);
    // The race is finished only when the notice closes, whether or not this popup still exists by
    // then.
    notice.onCloseAction = [self = Ref(this)] {
        Race::FinishRace();
        if (self) self->OnClose();
    };
    return true;
}

}  // namespace talmo
