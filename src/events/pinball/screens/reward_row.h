#pragma once
#include "app/popups/in_game_popup_base.h"
#include "engine/motion/figure.h"
#include "engine/ui/text.h"
#include "events/pinball/rules/pin_ball_rewards.h"

namespace talmo {

class ScrollView;

// A milestone: its number, whether it is reached, and its prize, which a touch tells in full.
class PinBallRewardRowUI : public Component {
    COMPONENT(PinBallRewardRowUI, Component);
    FIELD(Ref<Text>, rowIndexTmp);
    FIELD(Ref<GameObject>, tickObj);
    FIELD(Ref<GameObject>, rewardObj);
    FIELD(Ref<Box>, indexBg);
    FIELD(Ref<GameObject>, fillInside);   // the way up to here is done
    FIELD(Ref<GameObject>, fillOutside);  // leads on from the milestone before
    FIELD(ContentName<BoxStyleNames>, crIndexSpr) = "orange";
    FIELD(ContentName<BoxStyleNames>, receivedIndexSpr) = "green";
    FIELD(Ref<Text>, rwQuantity);
    FIELD(Ref<Image>, rwIcon);
    FIELD(Ref<Figure>, chestRwIcon);      // the candy of a prize of several things
    FIELD(Ref<GameObject>, infGo);        // marks what lasts for a time
    FIELD(Ref<GameObject>, basicRw);
    FIELD(Ref<GameObject>, chestRw);

    void Init(int index);
    void ViewReward();
    OPERATION(ViewReward);

private:
    void ShowSingle(const PinBallRewardData& reward);
    int index_ = 0;
};

// All milestones, the last one at the top.
class PinBallRewardGuidePopup : public InGamePopupBase {
    COMPONENT(PinBallRewardGuidePopup, InGamePopupBase);
    static constexpr std::string_view File = "PinBall Reward Guide Popup";
    FIELD(Ref<PinBallRewardRowUI>, row);  // a template
    FIELD(Ref<GameObject>, rowContainer);
    FIELD(Ref<ScrollView>, scrollRect);

    void ShowSample() override;

protected:
    void OnEnable() override;

private:
    Task ScrollToProgress();
    std::vector<Ref<PinBallRewardRowUI>> rows_;
};

}  // namespace talmo
