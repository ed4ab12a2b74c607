#pragma once
// The player's friends and how far they are, the search for others, and who wants to be one.
#include "social/boards/player_leaderboard.h"

namespace talmo {

class FriendRequestController;

class FriendsLeaderboard : public PlayerLeaderboard {
    COMPONENT(FriendsLeaderboard, PlayerLeaderboard);
    FIELD(Ref<GameObject>, friendsLB);
    FIELD(Ref<GameObject>, friendSearch);
    FIELD(Ref<FriendRequestController>, friendRequest);
    FIELD(Ref<GameObject>, bgLoginFb);     // invite to a social login that brings friends
    FIELD(Ref<GameObject>, bgReloginFb);
    FIELD(Ref<GameObject>, findFriends);   // signed in, and still alone
    FIELD(Ref<LBTypeToggle>, searchTab);
    FIELD(Ref<GameObject>, btnLoginFb);
    FIELD(Ref<GameObject>, btnReLoginFb);

    void LoginFb();
    OPERATION(LoginFb);
    void Search();
    OPERATION(Search);
    void Refresh();                        // other ones than before
    bool IsWaiting() const override;

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;
    void OnSelectLeaderboardType(LeaderboardType type) override;
    void InitData(const NewPlayerLBData& list) override;

private:
    void LoginFbSuccess();
    bool isAlone_ = false;
};

}  // namespace talmo
