#pragma once
// The saved state of the live events. Each event owns its record's meaning.
#include "data/save/open_claims.h"

namespace talmo {

// A boolean that a list can hold.
struct Flag {
    bool value = false;
    Flag() = default;
    Flag(bool value) : value(value) {}
    operator bool() const { return value; }
};
inline Type DescribeType(Flag*) { return detail::Basic<Flag>(Kind::Bool, "bool"); }

struct DailyLoginData {
    RECORD(DailyLoginData)
    FIELD(std::int64_t, lastTimeClaim) = 0;
    FIELD(int, progress) = 0;
    FIELD(bool, claimedX2Today) = false;
};

struct GoldenTreasureData {
    RECORD(GoldenTreasureData)
    FIELD(int, score) = 0;
    FIELD(int, progress) = 0;
    FIELD(int, eventJoinIndex) = 0;
    FIELD(int, totalWin) = 0;
};

struct StarLevelChestData {
    RECORD(StarLevelChestData)
    FIELD(int, levelProgress) = 0;
    FIELD(int, starProgress) = 0;
    FIELD(int, levelMaxProgress) = 10;
    FIELD(int, starMaxProgress) = 20;
    FIELD(int, levelChestIndex) = 0;
    FIELD(int, starChestIndex) = 0;
};

struct IndependenceStreakData {
    RECORD(IndependenceStreakData)
    FIELD(int, currentPos) = 0;
    FIELD(int, currentBalloon) = 1;
    FIELD(int, eventJoinIndex) = 0;
    FIELD(int, eventPackBuyIndex) = 0;
    FIELD(int, packIndex) = 0;
    FIELD(int, rewardType1) = 0;
    FIELD(int, rewardType2) = 0;
    FIELD(int, maxStreakGetBefore) = 0;
    FIELD(int, totalWin) = 0;
};

struct HiddenTreasureData {
    RECORD(HiddenTreasureData)
    FIELD(std::int64_t, timeStart) = 0;
    FIELD(int, phase) = 0;
    FIELD(std::string, treasuresDataCompress);
    FIELD(int, pickAxe) = 0;
    FIELD(std::vector<Flag>, phaseClaimed) = std::vector<Flag>(5);
};

struct PinBallData {
    RECORD(PinBallData)
    FIELD(std::int64_t, timeStart) = 0;
    FIELD(int, progress) = 0;
    FIELD(int, ball) = 0;
    FIELD(int, score) = 0;
    FIELD(int, currentMileStones) = 0;
    FIELD(int, rollTime) = 0;
    FIELD(std::vector<int>, rollRule);
    FIELD(int, showGuide) = 0;
};

struct CollectionGroupData {
    RECORD(CollectionGroupData)
    FIELD(bool, received) = false;
    FIELD(std::vector<int>, listCard) = std::vector<int>(9);  // copies of each card
};

struct CollectionData {
    RECORD(CollectionData)
    FIELD(int, eventIndex) = -1;
    FIELD(std::int64_t, timeEnd) = 0;
    FIELD(bool, getGrandReward) = false;
    FIELD(int, collectionStar) = 0;
    FIELD(int, cardGreenStreak) = 0;
    FIELD(int, cardBlueStreak) = 0;
    FIELD(int, cardPurpleStreak) = 0;
    FIELD(int, cardRedStreak) = 0;
    FIELD(int, cardGoldStreak) = 0;
    FIELD(std::vector<CollectionGroupData>, listCollection) = std::vector<CollectionGroupData>(9);
};

struct PiggyBankData {
    RECORD(PiggyBankData)
    FIELD(int, index) = -1;
    FIELD(int, progress) = 0;
    FIELD(int, offerTimes) = 0;
    FIELD(std::int64_t, lastTimeOffer) = 0;
    FIELD(bool, buy) = false;
};

struct TowerClimbSaved {
    RECORD(TowerClimbSaved)
    FIELD(std::vector<std::string>, paidRolls);  // the last ones whose coins are in the record, the newest first
};

// An edition in which the player has something, until he has been told of its end.
struct NotedRun {
    RECORD(NotedRun)
    FIELD(std::string, event);
    FIELD(std::int64_t, end) = 0;  // ticks, in UTC
    FIELD(int, reached) = 0;       // places, points, cards: whatever the event counts
};

// How records of older versions keep an open claim.
struct PendingClaim {
    RECORD(PendingClaim)
    FIELD(int, step) = 0;               // phase, stage or place: whatever the event counts
    FIELD(std::int64_t, eventEnd) = 0;  // ticks; tells this event from the next one
};

struct EventData {
    RECORD(EventData)
    FIELD(DailyLoginData, dailyLoginData);
    FIELD(GoldenTreasureData, goldenTreasureData);
    FIELD(StarLevelChestData, starLevelChestData);
    FIELD(IndependenceStreakData, independenceStreakData);
    FIELD(HiddenTreasureData, hiddenTreasureData);
    FIELD(PinBallData, pinBallData);
    FIELD(CollectionData, collectionData);
    FIELD(PiggyBankData, piggyBankData);
    FIELD(TowerClimbSaved, towerClimb);
    FIELD(Dict<PendingClaim>, pendingClaims);  // by event; read once
    FIELD(std::vector<OpenClaim>, openClaims);
    FIELD(std::vector<OpenClaim>, paidClaims);  // by older versions, which forgot what they had brought
    FIELD(std::vector<KeptRequest>, keptRequests);  // in their order
    FIELD(std::vector<OpenReport>, openReports);    // in their order
    FIELD(std::vector<RewardData>, unseenRewards);  // paid while nobody looked
    FIELD(std::vector<NotedRun>, runs);
};

}  // namespace talmo
