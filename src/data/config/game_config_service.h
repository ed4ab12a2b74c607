#pragma once
// The remote-configuration keys that need reading or a rule. Each call reads the configuration of the moment.
#include <optional>
#include <string>
#include <vector>

#include "data/catalogue/reward_data.h"
#include "foundation/singletons/singleton.h"

namespace talmo {

ENUM(LevelType, Normal, Hard, SuperHard)

struct StarConfigPair {
    int star = 0;
    int timeLeftPercent = 0;
    int coin = 0;
};

struct TreasureHuntConfigHandler {
    int UnlockLevel = 0;
    int ItemAmountMin = 0, ItemAmountMax = 0;
    int ItemScaleMin = 0, ItemScaleMax = 0;
    int DurationHours = 0;
    std::vector<int> ExpList;

    TreasureHuntConfigHandler(int unlockLevel, std::string_view props, std::string_view expList);
    int GetRandomAmount() const;
    float GetRandomScale(int precision) const;
    int GetExp(int level) const;
};

namespace GameConfigService {

int ExclusiveValue();
int GetBoosterCoinPrice();
int GetBoosterCoinPriceX3();
inline int GetPreBoosterLightningExp() { return 10; }
inline int GetPreBoosterChronoSeconds() { return 10; }
int GetLightningPowerExp();
int GetChronoPowerSeconds();
int WinStreakUnlockLevel();
bool WinStreakUnlocked();
bool ZaduLv3Unlocked();
bool IsForcePlay();  // the current level starts at once, without the home screen
bool IsRatePopupUnlocked(int level);
bool IsRatePopupCheat1To4Stars();
std::optional<RewardData> HasRatePopupReward();

inline constexpr StarConfigPair kStarPairs[] = {{1, 26, 0}, {2, 51, 5}, {3, 76, 10}};
StarConfigPair GetStarPair(float timeLeftPercent);

// Seconds; Lightning and Chrono have none.
std::optional<int> BoosterDuration(Booster_PowerUp_Type type);
int GetBoosterCoinPriceXn();  // of a pack of GetBoosterSellNum()
int GetBoosterSellNum();

LevelType GetLevelType(int level);
bool IsBonusCoinLevel(int level);
std::vector<int> CoinMapLevelList();
int GetCoinBonusByLevel(int level);
int GetCoinBonusByLevelType(LevelType type);

std::vector<int> UnlockThemeLevelList();
int GetDownloadNextTheme(int currentLevel);  // 1-based; 0 when all are open

struct TileThemeOverride {
    int theme = 0, levelStart = 0, levelEnd = 0;
};
bool GetTileMapThemeOverrideInfo(TileThemeOverride& info);

// A/B tests swap whole themes.
int GetItemThemeAbReplace(int theme);
std::string GetItemThemeAbReplace(std::string_view itemId);
int GetTileThemeAbReplace(int theme);

const talmo::TreasureHuntConfigHandler& TreasureHuntConfigHandler();

}  // namespace GameConfigService

// A scene object whose own value can stand in for a key.
class ConfigObjectProps : public SingletonDontDestroy<ConfigObjectProps> {
    COMPONENT(ConfigObjectProps, SingletonDontDestroy<ConfigObjectProps>);
    FIELD(int, lightningExp) = 10;

    static inline bool UseLocalConfig = false;
    static inline int LightningExp = 10;

protected:
    void OnCreate() override;
};

}  // namespace talmo
