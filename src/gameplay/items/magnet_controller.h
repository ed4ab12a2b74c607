#pragma once
#include "engine/motion/tween.h"
#include "engine/physics/listeners.h"

namespace talmo {

class ItemInGameAffectedByMagnet;
class SphereCollider;

// A sphere on the hole that draws items in. Its object is switched off until an effect starts.
class MagnetController : public TriggerListener {
    COMPONENT(MagnetController, TriggerListener);
    FIELD(float, scaleDownFactor) = 0.75f;  // how small pulled items become
    FIELD(float, scaleDownDuration) = 1.5f;
    FIELD(float, scaleUpDuration) = 0.25f;
    FIELD(Curve, scaleUpAnimCurve);
    FIELD(Ref<SphereCollider>, sphereCollider);
    FIELD(float, startFxDuration) = 0.3f;
    FIELD(float, endFxDuration) = 0.2f;
    FIELD(float, sphereScale) = 0.75f;  // inside this share of the sphere an item sinks
    FIELD(float, downPointY) = -10;     // units a second
    FIELD(bool, useRelativeSpace) = true;
    FIELD(float, attractionSpeed) = 1;
    FIELD(Curve, lerpCurve);  // the pull by distance, as a share of the sphere's radius

    void StartEffect(float scale, float scaleDown);  // a shrink above 0 marks the end of a won level
    void EndEffect();
    void ForceEndEffect();
    void ResetAffectedList();
    void RemoveAffectedItem(ItemInGameAffectedByMagnet& item);

    static bool CanAffect(std::string_view itemId);
    static ItemInGameAffectedByMagnet* IsValidItem(const Collider& collider);  // null when it is none
    float ScaleDownFactor() const { return scaleDown_ > 0 ? scaleDown_ : scaleDownFactor; }
    float AttractionSpeed() const;

    void OnTriggerEnter(Collider& other) override;
    void OnTriggerExit(Collider& other) override;

protected:
    void OnPhysicsStep() override;
    void OnDisable() override { ResetAffectedList(); }

private:
    std::vector<Ref<ItemInGameAffectedByMagnet>> affectingItemList_;
    float scaleDown_ = -1;
    float stopDistance_ = 0.5f;
    Tween fxSeq_;
};

}  // namespace talmo
