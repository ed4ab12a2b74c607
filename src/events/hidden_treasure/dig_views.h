#pragma once
// The board as the player sees it: grass over treasures. A tap on a tuft digs there.
#include "app/buttons/button_ui_base.h"
#include "data/catalogue/reward_data.h"
#include "engine/motion/tween.h"
#include "engine/picture/particles.h"
#include "engine/ui/graphic.h"
#include "engine/ui/group.h"
#include "engine/ui/layout.h"
#include "engine/ui/text.h"
#include "events/hidden_treasure/dig_board.h"

namespace talmo {

class GridTreasure;
class HiddenTreasurePopup;

class SquareTreasure : public Component {
    COMPONENT(SquareTreasure, Component);
    FIELD(Ref<Group>, grass);
    FIELD(Ref<Box>, icon);
    FIELD(Ref<Particles>, vfx);
    FIELD(Ref<ButtonUIBase>, button);

    void Init(int index, int size, GridTreasure& board);
    void OnClick();
    void OpenGrass(float delay);
    OPERATION(OnClick);

private:
    int index_ = 0;
    Ref<GridTreasure> gridTreasure_;
    Tween openSeq_;
};

// A treasure in the earth. Once it is found it shows what it is worth.
class HiddenTreasureItemUI : public Component {
    COMPONENT(HiddenTreasureItemUI, Component);
    FIELD(Ref<Image>, icon);
    FIELD(Ref<Text>, quantityTmp);
    FIELD(Ref<Particles>, glow);
    FIELD(Ref<Particles>, shine);

    void Init(const HiddenItem& kind);
    void Shiny() { shine->Restart(); }
    void ShowReward();
};

class GridTreasure : public Component {
    COMPONENT(GridTreasure, Component);
    FIELD(Ref<SquareTreasure>, square);
    FIELD(Ref<HiddenTreasureItemUI>, treasure);
    FIELD(Ref<GameObject>, middle);      // of the board; large ones lie a little lower
    FIELD(Ref<GridLayout>, holes);       // one for each square, below all
    FIELD(Ref<Rect>, gridTopRect);
    FIELD(Ref<Rect>, gridTreasureRect);  // below the grass
    FIELD(Ref<Rect>, background);

    void DespawnAll();
    void Init(const std::vector<std::vector<Flag>>& status, HiddenTreasurePopup& popup);
    void InitTreasure(const TreasuresData& board);  // where each lies is known from the first dig on
    bool HasTreasures() const { return !hiddenTreasures_.empty(); }
    HiddenTreasureItemUI* TreasureAt(int index) const;
    void ClearAllTop();
    void ExploreSquareSuccess(int index);

private:
    std::vector<Ref<SquareTreasure>> squareTreasures_;
    std::vector<Ref<HiddenTreasureItemUI>> hiddenTreasures_;
    Ref<HiddenTreasurePopup> controller_;
    int size_ = -1;
};

// What was found leaves the board, grows in the middle of the screen and waits for a tap.
class HiddenRewardPopup : public Component {
    COMPONENT(HiddenRewardPopup, Component);
    FIELD(Ref<Group>, popupCanvasGr);
    FIELD(Ref<Graphic>, background);
    FIELD(Ref<Text>, titleImage);
    FIELD(Ref<Text>, tabToContinueTmp);
    FIELD(Ref<GameObject>, rewardContainer);
    FIELD(float, popDuration) = 0.2f;
    FIELD(float, flyDuration) = 0.5f;
    FIELD(float, popupDelay) = 0.4f;
    FIELD(float, idleDelayShiny) = 0.5f;
    FIELD(Curve, flyCurve) = Ease::InOutQuad;
    FIELD(Curve, popCurve) = Ease::OutBack;
    FIELD(Curve, scaleCurve) = Ease::OutBack;
    FIELD(Vec2, A){0.3f, -0.3f};  // how the way bends, in shares of it
    FIELD(Vec2, B){0, -0.3f};

    void OnShow(float delay, HiddenTreasureItemUI* item, std::function<void()> onComplete);
    void OnClose();
    OPERATION(OnClose);

protected:
    void OnCreate() override;

private:
    Ref<HiddenTreasureItemUI> item_;
    Vec2 titlePlace_{0}, continuePlace_{0};
    Tween showSeq_;
    std::function<void()> onComplete_;
    bool canClose_ = false;
};

}  // namespace talmo
