#pragma once
// What the panels of counters have in common: counters and flying icons that are used again and again.
#include <map>
#include <vector>

#include "screens/hud/ui_objective.h"

namespace talmo {

class CounterPanel : public Component {
    COMPONENT(CounterPanel, Component);
    FIELD(Ref<Rect>, objectivesContainer);
    FIELD(Ref<UIObjective>, objectiveTemplate);
    FIELD(Ref<Rect>, flyContainer);
    FIELD(Ref<UIObjectiveFly>, flyTemplate);

    bool IsPlayingAnim() const { return !flyUsingList_.empty(); }
    void DeSpawnAllFly();  // none of them lands

protected:
    UIObjective& Spawn(const std::string& id, int amount, int maxAmount);
    void DeSpawn(UIObjective& counter);
    void DeSpawnAll();
    UIObjective* CounterOf(const std::string& id) const;
    Vec2 CounterSize() const;

    // A thing caught at a place on the board flies to its counter.
    UIObjectiveFly& Fly(UIObjective& counter, Vec2 from, std::function<void()> onLand);
    Vec2 StartOf(Vec3 onBoard) const;  // in the units of flyContainer

    std::vector<Ref<UIObjective>> activatingObjects_;  // in the order of the row
    std::vector<Ref<UIObjectiveFly>> flyUsingList_;
    Tween moveSeq_;

private:
    std::map<std::string, Ref<UIObjective>> objectivesDic_;
    std::vector<Ref<UIObjective>> objectivePool_;
    std::vector<Ref<UIObjectiveFly>> flyPool_;
};

}  // namespace talmo
