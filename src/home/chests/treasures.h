#pragma once
#include "app/popups/in_game_popup_base.h"
#include "home/chests/star_level_chest_controller.h"

namespace talmo {

class ChestIconRW;
class FlowOutsideShared;
class RewardUIBase;
class SliderUI;
class Text;

// One of the two chests beside the play button, with a bar of how full it is.
class TreasureButton : public Component {
    COMPONENT(TreasureButton, Component);
    using StarLevelProgress = StarLevelChestController::StarLevelProgress;
    FIELD(StarLevelProgress, kind) = StarLevelProgress::Star;
    FIELD(Ref<ChestIconRW>, chestIcon);
    FIELD(Ref<SliderUI>, fillProgress);
    FIELD(Ref<GameObject>, levelTag);         // in place of the bar until the chests open
    FIELD(Ref<FlowOutsideShared>, goal);

    ChestIconRW& ChestIcon() const { return *chestIcon; }
    void IncreaseProgress();  // the bar runs to where it is now

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void Refresh();
};

// Tells what fills the chest, how full it is and what is in it.
class StarLevelChestPopup : public InGamePopupBase {
    COMPONENT(StarLevelChestPopup, InGamePopupBase);
    static constexpr std::string_view File = "StarLevelProgress Popup";
    using StarLevelProgress = StarLevelChestController::StarLevelProgress;
    FIELD(Ref<Text>, titleTmp);
    FIELD(Ref<Text>, ruleTmp);
    FIELD(Ref<SliderUI>, progress);
    FIELD(Ref<ChestIconRW>, chestSpine);
    FIELD(Ref<ChestIconRW>, smallChest);
    FIELD(Ref<GameObject>, starGo);
    FIELD(Ref<GameObject>, flagGo);
    FIELD(std::vector<Ref<RewardUIBase>>, rewards);

    void Init(StarLevelProgress kind);
    void OnPlay();
    OPERATION(OnPlay);
    void ShowSample() override;
};

}  // namespace talmo
