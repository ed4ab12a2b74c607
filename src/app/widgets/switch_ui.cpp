/*
 * Moves the knob and fades the fill to match the toggle, in real time.
 */
#include "app/widgets/switch_ui.h"

namespace talmo {

DESCRIBE(SwitchUI)

void SwitchUI::Show(bool slides) {
    shown_ = toggle->on;
    if (txtOn) txtOn->SetActive(shown_);
    if (txtOff) txtOff->SetActive(!shown_);
    // The middle is 0: a toggle 120 wide with a knob of 40 and an edge of 8 gives 32, so the knob
    // goes between -32 and 32.
    const float side = (toggle->GetComponent<Rect>()->Width() - handle->Width()) / 2 - edge;
    const float x = shown_ ? side : -side, alpha = shown_ ? 1 : 0;
    slide_.Kill();
    slide_ = Tween::Sequence(this).SetRealTime();
    slide_.Insert(0, Tween::MoveRect(handle, Axis::X, x, 0.15f)).Insert(0, Tween::Fade(fill, alpha, 0.15f));
    if (!slides) slide_.Complete();
}

}  // namespace talmo
