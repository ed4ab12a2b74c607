/*
 * Shows the levels won in a row as a bar of lights and as steps with their item amounts.
 * WinStreakPanel keeps the streak of its last refresh and hands it to the detail popup, which
 * needs InitData before OnShow because OnShow draws from it.
 */
#include "screens/streak/win_streak.h"

#include "app/localization/texts.h"
#include "app/popups/popups_loader.h"
#include "engine/ui/group.h"
#include "engine/ui/text.h"
#include "level/manager/win_streak_config.h"

namespace talmo {

DESCRIBE(WinStreakProgress)
DESCRIBE(WinStreakStep)
DESCRIBE(WinStreakPanel)
DESCRIBE(WinStreakDetailPopup)

void WinStreakProgress::Refresh(int winStreak) {
    using WinStreakConfig::MaxStreak;
    // A loss animation still running would put out lights that are set here.
    lost_.Kill();
    if (progressTmp) progressTmp->text = std::to_string(std::min(winStreak, MaxStreak)) + "/" + std::to_string(MaxStreak);
    for (int i = 0; i < std::ssize(winStreakFills); ++i) {
        Box& fill = *winStreakFills[std::size_t(i)];
        // Takes back the red that a loss animation leaves behind.
        fill.color = Color();
        fill.Owner().SetActive(i < winStreak);
    }
}

void WinStreakProgress::DoAnimLostStreak(int beforeStreak) {
    Refresh(beforeStreak);
    // A hidden bar is still set to the old streak, only not animated.
    if (!Owner().IsActive()) return;
    lost_ = Tween::Sequence(this).SetRealTime();
    float at = 0;
    for (int i = std::min(beforeStreak, int(winStreakFills.size())) - 1; i >= 0; --i) {
        const Ref<Box> fill = winStreakFills[std::size_t(i)];
        // With timeAnim at 0.4 the last light reddens from 0.2 to 0.6 and goes out at 1.0; the one
        // before it starts to redden at 1.2.
        lost_.Insert(at + timeAnim / 2, Tween::To(static_cast<Graphic*>(fill.Get()), &Graphic::color, Color{1, 0, 0, 1}, timeAnim));
        at += 2.5f * timeAnim;
        lost_.InsertCall(at, [fill] { fill->Owner().SetActive(false); });
    }
}

void WinStreakStep::Show(int step, bool isSelected) {
    lightningAmountTmp->text = "x" + std::to_string(WinStreakConfig::GetLightningItemAmountByWinStreak(step));
    chronoAmountTmp->text = "x" + std::to_string(WinStreakConfig::GetChronoItemAmountByWinStreak(step));
    selected->SetActive(isSelected);
    icons->GetComponent<Group>()->alpha = isSelected ? 1 : 0.5f;
    Owner().SetLocalScale(isSelected ? 1.065f : 1);
}

void WinStreakPanel::RefreshWinStreakField(bool isUnlocked, int unlockLevel, int winStreak) {
    unlockedField->SetActive(isUnlocked);
    lockingField->SetActive(!isUnlocked);
    unlockTmp->text = ZeroZuzirizo_Shared::UnLockLevel(unlockLevel);
    winStreak_ = winStreak;
    winStreakProgress->Refresh(winStreak);
    winStreakIconImage->grey = winStreak > 0 ? 0 : 1;
    // Steps count from 1, so a streak of 0 selects none, and one past the maximum keeps the step
    // of the maximum selected.
    const int reached = std::min(winStreak, WinStreakConfig::MaxStreak);
    for (int i = 0; i < std::ssize(steps); ++i) steps[std::size_t(i)]->Show(i + 1, i + 1 == reached);
}

void WinStreakPanel::OpenDetail() {
    auto& popup = Popups::Get<WinStreakDetailPopup>();
    popup.InitData(winStreak_);
    popup.OnShow();
}

void WinStreakDetailPopup::OnShow() {
    InGamePopupBase::OnShow();
    winStreakProgress->Refresh(winStreak_);
    // Here the steps are an overview of what can be won, so all are drawn as selected and none is
    // pale.
    for (int i = 0; i < std::ssize(steps); ++i) steps[std::size_t(i)]->Show(i + 1, true);
}

void WinStreakDetailPopup::ShowSample() {
    InitData(2);
    OnShow();
}

}  // namespace talmo
