#pragma once
// What is in a chest or a prize that isn't won yet, shown beside it at a touch:
//
//     BubbleManager::ShowRewardBubble(Owner(), chest.rewardDatas);
//
// A second touch on the same thing, or one anywhere else, closes it.
#include "app/rewards/reward_ui.h"

namespace talmo {

class Button;
class GridLayout;
class Group;

enum class ChestPays { All, OneOfThem };  // of the rewards that it shows

// Pops up and goes. Also for words beside a thing.
class Bubble : public Component {
    COMPONENT(Bubble, Component);
    FIELD(Curve, popOutCurve) = Ease::OutBack;
    FIELD(Curve, popInCurve) = Ease::InQuad;

    void OnShow();
    void OnHide(std::function<void()> onHidden = {});
    OPERATION(OnShow);

private:
    Tween seq_;
};

class BubbleController : public Component {
    COMPONENT(BubbleController, Component);
    FIELD(Ref<RewardUI>, rewardTemplate);  // its "Plus" shows beside all but the last of a row, if all are paid
    FIELD(Ref<Bubble>, bubble);            // stands on the thing that was touched
    FIELD(Ref<Rect>, panel);
    FIELD(Ref<Rect>, tip);                 // points at it
    FIELD(Ref<GridLayout>, gridLayout);

    void ViewReward(GameObject& target, const std::vector<RewardData>& rewards, ChestPays pays);
    void DeSelect(std::function<void()> onHidden = {});
    bool IsShown() const { return isShown_; }

protected:
    void OnUpdate() override;

private:
    void Fill(const std::vector<RewardData>& rewards, ChestPays pays);
    void Place();

    Ref<GameObject> target_;  // it may go before the bubble
    bool isShown_ = false;
    std::vector<Ref<RewardUI>> views_;
};

namespace BubbleManager {

void ShowRewardBubble(GameObject& target, const std::vector<RewardData>& rewards, ChestPays pays = ChestPays::All);
void HideRewardBubble();

}  // namespace BubbleManager

// A chest in a row of a list. A touch tells what is in it.
class ChestRewardUI : public Component {
    COMPONENT(ChestRewardUI, Component);
    FIELD(Ref<Image>, icon);
    FIELD(Sprite, spClose);
    FIELD(Sprite, spOpen);
    FIELD(Ref<Button>, viewBtn);

    void Init(const MultipleRewardData& rewards, bool open, bool showBubble = true);
    void ViewRewardInside();  // nothing for a single one: its picture says it
    OPERATION(ViewRewardInside);

private:
    MultipleRewardData rewardData_;
    bool showBubble_ = true;
};

}  // namespace talmo
