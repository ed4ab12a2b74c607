// What the game knows of the pinball event.
#include "app/guides/event_unlock_popup.h"
#include "app/popups/popups_loader.h"
#include "app/toasts/notify.h"
#include "engine/core/http.h"
#include "engine/core/time.h"
#include "events/pinball/screens/pin_ball_popup.h"
#include "foundation/time/system_real_time.h"
#include "net/events/live_event.h"

namespace talmo {
namespace {

using PinBall = PinBallController;

// Here the averages come as whole numbers.
void TakePart(Value status) {
    for (const char* average : {"avr_session", "avr_level"}) status[average] = Value(status[average].AsInt());
    EventStatus::AsMessage<SCGetPinBallData>(status);
}

void Open() {
    if (!Device::IsOnline() || !SystemRealTime::GetServerTimeSuccess()) return Notify::Instance().UnConnectToServer();
    Popups::Get<PinBallPopup>().OnShow();
}

extern const LiveEvents::Entry pinball;
const LiveEvents::Entry pinball{{
    .name = std::string(PinBall::Name),
    .unlockLevel = &PinBall::GetLevelUnlock,
    .status = {"pinballData", [](const Value& status) { TakePart(status); }},
    .item = {.id = [] { return std::string(PinBall::ItemId); },
             .canSpawn = &PinBall::CanSpawnItem,
             .drawAmount = [] {
                 const auto [min, max] = PinBall::GetBallCanSpawn();
                 return Random::Range(min, max);
             },
             .counts = [] { return PinBall::IsUnlocked() && PinBall::InEvent(); }},
    .turn = {"pb", &PinBall::NotReachedMaxProgressYet},
    .afterWin = [](int) { PinBall::DoSomethingAfterCompleteLevel(); },
    .forget = [] { PinBall::TimeEnd = {}; },
    .title = "Sweet Pinball",
    .icon = "pinball_ball",
    .button = {.place = HomePlace::Right,
               .isShown = &PinBall::IsShowButton,
               .hasNotice = &PinBall::HasNotice,
               .secondsLeft = &PinBall::GetTimeLeft,
               .open = &Open,
               .openLocked = [] {
                   Popups::Get<EventUnlockPopup>().InitAndShow(*pinball.operator->(), EventUnlockPopup::BackgroundColor::Blue,
                                                               PinBall::GetLevelUnlock());
               }},
}};

}  // namespace
}  // namespace talmo
