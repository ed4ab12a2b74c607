/*
 * Small components that each work alone: a chain of figure animations, a text with running dots, a
 * rect placed by its parent's height, and a switch that turns multi-touch off.
 */
#include "app/widgets/living_views.h"

#include "engine/ui/pointer.h"

namespace talmo {

DESCRIBE(SkeletonAnimDynamic)
DESCRIBE(ThreeDotTextAnimation)
DESCRIBE(AnchoredChildren)
DESCRIBE(DisableMultiTouch)

void SkeletonAnimDynamic::OnCreate() {
    if (!figure) figure = GetComponent<Figure>();
    if (playWhenCreated) StartAnim();
}

void SkeletonAnimDynamic::OnEnable() {
    if (playWhenEnabled) StartAnim();
}

void SkeletonAnimDynamic::StartAnim() {
    if (!figure) return;
    if (restartAtStartAnim) currentAnimationNameIndex = 0;
    figure->StopAll();
    PlayCurrent();
}

void SkeletonAnimDynamic::PlayCurrent() {
    const int index = currentAnimationNameIndex, count = int(animationNames.size());
    // Reached after a last animation that doesn't loop, and at once when the list is empty.
    if (index >= count) return;
    FigureTrack* track = figure->Play(animationNames[index], index == count - 1 && loopAtTheLastOne, index);
    if (!track || track->loop) return;
    // With three names and looping on, 0 and 1 play once, each starting the next from here, and 2
    // loops without a callback.
    track->onComplete = [this] {
        ++currentAnimationNameIndex;
        PlayCurrent();
    };
}

Task ThreeDotTextAnimation::Run() {
    for (int dots = 0;; dots = (dots + 1) % 4) {
        content.Follow();
        if (textAnim) textAnim->text = content + std::string(dots, '.');
        co_await Seconds(0.5);
    }
}

void AnchoredChildren::OnCreate() {
    if (!parentRt) parentRt = Rect::Of(Owner()) ? Rect::Of(Owner())->ParentRect() : nullptr;
    // With no parent rect there is nothing to measure by, so the object removes itself.
    if (!parentRt) Destroy(&Owner());
}

void AnchoredChildren::ForceUpdate() {
    Rect* own = Rect::Of(Owner());
    // A parent 1000 high at y 100 puts it at y 900; x stays.
    if (own && parentRt && Owner().IsActive()) own->SetPosition({own->position.x, parentRt->size.y - parentRt->position.y});
}

void DisableMultiTouch::OnCreate() { Input::SetMultiTouch(false); }

}  // namespace talmo
