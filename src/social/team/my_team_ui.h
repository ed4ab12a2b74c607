#pragma once
// What a player in a team sees: its chat, its members, and for its leaders the form to change it.
#include "app/popups/in_game_popup_base.h"
#include "engine/ui/controls.h"
#include "net/teams/team_data.h"

namespace talmo {

class EditTeamInfo;
class TeamAvatarUI;
class TeamCard;
struct SCTeamInfoCompress;

class MyTeamUI : public Component {
    COMPONENT(MyTeamUI, Component);
    FIELD(Ref<TeamAvatarUI>, logo);
    FIELD(Ref<Text>, txtName);
    FIELD(Ref<Text>, txtMembers);
    FIELD(Ref<Toggle>, chatTab);
    FIELD(Ref<Toggle>, infoTab);
    FIELD(Ref<GameObject>, chatRoom);
    FIELD(Ref<GameObject>, infoPanel);
    FIELD(Ref<TeamCard>, teamInfo);
    FIELD(Ref<EditTeamInfo>, editForm);
    FIELD(Ref<GameObject>, btnEdit);

    static inline TeamData teamData;  // the player's own team, as the server told it last

    void SelectChatRoom();
    void SelectTeamInfo();
    void EditTeamInfoTab();
    void BtnViewTeamInfo();
    void ShowScoreGuide();
    OPERATION(SelectChatRoom);
    OPERATION(SelectTeamInfo);
    OPERATION(EditTeamInfoTab);
    OPERATION(BtnViewTeamInfo);
    OPERATION(ShowScoreGuide);

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void OnTeamData(const SCTeamInfoCompress& reply);
    void UpdateInfo();
    void Show(const GameObject& panel);
};

// What brings a team its points.
class TeamContributionGuide : public InGamePopupBase {
    COMPONENT(TeamContributionGuide, InGamePopupBase);
    FIELD(Ref<Text>, txtLevel);
    FIELD(Ref<Text>, txtHelp);

protected:
    void OnEnable() override;
};

}  // namespace talmo
