/*
 * Passes ranking answers from the server to the signals that screens listen to. Packed answers go
 * through Tell, which decompresses the text, reads it as JSON into the type the signal carries and
 * raises the signal only if both steps worked; the others are handed over as they came. The weekly
 * list also steers its own next request through Initialized.
 */
#include "engine/core/json.h"
#include "engine/core/log.h"
#include "foundation/codec/json_compress.h"
#include "net/boards/board_messages.h"
#include "net/boards/friend_messages.h"
#include "net/boards/leaderboard_event_manager.h"

namespace talmo {
namespace {

LeaderBoardEventManager& Hub() { return LeaderBoardEventManager::Instance(); }

// False for what can't be read.
template <class T>
bool Tell(const std::string& packed, Signal<const T&>& whom) {
    const std::string text = JsonCompressing::Decompressing(packed);
    if (text.empty()) return false;
    T told;
    if (const JsonError error = Json::Read(text, told)) {
        Log::Warning("A ranking can't be read: " + error.Text());
        return false;
    }
    // The record lives only for this call, so a listener has to copy what it wants to keep.
    whom(told);
    return true;
}

}  // namespace

void SCGetNewPlayerLBDataCompress::OnData() { Tell(data, Hub().GetNewPlayerLBData); }
void SCGetNewPlayerRankingDataCompress::OnData() { Tell(data, Hub().GetNewPlayerRankingData); }
void SCGetTeamLeaderBoard::OnData() { Tell(data, Hub().GetTeamLeaderboard); }
void SCGetTeamRankingData::OnData() { Hub().GetTeamRankingData(*this); }
void SCGetTeamRankingDataCompress::OnData() { Tell(data, Hub().GetTeamRankingData); }
void SCGetNewMyRankingData::OnData() { Hub().GetNewMyRankingData(rankingData); }
void SCGetWeeklyLeaderboardRanking::OnData() { Hub().GetNewMyRankingData(rankingData); }
void SCFriendsSearch::OnData() { Hub().FriendsSearch(*this); }
void SCFriendRequests::OnData() { Hub().GetFriendRequest(*this); }

void SCGetWeeklyLeaderboard::OnData() {
    // An unreadable answer leaves the flag as it was, so a first request that failed is repeated
    // as a first one.
    if (Tell(data, Hub().GetNewPlayerRankingData)) WeeklyLeaderboardController::Initialized = true;
}

void WeeklyLeaderboardController::GetData() {
    CSGetWeeklyLeaderboard request;
    // The flag becomes a number: false is sent as 0, true as 1.
    request.type = Initialized;
    request.Send();
}

}  // namespace talmo
