#pragma once
// The big chest of the reward popup. It rattles, flies or stands, and bursts open.
#include "data/catalogue/item_types.h"
#include "engine/motion/figure.h"
#include "engine/motion/tween.h"

namespace talmo {

class ChestReward : public Component {
    COMPONENT(ChestReward, Component);
    FIELD(Ref<Figure>, chestReward);
    FIELD(std::vector<ChestType>, chestTypes);  // which it serves
    FIELD(std::string, idleState) = "idle";
    FIELD(std::string, openState) = "open";
    FIELD(std::string, idle_openState) = "idle_open";
    FIELD(Vec3, originPos){0, 250, 0};
    FIELD(Vec3, openPos){0};
    FIELD(float, originScale) = 0.6f;
    FIELD(float, showScale) = 0.5f;
    FIELD(Vec2, originSizeDelta){920, 732};
    FIELD(float, delayToFlyDur) = 0;
    FIELD(float, flyDur) = 0.75f;
    FIELD(float, delayToOpenDur) = 1;
    FIELD(float, delayToMoveDur) = 1;
    FIELD(float, moveDur) = 0.5f;
    FIELD(Vec2, A){1, -1};    // where the flight's way bends, in shares of the way from start to end
    FIELD(Vec2, B){0, -0.5f};
    FIELD(Curve, moveChestCurve) = Ease::InOutQuad;
    FIELD(Signal<>, onOpen);  // the lid goes up

    bool HasType(const std::string& chestType) const;
    void InitSkin(const std::string& chestType);
    void InitRect(Figure* icon);  // starts where that one is; none: at its own place
    Tween Open();                 // into `openPos`: from its own place, or in a flight from the icon's
    void SetSpeed(float speed) { chestReward->speed = speed; }

private:
    bool IsAtOriginPos() const;
    void PlayOpening();
};

}  // namespace talmo
