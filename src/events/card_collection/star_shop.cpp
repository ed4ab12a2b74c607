/*
 * Runs the shop where chests are bought with collection stars. ShopCardChest gives each
 * CardChestPack a way back to itself, then has it draw its offer. After a purchase the pack
 * refreshes the shop through that link, and the shop passes the change on to the collection popup
 * if one opened it.
 */
#include "events/card_collection/star_shop.h"

#include "app/popups/popups_loader.h"
#include "app/rewards/chest_icon_rw.h"
#include "app/rewards/reward_bubble.h"
#include "app/rewards/reward_popup.h"
#include "app/toasts/notify.h"
#include "data/catalogue/item_config.h"
#include "engine/core/listening.h"
#include "events/card_collection/collection_controller.h"
#include "events/card_collection/collection_popup.h"

namespace talmo {

DESCRIBE(CardChestPack)
DESCRIBE(ShopCardChest)

using Collection = CollectionController;

void ShopCardChest::OnEnable() { ListenWhileEnabled(Collection::newEdition, this, &ShopCardChest::RefreshStar); }

void ShopCardChest::OnShow() {
    InGamePopupBase::OnShow();
    for (const auto& chest : cardChests) {
        chest->shopCardController = this;
        chest->Init();
    }
    RefreshStar();
}

void ShopCardChest::OnClose() {
    BubbleManager::HideRewardBubble();
    // A full refresh, because cards from bought packs may have completed a set whose reward is now
    // due.
    if (controller) controller->RefreshUI();
    InGamePopupBase::OnClose();
}

void ShopCardChest::ShowSample() {
    Collection::Data().collectionStar = 342;
    OnShow();
}

void ShopCardChest::RefreshStar() {
    txtCollectionStar->text = std::to_string(Collection::Data().collectionStar);
    // Every price is coloured anew, since one purchase can put the other chests out of reach.
    for (const auto& chest : cardChests) chest->ShowPrice();
    if (controller) controller->checkShowNotice();
}

void CardChestPack::Init() {
    // `index` counts from 1 and the controller's chests from 0, so index 1 is Chest(0).
    const CardChest offer = Collection::Chest(index - 1);
    const MultipleRewardData bundle(chestType, offer.rewards);
    chest->Init(&bundle, ChestState::Idle);
    std::vector<RewardData> others = offer.rewards;
    // Only the first card pack moves to the large picture; further ones stay in the row. The
    // search works on a copy, so the offer itself remains whole.
    const auto card = std::ranges::find(others, RewardItemType::CardPack, &RewardData::GetRewardItemType);
    pack->Owner().SetActive(card != others.end());
    if (card != others.end()) {
        pack->sprite = Sprite::Get(ItemConfig::GetCardPackSprite(card->form));
        others.erase(card);
    }
    for (std::size_t i = 0; i < rewardUIs.size(); ++i) {
        rewardUIs[i]->Owner().SetActive(i < others.size());
        if (i < others.size()) rewardUIs[i]->Init(others[i], "x");
    }
    txtPrice->text = std::to_string(offer.price);
}

void CardChestPack::ShowPrice() {
    const bool canBuy = Collection::Data().collectionStar >= Collection::Chest(index - 1).price;
    buy->style = canBuy ? "green" : "grey";
    txtPrice->style = canBuy ? "on_green" : "on_grey";
}

void CardChestPack::ViewReward() { BubbleManager::ShowRewardBubble(chest->Owner(), chest->MultipleReward().rewardDatas); }

void CardChestPack::BuyChest() {
    // On a refusal the player gets a toast, and no reward popup opens.
    if (!Collection::BuyChest(index - 1)) return Notify::Instance().NotEnoughCollectionStarShowToast();
    // The stars are redrawn at once and again when the reward popup is done. The shop may be gone
    // by then, so the callback tests its Ref.
    shopCardController->RefreshStar();
    RewardPopup& popup = Popups::Get<RewardPopup>();
    popup.ShowThen([shop = shopCardController] {
        if (shop) shop->RefreshStar();
    });
    popup.InitChestReward(*chest, ItemConfig::GetRewardTittle(RewardTitleType::Default),
                          {.disAppearItems = CollectionDataFunction::HasCardInReward(chest->MultipleReward().rewardDatas)});
}

}  // namespace talmo
