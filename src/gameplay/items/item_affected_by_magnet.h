#pragma once
#include "engine/motion/tween.h"
#include "level/board/item_in_game.h"

namespace talmo {

// An item that the magnet can pull. It shrinks while it is pulled.
class ItemInGameAffectedByMagnet : public ItemInGame {
    COMPONENT(ItemInGameAffectedByMagnet, ItemInGame);

    bool IsAffectingByMagnet = false;   // being pulled now
    bool AddedInAffectedList = false;   // known to the magnet

    void Init(const std::shared_ptr<ItemTransformData>& placement) override;
    void LeaveBoard() override;
    void OnDeSpawnItem() override;  // hands itself to the level run

    Vec3 PrimitiveScale() { return ItemTransformDataPrimitive().GetScale(); }  // as it was placed
    void StartAffected(float scaleDownFactor, float duration);
    void EndAffected(float duration, const Curve& curve);
    void ForceEndAffected(float duration, const Curve& curve) { EndAffected(duration, curve); }
    void ForceEndAffected();
    void Affected() { SetRigidbodyKinematic(false); }
    void Affected(Vec3 directionToMagnetVector, Vec3 tangentVector);

private:
    Tween playScaleTw_;
};

}  // namespace talmo
