#include "events/party/party_controller.h"

#include "data/catalogue/ranked_chests.h"
#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "engine/core/time.h"
#include "foundation/text/split.h"
#include "foundation/time/system_real_time.h"
#include "net/claims/claims.h"
#include "net/claims/reports.h"
#include "net/events/live_event.h"
#include "net/messages/packed_record.h"
#include "net/session/future.h"
#include "net/sync/all_event_data.h"

namespace talmo {
namespace {

constexpr int kAnswerSeconds = 2;

DateTime Now() { return SystemRealTime::DateTimeUtcNow(); }

const Claims::Kind chests{{
    .of = std::string(PartyController::Name),
    .pay = [](const OpenClaim& claim) {
        const auto chest = PartyController::GetPartyRewardDataByConfig(std::stoi(claim.step));
        if (chest) DataManager::Instance().AddMultipleReward(*chest, SourceSinkTypeEnum::PartyPopup, "Party Event",
                                                             "Claim reward index: " + claim.step, false);
    },
}};

}  // namespace

void SCGetPartyData::OnData() {
    if (auto status = ReadPacked<PartyData>(data, "Party data")) PartyController::TakeStatus(std::move(*status));
    LiveEvents::changed.RaiseGuarded();
}

void PartyController::TakeStatus(talmo::PartyData status) {
    TimeEnd = SystemRealTime::EndAfter(status.timeLeft);
    TimeEndPhase = SystemRealTime::EndAfter(status.timeOfPhase);
    PartyData = std::move(status);
    SettleClaims();
}

// --- State ----------------------------------------------------------------------------------------

int PartyController::GetLevelUnlock() { return GameConfig::Now().PARTY_LEVEL_UNLOCK; }
std::int64_t PartyController::GetTimeLeft() { return SystemRealTime::GetSecondsUntilEndDay(TimeEnd); }
std::int64_t PartyController::GetTimeOfPhaseLeft() { return SystemRealTime::GetSecondsUntilEndDay(TimeEndPhase); }

bool PartyController::HasEvent() { return PartyData && (PartyData->status == 0 || PartyData->status == 1); }
bool PartyController::IsFinished() { return PartyData && !PartyData->rewards.empty() && GetCurrenPhase() < 0; }
bool PartyController::InEvent() { return GetTimeLeft() > 0 && !IsFinished() && HasEvent(); }
bool PartyController::InParty() { return InEvent() && PartyData->status == 1 && GetTimeOfPhaseLeft() > 0; }

int PartyController::GetCurrenPhase() {
    if (!PartyData) return -1;
    const auto& rewards = PartyData->rewards;
    const auto open = std::find_if(rewards.begin(), rewards.end(), [](auto& reward) { return reward && !reward->claimed; });
    return open == rewards.end() ? -1 : int(open - rewards.begin());
}

std::optional<int> PartyController::ChestsOpened() {
    const int phase = GetCurrenPhase();
    const bool hasItems = PartyData && PartyData->status == 1 && PartyData->progress > 0;
    return phase > 0 || (phase == 0 && hasItems) ? std::optional(phase) : std::nullopt;
}

bool PartyController::HasRewardToClaim() {
    return HasThreeRewards() && std::any_of(PartyData->rewards.begin(), PartyData->rewards.end(), [](auto& reward) {
               return reward && !reward->claimed && reward->require <= PartyData->progress;
           });
}

bool PartyController::IsShowNotice() {
    if (HasRewardToClaim()) return true;
    return InEvent() && (PartyData->status == 0 || GetTimeOfPhaseLeft() <= 0);
}

bool PartyController::IsShowEventButton() {
    return (InEvent() || HasRewardToClaim()) && HasEvent();
}

std::optional<MultipleRewardData> PartyController::GetPartyRewardDataByConfig(int index) {
    const auto chest = RankedChest(GameConfig::Now().PARTY_RW_CONFIG, index, {"Party_1", "Party_2", "Party_3"});
    return chest && !chest->rewardDatas.empty() ? std::optional(chest->RewardFixed()) : std::nullopt;
}

// --- What the player does -------------------------------------------------------------------------

void PartyController::BeginPhase() {
    PartyData->progress = 0;
    TimeEndPhase = Now().AddMinutes(PartyData->timePerPhase);
}

void PartyController::Join(OnAnswer onAnswer) {
    CSJoinParty().SendIfHasSessionAndLoginSuccess(FFuture::PROCESSED, kAnswerSeconds, [=](const CSSCResponse& answer) {
        if (answer.success && PartyData) {
            BeginPhase();
            PartyData->status = 1;
        }
        onAnswer(answer);
        LiveEvents::changed.RaiseGuarded();
    });
}

void PartyController::ClaimReward(std::function<void(const MultipleRewardData*)> onAnswer) {
    const int phase = GetCurrenPhase();
    CSClaimPartyReward claim;
    claim.index = phase;
    const OpenClaim chest{std::string(Name), Claims::EditionUntil(TimeEnd), std::to_string(phase), {}};
    const bool isRepeated = Claims::Find(chest.of, chest.step);
    const auto onPaid = [=] {
        const auto granted = GetPartyRewardDataByConfig(phase);
        onAnswer(granted ? &*granted : nullptr);
        CSEndParty end;
        end.isWin = 1;
        end.Send();
        LiveEvents::changed.RaiseGuarded();
    };
    Claims::Send(chest, claim, kAnswerSeconds, [=](const CSSCResponse& answer) {
        if (answer.success && GetCurrenPhase() == phase) {
            PartyData->rewards[std::size_t(phase)]->claimed = true;
            BeginPhase();
            if (TimeEndPhase > TimeEnd) PartyData->status = 0;
        }
        if (answer.success) onPaid();
        // A repeated claim is refused because the first one was granted: the status that follows pays it.
        else if (!isRepeated || !answer._id) onAnswer(nullptr);
    }, {}, onPaid);
}

void PartyController::SettleClaims() {
    Claims::Settle(Name, [](const OpenClaim& claim) {
        const auto phase = std::size_t(std::stoi(claim.step));
        const auto& rewards = PartyData->rewards;
        return Claims::FateOf(claim, TimeEnd, phase < rewards.size() && rewards[phase] && rewards[phase]->claimed);
    });
}

void PartyController::EndLostParty() {
    static double answeredBy = -1;  // while a request is under way there is no second one
    if (Time::UnscaledNow() < answeredBy) return;
    answeredBy = Time::UnscaledNow() + kAnswerSeconds;
    if (PartyData) PartyData->status = 0;
    CSEndParty().SendIfHasSessionAndLoginSuccess(FFuture::PROCESSED, kAnswerSeconds, [](const CSSCResponse&) {
        answeredBy = -1;
        LiveEvents::changed.RaiseGuarded();
    });
}

// --- Levels ---------------------------------------------------------------------------------------

std::pair<int, int> PartyController::GetItemCanSpawn() { return ReadRange(GameConfig::Now().PARTY_ITEMS_SPAWN, {3, 3}); }

void PartyController::DoSomethingAfterCompleteLevel() {
    LiveEvent& party = *LiveEvents::Find(Name);
    CSClaimPartyScore report;
    report.score = party.itemsCaught;
    Reports::Send(party, report, report.score, kAnswerSeconds, [](int score) {
        if (PartyData) PartyData->progress += score;
    });
}

}  // namespace talmo
