#pragma once
#include "app/popups/in_game_popup_base.h"
#include "net/events/event_runs.h"

namespace talmo {

class Image;
class Text;

class EndedEventRow : public Component {
    COMPONENT(EndedEventRow, Component);
    FIELD(Ref<Image>, icon);
    FIELD(Ref<Text>, title);
    FIELD(Ref<Text>, detail);

    void Init(const EventRuns::Ended& ended);
};

// Tells how each edition has ended that the player has left behind.
class EndedEventsPopup : public InGamePopupBase {
    COMPONENT(EndedEventsPopup, InGamePopupBase);
    static constexpr std::string_view File = "Ended Events Popup";
    FIELD(Ref<GameObject>, rows);
    FIELD(Ref<Rect>, panel);
    FIELD(float, aroundRows) = 400;
    FIELD(float, rowHeight) = 194;
    FIELD(float, mostRows) = 5.5f;  // in sight; half of the next one tells that they scroll

    void OnShow() override;
    void OnClose() override;
    void ShowSample() override;

protected:
    void OnEnable() override;

private:
    void Refresh();
    void ShowRows();

    std::vector<EventRuns::Ended> ended_;
};

}  // namespace talmo
