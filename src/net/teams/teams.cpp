/*
 * Keeps the player's team code in the saved user data and turns the server's team answers into
 * signals. View and AskForOwn only send a request; the answer comes later through
 * SCTeamInfoCompress::OnData, which updates the membership first and then tells the screens.
 */
#include "data/save/data_manager.h"
#include "net/messages/packed_record.h"
#include "net/teams/team_event_manager.h"
#include "net/teams/team_messages.h"

namespace talmo {
namespace {

TeamEventManager& Hub() { return TeamEventManager::Instance(); }

int viewed = 0;  // the team that the player wants to see

}  // namespace

bool TeamRole::Is(std::string_view role, std::string_view which) {
    // Only role is lowered, so which must be lower case, as the TeamRole constants are: "Owner"
    // matches "owner".
    return std::ranges::equal(role, which, {}, [](unsigned char letter) { return std::tolower(letter); });
}

const MemberData* TeamData::Find(int member) const {
    const auto found = std::ranges::find(member_infos, member, &MemberData::code);
    return found == member_infos.end() ? nullptr : &*found;
}

int Teams::OwnCode() { return DataManager::Instance().User().team_code; }

void Teams::View(int team) {
    viewed = team;
    CSTeamInfoCompress request;
    request.team_code = team;
    request.Send();
}

void Teams::AskForOwn() { CSTeamInfoCompress().Send(); }

void Teams::Enter(int team) {
    // Repeated answers about the same team end here, so TeamJoin is raised only on a change.
    if (OwnCode() == team) return;
    // Stored before the signal, so that listeners who ask OwnCode get the new team.
    DataManager::Instance().User().team_code = team;
    Hub().TeamJoin();
    DataManager::Instance().SaveData_Local(true);
}

void Teams::Lose() {
    DataManager::Instance().User().team_code = 0;
    Hub().TeamKick();
    DataManager::Instance().SaveData_Local(true);
}

void SCTeamInfoCompress::OnData() {
    const auto known = ReadPacked<decltype(team_info)>(data, "Team");
    if (!known) return;
    team_info = *known;
    if (team_info.code == 0) {
        if (my_team) Teams::Lose();
        return;
    }
    if (my_team) Teams::Enter(team_info.code);
    Hub().GetTeamInfo(*this);
    if (viewed != team_info.code) return;
    // Cleared before the signal, so that a listener may call View again without losing its wish.
    viewed = 0;
    Hub().ViewTeam(team_info);
}

void SCTeamNewRandomListCompress::OnData() {
    if (const auto teams = ReadPacked<std::vector<TeamDataSort>>(data, "Teams")) Hub().GetNewTeamList(*teams);
}

void SCTeamSearch::OnData() { Hub().TeamSearch(*this); }

}  // namespace talmo
