#pragma once
// Rewards fly from where they were shown to the counters that hold them back so far (PendingRewards):
//
//     flyRewards->PlayReward(popup.RewardUIs(), 0.1f, [this] { GoOn(); });
//
// A counter says which rewards fly to it (CurrencyUI_Base::Shows); the others go to `others`.
#include "app/counters/currency_ui_base.h"
#include "app/flights/fly_item.h"
#include "app/rewards/reward_ui.h"

namespace talmo {

class FlyRewards : public Component {
    COMPONENT(FlyRewards, Component);
    FIELD(std::vector<Ref<CurrencyUI_Base>>, counters);
    FIELD(Ref<GameObject>, others);        // where rewards without a counter go; none: they stay and fade
    FIELD(Ref<FlyItem>, flyCoin);
    FIELD(Ref<GameObject>, coinStart);     // of the coins won in a level
    FIELD(Ref<DesFxManager>, desFx);
    FIELD(Ref<GameObject>, rewardContainer);
    FIELD(Ref<RewardUI>, dynamicReward);
    FIELD(Curve, flyCurve) = Ease::InOutQuad;
    FIELD(Curve, scaleCurve) = Ease::InQuad;
    FIELD(float, flyDuration) = 0.5f;
    FIELD(float, delayIdle) = 0.05f;       // from one reward to the next
    FIELD(Vec2, A){0.3f, -0.3f};           // how the way bends, in shares of it
    FIELD(Vec2, B){0, -0.3f};
    FIELD(Vec2, A1){0.3f, -0.7f};          // and for a single one that goes straight down
    FIELD(Vec2, B1){0.3f, -0.3f};
    FIELD(Vec2, space){200, 200};
    FIELD(float, spawnIntervalDuration) = 0.2f;
    FIELD(float, spawnDuration) = 0.2f;
    FIELD(float, idleDuration) = 0.5f;
    FIELD(Ref<SoundPool>, soundPool);
    FIELD(std::string, explodeSound);
    FIELD(float, skipTimeScale) = 3;       // after a touch

    // Won in the last level and credited; they fly when the player comes home.
    static inline int Coins = 0;

    void PlayReward(const std::vector<Ref<RewardUI>>& rewardUIs, float delay, std::function<void()> onComplete);
    // For rewards whose views are gone: new ones pop up first.
    void PlayAllRewardRemainInCache(const std::vector<RewardData>& rewardDatas, float delay, std::function<void()> onComplete);
    void StartPlay(std::function<void()> onComplete);  // the level's coins
    void Skip();
    bool Flying() const { return flight_ != nullptr; }

    static std::vector<RewardData> GetNonRewardCardPackData(const std::vector<RewardData>& rewards);
    static Vec2 GetRewardItemPosition(int index, int totalItem, Vec2 space);

protected:
    void OnUpdate() override;
    void OnDisable() override { Finish(); }

private:
    struct Flight {
        std::int64_t frame = 0;           // in which it began
        std::vector<RewardData> pending;  // not landed yet
        std::vector<Ref<RewardUI>> views;
        std::function<void()> onComplete;
        bool locks = false;
        Tween seq;
    };
    void Begin(std::function<void()> onComplete);
    RewardUI& AddView(const RewardData& reward);
    GameObject* GoalOf(RewardItemType type) const;
    CurrencyUI_Base* CounterOf(RewardItemType type) const;
    void FlyCoins(const RewardData& reward, GameObject& from);
    void Land(const RewardData& reward, Ref<RewardUI> view, Ref<GameObject> goal);
    void Release(const RewardData& reward);
    void Finish();

    std::shared_ptr<Flight> flight_;
};

}  // namespace talmo
