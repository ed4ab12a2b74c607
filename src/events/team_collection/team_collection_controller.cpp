/*
 * Keeps the player's view of his team's shared collection and works server answers, caught pieces,
 * claims and purchases into it. TakeInfo replaces InfoData, from which the questions about time,
 * notice and offers are answered. TakeData brings the full standings, settles open claims and
 * reports against them and then tells the listeners. Between two answers the own score may run
 * ahead, and Total adds just that lead. Claims go out under a textual step, and the same text
 * later decides what is paid and whether the claim was granted.
 */
#include "events/team_collection/team_collection_controller.h"

#include <algorithm>

#include "app/toasts/notify.h"
#include "data/catalogue/item_config.h"
#include "data/catalogue/ranked_chests.h"
#include "data/config/game_config.h"
#include "data/save/data_manager.h"
#include "engine/core/files.h"
#include "engine/core/time.h"
#include "foundation/text/split.h"
#include "foundation/time/date_time_extension.h"
#include "foundation/time/system_real_time.h"
#include "net/claims/claims.h"
#include "net/claims/kept_requests.h"
#include "net/claims/reports.h"
#include "net/events/live_event.h"
#include "net/messages/packed_record.h"
#include "net/session/future.h"
#include "net/teams/team_event_manager.h"
#include "shop/purchase/purchaser.h"

namespace talmo {
namespace {

using Controller = TeamCollectionController;

constexpr int kClaimSeconds = 5;
constexpr std::string_view kJoined = "TEAM_COLLECTION_JOIN_EVENT";
constexpr std::string_view kTop = "top";  // begins the step of a claim for a place

std::int64_t Now() { return SystemRealTime::EpochMilliseconds(); }
std::string Edition() { return Controller::InfoData ? std::to_string(Controller::InfoData->timeEnd) : ""; }

// --- Claims

std::vector<RewardData> RewardsOf(const std::string& step) {
    // A step is a bare chest index such as 2, or top followed by a place: top0 is the best member.
    // Both stoi calls rely on steps written by ClaimChest and ClaimTopReward.
    if (!step.starts_with(kTop)) return TeamCollectionData::GetTeamCollectionReward(std::stoi(step)).rewardDatas;
    const auto prizes = TeamCollectionData::GetTeamCollectionTopMemberReward();
    const auto place = std::size_t(std::stoi(step.substr(kTop.size())));
    return place < prizes.size() ? std::vector{prizes[place]} : std::vector<RewardData>();
}

const Claims::Kind claims{{
    .of = std::string(Controller::Name),
    .pay = [](const OpenClaim& claim) {
        DataManager::Instance().AddReward(RewardsOf(claim.step), SourceSinkTypeEnum::TeamCollection, "Team Collection Popup",
                                          claim.step.starts_with(kTop) ? "Reward Top Member" : "Team Collection Reward", false);
    },
    .ask = [] {
        // The full standings are needed to settle what is still open, which TakeData does. Without
        // an open claim or report the question for the info is enough.
        if (Claims::IsOpen(Controller::Name) || Reports::IsOpen(Controller::Name)) CSGetTeamCollectionData().Send();
        Controller::AskForInfo();
    },
}};

// The event's id is part of what identifies a claim, so the same chest in two editions makes two
// claims. The callback runs only for a granted ending, and its answer is passed back to Claims.
void Claim(int eventId, std::string step, CSMessageWaitLoginSuccess& request, Claims::OnEnd onEnd) {
    Claims::Send({std::string(Controller::Name), std::to_string(eventId), std::move(step), {}}, request, kClaimSeconds,
                 [=](const Claims::Ending& ending) {
                     Notify::ShowRefusal(ending.refusal);
                     return ending.isGranted && onEnd(ending);
                 });
}

}  // namespace

void SCGetTeamCollectionEventInfo::OnData() { Controller::TakeInfo(std::move(eventInfo)); }

void SCGetTeamCollectionData::OnData() {
    // Data that can't be unpacked is dropped here: no claim is settled and no listener hears of
    // it.
    if (const auto read = ReadPacked<TeamCollectionData>(data, "Team Collection data")) Controller::TakeData(*read);
}

void SCTCGetUserBuyOffer::OnData() { Controller::TCGetUserBuyOffer.RaiseGuarded(playersBuyOffer); }

// --- Rewards --------------------------------------------------------------------------------------

std::vector<RewardData> Controller::GetTeamCollectionRewardByConfig(std::string_view config, int index) {
    const auto record = RankedChest(config, index, {});
    return record ? record->rewardDatas : std::vector<RewardData>();
}

MultipleRewardData TeamCollectionData::GetTeamCollectionReward(int index) {
    const std::string chest = index >= 0 && index < 3 ? "TC_" + std::to_string(index + 1) : "";
    return MultipleRewardData(chest, Controller::GetTeamCollectionRewardByConfig(GameConfig::Now().TC_PROGRESS_RW_CONFIG, index)).RewardFixed();
}

std::vector<RewardData> TeamCollectionData::GetTeamCollectionTopMemberReward() {
    // All places share record 0; the position in its list is the place.
    return Controller::GetTeamCollectionRewardByConfig(GameConfig::Now().TC_TOP_RW_CONFIG, 0);
}

std::vector<RewardData> TeamCollectionData::GetBonusOfferReward(int index) {
    return Controller::GetTeamCollectionRewardByConfig(GameConfig::Now().TC_BONUS_CONFIG, index);
}

// --- State ----------------------------------------------------------------------------------------

int Controller::GetLevelUnlock() { return GameConfig::Now().TC_LEVEL_UNLOCK; }
bool Controller::InEvent() { return Teams::OwnCode() >= 1 && InfoData; }
bool Controller::InEventTime() { return InEvent() && InfoData->timeEnd > Now(); }
// The division drops the fraction toward zero: 1999 ms gives 1, 999 ms gives 0, -1500 ms gives -1.
// In the last second the answer is therefore 0 although InEventTime still holds.
std::int64_t Controller::SecondsUntil(std::int64_t end) { return (end - Now()) / 1000; }
std::int64_t Controller::GetTimeLeft() { return InfoData ? SecondsUntil(InfoData->timeEnd) : 0; }
std::int64_t Controller::GetTimeBonusLeft() { return InfoData ? SecondsUntil(InfoData->bonusTimeEnd) : 0; }
bool Controller::IsX2Bonus() { return InfoData && Now() < InfoData->bonusTimeEnd; }
bool Controller::IsShowNotice() { return InfoData && InfoData->hasRewardNotReceived == 1; }
bool Controller::IsShowButton() { return InEvent() && (InEventTime() || IsShowNotice()); }

std::string Controller::JoinedEdition() { return Preferences::GetText(kJoined); }
bool Controller::HasJoined() { return JoinedEdition() == Edition(); }
void Controller::Join() {
    Preferences::SetText(kJoined, Edition());
    Preferences::Flush();
}
bool Controller::IsInvitationDue() { return InEventTime() && !IsShowNotice() && !HasJoined(); }

// --- From the server --------------------------------------------------------------------------------

void Controller::TakeInfo(std::optional<TeamCollectionEventInfo> info) {
    // Must come before the move, since it compares the old edition with the new one. A score from
    // another edition must not be added to this total.
    if (!info || !InfoData || info->eventId != InfoData->eventId) ownScore_.reset();
    InfoData = std::move(info);
    // The new total is taken to hold the own score as known now, so Total starts out equal to
    // totalScores.
    scoreInTotal_ = ownScore_.value_or(0);
    if (!InEventTime()) Reports::Settle(Name);
    LiveEvents::changed.RaiseGuarded();
}

void Controller::TakeData(const TeamCollectionData& data) {
    if (InfoData && InfoData->eventId == data.eventId) InfoData->totalScores = data.totalScores;
    Claims::Settle(Name, [&](const OpenClaim& claim) {
        using enum Claims::Fate;
        if (claim.edition != std::to_string(data.eventId)) return Granted;  // the next one comes only when all is claimed
        if (claim.step.starts_with(kTop)) return data.topRewardReceived ? Granted : Refused;
        const auto chest = std::size_t(std::stoi(claim.step));
        // A chest marked 2 was reached but not claimed, so just 1 counts as granted.
        return chest < data.rewardsReceived.size() && data.rewardsReceived[chest] == 1 ? Granted : Refused;
    });
    if (InfoData && InfoData->eventId == data.eventId) {
        // Both numbers are set to the same score because the total taken above already holds it.
        // Reports are settled after that.
        for (const TeamCollectionMemberData& member : data.members)
            if (member.memberData.code == DataManager::Instance().User().code) ownScore_ = scoreInTotal_ = member.score;
        Reports::Settle(Name);
    }
    GetTeamCollectionData.RaiseGuarded(data);
}

// Told 3380 with an own score of 690, which has since risen to 700: 3380 + 700 - 690 = 3390. The
// next answer brings both numbers level again, so nothing counts twice.
int Controller::Total() { return InfoData ? InfoData->totalScores + ownScore_.value_or(0) - scoreInTotal_ : -1; }

std::optional<EventPoints> Controller::Points() {
    if (!InEventTime()) return {};
    // Hands out the address of ownScore_ itself, or null until the server has told it. TakeInfo
    // can empty the score, so the pointer must not be kept beyond that.
    return EventPoints{ownScore_ ? &*ownScore_ : nullptr, DateTimeExtension::UtcDateTimeFromMilSecond(InfoData->timeEnd)};
}

// --- Levels ---------------------------------------------------------------------------------------

int Controller::GetItemCanSpawn() {
    std::vector<std::pair<int, int>> chances;  // how many, and the weight of it
    int total = 0;
    // With 0_50|1_30|2_20 the weights add up to 100. A draw of 60 passes the first record with 10
    // left, falls below zero at the second and gives 1.
    for (std::string_view record : Split(GameConfig::Now().TC_ITEM_RATIO, '|')) {
        const std::vector<int> pair = SplitInts(record, '_');
        // A negative weight would raise the rest instead of using it up, so such a record stays
        // out of both the list and the total.
        if (pair.size() != 2 || pair[1] < 0) continue;
        chances.emplace_back(pair[0], pair[1]);
        total += pair[1];
    }
    int drawn = Random::Range(0, total);
    for (const auto& [amount, weight] : chances)
        if ((drawn -= weight) < 0) return amount;
    // Reached when no record was usable or all weights are 0.
    return 0;
}

void Controller::DoSomethingAfterCompleteLevel() {
    CSClaimTeamCollectionItem report;
    report.scores = Reports::Caught(Name);
    if (report.scores == 0) return;
    // The server doubles by itself: what counts twice here is what the player sees.
    Reports::Send(Name, report, report.scores * (GetTimeBonusLeft() > 0 ? 2 : 1));
}

// --- Claims -----------------------------------------------------------------------------------------

void Controller::ClaimChest(int eventId, int index, Claims::OnEnd onEnd) {
    CSClaimTeamCollectionReward request;
    request.eventId = eventId;
    request.index = index;
    // Index and step must carry the same number: the request takes the one to the server, while
    // RewardsOf and TakeData read the other.
    Claim(eventId, std::to_string(index), request, std::move(onEnd));
}

void Controller::ClaimTopReward(int eventId, int place, Claims::OnEnd onEnd) {
    CSClaimTCTopMemberReward request;
    request.eventId = eventId;
    request.index = place;
    Claim(eventId, std::string(kTop) + std::to_string(place), request, std::move(onEnd));
}

// --- What the event sells ---------------------------------------------------------------------------

std::string Controller::IdOfPack(int pack) {
    constexpr const char* kPrices[PackCount] = {"9_99", "19_99", "39_99"};
    return std::string("team_collection_offer_") + kPrices[pack];
}

bool Controller::CanBuy(int pack) {
    const bool isOffered = InfoData && pack >= 0 && pack < std::ssize(InfoData->orderBoughts) && InfoData->orderBoughts[std::size_t(pack)] == 0;
    // A purchase that was paid but not yet reported still has 0 in the server's list, so Purchaser
    // is asked as well, or the pack could be sold twice.
    return isOffered && !Purchaser::IsUnreported(IdOfPack(pack));
}

bool Controller::IsOffer() {
    if (!InEvent() || !LiveEvents::Find(Name)->IsUnlocked()) return false;
    for (int pack = 0; pack < PackCount; ++pack)
        if (CanBuy(pack)) return true;
    return false;
}

void Controller::MarkBought(int pack) {
    // Marked here at once, so the pack is off the offer before the server answers; AskForInfo then
    // fetches the server's own list.
    if (InfoData && pack >= 0 && pack < std::ssize(InfoData->orderBoughts)) InfoData->orderBoughts[std::size_t(pack)] = 1;
    AskForInfo();
    LiveEvents::changed.RaiseGuarded();
}

}  // namespace talmo
