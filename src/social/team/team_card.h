#pragma once
#include "engine/ui/controls.h"
#include "net/teams/team_data.h"

namespace talmo {

class TeamAvatarUI;
class TeamMemberList;

// All about one team, as its popup and its own page show it.
class TeamCard : public Component {
    COMPONENT(TeamCard, Component);
    FIELD(Ref<TeamAvatarUI>, logo);
    FIELD(Ref<Text>, txtName);  // none: it stands elsewhere
    FIELD(Ref<Text>, txtDescription);
    FIELD(Ref<Text>, txtType);
    FIELD(Ref<Text>, txtRequiredLevel);
    FIELD(Ref<Text>, txtMembers);
    FIELD(Ref<Text>, txtTeamScore);
    FIELD(Ref<Text>, txtWeeklyHelps);
    FIELD(Ref<TeamMemberList>, members);

    void Show(const TeamData& team);
};

// Asks once more, then leaves the player's team.
class LeaveTeamButton : public Component {
    COMPONENT(LeaveTeamButton, Component);
    void Ask();
    OPERATION(Ask);

protected:
    void OnUpdate() override;
};

}  // namespace talmo
