/*
 * Shows the current box and the ones after it, and plays the step from one to the next. A tap runs
 * through the checks in OnBuyClick, then a free box is taken at once and a paid one when the
 * purchase reports back. By then the controller's index has moved, so what follows is
 * presentation: rewards fly out, the boxes advance one place and the taken one returns at the
 * back. A lock covers that stretch, and shownIndex_ remembers which index the screen stands for,
 * so that changes from elsewhere can be noticed.
 */
#include "events/endless_treasure/endless_treasure_popup.h"

#include "app/countdowns/simple_countdown.h"
#include "app/rewards/claim_toast_reward.h"
#include "app/rewards/reward_popup.h"
#include "app/toasts/notify.h"
#include "data/save/data_manager.h"
#include "engine/core/http.h"
#include "engine/core/listening.h"
#include "events/endless_treasure/endless_treasure_box.h"
#include "events/endless_treasure/endless_treasure_controller.h"
#include "foundation/time/system_real_time.h"
#include "net/events/live_event.h"
#include "shop/purchase/purchaser.h"
#include "shop/screens/purchase_popups.h"

namespace talmo {

DESCRIBE(EndlessTreasurePopup)

namespace Treasure = EndlessTreasureController;

namespace {

bool IsConnected() { return Device::IsOnline() && DataManager::Instance().LoginSuccess(); }

}  // namespace

std::vector<std::string> EndlessTreasurePopup::GetIAPKeys() const { return EndlessTreasureConstant::IAPKeys(); }

// The last place is that of the current box.
int EndlessTreasurePopup::GetDataIndexByListIndex(int slot) const {
    // With five boxes and the current index 40, slot 4 gives 40, slot 3 gives 41, slot 2 wraps to
    // 36 and slot 0 gives 38.
    return EndlessTreasureConstant::NormalizeIndex(Treasure::CurrentIndex() + int(endlessTreasureList.size()) - 1 - slot);
}

void EndlessTreasurePopup::OnEnable() {
    IAPPackPopupBase::OnEnable();
    ListenWhileEnabled(LiveEvents::changed, this, &EndlessTreasurePopup::FollowChain);
}

void EndlessTreasurePopup::OnDisable() {
    // This can cut a move short with the lock still set; ShowBoxes clears it at the next OnShow.
    moveSeq_.Kill();
}

void EndlessTreasurePopup::OnShow() {
    IAPPackPopupBase::OnShow();
    ShowBoxes();
    countdown->SetData(SystemRealTime::DateTimeUtcNow(), Treasure::EndDateTime());
    countdown->StartCountdown();
}

void EndlessTreasurePopup::OnCloseClick() {
    if (!isLocking_) OnClose();
}

void EndlessTreasurePopup::ShowBoxes() {
    moveSeq_.Kill();
    isLocking_ = false;
    shownIndex_ = Treasure::CurrentIndex();
    const int count = int(endlessTreasureList.size());
    for (int i = 0; i < count; ++i) {
        EndlessTreasureBox& box = *endlessTreasureList[std::size_t(i)];
        box.onBuyClick = [this](EndlessTreasureBox& taken) { OnBuyClick(taken); };
        box.InitData(Treasure::BoxAt(GetDataIndexByListIndex(i)), i == count - 1);
        // List and places share their order, so both need the same length.
        box.StandAt(*positionList[std::size_t(i)]);
        // Later siblings are drawn on top, which puts the current box in front.
        box.Owner().SetSiblingIndex(i);
    }
    // The box in slot 0 is the one in waiting. It stays at scale 0 until a move brings it to slot
    // 1.
    endlessTreasureList[0]->Owner().SetLocalScale(0);
}

// A paid box may be delivered while the player looks on.
void EndlessTreasurePopup::FollowChain() {
    // During a move this does nothing; OnCompleteMoveAll calls it again, so a change that came
    // meanwhile isn't lost.
    if (!isLocking_ && shownIndex_ != Treasure::CurrentIndex()) ShowBoxes();
}

void EndlessTreasurePopup::PressCurrentBox() { OnBuyClick(*endlessTreasureList.back()); }

void EndlessTreasurePopup::OnBuyClick(EndlessTreasureBox& box) {
    if (isLocking_) return;
    if (!Treasure::InEventTime()) return Notify::Instance().ShowText("Event has ended!");
    if (!box.IsCurrentBox()) return Notify::Instance().ShowText("Reward is locking!");
    if (!IsConnected()) return Notify::Instance().UnConnectToServer();
    if (box.Data().condition == ETCondition::Free) {
        // Moves the saved index at once. The box on screen keeps its old data, which OnBuySuccess
        // still needs.
        Treasure::TakeFreeBox();
        return OnBuySuccess(box);
    }
    // The rewards are copied into the callback, since the popup may be gone, or the box refilled,
    // before the store answers.
    Purchaser::Buy(box.Data().GetIAPKey(), box.Data().rewards, [self = Ref(this), taken = Ref(&box), rewards = box.Data().rewards] {
        // Equal indexes mean that the chain didn't move or that FollowChain has redrawn it
        // already. There is then no taken box to animate, and the plain purchase popup shows the
        // rewards.
        const bool isTakenHere = self && self->IsShowing() && self->shownIndex_ != Treasure::CurrentIndex();
        if (isTakenHere) return self->OnBuySuccess(*taken);  // and not from a chain that has ended meanwhile
        PurchaseRewardPopup::ShowBought(rewards);
    });
}

// --- A box was taken ----------------------------------------------------------------------------------

void EndlessTreasurePopup::OnBuySuccess(EndlessTreasureBox& box) {
    isLocking_ = true;
    shownIndex_ = Treasure::CurrentIndex();
    Present(box);
    box.PlayBuySuccess();
    // MoveAll starts a new moveSeq_, so the two calls below have to be added after it.
    const float duration = MoveAll(delayMoveAll);
    moveSeq_.InsertCall(duration, [this] { endlessTreasureList.back()->PlayUnlock(); });
    moveSeq_.InsertCall(duration + delayUnlock, [this] { OnCompleteMoveAll(); });
}

void EndlessTreasurePopup::Present(EndlessTreasureBox& box) {
    const std::vector<RewardData>& rewards = box.Data().rewards;
    // From four rewards on they come out of a chest. Up to three each fly from their own icon, so
    // rewardUIList needs an entry for each.
    if (box.Data().IsChestReward()) {
        RewardPopup::PresentChest(*box.Face().chestIconRw, RewardTitleType::None, {.disAppearItems = true});
        return;
    }
    Tween pops = Tween::Sequence(this).SetRealTime();
    for (std::size_t i = 0; i < rewards.size(); ++i)
        pops.InsertCall(toastDelayGap * float(i), [this, reward = rewards[i], place = Ref(&box.Face().rewardUIList[i]->Owner())] {
            if (place) toasts->OnClaimFrom(*place, {reward});
        });
    OpenPacksOnceSeen(rewards);
}

void EndlessTreasurePopup::OpenPacksOnceSeen(std::vector<RewardData> rewards) {
    if (std::ranges::find(rewards, RewardItemType::CardPack, &RewardData::GetRewardItemType) == rewards.end()) return;
    // Works on this method's own copy, and the delayed call then opens exactly these packs.
    RewardPopup::fillCardPacks(rewards);  // other packs may be paid until then
    // With three rewards the last toast starts at 0.10 s, so a wait of 0.15 s plus one toast's
    // length outlasts it.
    const float seen = toasts->toastReward->GetShowAnimDuration() + toastDelayGap * float(rewards.size());
    Tween::Call(this, seen, [rewards] { RewardPopup::OpenCardPacks(rewards); }).SetRealTime();
}

// Each box moves one place on, the one in front first. The taken one waits, unseen, to come again as the last.
float EndlessTreasurePopup::MoveAll(float delay) {
    // Turns A B C D E into E A B C D: the taken E goes to slot 0 and each other box already has
    // the index of its new place.
    std::ranges::rotate(endlessTreasureList, endlessTreasureList.end() - 1);
    moveSeq_.Kill();
    moveSeq_ = Tween::Sequence(this).SetRealTime();
    const int last = int(endlessTreasureList.size()) - 1;
    for (int i = last; i > 0; --i, delay += delayMoveDuration) {
        EndlessTreasureBox& box = *endlessTreasureList[std::size_t(i)];
        moveSeq_.Insert(delay, box.MoveTo(*positionList[std::size_t(i)], moveDuration, moveAnimCurve));
        if (i == last) moveSeq_.Insert(delay, box.ComeNear(moveDuration));
        if (i == 1) moveSeq_.InsertCall(delay, [&box] { box.PlayShow(); });
    }
    // With five places and a delay of 0.45 the moves start at 0.45, 0.50, 0.55 and 0.60. The loop
    // leaves the delay at 0.65, so 0.95 is returned, just after the last move ends at 0.90.
    return delay + moveDuration;
}

void EndlessTreasurePopup::OnCompleteMoveAll() {
    EndlessTreasureBox& box = *endlessTreasureList[0];
    // The box in slot 0 is refilled only now, as its old data served the presentation. The others
    // keep theirs, because the index and their slots each moved by one.
    box.InitData(Treasure::BoxAt(GetDataIndexByListIndex(0)), false);
    box.StandAt(*positionList[0]);
    box.Owner().SetLocalScale(0);
    box.Owner().SetSiblingIndex(0);
    // Unlocks before FollowChain, which would otherwise return at once.
    isLocking_ = false;
    FollowChain();
}

void EndlessTreasurePopup::ShowSample() {
    OnShow();
    const DateTime now = SystemRealTime::DateTimeUtcNow();
    // Replaces the real end, which OnShow has just set, with a fixed span for the sample.
    countdown->SetData(now, now.AddHours(73.5));
    countdown->StartCountdown();
}

}  // namespace talmo
