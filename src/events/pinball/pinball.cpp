// What the game knows of the pinball event.
#include "app/popups/popups_loader.h"
#include "engine/core/time.h"
#include "events/pinball/screens/pin_ball_popup.h"
#include "net/events/live_event.h"

namespace talmo {
namespace {

using PinBall = PinBallController;

// Here the averages come as whole numbers.
void TakePart(Value status) {
    // Has to come before AsMessage, which reads the same two keys into the message's double
    // fields. Later rules therefore see whole numbers here, though they round up fractions
    // themselves.
    for (const char* average : {"avr_session", "avr_level"}) status[average] = Value(status[average].AsInt());
    EventStatus::AsMessage<SCGetPinBallData>(status);
}

// The event's hooks for the shared live event code. Most just forward to PinBallController, so
// rules belong there and only wiring and texts belong here.
const LiveEvents::Entry pinball{{
    .name = std::string(PinBall::Name),
    .unlockLevel = &PinBall::GetLevelUnlock,
    .takesPart = &PinBall::InEvent,
    .status = {"pinballData", [](const Value& status) { TakePart(status); }},
    .item = {.id = [] { return std::string(PinBall::ItemId); },
             .drawAmount = [] {
                 // The upper bound is excluded: with the fallback {4, 8} a level gets 4 to 7
                 // balls.
                 const auto [min, max] = PinBall::GetBallCanSpawn();
                 return Random::Range(min, max);
             },
             .needs = EventItem::Link::Clock},
    .turn = {"pb", &PinBall::NotReachedMaxProgressYet},
    .run = {.end = [] { return PinBall::TimeEnd; },
            .reached = [] {
                // Balls alone count as having played: 3 balls, no score and no progress give 0,
                // not nullopt. An untouched record gives nullopt, and so does a finished ladder.
                const PinBallData& data = PinBall::Data();
                const bool hasPlayed = data.ball + data.score + data.progress > 0;
                return hasPlayed && PinBall::NotReachedMaxProgressYet() ? std::optional(data.progress) : std::nullopt;
            },
            .told = [](int prizes) {
                return Words::Of("9_Popups/ENDED.PINBALL", "You won {N} of {MAX} prizes.").With("{N}", prizes).With("{MAX}", PinBall::GetMaxProgress());
            }},
    .afterWin = [](int) { PinBall::DoSomethingAfterCompleteLevel(); },
    .forget = [] { PinBall::TimeEnd = {}; },
    .title = "Sweet Pinball",
    .icon = "steel_ball",
    .button = {.place = HomePlace::Right,
               .isShown = &PinBall::InEvent,
               .hasNotice = &PinBall::HasNotice,
               .secondsLeft = &PinBall::GetTimeLeft,
               .open = [] { Popups::Get<PinBallPopup>().OnShow(); },
               .popup = std::string(PinBallPopup::File),
               .lockedGround = UnlockGround::Blue},
}};

}  // namespace
}  // namespace talmo
