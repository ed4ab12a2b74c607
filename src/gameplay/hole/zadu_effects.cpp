/*
 * Plays the hole's effects: particles, the camera's shake, items thrown aside and the sequence
 * that ends a level. OnCreate notes the container's scale and how much longer or shorter each
 * magnet part runs than the standard one; Reset and the magnet's start build on these. TakeFrom
 * puts a skin's effects in place of the present ones, and the Play methods use whatever is set at
 * that moment. An effect that isn't set is passed over.
 */
#include "gameplay/hole/zadu_effects.h"

#include "data/config/game_config_service.h"
#include "engine/core/layers.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/picture/camera.h"
#include "gameplay/hole/zadu_skin.h"
#include "level/board/item_in_game.h"

namespace talmo {

DESCRIBE(ZaduSkin)

DESCRIBE(ZaduEffects)
namespace {

void Restart(Particles* effect) {
    if (effect) effect->RestartAll();
}

void Stop(Particles* effect) {
    if (!effect) return;
    for (Particles* part : effect->Owner().GetComponentsInChildren<Particles>()) part->Stop();
}

// What lies around an explosion hops away from it.
void ThrowItemsAside(Vec3 from) {
    constexpr float kReach = 2.4f;
    const auto layer = Layers::Mask(Layers::Number("Normal"));
    for (Collider* collider : Physics::OverlapBox(from, Vec3(kReach), Quat(1, 0, 0, 0), layer)) {
        Body* body = collider->AttachedBody();
        auto* item = body ? body->GetComponent<ItemInGame>() : nullptr;
        if (!item) continue;
        Vec3 way = body->Owner().Position() - from;
        way.y = 0;
        // An item right at the centre has no direction; the lower limit avoids a division by zero,
        // and it just flies up.
        const float distance = std::max(glm::length(way), 0.1f);
        // The box also finds items in its corners; this cuts it down to a circle.
        if (distance > kReach) continue;
        // From 1 at the centre down to 0.4 at the rim. Halfway, at 1.2, it is 0.7: 1.54 sideways
        // and 3.15 up.
        const float strength = 1 - 0.6f * distance / kReach;
        item->SetRigidbodyKinematic(false);
        // Set, not added, so an item found through several of its colliders is still thrown only
        // once as hard.
        body->SetVelocity(way / distance * 2.2f * strength + Vec3(0, 4.5f * strength, 0));
        // The axis lies flat and at right angles to the way, so the item's top tips outwards.
        body->SetAngularVelocity(Vec3(way.z, 0, -way.x) / distance * 7.0f * strength);
    }
}

// Flows for as long as the booster runs.
void Start(Particles* effect, Particles* standard, Booster_PowerUp_Type booster,
           const std::vector<Ref<Particles>>& parts = {}, const std::vector<float>& offsets = {}) {
    if (!effect) return;
    // A booster without a configured duration counts as 0. The durations are written before the
    // restart, so that the new run has them.
    const float duration = float(GameConfigService::BoosterDuration(booster).value_or(0));
    if (standard) standard->Look().duration = duration;
    for (std::size_t i = 0; i < parts.size(); ++i)
        if (parts[i]) parts[i]->Look().duration = duration + offsets[i];
    Restart(effect);
}

}  // namespace

void ZaduEffects::OnCreate() {
    const float standard = magnetFxStandard ? magnetFxStandard->Look().duration : 0;
    // An empty part gets an entry too, because Start pairs parts and offsets by index. With a
    // standard of 5 and a part of 5.5, a booster of 10 seconds gives that part 10.5.
    for (const Ref<Particles>& part : magnetFxList)
        magnetFxDurationOffsetList_.push_back(part ? part->Look().duration - standard : 0);
    if (zaduContainer) containerScale_ = zaduContainer->LocalScale();
}

void ZaduEffects::Reset() {
    if (explodeCanvas) explodeCanvas->Hide();
    // Ended before the scale is put back, or the running tween would change it again.
    endGameFxSeq_.Kill();
    if (zaduContainer) zaduContainer->SetLocalScale(containerScale_);
    if (sizeUpCollider) sizeUpCollider->SetActive(false);  // the last level may have ended in its two frames
}

void ZaduEffects::TakeFrom(ZaduSkin& skin) {
    // Taken even when the skin has none, which clears the old one. The level-up effect is replaced
    // only by a real one, and then serves for growing in size too.
    lootRequirementFx = skin.lootRequirementFx;
    if (skin.levelUpFx) levelUpFx = sizeUpFx = skin.levelUpFx;
}

void ZaduEffects::PlayLevelUpFx() { Restart(levelUpFx); }
void ZaduEffects::PlayLightning() { Restart(lightningFx); }
void ZaduEffects::PlayLootAnObjective() { Restart(lootRequirementFx); }

void ZaduEffects::PlayExplodedFx(float& duration) {
    Restart(explodedFx);
    if (zadu) ThrowItemsAside(zadu->Position());
    if (Camera* camera = Camera::Main())
        Tween::Shake(camera, cameraShakeDuration,
                     {cameraShakeStrength, cameraShakeVibration, cameraShakeRandomness, true})
            .SetDelay(cameraShakeDelay);
    if (explodeCanvas) explodeCanvas->Show();
    // Tells the caller how long the explosion takes, whether or not there is a canvas to show.
    duration = explodeDuration;
}

void ZaduEffects::TestPlayExplode() {
    float ignored;
    PlayExplodedFx(ignored);
}

void ZaduEffects::PlaySizeUpFx() {
    StartTask(FlashSizeUpCollider());
    Restart(sizeUpFx);
}

Task ZaduEffects::FlashSizeUpCollider() {
    if (!sizeUpCollider) co_return;
    sizeUpCollider->SetActive(true);
    co_await NextFrame();
    co_await NextFrame();
    // Tested again, since the object may be gone after two frames.
    if (sizeUpCollider) sizeUpCollider->SetActive(false);
}

void ZaduEffects::StartMagnetFx() {
    Start(magnetFx, magnetFxStandard, Booster_PowerUp_Type::Magnet, magnetFxList, magnetFxDurationOffsetList_);
}
void ZaduEffects::EndMagnetFx() { Stop(magnetFx); }
// The effect is its own standard here: it gets the booster's duration itself and has no further
// parts.
void ZaduEffects::StartSpeedUpFx() { Start(speedUpFx, speedUpFx, Booster_PowerUp_Type::SpeedUp); }
void ZaduEffects::EndSpeedUpFx() { Stop(speedUpFx); }

void ZaduEffects::PlayEndGameMagnetStarFx() {
    // Ending the last sequence first keeps its delayed coin shot from going off in the new one.
    endGameFxSeq_.Kill();
    endGameFxSeq_ = Tween::Sequence(this);
    Stop(magnetFxEnd);
    Stop(shotCoinFxEnd);
    // Sparks fall faster on a large hole, so that they take the same time.
    const float size = zadu ? zadu->LocalScale().x : originZaduSize;
    // A hole at scale 0.084, twice the original, doubles the gravity: 1.764 becomes 3.528. Without
    // a hole the ratio is 1, and sparks beyond the shorter list are left as they are.
    for (std::size_t i = 0; i < std::min(magnetSparkFxEndList.size(), magnetSparkOriginGravityScale.size()); ++i)
        if (magnetSparkFxEndList[i])
            magnetSparkFxEndList[i]->Look().gravity = size * magnetSparkOriginGravityScale[i] / originZaduSize;
    endGameFxSeq_.InsertCall(0, [this] { Restart(magnetFxEnd); });
    if (zaduContainer)
        endGameFxSeq_.Insert(
            0, Tween::Scale(zaduContainer, relativeScale, magnetFxEndDuration).SetEase(relativeScaleCurve));
    // Counted from the sequence's start, not from the end of the scaling: by default the coins
    // come at 3 seconds, while the container's scaling runs until 3.5.
    endGameFxSeq_.InsertCall(delayToShotCoin, [this] { Restart(shotCoinFxEnd); });
}

}  // namespace talmo
