/*
 * Shows the course of a purchase: a loading popup while it runs, then its failure, its deferral or
 * what it brought. Signals from Purchaser drive this. Rewards that arrive without a play scene
 * wait in a list until the home screen's queue gets to them; otherwise PurchaseRewardPopup shows
 * them at once. It lays out coins, boosters and timed rewards itself and hands skins and card
 * packs on when it closes. Further popups present exclusive rewards and put the store's question
 * to the player.
 */
#include "shop/screens/purchase_popups.h"

#include "app/localization/texts.h"
#include "app/popups/popups_loader.h"
#include "app/rewards/reward_popup.h"
#include "app/scenes/play_scene_manager.h"
#include "data/save/data_manager.h"
#include "engine/ui/controls.h"
#include "engine/ui/layout.h"
#include "foundation/common/some_common_function.h"
#include "foundation/pools/spawn_pool.h"
#include "net/events/live_event.h"
#include "shop/purchase/purchaser.h"
#include "shop/store/stand_in_store.h"

namespace talmo {

DESCRIBE(PurchaseLoadingPopup)
DESCRIBE(PurchaseFailedPopup)
DESCRIBE(PurchaseDeferredPopup)
DESCRIBE(PurchaseRewardPopup)
DESCRIBE(PurchaseExclusiveRewardPopup)
DESCRIBE(StoreConfirmPopup)

namespace {

// What the store delivered while the game was starting: the player sees it at home.
std::vector<RewardData> arrived;

// Another record takes this one's place, and gets anew what it lacks.
[[maybe_unused]] const SignalToken restarted = DataManager::OnRestartGameEvent.Add([] { arrived.clear(); });

// Taking the list out with exchange leaves it empty, so the same purchases aren't shown twice and
// the condition turns false.
const LiveEvents::Entry latePurchases{{
    .name = "late_purchases",
    .popups = {{HomeTurn::ForceClaimReward, "LatePurchases", [] { return !arrived.empty(); },
                [](auto onClosed) { PurchaseRewardPopup::ShowBought(std::exchange(arrived, {}), std::move(onClosed)); }}},
}};

[[maybe_unused]] const SignalToken frames[] = {
    Purchaser::onStartBuyEvent.Add([](const std::string&) { Popups::Get<PurchaseLoadingPopup>().OnShow(); }),
    Purchaser::onCompleteBuyEvent.Add([](const std::string&) { Popups::Get<PurchaseLoadingPopup>().OnClose(); }),
    Purchaser::onBuyFailedEvent.Add([](const std::string&) { Popups::Get<PurchaseFailedPopup>().OnShow(); }),
    Purchaser::onBuyDeferredEvent.Add([](const std::string&) { Popups::Get<PurchaseDeferredPopup>().OnShow(); }),
    Purchaser::onBuySuccessEvent.Add([](const std::string&, const std::vector<RewardData>& rewards) {
        // Appends, because several purchases may come in before the home screen is ready.
        if (PlaySceneManager::IsNullUnchecked()) arrived.insert(arrived.end(), rewards.begin(), rewards.end());
        else PurchaseRewardPopup::ShowBought(rewards);
    }),
};

const Fill askPlayer(StandInStore::confirmWithPlayer, [](const StoreProduct& product, std::function<void(bool)> onAnswer) {
    Popups::Get<StoreConfirmPopup>().Ask(product, std::move(onAnswer));
});

SpawnPool& Pool() { return PoolManager::Get("Item"); }

}  // namespace

// --- What was bought ----------------------------------------------------------------------------------

void PurchaseRewardPopup::ShowBought(const std::vector<RewardData>& rewards, std::function<void()> onClosed) {
    auto& popup = Popups::Get<PurchaseRewardPopup>();
    // Rewards the popup still holds haven't been handed on yet. A purchase that arrives while it
    // is open joins them instead of replacing them.
    std::vector<RewardData> all = popup.rewardData_;
    all.insert(all.end(), rewards.begin(), rewards.end());
    all = SomeCommonFunction::GetCollapseRewards(all);
    // Setup finds no row to fill when, say, a skin is all that was bought. The popup is then
    // skipped, and the rewards it has just stored are taken out again so that the next purchase
    // doesn't repeat them.
    if (!popup.Setup(all)) return PresentOthers(std::exchange(popup.rewardData_, {}), std::move(onClosed));
    if (all.size() == 1 && all[0].GetRewardItemType() == RewardItemType::NoAds) popup.ShowRemoveAds();
    popup.ShowThen(std::move(onClosed));
}

void PurchaseRewardPopup::ShowRemoveAds() {
    rewardPanel->SetActive(false);
    removeAdsPanel->SetActive(true);
}

void PurchaseRewardPopup::Add(const Ref<GameObject>& row, const RewardData& reward) {
    row->SetActive(true);
    RewardUI& view = *Pool().Spawn(*rewardTemplate, row);
    // A view from the pool may already have a place among its siblings; moving it to the end keeps
    // the order of the rewards.
    view.Owner().SetAsLastSibling();
    view.Init(reward, "x", true);
    rewardUIs_.push_back(&view);
}

bool PurchaseRewardPopup::Setup(const std::vector<RewardData>& rewards) {
    using enum RewardItemType;
    rewardData_ = rewards;
    rewardPanel->SetActive(true);
    removeAdsPanel->SetActive(false);
    for (GameObject* row : {removeAdsRow, coinRow, boosterRow, boosterRow1, powerUpRow, unlimitedLivesRow}) row->SetActive(false);
    // The old views go back to the pool before new ones are spawned. Some may have been destroyed
    // in the meantime, hence the test.
    for (RewardUI* view : std::exchange(rewardUIs_, {}))
        if (view) Pool().Despawn(view);

    // Counts the rows in use without the timed rewards, which are placed last, according to the
    // room left.
    int rows = 0;
    std::vector<RewardData> boosters, timed;
    for (const RewardData& reward : rewards) {
        if (reward.quantity <= 0) continue;
        switch (reward.GetRewardItemType()) {
            case NoAds: removeAdsRow->SetActive(true); ++rows; break;
            case Coin:
                coinRow->SetActive(true);
                coinReward->Init(reward);
                ++rows;
                break;
            case SizeUp: case Magnet: case Compass: case Freeze: case SpeedUp: boosters.push_back(reward); break;
            case Lightning: case LightningUnlimited: case Chrono: case ChronoUnlimited: case LivesUnlimited:
                timed.push_back(reward);
                break;
            // Skins and card packs end up here; PresentOthers deals with them after closing.
            default: break;
        }
    }

    constexpr int kInOneRow = 4;
    const int count = int(boosters.size());
    // Up to four boosters share one row. More are split in two: five become 3 and 2 if
    // ceilRewardCountPerRound is 1, but 2 and 3 if it is 0.
    const int first = count <= kInOneRow ? count : (count + ceilRewardCountPerRound) / 2;
    for (int i = 0; i < count; ++i) Add(i < first ? boosterRow : boosterRow1, boosters[std::size_t(i)]);
    // Each comparison adds 0 or 1: three boosters add one row, five add two.
    rows += (count > 0) + (count > first);

    // Unlimited lives have a row of their own, unless that would be the fifth.
    const auto isLives = [](const RewardData& reward) { return reward.GetRewardItemType() == LivesUnlimited; };
    // With three rows taken, separate rows for lives and power-ups would make five, so both then
    // share the lives' row.
    const bool together = rows >= 3 && timed.size() > 1 && std::ranges::any_of(timed, isLives);
    for (const RewardData& reward : timed) Add(together || isLives(reward) ? unlimitedLivesRow : powerUpRow, reward);
    unlimitedLivesRow->SetLocalScale(together ? std::min(1.f, float(kInOneRow) / float(timed.size())) : 1.f);  // five take the room of four
    // False tells ShowBought that there is nothing to see here.
    return rows > 0 || !timed.empty();
}

void PurchaseRewardPopup::OnClose() {
    // Wraps the close action so that skins and card packs come after this popup and before
    // whatever was to follow it. The condition keeps a second call during the closing from
    // wrapping it again, and the exchange empties the rewards for the next purchase.
    if (IsShowing() && !IsOnWayOut())
        onCloseAction = [bought = std::exchange(rewardData_, {}), then = std::exchange(onCloseAction, {})] { PresentOthers(bought, then); };
    InGamePopupBase::OnClose();
}

void PurchaseRewardPopup::PresentOthers(const std::vector<RewardData>& bought, std::function<void()> onClosed) {
    // Captures copies, because this may run after the skins' popup closes, when the arguments are
    // long gone. An empty onClosed is replaced by a function that does nothing.
    auto openCardPacks = [=] { RewardPopup::OpenCardPacks(bought, onClosed ? onClosed : [] {}); };
    std::vector<RewardData> skins;
    for (const RewardData& reward : bought)
        if (reward.GetRewardItemType() == RewardItemType::Skin) skins.push_back(reward);
    if (skins.empty()) return openCardPacks();
    // One skin can be named in the popup; several get no name.
    const Words name = skins.size() == 1 ? ZeroZuzirizo_Inventory::ZaduName(skins[0].form) : Words();
    RewardPopup::Present(skins, RewardTitleType::New_Skin, {.disAppearItems = true, .detail = name}).onCloseAction = openCardPacks;
}

void PurchaseRewardPopup::ShowSample() {
    Setup(IAPKey::ToPurchaseRewardData(*IAPKey::Find("large_pack_44_99")));
    OnShow();
}

// --- What can't be bought alone -----------------------------------------------------------------------

void PurchaseExclusiveRewardPopup::OnShow() {
    // Whoever opens the popup has to fill rewardData first; if it is empty, nothing shows.
    if (rewardData.empty()) return Log::Error("RewardData is null!");
    InGamePopupBase::OnShow();
    for (RewardUI* view : std::exchange(rewardUIs_, {}))
        if (view) Pool().Despawn(view);
    showSeq_.Kill();
    showSeq_ = Tween::Sequence(this).SetRealTime();
    constexpr float kApart = 0.15f, kGrow = 0.3f;
    for (const RewardData& reward : rewardData) {
        RewardUI& view = *Pool().Spawn(*rewardTemplate, &rows->Owner());
        view.Owner().SetAsLastSibling();
        view.Init(reward, "x", true);
        // Starts invisible, since its own tween may begin later than the popup appears.
        view.Owner().SetLocalScale(0);
        // The size is read before the view is added, so the first starts at 0 s. The third starts
        // at 0.3 s, just as the first is fully grown, and is done at 0.6 s.
        showSeq_.Insert(kApart * float(rewardUIs_.size()), Tween::Scale(view, 1, kGrow).SetEase(Ease::OutBack));
        rewardUIs_.push_back(&view);
    }
    // There is something to equip only when an avatar frame is among the rewards.
    equipButton->Owner().SetActive(
        std::ranges::count(rewardData, RewardItemType::AvatarFrame, &RewardData::GetRewardItemType) > 0);
}

void PurchaseExclusiveRewardPopup::Equip() {
    for (const RewardData& reward : rewardData)
        if (reward.GetRewardItemType() == RewardItemType::AvatarFrame && !DataManager::Instance().UseFrameByForm(reward.form, true))
            Log::Error("Cannot equip!!!");
    // Closes even if a frame couldn't be equipped; that is merely logged.
    OnClose();
}

void PurchaseExclusiveRewardPopup::ShowSample() {
    using enum RewardItemType;
    rewardData = {{AvatarFrame, 1, 5}, {Skin, 1, 7}, {Coin, 1000}, {AvatarFrame, 1, 6}, {Magnet, 3}};
    OnShow();
}

// --- The store's question -----------------------------------------------------------------------------

void StoreConfirmPopup::Ask(const StoreProduct& product, std::function<void(bool)> onAnswer) {
    // Kept until Answer takes it out, so the popup has to be answered before it asks again, or the
    // earlier question is lost.
    onAnswer_ = std::move(onAnswer);
    priceTmp->text = product.localizedPrice;
    OnShow();
}

void StoreConfirmPopup::Answer(bool agreed) {
    OnClose();
    // The callback is taken out before it is called. A second click finds none, and a callback
    // that asks anew can store its own without having it cleared.
    if (auto answer = std::exchange(onAnswer_, {})) answer(agreed);
}

}  // namespace talmo
