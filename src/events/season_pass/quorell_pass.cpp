/*
 * Runs the season pass in the player's record: joins it on the server's answer, adds keys, pays
 * rewards, ends it by the clock and clears the record for the next one. Of the tiers only the
 * claimed ones are stored; StatusOf works out the rest from the keys and the golden flag. Claims,
 * skips, wins and purchases call CheckExpired first, because it may end the pass or even replace
 * the record they are about to change. Rewards and their claimed marks go into the record before
 * the save they share.
 */
#include "events/season_pass/quorell_pass.h"

#include <algorithm>

#include "data/catalogue/item_config.h"
#include "data/config/game_config.h"
#include "data/config/game_config_service.h"
#include "data/lives/lives_manager.h"
#include "data/save/data_manager.h"
#include "data/wallet/constant.h"
#include "engine/core/files.h"
#include "engine/core/http.h"
#include "engine/core/log.h"
#include "engine/motion/tween.h"
#include "events/season_pass/quorell_pass_log.h"
#include "foundation/text/characters.h"
#include "foundation/time/system_real_time.h"
#include "net/events/live_event.h"

namespace talmo::QuorellPass {
namespace {

constexpr std::string_view kNewPassKey = "QuorellPass_ShowFirstTimeFlag";

// The server's last word.
struct QuorellPassServerData {
    std::string eventId;
    std::int64_t expired = 0;
    // False until the server has answered, and again once a pass is left, as that answer was about
    // the old one.
    bool GetDataSuccess = false;
} told;

DataManager& Player() { return DataManager::Instance(); }
std::vector<int>& Claimed(Track track) { return track == Track::Free ? Data().freeClaimed : Data().goldenClaimed; }

bool IsOnline() {
    return !DataManager::IsNull() && Player().LoginSuccess() && Device::IsOnline();
}

bool RefreshEventExpired() {
    QuorellPassData& pass = Data();
    // Only a changed end of the very pass that was joined is taken over; true tells the caller
    // that there is something to save.
    if (!told.GetDataSuccess || !IsJoinedEvent() || told.eventId != pass.eventId || told.expired == pass.expired) return false;
    pass.expired = told.expired;
    return true;
}

// Whoever reached the pass's level only after its end finds the next one, not the reward that waited from the start.
bool CouldBePlayed() {
    // The flag is 1 from joining until the pass has been looked at. Tier 0 needs no keys, so a
    // fresh pass has an unclaimed reward from the start; without this test it would hold an ended
    // pass open for players who never met it.
    const bool wasSeen = Preferences::GetInt(kNewPassKey) == 0;
    return Data().IsGolden() || Data().goldenKeys > 0 || (IsUnlocked() && wasSeen);
}

void IncreaseKeys(int keys) {
    const int before = Data().goldenKeys;
    // Added in 64 bits, so that the sum can't overflow before it is bounded.
    Data().goldenKeys = MathUtils::BoundedInt(std::int64_t(before) + keys);
    OnIncreaseKey.RaiseGuarded(before, keys);
}

// --- Rewards

// What the pass gives to wear: the frame stays for ever, the name's look until the pass ends. One that is owned for ever
// already is marked, and pays coins.
RewardData Fitted(RewardData reward) {
    const RewardItemType type = reward.GetRewardItemType();
    if (!ItemConfig::IsExclusiveItem(type)) return reward;
    reward.quantity = -1;
    if (type == RewardItemType::NameStyle) reward.expiration = Data().expired;
    reward.ForceSetDuplicated(Player().HasExclusiveItemForever(type, reward.form));
    return reward;
}

// Credits and marks, without saving.
void Grant(std::vector<RewardData>& rewards) {
    const SourceSinkTypeEnum source = Data().IsGolden() ? SourceSinkTypeEnum::RivirePass_Activated : SourceSinkTypeEnum::RivirePass;
    const std::string detail = "Reward from rivire pass " + std::to_string(Now().tier);
    for (RewardData& reward : rewards) {
        // Written back into the caller's list, so the rewards that Claim and the others return
        // carry the duplicate mark too.
        reward = Fitted(std::move(reward));
        const RewardItemType type = reward.GetRewardItemType();
        if (reward.IsDuplicated()) {
            Player().ClaimDuplicateExclusiveItem(source, {"Rivire_Pass", detail}, false);
            continue;
        }
        // The lives follow from the pass itself, and a name's look that ends with it comes too late once it has ended.
        if (type == RewardItemType::MaxLive || (type == RewardItemType::NameStyle && Data().IsExpired())) continue;
        Player().AddReward({reward}, source, "Rivire_Pass", detail, false);
        // A new frame or name style is put on at once, not just added to what the player owns.
        if (type == RewardItemType::AvatarFrame) Player().UseFrameByForm(reward.form, false);
        if (type == RewardItemType::NameStyle) Player().Game().nameStyleOwned.UseNameStyle(reward.form);
    }
}

void SaveGrant() {
    // Called once rewards, claimed marks and chest progress are all in the record. The signals
    // come last, so that listeners read the finished state.
    Player().SaveData_Server();
    // Refills lives, and saves by itself.
    LivesManager::ChangeMaxLiveQuantity();
    OnClaimRewardEvent.RaiseGuarded();
    LiveEvents::changed.RaiseGuarded();
}

void Join(const std::string& eventId, std::int64_t expired) {
    Log::Info("Joined new quorell pass event!");
    // A copy, because the record is overwritten below while the old golden flag is still needed to
    // choose the save.
    const QuorellPassData before = Data();
    QuorellPassData pass;
    pass.eventId = eventId;
    pass.expired = expired;
    pass.theme = QuorellPassConfig::GetThemeById(eventId);
    // Bought between two passes.
    pass.isGoldenInt = before.isGoldenInt;
    // Leaving a pass resets the keys, so what is found here was gained while none was joined.
    // Claimed tiers and chest progress are not carried over.
    pass.goldenKeys = before.goldenKeys;
    // Bought for this one in another record, before this record had joined it.
    for (const ProductPurchase& purchase : Player().Game().productPurchased) {
        const bool isUltimate = purchase.productId == UltimateProductId;
        // Purchases of other events, and of other products, don't count. An ultimate one brings
        // its keys as well as the golden track.
        if (purchase.eventId != eventId || (!isUltimate && purchase.productId != ProductId)) continue;
        pass.isGoldenInt = 1;
        if (isUltimate) pass.goldenKeys += QuorellPassConfig::kUltimateKeys;
    }
    Data() = pass;
    SetShowFirstTimeFlag(true);
    // Each device joins by itself, but to which pass a purchase belongs the others shall know.
    if (before.IsGolden()) Player().SaveData_Server();
    else Player().SaveData_Local(false);
    QuorellPassLog::LogStartEvents();
    OnJoinNewQuorellPassEvent.RaiseGuarded();
    LiveEvents::changed.RaiseGuarded();
}

}  // namespace

// --- How things stand ---------------------------------------------------------------------------------

QuorellPassData& Data() { return Player().Game().quorellPassData; }
bool IsJoinedEvent() { return !Data().eventId.empty(); }
Progress Now() { return QuorellPassConfig::ProgressOf(Data().goldenKeys); }
std::int64_t SecondsLeft() {  // once they are over, so is the pass
    // The extra second makes zero appear only when CheckExpired would end the pass too: 0 ms left
    // gives 1000 / 1000 = 1, and -1 ms gives 999 / 1000 = 0.
    return std::max<std::int64_t>(0, (Data().expired - SystemRealTime::EpochMilliseconds() + 1000) / 1000);
}

QuorellPassStatus StatusOf(Track track, int tier) {
    // Comes first, so a claimed tier stays claimed whatever the keys and the golden flag say.
    if (std::ranges::count(Claimed(track), tier) > 0) return QuorellPassStatus::Claimed;
    // The tier being filled isn't reached yet: 3 keys fill tiers 0, 1 and 2, Now().tier is 3, and
    // those three can be claimed. Expiry isn't asked, so the rewards of an ended pass can still be
    // fetched.
    const bool isReached = IsJoinedEvent() && tier >= 0 && tier <= QuorellPassConfig::kLastTier && tier < Now().tier;
    return isReached && (track == Track::Free || Data().IsGolden()) ? QuorellPassStatus::Completed : QuorellPassStatus::Locking;
}

int GetUnclaimedRewards(int tiers) {
    // A negative number means every tier, and a too large one is cut: 5 looks at tiers 0 to 4.
    const int end = tiers < 0 ? QuorellPassConfig::kLastTier + 1 : std::min(tiers, QuorellPassConfig::kLastTier + 1);
    int count = 0;
    for (int tier = 0; tier < end; ++tier)
        for (Track track : {Track::Free, Track::Premium}) count += StatusOf(track, tier) == QuorellPassStatus::Completed;
    return count;
}

bool HasFinalChestReward() { return Data().chestProgress >= QuorellPassConfig::LevelsRequirePerChest && Data().IsGolden(); }
bool HasRewardToClaim() { return GetUnclaimedRewards() > 0 || HasFinalChestReward(); }

// The theme is whatever number the event id starts with, so it is held within 0 to 12: theme 13
// gets picture 12.
std::string KeyPicture() { return "pass_key_" + std::to_string(std::clamp(Data().theme, 0, 12)); }

int LevelUnlock() { return GameConfig::Now().BATTLE_PASS_LEVEL_UNLOCK; }
bool IsUnlocked() { return Player().CurrentLevel() >= LevelUnlock(); }
// Without the server's time nobody can tell whether the pass has ended, so nothing is paid until
// it is known.
bool CanClaimReward() { return IsOnline() && IsJoinedEvent() && SystemRealTime::GetServerTimeSuccess(); }
bool CanIncreaseKeys() { return CanClaimReward() && !Data().IsExpired(); }
bool CanShowButton() { return IsOnline() && SystemRealTime::GetServerTimeSuccess() && IsUnlocked(); }
// Doesn't ask for a joined pass: the premium track can be bought between two, and Join carries it
// over.
bool CanActiveGolden() { return IsOnline() && !Data().IsGolden(); }

// --- What the player does -----------------------------------------------------------------------------

std::vector<RewardData> Claim(Track track, int tier) {
    // May leave the pass, after which the tier is no longer Completed and nothing is paid.
    CheckExpired();
    if (!CanClaimReward() || StatusOf(track, tier) != QuorellPassStatus::Completed) return {};
    std::vector<RewardData> rewards = QuorellPassConfig::Cell(track, tier).rewardDatas;
    Grant(rewards);
    Claimed(track).push_back(tier);
    SaveGrant();
    return rewards;
}

std::vector<RewardData> ClaimAll() {
    CheckExpired();
    if (!CanClaimReward()) return {};
    std::vector<RewardData> rewards;
    for (Track track : {Track::Free, Track::Premium})
        for (int tier = 0; tier <= QuorellPassConfig::kLastTier; ++tier) {
            if (StatusOf(track, tier) != QuorellPassStatus::Completed) continue;
            std::ranges::move(QuorellPassConfig::Cell(track, tier).rewardDatas, std::back_inserter(rewards));
            // Marked while collecting. The payment follows before the single save, so the record
            // is never saved here with one but not the other.
            Claimed(track).push_back(tier);
        }
    if (rewards.empty()) return {};
    Grant(rewards);
    SaveGrant();
    return rewards;
}

std::optional<RewardData> OpenChest() {
    CheckExpired();
    // Steps and the golden track alone aren't enough: the tiers must all be filled as well.
    if (!CanClaimReward() || !HasFinalChestReward() || !Now().IsReachedMaxLevel()) return {};
    std::vector<RewardData> rewards{QuorellPassConfig::QuorellChestRewardRandom()};
    Log::Info("[QuorellPass] Chest - Random reward: [" + std::to_string(rewards[0].quantity) + "] " + rewards[0].rewardType + "!");
    Grant(rewards);
    // Starts again from zero, whatever was gathered beyond the requirement.
    Data().chestProgress = 0;
    SaveGrant();
    return rewards[0];
}

// The whole tier: what was gathered towards it counts for the next one.
SkipOffer OfferSkip() { return {Now().keysRequire, QuorellPassConfig::GetSkipCost(Now().tier)}; }

Skip SkipTier(SkipOffer offer) {
    CheckExpired();
    // NoLink is for a pass that still runs but can't be changed now, through a missing connection,
    // login or server time.
    if (!CanIncreaseKeys()) return IsJoinedEvent() && !Data().IsExpired() ? Skip::NoLink : Skip::Ended;
    const Progress now = Now();
    if (now.IsReachedMaxLevel()) return Skip::Ended;
    if (Player().Coin() < offer.cost) return Skip::NotEnoughCoins;
    // Paid before the keys are added; the save inside IncreaseKeysForce comes after both.
    Constant::CurrencyManager::AddCurrency(-offer.cost, SourceSinkTypeEnum::RivirePass_Skip,
                                           {"Quorell Pass", "Skil level " + std::to_string(now.tier)}, false);
    IncreaseKeysForce(offer.keys);
    return Skip::Done;
}

void IncreaseKeysForce(int keys) {
    IncreaseKeys(keys);
    Player().SaveData_Server();
    LiveEvents::changed.RaiseGuarded();
}

void CompleteLevel() {
    // Nothing is saved here, not even an expiry, since the win is saved as a whole by the caller.
    CheckExpired(false);
    if (!CanIncreaseKeys()) return;
    IncreaseKeys(1);
    // Checked after the key is added, so the win that fills the last tier is already the first
    // step to the chest.
    if (Now().IsReachedMaxLevel()) ++Data().chestProgress;
}

void TakePurchase(bool isUltimate) {
    // Has to come before the flag is set: if the check leaves an ended pass, the record is
    // replaced, and a purchase noted earlier would be wiped out. Noted afterwards, it waits for
    // the next pass.
    CheckExpired(false);
    Data().isGoldenInt = 1;
    QuorellPassLog::LogActivateGoldenEvents();  // before the keys: it tells at which tier the player bought
    if (isUltimate) IncreaseKeys(QuorellPassConfig::kUltimateKeys);
    OnGoldenActiveEvent.RaiseGuarded();
}

// --- The pass's life ----------------------------------------------------------------------------------

void CheckExpired(bool saveData) {
    QuorellPassData& pass = Data();
    if (!IsJoinedEvent() || pass.expired <= 0) return;
    if (!SystemRealTime::GetServerTimeSuccess())
        return Log::Info("System real time not init yet! Cannot check quorell pass expiration.");
    // The server may have moved the end, so its word is taken before the time left is worked out.
    bool hasChanged = RefreshEventExpired();
    const std::int64_t left = pass.expired - SystemRealTime::EpochMilliseconds();
    // True only at the moment of ending; later calls find the flag set and don't raise the signals
    // again.
    const bool ends = left < 0 && !pass.IsExpired();
    if (ends) {
        Log::Info("Current quorell pass is expired.");
        pass.isExpiredInt = 1;
        // With something left to claim, a pass that was played stays in the record, ended. The
        // save below covers leaving it too.
        if (GetUnclaimedRewards() == 0 || !CouldBePlayed()) RequestJoinNewEvent(false);
    } else if (left > 0 && pass.IsExpired()) {
        Log::Error("Current quorell pass is not expired but userdata went wrong! Set not expired!.");
        // Also the way back for an ended pass whose end the server has moved into the future.
        pass.isExpiredInt = 0;
        hasChanged = true;
    }
    if (saveData && (ends || hasChanged)) Player().SaveData_Local(false);
    if (!ends) return;
    if (saveData) LivesManager::ChangeMaxLiveQuantity();  // saves by itself
    OnFinishedEvent.RaiseGuarded();
    LiveEvents::changed.RaiseGuarded();
}

void RequestJoinNewEvent(bool saveData) {
    Log::Info("Request joining new quorell pass event...");
    // Logged before the record is replaced, while it still describes the pass that is being left.
    QuorellPassLog::LogFinishEvents();
    QuorellPassData next;
    // OnData compares this with the server's answer, so the pass just left isn't joined again.
    // Golden flag, keys and claimed tiers are dropped with the old record.
    next.preEventId = Data().eventId;
    next.theme = Data().theme;
    Data() = next;
    Preferences::SetInt(kNewPassKey, 0);
    told.GetDataSuccess = false;
    if (saveData) Player().SaveData_Server();
    OnQuitCurrentQuorellPassEvent.RaiseGuarded();
    LiveEvents::changed.RaiseGuarded();
    // Asked for last, when the event id is already empty, as OnData joins only then.
    CsQuorellPassInfo().Send();
}

bool ShowFirstTimeFlag() {
    const bool isShownOnce = GameConfig::Now().QUORELL_PASS_SHOW_TUT_ONCE;
    // With the setting for showing it once, the record's own flag must still be up as well;
    // SetShowFirstTimeFlag lowers it when the pass has been looked at.
    return Preferences::GetInt(kNewPassKey) == 1 && (!isShownOnce || Player().Game().quorellPassTut);
}

void SetShowFirstTimeFlag(bool isNew) {
    Preferences::SetInt(kNewPassKey, isNew);
    if (isNew || !GameConfig::Now().QUORELL_PASS_SHOW_TUT_ONCE) return;
    Player().Game().quorellPassTut = false;
    Player().SaveData_Local(true);
}

}  // namespace talmo::QuorellPass

namespace talmo {

void ScQuorellPassInfo::OnData() {
    using namespace QuorellPass;
    // Stored before CheckExpired, which reads the new end from it.
    told = {eId, expired, true};
    CheckExpired();
    // CheckExpired leaves a pass only at the moment it ends. This catches one that ended earlier
    // and has had its last reward claimed since.
    if (Data().IsExpired() && GetUnclaimedRewards() == 0) {
        RequestJoinNewEvent(false);
        Player().SaveData_Local(false);  // nobody has left it: each device finds that by itself
    }
    // A pass that is still joined, even an ended one with rewards waiting, isn't pushed out by a
    // new one. A blank id means there is none to join.
    if (IsJoinedEvent() || Trim(eId).empty()) return;
    if (eId != Data().preEventId) return Join(eId, expired);
    // The server's clock may be a moment behind: it has the new pass ready soon, else at the next visit home.
    const std::int64_t over = SystemRealTime::EpochMilliseconds() - expired;
    // 20 seconds after the end the server is asked again in 5 seconds; from a minute on, no more.
    // The call checks again, as a pass may have been joined meanwhile.
    if (over < 60'000) Tween::Call(nullptr, 5, [] { if (!IsJoinedEvent()) CsQuorellPassInfo().Send(); }).SetRealTime();
}

}  // namespace talmo
