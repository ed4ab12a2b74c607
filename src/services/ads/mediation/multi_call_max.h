#pragma once
// Several ad units, the floors, serve one kind of ad: each asks for another price. All are kept loaded, and the one that
// brings most is shown.
#include "data/config/orlek_config.h"
#include "services/ads/network/ad_network.h"
#include "services/analytics/logs.h"

namespace talmo {

// prefix_unit_retries_delay|...: after a failed load the floor waits the retries' seconds, one after the other, then
// always the last; the delay is that of its first load. A single negative retry switches the floor off.
std::string DefaultFloors(std::string_view kind);

struct MultiCallMaxConfig : OrlekConfig {
    RECORD(MultiCallMaxConfig)
    FIELD(std::string, moMulInterstitialAdunitVer3Android) = DefaultFloors("interstitial");
    FIELD(std::string, moMulRewardedAdunitVer3Android) = DefaultFloors("rewarded");
    FIELD(bool, moMulEnableLog) = true;
};

struct MultiCallMaxLog : BaseOrlekLog {
    ANALYTICS_RECORD(MultiCallMaxLog, BaseOrlekLog, "f_sdk_mo_multiple_floor_adunit")
    FIELD(std::string, eventName);
    FIELD(int, loadTimes) = 1;
    FIELD(AdType, adType) = AdType::Interstitial;
    FIELD(std::string, adWhere);
    FIELD(std::string, networkName) = "Unknown";
    FIELD(std::string, mediation) = "MAX";
    FIELD(double, revenue) = 0;
    FIELD(std::optional<std::string>, errorMess);
    FIELD(std::string, adUnitId);
    FIELD(std::string, floor);
    FIELD(double, loadingTime) = 0;  // seconds
};

class MultiCallMax {
public:
    MultiCallMax();  // as the configuration says at that time

    void CallBeforeInit();  // the network keeps from loading by itself
    void CallAfterInit();
    std::vector<std::string> GetInitParams() const;  // all units

    // Interstitial or Rewarded.
    void Load(AdFormat format);
    bool IsReady(AdFormat format) const;
    bool Show(AdFormat format, const std::string& where = "");  // false: nothing to show, and a load has begun

private:
    struct AdTypeMultiCall {
        std::string unit, prefix;
        std::vector<int> listTimeRetry;
        float delayTime = 0;
        int countLoadAttempt = 0;  // since the last success
        double timeLoad = 0;
        bool isWaiting = false;
        double eCpm = 0;

        bool IsOff() const { return listTimeRetry.size() == 1 && listTimeRetry[0] < 0; }
        int RetrySeconds() const;
    };
    using Floors = std::vector<AdTypeMultiCall>;

    static Floors Read(const std::string& table);
    Floors& Of(AdFormat format) { return format == AdFormat::Rewarded ? rewarded_ : interstitial_; }
    const Floors& Of(AdFormat format) const { return const_cast<MultiCallMax*>(this)->Of(format); }
    AdTypeMultiCall* Find(AdFormat format, const std::string& unit);
    void Listen(AdFormat format);
    void OnLoadFailed(AdFormat format, const std::string& unit, const std::string& message);
    void LoadFloor(AdFormat format, const std::string& unit);
    void LoadLater(AdFormat format, const std::string& unit, double seconds);
    void LogToServer(const char* eventName, AdFormat format, const std::string& unit, const AdOffer* ad,
                     const std::string* error = nullptr, int loadTimes = 1, double loadingTime = 0) const;

    Floors interstitial_, rewarded_;
    bool enableLog_;
    std::shared_ptr<int> alive_ = std::make_shared<int>();  // loads that wait end with it
};

}  // namespace talmo
