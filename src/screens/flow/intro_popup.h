#pragma once
// Before a level: how hard it is, what a streak of wins brings, and the boosters to take along.
#include "app/popups/in_game_popup_base.h"
#include "engine/ui/style.h"
#include "engine/ui/text.h"

namespace talmo {

class UIPreBoosterToggle;
class WinStreakPanel;

// A level's mood.
struct IntroLook {
    RECORD(IntroLook)
    FIELD(Ref<GameObject>, mascot);
    FIELD(Ref<GameObject>, light);  // behind all
    FIELD(ContentName<BoxStyleNames>, panel);
    FIELD(ContentName<BoxStyleNames>, band);
    FIELD(ContentName<TextStyleNames>, title);
};

class IntroPopup : public InGamePopupBase {
    COMPONENT(IntroPopup, InGamePopupBase);
    static constexpr std::string_view File = "Intro Popup";
    FIELD(Ref<Text>, levelTmp);
    FIELD(Ref<Box>, panel);
    FIELD(Ref<Box>, band);
    FIELD(std::vector<IntroLook>, looks);             // normal, hard, super hard, full of coins
    FIELD(Ref<GameObject>, hardRow);
    FIELD(Ref<Text>, hardTmp);
    FIELD(Ref<Text>, bonusCoinTmp);
    FIELD(Ref<GameObject>, coinRow);                  // in place of boosters and streak, on a level full of coins
    FIELD(Ref<GameObject>, boosters);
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
    void ShowLook(std::size_t index);

    int level_ = 1, winStreak_ = 0;
    bool isCoinLevel_ = false, isLeaving_ = false;
    std::function<void()> playSuccessAction_;
};

}  // namespace talmo
