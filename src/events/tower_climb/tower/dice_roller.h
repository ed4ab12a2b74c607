#pragma once
// Throws a die by physics and notes its flight. `./play --tool RollDice` makes the six clips from it.
#include "engine/core/component.h"

namespace talmo {

class Body;

class DiceRoller : public Component {
    COMPONENT(DiceRoller, Component);
    FIELD(float, throwForce) = 5;
    FIELD(float, torqueForce) = 20;
    FIELD(float, fastestSpin) = 9;           // radians a second
    FIELD(float, settleTime) = 1;            // it comes to rest no earlier
    FIELD(Vec3, throwStartPosition){0};      // against its parent
    FIELD(Vec3, throwTargetPosition){0, 2, 0};
    FIELD(float, maxHorizontalDeviation) = 0.3f;
    FIELD(float, horizontalRestoreForce) = 2;
    FIELD(bool, recordAnimation) = false;
    FIELD(std::string, animationSavePath) = "motion";  // below the content
    FIELD(std::string, animationName) = "DiceRoll";

    struct KeyframeData {
        Vec3 position;
        Quat rotation;
        float time;  // since the throw
    };
    std::vector<KeyframeData> recordedFrames;

    void RollDice();  // unless it rolls already
    bool IsRolling() const { return isRolling_; }
    // The frames as a clip's text; empty where nothing was recorded.
    std::string SaveRecordedAnimation() const;

protected:
    void OnStart() override;

private:
    Task RollDiceRoutine();

    Ref<Body> rb_;
    bool isRolling_ = false;
};

}  // namespace talmo
