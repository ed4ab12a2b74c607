/*
 * Sorts the player into a segment and hands it to the save data. ResetSegmentType is the way in:
 * without purchases ByProgress goes by the highest unlocked level, with them ByPurchases weighs
 * four scores from 0 to 10. Both take their limits from GameConfig, as texts of numbers split at
 * '|'. One of the scores rests on what a purchase is worth, which Worth takes from the record or
 * works out from the catalogue by GetEV.
 */
#include "services/ads/segment_strategy_manager.h"

#include <cmath>
#include <stdexcept>

#include "data/catalogue/item_config.h"
#include "data/config/game_config.h"
#include "data/neighbours.h"
#include "data/save/data_manager.h"
#include "foundation/text/split.h"
#include "foundation/time/system_real_time.h"
#include "gameplay/run/run_neighbours.h"
#include "level/manager/level_manager.h"

namespace talmo::SegmentStrategyManager {
namespace {

using enum SegmentEnum;

std::vector<ProductPurchase> Purchases() { return DataManager::Instance().CountedPurchases(); }

// Throws on a piece that isn't a number and on a list shorter than count, so callers can index up
// to count without checks. Further numbers are kept but harmless.
std::vector<double> Numbers(const std::string& text, std::size_t count) {
    std::vector<double> numbers;
    for (std::string_view piece : Split(text, '|')) {
        const auto number = ParseDouble(piece);
        if (!number) throw std::invalid_argument("no number: " + std::string(piece));
        numbers.push_back(*number);
    }
    if (numbers.size() < count) throw std::invalid_argument("too short: " + text);
    return numbers;
}

// "$4.99" gives 4.99; a text that still isn't a number without its dollar signs gives 0.
double Dollars(std::string priceText) {
    std::erase(priceText, '$');
    return ParseDouble(priceText).value_or(0);
}
double CatalogPrice(const ProductPurchase& purchase) { return Dollars(Products::price(purchase.productId).value_or("")); }

// The ev recorded with the purchase wins. Nothing comes back for a product whose price or rewards
// the catalogue lacks, which is not the same as a worth of 0: GetAverageEV leaves it out.
std::optional<double> Worth(const ProductPurchase& purchase) {
    if (purchase.ev != 0) return purchase.ev;
    const auto price = Products::price(purchase.productId);
    const auto rewards = Products::rewards(purchase.productId);
    return price && rewards ? std::optional<double>(GetEV(*rewards, *price)) : std::nullopt;
}

SegmentEnum ByProgress() {
    const auto levels = Numbers(GameConfig::Now().IAA_LEVEL_CONFIG, 4);
    DataManager& player = DataManager::Instance();
    // An empty list holds the empty text: players without a campaign are among them.
    const bool isLikelyToBuy =
        IsInList(GameConfig::Now().COUNTRY_HIGH_CONVERSION_RATE, ',', player.User().country_code) ||
        IsInList(GameConfig::Now().CAMPAIGN_HIGH_CONVERSION_RATE, ',', player.ThirdParty().appsflyer_data.appsflyerCampaignID);
    const int level = LevelManager::GetMaxLevelUnlocked();
    // Counts the limits passed, which should ascend, as the first one not passed ends the loop.
    // With 10|20|30|40, level 25 gives step 2 and level 10 still step 0.
    int step = 0;
    while (step < 4 && level > levels[std::size_t(step)]) ++step;
    // Step 0 is kept for those likely to buy; others begin at 1. SegmentEnum therefore needs five
    // values in a row from IAA_User_Type_0 on.
    if (step == 0 && !isLikelyToBuy) step = 1;
    return SegmentEnum(int(IAA_User_Type_0) + step);
}

// Needs at least one purchase, since it divides by their number; ResetSegmentType sees to that.
SegmentEnum ByPurchases() {
    const auto rules = Numbers(GameConfig::Now().SEGMENT_IAP_RULES, 8);
    const auto weights = Numbers(GameConfig::Now().IAP_WEIGHT_CONFIG, 4);
    const auto points = Numbers(GameConfig::Now().IAP_POINT_CONFIG, 3);
    // Full marks up to the limit, and past it 10 less the loss, but never below 0.
    const auto beyond = [](double value, double limit, double loss) {
        return std::clamp(value > limit ? 10 - loss : 10.0, 0.0, 10.0);
    };
    const double count = double(Purchases().size());
    const double firstDay = GetDayOfFirstPurchase(), worth = GetAverageEV();
    const double sessions = DataManager::Instance().Game().loginAndSessionData.sessions / count;
    double spent = 0;
    for (const ProductPurchase& purchase : Purchases()) spent += CatalogPrice(purchase);

    // In order: average price, worth, sessions for each purchase, and day of the first purchase.
    // Only the first grows with its value. Worth loses by whole steps: with limit 2, step 0.5 and
    // loss 1, a worth of 3.2 is two full steps over and scores 8.
    const double scores[] = {
        std::clamp(spent * rules[0] / count, 0.0, 10.0),
        beyond(worth, rules[1], rules[3] * std::floor((worth - rules[1]) / rules[2])),
        beyond(sessions, rules[4], (sessions - rules[4]) * rules[5]),
        beyond(firstDay, rules[6], rules[7] * std::floor(firstDay - rules[6])),
    };
    double total = 0;
    for (int i = 0; i < 4; ++i) total += scores[i] * weights[std::size_t(i)];

    // A total equal to a limit belongs to the higher segment: with 20|30|40, 30 makes a
    // Whale_Payers.
    SegmentEnum segment = total < points[0] ? Minow_Payers : total < points[1] ? Dolphin_Payers
                        : total < points[2] ? Whale_Payers : Leviathan_Payers;
    const double lowest = *std::min_element(std::begin(scores), std::end(scores));
    // One weak score holds back a high total. The order matters: a Leviathan_Payers with a lowest
    // score of 2 falls through both lines to Dolphin_Payers.
    if (lowest < 5 && segment == Leviathan_Payers) segment = Whale_Payers;
    if (lowest < 3 && segment == Whale_Payers) segment = Dolphin_Payers;
    return segment;
}

const Fill defaultSegment(Insights::defaultSegment, &GetSegmentType);
const Fill resetSegment(Insights::resetSegment, &ResetSegmentType);
const Fill packWorth(Insights::packWorth, &GetEV);
// Levels count only in ByProgress, so a player who has bought something keeps his segment here.
const Fill refreshSegment(LevelReports::refreshSegment, [] {
    if (Purchases().empty()) ResetSegmentType();
});

}  // namespace

void ResetSegmentType() {
    try {
        // The segment is worked out before SetSegmentType is called, so a malformed config is
        // logged and the former segment stays.
        DataManager::Instance().SetSegmentType(Purchases().empty() ? ByProgress() : ByPurchases());
    } catch (const std::exception& error) {
        Log::Error(std::string("ERROR: RESET SEGMENT TYPE ") + error.what());
    }
}

double GetRetensionDay() {
    return (SystemRealTime::DateTimeNow() - DateTime(DataManager::Instance().CreatedDate())).TotalDays();
}

double GetDayOfFirstPurchase() {
    const std::vector<ProductPurchase> purchases = Purchases();
    const auto first = std::ranges::min_element(purchases, {}, &ProductPurchase::purchaseDate);
    if (first == purchases.end()) return 0;
    return (DateTime(first->purchaseDate) - DateTime(DataManager::Instance().CreatedDate())).TotalDays();
}

// Divides by the purchases of known worth only: 1.5, 2.5 and an unknown one average 2. Without any
// it is 0.
float GetAverageEV() {
    double sum = 0;
    int known = 0;
    for (const ProductPurchase& purchase : Purchases())
        if (const auto worth = Worth(purchase)) sum += *worth, ++known;
    return known ? float(sum / known) : 0;
}

double GetHighestEV() {
    double highest = 0;
    for (const ProductPurchase& purchase : Purchases()) highest = std::max(highest, Worth(purchase).value_or(0));
    return highest;
}

double GetHighestValuePurchased() {
    double highest = 0;
    for (const ProductPurchase& purchase : Purchases()) highest = std::max(highest, CatalogPrice(purchase));
    return highest;
}

// A price of 0 or an unreadable one divides by 1, so the result is then the plain value of the
// rewards.
float GetEV(const std::vector<RewardData>& rewards, const std::string& priceText) {
    const double price = Dollars(priceText);
    return float(GetValue(rewards) / (price == 0 ? 1 : price));
}

// What the list doesn't price counts nothing.
float GetValue(const std::vector<RewardData>& rewards) {
    const auto costs = Split(GameConfig::Now().ITEM_DOLAR_COST, '|');
    double value = 0;
    for (const RewardData& reward : rewards) {
        // Places count from 1: with "0.5|2", three items of place 2 are worth 6.
        const int place = ItemConfig::DollarCostIndex(reward.GetRewardItemType());
        if (place >= 1 && place <= int(costs.size()))
            value += ParseDouble(costs[std::size_t(place - 1)]).value_or(0) * reward.quantity;
    }
    return float(value);
}

}  // namespace talmo::SegmentStrategyManager
