#pragma once
#include "engine/motion/tween.h"
#include "engine/picture/particles.h"
#include "gameplay/hole/explode_canvas.h"

namespace talmo {

class ZaduSkin;

// Every effect that sits on the hole. One that a template leaves out does nothing.
class ZaduEffects : public Component {
    COMPONENT(ZaduEffects, Component);
    FIELD(Ref<Particles>, lightningFx);
    FIELD(Ref<Particles>, levelUpFx);  // this and the next two may come from the skin
    FIELD(Ref<Particles>, sizeUpFx);
    FIELD(Ref<Particles>, lootRequirementFx);
    FIELD(Ref<Particles>, explodedFx);
    FIELD(Ref<Particles>, magnetFx);
    FIELD(Ref<Particles>, speedUpFx);
    FIELD(Ref<Particles>, magnetFxStandard);
    FIELD(std::vector<Ref<Particles>>, magnetFxList);
    FIELD(Ref<Particles>, magnetFxEnd);
    FIELD(Ref<Particles>, shotCoinFxEnd);
    FIELD(std::vector<Ref<Particles>>, magnetSparkFxEndList);
    FIELD(Ref<ExplodeCanvas>, explodeCanvas);
    FIELD(float, explodeDuration) = 1.6f;
    FIELD(float, cameraShakeDelay) = 0.1f;
    FIELD(float, cameraShakeDuration) = 0.6f;
    FIELD(Vec3, cameraShakeStrength) = Vec3(0.35f, 0.35f, 0);
    FIELD(int, cameraShakeVibration) = 14;
    FIELD(float, cameraShakeRandomness) = 90;
    FIELD(Ref<GameObject>, sizeUpCollider);  // there for two frames, to push items aside
    FIELD(Ref<GameObject>, zadu);
    FIELD(Ref<GameObject>, zaduContainer);
    FIELD(std::vector<float>, magnetSparkOriginGravityScale) = {1.764f, 0.756f, 0.756f, 1.008f};
    FIELD(float, originZaduSize) = 0.042f;  // the hole's scale for which those were chosen
    FIELD(float, relativeScale) = 0.9f;
    FIELD(float, magnetFxEndDuration) = 3.5f;
    FIELD(float, delayToShotCoin) = 3;
    FIELD(Curve, relativeScaleCurve);

    void Reset();                   // for a new level
    void TakeFrom(ZaduSkin& skin);  // a new skin brings effects of its own

    void PlayLevelUpFx();
    void PlayLightning();
    void PlayExplodedFx(float& duration);
    void PlayLootAnObjective();
    void PlaySizeUpFx();
    void StartMagnetFx();
    void EndMagnetFx();
    void StartSpeedUpFx();
    void EndSpeedUpFx();
    void PlayEndGameMagnetStarFx();
    void TestPlayExplode();
    OPERATION(TestPlayExplode);

protected:
    void OnCreate() override;

private:
    Task FlashSizeUpCollider();

    std::vector<float> magnetFxDurationOffsetList_;
    Vec3 containerScale_{1};
    Tween endGameFxSeq_;
};

}  // namespace talmo
