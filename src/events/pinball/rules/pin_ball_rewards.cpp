/*
 * Reads prizes from config text and pays them. Normal and special prizes share one format, with a
 * group for each milestone, and a lookup by progress decides which of the two lists applies. Balls
 * are registered as a currency of their own, whose add hook raises the count in the event's
 * record, and they are told apart from other rewards by that currency's name.
 */
#include "events/pinball/rules/pin_ball_rewards.h"

#include "data/catalogue/item_config.h"
#include "data/catalogue/own_currency.h"
#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "engine/core/log.h"
#include "events/pinball/rules/pin_ball_controller.h"
#include "foundation/text/split.h"

namespace talmo {

static const OwnCurrency balls({.name = "PinBall", .number = 100, .picture = "steel_ball",
                                .add = [](int quantity) { PinBallController::Data().ball += quantity; }});

bool PinBallMultipleRewardData::IsBalls(const RewardData& reward) { return reward.rewardType == balls.Name(); }

// The pointer looks into rewards, so it holds only while this object lives and the vector is
// unchanged. With several ball rewards it gives the first.
const RewardData* PinBallMultipleRewardData::GetBallReward() const {
    const auto found = std::ranges::find_if(rewards, &IsBalls);
    return found == rewards.end() ? nullptr : &*found;
}

// The number in the skin's name is not the type: type 2 gives candy5. Types 0 and 1 and unknown
// ones give candy1.
std::string PinBallMultipleRewardData::Candy() const {
    switch (candyType) {
        case 2: return "candy5";
        case 3: return "candy8";
        case 4: return "candy10";
        case 5: return "candy15";
        default: return "candy1";
    }
}

MultipleRewardData PinBallMultipleRewardData::ToMultipleRewardData() const {
    std::vector<RewardData> others = rewards;
    std::erase_if(others, &IsBalls);
    return MultipleRewardData("", std::move(others)).RewardFixed();
}

// The position of an index in this list selects its group in PB_SPECIAL_RW. If fewer numbers than
// pieces come out, the positions can't be relied on, so the whole list is refused and the normal
// prizes apply.
std::optional<std::vector<int>> PinBallController::GetHighestValueMilestone() {
    const std::string& text = GameConfig::Now().PB_SPECIAL_MILESTONE_RW;
    std::vector<int> indexes = SplitInts(text, ',');
    return indexes.size() == Split(text, ',').size() ? std::optional(std::move(indexes)) : std::nullopt;
}

// "4#11+30,1+120": candy 4 with two rewards.
std::optional<PinBallMultipleRewardData> PinBallController::GetConfigRewardDatas(std::string_view config, int index) {
    const auto groups = Split(config, '|');
    // Groups are separated by '|' and counted from 0. One bad reward makes the whole group fail,
    // so a prize is not paid in part.
    if (index < 0 || index >= std::ssize(groups)) return std::nullopt;
    const auto halves = Split(groups[std::size_t(index)], '#');
    const auto candyType = ParseInt(halves[0]);
    if (halves.size() < 2 || !candyType) return std::nullopt;

    PinBallMultipleRewardData group{*candyType, {}};
    for (std::string_view item : Split(halves[1], ',')) {
        const auto reward = ItemConfig::GetRewardDataFromStringConfig(item);
        if (!reward) return std::nullopt;
        group.rewards.push_back(*reward);
    }
    // Several rewards need a candy to come in, so "0#" with two items becomes type 1. A single
    // reward keeps 0 and is shown without one.
    if (group.candyType == 0 && group.rewards.size() > 1) group.candyType = 1;
    return group;
}

std::optional<PinBallMultipleRewardData> PinBallController::GetPinBallRewardDatas(int index) {
    const GameConfig& config = GameConfig::Now();
    // With special indexes "3,7", index 7 sits at position 1 and takes the second special group.
    // Once an index is found here, the normal list is not consulted, even if the special group
    // can't be read.
    if (const auto special = GetHighestValueMilestone())
        if (const auto found = std::find(special->begin(), special->end(), index); found != special->end())
            return GetConfigRewardDatas(config.PB_SPECIAL_RW, int(found - special->begin()));
    return GetConfigRewardDatas(config.PB_NORMAL_RW, index);
}

// Without a readable prize this only logs: nothing is paid or saved, and the progress made by the
// caller stands. Pull passes false for isSave and saves once after its last prize.
void PinBallController::ClaimReward(int progressIndex, bool isSave) {
    const auto prize = GetPinBallRewardDatas(progressIndex);
    if (!prize) return Log::Error("Can't get reward " + std::to_string(progressIndex));
    DataManager::Instance().AddReward(prize->rewards, SourceSinkTypeEnum::PinBallPopup, "PinBall",
                                      "Reward from phase " + std::to_string(progressIndex), false);
    if (isSave) DataManager::Instance().SaveData_Server();
}

}  // namespace talmo
