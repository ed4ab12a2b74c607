// The race's place in the game.
#include "app/popups/popups_loader.h"
#include "app/toasts/notify.h"
#include "engine/script/state.h"
#include "events/race/race_controller.h"
#include "events/race/race_popups.h"
#include "net/claims/reports.h"
#include "net/events/live_event.h"

namespace talmo {
namespace {

using Controller = RaceController;

// Chooses by EventStatus. Status 1 without race data has to be caught first: RacePopup's Init
// returns early when there is no race, so the player gets a toast instead. 0 leads to the joining
// popup, 1 to the race, and -1, the value before the server has told, to SomethingWrong.
void Open() {
    if (Controller::EventStatus == 1 && !Controller::HasRace()) Notify::Instance().UnConnectToServer();
    else if (Controller::EventStatus == 0) Popups::Get<RaceJoinPopup>().OnShow();
    else if (Controller::EventStatus == 1) Popups::Get<RacePopup>().OnShow();
    else Notify::Instance().SomethingWrong();
}

// Ranks count from 0 in the data and from 1 on the button, so rank 2 reads "3". Without an entry
// for the player, or while IsNotice holds, the words stay empty.
Words Rank() {
    const RacePlayerData* me = Controller::GetMyData(Controller::RaceData);
    return me && !Controller::IsNotice() ? Words(std::to_string(me->rank + 1)) : Words();
}

// The functions and lambdas read RaceController's static state when they are called. `end` gives a
// default DateTime while the status is 1 but the race's data are still to come. The designated
// initialisers have to follow the members' order of declaration, or this won't compile.
const LiveEvents::Entry race{{
    .name = std::string(Controller::Name),
    .unlockLevel = &Controller::GetLevelUnlock,
    .takesPart = &Controller::InRace,
    .status = {"raceStatus", &EventStatus::AsMessage<SCGetRaceStatus>},
    .join = [] { return std::make_shared<CSJoinRace>(); },
    .isJoined = [] { return Controller::EventStatus == 1; },
    .points = &Controller::Points,
    .turn = {"dr", {}},
    .run = {.end = [] { return Controller::EventStatus == 1 && !Controller::HasRace() ? DateTime() : Controller::TimeEnd; },
            .told = [](int wins) {
                return Words::Of("9_Popups/ENDED.RACE", "You won {N} of {MAX} levels.").With("{N}", wins).With("{MAX}", Controller::MaxWin);
            }},
    .afterWin = [](int) { Reports::Send(Controller::Name, CSWinRaceLevel(), 1); },
    .forget = &Controller::Forget,
    .title = "Race",
    .icon = "race_car",
    .button = {.place = HomePlace::Right,
               .isShown = &Controller::IsShowButton,
               .hasNotice = &Controller::IsNotice,
               .secondsLeft = &Controller::GetTimeLeft,
               .open = &Open,
               .needsServer = true,
               .count = &Rank,
               .lockedGround = UnlockGround::Blue},
    // A lost race is told also when the event, and with it the button, is over.
    .popups = {{.turn = HomeTurn::EventRewardCanClaim,
                .name = "Race",
                .isDue = [] { return Controller::IsWin(Controller::RaceData) || Controller::IsLose(Controller::RaceData); },
                .show = [](auto onClosed) { Popups::Get<RacePopup>().ShowThen(onClosed); },
                .needsButton = false},
               {.turn = HomeTurn::EventCanJoin,
                .name = "Join the race",
                .isDue = [] { return Controller::EventStatus == 0 && Controller::InEventTime(); },
                .show = [](auto onClosed) { Popups::Get<RaceJoinPopup>().ShowThen(onClosed); }}},
}};

const StateValue state("race", [] {
    Value value;
    const RacePlayerData* me = Controller::GetMyData(Controller::RaceData);
    value["status"] = Controller::EventStatus;
    // -1 sets a missing entry apart from a racer with 0 points. The rank below can use 0 for that,
    // as it counts from 1 here.
    value["points"] = me ? me->point : -1;
    value["rank"] = me ? me->rank + 1 : 0;
    std::string others;  // real players' points
    // `me` points into this same RaceData, so comparing addresses is enough to skip the player.
    // The points are joined without a separator: 2, 0 and 4 give "204".
    if (Controller::RaceData)
        for (const RacePlayerData& racer : Controller::RaceData->players_data)
            if (&racer != me && racer.code > 1000) others += std::to_string(racer.point);
    value["others"] = others;
    return value;
});

}  // namespace
}  // namespace talmo
