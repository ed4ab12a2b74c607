/*
 * Shows how far a won level has brought the player toward the next theme, and plays the opening
 * when that level is reached. CheckAndShowUnlockFeature lets Prepare dress the widget, then fills
 * the slider; on the opening level the lock is animated away, NewFeaturePopup comes up, and the
 * widget turns to the theme that follows. The caller's onComplete is handed down this chain and
 * runs wherever it ends.
 */
#include "screens/themes/unlock_feature_controller.h"

#include "app/localization/texts.h"
#include "app/popups/popups_loader.h"
#include "app/widgets/progress_views.h"
#include "screens/themes/theme_info.h"

namespace talmo {

DESCRIBE(UnlockFeatureController)
DESCRIBE(NewFeaturePopup)

static const Color kLocked(160 / 255.f, 160 / 255.f, 160 / 255.f, 1);

bool UnlockFeatureController::Unlocks(int level) {
    const ThemeInfoSO::NextTheme way = ThemeInfoSO::After(level);
    return way.next == level && way.next > way.previous;
}

bool UnlockFeatureController::Prepare(int level) {
    const ThemeInfoSO::NextTheme way = ThemeInfoSO::After(level);
    const ThemeInfo* theme = ThemeInfoSO::TryGetThemeInfo(way.index);
    // A theme marked comingSoon is shown too, with words in place of progress. Prepare returns
    // false for it, so false doesn't always mean that the widget is hidden.
    const bool isAhead = theme && (theme->comingSoon || way.next >= way.previous);
    Owner().SetActive(isAhead);
    if (!isAhead) return false;
    // Takes back what Unlock changes: the lock at scale 0, the icon at 1.25 and white.
    lockTrans->SetLocalScale(1);
    iconImage->Owner().SetLocalScale(1);
    iconImage->sprite = theme->sprite;
    iconImage->color = kLocked;
    if (theme->comingSoon) slide->ForceSetSlide(Words::Of("9_Popups/WIN_POPUP.COMING_SOON", "Coming soon"), 0);
    return !theme->comingSoon;
}

void UnlockFeatureController::CheckAndShowUnlockFeature(int level, std::function<void()> onComplete) {
    if (!Prepare(level)) return onComplete();
    const ThemeInfoSO::NextTheme way = ThemeInfoSO::After(level);
    const int progress = level - way.previous, max = way.next - way.previous;
    // The bar starts one win back so that its growth is seen. With previous 10, next 20 and level
    // 14 it goes from 3 to 4 of 10.
    slide->SetSlide(std::max(progress - 1, 0), max, false);
    slide->SetSlide(progress, max, true, [=, this] {
        if (!Unlocks(level)) return onComplete();
        // The widget may be gone when the news closes, hence the test of self; onComplete runs
        // either way.
        Unlock(way.index, [=, self = Ref(this)] {
            if (self) self->ShowNewFeature(level + 1);
            onComplete();
        });
    });
}

void UnlockFeatureController::Unlock(int theme, std::function<void()> onSeen) {
    Tween seq = Tween::Sequence(this).SetRealTime();
    seq.Insert(0, Tween::Scale(lockTrans, 0, 0.5f).SetEase(Ease::InBack));
    seq.Insert(0.5f, Tween::Scale(iconImage, 1.25f, 0.5f).SetEase(Ease::OutBack));
    seq.Insert(0.5f, Tween::To(static_cast<Graphic*>(iconImage.Get()), &Graphic::color, Color(1, 1, 1, 1), 0.25f));
    seq.OnComplete([=] {
        NewFeaturePopup& news = Popups::Get<NewFeaturePopup>();
        news.Init(theme);
        news.ShowThen(onSeen);
    });
}

void UnlockFeatureController::ShowNewFeature(int level) {
    Tween seq = Tween::Sequence(this).SetRealTime();
    seq.Insert(0, Tween::Scale(Owner(), 0, 0.35f).SetEase(Ease::InBack));
    // The theme is exchanged at 0.35 s, while the scale is 0. The level passed in is one past the
    // win, so that After looks beyond the opened theme; the bar is put at 0 regardless.
    seq.InsertCall(0.35f, [=, this] {
        if (!Prepare(level)) return;
        const ThemeInfoSO::NextTheme way = ThemeInfoSO::After(level);
        slide->SetSlide(0, way.next - way.previous, false);
    });
    seq.Insert(0.35f, Tween::Scale(Owner(), 1, 0.35f).SetEase(Ease::OutBack));
}

// --- The news ---------------------------------------------------------------------------------------

void NewFeaturePopup::Init(int theme) {
    const ThemeInfo* info = ThemeInfoSO::TryGetThemeInfo(theme);
    if (!info) return;
    sky->style = info->sky;
    land->style = info->land;
    for (const auto& tree : trees) tree->sprite = info->pictures.at(0);
    // Picture 0 belongs to the trees, so three things need four pictures; at() throws where there
    // are fewer.
    for (std::size_t i = 0; i < things.size(); ++i) things[i]->sprite = info->pictures.at(i + 1);
    sea->color = info->sea;
    nameTmp->text = ZeroZuzirizo_Inventory::ThemeName(info->name);
}
void NewFeaturePopup::ShowSample() {
    Init(1);
    OnShow();
}

}  // namespace talmo
