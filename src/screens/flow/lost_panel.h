#pragma once
// What giving up a level costs: the streak or the level itself, the life, and what its live events have gathered in it.
#include "engine/core/component.h"
#include "engine/motion/tween.h"

namespace talmo {

class GridLayout;

class LostPanel : public Component {
    COMPONENT(LostPanel, Component);
    FIELD(Ref<GameObject>, txtLost);
    FIELD(Ref<GridLayout>, grid);
    FIELD(Ref<GameObject>, iconTemplate);  // Icon and Amount

    void Show();  // they pop in, one after another

protected:
    void OnCreate() override;
    void OnDisable() override { showSeq_.Kill(); }

private:
    void Add(const std::string& picture, int amount);
    void Arrange();

    std::vector<Ref<GameObject>> icons_;
    Tween showSeq_;
};

}  // namespace talmo
