/*
 * Declares a popup that is both opened and filled by one call, InitAndShow; ShowSample makes the
 * same call with values of its own.
 */
#pragma once
#include "app/popups/in_game_popup_base.h"
#include "engine/ui/text.h"
#include "net/events/live_event.h"

namespace talmo {

// Tells at which level a live event opens.
class EventUnlockPopup : public InGamePopupBase {
    COMPONENT(EventUnlockPopup, InGamePopupBase);
    static constexpr std::string_view File = "EventUnlock Popup";
    using BackgroundColor = UnlockGround;

    using Ground = ContentName<BoxStyleNames>;
    FIELD(Ref<Box>, backgroundImage);
    // Looked up by the enum's number, so the order here must follow UnlockGround.
    FIELD(std::vector<Ground>, bgSprs);  // by BackgroundColor
    FIELD(Ref<Text>, title);
    FIELD(Ref<Text>, detailTmp);
    FIELD(Ref<Image>, decor);

    // Fields that aren't set are skipped, so a template may lack some.
    void InitAndShow(const LiveEvent& event, BackgroundColor bgColor, int levelUnlock);
    void ShowSample() override { InitAndShow({.title = "Balloon Streak", .icon = "blossom"}, BackgroundColor::Yellow, 12); }
};

}  // namespace talmo
