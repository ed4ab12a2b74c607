#pragma once
#include "app/popups/in_game_popup_base.h"
#include "home/daily/daily_login_controller.h"

namespace talmo {
class Animator;
class Box;
class ButtonUIBase;
class ChestIconRW;
class RewardUIBase;
class Text;
}  // namespace talmo

namespace talmo::DailyLogin {

// One day: what it brings, in its box until it is claimed.
class DailyLoginUIRow : public Component {
    COMPONENT(DailyLoginUIRow, Component);
    FIELD(Ref<Text>, dayTmp);
    FIELD(Ref<GameObject>, claimGo);
    FIELD(Ref<ChestIconRW>, box);
    FIELD(std::vector<Ref<RewardUIBase>>, rewards);  // shown out of the box
    FIELD(Ref<GameObject>, normalBg);
    FIELD(Ref<GameObject>, claimedBg);
    FIELD(Ref<GameObject>, selectBg);
    FIELD(Ref<Animator>, claimAnimator);

    void Init(const MultipleRewardData& day, RewardStatus status, int number, bool isToday);
    void RunClaimAnimation();
    void ViewReward();  // a touch tells what a box holds, unless that is a secret
    OPERATION(ViewReward);
};

class DailyLoginPopup : public InGamePopupBase {
    COMPONENT(DailyLoginPopup, InGamePopupBase);
    static constexpr std::string_view File = "DailyLogin Popup";
    FIELD(Ref<GameObject>, lockGo);  // takes all touches while a gift opens
    FIELD(std::vector<Ref<DailyLoginUIRow>>, dailyLoginUIRows);
    FIELD(Ref<ButtonUIBase>, claimBtn);
    FIELD(Ref<ButtonUIBase>, claimByAdsBtn);
    FIELD(Ref<Text>, doubleClaimBtnText);

    void OnShow() override;
    void OnClaim();
    void OnClaimByAds();
    OPERATION(OnClaim);
    OPERATION(OnClaimByAds);
    void ShowSample() override;

protected:
    void OnUpdate() override;

private:
    void Init();
    bool CanClaim(bool hasReward);
    void ShowClaimed(std::optional<MultipleRewardData> reward);
    void HandOver(const MultipleRewardData& reward);

    std::int64_t shownDay_ = 0;
};

}  // namespace talmo::DailyLogin
