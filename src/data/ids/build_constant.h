#pragma once
// Values fixed when the game is built: the layer below the remote configuration.
#include <string_view>

namespace talmo::BuildConstant {

inline constexpr std::string_view AppVersion = "1.10";
inline constexpr std::string_view PackageName = "com.talmo.zadu";

inline constexpr int versionOfLevel = 231;  // of the levels that come with the game
inline constexpr int MapDataVersion = 1;    // level-file format that this build writes
inline constexpr bool TEST_LEVEL = false;
inline constexpr bool TEST_IAP = false;
inline constexpr bool RESTORE_IAP = true;
inline constexpr bool TEST_CONFIG = false;
inline constexpr bool LOG_CONSOLE = false;
inline constexpr bool ONLY_LEVEL_GENERATE = false;
inline constexpr bool USE_DEVICE_SYSTEM_TIME = false;
inline constexpr float BannerOffset = 160;
inline constexpr bool BuildTest = false;

int GetVerInt(std::string_view version = AppVersion);  // 2.3.45 is 2003045
int VerInt();     // 2003, as the game server wants it
inline int BUNDLE_VER_INT() { return VerInt(); }

// The level-file format in force. A developer's choice (0 and up) beats the remote key, that beats the build.
int MapDataVersionFinal();

}  // namespace talmo::BuildConstant

// A developer tries one version of the level files.
namespace talmo::ChangeMapVersionTesting {

inline int testingMapVersion = -1;  // none
inline bool IsTesting() { return testingMapVersion >= 0; }
inline std::string_view TestingValue() { return testingMapVersion == 1 ? "PELRO" : "KUVA"; }  // names it to the server

}  // namespace talmo::ChangeMapVersionTesting
