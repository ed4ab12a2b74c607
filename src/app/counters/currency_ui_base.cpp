/*
 * Shows an amount in short form and lets the icon jump when it grows; the derived classes say
 * where the amount comes from.
 */
#include "app/counters/currency_ui_base.h"

#include "foundation/common/some_common_function.h"

namespace talmo {

DESCRIBE(CurrencyUI_Base)

void CurrencyUI_Base::OnEnable() {
    AddEventAction();
    if (valueTMP) originCl_ = valueTMP->color;
    InitDataFromUserData();
}

void CurrencyUI_Base::SetValue(int value) {
    // Compared before currentValue changes. It begins at 0, so a first amount above that makes the
    // icon jump too.
    SetValueTMP(value, currentValue < value);
    currentValue = value;
}

void CurrencyUI_Base::SetValueTMP(int value, bool jump) {
    if (!valueTMP) return;
    valueTMP->text = SomeCommonFunction::NumberFormatShort(value);
    if (!jump || !icon) return;
    jump_.Kill();
    jump_ = Tween::Sequence(icon);
    jump_.Append(Tween::Scale(icon, 1.3f, 0.075f)).Append(Tween::Scale(icon, 1, 0.075f)).SetRealTime();
}

void CurrencyUI_Base::SetValueIgnoreAnim(int value) {
    currentValue = value;
    SetValueTMP(value, false);
}

}  // namespace talmo
