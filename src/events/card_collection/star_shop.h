#pragma once
#include "app/popups/in_game_popup_base.h"
#include "engine/ui/graphic.h"
#include "engine/ui/text.h"

namespace talmo {

class ButtonUIBase;
class ChestIconRW;
class CollectionPopup;
class RewardUI;
class ShopCardChest;

class CardChestPack : public Component {
    COMPONENT(CardChestPack, Component);
    FIELD(Ref<Text>, txtPrice);
    FIELD(Ref<Box>, buy);
    FIELD(Ref<ChestIconRW>, chest);
    FIELD(Ref<Image>, pack);                    // the card pack in it; all else stands beside it
    FIELD(std::vector<Ref<RewardUI>>, rewardUIs);
    FIELD(int, index) = 1;
    FIELD(std::string, chestType);

    Ref<ShopCardChest> shopCardController;

    void Init();
    void ShowPrice();
    void ViewReward();
    void BuyChest();
    OPERATION(ViewReward);
    OPERATION(BuyChest);
};

// Where the stars of cards that one had already are spent.
class ShopCardChest : public InGamePopupBase {
    COMPONENT(ShopCardChest, InGamePopupBase);
    static constexpr std::string_view File = "ShopCardChestPopup";
    FIELD(Ref<Text>, txtCollectionStar);
    FIELD(std::vector<Ref<CardChestPack>>, cardChests);

    Ref<CollectionPopup> controller;  // follows once the shop is closed

    void OnShow() override;
    void OnClose() override;
    void ShowSample() override;
    void RefreshStar();

protected:
    void OnEnable() override;
};

}  // namespace talmo
