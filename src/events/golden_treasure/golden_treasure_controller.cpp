/*
 * Runs a ladder of milestones that the points from won levels climb. The configuration gives the
 * ladder, the server gives the edition and its end, and the save keeps the player's score and
 * passed milestones. A win banks points and rewards at once, while the screen catches up later:
 * until then the old score is shown and the rewards are held back from the counters. Each amount
 * that is held back must be released again, by milestone or all together, or the counters would
 * stay too low.
 */
#include "events/golden_treasure/golden_treasure_controller.h"

#include <cmath>
#include <map>

#include "app/counters/pending_rewards.h"
#include "app/downloads/resource_manager.h"
#include "data/catalogue/item_config.h"
#include "data/config/game_config.h"
#include "data/config/game_config_service.h"
#include "data/save/data_manager.h"
#include "foundation/text/split.h"
#include "foundation/time/system_real_time.h"
#include "net/events/live_event.h"

namespace talmo {
namespace {

using Treasure = GoldenTreasureController;

struct Edition {  // as the server told it in this run
    DateTime timeEndEvent;
    int eventIndex = 0, itemType = 0;
} edition;

struct Ladder {
    int levelUnlock = 0;
    std::vector<GoldenTreasureMilestoneData> milestones;
};
// Empty until first asked for; reading the configuration again replaces it.
std::optional<Ladder> ladder;

// Points that were banked but not shown. Their milestones' rewards are held back from the counters.
struct Unplayed {
    // The score on screen while points wait to be played, or -1 when none do.
    int shown = -1;
    // By milestone index, so that each one's rewards can be released when the display gets there.
    std::map<int, std::vector<RewardData>> held;
} unplayed;

GoldenTreasureData& Saved() { return DataManager::Instance().Events().goldenTreasureData; }
DateTime Now() { return SystemRealTime::DateTimeUtcNow(); }

// "12_0|10+10": the points, the chest, then the rewards
GoldenTreasureMilestoneData ReadMilestone(std::string_view text) {
    // "12_0|10+10" splits into the head "12_0", which gives 12 points and chest 0, and one reward,
    // "10+10".
    const auto pieces = Split(text, '|');
    GoldenTreasureMilestoneData milestone;
    const auto head = Split(pieces[0], '_');
    const auto require = ParseInt(head[0]), chest = head.size() > 1 ? ParseInt(head[1]) : std::nullopt;
    milestone.require = require.value_or(0);
    milestone.chest = chest.value_or(0);
    // A head that can't be read still yields a milestone, without rewards, so the indexes of those
    // after it don't shift.
    if (!require || !chest) {
        Log::Error("Constructor of GoldenTreasureData error!");
        return milestone;
    }
    for (std::size_t i = 1; i < pieces.size(); ++i) {
        // A reward that isn't two parts joined by a plus, or that ItemConfig doesn't know, is left
        // out and the rest still count.
        const auto reward = Split(pieces[i], '+').size() == 2 ? ItemConfig::GetRewardDataFromStringConfig(pieces[i]) : std::nullopt;
        if (reward) milestone.rewards.push_back(*reward);
    }
    return milestone;
}

const Ladder& Configured() {
    if (!ladder) Treasure::ReadConfiguration();
    return *ladder;
}

}  // namespace

MultipleRewardData GoldenTreasureMilestoneData::InChest() const {
    // A number outside the enum's range gives an empty chest name; the rewards stay the same.
    const bool isChest = chest >= int(ChestType::None) && chest <= int(ChestType::DiamondChest);
    return {isChest ? std::string(NameOf(ChestType(chest))) : "", rewards};
}

void SCGoldenTreasureData::OnData() {
    // The edition is taken over before the signal, so listeners already see the new one.
    GoldenTreasureController::TakeStatus(*this);
    LiveEvents::changed.RaiseGuarded();
}

// --- Configuration --------------------------------------------------------------------------------

void GoldenTreasureController::ReadConfiguration() {
    // Made before anything is parsed, so Configured can rely on it even when the text is bad. No
    // milestones then count as a complete ladder, and the event doesn't run.
    ladder.emplace();
    const auto parts = Split(GameConfig::Now().GOLDEN_TREASURE_RW_DATA, ':');
    const auto level = ParseInt(parts[0]);
    if (!level || parts.size() < 2) Log::Error("Parse golden treasure data error!!");
    ladder->levelUnlock = level.value_or(0);
    if (parts.size() < 2) return;
    // The level stands before the colon, the milestones after it with # between them:
    // "15:12_0|10+10#30_0|10+50" gives level 15 and two milestones.
    for (std::string_view text : SplitFilled(parts[1], '#')) ladder->milestones.push_back(ReadMilestone(text));
}

int GoldenTreasureController::LevelUnlock() { return Configured().levelUnlock; }
const std::vector<GoldenTreasureMilestoneData>& GoldenTreasureController::MilestoneData() { return Configured().milestones; }

int GoldenTreasureController::GetNextMilestoneIndex(int score) {
    const auto& all = MilestoneData();
    // Expects rising points. With milestones at 12 and 30, a score of 12 gives index 1, as 12
    // itself is reached, and a score of 30 gives -1.
    const auto next = std::ranges::find_if(all, [score](const auto& milestone) { return milestone.require > score; });
    return next == all.end() ? -1 : int(next - all.begin());
}

// --- State ----------------------------------------------------------------------------------------

bool GoldenTreasureController::InEventTime() { return Now() <= edition.timeEndEvent; }
bool GoldenTreasureController::Joined() { return Saved().eventJoinIndex >= edition.eventIndex; }
bool GoldenTreasureController::IsCompleteEvent() { return Saved().progress >= std::ssize(MilestoneData()); }
bool GoldenTreasureController::IsInEvent() { return InEventTime() && Joined() && !IsCompleteEvent(); }
int GoldenTreasureController::ItemType() { return edition.itemType; }
std::string GoldenTreasureController::ItemId() { return "e." + std::to_string(edition.itemType) + ".0"; }

DateTime GoldenTreasureController::End() { return edition.timeEndEvent; }

int GoldenTreasureController::GetTimeLeftTotalSecond() {
    return std::max(0, int(SystemRealTime::GetSecondsUntilEndDay(edition.timeEndEvent)));
}

std::int64_t GoldenTreasureController::SecondsToNextEdition() {
    // With 10.2 seconds left this gives 11 + 2 = 13. One second after the end it still gives 1,
    // and from two seconds on 0.
    return std::max<std::int64_t>(0, std::int64_t(std::ceil((edition.timeEndEvent - Now()).TotalSeconds())) + 2);
}

void GoldenTreasureController::TakeStatus(const SCGoldenTreasureData& status) {
    // The server sends the seconds that are left; adding them to the present time gives a fixed
    // end to compare with.
    edition = {Now().AddSeconds(status.timeLeft), status.eventIndex, status.itemType};
    // A newer server may name an item that this game has no picture of.
    if (const Sprite item = ResourceManager::ItemIcon(ItemId())) LiveEvents::Find(Name)->icon = item.Name();
    CheckAndResetAll_JoinEvent();
}

void GoldenTreasureController::CheckAndResetAll_JoinEvent() {
    if (Joined() || !InEventTime() || !LiveEvents::Find(Name)->IsUnlocked()) return;
    // Comes before the score is reset, and without it the held rewards would stay hidden from the
    // counters.
    ReleaseAll();  // what is still to be played belongs to the last edition
    Saved().eventJoinIndex = edition.eventIndex;
    Saved().score = Saved().progress = 0;
    DataManager::Instance().SaveData_Local(false);
}

// --- A won level. It is saved together with what it brings here.

void GoldenTreasureController::DoSomethingAfterCompleteLevel() {
    LiveEvent& event = *LiveEvents::Find(Name);
    const int caught = event.itemsCaught;
    // Must run before the score grows. If an earlier win is still unplayed its start is kept: 5 +
    // 3 and then + 4 plays as one climb from 5 to 12.
    if (!HasAnimation()) unplayed.shown = Saved().score;
    Saved().score += caught;
    event.gain += caught;
    const auto& all = MilestoneData();
    // The index is a reference to the saved progress, so each pass is recorded as it happens. One
    // win can pass several: from 10 points, 25 more reach both 12 and 30.
    for (int& index = Saved().progress; index < std::ssize(all) && all[std::size_t(index)].require <= Saved().score; ++index) {
        const MultipleRewardData chest = all[std::size_t(index)].InChest();
        // Held back before the credit below, so the counters don't jump ahead of the animation.
        PendingRewards::AddResourceToCacheUI(chest);
        unplayed.held[index] = chest.rewardDatas;
        DataManager::Instance().AddMultipleReward(chest, SourceSinkTypeEnum::GoldenTreasure,
                                                  "Reward from Golden Treasure" + std::to_string(index), "Golden Treasure", false);
    }
    if (IsCompleteEvent()) ++Saved().totalWin;
    // Without new points there is nothing to play, so this puts the shown score back to -1 and
    // releases whatever is held.
    if (!HasAnimation()) ReleaseAll();
}

// --- What is shown of it --------------------------------------------------------------------------

int GoldenTreasureController::BankedScore() { return Saved().score; }
int GoldenTreasureController::ShownScore() { return HasAnimation() ? unplayed.shown : Saved().score; }
bool GoldenTreasureController::HasAnimation() { return unplayed.shown >= 0 && unplayed.shown < Saved().score; }
// Moves the shown score alone. When it reaches the banked one, HasAnimation turns false; the
// rewards are released separately.
void GoldenTreasureController::Play(int score) { unplayed.shown = score; }

void GoldenTreasureController::ReleaseRewards(int milestone) {
    // The exchange leaves an empty list behind, so a second call for the same milestone releases
    // nothing twice.
    for (const RewardData& reward : std::exchange(unplayed.held[milestone], {})) PendingRewards::MinusResourceToCacheUI(reward);
}

void GoldenTreasureController::ReleaseAll() {
    // Resets the record first and walks through the old one, which lives until the loop ends.
    for (const auto& [milestone, rewards] : std::exchange(unplayed, {}).held)
        for (const RewardData& reward : rewards) PendingRewards::MinusResourceToCacheUI(reward);
}

void GoldenTreasureController::Forget() {
    // The ladder stays, as it comes from the configuration and not from the server's status.
    edition = {};
    unplayed = {};
}

}  // namespace talmo
