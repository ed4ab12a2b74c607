/*
 * Both boards leave requests and waiting to KeptListsBoard and supply how a list becomes rows. The
 * team board overrides SendCS and IsWaiting too, so that below the unlock level it neither asks
 * nor waits, and Open shows locking in place of content.
 */
#pragma once
// All players, or all teams: everywhere or in the player's country.
#include "social/boards/board.h"

namespace talmo {

class BoardList;

class PlayerLeaderboard : public KeptListsBoard<NewPlayerLBData> {
    COMPONENT(PlayerLeaderboard, KeptListsBoard<NewPlayerLBData>);
    FIELD(Ref<BoardList>, players);

    void Open() override;

protected:
    void OnEnable() override;
    void InitData(const NewPlayerLBData& list) override;
};

class TeamLeaderboard : public KeptListsBoard<LeaderboardTeamData> {
    COMPONENT(TeamLeaderboard, KeptListsBoard<LeaderboardTeamData>);
    FIELD(Ref<BoardList>, teams);
    FIELD(Ref<GameObject>, content);
    FIELD(Ref<GameObject>, locking);
    FIELD(Ref<Text>, txtUnlock);

    void Open() override;
    void SendCS() override;
    bool IsWaiting() const override;

protected:
    void OnEnable() override;
    void InitData(const LeaderboardTeamData& list) override;
};

}  // namespace talmo
