/*
 * Works out the prize for a rank and sends its claim to Claims under one kind. The claim carries
 * the week's end time as its edition and the rank as its step, and each new standing settles it by
 * comparing that edition.
 */
#include "social/boards/weekly_prize.h"

#include "data/catalogue/ranked_chests.h"
#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "net/boards/board_messages.h"
#include "net/boards/leaderboard_event_manager.h"

namespace talmo {
namespace {

constexpr std::string_view kClaim = "weekly_prize";

const Claims::Kind kind{{
    .of = std::string(kClaim),
    .pay = [](const OpenClaim& claim) {
        DataManager::Instance().AddMultipleReward({"", claim.rewards}, SourceSinkTypeEnum::Leaderboard, "Solo Weekly Ranking",
                                                  "Rank: " + claim.step, false);
    },
    .ask = [] {
        if (WeeklyPrize::IsClaimOpen()) CSGetWeeklyLeaderboardRanking().Send();
    },
}};

std::string EditionOf(const NewRankingData& standing) { return std::to_string(standing.timeEnd); }

// A finished week stands there until its prize was claimed.
const SignalToken standing = LeaderBoardEventManager::Instance().GetNewMyRankingData.Add([](const NewRankingData& now) {
    // For a claim of edition 1000, a standing that still has myEndData and ends at 1000 means
    // Refused; one without myEndData, or of another week, means Granted.
    Claims::Settle(kClaim, [&](const OpenClaim& claim) {
        return now.myEndData && claim.edition == EditionOf(now) ? Claims::Fate::Refused : Claims::Fate::Granted;
    });
});

}  // namespace

// What is alone needs no chest, but the first three have theirs.
std::optional<MultipleRewardData> WeeklyPrize::GetRankingRewardData(int rank) {
    static const std::vector<std::string> kChests{"GoldenChest", "SilverChest", "BronzeChest"};
    // Ranks count from 1 and places from 0, so rank 1 looks up place 0.
    auto prize = RankedChest(GameConfig::Now().WEEKLY_RANKING_REWARD, rank - 1, kChests);
    if (!prize) return {};
    // Rank 4 with a single reward loses its chest; rank 3 keeps it.
    if (rank > std::ssize(kChests) && prize->rewardDatas.size() == 1) prize->chestType = "None";
    prize = prize->RewardFixed();
    return prize->rewardDatas.empty() ? std::nullopt : prize;
}

void WeeklyPrize::Claim(const NewRankingData& finished, const MultipleRewardData& prize, Claims::OnEnd onEnd) {
    constexpr int kAnswerSeconds = 3;
    CSClaimWeeklyLeaderboadReward request;
    // The standing must have myEndData, as it is read unchecked.
    request.index = finished.myEndData->rank;
    Claims::Send({std::string(kClaim), EditionOf(finished), std::to_string(request.index), prize.rewardDatas}, request, kAnswerSeconds, std::move(onEnd));
}

bool WeeklyPrize::IsClaimOpen() { return Claims::IsOpen(kClaim); }

}  // namespace talmo
