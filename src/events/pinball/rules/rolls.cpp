// How much a milestone asks for, and the rolls that lead there.
#include <cmath>

#include "data/config/game_config.h"
#include "engine/core/time.h"
#include "events/pinball/rules/pin_ball_controller.h"
#include "foundation/common/some_common_function.h"
#include "foundation/text/split.h"

namespace talmo {
namespace {

constexpr int kStep = 50;  // milestones are multiples of it, and none is smaller
// Base scores and multipliers serve twice: as the fallback when config gives none, and to build
// the values that rolls may be changed to.
constexpr int baseScores[] = {5, 6, 7, 8, 9, 10, 20};
constexpr int multipliers[] = {1, 2, 5, 10};

template <class List>
auto OneOf(const List& list) {
    return list[std::size_t(Random::Range(0, int(std::size(list))))];
}

int DrawBelow(std::pair<int, int> bounds) { return Random::Range(bounds.first, bounds.second); }

}  // namespace

// Both ends of the configured range can be drawn. The first milestone is halved before rounding:
// 1275 becomes 637, then 12.74 steps, then 650. On a later one 1225 is 24.5 steps and goes to the
// even 24, giving 1200.
int PinBallController::GetRandomMilestone(int progress) {
    const auto [low, high] = ReadPair(GameConfig::Now().PB_MILESTONE_CONFIG, '_').value_or(std::pair(1000, 1300));
    int points = Random::Range(low, high + 1);
    if (progress == 0) points /= 2;
    return std::max(kStep, kStep * int(std::nearbyint(float(points) / kStep)));  // halves to the even neighbour
}

// The text holds two pairs, as in "a,b_c,d": the first for the opening milestone, the second for
// the others. A missing or unreadable pair gives 4 and 8, of which a draw reaches 4 to 7.
std::pair<int, int> PinBallController::GetLevelRequireConfig(bool isFirst) {
    const auto halves = Split(GameConfig::Now().PB_MIN_MAX_LEVEL, '_');
    const std::size_t half = isFirst ? 0 : 1;
    return (half < halves.size() ? ReadPair(halves[half], ',') : std::nullopt).value_or(std::pair(4, 8));
}

// How many levels a milestone should take. It is a random draw, except for the first two special
// milestones, which are fitted to the player's averages.
int PinBallController::GetLevelRequired(int progress, double avr_session, double avr_level) {
    if (progress == 0) return DrawBelow(GetLevelRequireConfig(true));
    const auto other = GetLevelRequireConfig(false);
    const auto special = GetHighestValueMilestone();
    // Two prizes are to be won by the end of the first visit, and of the first day.
    constexpr float base = 2;
    // With 7.5 levels a visit and 1.5 visits a day, visit is 2 + 8 = 10 and day is 15.
    const float visit = base + std::ceil(float(avr_level));
    const float day = std::ceil(visit * float(avr_session));
    for (std::size_t i : {0, 1}) {
        if (!special || i >= special->size() || (*special)[i] != progress) continue;
        // Subtracts only the milestone just before, and draws that one afresh, so this is an
        // estimate. The recursion ends at progress 0, handled at the top. For a visit of 10 and a
        // draw of 4, 6 levels are left. The result is held within the second pair, whose upper end
        // can be reached here.
        const int left = int(i == 0 ? visit : day) - GetLevelRequired(progress - 1, avr_session, avr_level);
        return std::max(other.first, std::min(left, other.second));
    }
    return DrawBelow(other);
}

int PinBallController::GetRandomBaseScore() {
    const auto drawn = SomeCommonFunction::DrawByWeight(GameConfig::Now().PB_PIN_CONFIG);
    return drawn ? *drawn : OneOf(baseScores);
}

int PinBallController::GetRandomMultiplier(int index) {
    const auto groups = Split(GameConfig::Now().PB_ROLL_CONFIG, '|');
    if (index < 0 || index >= std::ssize(groups)) return OneOf(multipliers);
    // Each entry is equally likely, so a number repeated in the group comes up more often.
    return ParseInt(OneOf(Split(groups[std::size_t(index)], ','))).value_or(OneOf(multipliers));
}

std::vector<int> PinBallController::GetValidTotalScore() {
    std::vector<int> scores;
    for (int base : baseScores)
        for (int multiplier : multipliers) scores.push_back(base * multiplier);
    // Products repeat, such as 5 * 2 and 10 * 1. unique only drops equal neighbours, so the sort
    // must come first, and GetRollsFromMilestone needs the order for its binary search.
    std::sort(scores.begin(), scores.end());
    scores.erase(std::unique(scores.begin(), scores.end()), scores.end());
    return scores;
}

std::vector<int> PinBallController::GetRollsFromMilestone(int milestone, int mileStoneIndex, int levelRequired) {
    const auto [min, max] = GetBallCanSpawn();
    int count = 0;
    // One roll for each ball the levels are expected to bring: with bounds 4 and 8, five levels
    // give 20 to 35 rolls.
    for (int level = 0; level < levelRequired; ++level) count += DrawBelow({std::max(min, 2), std::max(max, 4)});
    // Pull takes a modulo by the list's size, so even zero levels must give one roll.
    count = std::max(count, 1);

    std::vector<int> rolls;
    int sum = 0;
    for (int i = 0; i < count; ++i) sum += rolls.emplace_back(GetRandomBaseScore() * GetRandomMultiplier(mileStoneIndex % 3));

    // Too many points would end the milestone early: some rolls get smaller.
    const std::vector<int> valid = GetValidTotalScore();
    // The sum may exceed the milestone by less than 50 points or 5 percent, whichever is more: 60
    // for a milestone of 1200. A sum that is too low is left alone, as Pull starts the list over.
    const float tolerance = std::max(50.f, 0.05f * float(milestone));
    // Rolls are picked at random and may be picked twice, so the number of steps is capped and the
    // sum can still end above the tolerance.
    for (int step = 0; float(sum - milestone) >= tolerance && step < 2 * count; ++step) {
        int& roll = rolls[std::size_t(Random::Range(0, count))];
        const int others = sum - roll;
        // Half of the steps lower the roll by one or two valid values, stopping at the smallest; a
        // roll that is not a valid value stays. The others take the value that brings the sum
        // nearest: with 1180 from the other rolls and a milestone of 1200, that is 20.
        if (Random::Unit() < 0.5f) {
            if (const auto at = std::lower_bound(valid.begin(), valid.end(), roll); at != valid.end() && *at == roll)
                roll = valid[std::size_t(std::max<std::ptrdiff_t>(0, at - valid.begin() - Random::Range(1, 3)))];
        } else {
            roll = *std::min_element(valid.begin(), valid.end(), [&](int a, int b) {
                return std::abs(others + a - milestone) < std::abs(others + b - milestone);
            });
        }
        sum = others + roll;
    }
    return rolls;
}

}  // namespace talmo
