/*
 * Plays the life of one flying picture as a single tween sequence: a short random leap, a pause,
 * then the flight with optional turning and resizing. Time gives the same total that
 * AppearAndMoveToDes builds, so the two must change together. The object destroys itself at the
 * end, right after the caller's callback.
 */
#include "app/flights/coin_in_play_reward.h"

#include "engine/core/time.h"

namespace talmo {

DESCRIBE(CoinInPlayReward)

void CoinInPlayReward::SetIconSprite(const Sprite& sprite) {
    if (iconImage) iconImage->sprite = sprite;
}

void CoinInPlayReward::AppearAndMoveToDes(float delay, const GameObject& des, std::function<void()> onComplete) {
    GameObject& object = Owner();
    object.SetLocalPosition(object.LocalPosition() + Vec3(offset, 0));
    const Vec3 start = object.LocalPosition(), end = PlaceIn(*object.Parent(), des), way = end - start;
    if (animator) animator->Play("Appear");

    const auto random = [this](int axis) { return Random::Range(randomSpawnRangeMin[axis], randomSpawnRangeMax[axis]); };
    // With the default leap of 0.5 and a delay of 0.1 the flight sets out at 0.6 and, lasting 0.6,
    // lands at 1.2.
    const float flies = appeareDuration + delay;
    const Vec3 up(0, 133, 0);  // of both middle points: the jump is 100 high
    // At its middle a cubic curve takes 3/8 of each middle point, so raising both by 133 lifts it
    // by 0.75 * 133, about 100.
    const Bezier jump{start + way / 3.f + up, end - way / 3.f + up, end};
    // From (0, 0) to (300, -600) the middle points are (0, -300) and (270, -600): it leaves
    // vertically and arrives sideways.
    const Bezier bend{start + Vec3(0, way.y * 0.5f, 0), end - Vec3(way.x * 0.1f, 0, 0), end};
    Tween flight = isJump       ? Tween::MoveLocal(this, std::vector{jump}, moveDuration)
                   : isMovePath ? Tween::MoveLocal(this, std::vector{bend}, moveDuration)
                                : Tween::MoveLocal(this, end, moveDuration);
    seq_.Kill();
    seq_ = Tween::Sequence(this)
               .Insert(0, Tween::MoveLocal(this, Vec3(random(0), random(1), 0), appeareDuration).SetRelative())
               .Insert(flies, flight.SetEase(moveAnimCurve));
    if (isRotate) seq_.Insert(flies, Tween::Rotate(this, {0, 0, angle}, moveDuration, Turn::Full).SetEase(rotateAnimCurve));
    if (relativeScale > 0 && iconImage)
        seq_.Insert(flies, Tween::Resize(iconImage, Vec2(relativeScale), moveDuration).SetRelative().SetEase(scaleAnimCurve));
    seq_.OnComplete([this, onComplete = std::move(onComplete)] {
        if (onComplete) onComplete();
        Destroy(&Owner());
    });
}

}  // namespace talmo
