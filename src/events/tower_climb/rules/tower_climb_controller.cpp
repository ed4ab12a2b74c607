/*
 * Keeps the player's state in the tower climb as static data and changes it when the server
 * answers. A status comes first; if the player has joined, it leads to a request for the race, and
 * that race replaces Data as a whole. Between two races, a roll's result and a granted claim are
 * written into Data here, so that screens needn't wait for the server. Rewards are paid apart from
 * what is shown: a result pays its coins even if nobody waits for the roll any more. Listeners are
 * told after the state has changed.
 */
#include "events/tower_climb/rules/tower_climb_controller.h"

#include "data/catalogue/item_config.h"
#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "engine/core/log.h"
#include "foundation/text/split.h"
#include "foundation/time/system_real_time.h"
#include "net/claims/claims.h"
#include "net/claims/reports.h"
#include "net/events/live_event.h"
#include "net/messages/packed_record.h"
#include "net/session/future.h"

namespace talmo {
namespace {

constexpr const char* kWhere = "Tower Climb Reward";

// A claim carries the checkpoint's index as text, written by ClaimReward and read back here. An
// index without a chest in the config pays nothing.
const Claims::Kind checkpoints{{
    .of = std::string(TowerClimbController::Name),
    .pay = [](const OpenClaim& claim) {
        const int index = std::stoi(claim.step);
        if (const auto chest = TowerClimbController::GetRewardDataByConfig(index))
            DataManager::Instance().AddMultipleReward(*chest, SourceSinkTypeEnum::TowerClimb, kWhere,
                                                      "Checkpoint " + std::to_string(index + 1) + " rewards", false);
    },
    .ask = &TowerClimbController::AskStatus,
}};

}  // namespace

using Tower = TowerClimbController;

// --- What the server tells

void SCGetTowerClimbStatus::OnData() { Tower::TakeStatus(*this); }

void SCGetTowerClimbData::OnData() {
    if (auto race = ReadPacked<TowerClimbData>(data, "Tower clim")) Tower::TakeData(std::move(*race));
}

void SCGetTowerClimbHistory::OnData() {
    if (const auto all = ReadPacked<TowerClimbHistory>(history, "Tower climb history")) Tower::OnHistory.RaiseGuarded(*all);
}

void SCRollTowerClimb::OnData() { Tower::TakeResult(*this); }

void Tower::TakeStatus(const SCGetTowerClimbStatus& status) {
    Status = status.status;
    TimeEnd = SystemRealTime::EndAfter(status.timeLeft);
    LiveEvents::changed.RaiseGuarded();
    // Open claims can't be settled yet, since the claim marks come with the race. TakeData does it
    // once they are there.
    if (Status == 1) return AskData();
    LastKnockOut.reset();
    Claims::Settle(Name, [](const OpenClaim&) { return Claims::Fate::Granted; });  // nobody leaves with a reward unclaimed
    Reports::Settle(Name);
}

// Receiving a race means that the player has joined, so the status is set without waiting for its
// own message.
void Tower::TakeData(TowerClimbData data) {
    Data = std::move(data);
    Status = 1;
    if (Data->lastStep != -1 && Data->playerKickData) LastKnockOut = {Data->lastStep, *Data->playerKickData};
    // Data must already be the new race, as its claim marks decide the fate of the open claims. A
    // checkpoint that the race doesn't have counts as not claimed.
    Claims::Settle(Name, [](const OpenClaim& claim) {
        const auto index = std::size_t(std::stoi(claim.step));
        return Claims::FateOf(claim, TimeEnd, index < Data->rewardData.size() && Data->rewardData[index].claim);
    });
    Reports::Settle(Name);
    OnData.RaiseGuarded();
    LiveEvents::changed.RaiseGuarded();
}

// Its coins and the id of the roll reach the record in one save, so that a result that comes again pays nothing, not even
// when it has been overtaken by a newer one.
void Tower::TakeResult(const SCRollTowerClimb& result) {
    DataManager& player = DataManager::Instance();
    std::vector<std::string>& paid = player.Events().towerClimb.paidRolls;
    // Leaves before anything is paid or moved, so a repeated result can't use up the roll that is
    // awaited now.
    if (result._id && std::ranges::find(paid, *result._id) != paid.end()) return;
    if (!result.playerko.empty()) {
        // Paid per player pushed down: at 50 coins each, two of them bring 100.
        const int coins = GameConfig::Now().TOWER_CLIMB_KICK_REWARD * int(result.playerko.size());
        player.AddReward({{RewardItemType::Coin, coins}}, SourceSinkTypeEnum::TowerClimb, kWhere, "Knock out rewards", false);
    }
    constexpr std::size_t kRemembered = 10;
    if (result._id) paid.insert(paid.begin(), *result._id);
    // New ids go to the front, so with ten remembered an eleventh drops the oldest.
    if (paid.size() > kRemembered) paid.resize(kRemembered);
    player.SaveData_Server();

    // From here on it is about showing the roll. The coins are already paid and saved, so stopping
    // here after GiveUpRoll or without a whole race loses nothing.
    const auto awaited = std::exchange(awaited_, {});
    if (!awaited || !Data || !Data->IsWhole()) return;
    // The step isn't cut at the top, so the floor is: from 38 with a step of 6 in a tower of 40
    // the player lands on 40.
    const int from = Data->myData->floor, to = std::clamp(from + result.step, 0, Data->TotalFloor());
    Data->dice -= awaited->dice;
    Data->myData->floor = to;
    // The list may hold the player himself too; his entry there has to agree with myData.
    for (TowerClimbPlayerData& one : Data->playerData)
        if (one.data.code == player.User().code) one.floor = to;
    // The step is the face times the dice, so 12 with 3 dice gives back a face of 4. It must be
    // the uncut step, or a roll that reaches the top would show a wrong face.
    OnRolled.RaiseGuarded({result.step / awaited->dice, awaited->dice, from, to, result.playerko});
    LiveEvents::changed.RaiseGuarded();
}

// The result points into Data, so it mustn't be used after the race has been dropped.
std::optional<EventPoints> Tower::Points() {
    return InRace() ? std::optional(EventPoints{&Data->dice, TimeEnd}) : std::nullopt;
}

void Tower::Forget() {
    Status = -1;
    TimeEnd = {};
    Data.reset();
    LastKnockOut.reset();
    awaited_.reset();
}

// --- State

int Tower::GetLevelUnlock() { return GameConfig::Now().TOWER_CLIMB_LEVEL_UNLOCK; }
std::int64_t Tower::GetTimeLeft() { return SystemRealTime::GetSecondsUntilEndDay(TimeEnd); }

// Takes the first in the list's order who has reached the top. The pointer leads into Data and is
// good until the next race replaces it.
const TowerClimbPlayerData* Tower::FirstAtTop() {
    if (!Data || !Data->IsWhole()) return nullptr;
    const auto& others = Data->playerData;
    const auto found = std::find_if(others.begin(), others.end(), [](auto& one) { return one.floor >= Data->TotalFloor(); });
    return found == others.end() ? nullptr : &*found;
}
bool Tower::IsLose() { return FirstAtTop(); }
bool Tower::IsWin() { return Data && Data->IsWhole() && Data->myData->floor >= Data->TotalFloor(); }
bool Tower::InRace() { return InEventTime() && Status == 1 && Data && !RaceFinished(); }

// Doesn't look at the time, so rewards can still be claimed after the event's end. With
// checkpoints at 10, 20 and 30, the first one claimed and the player on 20, the result holds just
// index 1.
std::vector<int> Tower::GetRewardCanClaimByIndex() {
    std::vector<int> open;
    if (Status != 1 || !Data || !Data->IsWhole()) return open;
    for (int i = 0; i < std::ssize(Data->rewardData); ++i) {
        const TowerClimbRewardData& reward = Data->rewardData[std::size_t(i)];
        if (reward.floor <= Data->myData->floor && !reward.claim) open.push_back(i);
    }
    return open;
}

std::optional<MultipleRewardData> Tower::GetRewardDataByConfig(int index) {
    const auto chests = Split(GameConfig::Now().TOWER_CLIMB_REWARD_CONFIG, '|');
    if (index < 0 || index >= std::ssize(chests)) return std::nullopt;
    auto rewards = ItemConfig::GetListRewardDataFromStringConfig(chests[std::size_t(index)]);
    if (rewards.empty()) return std::nullopt;
    return MultipleRewardData("", std::move(rewards)).RewardFixed();
}

// Counts the claimed rewards from below up to the first gap: marks of 1, 0, 1 give 1.
int Tower::GetRewardProgress() {
    if (!Data) return 0;
    const auto& rewards = Data->rewardData;
    return int(std::find_if(rewards.begin(), rewards.end(), [](auto& reward) { return !reward.claim; }) - rewards.begin());
}

bool Tower::IsShowButton() { return ((Status == 0 || Status == 1) && InEventTime()) || HasRewardToClaim(); }

// Three things call for the player: a reward to claim, a race he may join, or dice to roll while
// his race runs.
bool Tower::IsShowNotice() {
    if (Status != 0 && Status != 1) return false;
    return HasRewardToClaim() || (Status == 0 && InEventTime()) || (InRace() && Data->dice > 0);
}

// --- Levels

std::pair<int, int> Tower::GetItemCanSpawn() { return ReadRange(GameConfig::Now().TOWER_CLIMB_ITEMS_SPAWN, {3, 3}); }

// --- What the player does

void Tower::Roll(int dice, OnAnswer onAnswer) {
    // Set before sending, so that TakeResult finds it when the result comes. The dice are taken
    // off there and not here, so a roll without an answer costs none on the screen. Data and its
    // myData must be present.
    awaited_ = {dice};
    CSRollTowerClimb roll;
    roll.dice = dice;
    roll.floor = Data->myData->floor;
    roll.SendIfHasSessionAndLoginSuccess(FFuture::PROCESSED, kAnswerSeconds, std::move(onAnswer));
}

void Tower::ClaimReward(int index, Claims::OnEnd onEnd) {
    CSClaimTowerClimbReward claim;
    claim.index = index;
    Claims::Send({std::string(Name), Claims::EditionUntil(TimeEnd), std::to_string(index), {}}, claim, kAnswerSeconds,
                 [=](const Claims::Ending& ending) {
                     // Marks the reward at once, or it would be offered again until the next race
                     // arrives. The race may have been dropped meanwhile, hence the checks.
                     if (ending.isGranted && Data && index < std::ssize(Data->rewardData)) Data->rewardData[std::size_t(index)].claim = 1;
                     return onEnd(ending);
                 });
}

void Tower::FinishRace() {
    // The race isn't finished by this call then; it takes another one after the claim has been
    // settled.
    if (Claims::IsOpen(Name)) return AskData();  // first it is settled whether the last reward was granted
    CSFinishTowerClimb().SendIfHasSessionAndLoginSuccess(FFuture::PROCESSED, kAnswerSeconds, [](const CSSCResponse&) {
        // The player may join again at once, and the old race goes before listeners are told. The
        // status asked for next brings the server's own view.
        Status = 0;
        Data.reset();
        AskStatus();
        LiveEvents::changed.RaiseGuarded();
    });
}

}  // namespace talmo
