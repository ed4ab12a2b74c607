/*
 * Holds the state of one roll and of what the player sees of it. The stages that follow a touch on
 * the roll button, such as the die, the move, the reward and the knock-out, take a callback to run
 * at their end, so they can follow one another over many frames. Three flags mark the stages under
 * way, and IsBusy joins them for callers outside, such as the play scripts. New server data only
 * raises a flag here, so it can't change the tower in the middle of a climb.
 */
#pragma once
// The tower climb's main screen: the tower with everybody on it, the dice, and the roll with all that follows from it.
#include "app/popups/in_game_popup_base.h"
#include "engine/ui/style.h"
#include "engine/ui/text.h"
#include "events/tower_climb/rules/tower_climb_controller.h"

namespace talmo {

// Named only, since the class holds them through Ref. A file that reaches into one of them has to
// include its header itself, as the play scripts do for the buttons.
class Animator;
class BackgroundSlide;
class ButtonUIBase;
class CameraImage;
class EventGuide;
class Group;
class Particles;
class PoppingObject;
class ScrollView;
class SoundPool;
class TimeCountDownFormatDHM;
class TowerClimbTutorialManager;
class TowerClimbUIController;

class TowerClimbPopup : public InGamePopupBase {
    COMPONENT(TowerClimbPopup, InGamePopupBase);
    static constexpr std::string_view File = "TowerClimb Popup";
    static constexpr const char* GUIDE_KEY = "TowerClimb_Guide";

    FIELD(Ref<CameraImage>, towerImage);
    FIELD(Ref<CameraImage>, diceImage);
    FIELD(Ref<BackgroundSlide>, sky);
    FIELD(Ref<ScrollView>, scrollView);        // looks up and down the tower
    FIELD(Ref<ButtonUIBase>, rollBtn);
    FIELD(Ref<ButtonUIBase>, multiplierBtn);
    FIELD(Ref<Text>, diceTmp);
    FIELD(Ref<Text>, multiplierTmp);
    FIELD(Ref<PoppingObject>, dicePopping);
    FIELD(Ref<EventGuide>, guidePopup);
    FIELD(Ref<TowerClimbTutorialManager>, miniGameTutorialManager);
    FIELD(Ref<TimeCountDownFormatDHM>, timeCountDownFormatDHM);
    FIELD(Ref<GameObject>, lockObj);           // takes all touches while the player moves
    FIELD(Ref<GameObject>, rollBgObj);
    FIELD(Ref<Group>, loadingCanvasGroup);
    FIELD(Ref<Group>, rollValueCanvasGroup);
    FIELD(Ref<Text>, rollValueTmp);
    FIELD(Ref<GameObject>, multiplierParticle);  // flies from the multiplier to the rolled value
    FIELD(Ref<Text>, flyingMultiplierTmp);
    FIELD(Ref<Particles>, rollValueParticle);
    FIELD(ContentName<TextStyleNames>, rollValueOriginMat);
    FIELD(ContentName<TextStyleNames>, rollValueMultipleMat);
    FIELD(Ref<GameObject>, fxContainer);       // in which it flies
    FIELD(Curve, poppingRollValueCurve) = Ease::OutBack;
    FIELD(Ref<SoundPool>, soundPool);
    FIELD(std::string, explodeSound);
    FIELD(std::string, rollSound);
    FIELD(std::string, knockOutSound);
    FIELD(Vec2, rollValuePlace){0, 258};
    FIELD(float, rollValueAppearDuration) = 0.35f;
    FIELD(float, diceIdleDuration) = 0.5f;
    FIELD(float, intervalMultiplier) = 0.1f;
    FIELD(float, flyMultiplerDuration) = 0.3f;
    FIELD(Vec2, A){0, 1};                      // where the flight bends, in shares of its way
    FIELD(Vec2, B){-1, -0.2f};
    FIELD(float, rollValueDisappearDuration) = 0.5f;
    FIELD(float, rollValueDisappearTopY) = 100;
    // How many dice one roll costs, which the play script checks afterwards. That script touches
    // the button at most four times to find its number, so with more than five entries it couldn't
    // reach each one from every start.
    FIELD(std::vector<int>, multipliers) = {1, 3, 5, 10};

    void OnShow() override;
    void ShowSample() override;
    void OnRollClick();
    // Hands on an index that may lie one past the end: from the last of the four defaults it asks
    // for index 4. InitMultiplier has to bring that back into range, because Multiplier() looks it
    // up unchecked.
    void OnChangeMultiplier() { InitMultiplier(multipliersIndex_ + 1); }
    void OnShowGuide();
    void ShowRewards();
    void ShowHistory();
    void ShowLeaderboard();
    OPERATION(OnRollClick);
    OPERATION(OnChangeMultiplier);
    OPERATION(OnShowGuide);
    OPERATION(ShowRewards);
    OPERATION(ShowHistory);
    OPERATION(ShowLeaderboard);

    // An empty list counts as one die a roll. Otherwise the index has to lie within the list; with
    // the defaults, index 2 gives 5.
    int Multiplier() const { return multipliers.empty() ? 1 : multipliers[std::size_t(multipliersIndex_)]; }
    // The play scripts ask this once a frame and take the first false as the end of the climb. One
    // stage's flag therefore has to be up before the former one's falls, or at least within the
    // same frame.
    bool IsBusy() const { return isRolling_ || isMoving_ || isClaiming_; }
    TowerClimbUIController& Tower() const { return *tower_; }

protected:
    int EffectSortingOrders() const override { return 3; }
    void OnCreate() override;
    void OnEnable() override;
    void OnUpdate() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    using Step = std::function<void()>;
    using Race = TowerClimbController;

    void OnGetDataSuccess() { hasNewData_ = true; }  // taken once the climb is over and nothing lies over the tower
    void ShowData();
    void OnKnockOuted();
    void CheckAndClaimValidRewardAtStart(Step onComplete);
    void OnRewardClaimed();
    void OnShowTutorial();
    Task IEWaitToShowTutorial();
    void ShowWorlds(bool show);

    void InitMultiplier(int index);
    void ShowDiceAndTime();
    void UpdateDiceUI(bool isAnim);
    void StartLoading();
    void StopLoading();

    void LockTouches(bool lock);
    void GiveUpRoll();
    void OnRollSuccess(const Race::Rolled& rolled);
    void OnRoll(int face, int multiplier, Step onComplete);
    void OnMove(const Race::Rolled& rolled, Step onComplete, float timeScale);
    void ClaimReward(int index, Step onComplete);
    void OnKnockOut(const std::vector<int>& pushed, Step onComplete);
    // Takes the list and the callback by value, because a coroutine outlives the call that starts
    // it. A reference like OnKnockOut's could dangle after the first co_await.
    Task PushDown(std::vector<int> pushed, Step onComplete);
    bool CheckAndFinishRace();

    Ref<TowerClimbUIController> tower_;
    Ref<Animator> diceAnimator_;
    bool isRolling_ = false, isMoving_ = false, isClaiming_ = false, hasNewData_ = false, hasShownHint_ = false;
    int multipliersIndex_ = 0;
    std::vector<int> refused_;  // rewards that the server didn't grant, since it opened
    TaskHandle tutorial_, pushing_;
    Tween rollSeq_, loadingTween_, answer_;
};

}  // namespace talmo
