#pragma once
// A gift a day, from a calendar of some days. A rewarded video doubles the day's gift, or brings it once more to who has
// taken it already. Days are those of the server's clock.
#include <optional>

#include "data/catalogue/reward_data.h"
#include "foundation/time/date_time.h"

namespace talmo::DailyLogin {

ENUM(RewardStatus, None, Claimed, CanClaim, LastClaimed)

class DailyLoginController {
public:
    static inline bool SpamBefore = false;  // the home screen has offered it in this run of the app

    static int GetLevelUnlock();
    static bool IsUnlocked();
    static bool IsSecret();  // gifts stay wrapped until they are claimed

    static std::vector<MultipleRewardData> GetRewardDatas();  // day by day; none for a list that doesn't read
    static int GetTotalDayToClaim() { return int(GetRewardDatas().size()); }

    static std::int64_t Today();  // counts on with each day
    static bool IsSameDay(DateTime last, DateTime now);
    static bool IsNewDay(DateTime last, DateTime now);
    static bool IsNextDay(DateTime last, DateTime now);

    static bool HasDailyRewardToClaim();
    static bool HasDailyRewardAdsToClaim();
    static bool HasDailyLogin();  // the calendar is still of use
    static RewardStatus GetStatusOfReward(int index);
    static std::int64_t GetTimeEndOfDay();  // seconds

    static void CheckAndResetData(bool saveToServer);  // a new day has begun

    // Pay and save at once. Nothing when there is nothing to claim.
    static std::optional<MultipleRewardData> Claim() { return ClaimNext(1); }
    static std::optional<MultipleRewardData> ClaimByAds();

private:
    static std::optional<MultipleRewardData> ClaimNext(int times);
    static std::optional<MultipleRewardData> Pay(int day, int times);
};

}  // namespace talmo::DailyLogin
