/*
 * Fills the shared event widgets with invented data as soon as the demo starts: three kinds of
 * stage chests, a ranking of 40 and a ladder of 25 prizes. Join shows the matched group on demand,
 * and its continue callback hides it again. The players and prizes are computed from an index, so
 * they come out alike each time.
 */
#include "app/rankings/event_parts_demo.h"

#include "data/save/data_manager.h"

namespace talmo {

DESCRIBE(EventPartsDemo)

namespace {

// Index 0 has the local player's own code, which is how a ranking finds one's own row. Names
// repeat after seven.
UserInfo Somebody(int index) {
    static const std::vector<std::string> kNames{"Luna", "Bao", "Leo", "<size=90>Hopper", "Tiger", "Koa", "Truffle with a long name"};
    const int me = DataManager::Instance().User().code;
    return {me + index, kNames[std::size_t(index) % kNames.size()], index, "", index % 4, -1, {index == 4, -1}};
}

// Index 1 gives 30 Coin; index 2 gives 45 LivesUnlimited and 2 Magnet, so a bundle of two.
MultipleRewardData Prize(int index) {
    using enum RewardItemType;
    MultipleRewardData prize("StarChest", {RewardData(index % 2 ? Coin : LivesUnlimited, 15 * (index + 1))});
    if (index % 3 == 2) prize.rewardDatas.emplace_back(Magnet, 2);
    return prize;
}

}  // namespace

void EventPartsDemo::OnStart() {
    for (int i = 0; i < std::ssize(stages); ++i) {
        const MultipleRewardData chest = Prize(2);
        stages[std::size_t(i)]->Init(&chest, i == 0 ? StageStatus::Claimed : i == 1 ? StageStatus::CanClaim : StageStatus::Locked,
                                     i == 1, "Stage " + std::to_string(i + 1));
    }
    std::vector<RankedPlayer> players;
    // Rank 12 is the local player. Scores fall from 488 to 20.
    for (int rank = 1; rank <= 40; ++rank) players.push_back({Somebody(rank == 12 ? 0 : rank), rank, 500 - 12 * rank});
    ranking->Show(players);
    std::vector<MultipleRewardData> prizes;
    for (int i = 0; i < 25; ++i) prizes.push_back(Prize(i));
    ladder->Show(prizes, 4);
}

void EventPartsDemo::Join() {
    std::vector<UserInfo> others;
    for (int i = 1; i < 50; ++i) others.push_back(Somebody(i));
    group->Show(Somebody(0), others, [this] { group->Hide(); });
}

}  // namespace talmo
