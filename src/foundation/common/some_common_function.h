#pragma once
#include <algorithm>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/math.h"
#include "engine/core/time.h"
#include "foundation/time/date_time.h"

namespace talmo::SomeCommonFunction {

bool GetBooleanByRate(int rate);  // true in `rate` percent of the calls

template <class List>
void Shuffle(List& list) {
    for (int i = 0; i < int(list.size()); ++i) std::swap(list[i], list[Random::Range(i, int(list.size()))]);
}

// "5_11,6_8" draws 5 with a weight of 11 and 6 with one of 8. To draw nothing has a weight of 1.
std::optional<int> DrawByWeight(std::string_view chances);

// (row, column) of the first match, row by row; (-1, -1) when there is none.
template <class Rows, class T>
std::pair<int, int> FindElementIndex(const Rows& array, const T& elementToFind) {
    int row = 0;
    for (const auto& cells : array) {
        auto found = std::find(std::begin(cells), std::end(cells), elementToFind);
        if (found != std::end(cells)) return {row, int(found - std::begin(cells))};
        ++row;
    }
    return {-1, -1};
}

std::string NumberFormat(int number);                    // 1234 gives 1,234; 1234567 gives 1234,567
std::string NumberFormatShort(int number);               // 12345 gives 12,3K
std::string GetTimeValueTMPFromMinutes(int minutes);     // 90 gives 1h30m
std::string ColorToHex(Color color);                     // #FF8000

// Rewards of the same type and form become one, in the order of each kind's first.
template <class Reward>
std::vector<Reward> GetCollapseRewards(const std::vector<Reward>& rewards) {
    std::vector<Reward> merged;
    for (const Reward& reward : rewards) {
        auto same = std::find_if(merged.begin(), merged.end(), [&](const Reward& other) {
            return other.rewardType == reward.rewardType && other.form == reward.form;
        });
        if (same == merged.end()) merged.push_back(reward);
        else same->quantity += reward.quantity;
    }
    return merged;
}

// Each callback may be empty.
void GetTimeNowFromServerAndDoSomething(const std::function<void(DateTime)>& getTimeSuccessAction,
                                        const std::function<void()>& completeCsAction = {},
                                        const std::function<void()>& getTimeFailAction = {});

bool IsSameDay(DateTime day1, DateTime day2);
bool IsNewDay(DateTime dayBefore, DateTime dayNew);
bool IsNextDay(DateTime previousDate, DateTime currentDate);
bool IsNewWeek(DateTime newDate, DateTime beforeDate);
DateTime GetNextDateUTCOfDayInWeek(DayOfWeek dayInWeek);  // its start; today counts
TimeSpan GetUTCTimeRemainingUntilEndOfDay();
bool InConfigTime(std::string_view text);  // "2024-06-01 10:00:00|2024-06-08 10:00:00", local time

}  // namespace talmo::SomeCommonFunction
