/*
 * Creates a button for each event that has a container on the home screen and keeps them up to
 * date. Any change of the events, or news of the system time, refreshes all buttons, shares them
 * out between the two sides and decides which ones bob. What a button shows comes from callbacks
 * in its event's description, and many of them may be absent. A click either tells the unlock
 * level, reports a missing connection, or opens what the event offers.
 */
#include "home/buttons/home_button.h"

#include "app/buttons/button_ui_base.h"
#include "app/buttons/menu_buttons_controller.h"
#include "app/buttons/tag_event_button_controller.h"
#include "app/countdowns/time_count_down_format_dhm.h"
#include "app/downloads/require_extended_bundles.h"
#include "app/flights/flow_outside.h"
#include "app/localization/texts.h"
#include "app/popups/event_unlock_popup.h"
#include "app/popups/popups_loader.h"
#include "app/toasts/notify.h"
#include "data/config/game_config.h"
#include "engine/core/listening.h"
#include "engine/core/templates.h"
#include "engine/core/time.h"
#include "engine/ui/controls.h"
#include "foundation/time/system_real_time.h"
#include "home/schedule/show_sequential_events.h"
#include "net/events/event_runs.h"

namespace talmo {

DESCRIBE(HomeButton)
DESCRIBE(HomeButtons)

namespace {
// kSmallButton has to agree with the height that SetSmall gives a small button, since Arrange
// reckons the height of a pane from it.
constexpr float kSmallButton = 130, kPaneEnds = 28;  // heights
}  // namespace

bool HomeButton::IsShown(const LiveEvent& event) {
    // An event without an isShown callback has no visible button at all.
    return event.button.isShown && event.button.isShown() &&
           ShowSequentialEvents::ShowSeqEventsManager::Instance().IsEventReady(event.name);
}

bool HomeButton::CanShowButtonWhileLocked(const LiveEvent& event) {
    if (!GameConfig::Now().CONTROLL_EVENT_UNLOCK_BUTTON) return true;
    if (!event.button.waitsForItsTurn || event.IsUnlocked()) return true;
    // Finds the lowest unlock level among the locked events that wait and are shown, this one
    // included. Of events at levels 20 and 30 the one at 20 shows; two that share level 20 both
    // show.
    int next = std::numeric_limits<int>::max();
    for (const LiveEvent* other : LiveEvents::InOrder())
        if (other->button.waitsForItsTurn && !other->IsUnlocked() && IsShown(*other)) next = std::min(next, other->UnlockLevel());
    return next == event.UnlockLevel();
}

void HomeButton::Init(const LiveEvent& event) {
    // Only the address is kept, so the event has to outlive the button. Init adds a click handler
    // each time, so it is meant to run once per button.
    event_ = &event;
    Owner().name = event.name;
    const std::string& picture = event.button.icon.empty() ? event.icon : event.button.icon;
    if (icon && !picture.empty()) icon->sprite = Sprite::Get(picture);
    if (goal) goal->event = event.name;
    if (newTag) newTag->eventName = event.button.newTag;
    button->onClick.Add([this] { OnClick(); });
}

void HomeButton::Refresh() {
    // A hidden button is left as it was, since nothing below matters until it shows again.
    const bool isShown = IsShown(*event_) && CanShowButtonWhileLocked(*event_);
    Owner().SetActive(isShown);
    if (!isShown) return;
    const bool isUnlocked = event_->IsUnlocked();
    if (icon) Rect::Of(icon->Owner())->grey = !isUnlocked;
    // A newer server may name an item that this game has no picture of.
    if (const std::string picture = icon && event_->button.picture ? event_->button.picture() : ""; !picture.empty())
        icon->sprite = Sprite::Get(picture);
    if (lockedLook) lockedLook->SetActive(!isUnlocked);
    if (openLook) openLook->SetActive(isUnlocked);
    ShowAmount(isUnlocked);
    // Stopped before ShowTag, which may start it afresh; a button that no longer counts down would
    // otherwise go on with the old time.
    if (countdown) countdown->Stop();
    if (tag) ShowTag(isUnlocked);
    if (newTag) newTag->Owner().SetActive(isUnlocked && newTag->IsNew());
}

void HomeButton::ShowAmount(bool isUnlocked) {
    const EventButton& look = event_->button;
    // The amount is seen in one place only. With a notice and a text inside the dot it stands
    // there and the count label hides; without either, the label shows it.
    const bool hasNotice = HasNotice(), hasCount = isUnlocked && look.count;
    const Words amount = hasCount ? look.count() : Words();
    Text* inDot = dot ? dot->GetComponentInChildren<Text>(true) : nullptr;
    if (dot) dot->SetActive(hasNotice);
    if (inDot) inDot->text = amount;
    if (count) {
        count->Owner().SetActive(hasCount && !(hasNotice && inDot));
        count->text = amount;
    }
    if (!progress) return;
    progress->Owner().SetActive(isUnlocked && look.progress);
    if (isUnlocked && look.progress) progress->SetSilently(look.progress());
}

void HomeButton::ShowTag(bool isUnlocked) {
    const EventButton& look = event_->button;
    // The unlock level goes first, then the event's own tag text, then the time left. An event
    // with both a tag and a time shows the tag and starts no countdown.
    if (!isUnlocked) tag->text = ZeroZuzirizo_Home::Level(event_->UnlockLevel());
    else if (look.tag) tag->text = look.tag();
    else if (look.secondsLeft && countdown) ShowTimeLeft(look.secondsLeft());
    // The ground behind the tag is switched, not the text alone, so no empty plate is left.
    tag->Owner().Parent()->SetActive(!isUnlocked || look.tag || look.secondsLeft);
}

void HomeButton::ShowTimeLeft(std::int64_t seconds) {
    // What is over already changes nothing any more.
    countdown->CountDownWhileLeft(seconds, [event = event_] {
        // The event acts on its end first, then the change is announced; HomeButtons hears it
        // while enabled and asks all events again whether they show. The event is captured rather
        // than the button.
        if (event->button.onTimeUp) event->button.onTimeUp();
        LiveEvents::changed.RaiseGuarded();
    });
}

bool HomeButton::HasNotice() const {
    return event_->IsUnlocked() && event_->button.hasNotice && event_->button.hasNotice();
}

bool HomeButton::CallsForPlayer() const {
    // An event with a popup in the IAP turn never counts as calling, even while its dot is on.
    return Owner().IsActive() && HasNotice() && std::ranges::count(event_->popups, HomeTurn::IAP, &HomePopup::turn) == 0;
}

void HomeButton::OnClick() {
    const EventButton& look = event_->button;
    if (!event_->IsUnlocked()) return TellUnlockLevel();
    const bool isReached = SystemRealTime::IsConnected();
    // Naming a popup is enough to require a connection, even if needsServer isn't set.
    if ((look.needsServer || !look.popup.empty()) && !isReached) return Notify::Instance().UnConnectToServer();
    EventRuns::OpenOwnPopup(*event_, true);
    // With a popup, look.open is handed on to it; without one it is called directly.
    if (!look.popup.empty()) Owner().GetOrAddComponent<DownloadedPopup>()->Open(look.popup, look.open);
    else if (look.open) look.open();
    // Reached only by a click that went through: one on a locked event or without a connection
    // returns earlier.
    TagEventButtonController::SetEventName(look.newTag);
}

void HomeButton::TellUnlockLevel() {
    const EventButton& look = event_->button;
    const int level = event_->UnlockLevel();
    if (look.lockedGround) Popups::Get<EventUnlockPopup>().InitAndShow(*event_, *look.lockedGround, level);
    else Notify::Instance().UnlockAtLevel(level);
}

void HomeButton::SetSmall(bool small) {
    Rect::Of(Owner())->size = small ? Vec2(150, 130) : Vec2(156, 176);
    // Reads whether the bar is on, which ShowAmount decides, so the button has to be refreshed
    // before it is sized.
    const bool hasBar = progress && progress->Owner().IsActiveSelf();
    if (icon) Rect::Of(icon->Owner())->size = Vec2(!small ? 132 : hasBar ? 74 : 88);  // a small one stands above its bar
    if (progress) {
        Rect& bar = *Rect::Of(progress->Owner());
        bar.size.y = small ? 22 : 26;
        bar.position.y = small ? 40 : 50;
    }
    if (!tag) return;
    GameObject& ground = *tag->Owner().Parent();
    // Only the box turns transparent, because whether the ground is active belongs to ShowTag.
    if (Box* box = ground.GetComponent<Box>()) box->color.a = small ? 0 : 1;
    tag->style = small ? "title" : "plain";
    tag->size = small ? 36 : 31;
}

void HomeButton::SetAnimated(bool animated) {
    // A button that already bobs is left alone, so repeated refreshes don't start its movement
    // over.
    if (animated == bobbing_.IsActive() || !icon) return;
    if (!animated) {
        bobbing_.Kill();
        // Killing the tween may leave the picture tilted or enlarged halfway, so both are set
        // back.
        icon->Owner().SetLocalRotation(Quat(1, 0, 0, 0));
        icon->Owner().SetLocalScale(Vec3(1));
        return;
    }
    // One round takes 2.45 seconds: 0.25 to grow, five turns of 0.11, 0.25 to shrink and a rest of
    // 1.4.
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
        case HomePlace::Meadow: return meadow;
        case HomePlace::AbovePlay: return abovePlay;
        // OnCreate makes no button for a place that ends here.
        default: return nullptr;
    }
}

void HomeButtons::Arrange() {
    std::vector<GameObject*> sides[2];
    for (const LiveEvent* event : LiveEvents::InOrder(&EventOrder::home)) {
        const HomePlace place = event->button.place;
        HomeButton* button = place == HomePlace::Left || place == HomePlace::Right ? Find(event->name) : nullptr;
        // Asks for the button's own state, not that of its parents: it may still hang under a pane
        // that is switched off.
        if (button && button->Owner().IsActiveSelf()) sides[place == HomePlace::Right].push_back(&button->Owner());
    }
    constexpr std::size_t kEasilySeen = 4;
    // Moves buttons over from the end until the side has four, or at most one more than the other.
    // Seven and one become four and four; ten and none become five and five. So a side keeps more
    // than four only when there are nine or more in all.
    for (auto [full, other] : {std::pair(&sides[0], &sides[1]), std::pair(&sides[1], &sides[0])})
        while (full->size() > std::max(kEasilySeen, other->size() + 1)) {
            other->push_back(full->back());
            full->pop_back();
        }

    const bool areMany = std::max(sides[0].size(), sides[1].size()) > kEasilySeen;
    for (int side : {0, 1}) {
        GameObject &pane = side ? *rightPane : *leftPane, &column = areMany ? pane : side ? *right : *left;
        pane.SetActive(areMany && !sides[side].empty());
        for (GameObject* button : sides[side]) {
            button->SetParent(&column, false);
            // A button that already hangs in this column would otherwise keep its old place among
            // the others.
            button->SetAsLastSibling();
            button->GetComponent<HomeButton>()->SetSmall(areMany);
        }
        // Shrinks a pane that is too high but never enlarges one. Six buttons need 28 + 6 * 130 =
        // 808, so a room of 606 gives the scale 0.75.
        if (areMany) pane.SetLocalScale(std::min(1.f, room->Height() / (kPaneEnds + kSmallButton * float(sides[side].size()))));
    }
    if (!areMany) sizes->CheckAndRescaleButtonContainer();
    LiftScene();
}

// On a short screen the mascot stands higher while something runs above the play button.
void HomeButtons::LiftScene() {
    // The heights are noted once, before the first lift. Each later lift is added to these, so
    // repeated calls don't pile up.
    if (sceneHeights_.empty())
        for (Rect* part : scene) sceneHeights_.push_back(part->position.y);
    const bool isTaken = std::ranges::any_of(abovePlay->Children(), [](GameObject* child) { return child->IsActiveSelf(); });
    constexpr float kShortest = 1920, kNeeded = 60, kGrowth = 0.42f;  // the share of a taller screen that lies below the mascot
    // While something is there, a height of 1920 lifts by the full 60, one of 2000 by 26.4, and
    // from about 2063 on by nothing.
    const float height = Rect::Of(Owner())->Height(), lift = isTaken ? std::max(0.f, kNeeded - kGrowth * (height - kShortest)) : 0;
    for (std::size_t i = 0; i < scene.size(); ++i) scene[i]->position.y = sceneHeights_[i] + lift;
}

void HomeButtons::OnCreate() {
    // Buttons are made for events that aren't shown yet too; Refresh only switches them on and
    // off.
    for (const LiveEvent* event : LiveEvents::InOrder(&EventOrder::home)) {
        GameObject* container = ContainerOf(event->button.place);
        if (!container) continue;
        HomeButton* button = Templates::Create(event->button.view, container)->GetComponent<HomeButton>();
        button->Init(*event);
        buttons_[event->name] = button;
    }
}

void HomeButtons::OnEnable() {
    ListenWhileEnabled(LiveEvents::changed, this, &HomeButtons::Refresh);
    ListenWhileEnabled(SystemRealTime::OnGetSystemTimeEvent, this, &HomeButtons::Refresh);  // some show only while the time is known
    // Changes made while this was disabled have not been heard, so everything is brought up to
    // date at once.
    Refresh();
}

void HomeButtons::OnDisable() {
    turns_.Stop();
}

HomeButton* HomeButtons::Find(std::string_view event) const {
    const Ref<HomeButton>* button = buttons_.Find(event);
    return button ? button->Get() : nullptr;
}

void HomeButtons::Refresh() {
    // The order matters: Arrange counts the buttons that are active after their refresh, and the
    // animations depend on whether the pane a button was moved to is on.
    for (auto& [event, button] : buttons_) button->Refresh();
    Arrange();
    RefreshAnimations();
}

void HomeButtons::RefreshAnimations() {
    bool hasNotice = false;
    for (auto& [event, button] : buttons_) {
        const bool calls = button->CallsForPlayer();
        button->SetAnimated(calls);
        hasNotice = hasNotice || calls;
    }
    // The old task is stopped in either case, so two never run side by side. The loop above has
    // already stilled the buttons it had chosen.
    turns_.Stop();
    if (!hasNotice) turns_ = StartTask(AnimateByTurns());
}

Task HomeButtons::AnimateByTurns() {
    constexpr double kTurn = 30;
    for (;;) {
        // Gathered anew every round, because buttons may come and go during the wait.
        std::vector<HomeButton*> shown;
        for (auto& [event, button] : buttons_) {
            button->SetAnimated(false);
            if (button->Owner().IsActive()) shown.push_back(button);
        }
        for (int left = GameConfig::Now().MAX_BTN_ANIM_WHILE_NOT_NOTI; left > 0 && !shown.empty(); --left) {
            const int chosen = Random::Range(0, int(shown.size()));
            shown[std::size_t(chosen)]->SetAnimated(true);
            // A chosen button leaves the list, so the same one isn't drawn twice in a round.
            shown.erase(shown.begin() + chosen);
        }
        co_await Seconds(kTurn);
    }
}

}  // namespace talmo
