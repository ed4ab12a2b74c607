/*
 * Brings the parts of a guide in one by one and fades the whole out again. NoteRest keeps their
 * laid-out places, sizes and strengths, because OnShow first shifts, shrinks and hides them and
 * then animates back to those values. OnShow and OnClose share showSeq_, so each stops whatever
 * the other still plays.
 */
#include "app/guides/event_guide.h"

#include "engine/ui/canvas.h"

namespace talmo {

DESCRIBE(EventGuide)

void EventGuide::OnCreate() { NoteRest(); }

void EventGuide::NoteRest() {
    // Once only: after OnShow has begun, the parts hold start values that must not be taken for
    // their rest.
    if (std::exchange(knowsRest_, true)) return;
    Ui::LayOutNow(Owner());
    defaultTitleLocalPos_ = titleImage->Owner().LocalPosition();
    defaultContinueTmpLocalPos_ = tabToContinueTmp->Owner().LocalPosition();
    for (Graphic* arrow : nextImages) defaultNext_.push_back({arrow->Owner().LocalScale(), arrow->Owner().LocalEuler()});
    for (Group* page : canvasGroups) defaultAlphaCanvasGroup_.push_back(page->alpha);
}

void EventGuide::OnShow() {
    showSeq_.Kill();
    Owner().SetActive(true);
    NoteRest();
    showSeq_ = Tween::Sequence(this).SetRealTime();
    const auto add = [this](float at, Tween part, Ease ease = Ease::OutQuad) { showSeq_.Insert(at, part.SetEase(ease)); };

    GameObject &title = titleImage->Owner(), &line = tabToContinueTmp->Owner();
    titleImage->color.a = 0;
    title.SetLocalPosition(defaultTitleLocalPos_ - Vec3(0, 30, 0));
    title.SetLocalScale(0);
    background->color.a = 0;
    popupCanvasGr->interactable = false;
    // OnClose faded it to 0.
    popupCanvasGr->alpha = 1;
    tabToContinueTmp->color.a = 0;
    line.SetLocalPosition(defaultContinueTmpLocalPos_ - Vec3(0, 50, 0));

    add(0, Tween::Fade(background, 0.98f, 0.15f));
    add(0.1f, Tween::Fade(titleImage, 1, 0.2f));
    add(0.1f, Tween::Scale(title, 1, 0.25f), Ease::OutBack);
    add(0.1f, Tween::MoveLocal(title, defaultTitleLocalPos_, 0.25f), Ease::OutBack);
    for (std::size_t i = 0; i < canvasGroups.size(); ++i) {
        canvasGroups[i]->alpha = 0;
        canvasGroups[i]->Owner().SetLocalScale(0);
        const float at = 0.35f + 0.4f * float(i);
        add(at, Tween::Fade(canvasGroups[i], defaultAlphaCanvasGroup_[i], 0.1f));
        add(at, Tween::Scale(canvasGroups[i], 1, 0.2f), Ease::OutBack);
    }
    for (std::size_t i = 0; i < nextImages.size(); ++i) {
        GameObject& arrow = nextImages[i]->Owner();
        nextImages[i]->color.a = 0;
        arrow.SetLocalScale(0);
        arrow.SetLocalEuler(defaultNext_[i].euler + Vec3(0, 0, 40));
        // Arrow i comes 0.25 after page i and 0.15 before the next: the first at 0.6, between
        // pages at 0.35 and 0.75.
        const float at = 0.6f + 0.4f * float(i);
        add(at, Tween::Fade(nextImages[i], 1, 0.15f));
        add(at, Tween::Scale(arrow, defaultNext_[i].scale, 0.2f), Ease::OutBack);
        add(at, Tween::Rotate(arrow, defaultNext_[i].euler, 0.2f), Ease::OutBack);
    }
    // Where one more page would begin: at 1.55 after three pages.
    const float end = 0.35f + 0.4f * float(canvasGroups.size());
    add(end, Tween::Fade(tabToContinueTmp, 1, 0.15f));
    add(end, Tween::MoveLocal(line, defaultContinueTmpLocalPos_, 0.25f));
    showSeq_.OnComplete([this] { popupCanvasGr->interactable = true; });
}

void EventGuide::OnClose() {
    showSeq_.Kill();
    popupCanvasGr->interactable = false;
    showSeq_ = Tween::Fade(popupCanvasGr, 0, 0.125f).SetRealTime().OnComplete([this] {
        // Taken out before the call, so it runs once and may set a new one. The guide is switched
        // off first, so a callback that shows it again isn't undone.
        const auto complete = std::exchange(OnComplete, {});
        Owner().SetActive(false);
        if (complete) complete();
    });
}

}  // namespace talmo
