#pragma once
// The save record: everything that one player has built up. The same record, as JSON of the engine's dialect,
// lies in the encrypted store of the device and travels to and from the game server.
//
// Times in it are epoch ms, or ticks (100 ns of the local clock since year 1), or a date text of UTC
// ("12/18/2026 14:05:09"; empty for none). Each field says which.
#include "data/save/cosmetics.h"
#include "data/save/event_records.h"
#include "data/save/progress_records.h"
#include "engine/core/json.h"

namespace talmo {

struct CurrencyData {
    RECORD(CurrencyData)
    FIELD(int, coin) = 0;
};

struct UserData {
    RECORD(UserData)
    FIELD(int, code) = 0;                    // account code on the game server; 0: no account yet
    FIELD(std::string, token);
    FIELD(int, accountId) = 0;
    FIELD(std::string, device_id);
    FIELD(std::string, fb_id);
    FIELD(std::string, google_id);
    FIELD(std::string, apple_id);
    FIELD(int, avatar_id) = 0;               // -1: the picture at avatar_url
    FIELD(std::string, avatar_url);
    FIELD(int, avatar_frame) = 0;
    FIELD(int, team_avatar) = 0;
    FIELD(int, team_code) = 0;               // 0: no team
    FIELD(int, team_class) = 0;
    FIELD(std::string, userName);            // from the social login
    FIELD(std::string, displayName);         // what others see
    FIELD(std::string, advertising_id);
    FIELD(std::string, bind_type);
    FIELD(std::string, bind_id);
    FIELD(std::string, bind_data);           // JSON of a BindData
    FIELD(std::string, uuid);
    FIELD(std::string, bigdata_device_id);
    FIELD(std::string, country_code);
    FIELD(std::int64_t, created_date) = 0;   // ticks
    FIELD(bool, testing_ignore_iaa) = false;
};

struct GameData {
    RECORD(GameData)
    FIELD(int, level) = 1;                            // the next one to play
    FIELD(std::string, segmentType);
    FIELD(bool, forceRemoveAds) = false;
    FIELD(LoginAndSessionData, loginAndSessionData);
    FIELD(std::vector<ProductPurchase>, productPurchased);
    FIELD(LivesData, livesData);
    FIELD(BoosterData, boosterData);
    FIELD(PreBoosterData, preBoosterData);
    FIELD(std::vector<int>, levelStar) = {0, 0, 0};   // levels won with one, two and three stars
    FIELD(int, starsUsed) = 0;
    FIELD(PlayerSkillForRenerateLevel, playerSkill);
    FIELD(std::string, lastTimeRequestHelp);          // date text
    FIELD(int, winStreak) = 0;
    FIELD(bool, claimRateReward) = false;
    FIELD(bool, claimEditNameReward) = false;
    FIELD(std::shared_ptr<WeekendLoopPackData>, weekendLoopPackData);  // none before the first sale
    FIELD(std::int64_t, superOfferEndTime) = 0;       // epoch ms
    FIELD(std::vector<int>, adsRecommend);
    FIELD(QuorellPassData, quorellPassData);
    FIELD(bool, quorellPassTut) = true;
    FIELD(FrameData, frame);
    FIELD(NameStyleOwned, nameStyleOwned);
    FIELD(LevelCustomData, levelCustomData);
    FIELD(int, bombTut) = 0;                          // 0: the bomb tutorial may still show
    FIELD(EndlessTreasureData, endless);
    FIELD(SkinOwned, skinOwned);
    FIELD(std::int64_t, nextFreeCoin) = 0;            // epoch ms
    FIELD(std::vector<OpenClaim>, settledClaims);     // with what they brought
};

struct DeviceInfo {
    RECORD(DeviceInfo)
    FIELD(std::string, deviceModel);
    FIELD(std::string, operatingSystem);
    FIELD(std::string, systemLanguage);
    FIELD(std::string, systemLanguageISO);
    FIELD(std::string, resolution);                   // "1080x2340"
    FIELD(int, deviceMemory) = 0;                     // MB
    FIELD(int, graphicsMemorySize) = 0;
    FIELD(std::string, platform);
};

struct ApkInfo {
    RECORD(ApkInfo)
    FIELD(std::string, app_version);
    FIELD(int, app_version_int) = 0;
    FIELD(std::string, package_name);
    FIELD(int, last_version_of_level) = 0;
    FIELD(int, original_version_of_level) = 0;
};

struct FirebaseData {
    RECORD(FirebaseData)
    FIELD(std::string, token);                        // of the push messages
};

struct AppsFlyerData {
    RECORD(AppsFlyerData)
    FIELD(std::string, appsflyer_id);
    FIELD(std::string, appsflyerAdgroupID);
    FIELD(std::string, appsflyerOrigCost);
    FIELD(std::string, appsflyerAfCostCurrency);
    FIELD(bool, appsflyerIsFirstLaunch) = false;
    FIELD(std::string, appsflyerCampaignID);
    FIELD(std::string, appsflyerAfCid);
    FIELD(std::string, appsflyerMediaSource);
    FIELD(std::string, appsflyerAdvertisingID);
    FIELD(std::string, appsflyerAfStatus);
    FIELD(std::string, appsflyerCostCentsUsd);
    FIELD(std::string, appsflyerAfCostValue);
    FIELD(std::string, appsflyerAfCostModel);
    FIELD(std::string, appsflyerAfAD);
    FIELD(bool, appsflyerIsRetargeting) = false;
    FIELD(std::string, appsflyerAdgroup);
    FIELD(std::string, appsflyerSiteId);
};

struct ThirdPartyData {
    RECORD(ThirdPartyData)
    FIELD(FirebaseData, firebase_data);
    FIELD(AppsFlyerData, appsflyer_data);
    ThirdPartyData() { firebase_data.token = "None"; }
};

// Its parts are shared: a copy of the record names the same parts. A part that a text leaves out is null.
struct ClientData {
    RECORD(ClientData)
    FIELD(int, sequence) = 0;                         // counts the saves
    FIELD(std::shared_ptr<UserData>, userData);
    FIELD(std::shared_ptr<GameData>, gameData);
    FIELD(std::shared_ptr<CurrencyData>, currency);
    FIELD(std::shared_ptr<DeviceInfo>, deviceInfo);
    FIELD(std::shared_ptr<ApkInfo>, apkInfo);
    FIELD(std::shared_ptr<ThirdPartyData>, thirdPartyData);
    FIELD(std::shared_ptr<EventData>, eventData);
    FIELD(std::string, save);                         // the last counted one: two devices may have saved equally often

    static ClientData Empty();  // with every part at its defaults
    void Repair();              // missing parts, and lists that are shorter than their readers expect
    bool HoldsPlayer() const;   // an account and its progress, not just an empty frame
    bool IsOfPlayer(int code) const { return userData->code == 0 || userData->code == code; }  // or of nobody yet
    static bool HoldsProgress(const GameData* gameData);
};

// What an account binding carries as text.
struct BindData {
    RECORD(BindData)
    FIELD(std::string, displayName);
    FIELD(std::string, fb_id);
    FIELD(std::string, google_id);
    FIELD(std::string, apple_id);
    FIELD(std::string, avatar_url);
};

}  // namespace talmo
