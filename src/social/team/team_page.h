#pragma once
// The home screen's page for teams and its tab.
#include "engine/ui/text.h"
#include "home/pages/page_manager.h"

namespace talmo {

// Which of four things the page shows.
class TeamPopupManager : public Component {
    COMPONENT(TeamPopupManager, Component);
    FIELD(Ref<GameObject>, teamlocking);      // below the level that opens it
    FIELD(Ref<GameObject>, noInternetPopup);
    FIELD(Ref<GameObject>, myTeamUI);         // for a player with a team
    FIELD(Ref<GameObject>, teamUIPopup);      // for one without

    void OnPopupOpen();

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    void Refresh() {
        if (IsActiveAndEnabled()) OnPopupOpen();
    }
    void OnDisconnect();
    void Show(const GameObject* panel);
};

class TeamPage : public PageBase {
    COMPONENT(TeamPage, PageBase);
    FIELD(Ref<TeamPopupManager>, manager);
    void OnSelect() override;
};

// What the page says to who can't use it yet.
class TeamLockingPopup : public Component {
    COMPONENT(TeamLockingPopup, Component);
    FIELD(Ref<Text>, lockConditionTmp);
    FIELD(std::string, yellowColor) = "#FFD23E";

    static int ConditionLevel();
    static bool IsLocked();

protected:
    void OnEnable() override;
};

class TeamNavigatorField : public NavigatorField {
    COMPONENT(TeamNavigatorField, NavigatorField);
    FIELD(Ref<Text>, tmp);
    FIELD(Ref<GameObject>, coverBtn);

    void ShowToast();
    OPERATION(ShowToast);

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnLateUpdate() override { tmp->color.a = 1 - titleTmp->color.a; }  // both stand in one place

private:
    void ResetUI();
    void CheckTeamNotice(bool) { RefreshDot(); }
};

}  // namespace talmo
