/*
 * Declares the popup for one player's profile: the labels, pictures and buttons that it fills, and
 * the operations behind them. Callers use ShowPlayerProfile, which opens it and asks the server,
 * while the private methods take the answer and draw it.
 */
#pragma once
// Who a player is: picture and name, team, and what he has won. One's own opens the editor.
#include "app/popups/in_game_popup_base.h"

namespace talmo {

// Declared without their headers, since this one holds them just by Ref or takes them by
// reference; the .cpp includes what it needs.
class AvatarUI;
class NameDisplay;
class PlayerNameController;
class TeamAvatarUI;
class Text;
struct ScUserBasicInfo;
struct UserBasicInfo;

class ProfilePopup : public InGamePopupBase {
    COMPONENT(ProfilePopup, InGamePopupBase);
    static constexpr std::string_view File = "Profile Popup";
    FIELD(Ref<Rect>, card);
    FIELD(Ref<GameObject>, contentInfo);
    // ShowLoading switches this against contentInfo, so one of the two is active at a time.
    FIELD(Ref<GameObject>, loadingObj);
    FIELD(Ref<GameObject>, btnEditInfo);
    FIELD(Ref<GameObject>, btnAdd);
    FIELD(Ref<GameObject>, btnRequest);  // a request waits for its answer
    FIELD(Ref<GameObject>, btnRemove);
    FIELD(Ref<AvatarUI>, avatar);
    FIELD(Ref<NameDisplay>, txtName);
    FIELD(Ref<PlayerNameController>, playerNameController);
    FIELD(Ref<Text>, txtId);
    FIELD(Ref<GameObject>, noTeam);  // in the logo's place
    FIELD(Ref<TeamAvatarUI>, teamAvatar);
    FIELD(Ref<Text>, txtTeamName);
    FIELD(Ref<Text>, txtDate);
    FIELD(Ref<Text>, txtLevel);
    FIELD(Ref<Text>, txtFirstryWin);
    FIELD(Ref<Text>, txtHelpsMade);
    FIELD(Ref<Text>, txtHelpsReceived);
    // Filled from quorellRaceWin, and txtMelodyWin from starTourWin: the names differ between
    // popup and data.
    FIELD(Ref<Text>, txtRaceWin);
    FIELD(Ref<Text>, txtMelodyWin);
    FIELD(Ref<Text>, txtDuelWin);

    void ShowPlayerProfile(int player, bool canOpenTeam, Camera* camera);
    void ShowSample() override;

    void AddFriend();
    void RemoveFriend();
    void OpenEditInfo();
    void ViewTeam();
    OPERATION(AddFriend);
    OPERATION(RemoveFriend);
    OPERATION(OpenEditInfo);
    OPERATION(ViewTeam);

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void OnGetUserBasicInfo(const ScUserBasicInfo& reply);
    void Show(const UserBasicInfo& info);
    void ShowLoading(bool loading);
    bool IsOwn() const;

    // code_ is -1 while the popup is disabled and decides which answers are taken; teamCode_ is 0
    // for a player without a team.
    int code_ = -1, teamCode_ = 0;
    bool canViewTeamInfo_ = true;
};

}  // namespace talmo
