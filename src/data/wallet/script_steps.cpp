// What a season pass or an event would give.
#include "data/catalogue/item_config.h"
#include "data/save/data_manager.h"
#include "engine/script/play_script.h"

namespace talmo {
namespace {

// As configuration texts have it: "1+80" is 80 coins, "14+60+7" the frame 7 for an hour, "16+0+1" the golden name.
const ScriptStep give("give $rewards", [](ScriptWords words) -> Task {
    const auto rewards = ItemConfig::GetListRewardDataFromStringConfig(words.Text(0));
    if (rewards.empty()) throw ScriptFailure("these are no rewards");
    DataManager::Instance().AddReward(rewards, SourceSinkTypeEnum::RivirePass, "Play script", words.Text(0), true);
    co_return;
});

const ScriptStep wearName("wear name style #form", [](ScriptWords words) -> Task {
    DataManager& player = DataManager::Instance();
    if (!player.Game().nameStyleOwned.UseNameStyle(int(words.Number(0)))) throw ScriptFailure("it is not owned, or worn already");
    player.SaveData_Server();
    co_return;
});

}  // namespace
}  // namespace talmo
