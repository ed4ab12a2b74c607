/*
 * Fills the part that analytics records have in common and sends them off. The constructor takes a
 * snapshot: device facts from a Device made once, the rest read anew from the player, config and
 * attribution services. Send then queues the wrapped record with LogSendService, while SendNow
 * posts it on a worker.
 */
#include "services/analytics/basic_log.h"

#include "data/config/orlek_config.h"
#include "data/sdk/f_device_info_repo.h"
#include "data/sdk/f_player_info_repo.h"
#include "engine/core/codec.h"
#include "engine/core/files.h"
#include "engine/core/threads.h"
#include "engine/picture/frame.h"
#include "engine/picture/gpu.h"
#include "foundation/sdk/f_time.h"
#include "foundation/text/split.h"
#include "services/analytics/check_services.h"
#include "services/analytics/f_data.h"
#include "services/analytics/log_send_service.h"
#include "services/analytics/orlek_firebase.h"
#include "services/start/orlek_advertising_id.h"
#include "services/start/orlek_apps_flyer.h"

namespace talmo {
namespace {

// Takes the first "model name" line: "model name : Foo 3000" gives "Foo 3000". A file that can't
// be read counts as empty and gives "Unknown", as does one without such a line.
std::string CpuName() {
    const std::string facts = Files::Read("/proc/cpuinfo").value_or("");
    const std::size_t line = facts.find("model name"), colon = facts.find(": ", line);
    if (line == facts.npos || colon == facts.npos) return "Unknown";
    return facts.substr(colon + 2, facts.find('\n', colon) - colon - 2);
}

// What stays as it is while the game runs.
struct Device {
    std::string appVersion = FDeviceInfoRepo::AppVersion(), id = FDeviceInfoRepo::DeviceId(),
                package = FDeviceInfoRepo::PackageName(), platform = FDeviceInfoRepo::Platform(),
                os = FDeviceInfoRepo::DeviceOs(), name = FDeviceInfoRepo::DeviceName(),
                model = FDeviceInfoRepo::DeviceModel(), cpu = CpuName(), language = FDeviceInfoRepo::Language();
    float dpi = Gpu::ScreenDpi();
    std::string gpu = Gpu::Name();
};

// Turns an empty text into no value, so that the field is left out of the record instead of being
// sent empty.
BasicLog::MaybeText Known(const std::string& text) {
    return text.empty() ? std::nullopt : std::optional(text);
}

}  // namespace

// Runs before the constructor of the derived record, which can therefore already read or overwrite
// these fields.
BasicLog::BasicLog() {
    using namespace FPlayerInfoRepo;
    // Made with the first record and shared by the later ones, which spares them reading the
    // processor file again. A language changed during the run doesn't show up in them.
    static const Device device;
    uuid = Codec::NewGuid();
    // The time when the record is made, not when it is sent, which can be a batch later.
    clientCreateDate = FTime::CurrentTimeMillis();

    appVersion = device.appVersion;
    deviceId = device.id;
    gameId = device.package;
    gameName = "Talmo";
    platform = device.platform;
    deviceOs = device.os;
    deviceName = device.name;
    deviceModel = device.model;
    // Read for each record and not kept in Device, so a new frame size shows from the next record
    // on.
    screenWidth = int(Frame::Size().x);
    screenHeight = int(Frame::Size().y);
    screenDpi = device.dpi;
    deviceGpu = device.gpu;
    deviceCpu = device.cpu;
    language = device.language;

    abTestingValue = OrlekConfig::AbTestingString();
    abTestingVariable = OrlekConfig::RunningAbTesting();
    accountId = AccountID();
    installVersion = InstallVersion();
    installDay = FTime::DateToString(RetentionCheckService::FirstLoginDate());
    retentionDay = RetentionCheckService::Retention();
    level = MaxPassedLevel();
    inAppCount = InApp::InAppCount();
    // Interstitials and rewarded videos only; other formats aren't counted in.
    adCount = Ad::AdCountOf(Ad::kInterstitial) + Ad::AdCountOf(Ad::kReward);
    serverAccountId = FData::ServerAccountId();

    firebaseToken = OrlekFirebase::firebaseToken;
    advertisingId = OrlekAdvertisingId::orlekAdvertisingId;
    const AppsFlyerData& attribution = OrlekAppsFlyer::Data();
    appsflyerId = Known(attribution.appsflyer_id);
    appsflyerAdgroupID = Known(attribution.appsflyerAdgroupID);
    appsflyerOrigCost = Known(attribution.appsflyerOrigCost);
    appsflyerAfCostCurrency = Known(attribution.appsflyerAfCostCurrency);
    // The flags are plain bools and can't be left out as the texts can.
    appsflyerIsFirstLaunch = attribution.appsflyerIsFirstLaunch;
    appsflyerCampaignID = Known(attribution.appsflyerCampaignID);
    appsflyerAfCid = Known(attribution.appsflyerAfCid);
    appsflyerMediaSource = Known(attribution.appsflyerMediaSource);
    appsflyerAdvertisingID = Known(attribution.appsflyerAdvertisingID);
    appsflyerAfStatus = Known(attribution.appsflyerAfStatus);
    appsflyerCostCentsUsd = Known(attribution.appsflyerCostCentsUsd);
    appsflyerAfCostValue = Known(attribution.appsflyerAfCostValue);
    appsflyerAfCostModel = Known(attribution.appsflyerAfCostModel);
    appsflyerAfAD = Known(attribution.appsflyerAfAD);
    appsflyerIsRetargeting = attribution.appsflyerIsRetargeting;
    appsflyerAdgroup = Known(attribution.appsflyerAdgroup);
    appsflyerSiteId = Known(attribution.appsflyerSiteId);
}

void BaseOrlekLog::Send() { LogSendService::Instance().Enqueue(DataWrapper(*this)); }

void BaseOrlekLog::SendNow() {
    // The task holds the wrapper and not this record, which is often a temporary that dies with
    // the statement. The exception ends here because the caller has long gone on.
    Workers::Run([envelope = DataWrapper(*this)] {
        try {
            envelope.Post();
        } catch (const std::exception&) {
        }
    });
}

}  // namespace talmo
