#pragma once
#include "app/counters/counters.h"

namespace talmo {

class Box;
class Image;

// A booster's button under the board: how many there are, or from which level on.
class UIBooster : public BoosterCurrencyUI {
    COMPONENT(UIBooster, BoosterCurrencyUI);
    FIELD(Ref<Button>, button);
    FIELD(Ref<Box>, countBadge);
    FIELD(Ref<GameObject>, lockBadge);
    FIELD(Ref<Text>, lockTmp);
    FIELD(Ref<Image>, useFill);  // runs down while the booster works

    Signal<> OnClickAction;  // not while it is locked

    void Init();
    void ShowLeft(float share01);  // of its time; the button glows as long as it works
    void ForceEnd() { ShowLeft(0); }
    bool IsLocked() const;

protected:
    void OnCreate() override;
    void InitDataFromUserData() override;
};

// Puts a bar's boosters in the order in which they open.
class UIBoosterIndexController : public Component {
    COMPONENT(UIBoosterIndexController, Component);
    void RefreshIndex();

protected:
    void OnEnable() override { RefreshIndex(); }
};

}  // namespace talmo
