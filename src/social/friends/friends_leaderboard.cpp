/*
 * Switches between the friends' board, the search and the requests, and invites a player without
 * friends to sign in or look for some. Choosing the friends' tab sends for the list, and InitData
 * picks the invitation from the number of entries and the state of the Facebook login. An answered
 * request or a removed friend makes the board forget its list. A login that succeeds while the
 * page is enabled takes the login invitations away without waiting for a new list.
 */
#include "social/friends/friends_leaderboard.h"

#include "app/scenes/play_scene_manager.h"
#include "data/save/data_manager.h"
#include "engine/core/listening.h"
#include "net/account/fb_manager.h"
#include "social/boards/board_list.h"
#include "social/friends/friend_rows.h"

namespace talmo {

DESCRIBE(FriendsLeaderboard)

void FriendsLeaderboard::OnCreate() {
    PlayerLeaderboard::OnCreate();
    showsLoading = false;
    friendRequest->onAnswered = [this] { Forget(); };
    // Listens from creation to destruction, not just while enabled, so that a friend removed
    // elsewhere also makes a hidden page forget its list.
    LeaderBoardEventManager::Instance().RemoveFriend.Add(this, &FriendsLeaderboard::Refresh);
}
void FriendsLeaderboard::OnDestroy() { LeaderBoardEventManager::Instance().RemoveFriend.Remove(this, &FriendsLeaderboard::Refresh); }

void FriendsLeaderboard::OnEnable() {
    PlayerLeaderboard::OnEnable();
    ListenWhileEnabled(FbManager::loginSuccess, this, &FriendsLeaderboard::LoginFbSuccess);
}
void FriendsLeaderboard::OnDisable() {
    setDefault = true;
}

void FriendsLeaderboard::OnSelectLeaderboardType(LeaderboardType type) {
    friendsLB->SetActive(type == LeaderboardType::Friends);
    friendSearch->SetActive(type == LeaderboardType::FriendsSearch);
    friendRequest->Owner().SetActive(type == LeaderboardType::FriendsRequest);
    // Has to be set before anything asks IsWaiting, which looks at lbType.
    lbType = type;
    if (type == LeaderboardType::Friends) SendCS();
}

bool FriendsLeaderboard::IsWaiting() const { return lbType == LeaderboardType::Friends && PlayerLeaderboard::IsWaiting(); }

void FriendsLeaderboard::Refresh() {
    Forget();
    // A hidden page, or one on another tab, stops after forgetting and sends nothing.
    if (IsActiveAndEnabled() && IsWaiting()) SendCS();
}

void FriendsLeaderboard::InitData(const NewPlayerLBData& list) {
    PlayerLeaderboard::InitData(list);
    PlaySceneManager& play = PlaySceneManager::Instance();
    const bool isLinked = !DataManager::Instance().User().fb_id.empty(), isLoggedIn = play.FbIsLoggedIn();
    // One entry still counts as alone, two do not.
    isAlone_ = list.playerDatas.size() < 2;
    // At most one of these three shows: the first without a linked account, the second when linked
    // but signed out, the third when linked and signed in. With two or more entries all three are
    // off.
    bgLoginFb->SetActive(!isLinked && isAlone_);
    bgReloginFb->SetActive(isLinked && !isLoggedIn && isAlone_);
    findFriends->SetActive(isLinked && isLoggedIn && isAlone_);
    btnLoginFb->SetActive(!isLinked);
    btnReLoginFb->SetActive(isLinked && !isLoggedIn);
    if (isLinked && isLoggedIn) play.GetListFriend();
    // The list is hidden just for a player who is both unlinked and alone.
    players->Owner().SetActive(isLinked || !isAlone_);
}

void FriendsLeaderboard::LoginFb() { PlaySceneManager::Instance().LoginFb(); }
void FriendsLeaderboard::Search() { searchTab->SelectToggle(); }

void FriendsLeaderboard::LoginFbSuccess() {
    for (GameObject* invitation : {bgLoginFb.Get(), bgReloginFb.Get(), btnReLoginFb.Get()}) invitation->SetActive(false);
    // isAlone_ still holds what the last InitData found.
    findFriends->SetActive(isAlone_);
}

}  // namespace talmo
