#pragma once
// What frames every purchase, wherever it began: the wait for the store, and what came of it.
#include "app/popups/in_game_popup_base.h"
#include "data/catalogue/reward_data.h"
#include "shop/store/store.h"

namespace talmo {

class Button;
class GridLayout;
class RewardUI;
class RewardUIBase;
class Text;

class PurchaseLoadingPopup : public InGamePopupBase {
    COMPONENT(PurchaseLoadingPopup, InGamePopupBase);
    static constexpr std::string_view File = "Purchase Loading Popup";
};
class PurchaseFailedPopup : public InGamePopupBase {
    COMPONENT(PurchaseFailedPopup, InGamePopupBase);
    static constexpr std::string_view File = "Purchase Failed Popup";
};

class PurchaseDeferredPopup : public InGamePopupBase {
    COMPONENT(PurchaseDeferredPopup, InGamePopupBase);
    static constexpr std::string_view File = "Purchase Deferred Popup";
};

// What was bought, in rows by its kind. When this closes a new skin is presented once more, and card packs are opened.
class PurchaseRewardPopup : public InGamePopupBase {
    COMPONENT(PurchaseRewardPopup, InGamePopupBase);
    static constexpr std::string_view File = "Purchase Reward Popup";
    FIELD(Ref<RewardUI>, rewardTemplate);
    FIELD(Ref<RewardUIBase>, coinReward);
    FIELD(Ref<GameObject>, removeAdsPanel);  // all there is to say when nothing else came
    FIELD(Ref<GameObject>, rewardPanel);
    FIELD(Ref<GameObject>, removeAdsRow);
    FIELD(Ref<GameObject>, coinRow);
    FIELD(Ref<GameObject>, boosterRow);
    FIELD(Ref<GameObject>, boosterRow1);
    FIELD(Ref<GameObject>, powerUpRow);
    FIELD(Ref<GameObject>, unlimitedLivesRow);
    FIELD(bool, ceilRewardCountPerRound) = true;  // of boosters in two rows the first takes the larger half

    // What else arrives while it is open joins the rest. Calls `onClosed` once all has been seen.
    static void ShowBought(const std::vector<RewardData>& rewards, std::function<void()> onClosed = {});

    bool Setup(const std::vector<RewardData>& rewards);  // false: it has a row for none of them
    void ShowRemoveAds();
    void OnClose() override;
    void ShowSample() override;

private:
    static void PresentOthers(const std::vector<RewardData>& bought, std::function<void()> onClosed);
    void Add(const Ref<GameObject>& row, const RewardData& reward);
    std::vector<Ref<RewardUI>> rewardUIs_;
    std::vector<RewardData> rewardData_;
};

// Things that are not for sale alone, such as avatar frames. They appear one after another; a frame can be put on at once.
//
//     auto& popup = Popups::Get<PurchaseExclusiveRewardPopup>();
//     popup.rewardData = rewards;
//     popup.OnShow();
class PurchaseExclusiveRewardPopup : public InGamePopupBase {
    COMPONENT(PurchaseExclusiveRewardPopup, InGamePopupBase);
    FIELD(Ref<RewardUI>, rewardTemplate);
    FIELD(Ref<GridLayout>, rows);
    FIELD(Ref<Button>, equipButton);

    std::vector<RewardData> rewardData;

    void OnShow() override;
    void Equip();
    OPERATION(Equip);
    void ShowSample() override;

protected:
    bool IsAnimateBackground() const override { return false; }

private:
    std::vector<Ref<RewardUI>> rewardUIs_;
    Tween showSeq_;
};

// The stand-in store's question before it takes the money.
class StoreConfirmPopup : public InGamePopupBase {
    COMPONENT(StoreConfirmPopup, InGamePopupBase);
    static constexpr std::string_view File = "Store Confirm Popup";
    FIELD(Ref<Text>, priceTmp);

    void Ask(const StoreProduct& product, std::function<void(bool agreed)> onAnswer);
    void Pay() { Answer(true); }
    OPERATION(Pay);
    void OnCloseClick() override { Answer(false); }

private:
    void Answer(bool agreed);
    std::function<void(bool)> onAnswer_;
};

}  // namespace talmo
