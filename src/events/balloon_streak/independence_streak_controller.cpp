/*
 * Keeps the rules of the streak: milestones read from a configuration text, the end and index of
 * the event as the server told them, and the stake of the running level. The start of a level
 * takes a balloon, or with the last one drops the player to the milestone below; a win returns
 * that and adds a place, while a loss leaves it taken. Place and balloons lie in the save data,
 * the rest in variables that end with the app. DoSomethingAfterPlay has to run before a win, a
 * loss or a calling off is settled.
 */
#include "events/balloon_streak/independence_streak_controller.h"

#include <optional>

#include "data/catalogue/item_config.h"
#include "data/config/game_config.h"
#include "data/config/game_config_service.h"
#include "data/neighbours.h"
#include "data/save/data_manager.h"
#include "foundation/text/split.h"
#include "foundation/time/system_real_time.h"
#include "net/events/live_event.h"

namespace talmo {
namespace {

using Streak = IndependenceStreakController;

constexpr int kExclusiveFrame = 5;

struct Edition {  // as the server told it in this run
    DateTime timeEndEvent;
    int eventIndex = 0;
} edition;

// Replaced as a whole by ReadConfiguration, so pointers and references from At and StreakData hold
// just until the next reading.
struct Track {
    std::string text;  // what it was read from: the server's word may come while the game already runs
    int levelUnlock = 0;
    std::vector<FlowerRiseData> milestones;  // upwards
};
std::optional<Track> track;

// What the running level has staked. It lies only here: a level that the app doesn't outlive is lost.
bool balloonInCache = false;
// Set if the start of the level cost places; balloonInCache is set if it cost a balloon. The two
// exclude each other.
int posInCache = -1;        // before the fall; -1: none
int beforePosInCache = -1;  // which the popup showed last
std::optional<StreakChange> reward;  // of the last win

IndependenceStreakData& Saved() { return DataManager::Instance().Events().independenceStreakData; }
DateTime Now() { return SystemRealTime::DateTimeUtcNow(); }

const Track& Configured() {
    // The text is kept even if parsing fails, so a broken one is read and logged once and not at
    // each call.
    if (!track || track->text != GameConfig::Now().INDEPENDENCE_STREAK_RW_DATA) Streak::ReadConfiguration();
    return *track;
}

// "2_2|LivesUnlimited+15|Dandelion+1": the place, the chest, then the rewards
FlowerRiseData ReadMilestone(std::string_view text) {
    // The example above gives place 2, chest 2 and the rewards 15 and 1. Without a place it
    // throws, which ends the reading of the whole list; without a chest number the milestone
    // stays, but has no rewards.
    const auto pieces = Split(text, '|');
    const auto head = Split(pieces[0], '_');
    const auto place = ParseInt(head[0]), chest = head.size() > 1 ? ParseInt(head[1]) : std::nullopt;
    if (!place) throw std::runtime_error("A milestone has no place");
    FlowerRiseData milestone{*place, chest.value_or(0), {}};
    if (!chest) {
        Log::Error("Constructor of IndependenceStreakData error!");
        return milestone;
    }
    for (std::size_t i = 1; i < pieces.size(); ++i) {
        const auto parts = Split(pieces[i], '+');
        const auto quantity = parts.size() == 2 ? ParseInt(parts[1]) : std::nullopt;
        // A reward with an unknown name or without a quantity is passed over, and the others still
        // count.
        if (quantity && ParseEnum<RewardItemType>(parts[0])) milestone.rewards.emplace_back(std::string(parts[0]), *quantity);
    }
    return milestone;
}

// The last chest holds something that can't be won elsewhere, or coins for who has it.
void AddExclusive(std::vector<RewardData>& rewards) {
    const std::vector<int>& owned = DataManager::Instance().Game().frame.frameList;
    const bool isOwned = std::ranges::find(owned, kExclusiveFrame) != owned.end();
    const RewardData exclusive = isOwned ? RewardData(RewardItemType::Coin, GameConfigService::ExclusiveValue())
                                         : RewardData(RewardItemType::AvatarFrame, -1, kExclusiveFrame);
    // One entry for each kind: 100 coins in the chest and 500 for the frame become 600.
    const auto same = std::ranges::find(rewards, exclusive.rewardType, &RewardData::rewardType);
    if (same == rewards.end()) rewards.push_back(exclusive);
    else same->quantity += exclusive.quantity;
}

// Balloons won as a reward go through AddBalloon too, so the upper limit holds for them.
const Fill<decltype(FeatureRewards::balloons)> balloons(FeatureRewards::balloons, [](const FeatureRewards::Grant& grant) {
    Streak::AddBalloon(grant.reward.quantity);
});

}  // namespace

MultipleRewardData FlowerRiseData::InChest() const { return {std::string(NameOf(ChestType(chestIndex))), rewards}; }

void SCMountainStreakData::OnData() {
    // The new edition is taken before the signal, so that listeners already see it.
    IndependenceStreakController::TakeStatus(*this);
    LiveEvents::changed.RaiseGuarded();
}

// --- Configuration --------------------------------------------------------------------------------

void IndependenceStreakController::ReadConfiguration() {
    track = Track{.text = GameConfig::Now().INDEPENDENCE_STREAK_RW_DATA};
    try {
        const auto fields = Split(track->text, ':');
        const auto level = fields.size() > 1 ? ParseInt(fields[1]) : std::nullopt;
        // Stored before the check below, so the unlock level survives if the milestones are
        // missing.
        track->levelUnlock = level.value_or(0);
        if (!level || fields.size() < 3) throw std::runtime_error("Fields are missing");
        for (std::string_view text : SplitFilled(fields[2], '#')) track->milestones.push_back(ReadMilestone(text));
    } catch (const std::exception& error) {
        Log::Error(std::string("Parse independence streak data error!! ") + error.what());
    }
    if (!track->milestones.empty()) AddExclusive(track->milestones.back().rewards);
}

int IndependenceStreakController::LevelUnlock() { return Configured().levelUnlock; }
const std::vector<FlowerRiseData>& IndependenceStreakController::StreakData() { return Configured().milestones; }
// Counts on the milestones being listed upwards, as DecreaseBalloon does.
int IndependenceStreakController::GetMaxStreak() { return StreakData().empty() ? 0 : StreakData().back().streak; }

const FlowerRiseData* IndependenceStreakController::At(int place) {
    const auto found = std::ranges::find(StreakData(), place, &FlowerRiseData::streak);
    return found == StreakData().end() ? nullptr : &*found;
}

// --- State ----------------------------------------------------------------------------------------

bool IndependenceStreakController::InEventTime() { return !StreakData().empty() && Now() <= edition.timeEndEvent; }
// A newer event has a higher index than the one joined, so the player has to join again.
bool IndependenceStreakController::IsInEvent() { return InEventTime() && Saved().eventJoinIndex >= edition.eventIndex; }
bool IndependenceStreakController::IsMaxStreak() { return Saved().currentPos >= GetMaxStreak(); }
const FlowerRiseData* IndependenceStreakController::InAStreak() { return IsInEvent() ? At(Saved().currentPos) : nullptr; }
// Each place's chest is given once: with 4 already paid, standing on 4 gives nothing.
bool IndependenceStreakController::CanGetRewardNow() { return InAStreak() && Saved().maxStreakGetBefore < Saved().currentPos; }
bool IndependenceStreakController::CanLostBalloon() { return IsInEvent() && (posInCache != -1 || balloonInCache); }

DateTime IndependenceStreakController::End() { return edition.timeEndEvent; }

int IndependenceStreakController::GetTimeLeftTotalSecond() {
    return std::max(0, int(SystemRealTime::GetSecondsUntilEndDay(edition.timeEndEvent)));
}

void IndependenceStreakController::TakeStatus(const SCMountainStreakData& status) {
    // The seconds left become a moment on the game's own clock, so nothing has to count them down.
    edition = {Now().AddSeconds(status.timeLeft), status.eventIndex};
}

void IndependenceStreakController::JoinEventSuccess() {
    if (IsInEvent() || !InEventTime()) return;
    // Read again even if the text is the same: whether the last chest holds the frame or coins is
    // settled while reading.
    ReadConfiguration();
    Saved() = {};
    Saved().eventJoinIndex = edition.eventIndex;
    DataManager::Instance().SaveData_Local(true);
}

// Drops the stake without returning it, which makes an earlier loss final.
void IndependenceStreakController::ResetBalloonAndPosInCache() {
    balloonInCache = false;
    posInCache = -1;
}

void IndependenceStreakController::Forget() {
    edition = {};
    track.reset();
    reward.reset();
    beforePosInCache = -1;
    ResetBalloonAndPosInCache();
}

// --- Levels ---------------------------------------------------------------------------------------

void IndependenceStreakController::DoSomethingAfterPlay() {
    ResetBalloonAndPosInCache();
    if (!IsInEvent() || IsMaxStreak()) return;
    // Worked out before DecreaseBalloon changes the numbers. With 3 balloons one is staked and 2
    // stay. With 1 balloon at place 3 and milestones at 2 and 4, the player falls to 2 and
    // posInCache keeps 3. On a milestone or at place 0 nothing is at stake.
    balloonInCache = Saved().currentBalloon > 1;
    const bool falls = !balloonInCache && !InAStreak() && Saved().currentPos > 0;
    if (falls) posInCache = Saved().currentPos;
    DecreaseBalloon();
    // Saved at once, so that closing the app in the middle of a level doesn't bring the stake
    // back.
    DataManager::Instance().SaveData_Local(true);
}

void IndependenceStreakController::DecreaseBalloon() {
    // The count doesn't stay below 1: the last balloon is paid for with places instead.
    if (--Saved().currentBalloon >= 1) return;
    Saved().currentBalloon = 1;
    if (beforePosInCache == -1) beforePosInCache = Saved().currentPos;
    int below = 0;
    // The last milestone that fits is the highest; with none below, the fall ends at 0.
    for (const FlowerRiseData& milestone : StreakData())
        if (milestone.streak <= Saved().currentPos) below = milestone.streak;
    Saved().currentPos = below;
}

void IndependenceStreakController::GiveBackStake() {
    if (posInCache != -1) Saved().currentPos = posInCache;
    if (balloonInCache) AddBalloon(1);
    // Cleared so that a second call returns nothing more.
    ResetBalloonAndPosInCache();
}

// Place and chest are saved together with the level.
void IndependenceStreakController::DoSomethingAfterCompleteLevel_PlayerWin() {
    reward.reset();
    if (!IsInEvent() || IsMaxStreak()) return;
    // The stake comes back before the step up, so the win counts from the place before the fall.
    GiveBackStake();
    // Kept over wins without a chest: shown at 2, won to 3 and then to a chest at 4, the change
    // runs from 2 to 4.
    if (beforePosInCache == -1) beforePosInCache = Saved().currentPos;
    ++Saved().currentPos;
    if (IsMaxStreak()) ++Saved().totalWin;
    if (!CanGetRewardNow()) return;
    const int balloons = Saved().currentBalloon;  // the chest may hold another one
    reward = {beforePosInCache, Saved().currentPos, balloons, balloons, true};
    GetRewardReal();
}

// Hands the change out once; the next call finds it empty.
std::optional<StreakChange> IndependenceStreakController::TakeReward() { return std::exchange(reward, {}); }

std::optional<StreakChange> IndependenceStreakController::Loss() {
    if (!CanLostBalloon()) return {};
    // Changes nothing, as the start already took the stake. Of 3 balloons 2 are saved, and the
    // cached one makes it 3 to 2; the last one is shown as 1 to 0, though 1 stays saved.
    const int place = Saved().currentPos, balloons = Saved().currentBalloon + balloonInCache;
    return StreakChange{posInCache == -1 ? place : posInCache, place, balloons, balloons - 1};
}

StreakChange IndependenceStreakController::Standing() {
    // The popup now shows this place, so the next change starts from it.
    const int place = beforePosInCache = Saved().currentPos;
    return {place, place, Saved().currentBalloon, Saved().currentBalloon};
}

void IndependenceStreakController::GetRewardReal() {
    // Needs CanGetRewardNow to be true, since the milestone is used below without a check for
    // null.
    Saved().maxStreakGetBefore = Saved().currentPos;
    const FlowerRiseData* milestone = InAStreak();
    DataManager::Instance().AddReward(milestone->rewards, SourceSinkTypeEnum::MountainStreak, "MountainStreak_Chest",
                                      "Reward from Mountain Streak " + std::to_string(milestone->streak), false);
}

void IndependenceStreakController::AddBalloon(int quantity) {
    Saved().currentBalloon = std::min(maxBalloon, Saved().currentBalloon + quantity);
}

}  // namespace talmo
