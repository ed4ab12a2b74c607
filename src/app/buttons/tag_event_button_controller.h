#pragma once
#include "engine/core/component.h"
#include "net/events/live_event.h"

namespace talmo {

// The "new" on an event's button: gone once the player has opened the event's screen.
class TagEventButtonController : public Component {
    COMPONENT(TagEventButtonController, Component);
    FIELD(EventName, eventName) = EventName::None;

    static constexpr std::string_view EVENT_KEY_DIC = "EVENT_FIRST_TIME_SAW_KEY";

    static inline Signal<EventName> SetEventName;  // an event's screen has been opened
    bool IsNew() const { return eventName != EventName::None && IsFirstTimeSawEvent(eventName); }
    static bool IsFirstTimeSawEvent(EventName event);

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void SetFirstTimeSawEvent(EventName event);
};

}  // namespace talmo
