/*
 * Shows and hides hints and raises a signal at the end of each. The plain hint switches its object
 * and signals at once; the tower's own fades and scales first, with its group closed to input, and
 * signals when that is done. Its hiding ends in the plain OnHide, so the object stays active until
 * the animation is over.
 */
#include "events/tower_climb/screens/tower_climb_tutorial.h"

#include "engine/ui/group.h"

namespace talmo {

DESCRIBE(TutorialUI)
DESCRIBE(TowerClimbTutorialUI)
DESCRIBE(TowerClimbTutorialManager)

void TutorialUI::OnShow() {
    Owner().SetActive(true);
    onShowComplete.Raise();
}

void TutorialUI::OnHide() {
    Owner().SetActive(false);
    onHideComplete.Raise();
}

void TowerClimbTutorialUI::OnShow() {
    Owner().SetActive(true);
    // A hiding still under way mustn't go on, as its end would switch the object off again.
    sequence_.Kill();
    sequence_ = Tween::Sequence(this);
    if (canvasGroup) canvasGroup->interactable = false;
    if (background) {
        background->color = {0, 0, 0, 0};
        sequence_.Insert(0, Tween::Fade(background, 0.8f, 0.2f));
    }
    if (bubble) {
        bubble->SetLocalScale(0.f);
        sequence_.Insert(0, Tween::Scale(bubble, 1, 0.35f).SetEase(Ease::OutBack));
    }
    sequence_.OnComplete([this] {
        if (canvasGroup) canvasGroup->interactable = true;
        onShowComplete.Raise();
    });
}

void TowerClimbTutorialUI::OnHide() {
    sequence_.Kill();
    sequence_ = Tween::Sequence(this);
    if (canvasGroup) canvasGroup->interactable = false;
    if (background) sequence_.Insert(0, Tween::Fade(background, 0, 0.2f));
    if (bubble) sequence_.Insert(0, Tween::Scale(bubble, 0, 0.35f).SetEase(Ease::InBack));
    sequence_.OnComplete([this] { TutorialUI::OnHide(); });
}

}  // namespace talmo
