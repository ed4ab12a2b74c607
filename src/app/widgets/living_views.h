#pragma once
// Small things that move or place themselves.
#include "engine/motion/figure.h"
#include "engine/ui/text.h"

namespace talmo {

// Plays a figure's animations one after the other; the last one may go on and on.
class SkeletonAnimDynamic : public Component {
    COMPONENT(SkeletonAnimDynamic, Component);
    FIELD(Ref<Figure>, figure);  // none: the one on the same object
    FIELD(std::vector<std::string>, animationNames);
    FIELD(bool, loopAtTheLastOne) = true;
    FIELD(bool, restartAtStartAnim) = true;
    FIELD(bool, playWhenCreated) = false;
    FIELD(bool, playWhenEnabled) = true;

    void StartAnim();
    OPERATION(StartAnim);

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void PlayCurrent();
    int currentAnimationNameIndex = 0;  // each plays on a track of its own
};

// "Loading", "Loading.", "Loading..", "Loading..."
class ThreeDotTextAnimation : public Component {
    COMPONENT(ThreeDotTextAnimation, Component);
    FIELD(Ref<Text>, textAnim);
    FIELD(Words, content);

protected:
    void OnEnable() override { StartTask(Run()); }

private:
    Task Run();
};

// Hangs as low as its reference area reaches.
class AnchoredChildren : public Component {
    COMPONENT(AnchoredChildren, Component);
    FIELD(Ref<Rect>, parentRt);  // none: its parent

    void ForceUpdate();
    OPERATION(ForceUpdate);

protected:
    void OnCreate() override;
};

// One finger is enough for a menu.
class DisableMultiTouch : public Component {
    COMPONENT(DisableMultiTouch, Component);

protected:
    void OnCreate() override;
};

}  // namespace talmo
