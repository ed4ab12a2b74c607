#pragma once
// What a won level brings: stars land one by one, coins run up, a wheel multiplies them for an ad, and the way to the next
// theme grows. The coins are the player's before it opens; it only shows them.
#include "app/popups/in_game_popup_base.h"
#include "gameplay/run/run_neighbours.h"

namespace talmo {

class ButtonUIBase;
class Image;
class Rect;
class SliderUI;
class Text;

class WinPopup : public InGamePopupBase {
    COMPONENT(WinPopup, InGamePopupBase);
    static constexpr std::string_view File = "Win Popup";
    FIELD(Ref<Text>, title);
    FIELD(std::vector<Ref<GameObject>>, starsList);
    FIELD(Ref<Text>, timeLeftTmp);
    FIELD(Ref<Text>, txtReward);
    FIELD(Ref<Text>, txtAdsReward);
    FIELD(std::vector<Ref<GameObject>>, AdsGos);        // the wheel and its button
    FIELD(std::vector<Ref<GameObject>>, xValueEffects);  // a light over each field of the wheel
    FIELD(Ref<Rect>, arrowTrans);
    FIELD(float, arrowWay) = 300;                        // to each side
    FIELD(Ref<ButtonUIBase>, adsBtn);
    FIELD(Ref<ButtonUIBase>, continueButton);
    FIELD(Ref<GameObject>, newThemePanel);
    FIELD(Ref<SliderUI>, slide);
    FIELD(Ref<Image>, imgFeature);

    void Init(const LevelOutcome::Win& win, int coins);
    void OnContinueClick();
    OPERATION(OnContinueClick);
    void AdsBonusReward();
    OPERATION(AdsBonusReward);
    void ShowSample() override;

    static int RewardOf(const LevelOutcome::Win& win);  // for the level and what was caught in it
    static float MultiplierAt(float degrees);           // of the arrow, 0 pointing at the best field

protected:
    void OnCompleteShow() override;
    void OnDisable() override;

private:
    void MoveArrow(float degrees);
    int Multiplied() const;
    void ShowStars();
    void ShowWayToTheme(int level);
    void Leave();

    LevelOutcome::Win win_{};
    int coins_ = 0;
    float xValue_ = 1.5f;
    int currentIndex_ = -1;
    bool isLeaving_ = false;
    Tween arrowTween_, showStarSeq_;
};

// A new theme has opened.
class NewFeaturePopup : public InGamePopupBase {
    COMPONENT(NewFeaturePopup, InGamePopupBase);
    static constexpr std::string_view File = "NewFeature Popup";
    FIELD(Ref<Image>, picture);
    FIELD(Ref<Text>, nameTmp);

    void Init(int theme);
    void ShowSample() override;
};

}  // namespace talmo
