/*
 * Steers the hole, sets its size and dresses it in the player's skin. Move stores a heading and
 * passes direction and speed on to the movement, while OnUpdate turns the skin's top and the arrow
 * towards that heading frame by frame. Sizes are multiples of the scale found in OnCreate, set at
 * once or by a tween; both ways end a growth still running. Init puts all this back for a level
 * and fetches the skin in use from the save.
 */
#include "gameplay/hole/zadu_controller.h"

#include <glm/gtc/quaternion.hpp>

#include "data/catalogue/item_config.h"
#include "data/save/data_manager.h"
#include "engine/core/templates.h"
#include "engine/core/time.h"
#include "engine/picture/renderers.h"
#include "gameplay/hole/growth.h"
#include "gameplay/hole/zadu_effects.h"
#include "gameplay/hole/zadu_exp_progress_ui.h"
#include "gameplay/hole/zadu_movement.h"

namespace talmo {

DESCRIBE(ZaduController)
namespace {

// At speed 10 a frame of 0.016 seconds covers 16 percent of the turn that is left. The clamp makes
// a frame of over 0.1 seconds end on the target instead of beyond it.
void TurnToward(GameObject& object, Vec3 euler, float share) {
    object.SetLocalRotation(glm::slerp(object.LocalRotation(), EulerToQuat(euler), Clamp01(share)));
}

}  // namespace

ZaduSkin* ZaduSkinSO::GetZaduSkinPrefab(int form) {
    const std::string name = ItemConfig::GetSkinTemplate(form);
    return name.empty() ? nullptr : Templates::Get(name).GetComponent<ZaduSkin>();
}

// Must happen before the first sizing, or a grown scale would become the base for all later ones.
void ZaduController::OnCreate() {
    if (zadu) zaduScaleBase_ = zadu->LocalScale();
}

void ZaduController::OnDisable() {
    if (zaduMovement) zaduMovement->Release();
}

void ZaduController::Init() {
    zadu->SetPosition(Vec3(0));
    if (effects) effects->Reset();
    speedBonusFactor_ = 1;
    ReplaceZaduSkin(DataManager::Instance().Game().skinOwned.UsingSkin().form);
    // Without a heading OnUpdate does nothing, so the top stays as it is set here until the first
    // move. The skin is changed before, so that the new one's top is turned.
    heading_.reset();
    if (zaduSkin_ && zaduSkin_->topZadu) zaduSkin_->topZadu->SetLocalEuler(Vec3(0));
}

void ZaduController::ReplaceZaduSkin(int newZaduSkinForm) {
    if (newZaduSkinForm == cacheZaduSkinForm_) return;
    const ZaduSkin* prefab = ZaduSkinSO::GetZaduSkinPrefab(newZaduSkinForm);
    // On failure the old skin and its form stay, so asking for the missing form again is a new
    // try.
    if (!prefab) {
        Log::Error("The hole has no skin of form " + std::to_string(newZaduSkinForm), this);
        return;
    }
    cacheZaduSkinForm_ = newZaduSkinForm;
    if (zaduSkin_) Destroy(&zaduSkin_->Owner());
    zaduSkin_ = Instantiate(*prefab, zaduSkinContainer);
    zaduSkin_->Owner().SetLocalPosition(Vec3(0));
    if (effects) effects->TakeFrom(*zaduSkin_);
}

void ZaduController::SetGlowColor(int theme) {
    if (!glowSp) return;
    glowSp->tint = theme >= 0 && theme < int(glowThemeColors.size()) ? glowThemeColors[std::size_t(theme)] : Color();
}

// --- Steering

void ZaduController::Move(Vec3 joystickDirection) {
    // Pushing straight away, z = 1, gives 90 - 90 = 0 degrees; pushing right gives -90. The top
    // turns about y and so takes the opposite sign.
    heading_ = glm::degrees(std::atan2(joystickDirection.z, joystickDirection.x)) - 90;
    // Only the first call of a push sets the arrow at once; from then on it turns smoothly.
    if (!std::exchange(moving_, true) && dirArrowTf) {
        dirArrowTf->SetLocalEuler({0, 0, *heading_});
        dirArrowTf->SetActive(true);
    }
    if (zaduMovement) zaduMovement->Move(joystickDirection, SpeedFinal());
}

// The heading stays, so the skin's top still finishes its turn after the joystick is let go.
void ZaduController::StopMove() {
    if (std::exchange(moving_, false) && dirArrowTf) dirArrowTf->SetActive(false);
}

void ZaduController::OnUpdate() {
    if (!heading_) return;
    if (zaduSkin_ && zaduSkin_->topZadu)
        TurnToward(*zaduSkin_->topZadu, {0, -*heading_, 0}, Time::Delta() * topZaduRotationSpeed);
    if (moving_ && dirArrowTf) TurnToward(*dirArrowTf, {0, 0, *heading_}, Time::Delta() * arrowRotationSpeed);
}

// --- Growth

void ZaduController::SetNewSpeed(int level) { speedFactor_ = ZaduConfig::GetSpeedFactorByLevel(level); }

void ZaduController::SetScaleZadu(int level) {
    // A tween left running would write its own scale over this one.
    scaleZaduSeq_.Kill();
    zadu->SetLocalScale(zaduScaleBase_ * ZaduConfig::GetScaleByLevel(level));
    KeepSigns(level);
}

void ZaduController::PlayScaleZadu(int level, bool normalizeZaduPosition) {
    GrowTo(level, GetScaleUpCurve(level), normalizeZaduPosition);
}

void ZaduController::PlayScaleZaduSmoother(int level, bool normalizeZaduPosition) {
    GrowTo(level, smoothScaleCurve, normalizeZaduPosition);
}

void ZaduController::GrowTo(int level, const Curve& ease, bool normalizeZaduPosition) {
    scaleZaduSeq_.Kill();
    Tween growth = Tween::Scale(zadu, zaduScaleBase_ * ZaduConfig::GetScaleByLevel(level), scaleDuration);
    // The signs need a new scale at each step, since the hole's changes under them all the while.
    growth.SetEase(ease).OnUpdate([=, this] {
        KeepSigns(level);
        if (normalizeZaduPosition && zaduMovement) zaduMovement->NormalizeZaduPosition();
    });
    scaleZaduSeq_ = Tween::Sequence(this);
    scaleZaduSeq_.Append(growth);
}

// Levels count from 1, so level 1 uses entry 0; a level without an entry gets the common curve.
const Curve& ZaduController::GetScaleUpCurve(int level) const {
    return level >= 1 && level <= int(scaleCurveForLevel.size()) ? scaleCurveForLevel[std::size_t(level - 1)]
                                                                  : scaleCurve;
}

// The arrow and the level's label are the same size on a large hole, but for a little more with each level.
void ZaduController::KeepSigns(int level) {
    // Dividing by the hole's scale cancels its growth. The size left is 0.06 at level 1 and 0.096
    // at level 5.
    const Vec3 size = Vec3((0.85f + 0.15f * float(level)) * 0.06f) / zadu->LocalScale();
    for (GameObject* sign : {arrow.Get(), txtLevel.Get()})
        if (sign) sign->SetLocalScale(size);
}

}  // namespace talmo
