#pragma once
// The test in which the game server has put this player, and his side of it.
#include "engine/core/files.h"

namespace talmo::ABTestingManager {

inline constexpr std::string_view _ab_testing_campaign_key = "ab_testing_campaign_key";
inline constexpr std::string_view _ab_testing_value_key = "ab_testing_value_key";

inline std::string Ab_testing_campaign() { return Preferences::GetText(_ab_testing_campaign_key); }
inline std::string Ab_testing_value() { return Preferences::GetText(_ab_testing_value_key); }
inline void SetTest(const std::string& campaign, const std::string& value) {
    Preferences::SetText(_ab_testing_campaign_key, campaign);
    Preferences::SetText(_ab_testing_value_key, value);
}
inline bool IsInABTestingLevel() { return Ab_testing_campaign().find("ab_levels_by_server") != std::string::npos; }

}  // namespace talmo::ABTestingManager
