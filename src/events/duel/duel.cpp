// The duel's place in the game.
#include "app/popups/popups_loader.h"
#include "app/toasts/notify.h"
#include "events/duel/duel_controller.h"
#include "events/duel/duel_popup.h"
#include "net/claims/reports.h"
#include "net/events/live_event.h"

namespace talmo {
namespace {

using Duel = DuelController;

// Both home popups below open the duel this way, so that the caller learns when the player is done
// with it.
void OpenPopup(std::function<void()> onClosed) { Popups::Get<DuelPopup>().ShowThen(std::move(onClosed)); }

// Registered at program start, before there is any state. The lambdas therefore read
// DuelController anew at each call.
const LiveEvents::Entry duel{{
    .name = std::string(Duel::Name),
    .unlockLevel = &Duel::GetLevelUnlock,
    .takesPart = [] { return Duel::InEvent() && !Duel::IsEventEnded(); },
    .status = {"duelStatus", &EventStatus::AsMessage<ScGetDuelStatus>},
    .join = [] { return std::make_shared<CsJoinDuel>(); },
    .isJoined = &Duel::IsJoined,
    .points = &Duel::Points,
    .item = {.id = [] { return std::string(Duel::ItemId); },
             .drawAmount = [] { return EventItem::Draw(Duel::GetItemCanSpawn()); }},
    .turn = {"du", {}},
    .run = {.end = [] { return Duel::IsJoined() && !Duel::data ? DateTime() : Duel::timeEnd; },
            .reached = [] {
                // A player who joined but has neither finished a phase nor scored has reached
                // nothing. Phase 0 with score 0 gives no value, phase 0 with score 3 gives 0, and
                // phase 2 gives 2 whatever the score. `data` is tested first because it is empty
                // between two duels.
                const bool hasPlayed = Duel::CurrentPhaseIndex > 0 || (Duel::data && Duel::data->score > 0);
                return Duel::IsJoined() && hasPlayed ? std::optional(Duel::CurrentPhaseIndex) : std::nullopt;
            },
            .told = [](int duels) {
                // Phases count from 0, so the index of the current one is also the number of duels
                // behind the player: index 2 reads as 2 won.
                return Words::Of("9_Popups/ENDED.DUEL", "You won {N} of {MAX} duels.").With("{N}", duels).With("{MAX}", Duel::kPhases);
            }},
    .afterWin = [](int) { Reports::SendCaught(Duel::Name, &CsClaimDuelScore::score); },
    .forget = &Duel::Forget,
    .title = "Balloon Battle",
    .icon = "balloon",
    .button = {.place = HomePlace::Left,
               .icon = "boxing_glove",  // the balloon streak has the balloon
               .isShown = &Duel::IsShowButton,
               .hasNotice = &Duel::IsNotice,
               .secondsLeft = [] { return std::int64_t(Duel::GetTimeLeft().TotalSeconds()); },
               .open = [] {
                   // Status 0 is the one that also raises the invitation. With any other status a
                   // player who hasn't joined gets a toast instead of the popup.
                   if (Duel::eventStatus == 0 || Duel::IsJoined()) Popups::Get<DuelPopup>().OnShow();
                   else Notify::Instance().SomethingWrong();
               },
               .needsServer = true,
               .popup = std::string(DuelPopup::File),
               .lockedGround = UnlockGround::Blue},
    .popups = {{HomeTurn::EventRewardCanClaim, "Duel", &Duel::HasRewardUnClaim, &OpenPopup},
               {HomeTurn::EventCanJoin, "Duel invitation", [] { return Duel::eventStatus == 0 && Duel::InEventTime(); }, &OpenPopup}},
}};

}  // namespace
}  // namespace talmo
