#pragma once
// The player data store: owns the save record, keeps it on the device, pushes it to the game server and takes
// over copies from there. Everything the player has is read and changed through it.
//
// A reference that it returns is good until control goes back to the frame loop: a server copy replaces the
// parts behind it. Changing something does not save it; the operations that save say so.
#include <string>
#include <vector>

#include "data/catalogue/item_types.h"
#include "data/save/client_data.h"
#include "data/save/segment.h"
#include "data/wallet/source_sink.h"
#include "foundation/singletons/singleton.h"

namespace talmo {

class DateTime;
struct MultipleRewardData;
struct RewardData;

struct LiveBoosters : BoosterData, PreBoosterData {};

class DataManager : public SingletonDontDestroy<DataManager> {
    COMPONENT(DataManager, SingletonDontDestroy<DataManager>);

    static constexpr std::string_view keyDataAntiCheat = "keyDataAntiCheat";

    // --- Load, save and sync (data_manager.cpp)
    void SaveData_Local(bool increaseSequence);
    void SaveData_Server();       // saves locally, then pushes at most once in 10 s
    void UpdateDataToServer();
    // A server copy takes the place of the local record and restarts the game. One without user or game data
    // is no record of a player and is ignored.
    void UpdateAllDataFromServer(const talmo::ClientData& copy);
    void UpdateGameDataFromServer(int sequence, std::shared_ptr<GameData> gameData);
    // A fresh identity, not saved yet. What the player earned before, perhaps offline, stays his.
    void StartNewAccount(int code, std::string token);
    void RestartGameNow();
    bool IsDataEmpty();
    static std::int64_t ConvertLiveStringDataToUtcLong(const std::string& dateText);  // epoch ms, or 0
    void ForceSetAppflyerCampaignId();

    static inline Signal<> OnRestartGameEvent;
    static inline Signal<> OnStartedEvent;  // the record is loaded and the store has started

    bool IsGameDataValid() const { return record_.gameData != nullptr; }
    talmo::ClientData& ClientData() { return record_; }

    // --- Login; the server link sets it
    bool LoginSuccess() const { return loginSuccess_; }
    void SetLoginSuccess(bool success) {
        loginSuccess_ = success;
        nextPushAt_ = 0;  // the server may want the record at each login
    }
    static inline Signal<> OnLoginSuccessEvent;

    // --- Identity (identity.cpp)
    static std::string DeviceUniqueIdentifier();
    static std::string GenerateUserName();
    static std::string CreateUniqueString();
    static std::string GetUserId();
    static std::string GetAdvertisingID();
    static DeviceInfo GetDeviceInfo();
    static ApkInfo GetApkInfo();
    talmo::ThirdPartyData GetThirdPartyData();
    talmo::ClientData DataNewUser();

    int Code() const { return record_.userData->code; }
    std::string& FB_id() { return record_.userData->fb_id; }
    std::string& AvatarUrl() { return record_.userData->avatar_url; }
    int& TeamCode() { return record_.userData->team_code; }
    std::string& DisplayName() { return record_.userData->displayName; }
    int& AvatarId() { return record_.userData->avatar_id; }
    std::string& CountryCode() { return record_.userData->country_code; }
    std::int64_t CreatedDate();
    bool Testing_IgnoreIAALogic() const { return record_.userData->testing_ignore_iaa; }

    // --- Progress
    int CurrentLevel();                 // the next one to play
    void SetCurrentLevel(int level) { level_ = level; }
    int GetMaxLevelUnlocked() { return std::max(CurrentLevel(), 1); }
    int Session() const { return record_.gameData->loginAndSessionData.sessions; }
    talmo::LoginAndSessionData& LoginAndSessionData() { return record_.gameData->loginAndSessionData; }
    talmo::LivesData& LivesData() { return record_.gameData->livesData; }
    PlayerSkillForRenerateLevel& PlayerSkill() { return record_.gameData->playerSkill; }
    void SetPlayerSkill(PlayerSkillForRenerateLevel skill);  // saves locally
    talmo::LevelCustomData& LevelCustomData() { return record_.gameData->levelCustomData; }
    talmo::EndlessTreasureData& EndlessTreasureData() { return record_.gameData->endless; }
    talmo::SkinOwned& SkinOwned() { return record_.gameData->skinOwned; }
    talmo::NameStyleOwned& NameStyleOwned() { return record_.gameData->nameStyleOwned; }
    std::vector<int>& AdsRecommend() { return record_.gameData->adsRecommend; }
    std::vector<ProductPurchase>& ProductPurchases() { return record_.gameData->productPurchased; }
    talmo::QuorellPassData& QuorellPassData() { return record_.gameData->quorellPassData; }
    std::shared_ptr<talmo::WeekendLoopPackData>& WeekendLoopPackData() {  // null or all zeros before the first sale
        return record_.gameData->weekendLoopPackData;
    }
    std::int64_t& SuperOfferEndTime() { return record_.gameData->superOfferEndTime; }
    std::int64_t& NextFreeCoinEpochMilSec() { return record_.gameData->nextFreeCoin; }
    std::string& LastTimeRequestHelp() { return record_.gameData->lastTimeRequestHelp; }
    int& WinStreak() { return record_.gameData->winStreak; }
    bool& IsClaimRateReward() { return record_.gameData->claimRateReward; }
    bool& IsClaimEditNameReward() { return record_.gameData->claimEditNameReward; }
    bool& IsRemoveAds() { return record_.gameData->forceRemoveAds; }
    bool& CanShowQuorellPassTutorial() { return record_.gameData->quorellPassTut; }
    bool BombTutCanShow() const { return record_.gameData->bombTut == 0; }
    void SetBombTutCanShow(bool can) { record_.gameData->bombTut = can ? 0 : 1; }
    SegmentEnum SegmentType();
    void SetSegmentType(SegmentEnum segment) { record_.gameData->segmentType = NameOf(segment); }
    talmo::ThirdPartyData& ThirdPartyData() { return *record_.thirdPartyData; }
    std::string AppFlyerCampId() const { return record_.thirdPartyData->appsflyer_data.appsflyerCampaignID; }

    // --- Live events
    talmo::DailyLoginData& DailyLoginData() { return record_.eventData->dailyLoginData; }
    talmo::GoldenTreasureData& GoldenTreasureData() { return record_.eventData->goldenTreasureData; }
    talmo::IndependenceStreakData& IndependenceStreakData() {
        return record_.eventData->independenceStreakData;
    }
    talmo::PiggyBankData& PiggyBankData() { return record_.eventData->piggyBankData; }
    talmo::CollectionData& CollectionData() { return record_.eventData->collectionData; }
    void SetCollectionData(talmo::CollectionData data);  // saves locally
    talmo::HiddenTreasureData& HiddenTreasureData() { return hiddenTreasure_; }
    talmo::PinBallData& PinBallData() { return pinBall_; }
    talmo::StarLevelChestData& StarLevelChestData() { return starLevelChest_; }

    // --- Stars
    std::vector<int>& LevelStar() { return record_.gameData->levelStar; }
    int StarsUsed() const { return record_.gameData->starsUsed; }
    void SetStarsUsed(int stars);
    int TotalStars() const;
    int StarsLeft() const { return std::max(0, TotalStars() - StarsUsed()); }

    // --- Coins and boosters (wallet/boosters.cpp). Coins are credited by Constant::CurrencyManager.
    int Coin() const { return coin_; }
    void SetCoin(int coin) { coin_ = coin; }

    int SizeUp() const { return boosters_.sizeUp; }
    int Magnet() const { return boosters_.magnet; }
    int Compass() const { return boosters_.compass; }
    int Freeze() const { return boosters_.freeze; }
    int SpeedUp() const { return boosters_.speedUp; }
    int Lightning() const { return boosters_.lighting; }
    int Chrono() const { return boosters_.chrono; }
    int TotalBoosters() const { return SizeUp() + Magnet() + Compass() + Freeze() + SpeedUp(); }
    int GetBoosterQuantityByType(Booster_PowerUp_Type type) const;         // 0 for what is no booster
    void SetBoosterQuantityByType(Booster_PowerUp_Type type, int count);   // raises the count's event
    static inline Signal<> OnSizeUpAmountChangedEvent, OnMagnetAmountChangedEvent,
        OnCompassAmountChangedEvent, OnFreezeAmountChangedEvent, OnSpeedUpAmountChangedEvent,
        OnLightningAmountChangedEvent, OnChronoAmountChangedEvent;
    static inline Signal<> UpdateBoosterQuantityAction;  // after each change of an in-level booster's count

    // AddSizeUpBooster, AddMagnetBooster and their five sisters in one. A negative value takes.
    // The values before and after go to the resource log.
    void AddBooster(Booster_PowerUp_Type type, int value, SourceSinkTypeEnum source, std::int64_t valueBefore,
                    std::int64_t valueAfter, const ResourceDetail& detail, bool saveData);
    void AddBooster(Booster_PowerUp_Type type, int value, SourceSinkTypeEnum source,
                    const ResourceDetail& detail, bool saveData);  // before and after as they are
    void AddBoosterQuantity(Booster_PowerUp_Type type, int value, SourceSinkTypeEnum source,
                            const ResourceDetail& detail, bool saveData);
    static int GetCoinValueOfBooster();

    // Unlimited use for a while.
    std::string& LightningTime() { return boosters_.lightingTime; }
    std::string& ChronoTime() { return boosters_.chronoTime; }
    void AddLightningTimeBooster(int seconds, const DateTime& now, SourceSinkTypeEnum source,
                                 const ResourceDetail& detail, bool saveData);
    void AddChronoTimeBooster(int seconds, const DateTime& now, SourceSinkTypeEnum source,
                              const ResourceDetail& detail, bool saveData);
    int GetLightningTimeSecondLeft() const;
    int GetChronoTimeSecondLeft() const;

    // Tutorials that hand out a booster.
    bool HasToShowBoosterTUT(Booster_PowerUp_Type type) const;
    std::optional<RewardData> GetBoosterTUTReward(int level) const;
    void SetBoosterTUTComplete(Booster_PowerUp_Type type);
    void SetBoosterTUTGetRewardComplete(const std::string& rewardType);

    // --- Rewards and inventory (wallet/rewards.cpp)
    void AddReward(const std::vector<RewardData>& rewards, SourceSinkTypeEnum source,
                   const std::string& where, const std::string& detail, bool saveData);
    void AddMultipleReward(const MultipleRewardData& chest, SourceSinkTypeEnum source,
                           const std::string& where, const std::string& detail, bool saveData);
    void AddNameStyle(const RewardData& reward, const ResourceDetail& detail, bool saveData);
    void AddSkin(int form, bool saveData);
    bool HasExclusiveItemForever(RewardItemType type, int form);
    void ClaimDuplicateExclusiveItem(SourceSinkTypeEnum source, const ResourceDetail& detail, bool saveData);

    std::vector<int>& ListFrame() { return Frame().frameList; }
    std::vector<std::int64_t>& ListExpirationDateOfFrame() { return Frame().listExpirationDate; }
    int FrameUsingIndex() { return ListFrame()[0]; }  // the form in use
    void SetFrameUsingIndex(int form);
    std::int64_t& FrameUsingExpiration() { return ListExpirationDateOfFrame()[0]; }
    bool UseFrameByForm(int form, bool saveData);
    std::int64_t GetFrameExpiration(int form);
    int FindIndexOfFrame(int form) { return Frame().FindOwned(form); }

    // --- Purchases (wallet/purchases.cpp)
    void AddPurchase(const std::string& productId, const std::string& price, const std::string& transactionId,
                     std::int64_t purchaseDate, const std::string& type_purchased);
    bool HasBoughtIAPKey(const std::string& productId) const;
    float MaxPurchasedPrice() const;
    float GetLTV();  // the player's spending in dollars

protected:
    void OnCreate() override;
    void OnStart() override;

private:
    void LoadData();
    talmo::ClientData LoadData_Local();
    void TakeLiveValues();    // from the record
    void StoreLiveValues();   // into the record
    void RefreshIdentity();
    Task NoteFirstLogin();
    Task PushAfterLogin();
    Task RetrySave();
    bool WriteRecord();
    bool CanPush() const;
    FrameData& Frame() { return record_.gameData->frame; }
    void AddTime(std::string& endTime, std::string_view logItem, int seconds, const DateTime& now,
                 SourceSinkTypeEnum source, const ResourceDetail& detail, bool saveData);
    void Credit(const RewardData& reward, SourceSinkTypeEnum source, const ResourceDetail& detail);

    talmo::ClientData record_ = talmo::ClientData::Empty();

    // The values that change most lie beside the record; each save writes them into it.
    int level_ = 1;
    int coin_ = 0;
    LiveBoosters boosters_;
    talmo::HiddenTreasureData hiddenTreasure_;
    talmo::PinBallData pinBall_;
    talmo::StarLevelChestData starLevelChest_;

    bool loginSuccess_ = false;
    bool hasChange_ = false;  // identity facts changed at start: push after login
    double nextPushAt_ = 0;   // in game time
    std::string unreadableText_;  // what the store held in place of a record; kept aside before the next save
    bool isStoreDamaged_ = false;
    TaskHandle retry_;
    float ltv_ = -1;  // not known yet
};

}  // namespace talmo
