#pragma once
#include "engine/motion/tween.h"
#include "engine/picture/particles.h"
#include "engine/ui/text.h"
#include "events/pinball/rules/pin_ball_controller.h"

namespace talmo {

class CandyOpening;
class ClaimToastReward;
class MilestoneRow;

// The bar of the present milestone and the prize at its end. After a run it fills, once for each milestone passed, and
// shows what that has paid.
class MilestoneBar : public Component {
    COMPONENT(MilestoneBar, Component);
    FIELD(Ref<Rect>, fillProgress);
    FIELD(Ref<Text>, progressTmp);
    FIELD(float, fillSizeX) = 780;
    FIELD(Ref<MilestoneRow>, pinBallRewardRowUI);
    FIELD(Ref<ClaimToastReward>, claimToastReward);
    FIELD(Ref<CandyOpening>, candyOpening);
    FIELD(Ref<Particles>, fillRewardPtc);
    FIELD(Ref<GameObject>, ballFlyParent);  // balls fly over it
    FIELD(Ref<GameObject>, ballFlyRect);
    FIELD(Ref<Text>, ballFlyTmp);
    FIELD(Ref<GameObject>, ballRwRect);     // from here
    FIELD(Ref<GameObject>, ballDesRect);    // to the ball counter
    FIELD(Ref<Particles>, ballRewardPtc);
    FIELD(float, resetFillDur) = 0.3f;
    FIELD(float, delayFullFill) = 0.75f;
    FIELD(float, scaleRewardDur) = 0.35f;
    FIELD(float, ballFlyToMidDur) = 0.9f;
    FIELD(float, ballIdleAtMidDur) = 0.5f;
    FIELD(float, ballFlyToDesDur) = 0.5f;
    FIELD(Vec2, A2){0.3f, -0.3f};
    FIELD(Vec2, B2){0, -0.3f};

    std::function<void(int balls)> onBalls;  // have arrived at the counter

    void Init();  // as the record says
    void OnFillProgress(const PinBallPull& pull, std::function<void()> onComplete);
    void Stop();

private:
    void ShowCount(int points, int target);
    void Fill(float at, int from, int to, int target, int milestone);
    void ShowReward(int index);
    void FlyBalls(int quantity, int next);
    void ChangeRow(int next);  // to the next prize
    void Present(const PinBallMultipleRewardData& rewards, int next);

    int shown_ = 0;
    Tween onFillSeq_, rowSeq_, ballSeq_;
};

}  // namespace talmo
