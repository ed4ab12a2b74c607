#pragma once
#include "engine/core/component.h"
#include "engine/motion/tween.h"
#include "gameplay/hole/zadu_skin.h"

namespace talmo {

class SpriteRenderer;
class ZaduEffects;
class ZaduExpProgressUI;
class ZaduMovement;

// The hole: the player's piece. It turns the joystick into motion and wears the player's skin.
class ZaduController : public Component {
    COMPONENT(ZaduController, Component);
    FIELD(Ref<GameObject>, zadu);       // what moves and grows
    FIELD(float, speedBase) = 1.5f;     // world units a second
    FIELD(Ref<SpriteRenderer>, glowSp);
    FIELD(std::vector<Color>, glowThemeColors);
    FIELD(Ref<ZaduExpProgressUI>, zaduExpProgressUI);
    FIELD(Ref<ZaduMovement>, zaduMovement);
    FIELD(Ref<ZaduEffects>, effects);
    FIELD(float, scaleDuration) = 0.35f;
    FIELD(Curve, scaleCurve);
    FIELD(Curve, smoothScaleCurve);
    FIELD(std::vector<Curve>, scaleCurveForLevel);
    FIELD(Ref<GameObject>, dirArrowTf);  // shows while the joystick is held
    FIELD(Ref<GameObject>, arrow);       // these two keep their size while the hole grows
    FIELD(Ref<GameObject>, txtLevel);
    FIELD(float, arrowRotationSpeed) = 10;
    FIELD(float, topZaduRotationSpeed) = 10;
    FIELD(Ref<GameObject>, zaduSkinContainer);

    void Init();  // at the start of every level
    void ReplaceZaduSkin(int newZaduSkinForm);
    void SetGlowColor(int theme);

    // Every frame: the joystick while it is pushed (x right, z away), or that it isn't.
    void Move(Vec3 joystickDirection);
    void StopMove();

    void SetNewSpeed(int level);
    void SetScaleZadu(int level);
    void PlayScaleZadu(int level, bool normalizeZaduPosition);
    void PlayScaleZaduSmoother(int level, bool normalizeZaduPosition);
    const Curve& GetScaleUpCurve(int level) const;

    void SetSpeedBonusFactor(float newValue) { speedBonusFactor_ = newValue; }
    float SpeedBonusFactor() const { return speedBonusFactor_; }
    float SpeedFinal() const { return speedBase * speedFactor_ * speedBonusFactor_; }
    GameObject* ZaduGo() const { return zadu; }

protected:
    void OnCreate() override;
    void OnUpdate() override;
    void OnDisable() override;

private:
    void GrowTo(int level, const Curve& ease, bool normalizeZaduPosition);
    void KeepSigns(int level);

    float speedFactor_ = 1;
    float speedBonusFactor_ = 1;
    Vec3 zaduScaleBase_{1};
    Ref<ZaduSkin> zaduSkin_;
    int cacheZaduSkinForm_ = -1;
    std::optional<float> heading_;  // degrees; none before the level's first move
    bool moving_ = false;
    Tween scaleZaduSeq_;
};

}  // namespace talmo
