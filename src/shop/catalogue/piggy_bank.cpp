/*
 * Moves a saved PiggyBankData through filling, offer and pause. A win goes to ClaimPiggyBankCoin,
 * which first lets CheckAndResetData choose a tier or clear an offer whose pause is over, then
 * adds coins; reaching the milestone stores the time in lastTimeOffer, and that starts the offer.
 * The end of the offer and of the pause are not stored but computed from this time and the current
 * configuration, so a change there also affects an offer that runs.
 */
#include "shop/catalogue/piggy_bank.h"

#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "foundation/text/any_text.h"
#include "foundation/text/split.h"
#include "foundation/time/date_time_extension.h"
#include "foundation/time/system_real_time.h"
#include "level/manager/level_manager.h"
#include "net/events/live_event.h"
#include "shop/catalogue/iap_key.h"

namespace talmo {
namespace {

PiggyBankData& Data() { return DataManager::Instance().Events().piggyBankData; }

// The fallback covers an index outside the list and text that is no number. Zero and negative
// entries are returned as they are.
int EntryOf(const std::string& text, int index, int fallback) {
    const auto parts = Split(text, ',');
    if (index < 0 || index >= std::ssize(parts)) return fallback;
    return ParseInt(parts[std::size_t(index)]).value_or(fallback);
}

}  // namespace

int PiggyBankController::GetLevelUnlock() { return GameConfig::Now().PIGGYBANK_LEVEL_UNLOCK; }

// Whoever paid gets the built-in amount where the configuration has none.
int PiggyBankController::GetMilestone(int index) {
    return EntryOf(GameConfig::Now().PIGGYBANK_COIN_MILESTONE, index, EntryOf(GameConfig::BuiltIn().PIGGYBANK_COIN_MILESTONE, index, 1234));
}

// Only tier 1 has something cheaper below it: after one missed offer it moves from product 1 to
// product 0. The other tiers keep their product.
bool PiggyBankController::IsCheaperNow() { return Data().index == 1 && Data().offerTimes > 0; }
int PiggyBankController::ProductIndex() { return IsCheaperNow() ? 0 : Data().index; }

int PiggyBankController::GetCoinMilestoneByIndex(int tier) {
    // Steps down under the same condition as ProductIndex, so that the bank is full at the amount
    // that the cheaper product brings.
    return GetMilestone(tier == 1 && Data().offerTimes > 0 ? 0 : tier);
}
int PiggyBankController::GetCoinFillByIndex(int tier) {
    return EntryOf(GameConfig::Now().PIGGYBANK_COIN_FILL, tier == 1 && Data().offerTimes > 0 ? 0 : tier, 0);
}

int PiggyBankController::GetPiggyIndex() {
    const float highest = DataManager::Instance().MaxPurchasedPrice();
    int tier = 1;
    // Adds one for each bound that is exceeded, not just reached: 0 gives tier 1, 2.99 and 5 give
    // 2, 5.99 gives 3, and more than 15 gives 5.
    for (float bound : {0.f, 5.f, 10.f, 15.f}) tier += highest > bound;
    return tier;
}

// Stays true after the offer has run out and through the pause, until CheckAndResetData clears the
// time. Whether it can still be taken depends on OfferEnd as well.
bool PiggyBankController::IsOfferOpen() { return Data().lastTimeOffer > 0; }

DateTime PiggyBankController::OfferEnd() {
    return DateTimeExtension::UtcDateTimeFromMilSecond(Data().lastTimeOffer).AddHours(GameConfig::Now().PIGGYBANK_TIME_OFFER);
}

std::int64_t PiggyBankController::GetTimeOfferLeft() {
    return SystemRealTime::GetSecondsUntilEndDay(OfferEnd());
}

bool PiggyBankController::IsBought() {
    return Data().buy || std::ranges::any_of(DataManager::Instance().Game().productPurchased, [](const ProductPurchase& purchase) {
        const Product* product = IAPKey::Find(purchase.productId);
        return product && product->family == Product::Family::PiggyBank;
    });
}

bool PiggyBankController::IsShowPiggyBank() {
    const PiggyBankData& data = Data();
    if (IsBought() || data.offerTimes >= GameConfig::Now().PIGGYBANK_MAX_OFFER) return false;
    if (LevelManager::GetMaxLevelUnlocked() < GetLevelUnlock()) return false;
    const DateTime now = SystemRealTime::DateTimeUtcNow();
    // Hidden during the pause alone. With an offer of 48 hours and a pause of 24, it shows while
    // filling and up to hour 48, and again from hour 72, when CheckAndResetData can empty it.
    return !IsOfferOpen() || now <= OfferEnd() || now >= OfferEnd().AddHours(GameConfig::Now().PIGGYBANK_TIME_COOLDOWN);
}

void PiggyBankController::CheckAndResetData(bool saveData) {
    if (!IsShowPiggyBank()) return;
    PiggyBankData& data = Data();
    // -1 means that no tier was chosen yet. Once set it is kept here, also through a reset, even
    // if the player has paid more since.
    if (data.index == -1) data.index = GetPiggyIndex();
    if (IsOfferOpen() && SystemRealTime::DateTimeUtcNow() >= OfferEnd().AddHours(GameConfig::Now().PIGGYBANK_TIME_COOLDOWN)) {
        data.progress = 0;
        ++data.offerTimes;
        data.lastTimeOffer = 0;
    }
    if (saveData) DataManager::Instance().SaveData_Server();
}

void PiggyBankController::ClaimPiggyBankCoin(bool saveData) {
    CheckAndResetData(false);
    // Asked again after the reset, which may just have counted the last offer allowed. An open
    // offer takes no more coins.
    if (IsShowPiggyBank() && !IsOfferOpen()) {
        PiggyBankData& data = Data();
        const int milestone = GetCoinMilestoneByIndex(data.index);
        if (data.progress < milestone) {
            const int fill = GetCoinFillByIndex(data.index);
            data.progress = std::clamp(data.progress + fill, 0, milestone);
            LiveEvents::Find("piggy_bank")->gain += fill;
        }
        // Outside the block above, so that a bank that is already full, say after the configured
        // milestone was lowered, also starts its offer.
        if (data.progress >= milestone) data.lastTimeOffer = SystemRealTime::EpochMilliseconds();
    }
    if (saveData) DataManager::Instance().SaveData_Server();
}

}  // namespace talmo
