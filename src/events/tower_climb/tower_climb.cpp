// What the game knows of the tower climb.
#include "app/popups/popups_loader.h"
#include "app/toasts/notify.h"
#include "engine/script/state.h"
#include "events/tower_climb/screens/tower_climb_notices.h"
#include "events/tower_climb/screens/tower_climb_popup.h"
#include "net/claims/reports.h"
#include "net/events/live_event.h"

namespace talmo {
namespace {

using Race = TowerClimbController;

// Status is read at the moment of the tap: 0 offers to join and 1 shows the tower, while any other
// value is told to the player as a missing connection.
void Open() {
    if (Race::Status == 0) Popups::Get<TowerClimbJoinPopup>().OnShow();
    else if (Race::Status == 1) Popups::Get<TowerClimbPopup>().OnShow();
    else Notify::Instance().UnConnectToServer();
}

// Describes the tower climb to the code that all live events share. The hooks look at the race's
// state when they are called, so the entry stays valid as the status changes. The end time is
// empty when the status is negative, or when the player has joined but no data is there yet.
const LiveEvents::Entry tower{{
    .name = std::string(Race::Name),
    .unlockLevel = &Race::GetLevelUnlock,
    .takesPart = &Race::InRace,
    .status = {"towerClimbStatus", &EventStatus::AsMessage<SCGetTowerClimbStatus>},
    .join = [] { return std::make_shared<CSJoinTowerClimb>(); },
    .isJoined = [] { return Race::Status == 1; },
    .points = &Race::Points,
    .item = {.id = [] { return std::string(Race::ItemId); },
             .drawAmount = [] { return EventItem::Draw(Race::GetItemCanSpawn()); }},
    .turn = {"tcl", {}},
    .run = {.end = [] { return Race::Status < 0 || (Race::Status == 1 && !Race::Data) ? DateTime() : Race::TimeEnd; },
            .reached = [] {
                // Data is tested before myData is followed, because a joined player may have none
                // or only a part of it. Floor 12 is reported whatever the dice; floor 0 is
                // reported only while dice remain, and otherwise there is no result.
                const bool isIn = Race::Status == 1 && Race::Data && Race::Data->IsWhole();
                const int floor = isIn ? Race::Data->myData->floor : 0;
                return floor > 0 || (isIn && Race::Data->dice > 0) ? std::optional(floor) : std::nullopt;
            },
            .told = [](int floor) { return Words::Of("9_Popups/ENDED.TOWER", "You climbed up to floor {N}.").With("{N}", floor); }},
    .afterWin = [](int) { Reports::SendCaught(Race::Name, &CSChangeDiceTowerClimb::dice); },
    .forget = &Race::Forget,
    .title = "Tower Climb",
    .icon = "die",
    .button = {.place = HomePlace::Right,
               .icon = "castle",
               .isShown = &Race::IsShowButton,
               .hasNotice = &Race::IsShowNotice,
               .secondsLeft = &Race::GetTimeLeft,
               .open = &Open,
               .needsServer = true,
               .popup = std::string(TowerClimbPopup::File),
               .onTimeUp = [] { LiveEvents::changed.RaiseGuarded(); },
               .lockedGround = UnlockGround::Yellow},
}};

// The status and the time left are given in any case, the other values only with whole data, so a
// reader must expect them to be absent. Without a popup, busy is false.
const StateValue state("tower", [] {
    Value value;
    value["status"] = Race::Status;
    value["left"] = Race::GetTimeLeft();
    if (!Race::Data || !Race::Data->IsWhole()) return value;
    const auto* popup = FindFirst<TowerClimbPopup>();
    value["floor"] = Race::Data->myData->floor;
    value["dice"] = Race::Data->dice;
    value["claimed"] = Race::GetRewardProgress();
    value["busy"] = popup && popup->IsBusy();
    return value;
});

}  // namespace
}  // namespace talmo
