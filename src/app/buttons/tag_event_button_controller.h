#pragma once
#include "app/buttons/event_name.h"
#include "engine/core/component.h"

namespace talmo {

// The "new" on an event's button: gone once the player has opened the event's screen.
class TagEventButtonController : public Component {
    COMPONENT(TagEventButtonController, Component);
    FIELD(EventName, eventName) = EventName::None;

    static constexpr std::string_view EVENT_KEY_DIC = "EVENT_FIRST_TIME_SAW_KEY";

    static inline Signal<EventName> SetEventName;  // an event's screen has been opened
    static bool IsFirstTimeSawEvent(EventName event);

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void SetFirstTimeSawEvent(EventName event);
};

}  // namespace talmo
