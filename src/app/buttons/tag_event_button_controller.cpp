#include "app/buttons/tag_event_button_controller.h"

#include "engine/core/files.h"

namespace talmo {

DESCRIBE(TagEventButtonController)

namespace {
std::string KeyOf(const std::string& event) { return std::string(TagEventButtonController::EVENT_KEY_DIC) + '_' + event; }
}  // namespace

bool TagEventButtonController::IsFirstTimeSawEvent(const std::string& event) {
    const std::string key = KeyOf(event);
    if (!Preferences::Has(key)) Preferences::SetInt(key, 0);
    return Preferences::GetInt(key) == 0;
}

void TagEventButtonController::OnCreate() {
    if (event.empty() || !IsFirstTimeSawEvent(event)) Owner().SetActive(false);
}

void TagEventButtonController::OnEnable() { SetEventName.Add(this, &TagEventButtonController::SetFirstTimeSawEvent); }
void TagEventButtonController::OnDisable() { SetEventName.Remove(this, &TagEventButtonController::SetFirstTimeSawEvent); }

void TagEventButtonController::SetFirstTimeSawEvent(const std::string& opened) {
    if (opened != event || !IsFirstTimeSawEvent(event)) return;
    Preferences::SetInt(KeyOf(event), 1);
    Owner().SetActive(false);
}

}  // namespace talmo
