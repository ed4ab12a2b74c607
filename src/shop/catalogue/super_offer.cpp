/*
 * Keeps a single end time in the save and derives the offer from it and from the purchases. Asking
 * for the time left is what starts the clock, so GetTimeLeft may write and save.
 */
#include "shop/catalogue/super_offer.h"

#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "foundation/time/date_time_extension.h"
#include "foundation/time/system_real_time.h"
#include "shop/catalogue/iap_key.h"

namespace talmo {
namespace {
std::string PackId(int index) { return IAPKey::IdOf(Product::Family::SuperOffer, index); }
}  // namespace

std::int64_t SuperOfferController::GetTimeLeft() {
    if (!SystemRealTime::IsConnected()) return 0;
    const int days = GameConfig::Now().SUPER_OFFER_TIME_OFFER;
    const DateTime now = SystemRealTime::DateTimeNow();
    std::int64_t& end = DataManager::Instance().Game().superOfferEndTime;
    const auto left = [&] { return DateTimeExtension::UtcDateTimeFromMilSecond(end) - SystemRealTime::DateTimeUtcNow(); };
    // A shorter offer in the configuration also holds for one that runs.
    if (end <= 0 || left().Days() > days) {
        // Ends one second before midnight: with 3 days, an offer begun on Monday at 10:00 lasts
        // until Wednesday 23:59:59. A past end stays stored, so the offer doesn't begin again.
        end = DateTimeExtension::DateTimeToMilSecond(now.AddDays(days).Date().AddSeconds(-1));
        DataManager::Instance().SaveData_Server();
    }
    return std::int64_t(left().TotalSeconds());
}

bool SuperOfferController::IsBought() {
    for (int i = 0; i < PackCount; ++i)
        if (DataManager::Instance().HasBoughtIAPKey(PackId(i))) return true;
    return false;
}

// The purchase is checked first, so the clock isn't started for someone who has bought a pack.
bool SuperOfferController::IsOffer() { return !IsBought() && GetTimeLeft() > 0; }

int SuperOfferController::HighlightedPack() {
    const float paid = DataManager::Instance().MaxPurchasedPrice();
    // With prices of 4.99, 14.99 and 29.99, a player who once paid 19.99 gets pack 1.
    int pack = PackCount - 1;
    while (pack >= 0 && *IAPKey::TryGetUsdPrice(PackId(pack)) > paid) --pack;
    return pack;
}

}  // namespace talmo
