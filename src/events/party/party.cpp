// The party's place in the game.
#include "app/popups/popups_loader.h"
#include "engine/script/state.h"
#include "events/party/party_controller.h"
#include "events/party/party_popups.h"
#include "net/claims/reports.h"
#include "net/events/live_event.h"

namespace talmo {
namespace {

using Party = PartyController;

void OpenParty() {
    // Needs PartyData to be there. Only status 0 leads to joining; every other one opens the party
    // itself.
    if (Party::PartyData->status == 0) Popups::Get<PartyJoinPopup>().OnShow();
    else Popups::Get<PartyPopup>().OnShow();
}

// The notice has to be asked first: it is only true while PartyData exists, which the comparison
// then reads. The status tells a player who may join from one whose party wants attention.
bool IsDue(int status) { return Party::IsShowNotice() && Party::PartyData->status == status; }

// Connects the party to what all live events share. The end is given as an empty date without
// PartyData because `forget` clears only the data and leaves TimeEnd at its old value. Of the two
// popups at most one is due, as each asks for a different status.
const LiveEvents::Entry party{{
    .name = std::string(Party::Name),
    .unlockLevel = &Party::GetLevelUnlock,
    .takesPart = &Party::InParty,
    .status = {"partyData", &EventStatus::AsMessage<SCGetPartyData>},
    .join = [] { return std::make_shared<CSJoinParty>(); },
    .isJoined = &Party::InParty,
    .points = &Party::Points,
    .item = {.id = [] { return std::string(Party::ItemId); },
             .drawAmount = [] { return EventItem::Draw(Party::GetItemCanSpawn()); }},
    .turn = {"p", {}},
    .run = {.end = [] { return Party::PartyData ? Party::TimeEnd : DateTime(); },
            .reached = &Party::ChestsOpened,
            .told = [](int chests) {
                return Words::Of("9_Popups/ENDED.PARTY", "You opened {N} of {MAX} chests.").With("{N}", chests).With("{MAX}", Party::kPhases);
            }},
    .afterWin = [](int) { Reports::SendCaught(Party::Name, &CSClaimPartyScore::score); },
    .forget = [] { Party::PartyData.reset(); },
    .title = "Travel Frenzy",
    .icon = "party",
    .button = {.place = HomePlace::Right,
               .isShown = &Party::IsShowEventButton,
               .hasNotice = &Party::IsShowNotice,
               .secondsLeft = [] {
                   // Someone in a party sees the time of the phase, anyone else that of the event.
                   // PartyData is read unchecked, which relies on the button being shown only
                   // while there is data.
                   const bool isIn = Party::PartyData->status != 0;
                   return isIn ? Party::GetTimeOfPhaseLeft() : Party::GetTimeLeft();
               },
               .open = &OpenParty,
               .needsServer = true,
               .lockedGround = UnlockGround::Blue},
    .popups = {{HomeTurn::EventRewardCanClaim, "Travel_Frenzy", [] { return IsDue(1); },
                [](auto onClosed) { Popups::Get<PartyPopup>().ShowThen(onClosed); }},
               {HomeTurn::EventCanJoin, "Travel Frenzy", [] { return IsDue(0); },
                [](auto onClosed) { Popups::Get<PartyJoinPopup>().ShowThen(onClosed); }}},
}};

const StateValue phase("party", [] {  // the phase, from 1, or "none" or "over"
    // -1 stands both for no open chest and for no data, so IsFinished has to tell "over" from
    // "none". With the first chest claimed the index is 1 and the value 2.
    const int current = Party::GetCurrenPhase();
    return current >= 0 ? Value(current + 1) : Value(Party::IsFinished() ? "over" : "none");
});
const StateValue partyProgress("partyProgress", [] { return Value(Party::PartyData ? Party::PartyData->progress : 0); });

}  // namespace
}  // namespace talmo
