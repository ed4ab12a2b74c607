#pragma once
// A ladder of milestones with the rewards of each, the last one on top:
//
//     - Ladder: {use: app/milestones, Rect: {size: [900, 940]}}
//
//     ladder->Show(rewards, reached);
//
// A row with another look is a template that builds on app/milestone_row.
#include "app/lists/inf_scroll.h"
#include "app/rewards/reward_ui.h"
#include "engine/ui/text.h"

namespace talmo {

class ChestIconRW;

class MilestoneRow : public Component {
    COMPONENT(MilestoneRow, Component);
    FIELD(Ref<Text>, rowIndexTmp);
    FIELD(Ref<Box>, indexBg);
    FIELD(Ref<Box>, card);
    FIELD(Ref<GameObject>, tickObj);
    FIELD(Ref<GameObject>, rewardObj);
    FIELD(std::vector<Ref<GameObject>>, fillInside);  // the way, as far as it is done
    FIELD(Ref<GameObject>, fillOutside);         // leads on from the milestone before
    FIELD(std::vector<Ref<RewardUI>>, rewards);  // the first ones of the milestone show in these
    FIELD(Ref<ChestIconRW>, chest);              // where there is one, several rewards come in it

    enum class State { Ahead, Next, Received };
    void Init(int number, State state, bool isFirst, const MultipleRewardData& reward);
    void ViewReward();  // a touch tells what a chest holds
    OPERATION(ViewReward);

private:
    void ShowRewards();

    MultipleRewardData reward_;
};

class Milestones : public Component {
    COMPONENT(Milestones, Component);
    FIELD(Ref<InfScroll>, list);

    // `reached` of them are received. The numbers on the rows go up by `step`.
    void Show(std::vector<MultipleRewardData> rewards, int reached, int step = 1);

private:
    std::vector<MultipleRewardData> rewards_;
};

}  // namespace talmo
