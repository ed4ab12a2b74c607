/*
 * Collects what is known about the player, device and current configuration, posts it as JSON to
 * the gateway and reads the answer as a ConfigResponse. The constructor takes the snapshot and
 * Connect sends it, so the host must be set before Connect, not before construction.
 */
#include "data/config/config_request.h"

#include <mutex>

#include "data/sdk/f_device_info_repo.h"
#include "data/sdk/f_player_info_repo.h"
#include "engine/core/http.h"
#include "engine/core/run_options.h"
#include "foundation/sdk/exec_state.h"
#include "foundation/sdk/f_time.h"
#include "foundation/sdk/json_util.h"

namespace talmo {

namespace {
constexpr std::string_view kPath = "/kapigateway/abtestingservice/sdk-request/get-config";
constexpr std::int64_t kDay = 86'400'000;

// Guards host, which is why Host() returns a copy and not a reference.
std::mutex hostMutex;
std::string host;
const PlayerValue gateway("gateway", [](const std::string& address) { ConfigRequest::SetHost(address); });
}  // namespace

std::string ConfigRequest::Host() {
    std::lock_guard lock(hostMutex);
    return host;
}

void ConfigRequest::SetHost(std::string address) {
    std::lock_guard lock(hostMutex);
    host = std::move(address);
}

ConfigRequest::ConfigRequest() {
    // One snapshot serves all three test fields, so they belong to the same configuration.
    const auto known = FConfigRepo::Current();
    runningAbTesting = known->runningAbTesting;
    packageName = FDeviceInfoRepo::PackageName();
    abTestingConfigs = known->TestingConfigs();
    campaignMeta = known->campaignMeta;

    using namespace FPlayerInfoRepo;
    const std::int64_t firstLogin = FirstLogInMillis();
    const InApp::Revenue revenue = InApp::InAppLtv();
    const auto adRevenue = Ad::AdLtv();
    properties["platform"] = FDeviceInfoRepo::Platform();
    properties["appversion"] = FDeviceInfoRepo::AppVersion();
    properties["deviceId"] = FDeviceInfoRepo::DeviceId();
    properties["deviceName"] = FDeviceInfoRepo::DeviceName();
    properties["deviceOs"] = FDeviceInfoRepo::DeviceOs();
    properties["firstLogin"] = firstLogin;
    properties["installVersion"] = InstallVersion();
    properties["accountId"] = AccountID();
    properties["level"] = MaxPassedLevel();
    // Unknown ad revenue is sent as an empty value, which differs from a revenue of 0.
    properties["adLtv"] = adRevenue ? Value(*adRevenue) : Value();
    properties["interAdCount"] = Ad::AdCountOf(Ad::kInterstitial);
    properties["rewardAdCount"] = Ad::AdCountOf(Ad::kReward);
    properties["inAppCount"] = InApp::InAppCount();
    properties["inAppMax"] = revenue.max;
    properties["inAppTotal"] = revenue.total;
    properties["inAppCurrency"] = revenue.currency;
    // Each time is cut to whole UTC days before subtracting, so this counts midnights passed: a
    // first login at 23:00 gives 1 two hours later.
    properties["retentionDay"] = FTime::CurrentTimeMillis() / kDay - firstLogin / kDay;
    // Written last, so a self-defined property replaces a built-in one of the same name.
    for (const auto& [name, value] : SelfDefine::Properties()) properties[name] = value;
}

// Blocks the calling thread until the answer or the timeout, and throws FSdkException without a
// host or on an unsuccessful answer.
ConfigResponse ConfigRequest::Connect() const {
    HttpRequest request;
    request.method = "POST";
    request.url = Host();
    // Tested before the path is added, since afterwards the address would never be empty.
    if (request.url.empty()) throw FSdkException("No configuration gateway is set");
    request.url += kPath;
    request.headers = {{"Content-Type", "application/json"}};
    request.body = JsonUtil::ToJson(*this);
    request.timeoutSeconds = 100;
    const HttpResponse answer = Http::SendAndWait(request);
    if (!answer.IsSuccess()) throw FSdkException(std::to_string(answer.status) + answer.error + answer.body);
    return JsonUtil::FromJson<ConfigResponse>(answer.body);
}

}  // namespace talmo
