#pragma once
// A team's logo, wherever a team shows. A touch opens its page:
//
//     - Logo: {use: base/team_logo, Rect: {size: 112}}     # or base/team_logo_button
//
//     logo->InitAvatar(team.code, team.avatar_id, true);
#include "engine/ui/controls.h"

namespace talmo {

// Those that a team can choose from, in the order of their numbers.
struct TeamLogo {
    RECORD(TeamLogo)
    FIELD(Sprite, picture);
    FIELD(Color, top);
    FIELD(Color, bottom);

    static const std::vector<TeamLogo>& All();
};

class TeamAvatarUI : public Component {
    COMPONENT(TeamAvatarUI, Component);
    FIELD(Ref<Image>, avatarIcon);
    FIELD(Ref<Image>, ground);
    FIELD(Ref<Image>, light);  // over the ground, from above
    FIELD(int, teamCode) = 0;
    FIELD(bool, canViewTeamInfo) = true;

    void InitAvatar(int teamCode, int avatarId, bool canViewTeamInfo);
    void ViewTeamInfo();
    OPERATION(ViewTeamInfo);
};

}  // namespace talmo
