#pragma once
// Hints that show what they speak of: a thing of this level takes the place of {VALUE} in the words beside them.
#include "engine/core/component.h"

namespace talmo {

std::string FirstOpenGoal();  // the id of its items; empty when there is none

// That goal.
class TUTObjectiveIcon : public Component {
    COMPONENT(TUTObjectiveIcon, Component);

protected:
    void OnEnable() override;
};

// The nearest kind of thing that the hole can swallow already.
class TUTObjectsToLevelUpIcon : public Component {
    COMPONENT(TUTObjectsToLevelUpIcon, Component);

protected:
    void OnEnable() override;
};

}  // namespace talmo
