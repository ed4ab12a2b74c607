/*
 * Moves the figure of a player and switches the look of a ground. In a leap the figure itself
 * travels and stretches while the avatar inside it tilts, and after a fall the avatar sinks on its
 * own. The tweens are returned for the caller to place in its own sequence.
 */
#include "events/space_jump/space_jump_views.h"

#include "app/players/avatar_ui.h"
#include "engine/core/time.h"

namespace talmo {

DESCRIBE(SpaceJumpPlayerUI)
DESCRIBE(SpaceJumpGroundUI)

// --- Figures ----------------------------------------------------------------------------------------

constexpr Vec3 kAvatarStands{0, -55, 0};
constexpr float kDrownedAt = -250;

// Undoes what an earlier leap or fall left on the avatar. The figure's own scale and the alpha of
// Canvas are not reset here; whoever spawns it sets them.
void SpaceJumpPlayerUI::Init(const SpaceJumpPlayerData& player) {
    Tween::KillAll(avatarUI);  // he may still be sinking
    Tween::KillAll(Canvas);
    avatarUI->Init(player.code, player.avatar_id, player.avatar_url, player.frame_id, -1);
    GameObject& avatar = avatarUI->Owner();
    avatar.SetLocalPosition(kAvatarStands);
    avatar.SetLocalScale(1);
    avatar.SetLocalEuler(Vec3(0));
    drownMask->SetEnabled(false);
}

Tween SpaceJumpPlayerUI::Jump(Vec3 end, const Leap& leap) {
    // The start is read when the tween is built, so the figure must already stand where it leaps
    // from.
    const Vec3 start = Owner().LocalPosition();
    const float way = end.x - start.x, height = std::max(std::abs(end.y - start.y), leap.minHigh);
    const float tilt = float(Random::Range(5, 10)) * (way >= 0 ? 1.f : -1.f), stretched = 1.1f * Owner().LocalScale().x;
    // Control points are shares of way and height, counted from start and end. With way 200,
    // height 100 and a = (0.25, 1) the first lies 50 along and 100 above the start.
    const Bezier path{start + Vec3(way * leap.a.x, height * leap.a.y, 0), end + Vec3(way * leap.b.x, height * leap.b.y, 0), end};
    Tween jump = Tween::Sequence(this).SetRealTime();
    jump.Insert(0, Tween::MoveLocal(this, {path}, leap.duration).SetEase(jumpCurve));
    jump.Insert(0, Tween::Rotate(avatarUI, {0, 0, tilt}, leap.duration).SetEase(leap.rotateZ));
    jump.Insert(0, Tween::Scale(this, Axis::X, stretched, leap.duration).SetEase(leap.scaleX));
    jump.Insert(0, Tween::Scale(this, Axis::Y, stretched, leap.duration).SetEase(leap.scaleY));
    return jump;
}

Tween SpaceJumpPlayerUI::JumpToGround(Vec3 end) {
    return Jump(end, {jumpDuration, jumpMinHigh, A, B, rotateZCurve, scaleXCurve, scaleYCurve});
}

Tween SpaceJumpPlayerUI::JumpToWater(Vec3 end) {
    Tween fall = Jump(end, {fallDuration, fallMinHigh, A2, B2, rotateZFallCurve, scaleXFallCurve, scaleYFallCurve});
    fall.InsertCall(fallDuration, [this] {
        drownMask->SetEnabled(true);
        splash->Restart();
    });
    fall.Insert(fallDuration, Tween::MoveLocal(avatarUI, Axis::Y, kDrownedAt, drownDuration).SetEase(Ease::InOutSine));
    // Fading takes half the time of sinking, so he is gone before he reaches the lowest point.
    fall.Insert(fallDuration, Tween::Fade(Canvas, 0, drownDuration / 2).SetEase(Ease::InOutSine));
    return fall;
}

// --- Grounds ----------------------------------------------------------------------------------------

void SpaceJumpGroundUI::Init(bool drowned) {
    base->Owner().SetActive(!drowned);
    base->Play("idle", true);
    number->SetActive(!drowned);
}

void SpaceJumpGroundUI::PlayDrownedAnim() {
    base->Play("cot-lan");
    number->SetActive(false);
}

void SpaceJumpGroundUI::SetCurrent(bool current) {
    base->SetSkin(current ? currentLook : look);
    // Neither a drowned ground nor the current one shows its number.
    number->SetActive(base->Owner().IsActiveSelf() && !current);
}

}  // namespace talmo
