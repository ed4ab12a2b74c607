// What the game knows of the space jump.
#include "app/popups/popups_loader.h"
#include "app/toasts/notify.h"
#include "events/space_jump/space_jump_join_popup.h"
#include "events/space_jump/space_jump_popup.h"
#include "net/events/live_event.h"
#include "net/messages/gated_message.h"

namespace talmo {
namespace {

using Jump = SpaceJumpController;
using enum SpaceJumpStatus;

// Chooses the popup by status: 0 and 2 lead to the join popup, 1 to the run. A run whose data
// hasn't arrived can't be drawn, so that case only tells of the connection; a status not known yet
// gives the general message.
void Open() {
    const int status = Jump::Status();
    if (status == 0 || status == 2) Popups::Get<SpaceJumpJoinPopup>().OnInitAndShow(false);
    else if (status != 1) Notify::Instance().SomethingWrong();
    else if (Jump::Data) Popups::Get<SpaceJumpPopup>().OnShowAndInit(None, true, false, false);
    else Notify::Instance().UnConnectToServer();
}

void ShowStage(SpaceJumpStatus what, bool isInGame, LiveEvent::Step next) {
    SpaceJumpPopup& popup = Popups::Get<SpaceJumpPopup>();
    // Set before the popup is shown, so that closing it carries on with the step that waits.
    popup.onCloseAction = std::move(next);
    popup.OnShowAndInit(what, true, isInGame, false);
}

// Ties the controller to the live events: levels, home button and popups all go through these
// callbacks. The end is an empty DateTime while the status is unknown or a run's data is still on
// its way. The first popup's isDue only looks with HasNewWin; the win is taken in show, so asking
// doesn't use it up.
const LiveEvents::Entry spaceJump{{
    .name = std::string(Jump::Name),
    .unlockLevel = &Jump::GetLevelUnlock,
    .status = {"jumpStatus", &EventStatus::AsMessage<SCGetSpaceJumpStatus>},
    .join = [] { return std::make_shared<CSJoinSpaceJump>(); },
    .isJoined = [] { return Jump::Status() == 1; },
    .turn = {"spj", {}},
    .run = {.end = [] { return Jump::Status() < 0 || (Jump::Status() == 1 && !Jump::Data) ? DateTime() : Jump::TimeEndEvent; },
            .reached = [] { return EventRun::Some(Jump::Status() == 1 && Jump::Data ? Jump::Data->myData.streak : 0); },
            .told = [](int jumps) {
                return Words::Of("9_Popups/ENDED.JUMP", "You made {N} of {MAX} jumps.").With("{N}", jumps).With("{MAX}", Jump::MAX_STREAK);
            }},
    .beforeLevel = &Jump::DoSomethingBeforeStartNewLevel,
    .afterWin = [](int) { Jump::DoSomethingAfterCompleteLevel(); },
    .afterWinShown = [](LiveEvent::Step next) {
        // The win is taken here, so home won't show it again. Without a new one next has to be
        // called directly, or the steps after the level would not go on.
        if (Jump::TakeNewWin()) ShowStage(Win, true, next);
        else next();
    },
    .afterLoss = [](LiveEvent::Step next) {
        // LoseLevel comes first because it reports the loss, which must happen even when there is
        // no data to show. It leaves Data in place, and the popup still draws the lost run from
        // it.
        if (Jump::LoseLevel() && Jump::Data) ShowStage(Lose, true, next);
        else next();
    },
    .atStake = [] { return Jump::CanLostSomething() ? std::optional(0) : std::nullopt; },
    .levelNeverBegan = &Jump::DropLevel,
    .forget = &Jump::Forget,
    .title = "Space Jump",
    .icon = "rocket",
    .button = {.place = HomePlace::Right,
               .isShown = &Jump::IsShowEventButton,
               .hasNotice = &Jump::IsShowNotice,
               .secondsLeft = &Jump::GetTimeLeft,
               .open = &Open,
               .needsServer = true,
               .lockedGround = UnlockGround::Blue},
    .popups = {{.turn = HomeTurn::EventRewardCanClaim,
                .name = "Zedora_Didoduvo",
                .isDue = [] { return Jump::Status() == 1 && (Jump::IsShowNotice() || Jump::HasNewWin()); },
                .show = [](auto onClosed) { ShowStage(Jump::TakeNewWin() ? Win : None, false, onClosed); },
                .comesAgain = true},
               {HomeTurn::EventCanJoin, "Zedora Didoduvo", [] { return Jump::Status() == 0 && Jump::IsShowNotice(); },
                [](auto onClosed) {
                    // The popup is shared with Open, so the closing action is set for this
                    // showing.
                    SpaceJumpJoinPopup& popup = Popups::Get<SpaceJumpJoinPopup>();
                    popup.onCloseAction = std::move(onClosed);
                    popup.OnInitAndShow(false);
                }}},
}};

}  // namespace
}  // namespace talmo
