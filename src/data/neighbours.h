#pragma once
// What this room asks of the rooms above it.
#include <optional>
#include <string>
#include <vector>

#include "data/catalogue/reward_data.h"
#include "data/save/client_data.h"
#include "data/save/segment.h"
#include "data/catalogue/source_sink.h"
#include "engine/core/hook.h"
#include "engine/core/log.h"

namespace talmo {

// The link to the game server.
namespace ServerLink {
inline Hook<bool()> isSessionActive{"ServerLink::isSessionActive"};
// Sends the whole save record ("cs_update_data_compress") through the login gate.
inline Hook<void(const ClientData&)> pushRecord{"ServerLink::pushRecord"};
inline Hook<void()> disconnect{"ServerLink::disconnect"};
}  // namespace ServerLink

// Scenes, toasts, music.
namespace AppShell {
inline Hook<void()> restartGame{"AppShell::restartGame"};  // loads the start scene again
inline Hook<void()> toastUnableToConnect{"AppShell::toastUnableToConnect"};
inline Hook<void()> toastNoInternet{"AppShell::toastNoInternet"};
inline Hook<bool()> tellNothingIsSaved{"AppShell::tellNothingIsSaved"};  // false while nothing can show it
inline Hook<void(bool on)> playOrStopMusic{"AppShell::playOrStopMusic"};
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
inline Hook<void(const ResourceChange&)> logResource{"Insights::logResource"};
inline Hook<SegmentEnum()> defaultSegment{"Insights::defaultSegment", [] { return SegmentEnum::IAA_User_Type_0; }};
inline Hook<void()> resetSegment{"Insights::resetSegment"};
// The worth of a pack's rewards relative to its price text.
inline Hook<double(const std::vector<RewardData>&, const std::string& price)> packWorth{"Insights::packWorth"};
inline Hook<void(const std::string& campaign)> setCampaign{"Insights::setCampaign"};
inline Hook<std::string()> advertisingId{"Insights::advertisingId"};
inline Hook<std::string()> pushToken{"Insights::pushToken"};
inline Hook<AppsFlyerData()> attribution{"Insights::attribution"};
}  // namespace Insights

// The product catalogue.
namespace Products {
inline Hook<std::optional<std::string>(const std::string& productId)> price{"Products::price"};  // in dollars: "2.99$"
inline Hook<std::optional<std::vector<RewardData>>(const std::string& productId)> rewards{"Products::rewards"};
inline Hook<int(const std::string& productId)> timesDisplayed{"Products::timesDisplayed"};
}  // namespace Products

// Rewards that a feature of its own hands out. It doesn't save: whoever pays does, once, at the end.
namespace FeatureRewards {
struct Grant {
    const RewardData& reward;
    SourceSinkTypeEnum source;
    const ResourceDetail& detail;
};
inline bool isUnseen = false;  // what is paid right now was earned before; nobody waits to show it
inline void NobodyGives(const Grant& grant) { Log::Error("No feature gives the reward " + grant.reward.rewardType); }
inline Hook<void(const Grant&)> balloons{"FeatureRewards::balloons", &NobodyGives};
inline Hook<void(const Grant&)> cardPacks{"FeatureRewards::cardPacks", &NobodyGives};
}  // namespace FeatureRewards

// From which level on the player has a booster.
inline Hook<int(Booster_PowerUp_Type)> LevelUnlockBooster{"LevelUnlockBooster"};

}  // namespace talmo
