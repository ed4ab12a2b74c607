#pragma once
#include "engine/core/component.h"

namespace talmo {

// The "new" on an event's button: gone once the player has opened the event's screen.
class TagEventButtonController : public Component {
    COMPONENT(TagEventButtonController, Component);
    FIELD(std::string, event);  // its name

    static constexpr std::string_view EVENT_KEY_DIC = "EVENT_FIRST_TIME_SAW_KEY";

    static inline Signal<const std::string&> SetEventName;  // an event's screen has been opened
    static bool IsFirstTimeSawEvent(const std::string& event);

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void SetFirstTimeSawEvent(const std::string& event);
};

}  // namespace talmo
