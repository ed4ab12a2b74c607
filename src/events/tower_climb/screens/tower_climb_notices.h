/*
 * Declares the three notices of a race. Each gets its content in a different way: the invitation
 * from the shared race data, the end notice through InitAndShow, and the push notice from
 * LastKnockOut when it is shown.
 */
#pragma once
// What invites into a race, and what tells of its end and of a push.
#include "app/invitations/join_popup.h"
#include "engine/core/words.h"
#include "events/tower_climb/rules/tower_climb_controller.h"

namespace talmo {

class Figure;
class MatchedGroup;
class Particles;
class Text;
class TimeCountDownFormatDHM;

class TowerClimbJoinPopup : public JoinPopup {
    COMPONENT(TowerClimbJoinPopup, JoinPopup);
    static constexpr std::string_view File = "TowerClimbJoin Popup";
    FIELD(Ref<MatchedGroup>, joining);

    void OnShow() override;
    void ShowSample() override;

protected:
    void GoOn() override;
};

class TowerClimbFinishPopup : public InGamePopupBase {
    COMPONENT(TowerClimbFinishPopup, InGamePopupBase);
    static constexpr std::string_view File = "TowerClimbFinish Popup";
    FIELD(Ref<Text>, detailTmp);
    FIELD(Ref<Figure>, champion);
    FIELD(Ref<Particles>, confetti);  // for the player himself

    // Use this instead of OnShow, which it calls itself, as a bare OnShow would leave the text and
    // the champion's skin unset.
    void InitAndShow(const TowerClimbPlayerData* winner);
    void ShowSample() override;

    // The color is given as hex digits without the leading #, which the text already has.
    static Words FinishDetail(const std::string& color, const Words& name);
    static Words You() { return Words::Of("4_Team/YOU", "You"); }
};

class TowerClimbKnockOutPopup : public InGamePopupBase {
    COMPONENT(TowerClimbKnockOutPopup, InGamePopupBase);
    static constexpr std::string_view File = "TowerClimbKnockOut Popup";
    FIELD(Ref<Text>, detailTmp);

    // Ask before showing the popup: OnShow takes the push away, and from then on this is false.
    static bool HasKnockOut() { return TowerClimbController::LastKnockOut.has_value(); }
    void OnShow() override;
    void ShowSample() override;
};

}  // namespace talmo
