#pragma once
#include "app/buttons/event_name.h"
#include "app/popups/in_game_popup_base.h"
#include "engine/ui/text.h"

namespace talmo {

// Tells at which level a live event opens.
class EventUnlockPopup : public InGamePopupBase {
    COMPONENT(EventUnlockPopup, InGamePopupBase);
    static constexpr std::string_view File = "EventUnlock Popup";
    using EventName = talmo::EventName;
    ENUM_IN_CLASS(BackgroundColor, Blue, Yellow, Green)

    // Lists by event have one entry for each number of EventName.
    using Style = ContentName<TextStyleNames>;
    using Ground = ContentName<BoxStyleNames>;
    FIELD(Ref<Box>, backgroundImage);
    FIELD(std::vector<Ground>, bgSprs);                   // by BackgroundColor
    FIELD(Ref<Text>, title);
    FIELD(Ref<Text>, detailTmp);
    FIELD(std::vector<Style>, fontMts);                   // of the detail, by event
    FIELD(Ref<Image>, decor);
    FIELD(std::vector<Sprite>, decorImages);              // by event
    FIELD(std::vector<Ref<GameObject>>, eventContents);   // more that belongs to one event, by event

    void InitAndShow(EventName eventName, BackgroundColor bgColor, int levelUnlock);
    void ShowSample() override { InitAndShow(EventName::Flower_Raise_Streak, BackgroundColor::Yellow, 12); }
};

}  // namespace talmo
