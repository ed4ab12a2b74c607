/*
 * Keeps the race's status, end and standings in static fields and works out from them who has won
 * or lost. A status has to come first: TakeStatus stores it and, if it is 1, asks for the race,
 * which arrives packed, is unpacked in OnData and goes to TakeRace. The tests for winning and
 * losing take a race as argument but read EventStatus and MaxWin from the shared state, so they
 * serve both RaceData and SeenRace. A granted claim or a race that ran out ends in FinishRace,
 * which sets the status back to 0.
 */
#include "events/race/race_controller.h"

#include "app/localization/texts.h"
#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "foundation/time/system_real_time.h"
#include "net/claims/reports.h"
#include "net/events/live_event.h"
#include "net/messages/packed_record.h"
#include "net/session/future.h"

namespace talmo {
namespace {

const RankPrizes prizes{{
    .of = std::string(RaceController::Name),
    .config = [] { return GameConfig::Now().RACE_RW_CONFIG; },
    .chestTypes = {"GoldenChest", "SilverChest", "BronzeChest"},
    .source = SourceSinkTypeEnum::RacePopup,
    .where = "Radaded Oruz",
}};

}  // namespace

void SCGetRaceStatus::OnData() { RaceController::TakeStatus(*this); }

// If the data can't be unpacked, the known race stays as it is; `changed` is raised either way.
void SCGetRaceDataCompress::OnData() {
    if (auto race = ReadPacked<RaceData>(data, "Race data")) RaceController::TakeRace(std::move(*race));
    LiveEvents::changed.RaiseGuarded();
}

// --- State ----------------------------------------------------------------------------------------

int RaceController::GetLevelUnlock() { return GameConfig::Now().RACE_LEVEL_UNLOCK; }
std::int64_t RaceController::GetTimeLeft() { return SystemRealTime::GetSecondsUntilEndDay(TimeEnd); }
// A won race keeps the button after the time is up, so that the prize can still be claimed.
bool RaceController::IsShowButton() { return SystemRealTime::IsConnected() && (IsWin(RaceData) || InEventTime()); }
bool RaceController::IsNotice() { return EventStatus == 0 || IsWin(RaceData) || IsFinished(RaceData); }

// The result points into the race that was passed in, so it is void as soon as that race is reset,
// replaced or, for a temporary, destroyed.
const RacePlayerData* RaceController::GetMyData(const Race& race) {
    if (!race) return nullptr;
    const auto me = std::ranges::find(race->players_data, DataManager::Instance().User().code, &RacePlayerData::code);
    return me == race->players_data.end() ? nullptr : &*me;
}

// Ranks start at 0: with three rewards, ranks 0 to 2 win and rank 3 doesn't, even with all points.
bool RaceController::IsWin(const Race& race) {
    const RacePlayerData* me = GetMyData(race);
    return me && EventStatus == 1 && me->point >= MaxWin && me->rank < std::ssize(race->rewards);
}

// The race is over when as many racers have arrived as there are prizes. With three rewards the
// third arrival ends it, however many are still on their way.
bool RaceController::IsFinished(const Race& race) {
    if (!HasRace(race) || EventStatus != 1) return false;
    const auto arrived = std::ranges::count_if(race->players_data, [](const RacePlayerData& racer) { return racer.point >= MaxWin; });
    return arrived >= std::ssize(race->rewards);
}

// A winner has to be ruled out first, since IsFinished also holds for a race in which the player
// took one of the prizes.
bool RaceController::IsLose(const Race& race) {
    return HasRace(race) && EventStatus == 1 && !IsWin(race) && (IsFinished(race) || !InEventTime());
}

std::optional<MultipleRewardData> RaceController::GetRaceRewardDataByConfig(int rank) { return prizes.Of(rank); }

// --- From the server --------------------------------------------------------------------------------

void RaceController::TakeStatus(const SCGetRaceStatus& status) {
    if (EventStatus == 0 && status.status == 1) {  // another race than the one that is known
        RaceData.reset();
        SeenRace.reset();
    }
    // Stored after the test above, which needs the former status to notice the step from 0 to 1.
    EventStatus = status.status;
    TimeEnd = SystemRealTime::EndAfter(status.timeLeft);
    MaxWin = status.maxWin;
    if (EventStatus == 0) prizes.Settle(false);
    if (EventStatus == 1) CSGetRaceDataCompress().Send();
    else Reports::Settle(Name);
    LiveEvents::changed.RaiseGuarded();
}

void RaceController::TakeRace(talmo::RaceData race) {
    if (EventStatus == -1) return;  // a rival has won: nobody knows yet how long the race runs, and its status brings it again
    prizes.Settle(IsWin(race));
    // Out of time, a race without a prize for the player is given up and not stored. A won one is
    // kept for claiming. Both tests have to run before the move below empties `race`.
    if (!InEventTime() && !IsWin(race)) return FinishRace();
    RaceData = std::move(race);
    Reports::Settle(Name);
    OnRaceData.RaiseGuarded();
}

// The pointer leads into RaceData, which isn't const itself, so the cast is legal; it dangles once
// RaceData is replaced. It is null if the player has no entry.
std::optional<EventPoints> RaceController::Points() {
    if (EventStatus != 1 || !InEventTime()) return {};
    const RacePlayerData* me = GetMyData(RaceData);
    return EventPoints{me ? const_cast<int*>(&me->point) : nullptr, TimeEnd};
}

void RaceController::Forget() {
    // With -1, TakeRace drops a race that still arrives until a new status has come.
    EventStatus = -1;
    TimeEnd = {};
    RaceData.reset();
    SeenRace.reset();
}

// --- What the player does -------------------------------------------------------------------------

void RaceController::ClaimReward(int rank, Claims::OnEnd onEnd) {
    CSGetRaceReward claim;
    claim.reward_index = rank;
    // onEnd runs before FinishRace, so it still finds the race in place. If nothing was granted,
    // the race stays.
    prizes.Claim(rank, claim, [=](const Claims::Ending& ending) {
        const bool isSeen = onEnd(ending);
        if (ending.isGranted) FinishRace();
        return isSeen;
    });
}

// Sets the status to 0 without waiting for an answer, so that the next status 1 counts as a new
// race in TakeStatus.
void RaceController::FinishRace() {
    CSFinishRace().Send();
    RaceData.reset();
    SeenRace.reset();
    EventStatus = 0;
    LiveEvents::changed.RaiseGuarded();
}

}  // namespace talmo
