#pragma once
// What stands on the space jump's stage: figures and grounds.
#include "engine/motion/figure.h"
#include "engine/motion/tween.h"
#include "engine/picture/particles.h"
#include "engine/ui/group.h"
#include "events/space_jump/space_jump_messages.h"

namespace talmo {

class AvatarUI;

// A player, who stands on the lower edge of his rectangle.
class SpaceJumpPlayerUI : public Component {
    COMPONENT(SpaceJumpPlayerUI, Component);
    FIELD(Ref<Group>, Canvas);
    FIELD(Ref<AvatarUI>, avatarUI);
    FIELD(Ref<Mask>, drownMask);      // hides what is below the water
    FIELD(Ref<Particles>, splash);
    FIELD(float, jumpDuration) = 0.6f;
    FIELD(float, jumpMinHigh) = 200;
    FIELD(Vec2, A){0, 1};             // where a jump's path bends: shares of its width and height
    FIELD(Vec2, B){-0.2f, 0.5f};
    FIELD(Curve, jumpCurve);          // ends at 1; tilt and stretch come back to 0
    FIELD(Curve, rotateZCurve);
    FIELD(Curve, scaleXCurve);
    FIELD(Curve, scaleYCurve);
    FIELD(float, fallDuration) = 0.6f;
    FIELD(float, drownDuration) = 3.5f;
    FIELD(float, fallMinHigh) = 100;
    FIELD(Vec2, A2){0, 0.5f};
    FIELD(Vec2, B2){-0.5f, 0.5f};
    FIELD(Curve, rotateZFallCurve);
    FIELD(Curve, scaleXFallCurve);
    FIELD(Curve, scaleYFallCurve);

    void Init(const SpaceJumpPlayerData& player);

    // From where he stands to a point beside him, as long as jumpDuration and fallDuration say. The sinking follows.
    Tween JumpToGround(Vec3 end);
    Tween JumpToWater(Vec3 end);

private:
    struct Leap {
        float duration, minHigh;
        Vec2 a, b;
        const Curve &rotateZ, &scaleX, &scaleY;
    };
    Tween Jump(Vec3 end, const Leap& leap);
};

// One of the eight grounds.
class SpaceJumpGroundUI : public Component {
    COMPONENT(SpaceJumpGroundUI, Component);
    FIELD(Ref<talmo::Rect>, BotSpawnRect);            // the others stand in its ellipse
    FIELD(Ref<talmo::Rect>, MySpawnRect);
    FIELD(std::vector<Ref<talmo::Rect>>, WatersRect);
    FIELD(Ref<Figure>, base);
    FIELD(Ref<GameObject>, number);
    FIELD(Ref<Particles>, landing);            // as the player reaches it
    FIELD(std::string, look);                  // skins of the base
    FIELD(std::string, currentLook);

    void Init(bool drowned);
    void PlayDrownedAnim();
    void SetCurrent(bool current);  // the player stands here
};

}  // namespace talmo
