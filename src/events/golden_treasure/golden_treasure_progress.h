#pragma once
#include "app/popups/in_game_popup_base.h"
#include "app/rewards/reward_ui.h"

namespace talmo {

class ChestIconRW;
class Slider;
struct GoldenTreasureMilestoneData;

// What a milestone brings: one thing, or a chest that a touch looks into.
class GoldenTreasurePrize : public Component {
    COMPONENT(GoldenTreasurePrize, Component);
    FIELD(Ref<RewardUI>, reward);
    FIELD(Ref<ChestIconRW>, chest);

    void Init(int milestone);
    void ViewRewards();
    OPERATION(ViewRewards);

private:
    std::vector<RewardData> inChest_;
};

// The way to the next milestone. The one on the home screen plays the points that the last levels brought: it fills milestone
// by milestone, and each one that is reached is claimed.
class GoldenTreasureProgress : public Component {
    COMPONENT(GoldenTreasureProgress, Component);
    FIELD(Ref<Slider>, slider);
    FIELD(Ref<Text>, progressTmp);
    FIELD(Ref<GoldenTreasurePrize>, prize);
    FIELD(Ref<GameObject>, tick);        // the ladder is complete
    FIELD(bool, plays) = false;
    FIELD(float, delayFill) = 0.1f;
    FIELD(float, fillDurPerPoint) = 0.2f;
    FIELD(float, maxFillDur) = 1;

    struct Step {
        int milestone = -1;  // none without a ladder
        float score = 0;     // since the milestone before
        int required = 1;
        Words Count() const;
        float Share() const { return score / float(required); }
    };
    static Step Now();
    static void PlayAtHome(std::function<void()> onComplete);

    void ResetUI();

protected:
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;

private:
    void RefreshUIWithAnimation(std::function<void()> onComplete);
    void Claim(int milestone, std::function<void()> onComplete);
    void LockTouches(bool lock);

    static inline Ref<GoldenTreasureProgress> home_;
    Tween fill_;
    bool locks_ = false;
};

// A reached milestone's reward flies out of the bar; then the next one takes its place there. A touch hurries it.
class ClaimGoldenTreasureRewardPopup : public InGamePopupBase {
    COMPONENT(ClaimGoldenTreasureRewardPopup, InGamePopupBase);
    static constexpr std::string_view File = "GoldenTreasure Reward Popup";
    FIELD(Ref<GoldenTreasurePrize>, prize);  // what flies
    FIELD(Ref<Rect>, middleTrans);           // where to
    FIELD(float, moveDuration) = 0.75f;
    FIELD(float, scaleDuration) = 0.2f;
    FIELD(float, idleDuration) = 0.5f;
    FIELD(Vec2, A){0.3f, 0.3f};              // how the way bends, in shares of it
    FIELD(Vec2, B){0, -0.5f};

    void ShowReward(int milestone, const GameObject& from);
    void ShowSample() override;

protected:
    bool IsAnimateBackground() const override { return false; }
    bool IsAnimateFadeContent() const override { return false; }
    bool IsAnimateScaleContent() const override { return false; }
    void OnUpdate() override;

private:
    void Fly(int milestone);

    Vec3 home_{0};  // the bar's own prize
    Tween showSeq_;
};

}  // namespace talmo
