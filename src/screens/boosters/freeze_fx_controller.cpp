/*
 * Plays the frost effect for LevelBoosters: freezeStarted brings up ice and frost and starts the
 * LetItSnow task, and freezeForceEnded takes all of it down at once. The task switches flakes on
 * one by one; each Snow plays its own three seconds and switches itself off, which makes it free
 * to be picked again. Freeze sets the visible state both ways.
 */
#include "screens/boosters/freeze_fx_controller.h"

#include "engine/core/time.h"
#include "engine/ui/graphic.h"
#include "engine/ui/group.h"
#include "foundation/common/some_common_function.h"
#include "gameplay/boosters/level_boosters.h"

namespace talmo {

DESCRIBE(Snow)
DESCRIBE(FreezeFxController)

void Snow::OnEnable() {
    image->color.a = 0;
    const float angle = Random::Range(0.0f, 360.0f), turn = Random::Range(60.0f, 150.0f);
    seq_ = Tween::Sequence(this);
    seq_.Insert(0, Tween::Share([this, angle, turn](float share) { Owner().SetLocalEuler({0, 0, angle + turn * share}); }, 3)
                       .SetEase(Ease::Linear));
    seq_.Insert(0, Tween::Fade(image, 1, 0.5f));
    seq_.Insert(2.5f, Tween::Fade(image, 0, 0.5f));
    seq_.InsertCall(3, [this] { Owner().SetActive(false); });
}

void FreezeFxController::OnCreate() {
    LevelBoosters::freezeStarted.Add(this, &FreezeFxController::StartShow);
    LevelBoosters::freezeForceEnded.Add(this, &FreezeFxController::ForceHide);
}

void FreezeFxController::OnDestroy() {
    LevelBoosters::freezeStarted.Remove(this, &FreezeFxController::StartShow);
    LevelBoosters::freezeForceEnded.Remove(this, &FreezeFxController::ForceHide);
}

void FreezeFxController::StartShow(float duration) {
    // A second freeze stops the running task first, so two never share the flakes.
    ForceHide();
    // LetItSnow takes the first idle flake, so this order decides which ones appear.
    SomeCommonFunction::Shuffle(snows);
    Freeze(true);
    canvasGroup->alpha = 0;
    fade_ = Tween::Fade(canvasGroup, 1, 0.2f);
    snowing_ = StartTask(LetItSnow(duration));
}

void FreezeFxController::ForceHide() {
    snowing_.Stop();
    Freeze(false);
}

void FreezeFxController::Freeze(bool isFrozen) {
    fade_.Kill();
    for (const auto& snow : snows) snow->Owner().SetActive(false);
    canvasGroup->Owner().SetActive(isFrozen);
    ice->SetActive(isFrozen);
    clock->style = isFrozen ? "ice" : "pill";
}

Task FreezeFxController::LetItSnow(float duration) {
    for (float left = duration; left > 0;) {
        // Cut to the time left, so the waits add up to duration: 0.5 may become 0.2, 0.2 and 0.1,
        // and the last brings no flake.
        const float gap = std::min(left, Random::Range(gapTimeMin, gapTimeMax));
        co_await Seconds(gap);
        left -= gap;
        const auto free = std::ranges::find_if(snows, [](const auto& snow) { return !snow->Owner().IsActive(); });
        if (left > 0 && free != snows.end()) (*free)->Owner().SetActive(true);
    }
    fade_.Kill();
    fade_ = Tween::Fade(canvasGroup, 0, 0.25f).SetEase(Ease::InQuad);
    // Lets the fade end before Freeze hides the group.
    co_await Seconds(0.25);
    Freeze(false);
}

}  // namespace talmo
