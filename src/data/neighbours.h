#pragma once
// What this room asks of the rooms above it. Each of them fills in its own part when the app starts; until
// then the answer given here holds.
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "data/catalogue/reward_data.h"
#include "data/save/client_data.h"
#include "data/save/segment.h"
#include "data/wallet/source_sink.h"

namespace talmo {

// The link to the game server.
namespace ServerLink {
inline std::function<bool()> isSessionActive = [] { return false; };
// Sends the whole save record ("cs_update_data_compress") through the login gate.
inline std::function<void(const ClientData&)> pushRecord = [](const ClientData&) {};
inline std::function<void()> disconnect = [] {};
}  // namespace ServerLink

// Scenes, toasts, music.
namespace AppShell {
inline std::function<void()> restartGame = [] {};  // loads the start scene again
inline std::function<void()> toastUnableToConnect = [] {};
inline std::function<void()> toastNoInternet = [] {};
inline std::function<void(bool on)> playOrStopMusic = [](bool) {};
}  // namespace AppShell

// Analytics, attribution and player segments.
namespace Insights {
struct ResourceChange {
    int value;
    SourceSinkTypeEnum source;
    std::string_view item;
    std::int64_t before, after;
    const ResourceDetail& detail;
    bool toServer = true;  // the game server gets a copy
};
inline std::function<void(const ResourceChange&)> logResource = [](const ResourceChange&) {};
inline std::function<SegmentEnum()> defaultSegment = [] { return SegmentEnum::IAA_User_Type_0; };
inline std::function<void()> resetSegment = [] {};
// The worth of a pack's rewards relative to its price text.
inline std::function<double(const std::vector<RewardData>&, const std::string& price)> packWorth =
    [](const std::vector<RewardData>&, const std::string&) { return 0.0; };
inline std::function<void(const std::string& campaign)> setCampaign = [](const std::string&) {};
inline std::function<std::string()> advertisingId = [] { return std::string(); };
inline std::function<std::string()> pushToken = [] { return std::string(); };
inline std::function<AppsFlyerData()> attribution = [] { return AppsFlyerData(); };
}  // namespace Insights

// The product catalogue.
namespace Products {
inline std::function<std::optional<std::string>(const std::string& productId)> price =
    [](const std::string&) { return std::optional<std::string>(); };  // in dollars: "2.99$"
inline std::function<std::optional<std::vector<RewardData>>(const std::string& productId)> rewards =
    [](const std::string&) { return std::optional<std::vector<RewardData>>(); };
inline std::function<int(const std::string& productId)> timesDisplayed = [](const std::string&) { return 0; };
}  // namespace Products

// Rewards that a feature of its own hands out.
namespace FeatureRewards {
struct Grant {
    const RewardData& reward;
    SourceSinkTypeEnum source;
    const ResourceDetail& detail;
};
inline std::function<void(const Grant&)> avatarFrame = [](const Grant&) {};
inline std::function<void(const Grant&)> balloons = [](const Grant&) {};
inline std::function<void(const Grant&)> cardPacks = [](const Grant&) {};
}  // namespace FeatureRewards

// From which level on the player has a booster.
inline std::function<int(Booster_PowerUp_Type)> LevelUnlockBooster = [](Booster_PowerUp_Type) { return 0; };

}  // namespace talmo
