/*
 * Runs the collection page with its two tabs, skins and worlds. CollectionPage swaps the counters
 * and hands over to InventoryManagerUI, whose toggles select or deselect the two lists.
 * ThemeFieldUI fills one row per theme, then starts a task that hides the rows around the next
 * theme, waits a frame for the layout, scrolls there and shows them in turn.
 */
#include "home/inventory/inventory.h"

#include "app/localization/texts.h"
#include "data/save/data_manager.h"
#include "engine/core/templates.h"
#include "engine/core/time.h"
#include "engine/motion/animator.h"
#include "engine/ui/controls.h"
#include "engine/ui/group.h"
#include "engine/ui/scroll_view.h"
#include "home/inventory/skin_screens.h"

namespace talmo {

DESCRIBE(ThemeUI)
DESCRIBE(ThemeFieldUI)
DESCRIBE(InventoryManagerUI)
DESCRIBE(CollectionPage)

// --- Worlds -------------------------------------------------------------------------------------------

void ThemeUI::Init(const ThemeInfo& theme, int currentLevel) {
    // The level must be past the final one: with FinalLevelUnlock() at 20, level 20 still finds
    // the world closed and 21 opens it, which is why detailTmp names that level + 1.
    const bool isOpen = !theme.comingSoon && theme.FinalLevelUnlock() < currentLevel;
    sky->style = theme.sky;
    land->style = theme.land;
    // Surplus pictures get an empty sprite, so a row that is filled again keeps nothing of what it
    // showed before.
    for (std::size_t i = 0; i < pictures.size(); ++i) pictures[i]->sprite = i < theme.pictures.size() ? theme.pictures[i] : Sprite();
    shade->SetActive(!isOpen);
    lockAnimator->Owner().SetActive(!isOpen);
    for (const Ref<Text>& text : {closedNameTmp, detailTmp}) text->Owner().SetActive(!isOpen);
    nameTmp->Owner().SetActive(isOpen);
    nameTmp->text = closedNameTmp->text = ZeroZuzirizo_Inventory::ThemeName(theme.name);
    detailTmp->text = theme.comingSoon ? ZeroZuzirizo_Inventory::Comming()
                                       : ZeroZuzirizo_Inventory::UnlockAtLevelX(theme.FinalLevelUnlock() + 1);
}

void ThemeUI::HideBeforeShowing() {
    // A show still running would fade the row in again.
    seq_.Kill();
    canvasGroup->alpha = 0;
}

void ThemeUI::Show() {
    constexpr float kShow = 0.35f;
    seq_.Kill();
    Owner().SetLocalScale(0.7f);
    seq_ = Tween::Sequence(this).SetRealTime();
    seq_.Insert(0, Tween::Scale(this, 1, kShow).SetEase(Ease::OutBack));
    seq_.Insert(0, Tween::Fade(canvasGroup, 1, 0.2f));
    seq_.InsertCall(kShow / 4, [this] {
        if (lockAnimator->Owner().IsActive()) lockAnimator->Play("Play");
    });
}

void ThemeFieldUI::OnSelect() {
    Owner().SetActive(true);
    const int level = DataManager::Instance().CurrentLevel();
    const std::vector<ThemeInfo>& themes = ThemeInfoSO::InfoList();
    themeUIPrefab->Owner().SetActive(false);
    // Rows stay for later visits and only missing ones are made. The prefab is switched off, so
    // each copy has to be switched on.
    while (themeUIList_.size() < themes.size()) {
        themeUIList_.push_back(Instantiate(*themeUIPrefab, themeUIPrefab->Owner().Parent()));
        themeUIList_.back()->Owner().SetActive(true);
    }
    for (std::size_t i = 0; i < themes.size(); ++i) themeUIList_[i]->Init(themes[i], level);
    show_ = StartTask(Show(ThemeInfoSO::After(level).index));
}

// The next theme stands in the middle, and the rows around it come in one after another.
Task ThemeFieldUI::Show(int nearest) {
    // Cut off at both ends of the list: with indexOffset 1, nearest 4 gives rows 3 to 5, nearest 0
    // only 0 and 1.
    const int first = std::max(0, nearest - indexOffset), last = std::min(int(themeUIList_.size()) - 1, nearest + indexOffset);
    for (int i = first; i <= last; ++i) themeUIList_[std::size_t(i)]->HideBeforeShowing();
    co_await NextFrame();  // the layout knows its rows by then
    Rect& content = *scrollRect->content;
    const float view = scrollRect->Viewport().Height(), room = content.Height() - view;
    const RectArea row = Rect::Of(themeUIList_[std::size_t(nearest)]->Owner())->AreaIn(content);
    const float above = content.Area().y + content.Height() - row.Center().y;
    // Position 1 is the top, 0 the bottom. With content 2000 high and a view of 800, room is 1200;
    // a row centred 1000 below the top gives 1 - 600 / 1200 = 0.5. Content that fits leaves no
    // room to divide by.
    scrollRect->SetVerticalPosition(room <= 0 ? 1 : 1 - std::clamp(above - view / 2, 0.f, room) / room);
    for (int i = first; i <= last; ++i) {
        themeUIList_[std::size_t(i)]->Show();
        co_await RealSeconds(showGap);
    }
}

// --- Both ---------------------------------------------------------------------------------------------

void InventoryManagerUI::OnCreate() {
    skinsTab->onChange.Add([this](bool on) { on ? zaduSkinFieldUI->OnSelect() : zaduSkinFieldUI->OnDeselect(); });
    themesTab->onChange.Add([this](bool on) { on ? fieldFieldUI->OnSelect() : fieldFieldUI->OnDeselect(); });
}

void InventoryManagerUI::OnShow() {
    // A tab that is on already needs the direct call; otherwise the toggle's onChange handler
    // selects the list.
    if (skinsTab->on) zaduSkinFieldUI->OnSelect();
    else skinsTab->SetOn(true);
}

void CollectionPage::OnSelect() {
    ShowStars(true);
    inventoryManagerUI->OnShow();
}

void CollectionPage::ShowStars(bool shown) {
    if (lives) lives->SetActive(!shown);
    if (stars) stars->SetActive(shown);
}

}  // namespace talmo
