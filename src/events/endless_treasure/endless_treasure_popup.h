#pragma once
#include "shop/screens/pack_ui.h"

namespace talmo {

class ClaimToastReward;
class EndlessTreasureBox;
class SimpleCountdown;

// The next boxes of the endless treasure, the current one in front.
class EndlessTreasurePopup : public IAPPackPopupBase {
    COMPONENT(EndlessTreasurePopup, IAPPackPopupBase);
    static constexpr std::string_view File = "Endless Treasure Popup";
    FIELD(Ref<SimpleCountdown>, countdown);
    FIELD(std::vector<Ref<Rect>>, positionList);  // the farthest first; a box that stands there isn't seen yet
    FIELD(std::vector<Ref<EndlessTreasureBox>>, endlessTreasureList);
    FIELD(Ref<ClaimToastReward>, toasts);
    FIELD(float, delayMoveAll) = 0.45f;
    FIELD(float, moveDuration) = 0.3f;
    FIELD(float, delayMoveDuration) = 0.05f;      // from one box to the next
    FIELD(Curve, moveAnimCurve) = Ease::OutBack;
    FIELD(float, toastDelayGap) = 0.05f;
    FIELD(float, delayUnlock) = 0.25f;

    void OnShow() override;
    void OnCloseClick() override;
    void ShowSample() override;
    void PressCurrentBox();

protected:
    std::vector<std::string> GetIAPKeys() const override;
    void OnEnable() override;
    void OnDisable() override;

private:
    int GetDataIndexByListIndex(int slot) const;
    void ShowBoxes();
    void FollowChain();
    void OnBuyClick(EndlessTreasureBox& box);
    void OnBuySuccess(EndlessTreasureBox& box);
    void Present(EndlessTreasureBox& box);
    void OpenPacksOnceSeen(std::vector<RewardData> rewards);
    float MoveAll(float delay);
    void OnCompleteMoveAll();

    bool isLocking_ = false;  // until the next box can be taken
    int shownIndex_ = 0;
    Tween moveSeq_;
};

}  // namespace talmo
