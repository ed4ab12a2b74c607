/*
 * Changes the pages of the home screen and keeps the tabs in step. Taps, swipes and SelectFirst
 * all end in Navigator::OnSelectPanel, which decides whether a change may happen, has PageManager
 * slide the pages and then animates the tabs. Navigator holds the index of the current page,
 * PageManager the pages themselves and whether a slide is running. Pages and tabs are matched by
 * index alone, so both must stand in the same order.
 */
#include "home/pages/page_manager.h"

#include "app/audio/audio_manager.h"
#include "app/buttons/button_ui_base.h"
#include "app/lists/scroll_snap.h"
#include "app/popups/popup_base.h"
#include "app/scenes/cover_loading_popup.h"
#include "app/scenes/scene_controller.h"
#include "app/widgets/lock_action_manager.h"
#include "engine/core/log.h"
#include "engine/ui/group.h"
#include "engine/ui/pointer.h"
#include "engine/ui/text.h"

namespace talmo {

DESCRIBE(PageBase)
DESCRIBE(HomePage)
DESCRIBE(PageManager)
DESCRIBE(NavigatorField)
DESCRIBE(Navigator)

void PageBase::Sleep() { Owner().SetActive(false); }
void PageBase::WakeUp() { Owner().SetActive(true); }

// --- Pages ------------------------------------------------------------------------------------------

void PageManager::InitPages(int startPage) {
    // Appends to the list, so a second call would enter the pages twice. The start page is left
    // alone here; the first GoToPanel wakes it.
    for (PageBase* page : Owner().GetComponentsInChildren<PageBase>(true)) pages_.push_back(page);
    for (int i = 0; i < std::ssize(pages_); ++i)
        if (i != startPage) pages_[std::size_t(i)]->Sleep();
}

void PageManager::SelectFirst(const Type& type) {
    for (int i = 0; i < std::ssize(pages_); ++i)
        if (pages_[std::size_t(i)]->GetType().Is(type)) return Nav->OnSelectPanel(i, false);
}

void PageManager::GoToPanel(int pre, int next) {
    swapSeq_.Kill();
    // The page before the current one goes to sleep here too, in case the slide that should have
    // seen to it was cut short.
    if (prePage_ && prePage_ != currentPage_) prePage_->Sleep();
    PageBase& page = *pages_[std::size_t(next)];
    if (page.GetType().Is(HomePage::StaticType())) onHomeComes.RaiseGuarded();
    page.WakeUp();
    // Navigator passes the same index twice for the first selection. There is no page to push out
    // then, so the new one is put in place without a slide.
    if (pre == next) {
        currentPage_ = &page;
        return Rect::Of(page.Owner())->SetPosition({0, 0});
    }
    prePage_ = currentPage_;
    currentPage_ = &page;
    isSwapping_ = true;
    if (canvasGroup) canvasGroup->blocksTouches = false;  // its buttons keep their colours

    constexpr float kSlide = 0.25f;
    // The sign gives the direction. At a width of 1080, going from page 1 to 2 starts the new page
    // at 1080 and sends the old one to -1080; going back, both signs turn.
    const float width = Rect::Of(page.Owner())->Width() * (next > pre ? 1 : -1);
    Rect::Of(page.Owner())->SetPosition({width, 0});
    swapSeq_ = Tween::Sequence(this).SetRealTime();
    swapSeq_.Insert(0, Tween::MoveRect(prePage_, Vec2(-width, 0), kSlide).SetEase(Ease::InOutSine));
    swapSeq_.Insert(0, Tween::MoveRect(page, Vec2(0), kSlide).SetEase(Ease::InOutSine));
    // Until this has run, OnSelectPanel refuses each change, so isSwapping_ must be cleared here
    // or the tabs would stay dead.
    swapSeq_.OnComplete([this] {
        if (prePage_) prePage_->Sleep();
        isSwapping_ = false;
        if (canvasGroup) canvasGroup->blocksTouches = true;
    });
}

bool PageManager::IsSwipeBlocked() const {
    const LockActionManager* lock = LockActionManager::Instance();
    return CoverLoadingPopup::IsShowing || SceneController::Instance().PopupShowing > 0 || (lock && lock->LockCount() > 0) ||
           isQueuePlaying() || ScrollSnap::IsSwiping || LockSwipe;
}

void PageManager::OnUpdate() {
    // While swiping is blocked the start follows the finger, so a movement made under a popup does
    // not count as a swipe once the popup is gone.
    if (IsSwipeBlocked() || Input::WentDown()) touchStartPos_ = Input::Position();
    else if (Input::WentUp()) {
        const Vec2 way = Input::Position() - touchStartPos_;
        // The whole length is measured, but the way must be more sideways than upright: with a
        // minimum of 75, (80, 30) counts and (60, 60) does not. A finger moving right leads to the
        // page before; past either end nothing happens.
        if (glm::length(way) < minSwipeDistance || std::abs(way.x) <= std::abs(way.y)) return;
        const int next = Nav->CurrentIndex() + (way.x > 0 ? -1 : 1);
        if (next >= 0 && next < std::ssize(pages_)) Nav->OnSelectPanel(next, false);
    }
}

// --- Tabs -------------------------------------------------------------------------------------------

void NavigatorField::Setup(float width, std::function<void()> onClick) {
    // The width of the unselected tab, from which Animate works out both sizes. It must be set
    // before the first Select.
    defaultSizeX_ = width;
    Rect& rect = *Rect::Of(Owner());
    rect.SetSize({width, rect.Height()});
    titleTmp->color.a = 0;
    selectBG->color.a = 0;
    button->onClick.Add(std::move(onClick));
    RefreshDot();
}

void NavigatorField::Select() {
    isSelecting_ = true;
    Animate();
}
void NavigatorField::Deselect() {
    isSelecting_ = false;
    Animate();
}
void NavigatorField::RefreshDot() {
    if (dot) dot->SetActive(!isSelecting_ && hasNotice && hasNotice());
}

void NavigatorField::Animate() {
    const bool on = isSelecting_;
    const float fade = 0.15f, move = 0.2f;
    RefreshDot();
    // A quick change of tabs may come amid the last animation; the new one starts from wherever
    // that left off.
    selectSeq_.Kill();
    selectSeq_ = Tween::Sequence(this).SetRealTime();
    selectSeq_.Insert(0, Tween::Scale(icon, on ? 1.3f : 1, on ? fade : move));
    selectSeq_.Insert(0, Tween::MoveRect(icon, Axis::Y, on ? YSelect : YDeselect, move));
    selectSeq_.Insert(on ? 0.1f : 0, Tween::Fade(titleTmp, on ? 1 : 0, fade));
    selectSeq_.Insert(0, Tween::Fade(selectBG, on ? 1 : 0, fade));
    // A wobble cut short may have left the icon tilted, and deselecting plays no turn that would
    // set it right.
    icon->SetLocalRotation(Quat(1, 0, 0, 0));
    float at = 0.1f;
    // The turns follow one another at 0.1, 0.19, 0.28 and 0.37 seconds, the last one back to
    // upright.
    for (float degrees : {12.f, -10.f, 6.f, 0.f}) {
        if (on) selectSeq_.Insert(at, Tween::Rotate(icon, {0, 0, degrees}, 0.09f));
        at += 0.09f;
    }
    Rect& rect = *Rect::Of(Owner());
    selectSeq_.Insert(0, Tween::Resize(Owner(), Vec2(defaultSizeX_ * (on ? 1.5f : 1), rect.size.y), move).SetEase(Ease::OutSine));
}

void Navigator::OnStart() {
    const int count = int(navigatorFields.size());
    // The selected tab takes 1.5 widths and the others one, which makes count + 0.5 in all. With 5
    // tabs on a canvas 1100 wide, each gets 200 and the selected one 300: 4 * 200 + 300 = 1100.
    const float width = Rect::Of(Owner())->GetRootCanvas()->GetComponent<Rect>()->Width() / (float(count) + 0.5f);
    for (int i = 0; i < count; ++i) navigatorFields[std::size_t(i)]->Setup(width, [this, i] { OnSelectPanel(i, true); });
    pageManager->InitPages(startIndex);
    if (const int pages = int(pageManager->Pages().size()); pages != count)
        Log::Error("[NAVIGATOR] Pages(" + std::to_string(pages) + ") and Navigator Fields(" + std::to_string(count) +
                   ") not match! Please remove " + std::to_string(std::abs(pages - count)) +
                   (pages > count ? " page(s)" : " navigator field(s)"));
    // Comes last, since it needs the widths from Setup and the list from InitPages.
    OnSelectPanel(startIndex, false);
}

// A running queue stops only clicks; the other refusals hold for swipes and calls from code too. A
// tab without a page is ignored.
void Navigator::OnSelectPanel(int index, bool isClick) {
    if (index == current_ || pageManager->IsSwapping() || PopupBase::IsShowingPopup) return;
    if (isClick && PageManager::isQueuePlaying()) return;
    if (index >= std::ssize(pageManager->Pages())) return;
    const int before = current_ < 0 ? index : current_;
    // Skipped for the first selection, which therefore makes no sound. The old page hears
    // OnDeselect while it is still awake.
    if (current_ >= 0) {
        if (PageBase* page = CurrentPage()) page->OnDeselect();
        navigatorFields[std::size_t(current_)]->Deselect();
        AudioManager::Instance().Play(AudioManager::SoundName::Tab_Sfx);
        if (isClick) AudioManager::OnclickShake();
    }
    pageManager->GoToPanel(before, index);
    // Must be set before OnSelect below, as CurrentPage goes by it.
    current_ = index;
    navigatorFields[std::size_t(index)]->Select();
    CurrentPage()->OnSelect();
}

// Null before the first selection.
PageBase* Navigator::CurrentPage() const {
    return current_ < 0 || current_ >= std::ssize(pageManager->Pages()) ? nullptr : pageManager->Pages()[std::size_t(current_)].Get();
}

}  // namespace talmo
