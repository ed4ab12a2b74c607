/*
 * Keeps the player's lasting facts in the shared data pool, each under a fixed key. Plain facts
 * are read with a default and saved as a whole. Counters, maxima, purchase sums and properties go
 * through Compute, which hands over the known value and takes back the new one. Some facts are
 * fixed by the first question, such as the version and time of the first run, so it matters that
 * they are asked for early.
 */
#include "data/sdk/f_player_info_repo.h"

#include "data/sdk/f_device_info_repo.h"
#include "foundation/sdk/f_data_pool.h"
#include "foundation/sdk/f_time.h"

namespace talmo::FPlayerInfoRepo {

namespace {
FDataPool& Pool() { return FDataPool::Instance(); }
// These texts are the names under which earlier runs stored their values. Changing one makes the
// old value unreachable, and the player starts from the default again.
constexpr const char* kAccountId = "Analytic_SDK_Data_Account_ID_Key";
constexpr const char* kMaxLevel = "Analytic_SDK_Data_Max_Level";
constexpr const char* kInAppLtv = "Analytic_SDK_Data_In_App_Ltv";
constexpr const char* kInAppCount = "Analytic_SDK_Data_In_App_Count";
constexpr const char* kAdLtv = "Analytic_SDK_Data_Ad_Ltv";
constexpr const char* kProperties = "Analytic_SDK_Data_Self_Define_Properties";

// One counter for each kind of ad: kReward, which is 2, gives "Analytic_SDK_Data_Ad_Count_2".
std::string AdCountKey(int adType) { return "Analytic_SDK_Data_Ad_Count_" + std::to_string(adType); }
}  // namespace

// The device's id is only the answer until SetAccountID has saved another one; it isn't stored as
// the account itself.
std::string AccountID() { return Pool().GetOrDefault(kAccountId, FDeviceInfoRepo::DeviceId()); }
void SetAccountID(const std::string& id) { Pool().Save(kAccountId, id); }

int MaxPassedLevel() { return Pool().GetOrSet(kMaxLevel, 0); }
void SetMaxPassedLevel(int level) {
    // Replaying an old level can't lower the mark: with 12 known, 9 leaves it at 12.
    Pool().Compute<int>(kMaxLevel, [=](bool, int known) { return std::max(known, level); });
}

int SessionId() {
    // The static makes the count go up once in a run, at the first call; later calls give the same
    // number. A run in which nobody asks isn't counted.
    static const int id = Pool().Compute<int>("Session_Count", [](bool, int count) { return count + 1; });
    return id;
}

std::string InstallVersion() {
    // The version that runs at the first question is the one that is kept, and later updates don't
    // change it.
    return Pool().GetOrSet("Analytic_SDK_Data_Install_Version", FDeviceInfoRepo::AppVersion());
}

std::int64_t FirstLogInMillis() {
    return Pool().GetOrSet("Analytic_SDK_Data_First_Login", FTime::CurrentTimeMillis());
}

namespace InApp {
Revenue InAppLtv() { return Pool().GetOrSet(kInAppLtv, Revenue()); }
int InAppCount() { return Pool().GetOrDefault(kInAppCount, 0); }
void SetInAppCount(int count) { Pool().Save(kInAppCount, count); }
// Purchases of 4.99 and then 1.99 leave a max of 4.99 and a total of 6.98, with the currency of
// the latest one. The number of purchases is kept apart and has to be set through SetInAppCount.
void Update(double price, const std::string& currency) {
    Pool().Compute<Revenue>(kInAppLtv, [&](bool, Revenue revenue) {
        revenue.max = std::max(revenue.max, price);
        revenue.total += price;
        revenue.currency = currency;
        return revenue;
    });
}
}  // namespace InApp

namespace Ad {
// Empty until a value was saved, which is not the same as earnings of 0. SetAdLtv replaces the
// sum, so its caller passes the new total and not the addition.
std::optional<double> AdLtv() { return Pool().GetOrDefault(kAdLtv, std::optional<double>()); }
void SetAdLtv(double revenue) { Pool().Save(kAdLtv, revenue); }
int AdCountOf(int adType) { return Pool().GetOrDefault(AdCountKey(adType), 0); }
int IncrementAdCount(int adType) {
    return Pool().Compute<int>(AdCountKey(adType), [](bool, int count) { return count + 1; });
}
}  // namespace Ad

namespace SelfDefine {
Value::Map Properties() { return Pool().GetOrDefault(kProperties, Value::Map()); }
void AddProperty(const std::string& name, Value value) {
    Value::Map one;
    one[name] = std::move(value);
    AddProperties(one);
}
void AddProperties(const Value::Map& properties) {
    Pool().Compute<Value::Map>(kProperties, [&](bool, Value::Map known) {
        // Merges into what is known: a name that comes again gets the new value, and names not
        // mentioned keep theirs.
        for (const auto& [name, value] : properties) known[name] = value;
        return known;
    });
}
}  // namespace SelfDefine

}  // namespace talmo::FPlayerInfoRepo
