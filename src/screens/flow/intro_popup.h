#pragma once
// Before a level: how hard it is, what a streak of wins brings, and the boosters to take along.
#include "app/popups/in_game_popup_base.h"

namespace talmo {

class Text;
class UIPreBoosterToggle;
class WinStreakPanel;

class IntroPopup : public InGamePopupBase {
    COMPONENT(IntroPopup, InGamePopupBase);
    static constexpr std::string_view File = "Intro Popup";
    FIELD(Ref<Text>, levelTmp);
    FIELD(std::vector<Ref<GameObject>>, looks);       // what only normal, hard and super hard levels show
    FIELD(Ref<GameObject>, hardRow);
    FIELD(Ref<Text>, hardTmp);
    FIELD(Ref<Text>, bonusCoinTmp);
    FIELD(Ref<GameObject>, boosters);                 // not for a level full of coins
    FIELD(Ref<UIPreBoosterToggle>, lightningToggle);
    FIELD(Ref<UIPreBoosterToggle>, chronoToggle);
    FIELD(Ref<WinStreakPanel>, winStreakPanel);
    FIELD(Ref<GameObject>, playLv3Button);

    // `playSuccessAction` runs when the player goes on into the level.
    void Init(int level, int winStreak, std::function<void()> playSuccessAction);
    void OnShow() override;
    void OnPlayClick();
    void OnPlayLv3Click();
    OPERATION(OnPlayClick);
    OPERATION(OnPlayLv3Click);
    void OnPlaySuccess(int startZaduLevel, bool resetProgressBar);
    void ForcePlaySuccess(bool resetProgressBar);  // without being shown
    void ShowSample() override;

private:
    int level_ = 1, winStreak_ = 0;
    bool isCoinLevel_ = false, isLeaving_ = false;
    std::function<void()> playSuccessAction_;
};

}  // namespace talmo
