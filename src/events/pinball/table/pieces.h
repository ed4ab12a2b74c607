#pragma once
// The smaller parts of the pinball table.
#include "engine/motion/animator.h"
#include "engine/motion/tween.h"
#include "engine/picture/particles.h"
#include "engine/ui/pointer.h"
#include "engine/ui/text.h"

namespace talmo {

class PoppingObject;

// A slot at the foot of the table. What the pins brought counts so many times.
class MultiplierArea : public Component {
    COMPONENT(MultiplierArea, Component);
    FIELD(int, point) = 1;
    FIELD(Ref<Text>, multiplierTmp);
    FIELD(Ref<Particles>, collectPtc);
    FIELD(Ref<GameObject>, glowPtc);
    FIELD(Ref<Particles>, idlePtc);
};

// "+1" beside a pin that was hit.
class BonusAmount : public Component {
    COMPONENT(BonusAmount, Component);
    FIELD(Ref<Animator>, animator);
    FIELD(Ref<Text>, amountTmp);

    void Init(int amount);
    void ShowAmount(std::function<void()> onComplete);
};

// A pin: what the next hit brings, and how near the pins are to bringing more.
class BonusPoint : public Component {
    COMPONENT(BonusPoint, Component);
    FIELD(Ref<Text>, bonusAmount);
    FIELD(Ref<Image>, fillImage);
    FIELD(Ref<GameObject>, loadingImage);
    FIELD(Ref<PoppingObject>, textPopping);
    FIELD(Ref<Animator>, bounceFx);
    FIELD(Ref<Particles>, specialBounceFx);

    // `progress` -1: the pins have given all that they give in this run.
    void Init(int amount, float progress);
    void PlayBounceFx() { bounceFx->Play("Hit"); }
    void PoppingAmount();
};

// Arrows above the ball that light up one after the other.
class ArrowEffect : public Component {
    COMPONENT(ArrowEffect, Component);
    FIELD(std::vector<Ref<Image>>, arrows);
    FIELD(float, fadeDuration) = 0.2f;
    FIELD(float, idleDuration) = 0.1f;
    FIELD(float, overlapDuration) = 0.1f;

    void PlaySpeedUpEffect();
    void StopEffect();
    bool IsPlaying() const { return sequence_.IsActive(); }

private:
    Tween sequence_;
};

// Closes the lane behind the ball.
class DoorTrigger : public Component {
    COMPONENT(DoorTrigger, Component);
    FIELD(Ref<GameObject>, ball);
    FIELD(Ref<GameObject>, door);

    RectArea Area() const;  // the ball is through once it is here

protected:
    void OnLateUpdate() override;
};

// The plunger: drawn down and let go.
class PullEffect : public Component, public PressListener, public DragListener {
    COMPONENT(PullEffect, Component);
    FIELD(Ref<GameObject>, handle);
    FIELD(Ref<GameObject>, springRect);
    FIELD(float, pullDown) = 150;

    std::function<void(float depth)> onMove;  // it stands so far below its place
    float Force() const { return force_; }    // of the last pull, 0 to 10

    void Init(std::function<void()> pullSuccessAction);  // which runs once a release, as the handle is back up

    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;

private:
    void Move(float y);
    void SpringBack();

    std::optional<Vec2> originalPosition_;
    bool isDragging_ = false;
    float force_ = 0;
    std::function<void()> pullSuccessAction_;
    Tween back_;
};

}  // namespace talmo
