#pragma once
// One small picture that leaps out of a place and flies to another.
#include "app/widgets/place_in.h"
#include "engine/motion/animator.h"
#include "engine/motion/tween.h"
#include "engine/ui/graphic.h"

namespace talmo {

class CoinInPlayReward : public Component {
    COMPONENT(CoinInPlayReward, Component);
    FIELD(Ref<Image>, iconImage);
    FIELD(Ref<Animator>, animator);           // plays "Appear" during the leap
    FIELD(Vec2, randomSpawnRangeMin){0};      // how far it leaps
    FIELD(Vec2, randomSpawnRangeMax){0};
    FIELD(Vec2, offset){0};
    FIELD(float, moveDuration) = 0.6f;
    FIELD(Curve, moveAnimCurve) = Ease::InQuad;
    FIELD(Curve, rotateAnimCurve) = Ease::Linear;
    FIELD(Curve, scaleAnimCurve) = Ease::Linear;
    FIELD(bool, isRotate) = true;
    FIELD(bool, isMovePath) = true;           // else straight on
    FIELD(bool, isJump) = false;
    FIELD(int, angle) = -360;
    FIELD(float, relativeScale) = 0;          // by how much it grows on its way
    FIELD(float, appeareDuration) = 0.5f;     // of the leap

    void SetIconSprite(const Sprite& sprite);
    // Calls `onComplete` where it has arrived, and is gone then.
    void AppearAndMoveToDes(float delay, const GameObject& des, std::function<void()> onComplete);
    void Skip(float timeScale) { seq_.SetSpeed(timeScale); }
    float Time(float delay) const { return appeareDuration + delay + moveDuration; }

private:
    Tween seq_;
};

}  // namespace talmo
