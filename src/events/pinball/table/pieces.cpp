/*
 * Moves and shows the small parts of the table: amount labels, pins, arrows, the lane's door and
 * the plunger. PinBallTable drives the labels and pins, while the door watches the ball by itself
 * in each late update. The plunger goes from press to drag to release, and then springs back and
 * reports once. Its Init must come before the first drag, because Move measures from the place
 * that Init stores.
 */
#include "events/pinball/table/pieces.h"

#include "app/widgets/popping_object.h"
#include "engine/ui/canvas.h"

namespace talmo {

DESCRIBE(MultiplierArea)
DESCRIBE(BonusAmount)
DESCRIBE(BonusPoint)
DESCRIBE(ArrowEffect)
DESCRIBE(DoorTrigger)
DESCRIBE(PullEffect)

void BonusAmount::Init(int amount) {
    amountTmp->text = "+" + std::to_string(amount);
    animator->Play("Empty");
}

void BonusAmount::ShowAmount(std::function<void()> onComplete) {
    animator->Play("Show");
    // On an inactive object onComplete isn't called at all.
    if (Owner().IsActive()) Tween::Call(this, animator->CurrentLength(), std::move(onComplete));
}

void BonusPoint::Init(int amount, float progress) {
    bonusAmount->text = std::to_string(amount);
    // Both 0 and the -1 of a finished run hide the number.
    bonusAmount->Owner().SetActive(amount > 0);
    fillImage->amount = Clamp01(progress);
    loadingImage->SetActive(progress == -1);
    if (progress >= 1) specialBounceFx->Restart();
}

void BonusPoint::PoppingAmount() { textPopping->PlayPopping(); }

// --- Arrows -----------------------------------------------------------------------------------------

void ArrowEffect::PlaySpeedUpEffect() {
    StopEffect();
    sequence_ = Tween::Sequence(this);
    for (std::size_t i = 0; i < arrows.size(); ++i) {
        // With the default times the arrows begin at 0, 0.1, 0.3 and 0.5 s, and each begins to
        // fade out 0.3 s after its start.
        const float at = std::max(0.f, fadeDuration * float(i) - overlapDuration);
        sequence_.Insert(at, Tween::Fade(arrows[i], 1, fadeDuration)).Insert(at + fadeDuration + idleDuration, Tween::Fade(arrows[i], 0, fadeDuration));
    }
    sequence_.SetLoops(kForever);
}

void ArrowEffect::StopEffect() {
    sequence_.Kill();
    for (const auto& arrow : arrows) arrow->color = Color().WithAlpha(0);
}

// --- The lane's end ---------------------------------------------------------------------------------

RectArea DoorTrigger::Area() const { return Rect::Of(Owner())->AreaIn(*Rect::Of(*Owner().Parent())); }

void DoorTrigger::OnLateUpdate() {
    // This only closes the door. PinBallTable::OnReset opens it again.
    if (!door->IsActiveSelf() && ball->IsActive() && Area().Contains(Vec2(ball->LocalPosition()))) door->SetActive(true);
}

// --- The plunger ------------------------------------------------------------------------------------

void PullEffect::Init(std::function<void()> pullSuccessAction) {
    pullSuccessAction_ = std::move(pullSuccessAction);
    back_.Kill();
    isDragging_ = false;
    // Stored only the first time, since a later Init may find the handle pulled down.
    if (!originalPosition_) originalPosition_ = Vec2(handle->LocalPosition());
    Move(originalPosition_->y);
}

void PullEffect::Move(float y) {
    handle->SetLocalPosition({originalPosition_->x, y, 0});
    const float depth = originalPosition_->y - y;
    // The spring shrinks to half at a full pull: with pullDown 150, a depth of 75 gives 0.75.
    springRect->SetLocalScale({1, (1 - depth / pullDown) * 0.5f + 0.5f, 1});
    if (onMove) onMove(std::max(0.f, depth));
}

void PullEffect::OnPointerDown(const PointerEvent&) {
    isDragging_ = true;
    // Taking hold of the handle before it is back up cancels that release, and its action doesn't
    // run.
    back_.Kill();
}

void PullEffect::OnDrag(const PointerEvent& event) {
    if (!isDragging_) return;
    const float moved = event.moved.y / Rect::Of(Owner())->GetCanvas()->Scale();
    Move(std::clamp(handle->LocalPosition().y + moved, originalPosition_->y - pullDown, originalPosition_->y));
}

void PullEffect::OnPointerUp(const PointerEvent&) {
    if (!std::exchange(isDragging_, false)) return;
    // Set before the handle springs back, so the action can read it. A pull of 75 out of 150 gives
    // 5.
    force_ = std::abs((originalPosition_->y - handle->LocalPosition().y) / pullDown * 10);
    SpringBack();
}

void PullEffect::SpringBack() {
    // The callback may be copied, so the flag is shared between the copies.
    const auto isBack = std::make_shared<bool>(false);
    back_ = Tween::To(this, [this] { return handle->LocalPosition().y; }, [this](float y) { Move(y); }, originalPosition_->y, 0.5f)
                .SetEase(Ease::OutElastic)
                .OnUpdate([this, isBack] {
                    // The elastic ease swings around the place more than once. The first time
                    // within 1 unit of it counts, and the flag stops the later ones.
                    if (*isBack || handle->LocalPosition().y < originalPosition_->y - 1) return;
                    *isBack = true;
                    if (pullSuccessAction_) pullSuccessAction_();
                });
}

}  // namespace talmo
