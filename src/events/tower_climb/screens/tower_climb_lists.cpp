/*
 * Fills the three lists that open from the tower. The leaderboard and the history start to listen
 * when they are enabled, show their loading object, ask for data and fill the list when the answer
 * is raised. The reward list asks for nothing and draws what Race::Data holds at that moment.
 * Race::Data is shared with the rest of the event, and the samples of the leaderboard and of the
 * rewards replace it.
 */
#include "events/tower_climb/screens/tower_climb_lists.h"

#include "app/lists/inf_scroll.h"
#include "app/localization/texts.h"
#include "app/players/avatar_ui.h"
#include "app/rankings/player_row.h"
#include "app/rewards/milestones.h"
#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "engine/core/listening.h"
#include "engine/ui/rich_text.h"

namespace talmo {

DESCRIBE(TowerClimbLeaderboardPopup)
DESCRIBE(TowerClimbHistoryRowUI)
DESCRIBE(TowerClimbHistoryPopup)
DESCRIBE(TowerClimbRewardPopup)

using Race = TowerClimbController;

UserInfo InfoOf(const PlayerSortData& player) {
    return {player.code, player.displayName, player.avatar_id, player.avatar_url, player.avatar_frame, player.avatar_frame_expiration,
            player.nameStyleData};
}

// --- Who is where ---------------------------------------------------------------------------------

void TowerClimbLeaderboardPopup::OnEnable() {
    // Listening comes before asking, so that an answer raised at once still finds its listener.
    ListenWhileEnabled(Race::OnData, this, &TowerClimbLeaderboardPopup::OnGetDataSuccess);
    ranking->Owner().SetActive(false);
    loadingObj->SetActive(true);
    Race::AskData();
}

// The player himself is kept apart from playerData, so he is put in at the index of his rank,
// which counts from 0. Nothing is sorted here: the others have to come in order of rank already.
// In the sample he has rank 12, so he stands after twelve others and is shown as 13.
std::vector<RankedPlayer> TowerClimbLeaderboardPopup::GetLeaderBoardPlayer() {
    if (!Race::Data || !Race::Data->IsWhole()) return {};
    std::vector<RankedPlayer> players;
    const auto add = [&](auto place, const TowerClimbPlayerData& one) {
        return players.insert(place, {.player = InfoOf(one.data), .rank = one.rank + 1, .score = one.floor});
    };
    for (const TowerClimbPlayerData& one : Race::Data->playerData) add(players.end(), one);
    // A rank outside the list would give an iterator out of range. With 19 others, a rank of 25
    // puts him at index 19, the end, though the number shown stays 26.
    const int place = std::clamp(Race::Data->myData->rank, 0, int(players.size()));
    add(players.begin() + place, *Race::Data->myData);
    return players;
}

void TowerClimbLeaderboardPopup::OnGetDataSuccess() {
    loadingObj->SetActive(false);
    auto players = GetLeaderBoardPlayer();
    // Empty means that the data isn't whole; the list then stays hidden, as OnEnable left it.
    if (players.empty()) return;
    ranking->Owner().SetActive(true);
    ranking->Show(std::move(players));
}

void TowerClimbLeaderboardPopup::ShowSample() {
    TowerClimbData race;
    for (int i = 0; i < 20; ++i) {
        TowerClimbPlayerData one;
        one.rank = i;
        one.floor = 980 - i * 47;
        one.data.code = i == 12 ? DataManager::Instance().User().code : i + 1;
        one.data.displayName = i % 4 ? "Leo" : "Anna Magdalena of Troy";
        if (i == 12) race.myData = std::make_shared<TowerClimbPlayerData>(one);
        else race.playerData.push_back(one);
    }
    race.rewardData.emplace_back();
    Race::Data = std::move(race);
    OnShow();
    OnGetDataSuccess();
}

// --- Who pushed whom ------------------------------------------------------------------------------

void TowerClimbHistoryRowUI::Init(const PlayerSortData& other, bool playerPushed, int floor) {
    // The detail text reads tags, as its coin picture shows, so tags inside a player's name have
    // to lose their effect first.
    const std::string name = WithoutMeaning(other.displayName);
    // The picture is of whoever did the pushing: the local player in a won row, the other one in a
    // lost row.
    if (playerPushed) avatar->ShowLocalPlayer();
    else avatar->Init(other.code, other.avatar_id, other.avatar_url, other.avatar_frame, -1);
    bgImage->style = playerPushed ? "tower_won_row" : "tower_lost_row";
    detailTmp->text = playerPushed
        ? ZeroZuzirizo_Popup::ClimRowYouPush(name, floor, GameConfig::Now().TOWER_CLIMB_KICK_REWARD).With("<sprite=0>", "<sprite=coin>")
        : ZeroZuzirizo_Popup::ClimRowPushYou(name, floor);
}

void TowerClimbHistoryPopup::OnEnable() {
    ListenWhileEnabled(Race::OnHistory, this, &TowerClimbHistoryPopup::OnGetDataSuccess);
    infScroll->Owner().SetActive(false);
    loadingObj->SetActive(true);
    nothingHappenedObj->SetActive(false);
    CSGetTowerClimbHistory().Send();
}

void TowerClimbHistoryPopup::OnGetDataSuccess(const TowerClimbHistory& history) {
    loadingObj->SetActive(false);
    // The rows read from this copy by index when the list asks for them, which can be after the
    // argument is gone.
    history_ = history;
    const int count = int(history_.historyData.size());
    nothingHappenedObj->SetActive(count == 0);
    infScroll->Owner().SetActive(count > 0);
    if (count == 0) return;
    infScroll->OnRow<TowerClimbHistoryRowUI>([this](TowerClimbHistoryRowUI& row, int index) {
        const TowerClimbPlayerHistory& one = history_.historyData[std::size_t(index)];
        // A kick of 0 means that the local player pushed the other; with another value he was the
        // one pushed.
        row.Init(one.data, one.kick == 0, one.floor);
    });
    infScroll->Init(count);
}

void TowerClimbHistoryPopup::ShowSample() {
    OnShow();
    TowerClimbHistory history;
    for (int i = 0; i < 12; ++i) {
        TowerClimbPlayerHistory one;
        one.data.displayName = i % 3 ? "Leo" : "Anna <b>Magdalena</b> of Troy";
        one.data.code = i + 1;
        one.kick = i % 2;
        one.floor = 900 - i * 60;
        history.historyData.push_back(one);
    }
    OnGetDataSuccess(history);
}

// --- What waits on the way ------------------------------------------------------------------------

void TowerClimbRewardPopup::OnShow() {
    InGamePopupBase::OnShow();
    std::vector<MultipleRewardData> rewards;
    // A reward that can't be read still gets an empty entry, so that positions on the ladder match
    // the indices in rewardData.
    for (int i = 0; Race::Data && i < std::ssize(Race::Data->rewardData); ++i)
        rewards.push_back(Race::GetRewardDataByConfig(i).value_or(MultipleRewardData()));
    // Rewards exist here only if Race::Data does, so it can be read without another check.
    if (!rewards.empty()) ladder->Show(std::move(rewards), Race::GetRewardProgress(), Race::Data->CheckPointFloor());
}

void TowerClimbRewardPopup::ShowSample() {
    TowerClimbData race;
    for (int i = 1; i <= 10; ++i) {
        race.rewardData.emplace_back();
        race.rewardData.back().floor = i * 100;
        // Floors 100 to 800 are claimed; 900 and 1000 are still open.
        race.rewardData.back().claim = i < 9;
    }
    Race::Data = std::move(race);
    OnShow();
}

}  // namespace talmo
