#include "home/buttons/home_button.h"

#include "app/buttons/button_ui_base.h"
#include "app/buttons/menu_buttons_controller.h"
#include "app/countdowns/time_count_down_format_dhm.h"
#include "app/flights/flow_outside.h"
#include "app/localization/texts.h"
#include "app/toasts/notify.h"
#include "data/config/game_config.h"
#include "data/config/orlek_config.h"
#include "engine/core/templates.h"
#include "engine/core/time.h"
#include "level/manager/level_manager.h"

namespace talmo {

DESCRIBE(HomeButton)
DESCRIBE(HomeButtons)

namespace {
bool IsShown(const LiveEvent& event) { return event.button.isShown && event.button.isShown(); }
}  // namespace

bool HomeButton::IsUnlocked(const LiveEvent& event) { return LevelManager::GetMaxLevelUnlocked() >= event.UnlockLevel(); }

bool HomeButton::CanShowButtonWhileLocked(const LiveEvent& event) {
    if (!OrlekConfig::Instance<GameConfig>().CONTROLL_EVENT_UNLOCK_BUTTON) return true;
    if (!event.button.waitsForItsTurn || IsUnlocked(event)) return true;
    int next = std::numeric_limits<int>::max();
    for (const LiveEvent* other : LiveEvents::InOrder())
        if (other->button.waitsForItsTurn && !IsUnlocked(*other) && IsShown(*other)) next = std::min(next, other->UnlockLevel());
    return next == event.UnlockLevel();
}

void HomeButton::Init(const LiveEvent& event) {
    event_ = &event;
    const std::string& picture = event.button.icon.empty() ? event.icon : event.button.icon;
    if (icon && !picture.empty()) icon->sprite = Sprite::Get(picture);
    if (goal) goal->event = event.name;
    button->onClick.Add([this] { OnClick(); });
}

void HomeButton::Refresh() {
    const bool isShown = IsShown(*event_) && CanShowButtonWhileLocked(*event_);
    Owner().SetActive(isShown);
    if (!isShown) return;
    const bool isUnlocked = IsUnlocked(*event_);
    if (icon) Rect::Of(icon->Owner())->grey = !isUnlocked;
    if (dot) dot->SetActive(HasNotice());
    if (countdown) countdown->Stop();
    if (!tag) return;
    const EventButton& look = event_->button;
    if (!isUnlocked) tag->text = ZeroZuzirizo_Home::Level(event_->UnlockLevel());
    else if (look.tag) tag->text = look.tag();
    else if (look.secondsLeft && countdown) ShowTimeLeft(look.secondsLeft());
    tag->Owner().Parent()->SetActive(!isUnlocked || look.tag || look.secondsLeft);
}

void HomeButton::ShowTimeLeft(std::int64_t seconds) {
    // What is over already changes nothing any more.
    countdown->StartCountDown(seconds, seconds <= 0 ? std::function<void()>() : [] { LiveEvents::changed.RaiseGuarded(); });
}

bool HomeButton::HasNotice() const {
    return IsUnlocked(*event_) && event_->button.hasNotice && event_->button.hasNotice();
}

void HomeButton::OnClick() {
    const EventButton& look = event_->button;
    if (IsUnlocked(*event_)) {
        if (look.open) look.open();
    } else if (look.openLocked) {
        look.openLocked();
    } else {
        Notify::Instance().UnlockAtLevel(event_->UnlockLevel());
    }
}

void HomeButton::SetAnimated(bool animated) {
    if (animated == bobbing_.IsActive() || !icon) return;
    if (!animated) {
        bobbing_.Kill();
        icon->Owner().SetLocalRotation(Quat(1, 0, 0, 0));
        icon->Owner().SetLocalScale(Vec3(1));
        return;
    }
    bobbing_ = Tween::Sequence(this);
    bobbing_.Append(Tween::Scale(icon, 1.12f, 0.25f).SetEase(Ease::OutQuad));
    for (float degrees : {9.f, -9.f, 7.f, -7.f, 0.f}) bobbing_.Append(Tween::Rotate(icon, {0, 0, degrees}, 0.11f));
    bobbing_.Append(Tween::Scale(icon, 1, 0.25f).SetEase(Ease::InOutQuad)).AppendPause(1.4f).SetLoops(kForever);
}

void HomeButton::OnDestroy() { bobbing_.Kill(); }

// --- All of them ------------------------------------------------------------------------------------

GameObject* HomeButtons::ContainerOf(HomePlace place) const {
    switch (place) {
        case HomePlace::Left: return left;
        case HomePlace::Right: return right;
        case HomePlace::LevelChest: return levelChest;
        case HomePlace::StarChest: return starChest;
        default: return nullptr;
    }
}

void HomeButtons::Arrange() {
    std::vector<GameObject*> sides[2];
    for (const LiveEvent* event : LiveEvents::InOrder(&EventOrder::home)) {
        const HomePlace place = event->button.place;
        HomeButton* button = place == HomePlace::Left || place == HomePlace::Right ? Find(event->name) : nullptr;
        if (button && button->Owner().IsActiveSelf()) sides[place == HomePlace::Right].push_back(&button->Owner());
    }
    constexpr std::size_t kEasilySeen = 4;
    for (auto [full, other] : {std::pair(&sides[0], &sides[1]), std::pair(&sides[1], &sides[0])})
        while (full->size() > std::max(kEasilySeen, other->size() + 1)) {
            other->push_back(full->back());
            full->pop_back();
        }

    const auto fill = [&](std::size_t columns) {
        const std::size_t rows = (std::max(sides[0].size(), sides[1].size()) + columns - 1) / columns;
        for (int side : {0, 1})
            for (std::size_t i = 0; i < sides[side].size(); ++i) {
                GameObject& column = i < rows ? (side ? *right : *left) : (side ? *rightInside : *leftInside);
                sides[side][i]->SetParent(&column, false);
                sides[side][i]->SetAsLastSibling();
            }
        sizes->CheckAndRescaleButtonContainer();
        return left->LocalScale().x;
    };
    constexpr float kReadable = 0.8f;
    if (fill(1) < kReadable) sizes->ApplyContainerScaling(std::min(fill(2), kReadable));
    for (auto [inside, outside] : {std::pair(leftInside, left), std::pair(rightInside, right)}) {
        inside->SetLocalScale(outside->LocalScale());
        inside->GetComponent<ColumnLayout>()->spacing = outside->GetComponent<ColumnLayout>()->spacing;
    }
}

void HomeButtons::OnCreate() {
    for (const LiveEvent* event : LiveEvents::InOrder(&EventOrder::home)) {
        GameObject* container = ContainerOf(event->button.place);
        if (!container) continue;
        HomeButton* button = Templates::Create(event->button.view, container)->GetComponent<HomeButton>();
        button->Init(*event);
        buttons_[event->name] = button;
    }
}

void HomeButtons::OnEnable() {
    LiveEvents::changed.Add(this, &HomeButtons::Refresh);
    Refresh();
}

void HomeButtons::OnDisable() {
    LiveEvents::changed.Remove(this, &HomeButtons::Refresh);
    turns_.Stop();
}

HomeButton* HomeButtons::Find(std::string_view event) const {
    const Ref<HomeButton>* button = buttons_.Find(event);
    return button ? button->Get() : nullptr;
}

void HomeButtons::Refresh() {
    for (auto& [event, button] : buttons_) button->Refresh();
    Arrange();
    RefreshAnimations();
}

void HomeButtons::RefreshAnimations() {
    bool hasNotice = false;
    for (auto& [event, button] : buttons_) {
        const bool calls = button->Owner().IsActive() && button->HasNotice();
        button->SetAnimated(calls);
        hasNotice = hasNotice || calls;
    }
    turns_.Stop();
    if (!hasNotice) turns_ = StartTask(AnimateByTurns());
}

Task HomeButtons::AnimateByTurns() {
    constexpr double kTurn = 30;
    for (;;) {
        std::vector<HomeButton*> shown;
        for (auto& [event, button] : buttons_) {
            button->SetAnimated(false);
            if (button->Owner().IsActive()) shown.push_back(button);
        }
        for (int left = OrlekConfig::Instance<GameConfig>().MAX_BTN_ANIM_WHILE_NOT_NOTI; left > 0 && !shown.empty(); --left) {
            const int chosen = Random::Range(0, int(shown.size()));
            shown[std::size_t(chosen)]->SetAnimated(true);
            shown.erase(shown.begin() + chosen);
        }
        co_await Seconds(kTurn);
    }
}

}  // namespace talmo
