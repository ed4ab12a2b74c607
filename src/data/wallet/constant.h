#pragma once
// Constants of the whole game, and the wallet.
#include <string>

#include "data/catalogue/source_sink.h"
#include "data/config/settings.h"
#include "engine/core/signal.h"

namespace talmo::Constant {

inline constexpr std::string_view GAME_ID = "zadu";
inline constexpr std::string_view suffixes[] = {"", "K", "M", "B"};  // by dropped groups of three digits
inline constexpr float BOLT_CIRCLE_TRIGGER_RADIUS = 0.195f;
inline constexpr float DRILL_DISTANCE = 0.15f;
inline constexpr float ORIGIN_MAP_SCALE = 0.6f;
inline constexpr float ZADU_AND_BOLT_POS_Z = -15;
inline constexpr std::string_view KEY_PORT = "server_key_port";
inline constexpr std::string_view KEY_IP = "server_key_ip";
inline constexpr std::string_view KEY_NAME_SERVER = "server_key_name";

std::string NumberFormat(int number);       // 1234 gives 1,234
std::string NumberFormatShort(int number);  // 12345 gives 12,3K
bool SamePos(Vec2 a, Vec2 b);
bool InsideInteractZone(Vec2 a, Vec2 b);

namespace CurrencyManager {

using talmo::SourceSinkTypeEnum;

// What the resource log calls the things it counts.
inline constexpr std::string_view CoinItem = "Coin";
inline constexpr std::string_view StarItem = "Star";
inline constexpr std::string_view Coin_Booster = "Coin_Booster";
inline constexpr std::string_view SizeUpBooster = "SizeUp Booster";
inline constexpr std::string_view MagnetBooster = "Magnet Booster";
inline constexpr std::string_view CompassBooster = "Compass Booster";
inline constexpr std::string_view FreezeBooster = "Freze Booster";
inline constexpr std::string_view ChronoBooster = "Chrono Booster";
inline constexpr std::string_view SpeedUpBooster = "SpeedUp Booster";
inline constexpr std::string_view LightningBooster = "Lightning Booster";
inline constexpr std::string_view LightningUnlimitedBooster = "LightningUnlimited Booster";
inline constexpr std::string_view ChronoUnlimitedBooster = "ChronoUnlimited Booster";

int Currency();  // the coin balance
int Star();      // the stars left to spend

// A spend is a negative value. The values before and after go to the resource log.
void AddCurrency(int value, SourceSinkTypeEnum source, std::int64_t valueBefore, std::int64_t valueAfter,
                 const ResourceDetail& detail, bool saveData);
// With the values before and after as they are.
void AddCurrency(int value, SourceSinkTypeEnum source, const ResourceDetail& detail, bool saveData);

// A positive value is the result of one won level, 1 to 3 stars; a negative one spends stars.
void AddStar(int value, SourceSinkTypeEnum source, std::int64_t valueBefore, std::int64_t valueAfter,
             const ResourceDetail& detail, bool saveData);

}  // namespace CurrencyManager
}  // namespace talmo::Constant
