// The star tournament's place in the game.
#include "app/popups/popups_loader.h"
#include "app/toasts/notify.h"
#include "engine/script/state.h"
#include "events/star_tournament/star_tournament_controller.h"
#include "events/star_tournament/star_tournament_popups.h"
#include "foundation/text/number_formatter.h"
#include "net/claims/reports.h"
#include "net/events/live_event.h"

namespace talmo {
namespace {

using Controller = StarTournamentController;

// The order of the tests matters. Status 1 without data comes first, so the ranking opens only
// once a joined player's data has come. A status other than 0 and 1, such as the initial -1, ends
// in the general error notice.
void Open() {
    if (Controller::EventStatus == 1 && !Controller::Data) Notify::Instance().UnConnectToServer();
    else if (Controller::EventStatus == 0) Popups::Get<StarTournamentJoinPopup>().OnShow();
    else if (Controller::EventStatus == 1) Popups::Get<StarTournamentPopup>().OnShow();
    else Notify::Instance().SomethingWrong();
}

// The entry is built as a static object, before the game has a configuration or a status. So it
// holds functions rather than values, and level, status and times are read when somebody asks for
// them.
const LiveEvents::Entry tournament{{
    .name = std::string(Controller::Name),
    .unlockLevel = &Controller::GetLevelUnlock,
    .takesPart = &Controller::InTour,
    .status = {"stStatus", &EventStatus::AsMessage<SCGetStarTournamentStatus>},
    .join = [] { return std::make_shared<CSJoinStarTournament>(); },
    .isJoined = [] { return Controller::EventStatus == 1; },
    .points = &Controller::Points,
    .item = {.id = [] { return std::string(Controller::ItemId); },
             .drawAmount = [] { return EventItem::Draw(Controller::GetItemCanSpawn()); }},
    .turn = {"st", {}},
    .run = {.end = [] {
                // Before joining, a run ends with the event. After joining it ends with the
                // tournament, but until Data has come PhaseTimeEnd isn't known for it, so an empty
                // DateTime is returned instead.
                if (Controller::EventStatus != 1) return Controller::TimeEnd;
                return Controller::Data ? Controller::PhaseTimeEnd : DateTime();
            },
            .told = [](int stars) { return Words::Of("9_Popups/ENDED.STARS", "You caught {N} {N|star|stars}.").With("{N}", NumberFormatter::FormatWithComma(stars)); }},
    .afterWin = [](int) { Reports::SendCaught(Controller::Name, &CSClaimStarTournamentScore::score); },
    .forget = &Controller::Forget,
    .title = "Star Tournament",
    .icon = "glowing_star",
    .button = {.place = HomePlace::Right,
               .isShown = &Controller::IsShowButton,
               .hasNotice = &Controller::IsShowNotice,
               .secondsLeft = [] {
                   // A joined player sees the time of his tournament and everybody else that of
                   // the event, so the number jumps when EventStatus changes.
                   return Controller::EventStatus == 1 ? Controller::GetPhaseTimeLeft() : Controller::GetTimeLeft();
               },
               .open = &Open,
               .needsServer = true,
               .lockedGround = UnlockGround::Blue},
    // The final ranks show with or without a chest. With that the tournament ends, and the next one may invite.
    .popups = {{.turn = HomeTurn::EventRewardCanClaim,
                .name = "Star Tournament",
                .isDue = [] { return Controller::EventStatus == 1 && Controller::Data && Controller::GetPhaseTimeLeft() <= 0; },
                .show = [](auto onClosed) { Popups::Get<StarTournamentPopup>().ShowThen(onClosed); },
                .needsButton = false,
                .comesAgain = true},
               {.turn = HomeTurn::EventCanJoin,
                .name = "Join the star tournament",
                .isDue = [] { return Controller::EventStatus == 0 && Controller::IsShowNotice(); },
                .show = [](auto onClosed) { Popups::Get<StarTournamentJoinPopup>().ShowThen(onClosed); }}},
}};

// Score -1 and rank 0 mean that the player has no record, either because there is no data or
// because his code isn't in the list. Ranks are stored from 0, so a stored 5 is given out as 6.
const StateValue state("starTournament", [] {
    Value value;
    const StarTournamentPlayerData* me = Controller::GetMyData(Controller::Data);
    value["status"] = Controller::EventStatus;
    value["score"] = me ? me->score : -1;
    value["rank"] = me ? me->rank + 1 : 0;
    value["runs"] = Controller::InTour();
    return value;
});

}  // namespace
}  // namespace talmo
