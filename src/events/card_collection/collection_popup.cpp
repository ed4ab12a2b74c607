/*
 * Draws the card collection: the popup with all sets, the button of each set, and the popup with
 * one set's cards. Drawing also pays: RefreshUI runs every button's Init and then ShowGrandReward,
 * and both ask CollectionController to book what is due before they choose what to show. While the
 * main popup is enabled, drawn cards redraw only its progress, and a new edition redraws all of
 * it. The tweens toast_ and grand_ stand for a payment that is booked but not yet presented, so a
 * refresh in between leaves the unpaid look alone.
 */
#include "events/card_collection/collection_popup.h"

#include "app/buttons/button_ui_base.h"
#include "app/countdowns/time_count_down_format_dhm.h"
#include "app/guides/event_guide.h"
#include "app/popups/popups_loader.h"
#include "app/rewards/claim_toast_reward.h"
#include "app/rewards/reward_bubble.h"
#include "app/rewards/reward_popup.h"
#include "app/widgets/switches.h"
#include "data/catalogue/item_config.h"
#include "data/save/data_manager.h"
#include "engine/core/files.h"
#include "engine/core/listening.h"
#include "engine/ui/controls.h"
#include "events/card_collection/collection_controller.h"
#include "events/card_collection/star_shop.h"
#include "foundation/time/system_real_time.h"
#include "net/events/live_event.h"

namespace talmo {

DESCRIBE(CollectionButton)
DESCRIBE(CollectionPopup)
DESCRIBE(CardGroupPopup)

namespace {

using Collection = CollectionController;

// Seconds of real time for which the unpaid state stays in view before a reward that was just paid
// is presented.
constexpr float kBeforeReward = 0.75f;

std::string Share(int part, int all) { return std::to_string(part) + "/" + std::to_string(all); }

}  // namespace

// --- A set's button -----------------------------------------------------------------------------------

void CollectionButton::Init() {
    const RewardData reward = Collection::GroupReward(collectionId);
    rewardUI->Init(reward, "x");
    const auto showDone = [this](bool done) {
        progressObj->SetActive(!done);
        doneObject->SetActive(done);
    };
    // The answer is true only for the call that pays. On false the set is either incomplete or was
    // paid before, and `received` tells which.
    const bool isPaidNow = Collection::PayGroup(collectionId, CollectionDataFunction::GroupName(collectionId));
    if (!isPaidNow) {
        // A refresh during the wait finds nothing more to pay. Without this test it could show the
        // set as done before its toast has come.
        if (!toast_.IsActive()) showDone(Collection::Group(collectionId).received);
        return;
    }
    showDone(false);
    toast_ = Tween::Call(this, kBeforeReward, [=, this] {
        // `received` is read when the toast ends, not when it is planned, so a record that changed
        // in between is shown as it is then.
        toastReward->OnClaim({reward}, {}, [=, this] { showDone(Collection::Group(collectionId).received); });
    }).SetRealTime();
}

void CollectionButton::ShowProgress() {
    const int collected = Collection::CardCollected(collectionId);
    // The cast keeps the fraction. Whole-number division would leave the bar at 0 until the last
    // card.
    fillProgress->SetValue(float(collected) / kCardsPerGroup);
    txtCard->text = Share(collected, kCardsPerGroup);
    ShowDotNotice();
}

void CollectionButton::ShowDotNotice() { dotNotice->ShowDotNotice(Collection::HasNewCard(collectionId)); }

void CollectionButton::ShowGroupCollection() {
    CardGroupPopup& popup = Popups::Get<CardGroupPopup>();
    popup.OnShow();
    popup.Init(collectionId);
    // CardGroupPopup::Init has just marked the set as seen, so the dot has to be asked for again.
    ShowDotNotice();
}

// --- All sets -----------------------------------------------------------------------------------------

void CollectionPopup::OnEnable() {
    // This redraws progress only. A set that the new cards complete is paid with the next
    // RefreshUI, for example when the star shop closes.
    ListenWhileEnabled(CollectionDataFunction::cardsDrawn, this, &CollectionPopup::ShowProgress);
    ListenWhileEnabled(Collection::newEdition, this, &CollectionPopup::RefreshUI);
}

void CollectionPopup::OnShow() {
    InGamePopupBase::OnShow();
    collectionPanel->SetActive(Collection::IsUnlocked());
    RefreshUI();
    // The flag is stored before the guide opens, so the guide comes by itself only once.
    if (Preferences::GetInt("GUIDE_COLLECTION") == 0) {
        Preferences::SetInt("GUIDE_COLLECTION", 1);
        guide->OnShow();
    }
}

void CollectionPopup::OnClose() {
    BubbleManager::HideRewardBubble();
    InGamePopupBase::OnClose();
    LiveEvents::changed.RaiseGuarded();  // the button at home shows what is new
}

void CollectionPopup::ShowSample() {
    // The sample writes into the live records. The guide counts as seen, so that OnShow doesn't
    // lay it over the sample.
    Preferences::SetInt("GUIDE_COLLECTION", 1);
    DataManager::Instance().Game().level = 200;
    CollectionData& data = Collection::Data();
    // 799'200'000 ms are 9.25 days, so the countdown starts at 9 days and 6 hours.
    data.timeEnd = SystemRealTime::EpochMilliseconds() + 799'200'000;
    data.collectionStar = 148;
    const int counts[] = {9, 7, 6, 6, 5, 4, 2, 2, 1};
    for (int group = 0; group < kCardGroups; ++group)
        for (int i = 0; i < counts[group]; ++i) Collection::Group(group).listCard[std::size_t(i)] = group == 3 && i == 4 ? 1 : 2;
    // Set 0 got nine cards above, so it is marked as received to show what a finished set looks
    // like.
    Collection::Group(0).received = true;
    OnShow();
}

void CollectionPopup::RefreshUI() {
    // While the collection is locked nothing is drawn, and nothing is paid either.
    if (!Collection::IsUnlocked()) return;
    // The time left is in milliseconds and the countdown takes seconds: 90'500 becomes 90. At the
    // end the stars are redrawn only if some were really cleared.
    timeCountDown->StartCountDown(CollectionDataFunction::GetTimeLeft() / 1000, [this] {
        if (Collection::ClearStarsWhenOver()) checkShowNotice();
    });
    const std::vector<RewardData> rewards = Collection::GrandReward();
    // Slots without a reward are hidden, as an earlier edition may have filled more of them.
    for (std::size_t i = 0; i < grandPrice.size(); ++i) {
        grandPrice[i]->Owner().SetActive(i < rewards.size());
        if (i < rewards.size()) grandPrice[i]->Init(rewards[i], "x");
    }
    // The buttons go first because their Init pays completed sets. Whatever that books is then
    // part of the figures drawn below.
    for (const auto& button : collectionButtons) button->Init();
    ShowProgress();
    ShowGrandReward();
}

void CollectionPopup::ShowGrandReward() {
    const MultipleRewardData chest("DiamondChest", Collection::GrandReward());
    // Payment comes before the test of grand_, so a presentation that is still waiting holds back
    // only the drawing, never the booking.
    const bool isPaidNow = Collection::PayGrandReward();
    if (grand_.IsActive()) return;
    // A chest paid by this very call stays closed here. It opens once the reward popup is done.
    chestIconRW->Init(&chest, Collection::Data().getGrandReward && !isPaidNow ? ChestState::Open : ChestState::Idle);
    if (!isPaidNow) return;
    grand_ = Tween::Call(this, kBeforeReward, [this] {
        RewardPopup& popup = Popups::Get<RewardPopup>();
        // The callback runs later, so it holds a Ref and tests it in case this popup is gone by
        // then.
        popup.ShowThen([self = Ref(this)] {
            if (self) self->chestIconRW->SetAnim(ChestState::Open);
        });
        popup.InitChestReward(*chestIconRW, ItemConfig::GetRewardTittle(RewardTitleType::Default),
                              {.disAppearItems = CollectionDataFunction::HasCardInReward(chestIconRW->MultipleReward().rewardDatas)});
    }).SetRealTime();
}

void CollectionPopup::ShowProgress() {
    for (const auto& button : collectionButtons) button->ShowProgress();
    const int collected = Collection::CardCollected();
    progressCardCollect->SetValue(float(collected) / kAllCards);
    txtCardCollect->text = Share(collected, kAllCards);
    checkShowNotice();
}

// ShopCardChest calls this after each change of stars, so the popup behind the shop keeps up with
// it.
void CollectionPopup::checkShowNotice() {
    const bool canBuy = Collection::HasReward_CanBuyStarShop();
    starTmp->text = std::to_string(Collection::Data().collectionStar);
    shopChest->Play(canBuy ? "idle1" : "idle", canBuy);
    starShopFx->SetActive(canBuy);
}

// The position in collectionButtons must equal the button's collectionId, since the button opens
// the set of its own id. A number outside the list throws.
void CollectionPopup::ShowGroupCollectionById(int group) { collectionButtons.at(std::size_t(group))->ShowGroupCollection(); }

void CollectionPopup::ShowShopCardPack() {
    ShopCardChest& shop = Popups::Get<ShopCardChest>();
    // Set before OnShow, which already reaches back through `controller` when it refreshes the
    // stars.
    shop.controller = this;
    shop.OnShow();
}

void CollectionPopup::ViewGrandReward() { BubbleManager::ShowRewardBubble(chestIconRW->Owner(), Collection::GrandReward()); }

// --- One set ------------------------------------------------------------------------------------------

void CardGroupPopup::OnEnable() { ListenWhileEnabled(Collection::newEdition, this, &CardGroupPopup::ShowAgain); }

void CardGroupPopup::ShowSample() {
    for (int i : {0, 1, 2, 4, 5, 8}) Collection::Group(3).listCard[std::size_t(i)] = i == 2 || i == 8 ? 1 : 2;
    OnShow();
    Init(3);
}

void CardGroupPopup::Init(int group) {
    currentGroupIndex = group;
    prevBtn->interactable = group > 0;
    nextBtn->interactable = group + 1 < kCardGroups;
    txtTitle->text = Words::Of("9_Popups/CARDS.SET_" + std::to_string(group), CollectionDataFunction::GroupName(group));
    txtGroupIndex->text = Share(group + 1, kCardGroups);
    popupImg->style = "card_set_" + std::to_string(group);
    // The cards are drawn before MarkAsSeen, while the set's new cards still count as new.
    // listCard needs an entry for each view.
    for (std::size_t i = 0; i < cards.size(); ++i) cards[i]->Init(group, int(i), Collection::Group(group).listCard[i]);
    Collection::MarkAsSeen(group);
    const int collected = Collection::CardCollected(group);
    fillProgress->SetValue(float(collected) / kCardsPerGroup);
    txtCard->text = Share(collected, kCardsPerGroup);
    rewardUI->Init(Collection::GroupReward(group), "x");
    rewardUI->Owner().SetActive(!Collection::Group(group).received);
    doneObject->SetActive(Collection::Group(group).received);
}

void CardGroupPopup::TurnTo(int group) {
    // The buttons at both ends are disabled, but a call from elsewhere can still ask for a set
    // that doesn't exist.
    if (group < 0 || group >= kCardGroups) return;
    // Going through the set's button shows this popup again with the new set and also refreshes
    // that button's dot.
    Popups::Get<CollectionPopup>().ShowGroupCollectionById(group);
}

}  // namespace talmo
