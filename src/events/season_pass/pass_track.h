#pragma once
// The road of the season pass: a row a tier, with a cell on both sides.
#include "app/lists/inf_scroll.h"
#include "app/rewards/reward_ui_base.h"
#include "engine/motion/tween.h"
#include "events/season_pass/quorell_pass.h"

namespace talmo {

class Box;
class ButtonUIBase;
class ChestIconRW;
class FrameRewardUI;
class Group;
class Particles;

// What a tier pays on one track. Several rewards look like a chest; the premium one of tier 0 shows them all.
class QuorellPassReward : public Component {
    COMPONENT(QuorellPassReward, Component);
    FIELD(bool, isPremium) = false;
    FIELD(Ref<Box>, ground);
    FIELD(Ref<GameObject>, ring);          // it can be claimed
    FIELD(Ref<Group>, content);
    FIELD(Ref<RewardUIBase>, reward);
    FIELD(Ref<GameObject>, special);
    FIELD(Ref<FrameRewardUI>, frame);
    FIELD(Ref<Text>, lives);
    FIELD(Ref<Text>, coins);
    FIELD(Ref<GameObject>, tick);
    FIELD(Ref<Image>, lock);
    FIELD(Ref<GameObject>, claimButton);
    FIELD(Ref<Particles>, unlockFx);

    std::function<void(QuorellPassReward& cell)> onTap;

    // A chest has many parts, and only every fifth tier has one: rows that come into view take those of rows that left.
    static void MakeChests(int rowsInView, GameObject& place);

    void SetData(int tier);
    void ShowStatus(bool animated);  // as the record says
    void Unlock();                   // the premium track has just been bought

    int Tier() const { return tier_; }
    QuorellPassConfig::Track Track() const { return isPremium ? QuorellPassConfig::Track::Premium : QuorellPassConfig::Track::Free; }
    QuorellPassStatus Status() const { return status_; }
    const MultipleRewardData& Rewards() const { return rewards_; }
    bool IsChest() const { return rewards_.rewardDatas.size() > 1; }

    void OnClick() { if (onTap) onTap(*this); }
    OPERATION(OnClick);

private:
    bool IsSpecial() const { return rewards_.chestType == "SPECIAL"; }
    void TakeChest();
    void GiveChestBack();
    void Place();

    int tier_ = -1;
    QuorellPassStatus status_ = QuorellPassStatus::Locking;
    MultipleRewardData rewards_;
    Ref<ChestIconRW> chest_;
    Tween seq_;
};

class QuorellPassLevelReward : public RecyclableBase {
    COMPONENT(QuorellPassLevelReward, RecyclableBase);
    FIELD(Ref<QuorellPassReward>, free);
    FIELD(Ref<QuorellPassReward>, premium);
    FIELD(Ref<Graphic>, road);
    FIELD(Ref<Box>, mark);
    FIELD(Ref<Text>, number);
    FIELD(Ref<ButtonUIBase>, skipButton);
    FIELD(Ref<Text>, skipCost);
    FIELD(Ref<Group>, now);               // lights up the tier that is being filled
    FIELD(Ref<GameObject>, upperLine);
    FIELD(Ref<GameObject>, lowerLine);

    std::function<void()> onSkip;

    void SetData(int tier, bool showsNow);
    void Appear();
    void Refresh(bool showsNow);          // keys have come
    void ShowNow();
    void Skip() { if (onSkip) onSkip(); }
    OPERATION(Skip);

    QuorellPassReward& Cell(QuorellPassConfig::Track track) { return track == QuorellPassConfig::Track::Free ? *free : *premium; }

private:
    Tween appearing_, lighting_;
};

}  // namespace talmo
