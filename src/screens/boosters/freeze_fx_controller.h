#pragma once
// While the clock is frozen, frost lies on the edge of the screen and snowflakes drift over it.
#include "engine/core/task.h"
#include "engine/motion/tween.h"

namespace talmo {

class Box;
class Group;
class Image;

class Snow : public Component {
    COMPONENT(Snow, Component);
    FIELD(Ref<Image>, image);

protected:
    void OnEnable() override;  // melts after three seconds
    void OnDisable() override { seq_.Kill(); }

private:
    Tween seq_;
};

class FreezeFxController : public Component {
    COMPONENT(FreezeFxController, Component);
    FIELD(Ref<Group>, canvasGroup);  // shown while it freezes
    FIELD(Ref<Box>, clock);          // turns to ice
    FIELD(Ref<GameObject>, ice);     // that hangs on it
    FIELD(std::vector<Ref<Snow>>, snows);
    FIELD(float, gapTimeMin) = 0.1f;  // from one flake to the next
    FIELD(float, gapTimeMax) = 0.3f;

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    void StartShow(float duration);
    void ForceHide();
    void Freeze(bool isFrozen);
    Task LetItSnow(float duration);

    Tween fade_;
    TaskHandle snowing_;
};

}  // namespace talmo
