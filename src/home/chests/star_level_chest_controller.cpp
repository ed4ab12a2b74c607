/*
 * Runs two chests, one filled by stars and one by levels, with the same code: the constructor
 * picks the saved fields and settings that each kind works on. Progress is a running total, and a
 * threshold says at which total the present chest is full. Claiming pays the chest, moves the
 * threshold on by one step and draws the next chest from the configured list. Settings that can't
 * be used give way to the built-in ones for the step and the list.
 */
#include "home/chests/star_level_chest_controller.h"

#include "app/counters/pending_rewards.h"
#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "engine/core/time.h"
#include "foundation/text/split.h"
#include "home/chests/coded_rewards.h"
#include "level/manager/level_manager.h"

namespace talmo {
namespace {

// A reference into the save itself, so assigning through it changes the player's data at once;
// SaveData_Server is called separately.
StarLevelChestData& Saved() { return DataManager::Instance().Events().starLevelChestData; }

// "unlock level_star chests_level chests"
std::optional<int> Limit(std::size_t place) {
    // With "20_15_10" place 0 gives 20, place 1 gives 15 and place 2 gives 10. A missing or
    // unreadable piece gives nothing, and the callers choose what that means.
    const auto pieces = Split(GameConfig::Now().STAR_CHEST_LEVEL, '_');
    return place < pieces.size() ? ParseInt(pieces[place]) : std::nullopt;
}

bool IsOpen(RewardItemType reward) {
    // Only the two boosters and their unlimited forms depend on the player's level; other rewards
    // map to None and are open.
    const Booster_PowerUp_Type booster =
        reward == RewardItemType::Lightning || reward == RewardItemType::LightningUnlimited ? Booster_PowerUp_Type::Lightning
        : reward == RewardItemType::Chrono || reward == RewardItemType::ChronoUnlimited     ? Booster_PowerUp_Type::Chrono
                                                                                            : Booster_PowerUp_Type::None;
    return booster == Booster_PowerUp_Type::None ||
           LevelManager::GetMaxLevelUnlocked() >= LevelManager::GetLevelUnlockBooster(booster);
}

}  // namespace

StarLevelChestController::StarLevelChestController(StarLevelProgress kind) {
    if (kind == StarLevelProgress::Level) {
        chestType = ChestType::GoldenChest, where = "Level Chest", source_ = SourceSinkTypeEnum::LevelChest;
        progress_ = &Data::levelProgress, threshold_ = &Data::levelMaxProgress, index_ = &Data::levelChestIndex;
        step_ = &GameConfig::LEVEL_MAX_PROGRESS, list_ = &GameConfig::LEVEL_CHEST_CONFIG_NEW, capPlace_ = 2;
    } else {
        chestType = ChestType::StarChest, where = "Star Chest", source_ = SourceSinkTypeEnum::StarChest;
        progress_ = &Data::starProgress, threshold_ = &Data::starMaxProgress, index_ = &Data::starChestIndex;
        step_ = &GameConfig::STAR_MAX_PROGRESS, list_ = &GameConfig::STAR_CHEST_CONFIG_NEW, capPlace_ = 1;
    }
}

const StarLevelChestController& StarLevelChestController::Of(StarLevelProgress kind) {
    static const StarLevelChestController star(StarLevelProgress::Star), level(StarLevelProgress::Level);
    return kind == StarLevelProgress::Star ? star : level;
}

// Without a readable level the chests stay locked, as 99999 stands in for it.
int StarLevelChestController::GetLevelUnlock() { return Limit(0).value_or(99999); }
bool StarLevelChestController::IsUnlocked() { return LevelManager::GetMaxLevelUnlocked() >= GetLevelUnlock(); }

int StarLevelChestController::Step() const {
    const int step = GameConfig::Now().*step_;
    // The step serves as a divisor in CheckAndResetData, so it must not be zero.
    return step >= 1 ? step : GameConfig::BuiltIn().*step_;
}
int StarLevelChestController::Total() const { return Saved().*progress_; }
int StarLevelChestController::Threshold() const { return Saved().*threshold_; }
// With step 50, threshold 150 and total 130 the bar shows 30, or 20 while 10 are on the way. A
// total of 170 still shows a full 50.
int StarLevelChestController::Shown(int onTheWay) const { return std::clamp(Total() - onTheWay + Step() - Threshold(), 0, Step()); }
int StarLevelChestController::MostProgress() const {
    // Multiplied in 64 bits so that large settings don't overflow. Without a limit the result is
    // 0, and Count then takes nothing.
    return MathUtils::BoundedInt(std::int64_t(Limit(capPlace_).value_or(0)) * Step());
}

std::optional<std::vector<MultipleRewardData>> StarLevelChestController::GetChestReward(std::string_view list, ChestType type) {
    if (list.empty()) return std::nullopt;
    std::vector<MultipleRewardData> chests;
    for (std::string_view text : Split(list, '|')) {
        // One unreadable chest rejects the whole list, so that Chests falls back as a whole and
        // the saved index never points into half a list.
        auto rewards = CodedRewards::Read(text);
        if (!rewards) return std::nullopt;
        std::erase_if(*rewards, [](const RewardData& reward) { return !IsOpen(reward.GetRewardItemType()); });
        chests.push_back(MultipleRewardData(std::string(NameOf(type)), std::move(*rewards)).RewardFixed());
    }
    return chests;
}

std::vector<MultipleRewardData> StarLevelChestController::Chests() const {
    auto chests = GetChestReward(GameConfig::Now().*list_, chestType);
    // The built-in list is used without a check, so it has to stay readable.
    return chests ? *chests : *GetChestReward(GameConfig::BuiltIn().*list_, chestType);
}

// The list may have become shorter since the present chest was drawn.
int StarLevelChestController::IndexIn(const std::vector<MultipleRewardData>& chests) const {
    const int index = Saved().*index_;
    return index >= 0 && index < std::ssize(chests) ? index : 0;
}

MultipleRewardData StarLevelChestController::Reward() const {
    const std::vector<MultipleRewardData> chests = Chests();
    return chests[std::size_t(IndexIn(chests))];
}

int StarLevelChestController::Count(int amount) const {
    // The cap is tested before adding, so the last gain may pass it: with a cap of 500, 490 and 20
    // more make 510. The caller gets back what was really counted.
    if (Total() >= MostProgress()) return 0;
    Saved().*progress_ += amount;
    return amount;
}

MultipleRewardData StarLevelChestController::Claim() const {
    // Taken before the index moves on, as Reward reads the saved index. Whether the chest is full
    // isn't checked here; that is up to the caller.
    const MultipleRewardData reward = Reward();
    DataManager& player = DataManager::Instance();
    PendingRewards::AddResourceToCacheUI(reward);
    player.AddMultipleReward(reward, source_, std::string(where),
                             "Reward at level " + std::to_string(LevelManager::GetMaxLevelUnlocked()), false);
    // The total stays, so a surplus counts for the next chest: 170 at threshold 150 becomes 20 of
    // 50 at threshold 200.
    Saved().*threshold_ += Step();
    const std::vector<MultipleRewardData> chests = Chests();
    const int count = int(chests.size()), last = IndexIn(chests);
    int next = Random::Range(0, count - 1);  // never the same one twice
    // Draws from one chest fewer and steps over the last one. With four chests and last 1, the
    // draws 0, 1 and 2 become 0, 2 and 3. A single chest simply comes again.
    if (count > 1 && next >= last) ++next;
    Saved().*index_ = next;
    player.SaveData_Server();
    return reward;
}

void StarLevelChestController::CheckAndResetData() const {
    const int step = Step();
    int &threshold = Saved().*threshold_, &progress = Saved().*progress_;
    // A threshold that is no multiple of the step shows that the step has changed since it was
    // saved.
    if (threshold % step == 0 || progress >= threshold) return;  // a full chest is paid first
    const int chests = std::max(1, threshold / step);
    threshold = chests * step;
    // Keeps the total inside the present chest. With a new step of 40, threshold 150 and progress
    // 130 become 120 and 90, which is 10 of 40. A threshold below one step is raised to the first
    // chest.
    progress = progress % step + step * (chests - 1);
    DataManager::Instance().SaveData_Server();
}

}  // namespace talmo
