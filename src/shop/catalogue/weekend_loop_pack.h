#pragma once
// A sale that comes every week, by default from Saturday to Sunday. The player is offered one pack out of seven, by level
// and by the highest price ever paid; it is chosen once a sale and can be bought once.
#include <cstdint>
#include <string>
#include <vector>

#include "data/catalogue/reward_data.h"
#include "data/save/progress_records.h"
#include "engine/core/signal.h"

namespace talmo {

class WeekendLoopPackService {
public:
    static constexpr int MAX_THEME = 3;

    static WeekendLoopPackData* CurrentData();  // null while there was no sale for this player
    static bool InSale();
    static bool IsBought();
    static bool IsUnlocked();
    static bool CanBuy();
    static std::int64_t GetTimeLeftInSecond();

    static int ThemeIndex();           // the sale's look
    static int GetPackIndex();         // the pack for this player now, or -1
    static int GetAndInitPackIndex();  // the one of this sale, chosen when it is first needed
    static std::string GetPackIAPKeyByPackIndex(int index);
    static std::vector<RewardData> GetRewardDataByPackIndex(int index);

    static void CheckAndRenewPackData();
    static void RefreshOnBuyPackSuccessComplete();
    static std::string GetDebugStr();  // the times that decide about a sale
    static inline Signal<> OnRefreshDataEvent;  // a new sale, or its pack was bought

private:
    struct Window {  // of this week, in epoch ms; both ends count
        std::int64_t start = 0, end = 0;
        int weeksElapsed = 0;
        bool isOpening = false;
        bool Holds(std::int64_t time) const { return start <= time && time <= end; }
    };
    static Window ThisWeek();
    static void RenewPackData();
};

}  // namespace talmo
