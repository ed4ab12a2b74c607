#pragma once
#include "engine/core/component.h"

namespace talmo {

// The running level's growth points and the hole level they make.
class LevelController : public Component {
    COMPONENT(LevelController, Component);

    Signal<int, int> OnExpChangedEvent;  // old and new total; also when they are the same
    Signal<int> OnLevelChangedEvent;
    Signal<> OnLevelUpEvent;

    void Init(int exp);  // at the start of a level; raises all three
    void IncreaseExp(int increaseExp) { SetExp(exp_ + increaseExp); }
    void SetExp(int exp);
    int Exp() const { return exp_; }
    int Level() const { return level_; }

private:
    int exp_ = 0;
    int level_ = 1;
};

}  // namespace talmo
