/*
 * Keeps the single static state of the star tournament and moves it along with the server's
 * messages. A status message sets EventStatus and the end of the event, and with status 1 it
 * requests the tournament, whose arrival fills Data and PhaseTimeEnd and raises OnTournamentData.
 * The questions about button, notice and reward are answered from these fields each time, so
 * nothing derived has to be kept up to date. A claim runs through prizes, and a granted one ends
 * in FinishTour, which returns the status to 0.
 */
#include "events/star_tournament/star_tournament_controller.h"

#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "foundation/text/split.h"
#include "foundation/time/system_real_time.h"
#include "net/claims/reports.h"
#include "net/events/live_event.h"
#include "net/messages/packed_record.h"
#include "net/session/future.h"

namespace talmo {
namespace {

constexpr std::int64_t kWorthJoining = 1800;  // seconds that have to be left

const RankPrizes prizes{{
    .of = std::string(StarTournamentController::Name),
    .config = [] { return GameConfig::Now().ST_RW_CONFIG; },
    .chestTypes = {"ST_1", "ST_2", "ST_3"},
    .source = SourceSinkTypeEnum::StarTournament,
    .where = "Star Tournament",
}};

}  // namespace

void SCGetStarTournamentStatus::OnData() { StarTournamentController::TakeStatus(*this); }

// If the string can't be read, the former tournament stays as it was, but the listeners of changed
// are called all the same.
void SCGetStarTournamentData::OnData() {
    if (auto read = ReadPacked<StarTournamentData>(data, "Star Tournament data")) StarTournamentController::TakeTournament(std::move(*read));
    LiveEvents::changed.RaiseGuarded();
}

// --- State ----------------------------------------------------------------------------------------

int StarTournamentController::GetLevelUnlock() { return GameConfig::Now().ST_LEVEL_UNLOCK; }
std::int64_t StarTournamentController::GetTimeLeft() { return SystemRealTime::GetSecondsUntilEndDay(TimeEnd); }
std::int64_t StarTournamentController::GetPhaseTimeLeft() { return SystemRealTime::GetSecondsUntilEndDay(PhaseTimeEnd); }

// PhaseTimeEnd alone isn't enough: while it is still empty the time may look run out, and then the
// missing Data is what keeps this false.
bool StarTournamentController::HasRewardToClaim() {
    return EventStatus == 1 && GetPhaseTimeLeft() <= 0 && GetMyRewardData(Data).has_value();
}

// The time must be above the limit: with exactly 1800 seconds left there is no notice, though the
// button still shows.
bool StarTournamentController::IsShowNotice() {
    return HasRewardToClaim() || (EventStatus == 0 && GetTimeLeft() > kWorthJoining);
}

// An unclaimed chest keeps the button there after the event itself has ended.
bool StarTournamentController::IsShowButton() {
    return (EventStatus == 0 || EventStatus == 1) && (InEventTime() || HasRewardToClaim());
}

// The pointer leads into the tournament's own vector, so it is valid only until that tournament is
// replaced or reset. Don't keep it across messages.
const StarTournamentPlayerData* StarTournamentController::GetMyData(const Tournament& tournament) {
    if (!tournament) return nullptr;
    const auto& players = tournament->playersData;
    const auto me = std::ranges::find(players, DataManager::Instance().User().code, &StarTournamentPlayerData::code);
    return me == players.end() ? nullptr : &*me;
}

std::optional<MultipleRewardData> StarTournamentController::GetMyRewardData(const Tournament& tournament) {
    const StarTournamentPlayerData* me = GetMyData(tournament);
    return me && !tournament->rewards.empty() ? GetStarTournamentRewardDataByConfig(me->rank) : std::nullopt;
}

std::optional<MultipleRewardData> StarTournamentController::GetStarTournamentRewardDataByConfig(int rank) { return prizes.Of(rank); }

// --- From the server --------------------------------------------------------------------------------

void StarTournamentController::SetStatus(int status) {
    // Only the step from 0 to 1 clears LastRank. A repeated 1 keeps it, so a climb since the last
    // look can still be shown.
    if (EventStatus == 0 && status == 1) LastRank = -1;  // another tournament than the one that he saw
    EventStatus = status;
}

void StarTournamentController::TakeStatus(const SCGetStarTournamentStatus& status) {
    SetStatus(status.status);
    TimeEnd = SystemRealTime::EndAfter(status.timeLeft);
    // With status 0 there is no reward left to claim. With status 1 that can't be told before the
    // data is here, so TakeTournament settles both prizes and reports then.
    if (EventStatus == 0) prizes.Settle(false);
    if (EventStatus == 1) CSGetStarTournamentData().Send();
    else Reports::Settle(Name);
    LiveEvents::changed.RaiseGuarded();
}

// HasRewardToClaim reads EventStatus, PhaseTimeEnd and Data, so all three are set before prizes
// are settled. The listeners come last and find the finished state.
void StarTournamentController::TakeTournament(StarTournamentData data) {
    if (EventStatus == -1) return;  // a rival has won: nobody knows yet how long it runs, and its status brings it again
    PhaseTimeEnd = SystemRealTime::EndAfter(data.timeLeftOfPhase);
    Data = std::move(data);
    SetStatus(1);
    prizes.Settle(HasRewardToClaim());
    Reports::Settle(Name);
    OnTournamentData.RaiseGuarded();
}

// The score is handed out as a pointer into Data, so whoever writes through it changes the
// player's record there. Data itself isn't const, which makes the const_cast legal.
std::optional<EventPoints> StarTournamentController::Points() {
    const StarTournamentPlayerData* me = GetMyData(Data);
    return me && InTour() ? std::optional(EventPoints{const_cast<int*>(&me->score), PhaseTimeEnd}) : std::nullopt;
}

void StarTournamentController::Forget() {
    EventStatus = LastRank = -1;
    TimeEnd = PhaseTimeEnd = {};
    Data.reset();
}

// --- What the player does -------------------------------------------------------------------------

bool StarTournamentController::IsClaiming(int rank) { return prizes.IsBeingClaimed(rank); }

// onEnd runs before FinishTour, because that resets Data and the caller may still need it. A claim
// that isn't granted leaves the tournament in place.
void StarTournamentController::ClaimReward(int rank, Claims::OnEnd onEnd) {
    CSClaimStarTournamentReward claim;
    claim.index = rank;
    prizes.Claim(rank, claim, [=](const Claims::Ending& ending) {
        const bool isSeen = onEnd(ending);
        if (ending.isGranted) FinishTour();
        return isSeen;
    });
}

std::pair<int, int> StarTournamentController::GetItemCanSpawn() { return ReadRange(GameConfig::Now().ST_ITEMS_SPAWN, {2, 4}); }

// The state is cleared at once, without waiting for an answer. With LastRank at -1 the first look
// at the next tournament plays no climb.
void StarTournamentController::FinishTour() {
    CSFinishStarTournament().Send();
    LastRank = -1;
    Data.reset();
    EventStatus = 0;
    LiveEvents::changed.RaiseGuarded();
}

}  // namespace talmo
