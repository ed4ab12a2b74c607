/*
 * Runs one goal counter and the icon that flies to it. A counter is set up by Init and then
 * changed by DecreaseAmount or IncreaseAmount; on reaching its end it plays its leaving animation
 * and, after a delay, hands itself to the callback it was given. The icon is moved along a curve
 * on every update and calls back once when it lands, which is the caller's moment to change the
 * count.
 */
#include "screens/hud/ui_objective.h"

#include "app/downloads/resource_manager.h"
#include "engine/core/time.h"
#include "engine/motion/animator.h"
#include "engine/picture/particles.h"
#include "engine/ui/text.h"
#include "foundation/common/math_utils.h"
#include "foundation/singletons/event_manager.h"
#include "gameplay/neighbours.h"
#include "gameplay/run/in_game_manager.h"
#include "level/manager/level_manager.h"

namespace talmo {

DESCRIBE(UIObjective)
DESCRIBE(UIObjectiveFly)

// --- The counter ----------------------------------------------------------------------------------

void UIObjective::PlayState(const char* state) {
    if (animator) animator->Play(state);
}

Rect& UIObjective::IconRect() const { return icon->GetRect(); }

// With a maximum of 10 the text reads "3/10", without one just "3".
void UIObjective::ShowAmount() {
    amountTmp->text = std::to_string(amountLeft_) + (maxAmount_ > 0 ? "/" + std::to_string(maxAmount_) : "");
}

void UIObjective::Init(const std::string& itemId, int amount, int maxAmount) {
    // A completion still waiting from the previous goal would otherwise fire on the new one.
    disappearTw_.Kill();
    itemId_ = itemId;
    amountLeft_ = amount;
    maxAmount_ = maxAmount;
    icon->sprite = ResourceManager::ItemIcon(itemId);
    ShowAmount();
    PlayState("Idle");
    if (fx) fx->Owner().SetActive(false);
}

float UIObjective::GetDisappearAnimDuration() const { return animator ? animator->Length("Disappear") : 0; }

void UIObjective::Complete(OnComplete callback, float delay) {
    GameSounds::play("Objecttive_Complete");
    PlayState("Disappear");
    // Without a callback the counter still plays its leaving animation, but nobody is told.
    if (!callback) return;
    disappearTw_.Kill();
    disappearTw_ = Tween::Call(this, delay, [this, callback] { callback(*this); }).SetRealTime();
}

void UIObjective::DecreaseAmount(int value, OnComplete callback) {
    amountLeft_ -= value;
    ShowAmount();
    if (amountLeft_ > 0) PlayState("Popping");
    // Exactly zero, so that an icon landing after the goal is met doesn't complete it again: from
    // 1, a value of 1 completes, and the next one returns here.
    if (amountLeft_ != 0) return;
    Complete(std::move(callback), GetDisappearAnimDuration());
    // The first level's lesson goes on once its first objective is done.
    const auto& required = InGameManager::Instance().ItemRequire().Entries();
    if (LevelManager::GetMaxLevelUnlocked() == 1 && !required.empty() && required.front().first == itemId_)
        EventManager::Instance().OnTUT(3);
}

void UIObjective::IncreaseAmount(int value, OnComplete callback) {
    amountLeft_ += value;
    ShowAmount();
    if (maxAmount_ <= 0 || amountLeft_ < maxAmount_) PlayState("Popping");
    if (maxAmount_ <= 0 || amountLeft_ != maxAmount_) return;
    if (fx) {
        fx->Owner().SetActive(true);
        fx->Restart();
    }
    Complete(std::move(callback), GetDisappearAnimDuration() + delayDeSpawn);
}

// --- The flying icon ------------------------------------------------------------------------------

void UIObjectiveFly::StartFly(const std::string& id, Rect& target, std::function<void()> onComplete) {
    itemId_ = id;
    icon->sprite = ResourceManager::ItemIcon(id);
    target_ = &target;
    onCompleteFlyCallback_ = std::move(onComplete);
    flying_ = true;
    time_ = 0;
    // A duration of 1 gives flights of 0.85 to 1.15 seconds, so icons that start together land
    // apart.
    duration_ = duration + Random::Range(-0.15f, 0.15f);
    startPos_ = Owner().Position();
    // Out to the side first, then up to the counter.
    Vec3 to = target.WorldCenter();
    float side = Random::Range(0.3f, 0.5f), below = Random::Range(0.35f, 0.6f);
    // From (0, 0) to (10, 10) with side 0.4 and below 0.5, the control points are (4, 0) and (10,
    // 5).
    controlIn_ = {startPos_.x + (to.x - startPos_.x) * side, startPos_.y, startPos_.z};
    controlOut_ = {to.x, to.y - (to.y - startPos_.y) * below, to.z};
    PlaceAt(0);
}

void UIObjectiveFly::PlaceAt(float time) {
    constexpr float kStartScale = 0.33f;
    float share = time / duration_;
    // Read anew on each call, so the path bends after a counter that moves. Without a target it
    // ends at the second control point.
    Vec3 to = target_ ? target_->WorldCenter() : controlOut_;
    Owner().SetPosition(MathExtensions::CubicBezier(startPos_, controlIn_, controlOut_, to, ease.At(share)));
    Owner().SetLocalScale(kStartScale + scaleEase.At(share) * (1 - kStartScale));
}

void UIObjectiveFly::OnUpdate() {
    if (!flying_) return;
    // Placing comes before the clock moves on, and the time is capped, so the icon stands exactly
    // at the end before it lands.
    PlaceAt(std::min(time_, duration_));
    if (time_ < duration_) {
        time_ += Time::Delta();
        return;
    }
    flying_ = false;
    // Emptied before the call, so that a flight started from inside the callback keeps its own.
    if (auto landed = std::exchange(onCompleteFlyCallback_, {})) landed();
}

// An icon disabled in flight drops its callback without running it.
void UIObjectiveFly::OnDisable() {
    flying_ = false;
    onCompleteFlyCallback_ = {};
}

}  // namespace talmo
