#pragma once
// A climber on the tower: green for the player, blue for the others.
#include "engine/motion/figure.h"
#include "engine/motion/tween.h"
#include "engine/picture/camera.h"
#include "engine/ui/text.h"
#include "events/tower_climb/rules/tower_climb_messages.h"

namespace talmo {

ENUM(PlayerTowerState, None, Attack, GotAttack, Stuned, Idle, Move, Sleep, Victory)

class TowerClimbPlayerUI : public Component {
    COMPONENT(TowerClimbPlayerUI, Component);
    FIELD(Ref<GameObject>, character);  // hops and falls, against this object
    FIELD(Ref<Canvas>, canvas);
    FIELD(Ref<Figure>, skeletonAnimation);
    FIELD(Ref<Text>, nameTmp);
    FIELD(Color, myNameColor);
    FIELD(bool, cameraFlip) = true;     // always shows his face
    FIELD(float, inFront) = 0.8f;      // he is drawn so much nearer to the camera, lest a stair beside him hides his arm
    FIELD(Vec3, pushedTo){4, -50, -2.5f};  // beside the tower, far below
    FIELD(Curve, bounceCurve) = Curve({{0, 0}, {0.5f, 1}, {1, 0}});  // back on the ground at its end

    TowerClimbPlayerData PlayerData;

    void Init(const TowerClimbPlayerData& data, bool victory, Camera* camera);
    void SetAnimationState(PlayerTowerState state, bool loop, float timeScale);
    Tween PlayBounceAnimation(float duration);
    void ShowNameAbove(int others);     // who share his stair
    void StepAside(Vec3 to, float duration);
    void KnockOut();
    float BeingKnockOut(std::function<void()> onComplete);  // how long it takes

protected:
    void OnLateUpdate() override;
    void OnDisable() override { knockoutSeq_.Kill(); }

private:
    static std::string_view AnimationOf(PlayerTowerState state);

    Ref<Camera> towerCamera_;
    Tween knockoutSeq_;
};

}  // namespace talmo
