/*
 * Turns a total of growth points into a hole level through LevelService and signals what changed.
 */
#include "gameplay/hole/level_controller.h"

#include "gameplay/hole/growth.h"

namespace talmo {

DESCRIBE(LevelController)

void LevelController::Init(int exp) {
    exp_ = exp;
    level_ = LevelService::CreateExpHandler(exp).Level;
    OnLevelChangedEvent(level_);
    OnExpChangedEvent(0, exp);
    OnLevelUpEvent();
}

void LevelController::SetExp(int exp) {
    const int old = exp_;
    if (exp != old) {
        const int level = LevelService::CreateExpHandler(exp).Level, before = level_;
        if (level != before) {
            // While the two level signals run, Level() already gives the new level but Exp() still
            // the old total.
            level_ = level;
            OnLevelChangedEvent(level);
            if (level > before) OnLevelUpEvent();
        }
        exp_ = exp;
    }
    OnExpChangedEvent(old, exp);
}

}  // namespace talmo
