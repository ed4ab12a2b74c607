#pragma once
// For a player without a team: teams to look at, to search for, and the form for one of his own.
#include "engine/motion/tween.h"
#include "engine/ui/text_field.h"
#include "net/teams/team_data.h"

namespace talmo {

class TeamAvatarUI;
struct SCTeamSearch;

class TeamRowUI : public Component {
    COMPONENT(TeamRowUI, Component);
    FIELD(Ref<TeamAvatarUI>, logo);
    FIELD(Ref<Text>, txtName);
    FIELD(Ref<Text>, txtMembers);
    FIELD(Ref<Text>, txtFull);         // the same while there is no place left
    FIELD(Ref<Rect>, RectContainer);   // what slides in

    void Init(int team, int logoIndex, const std::string& name, int members, int maxMembers);
    void ViewTeamInfo();
    OPERATION(ViewTeamInfo);

    int team_code = 0;
};

// Teams that the server found, one below the other.
class TeamRows : public Component {
    COMPONENT(TeamRows, Component);
    FIELD(Ref<TeamRowUI>, rowTemplate);
    FIELD(Ref<GameObject>, container);
    FIELD(Ref<GameObject>, nothing);  // says that there are none

    static constexpr float delaySpawnInterval = 0.05f, moveRowDuration = 0.35f;

    template <class Team>  // TeamData or TeamDataSort
    void Show(const std::vector<Team>& teams, bool slideIn) {
        Begin(teams.empty());
        for (const Team& team : teams) Add().Init(team.code, team.avatar_id, team.name, team.num_member, team.max_member);
        if (slideIn) SlideIn();
    }
    void Clear();

protected:
    void OnDisable() override;

private:
    void Begin(bool isEmpty);
    TeamRowUI& Add();
    void SlideIn();

    std::vector<Ref<TeamRowUI>> rows_;  // those beyond `count_` are hidden
    std::size_t count_ = 0;
    Tween showSeq_;
};

class TeamListUI : public Component {
    COMPONENT(TeamListUI, Component);
    FIELD(Ref<TeamRows>, rows);
    FIELD(Ref<TextField>, inputTeamName);
    FIELD(Ref<GameObject>, loading);

    void BtnSearch();
    OPERATION(BtnSearch);

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void OnGetTeamList(const std::vector<TeamDataSort>& teams);
    void OnScSearchTeam(const SCTeamSearch& found);
    void AskForAny();
    Task AskUntilAnswered();

    bool isShowAnim_ = false;
    TaskHandle asking_;
};

class SearchTeamUI : public Component {
    COMPONENT(SearchTeamUI, Component);
    FIELD(Ref<TeamRows>, rows);
    FIELD(Ref<TextField>, inputName);
    FIELD(Ref<GameObject>, suggestion);

    void BtnSearch();
    void BtnSuggest();
    OPERATION(BtnSearch);
    OPERATION(BtnSuggest);

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void OnScSearchTeam(const SCTeamSearch& found);
};

// One panel at a time.
class TeamUIPopup : public Component {
    COMPONENT(TeamUIPopup, Component);
    FIELD(std::vector<Ref<Toggle>>, tabs);
    FIELD(std::vector<Ref<GameObject>>, panels);  // one a tab

protected:
    void OnCreate() override;
    void OnEnable() override;
};

}  // namespace talmo
