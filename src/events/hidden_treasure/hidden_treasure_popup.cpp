/*
 * Runs the event's screen: shows the saved board, passes taps and the reveal button on to the
 * digging functions and turns their results into animation. Digs and claims change the record
 * first, so the views only catch up with it, and Saved().phase may already be one ahead of the
 * board on screen. When a board is done, closing the popup with the found treasure or rewards
 * leads to FinishPhase, which swaps the grids. LockGo is switched on for the long passages, and
 * Init or the end of FinishPhase takes it off.
 */
#include "events/hidden_treasure/hidden_treasure_popup.h"

#include "app/countdowns/time_count_down_format_dhm.h"
#include "app/counters/pending_rewards.h"
#include "app/guides/event_guide.h"
#include "app/popups/popups_loader.h"
#include "app/rewards/reward_popup.h"
#include "app/rewards/stage_chest.h"
#include "app/toasts/notify.h"
#include "app/widgets/popping_object.h"
#include "data/save/data_manager.h"
#include "engine/core/files.h"
#include "engine/motion/animator.h"
#include "engine/ui/canvas.h"
#include "foundation/pools/spawn_pool.h"
#include "foundation/time/system_real_time.h"
#include "home/menu/menu_ui.h"
#include "net/events/live_event.h"

namespace talmo {

DESCRIBE(HiddenTreasureRewardUI)
DESCRIBE(HiddenTreasurePopup)

namespace {

namespace Treasure = HiddenTreasureController;

HiddenTreasureData& Saved() { return DataManager::Instance().Events().hiddenTreasureData; }

// Guards claims as well as the reveal. It tells the player itself, so callers just return.
bool CanDig() {
    if (SystemRealTime::IsConnected()) return true;
    Notify::Instance().UnConnectToServer();
    return false;
}

}  // namespace

// --- Chests ---------------------------------------------------------------------------------------

void HiddenTreasureRewardUI::Init(int index, HiddenTreasurePopup& popup) {
    static constexpr const char* numerals[] = {"I", "II", "III", "IV", "V"};
    index_ = index;
    popup_ = &popup;
    // The claimed flags are read only for phases below the saved one; the order of the two
    // conditions keeps it so.
    const bool isFinished = index < Saved().phase, isClaimed = isFinished && Saved().phaseClaimed[std::size_t(index)];
    const auto chest = Treasure::GetPhaseRewardData(index);
    const Words name = Words::Made([index] { return Words::Of("9_Popups/HIDDEN_TREASURE.AREA", "Area") + ' ' + numerals[std::clamp(index, 0, 4)]; });
    // An unreadable configuration gives the stage a null chest.
    stage->Init(chest ? &*chest : nullptr, isClaimed ? StageStatus::Claimed : isFinished ? StageStatus::CanClaim : StageStatus::Locked,
                index == Saved().phase, name);
    stage->onClaim = [this] { ClaimReward(); };
    animator->Play(isClaimed ? "Claimed_Idle" : isFinished ? "CanClaim_Idle" : "Idle");
}

void HiddenTreasureRewardUI::ClaimReward() {
    if (!CanDig()) return;
    const auto chest = Treasure::ClaimPhaseReward(index_);
    if (!chest) return Notify::Instance().SomethingWrong();
    PendingRewards::HoldBackPaid(*chest);
    // Stays on through the animation. ShowReward closes the popup, and the next Init unlocks it.
    popup_->LockGo(true);
    animator->Play("Claim");
}

void HiddenTreasureRewardUI::ShowReward() {
    // The close action is handed to the chest's opening before OnClose, so that it goes on from
    // there and the popup's own closing no longer finds it.
    MenuUI::OpenChest(*stage->chest, std::exchange(popup_->onCloseAction, {}));
    popup_->OnClose();
}

// --- Opening --------------------------------------------------------------------------------------

void HiddenTreasurePopup::OnShow() {
    InGamePopupBase::OnShow();
    Init();
}

void HiddenTreasurePopup::OnClose() {
    InGamePopupBase::OnClose();
    LiveEvents::changed.RaiseGuarded();
}

void HiddenTreasurePopup::ShowSample() {
    // Replaces the player's whole event record: two boards done, the first chest claimed, the
    // second waiting.
    Saved() = {.phase = 2, .pickAxe = 50, .phaseClaimed = {true, false, false, false, false}};
    // Places count along rows of six: 8 is row 1, column 2.
    for (int place : {8, 13, 14, 21, 22, 27, 10, 15, 16, 20, 33}) Treasure::Dig({place / 6, place % 6});
    Preferences::SetInt(GUIDE_KEY, 1);
    OnShow();
}

void HiddenTreasurePopup::Init() {
    // Running sequences hold callbacks that touch the grid and the buttons, so they end before the
    // old grid is dropped.
    for (Tween* tween : {&showSeq_, &rakeSeq_, &tagSeq_, &revealSeq_}) tween->Kill();
    DropGrid(gridTreasure_);
    revealBtn->SetActive(false);
    hiddenRewardPopup->Owner().SetActive(false);
    tagRect->SetPosition({tagRect->position.x, tagHiddenAt});
    timeCountDownFormatDHM->StartCountDown(Treasure::GetTimeLeft());
    congratulationGo->SetActive(Saved().phase >= Treasure::kPhases);
    congratulationGo->SetLocalScale(Vec3(1));
    rakeSpine->Owner().SetActive(false);
    for (int i = 0; i < std::ssize(rewardUIs); ++i) rewardUIs[std::size_t(i)]->Init(i, *this);
    // After the last phase there is no board; gridTreasure_ then stays empty and the
    // congratulation stands in its place.
    if (const auto board = Treasure::GetTreasuresDataFromJsonCompress()) {
        gridTreasure_ = &NewGrid(*board);
        ShowRevealButton(*board);
        UpdateAmounts(*board, false);
    }
    LockGo(false);
    onShowCompleteAction = [this] {
        showSeq_ = Tween::Sequence(this).SetRealTime();
        // In the first phase the marker jumps to its place, later it glides there.
        MoveMarker(showSeq_, 0, Saved().phase <= 0 ? 0 : 0.25f);
        if (gridTreasure_) MoveTag(true);
        if (Preferences::GetInt(GUIDE_KEY)) return;
        OnShowGuide();
        Preferences::SetInt(GUIDE_KEY, 1);
    };
}

void HiddenTreasurePopup::OnShowGuide() { guidePopup->OnShow(); }

GridTreasure& HiddenTreasurePopup::NewGrid(const TreasuresData& board) {
    GridTreasure& grid = *PoolManager::Get("GridTreasure").Spawn(*gridTemplate, hiddenTrans);
    grid.Owner().SetActive(true);
    Rect::Of(grid.Owner())->SetPosition(Vec2(0));
    grid.DespawnAll();
    grid.Init(board.treasureStatus, *this);
    // Before the first dig no treasure has a place yet; the views are then added by the first dig
    // or by the reveal.
    if (board.treasureOccupy) grid.InitTreasure(board);
    return grid;
}

void HiddenTreasurePopup::DropGrid(Ref<GridTreasure>& grid) {
    if (!grid) return;
    grid->DespawnAll();
    PoolManager::Get("GridTreasure").Despawn(grid);
    // Clears the caller's own reference, so a second call does nothing.
    grid = {};
}

void HiddenTreasurePopup::UpdateAmounts(const TreasuresData& board, bool isAnim) {
    pickAxeAmountTmp->text = std::to_string(Saved().pickAxe);
    const std::string left = std::to_string(Treasure::GetHiddenLeft(board));
    if (isAnim) {
        pickAxeAmountPop->PlayPopping();
        // Compares with the text still on screen, so this must come before the new number is
        // written.
        if (treasureAmountTmp->text != left) treasureAmountPop->PlayPopping();
    }
    treasureAmountTmp->text = left;
}

void HiddenTreasurePopup::ShowRevealButton(const TreasuresData& board) {
    // A 6 by 6 board with 11 open squares has 25 closed ones, so the button shows from 25 rakes
    // on.
    revealBtn->SetActive(Saved().pickAxe >= Treasure::GetPickAxeNeedToComplete(board));
}

// The marker lies around the present chest, the last one once all boards are done.
void HiddenTreasurePopup::MoveMarker(Tween& sequence, float at, float duration) {
    const auto& stage = rewardUIs[std::size_t(std::clamp(Saved().phase, 0, Treasure::kPhases - 1))];
    sequence.Insert(at, Tween::Move(currentPhase, Axis::X, stage->Owner().Position().x, duration).SetEase(Ease::OutBack));
}

void HiddenTreasurePopup::MoveTag(bool show) {
    // Ends a move still under way, which would otherwise pull the tag the other way.
    tagSeq_.Kill();
    tagSeq_ = Tween::MoveRect(tagRect, Axis::Y, show ? tagShownAt : tagHiddenAt, 0.3f).SetEase(show ? Ease::OutBack : Ease::InBack).SetRealTime();
}

// --- Digging --------------------------------------------------------------------------------------

bool HiddenTreasurePopup::ExploreSquareSuccess(Cell cell) {
    const auto dig = Treasure::Dig(cell);
    if (!dig) {
        Notify::Instance().SomethingWrong();
        return false;
    }
    // The first dig settles where the treasures lie, so their views can only be made from the
    // board it returns.
    if (!gridTreasure_->HasTreasures()) gridTreasure_->InitTreasure(dig->board);
    // Needed when the views were made just now: InitTreasure hides paid treasures, and this one is
    // paid already. Without a find the index is -1 and TreasureAt gives null.
    if (HiddenTreasureItemUI* found = gridTreasure_->TreasureAt(dig->found)) found->Owner().SetActive(true);
    UpdateAmounts(dig->board, true);
    // The record already belongs to the next phase, while the button still refers to the old
    // board.
    if (dig->isPhaseDone) revealBtn->SetActive(false);
    LiveEvents::changed.RaiseGuarded();
    if (dig->found >= 0) {
        // The delay gives the rake and the grass time to play. The next board comes only after the
        // player has closed this view.
        hiddenRewardPopup->OnShow(0.7f, gridTreasure_->TreasureAt(dig->found), [this, isPhaseDone = dig->isPhaseDone] {
            if (isPhaseDone) FinishPhase();
        });
    }
    return true;
}

void HiddenTreasurePopup::OnRakeAnimation(GameObject& square) {
    // There is one rake for the whole board, so a quick second dig takes it over from the first.
    rakeSeq_.Kill();
    GameObject& rake = rakeSpine->Owner();
    rake.SetPosition(square.Position());
    rakeSpine->color.a = 0;
    rake.SetActive(true);
    rakeSpine->Play("animation");
    rakeSeq_ = Tween::Sequence(this).SetRealTime();
    rakeSeq_.Insert(0, Tween::To(rakeSpine.Get(), [this] { return rakeSpine->color.a; }, [this](float a) { rakeSpine->color.a = a; }, 1, 0.2f));
    rakeSeq_.Insert(0.73f, Tween::To(rakeSpine.Get(), [this] { return rakeSpine->color.a; }, [this](float a) { rakeSpine->color.a = a; }, 0, 0.2f));
    rakeSeq_.OnComplete([this] { rakeSpine->Owner().SetActive(false); });
}

void HiddenTreasurePopup::OnReveal() {
    if (!CanDig()) return;
    const auto before = Treasure::GetTreasuresDataFromJsonCompress();
    // Asked beforehand only for a fitting message; RevealAll would refuse as well, but with the
    // general one.
    if (before && Saved().pickAxe < Treasure::GetPickAxeNeedToComplete(*before)) return Notify::Instance().ShowText("Not enough pickaxes!");
    const auto reveal = Treasure::RevealAll();
    if (!reveal) return Notify::Instance().SomethingWrong();
    LockGo(true);
    revealBtn->SetActive(false);
    // The treasures must lie in place before the grass above them fades.
    if (!gridTreasure_->HasTreasures()) gridTreasure_->InitTreasure(reveal->board);
    pickAxeAmountTmp->text = std::to_string(Saved().pickAxe);
    gridTreasure_->ClearAllTop();

    revealSeq_.Kill();
    revealSeq_ = Tween::Sequence(this).SetRealTime();
    float at = 0;
    for (int index : reveal->found) {
        HiddenTreasureItemUI* item = gridTreasure_->TreasureAt(index);
        if (!item) continue;
        revealSeq_.Insert(at, Tween::Scale(item->icon, 1.2f, popDuration).SetEase(popCurve));
        revealSeq_.InsertCall(at + popDuration, [item = Ref(item)] { item->Owner().SetActive(false); });
        // Treasures pop one after another, and one without a view takes no time. With three of
        // them the rewards follow at three intervals plus popDuration.
        at += intervalDuration;
    }
    revealSeq_.InsertCall(at + popDuration, [this, rewards = reveal->rewards] {
        RewardPopup& popup = RewardPopup::Present(rewards, RewardTitleType::Default, {.disAppearItems = true});
        // The reward popup may outlive this one, so a Ref is held and checked instead of a bare
        // this.
        popup.onCloseAction = [self = Ref(this)] {
            if (!self) return;
            self->LockGo(false);
            self->FinishPhase();
        };
    });
}

void HiddenTreasurePopup::FinishPhase() {
    // Expects the phase to have moved on already, so it is at least 1. After the third board it is
    // 3, and the chest at index 2 becomes claimable.
    const int phase = Saved().phase;
    LockGo(true);
    HiddenTreasureRewardUI& finished = *rewardUIs[std::size_t(phase - 1)];
    finished.Init(phase - 1, *this);
    // Init has just set the idle pose; this replaces it with the animation of the chest becoming
    // ready.
    finished.animator->Play("CanClaim");
    gridTreasure_->ClearAllTop();
    MoveTag(false);

    // The distance both grids travel, never less than 1980, so that the old one leaves below while
    // the next waits above.
    const float height = std::max(1980.f, Rect::Of(Owner())->Height());
    const auto next = Treasure::GetTreasuresDataFromJsonCompress();
    showSeq_.Kill();
    showSeq_ = Tween::Sequence(this).SetRealTime();
    // A copy, because gridTreasure_ changes hands below while the old grid is still sliding away.
    const Ref<GridTreasure> old = gridTreasure_;
    showSeq_.Insert(0.7f, Tween::MoveRect(old, Axis::Y, -height, 1).SetEase(Ease::OutBack));
    if (next) {
        gridTreasure_ = &NewGrid(*next);
        Rect::Of(gridTreasure_->Owner())->SetPosition({0, height});
        MoveMarker(showSeq_, 0.7f, 1);
        showSeq_.Insert(0.7f, Tween::MoveRect(gridTreasure_, Axis::Y, 0, 1).SetEase(Ease::OutBack));
        // The slide starts at 0.7 and takes 1 s, so the button appears just as the new board
        // arrives.
        showSeq_.InsertCall(1.7f, [this, next] { ShowRevealButton(*next); });
    } else {
        gridTreasure_ = {};
        congratulationGo->SetActive(true);
        congratulationGo->SetLocalScale(Vec3(0));
        showSeq_.Insert(1.7f, Tween::Scale(congratulationGo, 1, 0.25f).SetEase(Ease::OutBack));
    }
    showSeq_.OnComplete([this, old, next] {
        // DropGrid empties the reference it is given, and the captured one can't be changed.
        Ref<GridTreasure> gone = old;
        DropGrid(gone);
        if (next) {
            // The amounts change only now, while the tag is out of sight, so the new count of
            // treasures never shows beside the old board.
            UpdateAmounts(*next, false);
            MoveTag(true);
            // Draws the chest of the new phase again, since it was last drawn before it became the
            // present one.
            rewardUIs[std::size_t(Saved().phase)]->Init(Saved().phase, *this);
        }
        LockGo(false);
    });
}

}  // namespace talmo
