/*
 * Keeps, by type, how much the counters must still leave out. Announcing a reward raises the
 * number, a landing lowers it and has the counter read again, and GetPreValueOfResource takes it
 * off what is owned. Unlimited lives are held in LivesManager's cache instead of the map.
 */
#include "app/counters/pending_rewards.h"

#include <map>

#include "data/catalogue/item_config.h"
#include "data/lives/lives_manager.h"
#include "data/save/data_manager.h"
#include "data/wallet/constant.h"
#include "foundation/singletons/event_manager.h"

namespace talmo::PendingRewards {
namespace {

std::map<RewardItemType, int> pending;

// What would have flown went with the old screen.
[[maybe_unused]] const SignalToken restarted = DataManager::OnRestartGameEvent.Add([] { pending.clear(); });

bool IsCounted(RewardItemType type) { return type == RewardItemType::Coin || ItemConfig::IsBoosterInGame(type); }
int Owned(RewardItemType type) {
    return type == RewardItemType::Coin ? Constant::CurrencyManager::Currency()
                                        : DataManager::Instance().GetBoosterQuantityByType(Booster_PowerUp_Type(type));
}

// What a restart has let go may still land with the old screen.
void Change(const RewardData& reward, int sign) {
    const auto change = [&](auto& held) {
        held += sign * reward.quantity;
        // If 8 land while 5 are pending, 0 remain; with -3 the counter would show 3 more than the
        // player owns.
        if (held < 0) held = 0;
    };
    const RewardItemType type = reward.GetRewardItemType();
    if (type == RewardItemType::LivesUnlimited) change(LivesManager::unlimitedMinusCache);
    else if (IsCounted(type)) change(pending[type]);
}

void TellCounter(RewardItemType type) {
    if (type == RewardItemType::Coin) {
        if (!EventManager::IsNull()) EventManager::Instance().UpdateCoin(Owned(type));
    } else if (type == RewardItemType::LivesUnlimited) {
        if (!EventManager::IsNull()) EventManager::Instance().UpdateLives(DataManager::Instance().Game().livesData);
    } else if (IsCounted(type)) {
        DataManager::UpdateBoosterQuantityAction();
    }
}

}  // namespace

// Tells no counter: with 100 owned and 20 announced, one that read before the credit would show
// 80.
void AddResourceToCacheUI(const RewardData& reward) { Change(reward, 1); }
void AddResourceToCacheUI(const MultipleRewardData& rewards) {
    for (const RewardData& reward : rewards.rewardDatas) Change(reward, 1);
}

void HoldBackPaid(const MultipleRewardData& rewards) {
    AddResourceToCacheUI(rewards);
    // Told after everything has been added, so a type that occurs twice is already complete.
    for (const RewardData& reward : rewards.rewardDatas) TellCounter(reward.GetRewardItemType());
}

void MinusResourceToCacheUI(const RewardData& reward) {
    // Must come before TellCounter, or the counter would read the old pending number.
    Change(reward, -1);
    TellCounter(reward.GetRewardItemType());
}

int Of(RewardItemType type) {
    // Looks without adding an entry, as pending[type] would.
    const auto found = pending.find(type);
    return found == pending.end() ? 0 : found->second;
}

int GetPreValueOfResource(RewardItemType type) { return IsCounted(type) ? Owned(type) - Of(type) : 0; }

}  // namespace talmo::PendingRewards
