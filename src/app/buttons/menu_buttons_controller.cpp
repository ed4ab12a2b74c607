/*
 * Slides the groups of buttons in from outside their resting places and shrinks the side columns
 * that are too tall for the panel. OnEnable notes the resting places and, if nothing has been
 * shown yet, moves the groups away and starts a timer. Either that timer or ShowButtonsAction
 * leads to ShowAnimate, and the static IsShowed lets just the first of them through.
 */
#include "app/buttons/menu_buttons_controller.h"

#include "data/config/game_config.h"
#include "net/sync/all_event_data.h"

namespace talmo {

DESCRIBE(MenuButtonsController)

namespace {
// Registered at file scope, so it stands before any controller exists; with none listening the
// signal simply reaches nobody.
[[maybe_unused]] const SignalToken eventsKnown =
    SCGetAllEventData::OnHandled.Add([] { MenuButtonsController::ShowButtonsAction(); });
}

void MenuButtonsController::OnCreate() { ShowButtonsAction.Add(this, &MenuButtonsController::ShowAnimate); }
void MenuButtonsController::OnDestroy() { ShowButtonsAction.Remove(this, &MenuButtonsController::ShowAnimate); }

void MenuButtonsController::OnEnable() {
    constexpr float kAway = 500;
    // Noted once, before anything is moved; on a later enabling the groups could be found in
    // mid-slide.
    if (groups_.empty()) {
        const auto add = [this](const Ref<Rect>& rect, Vec2 away, Axis axis) {
            if (rect) groups_.push_back({rect, rect->position, away, axis});
        };
        add(leftButtonsRect, {-kAway, 0}, Axis::X);
        add(rightButtonsRect, {kAway, 0}, Axis::X);
        add(topButtonRect, {0, kAway}, Axis::Y);
    }
    // OnDisable may have cut a slide short, and with IsShowed set no other would follow to finish
    // it.
    for (const Group& group : groups_) group.rect->SetPosition(group.rest);
    if (!IsShowed) delayCo_ = StartTask(ShowLater());
}

void MenuButtonsController::OnDisable() {
    delayCo_.Stop();
    showSeq_.Kill();
}

void MenuButtonsController::ResetForShowAnimation() {
    for (const Group& group : groups_) group.rect->SetPosition(group.rest + group.away);
}

Task MenuButtonsController::ShowLater() {
    ResetForShowAnimation();
    // If the signal comes during this wait, the call below finds IsShowed set and does nothing.
    co_await Seconds(timeOut);
    ShowAnimate();
}

void MenuButtonsController::ShowAnimate() {
    if (IsShowed) return;
    IsShowed = true;
    showSeq_.Kill();
    showSeq_ = Tween::Sequence(this);
    // All groups start together: with the defaults they wait 1 second and arrive after 1.3. Each
    // moves along its own axis only.
    for (const Group& group : groups_)
        showSeq_.Insert(minDelay, Tween::MoveRect(group.rect, group.axis, group.rest[int(group.axis)], showDuration)
                                      .SetEase(Ease::OutBack));
}

bool MenuButtonsController::AreInPlace() {
    const auto* buttons = FindFirst<MenuButtonsController>();
    // IsShowed turns true when the slide begins, so the sequence must be asked as well.
    return !buttons || (IsShowed && !buttons->showSeq_.IsActive());
}

float MenuButtonsController::CalculateContainerHeight(const ColumnLayout& container) const {
    float height = 0;
    int count = 0;
    for (GameObject* child : container.Owner().Children()) {
        Rect* rect = child->IsActiveSelf() ? Rect::Of(*child) : nullptr;
        if (!rect) continue;
        height += rect->Height();
        ++count;
    }
    // There is one gap fewer than there are children: three of height 100 with spacing 35 make 300
    // + 70 = 370. Without the check an empty column would get a negative height.
    return count ? height + container.spacing * float(count - 1) : 0;
}

void MenuButtonsController::CheckAndRescaleButtonContainer() {
    if (!GameConfig::Now().CONTROL_OVERFLOW_BUTTONS) return;
    if (!leftButtonContainer || !rightButtonContainer || !parentPanel) return;
    const float height = std::max(CalculateContainerHeight(*leftButtonContainer), CalculateContainerHeight(*rightButtonContainer));
    const float room = parentPanel->Height() - topPadding - bottomPadding;
    // The taller column sets one scale for both. With room for 800, a height of 1000 gives 0.8,
    // while 1600 would give 0.5 and is held at a minScale of 0.7.
    ApplyContainerScaling(height > room ? std::max(room / height, minScale) : 1);
}

void MenuButtonsController::ApplyContainerScaling(float scale) {
    for (ColumnLayout* container : {leftButtonContainer.Get(), rightButtonContainer.Get()}) {
        // Columns at the smallest scale also move closer together; the tolerance allows for float
        // rounding.
        container->spacing = std::abs(scale - minScale) < 1e-5f ? 10 : 35;
        container->Owner().SetLocalScale(scale);
    }
}

}  // namespace talmo
