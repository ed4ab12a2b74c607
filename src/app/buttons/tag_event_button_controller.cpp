/*
 * Shows a tag on an event's button until that event's screen has been opened, and remembers this
 * on the device. The stored number is 0 while the event is unseen and 1 afterwards.
 */
#include "app/buttons/tag_event_button_controller.h"

#include "engine/core/files.h"
#include "engine/core/listening.h"

namespace talmo {

DESCRIBE(TagEventButtonController)

namespace {
// DailyLogin, for example, gives EVENT_FIRST_TIME_SAW_KEY_13. Renumbering EventName would
// therefore tie stored answers to other events.
std::string KeyOf(EventName event) { return std::string(TagEventButtonController::EVENT_KEY_DIC) + '_' + std::to_string(int(event)); }
}  // namespace

bool TagEventButtonController::IsFirstTimeSawEvent(EventName event) {
    const std::string key = KeyOf(event);
    // Merely asking already stores a 0 for an event not met before.
    if (!Preferences::Has(key)) Preferences::SetInt(key, 0);
    return Preferences::GetInt(key) == 0;
}

void TagEventButtonController::OnCreate() {
    if (!IsNew()) Owner().SetActive(false);
}

void TagEventButtonController::OnEnable() { ListenWhileEnabled(SetEventName, this, &TagEventButtonController::SetFirstTimeSawEvent); }

void TagEventButtonController::SetFirstTimeSawEvent(EventName opened) {
    // The signal goes out for whichever event was opened, so each tag picks out its own.
    if (opened != eventName || !IsNew()) return;
    Preferences::SetInt(KeyOf(eventName), 1);
    Owner().SetActive(false);
}

}  // namespace talmo
