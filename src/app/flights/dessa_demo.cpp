/*
 * Feeds made-up data to the real reward and event screens. OnCreate makes live events that
 * ShowGains later gives gains to, OnStart fills the chests found in the scene, and Show presents
 * one chest whose rewards fly off when its popup closes.
 */
#include "app/flights/dessa_demo.h"

#include "app/counters/pending_rewards.h"
#include "app/rewards/reward_bubble.h"
#include "app/rewards/reward_popup.h"
#include "data/save/data_manager.h"

namespace talmo {

DESCRIBE(Dessa_Demo)

void Dessa_Demo::OnCreate() {
    for (const auto& [name, icon] : {std::pair("demo race", "race_car"), {"demo party", "balloon"}, {"demo without a button", "star"}})
        madeUp_.push_back(std::make_unique<LiveEvents::Entry>(LiveEvent{.name = name, .icon = icon}));
}

void Dessa_Demo::OnStart() {
    int count = 0, kind = 0;
    for (Component* component : FindAll(ChestRewardUI::StaticType(), false)) {
        const RewardItemType types[] = {RewardItemType::Coin, RewardItemType::Magnet, RewardItemType::LivesUnlimited, RewardItemType::Skin};
        // The type moves on by four and the number of rewards by two per chest: the first has type
        // 4, two rewards and state 4, the second type 8, four rewards and state 3.
        MultipleRewardData bundle(std::string(NameOf(ChestType(kind += 4))), {});
        count += 2;
        for (int i = 0; i < count; ++i) bundle.rewardDatas.emplace_back(types[i % 4], types[i % 4] == RewardItemType::Coin ? 12'500 : 15);
        static_cast<ChestRewardUI*>(component)->Init(bundle, false);
        component->GetComponentInChildren<ChestIconRW>()->Init(&bundle, ChestState(kind % 5));
    }
}

void Dessa_Demo::Show() {
    using enum RewardItemType;
    MultipleRewardData chest(std::string(NameOf(chestType)), {RewardData(Coin, 250), RewardData(LivesUnlimited, 30)});
    for (int i = 0; i < rwAmount; ++i) chest.rewardDatas.emplace_back(SizeUp, 1);
    if (cardPackAmount > 0) chest.rewardDatas.emplace_back(CardPack, cardPackAmount, cardPackForm);
    PendingRewards::AddResourceToCacheUI(chest);
    // This sum must match the Coin entry of the chest above.
    DataManager::Instance().SetCoin(DataManager::Instance().Coin() + 250);

    RewardPopup& popup = RewardPopup::PresentBundle(chest);
    // The chest is captured by value because the popup closes after this method has returned.
    popup.beforOnClose = [this, &popup, chest] {
        if (popup.HasCards()) flyRewards->PlayAllRewardRemainInCache(FlyRewards::GetNonRewardCardPackData(chest.rewardDatas), 0.1f, {});
        else flyRewards->PlayReward(popup.RewardUIs(), 0.1f, {});
    };
}

void Dessa_Demo::ShowGains() {
    int gain = 3;
    // The gain is multiplied before it is assigned, so the three events get 12, 48 and 192.
    for (const auto& event : madeUp_) (*event)->gain = gain *= 4;
    // StartFlow uses this flag up; without it the flow would complete at once and nothing would
    // fly.
    FlowOutsideController::Following = true;
    events->StartFlow([] {});
}

}  // namespace talmo
