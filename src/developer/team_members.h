#pragma once
// A lighter page of one's own team, by its leader and its members: `./play --show gallery/team_members`.
#include "engine/ui/text.h"
#include "net/teams/team_data.h"

namespace talmo {

class AvatarUI;
class TeamMemberList;
struct SCTeamInfoCompress;

class MyTeamMemberPanel : public Component {
    COMPONENT(MyTeamMemberPanel, Component);
    FIELD(Ref<AvatarUI>, avatar);  // the leader's
    FIELD(Ref<Text>, txtLeader);
    FIELD(Ref<Text>, txtDescription);
    FIELD(Ref<Text>, txtMembers);
    FIELD(Ref<TeamMemberList>, members);

    void Show(const TeamData& team);

protected:
    void OnEnable() override;

private:
    void OnTeamData(const SCTeamInfoCompress& reply);
};

}  // namespace talmo
