/*
 * Fills the profile popup for one player and sends the friend requests that its buttons make.
 * ShowPlayerProfile opens it, notes the code and asks the server; the answer comes through the
 * GetUserBasicInfo event, and OnGetUserBasicInfo passes it to Show if it still fits code_. One's
 * own profile is shown at once from what the device knows, and again when the answer brings the
 * counts, with the local values laid over it by TakeOwn.
 */
#include "app/players/profile_popup.h"

#include "app/players/avatar_ui.h"
#include "app/players/player_info_popup.h"
#include "app/players/player_name.h"
#include "app/players/team_avatar_ui.h"
#include "app/popups/popups_loader.h"
#include "data/save/data_manager.h"
#include "foundation/singletons/event_manager.h"
#include "foundation/text/number_formatter.h"
#include "foundation/time/date_time.h"
#include "foundation/time/time_units.h"
#include "net/account/player_requests.h"
#include "net/boards/leaderboard_event_manager.h"
#include "net/teams/team_event_manager.h"

namespace talmo {

DESCRIBE(ProfilePopup)
namespace {

// Stands for a count that the device can't tell; ShowCount draws it as a dash, so that nobody
// takes it for zero.
constexpr int kUnknown = -1;
// Compared with friend_status, so the numbers matter: 0 brings the add button, 1 the waiting one,
// 2 the remove button.
enum FriendStatus { kStranger, kAsked, kFriend };

// What the device knows of its own player; the server's answer may be older than a change that is on its way there.
void TakeOwn(UserBasicInfo& info) {
    DataManager& player = DataManager::Instance();
    const UserData& user = player.User();
    info.code = user.code;
    info.displayName = user.displayName;
    info.avatar_id = user.avatar_id;
    info.avatar_url = user.avatar_url;
    info.avatar_frame = player.FrameUsingIndex();
    info.avatar_frame_expiration = player.FrameUsingExpiration();
    info.level = player.CurrentLevel();
    info.nameStyleData = player.Game().nameStyleOwned.UsingNameStyle();
}

UserBasicInfo OwnBeforeTheServerAnswers() {
    UserBasicInfo info;
    TakeOwn(info);
    // Set here and not in TakeOwn, so that the team in the server's answer stands once it has
    // come.
    info.team_code = DataManager::Instance().User().team_code;
    info.created_day = DateTime(DataManager::Instance().CreatedDate()).ToString("d MMMM yyyy");
    for (int* count : {&info.firstTryWins, &info.helpsMade, &info.helpsReceived, &info.quorellRaceWin, &info.starTourWin,
                       &info.duelWin})
        *count = kUnknown;
    return info;
}

void ShowCount(Text& label, int count) { label.text = count == kUnknown ? "–" : NumberFormatter::FormatWithComma(count); }

}  // namespace

void ProfilePopup::ShowPlayerProfile(int player, bool canOpenTeam, Camera* camera) {
    // The show comes before code_ is set: a popup that is opened again on its way out is disabled
    // first, and OnDisable would put the new code back to -1.
    OnShowWithCamera(camera);
    code_ = player;
    canViewTeamInfo_ = canOpenTeam;
    if (IsOwn()) Show(OwnBeforeTheServerAnswers());
    else ShowLoading(true);
    // Sent for one's own profile too, since the counts come from the server.
    CsUserBasicInfo request;
    request.code = player;
    request.Send();
}

bool ProfilePopup::IsOwn() const { return code_ == DataManager::Instance().User().code; }

void ProfilePopup::ShowLoading(bool loading) {
    contentInfo->SetActive(!loading);
    loadingObj->SetActive(loading);
}

// The answer for a player whom this showed before may come late.
void ProfilePopup::OnGetUserBasicInfo(const ScUserBasicInfo& reply) {
    if (reply.userInfo.code != code_) return;
    UserBasicInfo info = reply.userInfo;
    if (IsOwn()) TakeOwn(info);
    Show(info);
}

void ProfilePopup::Show(const UserBasicInfo& info) {
    ShowLoading(false);
    avatar->Init(info.code, info.avatar_id, info.avatar_url, info.avatar_frame, info.avatar_frame_expiration);
    txtName->Init(info.code, info.displayName);
    playerNameController->SetNameStyle(info.nameStyleData);
    txtId->text = info.code > 0 ? "ID: " + std::to_string(info.code) : "";  // there is none before the first login
    // A negative code counts as no team, so the tests below and in ViewTeam need only ask whether
    // it is above 0.
    teamCode_ = std::max(info.team_code, 0);
    noTeam->SetActive(teamCode_ == 0);
    teamAvatar->Owner().SetActive(teamCode_ > 0);
    if (teamCode_ > 0) teamAvatar->InitAvatar(teamCode_, info.team_avatar, false);
    // Tags work only in the game's own words for "No Team"; a team's name is shown letter for
    // letter.
    txtTeamName->tags = teamCode_ == 0;
    txtTeamName->text = teamCode_ > 0 ? Words(info.team_name) : Words::Of("4_Team/NO_TEAM", "No Team");
    txtDate->text = Words::Of("9_Popups/PROFILE.SINCE", "Playing since {DATE}").With("{DATE}", DayInWords(info.created_day));
    ShowCount(*txtLevel, info.level);
    ShowCount(*txtFirstryWin, info.firstTryWins);
    ShowCount(*txtHelpsMade, info.helpsMade);
    ShowCount(*txtHelpsReceived, info.helpsReceived);
    ShowCount(*txtRaceWin, info.quorellRaceWin);
    ShowCount(*txtMelodyWin, info.starTourWin);
    ShowCount(*txtDuelWin, info.duelWin);

    const bool isOwn = IsOwn();
    btnEditInfo->SetActive(isOwn);
    // At most one of these three shows, and none on one's own profile or for a friend_status
    // outside the enum.
    btnAdd->SetActive(!isOwn && info.friend_status == kStranger);
    btnRequest->SetActive(!isOwn && info.friend_status == kAsked);
    btnRemove->SetActive(!isOwn && info.friend_status == kFriend);
    card->SetSize({1032, isOwn ? 1600 : 1664});
}

void ProfilePopup::AddFriend() {
    // The buttons change at once, without waiting for the server. The next answer for this player
    // sets them again through Show.
    btnAdd->SetActive(false);
    btnRequest->SetActive(true);
    CSSendRequest request;
    request.code = code_;
    request.Send();
}

void ProfilePopup::RemoveFriend() {
    btnRemove->SetActive(false);
    btnAdd->SetActive(true);
    CSRemoveFriend request;
    request.code = code_;
    request.Send();
    LeaderBoardEventManager::Instance().RemoveFriend();
}

void ProfilePopup::OpenEditInfo() { Popups::Get<PlayerInfoPopup>().OnShow(); }

void ProfilePopup::ViewTeam() {
    // Does nothing for a player without a team, or when ShowPlayerProfile was told that the team
    // can't be opened.
    if (canViewTeamInfo_ && teamCode_ > 0) Teams::View(teamCode_);
}

void ProfilePopup::OnEnable() { EventManager::Instance().GetUserBasicInfo.Add(this, &ProfilePopup::OnGetUserBasicInfo); }
void ProfilePopup::OnDisable() {
    // The popup hears no answers from here on. ShowPlayerProfile has to set the code anew after
    // each opening.
    code_ = -1;
    if (!EventManager::IsNull()) EventManager::Instance().GetUserBasicInfo.Remove(this, &ProfilePopup::OnGetUserBasicInfo);
}

void ProfilePopup::ShowSample() {
    OnShow();
    UserBasicInfo info;
    // code_ gets the number as well, because Show asks IsOwn, which reads that field and not
    // info.code. No request is sent, so these values stay.
    info.code = code_ = 2104827;
    info.displayName = "Wilhelmina the Unready 1";
    info.avatar_id = 3;
    info.avatar_frame = 7;
    info.team_code = 12;
    info.team_name = "Night Owls of Constantinople";
    info.level = 12'086;
    info.created_day = "12 September 2025";
    info.firstTryWins = 10'648;
    info.helpsMade = 1'480;
    info.helpsReceived = 95;
    info.quorellRaceWin = 12;
    info.starTourWin = 3;
    info.duelWin = 2'700;
    info.nameStyleData = {int(NameStyle::Golden), -1};
    Show(info);
}

}  // namespace talmo
