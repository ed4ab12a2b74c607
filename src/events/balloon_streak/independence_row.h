#pragma once
#include "app/rewards/chest_icon_rw.h"
#include "engine/ui/text.h"

namespace talmo {

class Particles;
struct FlowerRiseData;

// The chest of a milestone, beside its place. A touch tells what is in it.
class RewardInIndependenceStreak : public Component {
    COMPONENT(RewardInIndependenceStreak, Component);
    FIELD(Ref<ChestIconRW>, chestIcon);
    FIELD(Ref<GameObject>, vObj);  // received

    enum class State { Received, Here, NotReceived };
    void Init(const FlowerRiseData& data, State state);
    void OnSelect();
    OPERATION(OnSelect);
};

// One place of the way up.
class IndependenceRow : public Component {
    COMPONENT(IndependenceRow, Component);
    FIELD(Ref<Text>, indexTMP);
    FIELD(Ref<Box>, indexImgBg);
    FIELD(Ref<Rect>, indexGO);          // stands left and right of the way by turns
    FIELD(Ref<GameObject>, way);        // the dots that lead here
    FIELD(Ref<GameObject>, here);
    FIELD(Ref<Particles>, fxGetStreak);
    FIELD(Ref<GameObject>, chestPref);
    FIELD(float, side) = 60;

    void Init(int place, int currentPlace, bool isReceived);
    void ShowFxGetStreak();
    RewardInIndependenceStreak* RewardObj() const { return rewardObj_ && rewardObj_->Owner().IsActiveSelf() ? rewardObj_.Get() : nullptr; }

private:
    Ref<RewardInIndependenceStreak> rewardObj_;
};

}  // namespace talmo
