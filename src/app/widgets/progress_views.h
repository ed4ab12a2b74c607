#pragma once
#include "engine/motion/tween.h"
#include "engine/ui/text.h"

namespace talmo {

// A bar with its numbers: "3/10".
class SliderUI : public Component {
    COMPONENT(SliderUI, Component);
    FIELD(Ref<Rect>, slider);       // the whole way
    FIELD(Ref<Rect>, fill);         // hangs at its left
    FIELD(Ref<Text>, txtProgress);

    // Animated, it runs for 0.75 s of real time, and only then `onComplete` is called.
    void SetSlide(int amount, int max, bool animate, std::function<void()> onComplete = {});
    void ForceSetSlide(const Words& text, float fill01);

private:
    void ShowFill(float share);

    int currentAmout = 0;
    Tween fillTween_, countTween_;
};

// One step in a row of them; its number is its place in the row.
class StreakProgress : public Component {
    COMPONENT(StreakProgress, Component);
    FIELD(Ref<Box>, imgStreakBG);
    FIELD(ContentName<BoxStyleNames>, bgNormal);
    FIELD(ContentName<BoxStyleNames>, bgPass);
    FIELD(Ref<Text>, txtStreak);
    FIELD(ContentName<TextStyleNames>, green);  // of a step that is passed
    FIELD(ContentName<TextStyleNames>, blue);

    void Init(int currentStreak);

protected:
    void OnStart() override;

private:
    int Index() const { return Owner().SiblingIndex(); }
};

}  // namespace talmo
