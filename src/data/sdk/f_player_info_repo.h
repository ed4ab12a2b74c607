#pragma once
// What the publisher's SDK knows of the player, kept in its data pool between runs.
#include "engine/core/value.h"

namespace talmo::FPlayerInfoRepo {

std::string AccountID();   // the device's id until one is set
void SetAccountID(const std::string& id);
int MaxPassedLevel();
void SetMaxPassedLevel(int level);  // takes a higher one only
int SessionId();           // the number of this run of the app
std::string InstallVersion();
std::int64_t FirstLogInMillis();

namespace InApp {
struct Revenue {
    RECORD(Revenue)
    FIELD(double, max) = 0;    // the largest purchase
    FIELD(double, total) = 0;
    FIELD(std::string, currency) = "unknown";
};
Revenue InAppLtv();
int InAppCount();
void SetInAppCount(int count);
void Update(double price, const std::string& currency);  // one purchase more
}  // namespace InApp

namespace Ad {
std::optional<double> AdLtv();
void SetAdLtv(double revenue);
inline constexpr int kInterstitial = 1, kReward = 2;
int AdCountOf(int adType);         // shown so far
int IncrementAdCount(int adType);  // gives the new count
}  // namespace Ad

// Facts that the game adds.
namespace SelfDefine {
Value::Map Properties();
void AddProperty(const std::string& name, Value value);
void AddProperties(const Value::Map& properties);
}  // namespace SelfDefine

}  // namespace talmo::FPlayerInfoRepo
