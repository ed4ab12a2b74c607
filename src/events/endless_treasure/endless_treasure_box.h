#pragma once
#include "app/rewards/reward_ui.h"
#include "events/endless_treasure/endless_treasure_constant.h"

namespace talmo {

class ChestIconRW;
class Group;
class Particles;

// Large amounts come short: "15k".
class RewardUIEndless : public RewardUI {
    COMPONENT(RewardUIEndless, RewardUI);
    Words GetQuantityString(RewardItemType type, int quantity, const std::string& prefix) const override;
};

// What is in a box and what it costs. The current box shows it large.
class EndlessTreasureFace : public Component {
    COMPONENT(EndlessTreasureFace, Component);
    FIELD(Ref<GameObject>, things);
    FIELD(std::vector<Ref<RewardUI>>, rewardUIList);
    FIELD(Ref<ChestIconRW>, chestIconRw);  // holds what has no place of its own
    FIELD(Ref<Text>, price);

    void Init(const EndlessTreasureItemData& data);
};

// One box of the chain, which moves from place to place until it is the current one.
class EndlessTreasureBox : public Component {
    COMPONENT(EndlessTreasureBox, Component);
    FIELD(Ref<Box>, ground);
    FIELD(Ref<Group>, near);               // the face of the current one, and that of those behind it
    FIELD(Ref<Group>, far);
    FIELD(Ref<GameObject>, goldGlow);
    FIELD(Ref<GameObject>, lock);
    FIELD(Ref<Particles>, unlockFx);
    FIELD(Ref<GameObject>, tick);

    std::function<void(EndlessTreasureBox& box)> onBuyClick;

    void InitData(EndlessTreasureItemData data, bool isCurrent);
    const EndlessTreasureItemData& Data() const { return data_; }
    bool IsCurrentBox() const { return isCurrent_; }

    void StandAt(const Rect& place);
    Tween MoveTo(const Rect& place, float duration, const Curve& curve);
    Tween ComeNear(float duration);  // the small face gives way to the large one
    void PlayShow();
    void PlayBuySuccess();
    void PlayUnlock();

    EndlessTreasureFace& Face() const;
    void OnButtonClick() { onBuyClick(*this); }
    void OnChestClick();
    OPERATION(OnButtonClick);
    OPERATION(OnChestClick);

private:
    void RefreshUI_Force();

    EndlessTreasureItemData data_;
    bool isCurrent_ = false;
    Tween taken_;
};

}  // namespace talmo
