#pragma once
#include "engine/core/component.h"

namespace talmo {

// The numbers are part of what the device keeps.
ENUM(EventName, None = -1, Zedora_Didoduvo, Travel_Frenzy, Zerurir_Pass, Vadova_Vuzoziro, Garden_Treasure, Flower_Raise_Streak,
     Divor_Avuz, Sweet_Pinball, Star_Treasure, Level_Treasure, Balloon_Battle, Team_Collection, Treasure_Hunt, DailyLogin,
     Tower_Climb, Collection)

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

private:
    void SetFirstTimeSawEvent(EventName event);
};

}  // namespace talmo
