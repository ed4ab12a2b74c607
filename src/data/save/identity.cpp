// Who the player is to servers and services: made for a new player, refreshed at every start.
#include "data/ids/build_constant.h"
#include "data/neighbours.h"
#include "data/save/data_manager.h"
#include "data/sdk/f_device_info_repo.h"
#include "engine/core/codec.h"
#include "engine/core/time.h"
#include "engine/picture/frame.h"
#include "foundation/text/characters.h"
#include "foundation/time/system_real_time.h"

namespace talmo {

namespace {
// Three characters or fewer, or "unknown" in any case, count as no answer. So the empty text that
// Ask returns after a failure fails here too and sends the caller to its next source.
bool IsUsable(const std::string& id) { return id.size() > 3 && UpperCase(id) != "UNKNOWN"; }

// A failure of the phone's services counts as no answer.
std::string Ask(const Hook<std::string()>& service) {
    try {
        return service();
    } catch (const std::exception& error) {
        Log::Warning(std::string("The device does not tell its id: ") + error.what());
        return "";
    }
}
}  // namespace

// The sources are tried in order, each only if the one before gave nothing usable. The last one
// needs neither of the two services, but its result isn't checked again.
std::string DataManager::DeviceUniqueIdentifier() {
    std::string id = Ask(FDeviceInfoRepo::androidId);
    if (!IsUsable(id)) id = Ask(FDeviceInfoRepo::playServicesAdvertisingId);
    if (!IsUsable(id)) id = CreateUniqueString();
    return id;
}

// Nothing random goes in: the same model and system text give the same 40 hex digits at each call.
std::string DataManager::CreateUniqueString() {
    return Codec::Sha1Hex(FDeviceInfoRepo::DeviceModel() + "Handheld" + FDeviceInfoRepo::DeviceOs());
}

// Seven characters, one draw each. DataNewUser puts "Player_" before them, so a display name has
// 14.
std::string DataManager::GenerateUserName() {
    constexpr std::string_view letters = "0123456789abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ";
    std::string name;
    for (int i = 0; i < 7; ++i) name += letters[Random::Range(0, int(letters.size()))];
    return name;
}

std::string DataManager::GetUserId() { return FDeviceInfoRepo::DeviceId(); }
std::string DataManager::GetAdvertisingID() { return Insights::advertisingId(); }

DeviceInfo DataManager::GetDeviceInfo() {
    DeviceInfo info;
    info.deviceModel = FDeviceInfoRepo::DeviceModel();
    info.operatingSystem = FDeviceInfoRepo::DeviceOs();
    info.systemLanguage = FDeviceInfoRepo::Language();
    info.systemLanguageISO = FDeviceInfoRepo::LanguageIso();
    const Vec2 size = Frame::Size();
    // Fractions are cut off, so a frame of 1080.0 by 2400.0 gives "1080x2400".
    info.resolution = std::to_string(int(size.x)) + 'x' + std::to_string(int(size.y));
    info.deviceMemory = FDeviceInfoRepo::DeviceMemory();
    info.graphicsMemorySize = FDeviceInfoRepo::GraphicsMemory();
    info.platform = FDeviceInfoRepo::Platform();
    return info;
}

ApkInfo DataManager::GetApkInfo() {
    ApkInfo info;
    info.app_version = BuildConstant::AppVersion;
    info.app_version_int = BuildConstant::BUNDLE_VER_INT();
    info.package_name = BuildConstant::PackageName;
    info.last_version_of_level = info.original_version_of_level = BuildConstant::versionOfLevel;
    return info;
}

// Works on a copy of what the record knows and changes only that, so a service without an answer
// leaves the known value in place. UpdateThirdPartyData relies on this to compare old with new.
ThirdPartyData DataManager::GetThirdPartyData() {
    ThirdPartyData data = ThirdParty();
    try {
        // A service that hasn't started knows nothing yet.
        if (std::string token = Insights::pushToken(); !token.empty()) data.firebase_data.token = std::move(token);
        // Attribution equal to a default-made one means that nothing is known yet. Anything else
        // replaces the whole block, so a campaign id that the new block lacks has to be fetched
        // back from the record.
        const AppsFlyerData nothing, known = Insights::attribution();
        if (!EqualValues(TypeOf<AppsFlyerData>(), &known, &nothing)) data.appsflyer_data = known;
        std::string& campaign = data.appsflyer_data.appsflyerCampaignID;
        if (campaign.empty()) campaign = ThirdParty().appsflyer_data.appsflyerCampaignID;
    } catch (const std::exception& error) {
        Log::Error(std::string("Attribution values can't be read: ") + error.what());
        data = {};
        data.firebase_data.token = std::string("Error:") + error.what();
    }
    return data;
}

// Returns false without saving when nothing differs; a caller that needs a save then does it
// itself, as RefreshIdentity does.
bool DataManager::UpdateThirdPartyData() {
    const ThirdPartyData data = GetThirdPartyData();
    if (EqualValues(TypeOf<ThirdPartyData>(), &data, &ThirdParty())) return false;
    ThirdParty() = data;
    SaveData_Local(false);  // each device has its own, whichever record it goes on with
    // The save above leaves the sequence as it was, so this flag is what tells that the server
    // lacks the new values.
    hasChange_ = true;
    PushLastSaves();  // the next login wouldn't ask for what doesn't count
    return true;
}

// Only builds the record and hands it back. The attribution part starts from the current record,
// through GetThirdPartyData, so what is known there passes to the new player.
ClientData DataManager::DataNewUser() {
    talmo::ClientData data = talmo::ClientData::Empty();
    data.userData->device_id = DeviceUniqueIdentifier();
    data.userData->displayName = "Player_" + GenerateUserName();
    data.userData->advertising_id = GetAdvertisingID();
    data.userData->bigdata_device_id = GetUserId();
    data.userData->created_date = SystemRealTime::DateTimeNow().Ticks();
    *data.deviceInfo = GetDeviceInfo();
    *data.apkInfo = GetApkInfo();
    *data.thirdPartyData = GetThirdPartyData();
    return data;
}

void DataManager::RefreshIdentity() {
    // Who only opens the app must not win over a device on which he played: the server hears of this, but it doesn't count.
    const auto refresh = [this](std::string& known, std::string now) { hasChange_ |= std::exchange(known, now) != now; };
    UserData& user = User();
    if (user.bigdata_device_id.empty()) refresh(user.uuid, GetUserId());
    // Asked only while the record has none. Another empty answer changes nothing and sets no flag,
    // so the next start asks again.
    if (user.advertising_id.empty()) refresh(user.advertising_id, GetAdvertisingID());
    // A different model shows that the record was last described by another phone; an empty
    // platform, that it was never fully described.
    if (record_.deviceInfo->platform.empty() || record_.deviceInfo->deviceModel != FDeviceInfoRepo::DeviceModel()) {
        *record_.deviceInfo = GetDeviceInfo();
        hasChange_ = true;
    }
    if (record_.apkInfo->app_version != BuildConstant::AppVersion) {
        *record_.apkInfo = GetApkInfo();
        hasChange_ = true;
    }
    const ThirdPartyData& known = ThirdParty();
    const bool isComplete = !known.firebase_data.token.empty() && !known.appsflyer_data.appsflyer_id.empty();
    // Ends in one local save on either path: UpdateThirdPartyData saves if it returns true,
    // otherwise the save here keeps what was refreshed above. With both token and attribution id
    // known, the services aren't asked at all.
    if (isComplete || !UpdateThirdPartyData()) SaveData_Local(false);
}

// Zero means not set. The date is then filled in through the reference, so later calls return the
// same one, but it reaches the device only with the next save.
std::int64_t DataManager::CreatedDate() {
    std::int64_t& date = User().created_date;
    if (date == 0) date = SystemRealTime::DateTimeNow().Ticks();
    return date;
}

}  // namespace talmo
