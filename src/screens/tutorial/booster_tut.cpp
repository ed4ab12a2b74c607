/*
 * Runs the lesson for one booster, from pausing the level to the press that ends it. Init sets the
 * pause, listens to the booster's button and cuts the hole in the shade around it; OnUpdate keeps
 * the hand on that hole. The press leads to OnClick, which destroys the object, and OnDestroy then
 * lifts the pause.
 */
#include "screens/tutorial/booster_tut.h"

#include "app/scenes/pause_controller.h"
#include "data/save/data_manager.h"
#include "engine/ui/controls.h"
#include "engine/ui/group.h"
#include "engine/ui/text.h"
#include "screens/boosters/booster_service.h"
#include "screens/hud/ui_booster.h"
#include "screens/hud/ui_in_game_manager.h"

namespace talmo {

DESCRIBE(BoosterTUT)

void BoosterTUT::Init(Booster_PowerUp_Type type) {
    boosterType_ = type;
    PauseController::SetPauseCondition(PauseConditionType::PauseByTut, true);
    const BoosterService::BoosterInfo info = BoosterService::GetInfo(type);
    boosterName->text = info.name;
    detail->text = info.description;
    UIBooster& booster = *UIInGameManager::Instance().ButtonOf(type);
    booster.OnClickAction.Add(this, &BoosterTUT::OnClick);
    shade->hole = Rect::Of(booster.Owner());
    OnUpdate();
}

// The bar makes room when a banner comes.
void BoosterTUT::OnUpdate() {
    if (!shade->hole) return;
    Rect& place = *Rect::Of(*hand);
    const RectArea button = shade->hole->AreaIn(*place.ParentRect());
    // With a top of 100 and a height of 40 the hand stands at y 90.
    place.SetPosition({button.Center().x, button.Top() - button.height / 4});
}

void BoosterTUT::OnDestroy() {
    // None means that Init never ran, so there is neither a pause nor a listener to take back.
    if (boosterType_ == Booster_PowerUp_Type::None) return;
    PauseController::SetPauseCondition(PauseConditionType::PauseByTut, false);
    if (!UIInGameManager::IsNullUnchecked())
        UIInGameManager::Instance().ButtonOf(boosterType_)->OnClickAction.Remove(this, &BoosterTUT::OnClick);
}

void BoosterTUT::Press() { UIInGameManager::Instance().ButtonOf(boosterType_)->button->Click(); }

void BoosterTUT::OnClick() {
    DataManager& player = DataManager::Instance();
    player.AddBooster(boosterType_, 1, SourceSinkTypeEnum::TUT, {"Booster TUT", "Booster TUT Complete"}, false);
    player.SetBoosterTUTComplete(boosterType_);
    UIInGameManager::Instance().UseBoosterSuccess(boosterType_);
    // Comes last, since the calls above still read boosterType_.
    Destroy(&Owner());
}

}  // namespace talmo
