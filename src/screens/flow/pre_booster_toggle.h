#pragma once
// A booster that is chosen before the level: Lightning or Chrono.
#include "data/catalogue/item_types.h"
#include "engine/core/component.h"
#include "engine/core/hook.h"
#include "gameplay/run/in_game_manager.h"

namespace talmo {

class ButtonUIBase;
class Text;
class TimeCountDownFormatDHM;

class UIPreBoosterToggle : public Component {
    COMPONENT(UIPreBoosterToggle, Component);
    FIELD(Booster_PowerUp_Type, boosterType) = Booster_PowerUp_Type::Lightning;
    FIELD(Ref<ButtonUIBase>, button);
    FIELD(Ref<GameObject>, selectingGo);
    FIELD(Ref<GameObject>, amountGo);
    FIELD(Ref<Text>, amountTmp);
    FIELD(Ref<GameObject>, plusGo);
    FIELD(Ref<TimeCountDownFormatDHM>, unlimitedCountdown);
    FIELD(Ref<GameObject>, freeZone);
    FIELD(Ref<GameObject>, lockObj);
    FIELD(Ref<GameObject>, hand);  // points at it until its first use is chosen

    void Reset();  // not chosen, but for one whose unlimited time runs
    PreBoosterUse Use() const { return use_; }
    bool IsUnlocked() const;
    bool IsTUT() const;  // its first use is free, and is chosen for the player to see

    // Sells it.
    static inline Hook<void(Booster_PowerUp_Type)> buy{"UIPreBoosterToggle::buy"};

    // Takes the choices to the level that begins now.
    static void Apply(const UIPreBoosterToggle& lightning, const UIPreBoosterToggle& chrono);

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void OnButtonClick();
    void OnSelect();
    void RefreshUI();
    int Amount() const;
    int TimeLeft() const;

    PreBoosterUse use_ = PreBoosterUse::None;
    SignalToken onChange_ = 0;
};

}  // namespace talmo
