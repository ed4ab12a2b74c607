#pragma once
// What a won level brings: stars land one by one, coins run up, a wheel multiplies them for an ad, and the way to the next
// theme grows. The coins are the player's already; it only shows them.
#include "app/popups/in_game_popup_base.h"
#include "gameplay/run/run_neighbours.h"

namespace talmo {

class ButtonUIBase;
class EndGameBannerController;
class Rect;
class Text;
class UnlockFeatureController;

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
    FIELD(float, arrowWay) = 362;                        // to each side
    FIELD(Ref<ButtonUIBase>, adsBtn);
    FIELD(Ref<ButtonUIBase>, continueButton);
    FIELD(Ref<UnlockFeatureController>, newThemePanel);
    FIELD(Ref<GameObject>, lockAction);                  // takes the touches while a theme opens
    FIELD(Ref<EndGameBannerController>, endGameBannerController);

    void Init(const LevelOutcome::Win& win);
    void OnClose() override;
    void OnContinueClick();
    OPERATION(OnContinueClick);
    void AdsBonusReward();
    OPERATION(AdsBonusReward);
    void ShowSample() override;

    static float MultiplierAt(float degrees);           // of the arrow, 0 pointing at the best field

protected:
    void Open(Camera* camera) override;
    void ResetBeforeOnShowAnim() override;
    void OnCompleteShow() override;
    void OnDisable() override;

private:
    void MoveArrow(float degrees);
    int Multiplied() const;
    void ShowStars();
    void ShowCoins(int from, int to);
    void OpenWayOn();
    void Leave();

    LevelOutcome::Win win_{};
    float xValue_ = 1.5f;
    int currentIndex_ = -1;
    bool isLeaving_ = false;
    Tween arrowTween_, showStarSeq_;
};

}  // namespace talmo
