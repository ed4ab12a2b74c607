/*
 * Keeps one sale record in the save and replaces it when a new weekly window is open.
 * CheckAndRenewPackData decides whether the old record has served its time, and RenewPackData
 * makes the new one from ThisWeek, once the server's time is known. The pack is left open at
 * first; GetAndInitPackIndex settles it for the rest of the sale. The other queries read this
 * record, so the dates of a running sale stay fixed even if the configured days change.
 */
#include "shop/catalogue/weekend_loop_pack.h"

#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "engine/core/log.h"
#include "foundation/text/any_text.h"
#include "foundation/text/split.h"
#include "foundation/time/system_real_time.h"
#include "shop/catalogue/iap_key.h"

namespace talmo {
namespace {

struct Pack {
    float maxPurchasePriceUnlock;  // dollars that the player has paid at once
    int levelUnlock;
    int livesMinutes, coins, boosters, unlimitedMinutes;
};
// The row number is also the index of the WeekendLoop product in the catalogue, so rows and ids
// must keep the same order and number.
constexpr Pack kPacks[] = {
    {0, 50, 60, 1000, 1, 30},     {0, 30, 60, 2200, 1, 30},       {5, 30, 60, 5000, 2, 60},
    {10, 30, 60, 15000, 3, 60},   {25, 30, 180, 45000, 5, 180},   {50, 30, 360, 100000, 8, 360},
    {100, 30, 720, 180000, 15, 720},
};

constexpr std::int64_t kDay = 86'400'000, kWeek = 7 * kDay;
// Three days before the epoch is a Monday, so dividing the time since then by a week gives a
// number that changes on Monday at 0:00 UTC.
constexpr std::int64_t kBaseMonday = -3 * kDay;  // the epoch was a Thursday

std::int64_t Now() { return SystemRealTime::EpochMilliseconds(); }
std::shared_ptr<WeekendLoopPackData>& Record() { return DataManager::Instance().Game().weekendLoopPackData; }

// A sale that couldn't begin for want of the server's time gets another try with each of these
// events.
[[maybe_unused]] const SignalToken onTime =
    SystemRealTime::OnGetSystemTimeEvent.Add([] { WeekendLoopPackService::CheckAndRenewPackData(); });

}  // namespace

// "7-8_1": the first and last day, from 2 for Monday to 8 for Sunday, and whether there is a sale at all.
WeekendLoopPackService::Window WeekendLoopPackService::ThisWeek() {
    Window window;
    const auto parts = SplitFilled(GameConfig::Now().WEEKEND_LOOP_PACK_DATA, '_');
    if (parts.empty()) return window;
    window.weeksElapsed = int((Now() - kBaseMonday) / kWeek);
    const auto days = SplitFilled(parts[0], '-');
    const auto first = days.empty() ? std::nullopt : ParseInt(days[0]);
    // A single day, as in "7_1", is both first and last.
    const auto last = days.size() > 1 ? ParseInt(days[1]) : first;
    if (!first || !last) return window;
    const std::int64_t monday = kBaseMonday + window.weeksElapsed * kWeek;
    // For "7-8" the start is Monday plus 5 days, Saturday 0:00, and the end is Monday plus 7 days
    // less 1 ms, the last moment of Sunday. Days in reverse order give the same window.
    window.start = monday + (std::min(*first, *last) - 2) * kDay;
    window.end = monday + (std::max(*first, *last) - 1) * kDay - 1;
    window.isOpening = parts.size() > 1 && ParseInt(parts[1]) == 1;
    return window;
}

// Tries to begin a sale only if there is no record at all; one that has ended is returned as it
// is. Don't keep the pointer, since a renewal replaces the record.
WeekendLoopPackData* WeekendLoopPackService::CurrentData() {
    if (!Record()) RenewPackData();
    return Record().get();
}

bool WeekendLoopPackService::InSale() {
    const WeekendLoopPackData* sale = CurrentData();
    // The dates come from the record but the switch from the configuration, so turning the sale
    // off there ends a running one at once.
    return sale && ThisWeek().isOpening && sale->start <= Now() && Now() <= sale->end;
}
bool WeekendLoopPackService::IsBought() {
    if (!Record()) return false;
    // Perhaps on another device, whose record didn't win.
    return Record()->buy || std::ranges::count(DataManager::Instance().Game().productPurchased, Record()->packSaleIndex, &ProductPurchase::sale) > 0;
}
bool WeekendLoopPackService::IsUnlocked() {
    const int level = DataManager::Instance().CurrentLevel();
    return std::any_of(std::begin(kPacks), std::end(kPacks), [&](const Pack& pack) { return level >= pack.levelUnlock; });
}
bool WeekendLoopPackService::CanBuy() {
    return SystemRealTime::GetServerTimeSuccess() && InSale() && !IsBought() && IsUnlocked();
}
// Negative once the sale has ended, and 0 without a record.
std::int64_t WeekendLoopPackService::GetTimeLeftInSecond() { return Record() ? (Record()->end - Now()) / 1000 : 0; }

// The sale number is the week number, so the look moves on by one each week and repeats after
// three.
int WeekendLoopPackService::ThemeIndex() { return Record() ? Record()->packSaleIndex % MAX_THEME : 0; }

int WeekendLoopPackService::GetPackIndex() {
    const float paid = DataManager::Instance().MaxPurchasedPrice();
    const int level = DataManager::Instance().CurrentLevel();
    int best = -1;
    for (int i = 0; i < std::ssize(kPacks); ++i) {
        const Pack& pack = kPacks[i];
        if (paid < pack.maxPurchasePriceUnlock || level < pack.levelUnlock) continue;
        // The highest price that the player has reached, and for the same price the highest level.
        const auto rank = [](const Pack& one) { return std::pair(one.maxPurchasePriceUnlock, one.levelUnlock); };
        // Someone who never paid gets pack 1 at level 30 and pack 0 from level 50. With 10 dollars
        // paid and level 50 it is pack 3, as the price is compared before the level.
        if (best < 0 || rank(pack) > rank(kPacks[best])) best = i;
    }
    return best;
}

int WeekendLoopPackService::GetAndInitPackIndex() {
    WeekendLoopPackData* sale = CurrentData();
    if (!sale) return -1;
    // Chosen once, because GetPackIndex could answer differently after a purchase or a new level
    // in the middle of the sale. If no pack fits, -1 stays and the next call tries again.
    if (sale->packIndex < 0) {
        sale->packIndex = GetPackIndex();
        DataManager::Instance().SaveData_Local(false);
    }
    return sale->packIndex;
}

std::string WeekendLoopPackService::GetPackIAPKeyByPackIndex(int index) {
    const std::string id = IAPKey::IdOf(Product::Family::WeekendLoop, index);
    // An index without a product, -1 included, falls back to the first pack's id, so the result is
    // not empty.
    return id.empty() ? IAPKey::IdOf(Product::Family::WeekendLoop, 0) : id;
}

std::vector<RewardData> WeekendLoopPackService::GetRewardDataByPackIndex(int index) {
    using enum RewardItemType;
    if (index < 0 || index >= std::ssize(kPacks)) return {{Coin, 1234}};
    const Pack& pack = kPacks[index];
    std::vector<RewardData> rewards = {{LivesUnlimited, pack.livesMinutes}, {Coin, pack.coins}};
    for (RewardItemType booster : {SizeUp, Magnet, Compass, Freeze, SpeedUp}) rewards.emplace_back(booster, pack.boosters);
    for (RewardItemType unlimited : {LightningUnlimited, ChronoUnlimited})
        rewards.emplace_back(unlimited, pack.unlimitedMinutes);
    return rewards;
}

void WeekendLoopPackService::CheckAndRenewPackData() {
    const WeekendLoopPackData* sale = Record().get();
    // A record with a zero number or start is an empty one and doesn't hold up a renewal.
    const bool isReal = sale && sale->packSaleIndex != 0 && sale->start != 0;
    // A real record stays while it runs and afterwards until the next window begins: last Sunday's
    // is still there on Wednesday and may be replaced on Saturday. Without the server's time
    // nothing is replaced.
    if (isReal && (!SystemRealTime::GetServerTimeSuccess() || sale->end >= Now() || Now() < ThisWeek().start)) return;
    RenewPackData();
}

void WeekendLoopPackService::RenewPackData() {
    if (!SystemRealTime::GetServerTimeSuccess() || DataManager::IsNull()) return;  // comes again with the server's time
    const Window window = ThisWeek();
    if (!window.isOpening || !window.Holds(Now())) return;
    // No record is made here, so a player who reaches the needed level later in the same window
    // can still get the sale.
    if (GetPackIndex() < 0) return Log::Info("Không có gói Weekend Loop nào thỏa mãn!");
    auto sale = std::make_shared<WeekendLoopPackData>();
    sale->start = window.start;
    sale->end = window.end;
    sale->packIndex = -1;
    sale->packSaleIndex = window.weeksElapsed;
    Record() = std::move(sale);
    DataManager::Instance().SaveData_Local(false);
    // Raised after the record is in place and saved, so listeners read the new sale.
    OnRefreshDataEvent.RaiseGuarded();
}

void WeekendLoopPackService::RefreshOnBuyPackSuccessComplete() {
    // Views hear of the purchase in any case; the renewal raises the event a second time only if
    // it makes a new sale.
    OnRefreshDataEvent.RaiseGuarded();
    CheckAndRenewPackData();
}

std::string WeekendLoopPackService::GetDebugStr() {
    const auto span = [](std::int64_t start, std::int64_t end) { return std::to_string(start) + " > " + std::to_string(end); };
    const Window window = ThisWeek();
    return std::string(SystemRealTime::GetServerTimeSuccess() ? "True" : "False") + " - " + std::to_string(Now()) + " - " +
           (Record() ? span(Record()->start, Record()->end) : "no sale yet") + " - " + span(window.start, window.end);
}

}  // namespace talmo
