#pragma once
// Records of single features inside the save record. The features own their meaning, the save their form.
#include <optional>

#include "data/catalogue/reward_data.h"

namespace talmo {

struct LivesData {
    RECORD(LivesData)
    FIELD(int, livesQuantity) = 5;
    FIELD(std::string, lastTimeDecreaseLiveFromMax);  // from here the next life is counted; may be empty
    FIELD(std::string, unlimitedLivesEndTime);
    FIELD(int, refillTimeInDay) = 0;
    FIELD(std::string, lastTimeRefillStr);
    FIELD(int, unlimitedLivesMinutesFromCSKH) = 0;    // given by customer care, added at the next check
    // Copies of the three texts in epoch ms, filled for the server only.
    FIELD(std::int64_t, lastTimeUtcDecreaseLiveFromMax) = 0;
    FIELD(std::int64_t, unlimitedLivesEndTimeUtc) = 0;
    FIELD(std::int64_t, lastTimeRefillUtc) = 0;
};

// A tutorial state is 0: nothing yet, 1: its reward was given and it is still to show, 2: done.
struct BoosterData {
    RECORD(BoosterData)
    FIELD(int, sizeUp) = 0;
    FIELD(int, magnet) = 0;
    FIELD(int, compass) = 0;
    FIELD(int, freeze) = 0;
    FIELD(int, speedUp) = 0;
    FIELD(int, sizeUpTUTComplete) = 0;
    FIELD(int, magnetTUTComplete) = 0;
    FIELD(int, compassTUTComplete) = 0;
    FIELD(int, freezeTUTComplete) = 0;
    FIELD(int, speedUpTUTComplete) = 0;
};

struct PreBoosterData {
    RECORD(PreBoosterData)
    FIELD(int, lighting) = 0;             // Lightning; servers know it by this spelling
    FIELD(int, chrono) = 0;
    FIELD(std::string, lightingTime);     // end of unlimited use
    FIELD(std::string, chronoTime);
    FIELD(int, lightingTUTComplete) = 0;
    FIELD(int, chronoTUTComplete) = 0;
};

struct LoginAndSessionData {
    RECORD(LoginAndSessionData)
    FIELD(int, sessions) = 0;             // starts of the app
    FIELD(std::int64_t, lastLogin) = 0;
    FIELD(std::int64_t, firstLogin) = 0;
    FIELD(int, days) = 0;
    FIELD(int, rwAd) = 0;                 // rewarded videos completed
    FIELD(int, intAd) = 0;                // interstitials shown
    FIELD(int, firstIAPDay) = 0;
    FIELD(int, firstIAPSession) = 0;
};

struct ProductPurchase {
    RECORD(ProductPurchase)
    FIELD(std::string, productId);
    FIELD(std::string, price);
    FIELD(std::string, transessionId);
    FIELD(std::int64_t, purchaseDate) = 0;  // ticks
    FIELD(int, session) = 0;
    FIELD(int, level) = 0;
    FIELD(double, ev) = 0;                  // worth of the pack's rewards relative to its price
    FIELD(std::string, type_purchased);
    FIELD(int, displayed_num) = 0;
    FIELD(std::string, note);               // of the order: what the player saw
    FIELD(int, sale) = 0;                   // in which it was ordered, where the same pack comes again; 0: none, or not known
    FIELD(std::string, eventId);            // of the event that it was bought for, where it is of use in that one alone
    FIELD(std::vector<RewardData>, rewards);
    FIELD(bool, isContentKnown) = false;    // older versions didn't note what it had brought
};

// The last three level starts, oldest first.
struct PlayerSkillForRenerateLevel {
    RECORD(PlayerSkillForRenerateLevel)
    FIELD(int, previosMapType) = 0;
    FIELD(std::vector<int>, lastThreeTrys) = {1, 1, 1};  // 1: won
    FIELD(std::vector<int>, boosterUsed) = {0, 0, 0};

    // The one that made room for the try that runs, as {won, boosters}. Who judges the player looks at finished tries alone;
    // after a restart of the app all three are.
    std::optional<std::pair<int, int>> before;
    void BeginTry();
    PlayerSkillForRenerateLevel Finished() const;
};

// One band of the difficulty adaptation. The pairs hold [0] for a poor and [1] for a rich player.
struct ConfigPointInfo {
    RECORD(ConfigPointInfo)
    FIELD(int, ed) = 0;
    FIELD(std::vector<int>, cp) = {0, 0};  // config points
    FIELD(std::vector<int>, ws) = {0, 0};  // perfect wins in a row
};

struct LevelCustomData {
    RECORD(LevelCustomData)
    FIELD(int, psf) = 0;  // fails carried over from earlier sessions
    FIELD(int, sfc) = 0;  // fails of the current session
    FIELD(int, pw) = 0;   // perfect wins on adapted levels
    FIELD(std::vector<ConfigPointInfo>, ncp);
    FIELD(std::vector<ConfigPointInfo>, hcp);
    bool needToUpdate = true;  // for every new or loaded record
};

struct WeekendLoopPackData {
    RECORD(WeekendLoopPackData)
    FIELD(std::int64_t, start) = 0;
    FIELD(std::int64_t, end) = 0;
    FIELD(bool, buy) = false;
    FIELD(int, packIndex) = 0;
    FIELD(int, packSaleIndex) = 0;
};

struct QuorellPassData {
    RECORD(QuorellPassData)
    FIELD(int, goldenKeys) = 0;
    FIELD(std::string, eventId);          // empty: no pass joined
    FIELD(std::int64_t, expired) = 0;     // epoch ms
    FIELD(int, isExpiredInt) = 0;
    FIELD(int, isGoldenInt) = 0;
    FIELD(std::vector<int>, freeClaimed);
    FIELD(std::vector<int>, goldenClaimed);
    FIELD(int, theme) = 0;
    FIELD(int, chestProgress) = 0;
    FIELD(std::string, preEventId);

    bool IsExpired() const { return isExpiredInt == 1; }
    bool IsGolden() const { return isGoldenInt == 1; }
};

struct EndlessTreasureData {
    RECORD(EndlessTreasureData)
    FIELD(std::string, id);
    FIELD(int, index) = 0;
};

}  // namespace talmo
