/*
 * Fills a page with a team's description, size, leader and members. A player with a team gets it
 * from the server's reply, one without sees a made-up team at once; both ways end in Show.
 */
#include "developer/team_members.h"

#include "app/players/avatar_ui.h"
#include "engine/core/listening.h"
#include "net/teams/team_event_manager.h"
#include "net/teams/team_messages.h"
#include "social/team/team_card.h"
#include "social/team/team_member_ui.h"

namespace talmo {

DESCRIBE(MyTeamMemberPanel)

void MyTeamMemberPanel::OnEnable() {
    // Listening starts before the request, so the reply can't be missed.
    ListenWhileEnabled(TeamEventManager::Instance().GetTeamInfo, this, &MyTeamMemberPanel::OnTeamData);
    if (Teams::HasOwn()) return Teams::AskForOwn();
    TeamData sample;
    sample.description = "Who has no team sees this one.";
    sample.num_member = 12;
    sample.max_member = 30;
    // The first member is the owner, whom Show needs for the leader's name and avatar. Avatar ids
    // run from 0 to 7 and begin again.
    for (int i = 0; i < sample.num_member; ++i) {
        MemberData& member = sample.member_infos.emplace_back();
        member.code = i + 1;
        member.role = i == 0 ? TeamRole::Owner : TeamRole::Member;
        member.name = i % 2 ? "Mia" : "Leo";
        member.avatar_id = i % 8;
    }
    Show(sample);
}

void MyTeamMemberPanel::OnTeamData(const SCTeamInfoCompress& reply) {
    // Replies about other teams are passed over.
    if (reply.my_team) Show(reply.team_info);
}

void MyTeamMemberPanel::Show(const TeamData& team) {
    txtDescription->text = team.description;
    txtMembers->text = std::to_string(team.num_member) + '/' + std::to_string(team.max_member);
    // Without an owner in the list, the leader's name and avatar stay as they were.
    for (const MemberData& member : team.member_infos) {
        if (!TeamRole::Is(member.role, TeamRole::Owner)) continue;
        txtLeader->text = member.name;
        avatar->Init(member.code, member.avatar_id, member.avatar_url, member.frame_id, member.frame_expiration);
    }
    members->Show(team);
}

}  // namespace talmo
