#pragma once
// Any team: who is in it, and the way into it.
#include "app/popups/in_game_popup_base.h"
#include "net/teams/team_data.h"

namespace talmo {

class ButtonUIBase;
class TeamCard;
class Text;
struct SCTeamInfoCompress;

class TeamInfoPopup : public InGamePopupBase {
    COMPONENT(TeamInfoPopup, InGamePopupBase);
    FIELD(Ref<TeamCard>, card);
    FIELD(Ref<Rect>, list);       // reaches to the foot where there is no button
    FIELD(Ref<ButtonUIBase>, btnJoin);
    FIELD(Ref<Text>, txtJoin);
    FIELD(Ref<GameObject>, btnLeave);

    void InitData(const TeamData& team);
    void ShowSample() override;

    void BtnJoin();
    OPERATION(BtnJoin);

protected:
    void OnEnable() override;

private:
    void OnTeamData(const SCTeamInfoCompress& reply);
    void ShowButton();
    void Joined();

    TeamData teamData_;
    bool isAsking_ = false;
};

}  // namespace talmo
