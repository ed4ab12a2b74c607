#pragma once
// A counter of something the player owns: coins, stars, boosters, lives.
#include "data/catalogue/item_types.h"
#include "engine/motion/tween.h"
#include "engine/ui/text.h"

namespace talmo {

class CurrencyUI_Base : public Component {
    COMPONENT(CurrencyUI_Base, Component);
    FIELD(Ref<Text>, valueTMP);
    FIELD(Ref<GameObject>, icon);  // jumps when the amount grows

    int currentValue = 0;

    void SetValue(int value);
    void SetValueTMP(int value, bool jump);
    void SetValueIgnoreAnim(int value);
    virtual bool Shows(RewardItemType) const { return false; }  // rewards of that type fly here
    GameObject& LandingPlace() const { return icon ? *icon : Owner(); }  // of rewards that fly here

protected:
    void OnEnable() override;
    void OnDisable() override { MinusEventAction(); }
    virtual void AddEventAction() = 0;        // listens for changes of the amount
    virtual void MinusEventAction() = 0;
    virtual void InitDataFromUserData() = 0;  // shows the amount as it is

    Color originCl_{1};

private:
    Tween jump_;
};

}  // namespace talmo
