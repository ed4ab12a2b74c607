#pragma once
#include "data/catalogue/item_types.h"
#include "engine/core/component.h"

namespace talmo {

class Box;
class Button;
class Image;
class Text;

// A booster's button under the board: how many there are, or from which level on.
class UIBooster : public Component {
    COMPONENT(UIBooster, Component);
    FIELD(Booster_PowerUp_Type, type) = Booster_PowerUp_Type::None;
    FIELD(Ref<Button>, button);
    FIELD(Ref<Image>, icon);
    FIELD(Ref<Box>, countBadge);
    FIELD(Ref<Text>, countTmp);
    FIELD(Ref<GameObject>, lockBadge);
    FIELD(Ref<Text>, lockTmp);
    FIELD(Ref<Image>, useFill);  // runs down while the booster works

    Signal<> OnClick;  // not while it is locked

    void Init();
    void ForceEnd();
    bool IsLocked() const;

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    void ShowCount();
};

}  // namespace talmo
