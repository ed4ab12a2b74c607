/*
 * Declares the popup in which a board of hidden treasures is dug, and the widget for each chest
 * shown with it. The popup lists the widgets in rewardUIs, and a widget gets its index and its way
 * back to the popup through Init; until then it has neither. The board in play, gridTreasure_, is
 * held apart from gridTemplate, and the animations are held as separate tweens beside it.
 */
#pragma once
#include "app/popups/in_game_popup_base.h"
#include "engine/motion/figure.h"
#include "events/hidden_treasure/dig_views.h"

namespace talmo {

class Animator;
class EventGuide;
class PoppingObject;
class StageChest;
class TimeCountDownFormatDHM;

// One of the five chests.
class HiddenTreasureRewardUI : public Component {
    COMPONENT(HiddenTreasureRewardUI, Component);
    FIELD(Ref<StageChest>, stage);
    FIELD(Ref<Animator>, animator);

    void Init(int index, HiddenTreasurePopup& popup);
    void ClaimReward();
    void ShowReward();  // the claim's animation has ended
    OPERATION(ShowReward);

private:
    // -1 until Init has given the chest its place, so it is no valid subscript before that.
    int index_ = -1;
    Ref<HiddenTreasurePopup> popup_;
};

class HiddenTreasurePopup : public InGamePopupBase {
    COMPONENT(HiddenTreasurePopup, InGamePopupBase);
    static constexpr std::string_view File = "HiddenTreasure Popup";
    static constexpr const char* GUIDE_KEY = "HiddenTreasure_Guide";
    FIELD(Ref<GameObject>, hiddenTrans);           // holds the board
    FIELD(Ref<GridTreasure>, gridTemplate);
    FIELD(Ref<TimeCountDownFormatDHM>, timeCountDownFormatDHM);
    FIELD(std::vector<Ref<HiddenTreasureRewardUI>>, rewardUIs);
    FIELD(Ref<EventGuide>, guidePopup);
    FIELD(Ref<HiddenRewardPopup>, hiddenRewardPopup);
    FIELD(Ref<GameObject>, lockGo);                // takes all touches
    FIELD(Ref<GameObject>, currentPhase);          // lies around the present chest
    FIELD(Ref<GameObject>, congratulationGo);
    FIELD(Ref<Rect>, tagRect);
    FIELD(Ref<Text>, pickAxeAmountTmp);
    FIELD(Ref<Text>, treasureAmountTmp);
    FIELD(Ref<PoppingObject>, pickAxeAmountPop);
    FIELD(Ref<PoppingObject>, treasureAmountPop);
    FIELD(Ref<GameObject>, revealBtn);
    FIELD(Ref<Figure>, rakeSpine);
    FIELD(float, intervalDuration) = 0.01f;
    FIELD(float, popDuration) = 0.3f;
    // OutBack runs past its end value and then settles on it, so whatever follows this curve
    // overshoots for a moment.
    FIELD(Curve, popCurve) = Ease::OutBack;
    FIELD(float, tagShownAt) = 0;                  // y
    FIELD(float, tagHiddenAt) = -400;

    void OnShow() override;
    void OnClose() override;
    void ShowSample() override;

    bool ExploreSquareSuccess(Cell cell);  // false when nothing can be dug there
    void OnRakeAnimation(GameObject& square);
    void OnReveal();
    void OnShowGuide();
    // Sets the state outright and counts nothing: after two calls with true, a single call with
    // false lets touches through again.
    void LockGo(bool enable) { lockGo->SetActive(enable); }
    OPERATION(OnReveal);
    OPERATION(OnShowGuide);

private:
    void Init();
    GridTreasure& NewGrid(const TreasuresData& board);
    void DropGrid(Ref<GridTreasure>& grid);
    void FinishPhase();
    void MoveMarker(Tween& sequence, float at, float duration);
    void MoveTag(bool show);
    void UpdateAmounts(const TreasuresData& board, bool isAnim);
    void ShowRevealButton(const TreasuresData& board);

    Ref<GridTreasure> gridTreasure_;
    Tween showSeq_, rakeSeq_, tagSeq_, revealSeq_;
};

}  // namespace talmo
