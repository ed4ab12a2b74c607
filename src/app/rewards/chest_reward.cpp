/*
 * Moves the big chest to where it opens and plays its animations one after the other. InitSkin and
 * InitRect prepare it, and Open then builds the sequence from wherever the chest stands at that
 * moment. From its own place it waits and moves; from an icon's place it flies along a curve. Both
 * ways end in PlayOpening, which tells listeners through onOpen.
 */
#include "app/rewards/chest_reward.h"

#include "app/rewards/chest_icon_rw.h"
#include "engine/ui/rect.h"

namespace talmo {

DESCRIBE(ChestReward)

bool ChestReward::HasType(const std::string& chestType) const {
    return std::ranges::any_of(chestTypes, [&](ChestType type) { return NameOf(type) == chestType; });
}

void ChestReward::InitSkin(const std::string& chestType) {
    if (chestReward && HasType(chestType)) ChestIconRW::Dress(*chestReward, chestType);
}

void ChestReward::InitRect(Figure* icon) {
    Rect* place = icon ? icon->GetComponent<Rect>() : nullptr;
    if (!place) {
        Owner().SetLocalPosition(originPos);
        return Owner().SetLocalScale(originScale);
    }
    // The smaller share keeps the chest within the icon. An icon of 460 by 183 gives 0.5 and 0.25,
    // so 0.25 is taken, then converted from world scale to that of the parent.
    const Vec2 shares = place->Size() / originSizeDelta;
    const GameObject& shown = icon->Owner();
    Owner().SetPosition(shown.Position());
    Owner().SetLocalScale(std::min(shares.x, shares.y) * shown.WorldScale() / Owner().Parent()->WorldScale());
}

bool ChestReward::IsAtOriginPos() const {
    const Vec3 away = Owner().LocalPosition() - originPos;
    // Compares squared lengths, so the chest may be off by 0.00001 and still count as at its
    // place.
    return glm::dot(away, away) < 1e-10f;
}

Tween ChestReward::Open() {
    const Vec3 start = Owner().LocalPosition();
    // A mirrored chest has a negative x scale; it stays mirrored and its goal is mirrored too.
    const float side = Owner().LocalScale().x < 0 ? -1.f : 1.f;
    const Vec3 end = openPos * Vec3(side, 1, 1), scale = showScale * Vec3(side, 1, 1);
    Tween opening = Tween::Sequence(this).SetRealTime();
    opening.InsertCall(0, [this] { chestReward->Play(idleState); });
    if (IsAtOriginPos()) {
        opening.InsertCall(delayToMoveDur, [this] { PlayOpening(); })
            .Insert(delayToMoveDur, Tween::MoveLocal(this, end, moveDur).SetEase(moveChestCurve))
            .Insert(delayToMoveDur, Tween::Scale(this, scale, moveDur));
        return opening;
    }
    // By default the flight ends at 0.75 and the lid opens at 1, whereas the other way opens and
    // moves together from 1 on.
    opening.Insert(delayToFlyDur, Tween::MoveLocal(this, {Bezier::Bent(start, end, A, B)}, flyDur).SetEase(moveChestCurve))
        .Insert(delayToFlyDur, Tween::Scale(this, scale, flyDur).SetEase(moveChestCurve))
        .InsertCall(delayToFlyDur + delayToOpenDur, [this] { PlayOpening(); });
    return opening;
}

void ChestReward::PlayOpening() {
    FigureTrack* opening = chestReward->Play(openState);
    if (!opening) return;
    // A speed given by SetSpeed holds until the opening ends; the idle loop then runs at 1.
    opening->onComplete = [this] {
        SetSpeed(1);
        chestReward->Play(idle_openState, true);
    };
    onOpen.Raise();
}

}  // namespace talmo
