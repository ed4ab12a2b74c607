#pragma once
// Levels won in a row: how many, and what each step brings into the next level.
#include "app/popups/in_game_popup_base.h"
#include "engine/motion/tween.h"

namespace talmo {

class Box;
class Button;
class Image;
class Text;

// A bar with a light for each won level.
class WinStreakProgress : public Component {
    COMPONENT(WinStreakProgress, Component);
    FIELD(Ref<Text>, progressTmp);  // may be missing
    FIELD(std::vector<Ref<Box>>, winStreakFills);
    FIELD(float, timeAnim) = 0.4f;

    void Refresh(int winStreak);
    void DoAnimLostStreak(int beforeStreak);  // one light after the other turns red and goes out

private:
    Tween lost_;
};

class WinStreakStep : public Component {
    COMPONENT(WinStreakStep, Component);
    FIELD(Ref<Text>, lightningAmountTmp);
    FIELD(Ref<Text>, chronoAmountTmp);
    FIELD(Ref<GameObject>, selected);  // behind the step that the player is on
    FIELD(Ref<GameObject>, icons);     // pale on the others

    void Show(int step, bool isSelected);
};

class WinStreakPanel : public Component {
    COMPONENT(WinStreakPanel, Component);
    FIELD(Ref<GameObject>, unlockedField);
    FIELD(Ref<GameObject>, lockingField);
    FIELD(Ref<Text>, unlockTmp);
    FIELD(Ref<WinStreakProgress>, winStreakProgress);
    FIELD(Ref<Image>, winStreakIconImage);  // grey while there is no streak
    FIELD(std::vector<Ref<WinStreakStep>>, steps);

    void RefreshWinStreakField(bool isUnlocked, int unlockLevel, int winStreak);
    void OpenDetail();
    OPERATION(OpenDetail);

private:
    int winStreak_ = 0;
};

class WinStreakDetailPopup : public InGamePopupBase {
    COMPONENT(WinStreakDetailPopup, InGamePopupBase);
    static constexpr std::string_view File = "Win Streak Detail Popup";
    FIELD(Ref<WinStreakProgress>, winStreakProgress);
    FIELD(std::vector<Ref<WinStreakStep>>, steps);

    void InitData(int winStreak) { winStreak_ = winStreak; }
    void OnShow() override;
    void ShowSample() override;

private:
    int winStreak_ = 0;
};

}  // namespace talmo
