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
#include "data/save/take_over.h"
#include "engine/core/codec.h"
#include "data/catalogue/source_sink.h"
#include "foundation/common/math_utils.h"
#include "foundation/singletons/singleton.h"

namespace talmo {

class DateTime;
struct MultipleRewardData;
struct RewardData;

class DataManager : public SingletonDontDestroy<DataManager> {
    COMPONENT(DataManager, SingletonDontDestroy<DataManager>);

    static constexpr std::string_view keyDataAntiCheat = "keyDataAntiCheat";

    // --- Load, save and sync (data_manager.cpp)
    // The higher sequence wins between two copies. What time alone changes doesn't increase it: each device finds that by itself.
    void SaveData_Local(bool increaseSequence);
    bool IsSaved() const { return !retry_.IsRunning(); }  // false while the device can't write
    void SaveData_Server();       // saves locally, then pushes at most once in 10 s
    void SaveNews_Server();       // the same for who can't tell whether anything has changed: otherwise nothing counts
    void UpdateDataToServer();
    void PushLastSaves();         // at once, those that came too soon after a push
    // A copy from the server takes the place of the record, unless this one is ahead of it: then only what the copy alone has
    // comes to it. The game restarts with either. A copy without user or game data is no record of a player and is ignored.
    void UpdateAllDataFromServer(const talmo::ClientData& copy);
    void UpdateGameDataFromServer(int sequence, std::shared_ptr<GameData> gameData);
    // A fresh identity, not saved yet. What the player earned before, perhaps offline, stays his.
    void StartNewAccount(int code, std::string token);
    void RestartGameNow();
    bool IsDataEmpty();
    static std::int64_t ConvertLiveStringDataToUtcLong(const std::string& dateText);  // epoch ms, or 0
    void ForceSetAppflyerCampaignId();

    static inline Signal<> OnRestartGameEvent;
    // Of two records, perhaps of two devices, one goes on and is saved next. Whoever owes the player something that only the
    // other one knows carries it over.
    static inline Signal<const TakeOver&> OnTakeOverEvent;
    static inline Signal<> OnStartedEvent;  // the record is loaded and the store has started

    bool IsGameDataValid() const { return record_.gameData != nullptr; }

    // --- The record and its parts. A plain value is read and written there.
    talmo::ClientData& ClientData() { return record_; }
    GameData& Game() { return *record_.gameData; }      // progress, lives, boosters, purchases, what is owned
    EventData& Events() { return *record_.eventData; }  // the live events
    UserData& User() { return *record_.userData; }      // who the player is
    talmo::ThirdPartyData& ThirdParty() { return *record_.thirdPartyData; }  // attribution, push messages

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
    ThirdPartyData GetThirdPartyData();
    bool UpdateThirdPartyData();  // a service may have learnt something about the player: whether it has
    talmo::ClientData DataNewUser();

    std::int64_t CreatedDate();

    // --- Progress
    int CurrentLevel();  // the next one to play, from 1 on
    void SetCollectionData(CollectionData data);             // saves locally
    SegmentEnum SegmentType();                               // the default one for who has none
    void SetSegmentType(SegmentEnum segment) { Game().segmentType = NameOf(segment); }
    void SetStarsUsed(int stars);                            // tells the screens
    int TotalStars() const;
    int StarsLeft() const { return std::max(0, TotalStars() - record_.gameData->starsUsed); }

    // --- Coins and boosters (wallet/boosters.cpp). Coins are credited by Constant::CurrencyManager.
    int Coin() const { return record_.currency->coin; }
    void SetCoin(std::int64_t coin) { record_.currency->coin = MathUtils::BoundedInt(coin); }

    int GetBoosterQuantityByType(Booster_PowerUp_Type type) const;        // 0 for what is no booster
    void SetBoosterQuantityByType(Booster_PowerUp_Type type, int count);  // raises the next event
    static inline Signal<Booster_PowerUp_Type> OnBoosterAmountChangedEvent;
    static inline Signal<> UpdateBoosterQuantityAction;  // after each change of an in-level booster's count

    // A negative value takes. The values before and after go to the resource log.
    void AddBooster(Booster_PowerUp_Type type, int value, SourceSinkTypeEnum source, std::int64_t valueBefore,
                    std::int64_t valueAfter, const ResourceDetail& detail, bool saveData);
    void AddBooster(Booster_PowerUp_Type type, int value, SourceSinkTypeEnum source,
                    const ResourceDetail& detail, bool saveData);  // before and after as they are
    void AddBoosterQuantity(Booster_PowerUp_Type type, int value, SourceSinkTypeEnum source,
                            const ResourceDetail& detail, bool saveData);
    static int GetCoinValueOfBooster();

    // Unlimited use of Lightning or Chrono for a while.
    void AddTimeBooster(Booster_PowerUp_Type type, int seconds, const DateTime& now, SourceSinkTypeEnum source,
                        const ResourceDetail& detail, bool saveData);
    int GetTimeSecondLeft(Booster_PowerUp_Type type) const;

    // Tutorials that hand out a booster.
    bool HasToShowBoosterTUT(Booster_PowerUp_Type type) const;
    std::optional<RewardData> GetBoosterTUTReward(int level) const;
    void SetBoosterTUTComplete(Booster_PowerUp_Type type);
    void SetBoosterTUTGetRewardComplete(const std::string& rewardType);

    // --- Rewards and inventory (wallet/rewards.cpp)
    void AddReward(const std::vector<RewardData>& rewards, SourceSinkTypeEnum source,
                   const std::string& where, const std::string& detail, bool saveData);
    // The rewards that are added meanwhile.
    std::vector<RewardData> AddedBy(const std::function<void()>& pay);
    void AddMultipleReward(const MultipleRewardData& chest, SourceSinkTypeEnum source,
                           const std::string& where, const std::string& detail, bool saveData);
    void AddNameStyle(const RewardData& reward, const ResourceDetail& detail, bool saveData);
    void AddSkin(int form, bool saveData);
    bool HasExclusiveItemForever(RewardItemType type, int form);
    void ClaimDuplicateExclusiveItem(SourceSinkTypeEnum source, const ResourceDetail& detail, bool saveData);

    int FrameUsingIndex() const { return record_.gameData->frame.frameList[0]; }  // the form in use
    void SetFrameUsingIndex(int form);
    std::int64_t FrameUsingExpiration() const { return record_.gameData->frame.listExpirationDate[0]; }
    bool UseFrameByForm(int form, bool saveData);
    std::int64_t GetFrameExpiration(int form) const { return record_.gameData->frame.ExpirationOf(form); }

    // --- Purchases (wallet/purchases.cpp)
    // Not saved yet: the purchase and what it brings reach the store in one save.
    ProductPurchase& AddPurchase(const std::string& productId, const std::string& price, const std::string& transactionId,
                                 std::int64_t purchaseDate, const std::string& type_purchased, const std::string& note = "");
    bool HasBoughtIAPKey(const std::string& productId) const;
    float MaxPurchasedPrice() const;
    bool HasRemovedAds() const;
    // The removal of ads counts once, however often it was bought.
    std::vector<ProductPurchase> CountedPurchases() const;
    float GetLTV();  // the player's spending in dollars

protected:
    void OnCreate() override;
    void OnStart() override;

private:
    void LoadData();
    talmo::ClientData LoadData_Local();
    bool IsAheadOf(const talmo::ClientData& copy) const;
    void TakeIn(const talmo::ClientData& copy);
    void GiveWayTo(const talmo::ClientData& copy);
    bool CarryOver(const TakeOver& takeOver);  // whether anything came to the record that goes on
    void CarryOverClaims(const TakeOver& takeOver);
    void RefreshIdentity();
    Task NoteFirstLogin();
    Task PushAfterLogin();
    Task RetrySave();
    void CountSave() {
        record_.sequence = MathUtils::BoundedInt(std::int64_t(record_.sequence) + 1);
        record_.save = Codec::NewGuid();
        isBehind_ = true;
    }
    bool WriteRecord();
    bool CanPush() const;
    void Credit(const RewardData& reward, SourceSinkTypeEnum source, const ResourceDetail& detail);

    talmo::ClientData record_ = talmo::ClientData::Empty();

    bool loginSuccess_ = false;
    bool hasChange_ = false;  // the server lacks what the device tells about itself
    double nextPushAt_ = 0;   // in game time
    bool isBehind_ = false;   // the server's record lacks the last saves
    int pushedSequence_ = 0;  // the counter in the last push; the server may answer it with what it keeps
    std::string unreadableText_;  // what the store held in place of a record; kept aside before the next save
    bool isStoreDamaged_ = false;
    TaskHandle retry_;
    std::vector<RewardData>* added_ = nullptr;
    float ltv_ = -1;  // not known yet
};

}  // namespace talmo
