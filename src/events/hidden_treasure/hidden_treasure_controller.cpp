/*
 * Decides when the event runs, is over or still has something to give, adds the rakes caught in
 * levels and pays the chests of finished boards. The server's word reaches TakeStatus and is kept
 * in announced; rakes, phase and claimed chests lie in the saved record, and most answers combine
 * the two. GetEvent sends the question, and LiveEvents::changed is raised once the answer or a
 * claim has been worked in. Nothing here moves the phase forward.
 */
#include "events/hidden_treasure/hidden_treasure_controller.h"

#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "events/hidden_treasure/dig_board.h"
#include "foundation/common/some_common_function.h"
#include "foundation/text/split.h"
#include "foundation/time/date_time_extension.h"
#include "foundation/time/system_real_time.h"
#include "net/events/live_event.h"

namespace talmo {
namespace {

// Kept only while the app runs: without a word of the server there is no event.
struct Announced {
    // A default DateTime means that no end has been told yet.
    DateTime TimeEnd;
    bool HasEvent = false;
    std::int64_t EventStartTime = -1;  // for which the server was told that the player is through
} announced;

HiddenTreasureData& Saved() { return DataManager::Instance().Events().hiddenTreasureData; }

}  // namespace

void SCGetHiddenTreasureData::OnData() { HiddenTreasureController::TakeStatus(*this); }

namespace HiddenTreasureController {

int GetLevelUnlock() { return GameConfig::Now().HT_LEVEL_UNLOCK; }
std::int64_t GetTimeLeft() { return SystemRealTime::GetSecondsUntilEndDay(announced.TimeEnd); }
bool InEventTime() { return announced.HasEvent && GetTimeLeft() > 0; }

bool IsEventFinished() {
    // Before the server has spoken nobody counts as finished, so a record can't be wiped on a
    // guess.
    if (!announced.HasEvent) return false;
    const bool isOver = !InEventTime() && Saved().pickAxe == 0;
    return (isOver || Saved().phase == kPhases) && !HasRewardToClaim();
}

DateTime End() {
    const bool goesOn = Saved().pickAxe > 0 || HasRewardToClaim();
    // An end that was never told stays the default instead of turning into the far future.
    return goesOn && announced.TimeEnd != DateTime() ? DateTime::MaxValue() : announced.TimeEnd;
}

std::optional<int> BoardsCleared() {
    const int phase = Saved().phase;
    // A saved board counts as a beginning too: a player who spent his last rake on the first board
    // gets 0, not none.
    const bool hasBegun = phase > 0 || Saved().pickAxe > 0 || !Saved().treasuresDataCompress.empty();
    return hasBegun && phase < kPhases ? std::optional(phase) : std::nullopt;
}

bool HasRewardToClaim() {
    const auto& claimed = Saved().phaseClaimed;
    // Only chests of finished phases count. With phase 2 and claimed {true, false, false, false,
    // false} the first two are searched and the second one waits. The clamp keeps a phase outside
    // the list from running past its ends.
    const auto finished = claimed.begin() + std::clamp<std::ptrdiff_t>(Saved().phase, 0, std::ssize(claimed));
    return std::find(claimed.begin(), finished, false) != finished;
}

bool IsShowNotice() { return Saved().pickAxe > 0 || HasRewardToClaim(); }

bool IsShowButton() {
    const bool isOpen = Saved().phase >= 0 && Saved().phase < kPhases;
    if (!announced.HasEvent) return false;
    return (isOpen && (InEventTime() || Saved().pickAxe > 0)) || HasRewardToClaim();
}

void GetEvent() {
    TreasureStateSaver::ResetSaverOccupyTreasure(GameConfig::Now().HT_PHASE_HIDDEN);
    CSGetHiddenTreasureData ask;
    ask.isFinished = IsEventFinished();
    ask.Send();
}

void TakeStatus(const SCGetHiddenTreasureData& status) {
    announced.TimeEnd = SystemRealTime::EndAfter(status.timeLeft);
    announced.HasEvent = status.status != 0;
    // Rakes, boards and chests that are left stay through the next edition; who is through begins anew in it.
    const auto day = &DateTimeExtension::LocalDateTimeFromMilSecond;
    // IsEventFinished already judges by the times taken above. With phase 3, no rakes and time
    // left the player isn't finished, so his board stays; with phase 5 and each chest claimed the
    // record is cleared.
    if (announced.HasEvent && SomeCommonFunction::IsNewDay(day(Saved().timeStart), day(status.startTime)) && IsEventFinished()) {
        Saved() = {};
        Saved().timeStart = status.startTime;
        DataManager::Instance().SaveData_Local(false);
    }
    LiveEvents::changed.RaiseGuarded();
    // A record just cleared is no longer finished and isn't reported. The remembered start time
    // limits the report to one for each edition, even if the server answers it with another
    // status.
    if (!IsEventFinished() || status.startTime == announced.EventStartTime) return;
    announced.EventStartTime = status.startTime;
    CSGetHiddenTreasureData tell;
    tell.isFinished = 1;
    tell.Send();
}

void Forget() { announced = {}; }

// --- Levels ---------------------------------------------------------------------------------------

int GetItemsCanSpawn() {
    const auto drawn = SomeCommonFunction::DrawByWeight(GameConfig::Now().HT_RAKE_CONFIG);
    // Stands in when the weights yield no draw.
    return drawn ? *drawn : Random::Range(1, 4);
}

void DoSomethingAfterCompleteLevel() {
    // A level won offline brings no rakes.
    if (!SystemRealTime::IsConnected()) return;
    // Relies on the event being registered under Name; the result isn't checked.
    LiveEvent& event = *LiveEvents::Find(Name);
    Saved().pickAxe += event.itemsCaught;
    event.gain += event.itemsCaught;
}

// --- Chests ---------------------------------------------------------------------------------------

std::optional<MultipleRewardData> GetPhaseRewardData(int index) {
    using enum RewardItemType;
    // The place in this list is the code used in the configuration, so the order must stay. Phases
    // are split by '|', rewards by ',' and code from amount by '+': "0+50,3+1" gives 50 Coin and 1
    // Chrono.
    constexpr RewardItemType codes[] = {Coin, LivesUnlimited, Lightning, Chrono, SizeUp, Magnet,
                                        Compass, Freeze, LightningUnlimited, ChronoUnlimited, SpeedUp};
    const auto phases = Split(GameConfig::Now().HT_PHASE_RW, '|');
    std::vector<RewardData> rewards;
    bool isReadable = index >= 0 && index < std::ssize(phases);
    for (std::string_view text : isReadable ? Split(phases[std::size_t(index)], ',') : std::vector<std::string_view>()) {
        const auto parts = Split(text, '+');
        const auto code = ParseInt(parts[0]), quantity = parts.size() > 1 ? ParseInt(parts[1]) : std::nullopt;
        // One unreadable number spoils the whole chest, while a readable code outside the list is
        // merely left out.
        isReadable = isReadable && code && quantity;
        if (isReadable && *code >= 0 && *code < std::ssize(codes)) rewards.emplace_back(codes[*code], *quantity);
    }
    if (!isReadable) {
        Log::Error("HT_PHASE_RW has no chest for phase " + std::to_string(index));
        return {};
    }
    const std::string chest = index < kPhases ? "HT_" + std::to_string(index + 1) : "";
    return MultipleRewardData(chest, std::move(rewards));
}

std::optional<MultipleRewardData> ClaimPhaseReward(int index) {
    auto& claimed = Saved().phaseClaimed;
    if (index < 0 || index >= std::min<std::ptrdiff_t>(Saved().phase, std::ssize(claimed)) || claimed[std::size_t(index)]) return {};
    const auto chest = GetPhaseRewardData(index);
    // An unreadable chest returns before the mark is set, so it can still be claimed later.
    if (!chest) return {};
    claimed[std::size_t(index)] = true;
    DataManager::Instance().AddMultipleReward(*chest, SourceSinkTypeEnum::HiddenTreasurePopup, "HiddenTreasure",
                                              "Reward of phase " + std::to_string(index), false);
    DataManager::Instance().SaveData_Server();
    LiveEvents::changed.RaiseGuarded();
    return chest;
}

}  // namespace HiddenTreasureController
}  // namespace talmo
