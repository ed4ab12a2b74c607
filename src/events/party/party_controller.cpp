/*
 * Keeps the player's party and answers every question about it from three shared values:
 * PartyData, TimeEnd and TimeEndPhase. A server message arrives in OnData, TakeStatus stores it
 * and settles open claims and reports against it, and the listeners of LiveEvents::changed are
 * told. The state methods build on one another, from HasEvent through InEvent to InParty, and
 * check for data before they read it. Claims go out through Claims::Send and are paid by the kind
 * registered here.
 */
#include "events/party/party_controller.h"

#include "data/catalogue/ranked_chests.h"
#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "foundation/text/split.h"
#include "foundation/time/system_real_time.h"
#include "net/claims/reports.h"
#include "net/events/live_event.h"
#include "net/messages/packed_record.h"

namespace talmo {
namespace {

constexpr int kAnswerSeconds = 2;

const Claims::Kind chests{{
    .of = std::string(PartyController::Name),
    .pay = [](const OpenClaim& claim) {
        // The step is the phase index as text, written by ClaimReward. The chest is looked up in
        // the configuration at the time of payment; without one nothing is paid.
        const auto chest = PartyController::GetPartyRewardDataByConfig(std::stoi(claim.step));
        if (chest) DataManager::Instance().AddMultipleReward(*chest, SourceSinkTypeEnum::PartyPopup, "Party Event",
                                                             "Claim reward index: " + claim.step, false);
    },
}};

}  // namespace

void SCGetPartyData::OnData() {
    // Unreadable data leaves the former status in place; the listeners are called either way.
    if (auto status = ReadPacked<PartyData>(data, "Party data")) PartyController::TakeStatus(std::move(*status));
    LiveEvents::changed.RaiseGuarded();
}

void PartyController::TakeStatus(talmo::PartyData status) {
    // The server sends durations, which are turned into end times on arrival. Times and data must
    // be in place before Claims::Settle, whose callback reads both. A phase beyond the list, or an
    // empty entry, counts as not claimed.
    TimeEnd = SystemRealTime::EndAfter(status.timeLeft);
    TimeEndPhase = SystemRealTime::EndAfter(status.timeOfPhase);
    PartyData = std::move(status);
    Claims::Settle(Name, [](const OpenClaim& claim) {
        const auto phase = std::size_t(std::stoi(claim.step));
        const auto& rewards = PartyData->rewards;
        return Claims::FateOf(claim, TimeEnd, phase < rewards.size() && rewards[phase] && rewards[phase]->claimed);
    });
    Reports::Settle(Name);
}

std::optional<EventPoints> PartyController::Points() {
    // Hands out a pointer into PartyData, so it must not be used after the data has been reset.
    return InParty() ? std::optional(EventPoints{&PartyData->progress, TimeEndPhase}) : std::nullopt;
}

// --- State ----------------------------------------------------------------------------------------

int PartyController::GetLevelUnlock() { return GameConfig::Now().PARTY_LEVEL_UNLOCK; }
std::int64_t PartyController::GetTimeLeft() { return SystemRealTime::GetSecondsUntilEndDay(TimeEnd); }
std::int64_t PartyController::GetTimeOfPhaseLeft() { return SystemRealTime::GetSecondsUntilEndDay(TimeEndPhase); }

bool PartyController::HasEvent() { return PartyData && (PartyData->status == 0 || PartyData->status == 1); }
// The test for an empty list matters: with no rewards there is no open phase either, and the party
// would pass for finished.
bool PartyController::IsFinished() { return PartyData && !PartyData->rewards.empty() && GetCurrenPhase() < 0; }
bool PartyController::InEvent() { return GetTimeLeft() > 0 && !IsFinished() && HasEvent(); }
bool PartyController::InParty() { return InEvent() && PartyData->status == 1 && GetTimeOfPhaseLeft() > 0; }

int PartyController::GetCurrenPhase() {
    if (!PartyData) return -1;
    const auto& rewards = PartyData->rewards;
    // Empty entries are skipped. Claimed, open, open gives 1.
    const auto open = std::find_if(rewards.begin(), rewards.end(), [](auto& reward) { return reward && !reward->claimed; });
    return open == rewards.end() ? -1 : int(open - rewards.begin());
}

std::optional<int> PartyController::ChestsOpened() {
    const int phase = GetCurrenPhase();
    const bool hasItems = PartyData && PartyData->status == 1 && PartyData->progress > 0;
    // Chests are opened in order, so the index of the open phase is also the number opened: index
    // 2 means two. In the first phase 0 is told only to someone who has caught items; once all are
    // claimed the index is -1 and nothing is told.
    return phase > 0 || (phase == 0 && hasItems) ? std::optional(phase) : std::nullopt;
}

bool PartyController::HasRewardToClaim() {
    // Looks at no clock, so a chest that was earned can still be claimed when the phase or the
    // event has run out.
    return HasAllRewards() && std::any_of(PartyData->rewards.begin(), PartyData->rewards.end(), [](auto& reward) {
               return reward && !reward->claimed && reward->require <= PartyData->progress;
           });
}

bool PartyController::IsShowNotice() {
    if (HasRewardToClaim()) return true;
    return InEvent() && (PartyData->status == 0 || GetTimeOfPhaseLeft() <= 0);
}

bool PartyController::IsShowEventButton() {
    // An earned chest keeps the button after the event's end, but only while the status is 0 or 1.
    return (InEvent() || HasRewardToClaim()) && HasEvent();
}

std::optional<MultipleRewardData> PartyController::GetPartyRewardDataByConfig(int index) {
    const auto chest = RankedChest(GameConfig::Now().PARTY_RW_CONFIG, index, {"Party_1", "Party_2", "Party_3"});
    return chest && !chest->rewardDatas.empty() ? std::optional(chest->RewardFixed()) : std::nullopt;
}

// --- What the player does -------------------------------------------------------------------------

void PartyController::ClaimReward(Claims::OnEnd onEnd) {
    CSClaimPartyReward request;
    // Read once and used for both request and claim, so the two name the same phase. The caller
    // must make sure there is an open one, as -1 would go out as it is.
    request.index = GetCurrenPhase();
    const OpenClaim chest{std::string(Name), Claims::EditionUntil(TimeEnd), std::to_string(request.index), {}};
    Claims::Send(chest, request, kAnswerSeconds, [=](const Claims::Ending& ending) {
        CSEndParty end;
        end.isWin = 1;
        // Only a granted claim ends the party as won, and the message goes out before `onEnd`
        // runs.
        if (ending.isGranted) end.Send();
        return onEnd(ending);
    });
}

void PartyController::EndLostParty() {
    if (!PartyData || PartyData->status == 0) return;
    // Changed here without waiting for an answer, so that the popup for joining can follow at
    // once. isWin stays 0 in the message, which marks the party as lost.
    PartyData->status = 0;
    CSEndParty().Send();
    LiveEvents::changed.RaiseGuarded();
}

std::pair<int, int> PartyController::GetItemCanSpawn() { return ReadRange(GameConfig::Now().PARTY_ITEMS_SPAWN, {3, 3}); }

}  // namespace talmo
