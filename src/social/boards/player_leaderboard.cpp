/*
 * Fills two lists, players and teams, from answers that go through the inherited OnGetList.
 * Enabling a board subscribes it to its own signal, opening it scrolls its list to the top, and
 * InitData turns one answer into rows. The team board also has a level lock, which HasTeams reads
 * afresh on each call.
 */
#include "social/boards/player_leaderboard.h"

#include "app/localization/texts.h"
#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "engine/core/listening.h"
#include "social/boards/board_list.h"

namespace talmo {

DESCRIBE(PlayerLeaderboard)
DESCRIBE(TeamLeaderboard)
namespace {

LeaderBoardEventManager& Hub() { return LeaderBoardEventManager::Instance(); }
int TeamLevel() { return GameConfig::Now().TEAM_UNLOCK_LEVEL; }
bool HasTeams() { return DataManager::Instance().CurrentLevel() >= TeamLevel(); }

}  // namespace

void PlayerLeaderboard::OnEnable() {
    Board::OnEnable();
    ListenWhileEnabled(Hub().GetNewPlayerLBData, this, &PlayerLeaderboard::OnGetList);
}

void PlayerLeaderboard::Open() {
    Board::Open();
    players->ToTop();
}

void PlayerLeaderboard::InitData(const NewPlayerLBData& list) {
    // The 0 holds back no places for a podium; RankingLeaderboard passes 3 here.
    players->Show<LBPlayerRow>(list.playerDatas, list.myData, 0, [](LBPlayerRow& row, const PlayerLBDataNew& entry) { row.Init(entry); });
}

void TeamLeaderboard::OnEnable() {
    Board::OnEnable();
    ListenWhileEnabled(Hub().GetTeamLeaderboard, this, &TeamLeaderboard::OnGetList);
}

void TeamLeaderboard::Open() {
    txtUnlock->text = ZeroZuzirizo_Team::ReachLevel(TeamLevel(), "#FFDE00");
    // With an unlock level of 20, a player at level 19 gets the lock and one at level 20 the list.
    locking->SetActive(!HasTeams());
    content->SetActive(HasTeams());
    Board::Open();
    teams->ToTop();
}

// Below the level no request goes out, so IsWaiting has to say no as well, or the board would
// count as waiting for an answer that was not asked for.
void TeamLeaderboard::SendCS() {
    if (HasTeams()) KeptListsBoard::SendCS();
}
bool TeamLeaderboard::IsWaiting() const { return HasTeams() && KeptListsBoard::IsWaiting(); }

void TeamLeaderboard::InitData(const LeaderboardTeamData& list) {
    teams->Show<LBTeamRow>(list.teamDatas, list.myData, 0, [](LBTeamRow& row, const LBTeamData& entry) { row.Init(entry); });
}

}  // namespace talmo
