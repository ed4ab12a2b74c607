/*
 * Fills one toast with its words and the box style for its kind, and puts it back on the free list
 * once its animation ends.
 */
#include "app/toasts/toast_cell.h"

#include "app/toasts/notify.h"

namespace talmo {

DESCRIBE(ToastCell)

void ToastCell::OnShow(const Words& str, bool specialBg) {
    if (txtContent) txtContent->text = str;
    if (!bgImg) return;
    bgImg->style = specialBg ? specialSpr : normalSpr;
    bgImg->color = specialBg ? Color{} : Color{0, 0, 0, 200 / 255.f};
}

void ToastCell::AnimEvent() {
    Parent->listToast.push_back(this);
    Owner().SetActive(false);
}

}  // namespace talmo
