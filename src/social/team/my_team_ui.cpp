/*
 * Shows the player's own team on a page with three panels, of which one is open at a time: chat,
 * information and the edit form. The team is kept in the static teamData, which is replaced by the
 * server's reply or by a saved edit; UpdateInfo then redraws the header and, if it is open, the
 * card. Enabling the page opens the chat and drops the data of a team that is no longer the
 * player's.
 */
#include "social/team/my_team_ui.h"

#include "app/players/team_avatar_ui.h"
#include "app/popups/popups_loader.h"
#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "engine/core/listening.h"
#include "foundation/text/split.h"
#include "net/teams/team_event_manager.h"
#include "net/teams/team_messages.h"
#include "social/team/team_card.h"
#include "social/team/team_forms.h"

namespace talmo {

DESCRIBE(MyTeamUI)
DESCRIBE(TeamContributionGuide)

void MyTeamUI::OnCreate() {
    chatTab->onChange.Add([this](bool on) { if (on) SelectChatRoom(); });
    editForm->onEditTeamInfo.Add([this] {
        teamData = editForm->Edited();
        UpdateInfo();
        if (editForm->Owner().IsActive()) SelectTeamInfo();  // he may have gone to the chat meanwhile
    });
}

void MyTeamUI::OnEnable() {
    ListenWhileEnabled(TeamEventManager::Instance().GetTeamInfo, this, &MyTeamUI::OnTeamData);
    chatTab->SetOn(true);
    // Called directly too, so the chat opens even if the toggle was on already and reports no
    // change.
    SelectChatRoom();
    // teamData is static and outlives the page, so it can still describe an earlier team.
    if (teamData.code != Teams::OwnCode()) teamData = TeamData();  // of a team that he has left
    UpdateInfo();
}

void MyTeamUI::OnTeamData(const SCTeamInfoCompress& reply) {
    // Replies about other teams arrive through the same event.
    if (!reply.my_team) return;
    teamData = reply.team_info;
    UpdateInfo();
}

void MyTeamUI::UpdateInfo() {
    // A code of 0 means that no team is known yet: logo and member count are then hidden or blank.
    const bool isKnown = teamData.code != 0;
    logo->Owner().SetActive(isKnown);
    logo->InitAvatar(teamData.code, teamData.avatar_id, true);
    txtName->text = teamData.name;
    txtMembers->text = isKnown ? std::to_string(teamData.num_member) + '/' + std::to_string(teamData.max_member) : "";
    btnEdit->SetActive(TeamRights::Of(teamData, DataManager::Instance().User().code).CanEdit());
    // A closed card is skipped, as SelectTeamInfo fills it on opening.
    if (teamInfo->Owner().IsActive()) teamInfo->Show(teamData);
}

void MyTeamUI::Show(const GameObject& panel) {
    // The panel must be one of these three; with any other, all would be switched off.
    for (GameObject* one : {chatRoom.Get(), infoPanel.Get(), &editForm->Owner()}) one->SetActive(one == &panel);
}

void MyTeamUI::SelectChatRoom() { Show(*chatRoom); }
void MyTeamUI::SelectTeamInfo() {
    Show(*infoPanel);
    teamInfo->Show(teamData);
    Teams::AskForOwn();  // points grow with every help and level
}
void MyTeamUI::EditTeamInfoTab() {
    Show(editForm->Owner());
    editForm->Init(teamData);
}

void MyTeamUI::BtnViewTeamInfo() { Teams::View(teamData.code); }
void MyTeamUI::ShowScoreGuide() { Popups::Get<TeamContributionGuide>().OnShow(); }
void TeamContributionGuide::OnEnable() {
    // The config holds two texts parted by a bar: "10|5" puts 10 in txtLevel and 5 in txtHelp.
    // Without a bar txtHelp keeps the text it had.
    const auto points = Split(GameConfig::Now().TEAM_CONTRIBUTION_CONFIG, '|');
    txtLevel->text = points[0];
    if (points.size() > 1) txtHelp->text = points[1];
}

}  // namespace talmo
