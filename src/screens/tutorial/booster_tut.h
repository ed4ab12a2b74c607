#pragma once
#include "data/catalogue/item_types.h"
#include "engine/core/component.h"

namespace talmo {

class Mask;
class Text;

// A booster's first use: all is dark but its button, and the level waits for it to be pressed.
class BoosterTUT : public Component {
    COMPONENT(BoosterTUT, Component);
    FIELD(Ref<Mask>, shade);
    FIELD(Ref<GameObject>, hand);
    FIELD(Ref<Text>, boosterName);
    FIELD(Ref<Text>, detail);

    void Init(Booster_PowerUp_Type type);
    void Press();  // as the player does

protected:
    void OnUpdate() override;
    void OnDestroy() override;

private:
    void OnClick();

    Booster_PowerUp_Type boosterType_ = Booster_PowerUp_Type::None;
};

}  // namespace talmo
