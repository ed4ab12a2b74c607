/*
 * Shows the duel and passes the player's taps on to DuelController. Every change of state comes
 * back through LiveEvents::changed, which runs Refresh: it asks the controller for the status,
 * redraws chests and scores each time, but players, outcome and countdown only when the status is
 * new. Opening forces one full redraw without movement, and a task then asks for missing news each
 * second until the popup closes. A claimed chest goes through the reward popup, during which its
 * stage is left alone.
 */
#include "events/duel/duel_popup.h"

#include "app/audio/sound_pool.h"
#include "app/countdowns/time_count_down_format_dhm.h"
#include "app/guides/event_guide.h"
#include "app/localization/texts.h"
#include "app/popups/popups_loader.h"
#include "app/rewards/reward_popup.h"
#include "app/rewards/stage_chest.h"
#include "app/toasts/notify.h"
#include "data/catalogue/item_config.h"
#include "engine/picture/particles.h"
#include "engine/ui/text.h"
#include "events/duel/duel_bar.h"
#include "events/duel/duel_player_ui.h"
#include "foundation/time/date_time_extension.h"
#include "foundation/time/system_real_time.h"
#include "home/menu/menu_ui.h"

namespace talmo {

DESCRIBE(DuelPopup)

namespace {

constexpr float kBorderMoves = 290, kBarHeight = -460, kBarWithOutcome = -558;

using Duel = DuelController;
using enum DuelPopupStatus;

struct Look {
    std::string button, detail;
};
// The detail is a key that DuelDetail turns into text. Refresh returns before it gets here while
// Loading, so the default is in effect the look of End.
Look LookOf(DuelPopupStatus status) {
    switch (status) {
        case NotJoinYet: return {"Join", "NOT_JOIN_YET"};
        case FindingOp: return {"Waiting", "SEARCH"};
        case Playing: return {"Play", "JOINED"};
        case EndPhaseWin: return {"Continue", "WON"};
        case EndPhaseLost: return {"Continue", "LOST"};
        default: return {"Continue", "END"};
    }
}

void ToastEnd() { Notify::Instance().OnShowToast(ZeroZuzirizo_Popup::DuelDetail("END")); }

}  // namespace

// --- Opening and closing ----------------------------------------------------------------------------

void DuelPopup::OnShow() {
    InGamePopupBase::OnShow();
    // Makes this one Refresh count everything as new and place it without animation, even if the
    // status is the same as when the popup was last closed.
    isOpening_ = true;
    foundOpDirty_ = false;
    // Without waiting for the answer, what is already known is drawn at once, and the answer moves
    // the scores later.
    if (Duel::IsJoined()) CsGetDuelData().Send();
    Refresh();
    isOpening_ = false;
    // Opening twice in a row must not leave two loops asking.
    asking_.Stop();
    asking_ = StartTask(AskForNews());
}

void DuelPopup::OnClose() {
    if (status_ == Playing) CsOpponentScore().Send();
    asking_.Stop();
    InGamePopupBase::OnClose();
    LiveEvents::changed.RaiseGuarded();
}

// An answer that got lost costs a second.
Task DuelPopup::AskForNews() {
    // The wait comes before the question, which gives the requests sent on opening a second to be
    // answered. The loop has no end of its own; OnClose stops it.
    while (true) {
        co_await RealSeconds(1);
        if (Duel::NeedsNews()) Duel::GetEventStatus();
    }
}

void DuelPopup::ShowSample() {
    OnShow();  // before there is a duel of which it would ask the server
    const DateTime now = SystemRealTime::DateTimeUtcNow();
    // These are the controller's shared values, so the sample replaces whatever duel was held
    // there. It shows the second phase, with the first chest claimed and the others locked, at 14
    // to 9 and 200 minutes left.
    Duel::eventStatus = 1;
    Duel::timeEnd = now.AddHours(32);
    Duel::CurrentPhaseIndex = 1;
    Duel::rewardDataList.emplace();
    for (int i = 0; i < Duel::kPhases; ++i) Duel::rewardDataList->push_back({{RewardData(RewardItemType::Coin, 25)}, "Duel_" + std::to_string(i + 1), i == 0 ? 2 : 0});
    const UserInfo rival(7, "<b>Bao</b> the Long-Named", 3, "", 2, -1, {1, -1});
    Duel::TakeData({14, {1, 9, rival}, DateTimeExtension::UtcDateTimeToMilSecond(now.AddMinutes(200))});
}

// --- How things stand -------------------------------------------------------------------------------

void DuelPopup::Refresh() {
    if (!IsShowing()) return;
    // The status as drawn is replaced and kept for comparison in one step. Loading is stored too,
    // so coming back from it to Playing counts as new and redraws the players.
    const DuelPopupStatus before = std::exchange(status_, Duel::Status());
    const bool isNew = isOpening_ || before != status_;
    loadingGo->SetActive(status_ == Loading);
    mainContentGo->SetActive(status_ != Loading);
    eventCountdown->StartCountDown(std::int64_t(Duel::GetTimeLeft().TotalSeconds()));
    RefreshStages();
    // Countdown and chests above are refreshed even while loading; the rest depends on a known
    // status.
    if (status_ == Loading) return;

    const Look look = LookOf(status_);
    const bool waits = status_ == FindingOp;
    go->SetActive(!waits);
    wait->SetActive(waits);
    (waits ? waitTmp : goTmp)->text = ZeroZuzirizo_Shared::UpString(look.button);
    detailTmp->text = ZeroZuzirizo_Popup::DuelDetail(look.detail);
    // Refresh runs on each change of any live event. Without this test the seats would move, the
    // outcome would sound and the countdown would start again each time.
    if (isNew) {
        RefreshPlayers();
        ShowOutcome();
        RefreshCountdown();
        Duel::CheckDuelReward();
    }
    RefreshScores();
}

void DuelPopup::RefreshStages() {
    // Before the rewards have arrived the count is 0 and all stages are hidden.
    const int count = Duel::rewardDataList ? int(Duel::rewardDataList->size()) : 0;
    for (int i = 0; i < std::ssize(stages); ++i) {
        StageChest& stage = *stages[std::size_t(i)];
        stage.Owner().SetActive(i < count);
        if (i >= count) continue;
        // The reward popup is using this chest, so it isn't initialised again; only its button
        // goes, to prevent a second claim.
        if (i == opening_) {
            stage.HideClaimButton();
            continue;
        }
        stage.onClaim = [this, i] { OnClaimRewardClick(i); };
        const auto chest = Duel::GetRewardAtPhase(i);
        const Words name = Words::Made([i] { return ZeroZuzirizo_Popup::Stage() + ' ' + std::to_string(i + 1); });
        stage.Init(&*chest, StageStatus((*Duel::rewardDataList)[std::size_t(i)].status), i == Duel::CurrentPhaseIndex, name);
    }
}

void DuelPopup::RefreshPlayers() {
    myPlayerUI->ForceSetMyData();
    // Remembers that a search was seen, so the rival found afterwards slides in instead of just
    // standing there.
    if (status_ == FindingOp) {
        foundOpDirty_ = true;
        opponentPlayerUI->StartFindingAnimation();
    } else if (status_ == NotJoinYet || !Duel::HasOpponent()) {
        opponentPlayerUI->ForceSetDefaultOpData();
    } else if (status_ == Playing && std::exchange(foundOpDirty_, false)) {
        opponentPlayerUI->SetOpDataOnFound(Duel::data->other.info);
    } else {
        opponentPlayerUI->ForceSetOpData(Duel::data->other.info);
    }
}

// What changed since the player last looked moves before his eyes.
void DuelPopup::RefreshScores() {
    const bool hasScores = status_ != NotJoinYet && status_ != FindingOp && Duel::data;
    const DuelScores scores = hasScores ? DuelScores{Duel::data->score, Duel::data->other.score} : DuelScores();
    // On opening the bar first stands where the player last saw it. With an OldScore of 10 to 8
    // and news of 14 to 9 it is set to 10 to 8 and then plays to 14 to 9. Without scores it is
    // reset to 0 to 0.
    if (isOpening_ || !hasScores) bar->RefreshProgress(hasScores ? Duel::OldScore.value_or(scores) : scores);
    if (!hasScores) return;
    bar->PlayNewProgress(scores, 0.2f);
    Duel::OldScore = scores;
}

void DuelPopup::RefreshCountdown() {
    const bool isPlaying = status_ == Playing;
    phaseCountdown->Owner().SetActive(isPlaying);
    if (isPlaying) phaseCountdown->StartCountDown(std::int64_t(Duel::GetPhaseTimeLeft().TotalSeconds()));
    // Only the height changes: 220 with the countdown in it, 150 without.
    note->SetSize({note->Width(), isPlaying ? 220.f : 150.f});
}

void DuelPopup::ShowOutcome() {
    const bool hasWon = status_ == EndPhaseWin, hasLost = status_ == EndPhaseLost, isOver = hasWon || hasLost;
    // The border moves by 290 to the right after a win and to the left after a loss, and returns
    // to the middle otherwise.
    const float side = hasWon ? 1 : hasLost ? -1 : 0;
    myPlayerUI->TakeSeat(hasWon ? DuelSeat::Winner : hasLost ? DuelSeat::Loser : DuelSeat::Even, !isOpening_);
    opponentPlayerUI->TakeSeat(hasLost ? DuelSeat::Winner : hasWon ? DuelSeat::Loser : DuelSeat::Even, !isOpening_);
    versus->SetActive(!isOver);
    outcomeTmp->Owner().SetActive(isOver);
    // On opening the same sequence runs with no duration, so border and bar are in place at once.
    // The text, its sound and the confetti still play.
    const float duration = isOpening_ ? 0.f : 0.5f;
    moveSeq_.Kill();
    moveSeq_ = Tween::Sequence(this).SetRealTime();
    moveSeq_.Insert(0, Tween::MoveRect(border, Axis::X, side * kBorderMoves, duration).SetEase(Ease::OutBack))
        .Insert(0, Tween::MoveRect(bar, Axis::Y, isOver ? kBarWithOutcome : kBarHeight, duration));
    if (!isOver) return;
    outcomeTmp->text = hasWon ? Words::Of("9_Popups/DUEL_POPUP.YOU_WON", "You won!") : Words::Of("9_Popups/DUEL_POPUP.YOU_LOST", "You lost");
    outcomeTmp->style = hasWon ? "gold" : "title";
    // The text stands at x -143 after a win and 143 after a loss, the distance PoseOf gives a
    // winner from the middle. Its height is kept.
    Rect::Of(outcomeTmp->Owner())->SetPosition({-side * 143, outcomeTmp->GetRect().position.y});
    outcomeTmp->Owner().SetLocalScale(0);
    Tween::Scale(outcomeTmp, 1, 0.4f).SetEase(Ease::OutBack).SetDelay(0.3f).SetRealTime();
    sounds->PlaySound(hasWon ? won : lost, 1, 1);
    if (hasWon) confetti->Restart();
}

// --- What the player does ---------------------------------------------------------------------------

void DuelPopup::OnButtonClick() {
    switch (status_) {
        case NotJoinYet: return Join();
        case FindingOp: return Notify::Instance().ShowText("Please wait!");
        case Playing: return Play();
        case EndPhaseWin:
        case EndPhaseLost:
            // Set before asking for the next phase, so that the new rival slides in even if no
            // search is drawn in between.
            foundOpDirty_ = true;
            return Duel::FinishPhase();
        case Loading: return Notify::Instance().WaitAMomentShowToast();
        default: return ToastEnd();
    }
}

void DuelPopup::Join() {
    if (Duel::IsEventEnded()) return ToastEnd();
    // Only a refusal is shown here; a success is drawn by Refresh once the status changes.
    Duel::Join([](bool, const std::string& refusal) {
        Notify::ShowRefusal(refusal);
    });
}

void DuelPopup::Play() {
    // The button follows the status as last drawn, and time may have run out since.
    if (!Duel::InEvent()) return Notify::Instance().ShowText("This phase is over!");
    MenuUI::Instance().PlayFrom(*this);
}

void DuelPopup::OnClaimRewardClick(int phase) {
    // Checked against the present data, as the button may have been drawn from older ones.
    if (!Duel::rewardDataList || !(*Duel::rewardDataList)[std::size_t(phase)].RewardCanClaim()) return Notify::Instance().SomethingWrong();
    Duel::ClaimReward(phase, [self = Ref(this), phase](const Claims::Ending& ending) {
        Notify::ShowRefusal(ending.refusal);
        // The answer may come after the popup was closed or destroyed. Then nothing is presented
        // and false is returned.
        if (!ending.isGranted || !self || !self->IsShowing()) return false;
        self->Present(phase);
        return true;
    });
}

void DuelPopup::Present(int phase) {
    // Has to be set before RefreshStages below, which would otherwise draw this stage anew. When
    // the reward popup is done it goes back to -1, and the stage is redrawn from its current
    // status.
    opening_ = phase;
    RewardPopup& popup = Popups::Get<RewardPopup>();
    popup.ShowThen([self = Ref(this)] {
        if (!self) return;
        self->opening_ = -1;
        self->RefreshStages();
    });
    popup.InitChestReward(*stages[std::size_t(phase)]->chest, ItemConfig::GetRewardTittle(RewardTitleType::Default), {.disAppearItems = true});
    RefreshStages();
}

}  // namespace talmo
