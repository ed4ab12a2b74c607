#pragma once
// Invites into an event that the server keeps (`join`, `isJoined` of its description). The button waits for the answer; as
// soon as the server's word says that the player is in, the popup goes on, whoever has asked for it.
#include "app/popups/in_game_popup_base.h"

namespace talmo {

class ButtonUIBase;
struct LiveEvent;
class TimeCountDownFormatDHM;

class JoinPopup : public InGamePopupBase {
    COMPONENT(JoinPopup, InGamePopupBase);
    FIELD(std::string, event);  // its name
    FIELD(Ref<TimeCountDownFormatDHM>, eventCountDown);
    FIELD(Ref<ButtonUIBase>, joinBtn);

    void OnShow() override;
    void Join();
    OPERATION(Join);

protected:
    void OnEnable() override;
    virtual void GoOn() {}  // he is in; called with all news until the popup closes

    const LiveEvent& Event() const;

private:
    void Refresh();
};

}  // namespace talmo
