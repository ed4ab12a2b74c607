#pragma once
// What the game needs of a network that sells ads. Nobody but the mediation talks to it.
#include <memory>

#include "engine/core/signal.h"

namespace talmo {

ENUM(AdFormat, Banner, Interstitial, Rewarded, AppOpen)

// What the network tells of an ad.
struct AdOffer {
    AdFormat format = AdFormat::Banner;
    std::string adUnitId;
    std::string networkName, networkPlacement, placement, creativeId;
    double revenue = 0;  // dollars that one showing brings
    std::string revenuePrecision;
};

struct AdFailure {
    std::string message, description;
};

class AdNetwork {
public:
    virtual ~AdNetwork() = default;

    virtual void SetExtraParameter(const std::string& name, const std::string& value) = 0;
    virtual void SetUserId(const std::string& id) = 0;
    virtual void SetSdkKey(const std::string& key) = 0;
    virtual void Start(const std::vector<std::string>& adUnitIds) = 0;
    Signal<> OnStarted;

    // Every load ends in `loaded` or `loadFailed`, every show in `hidden` or `displayFailed`.
    virtual void Load(AdFormat format, const std::string& adUnitId) = 0;
    virtual bool IsReady(AdFormat format, const std::string& adUnitId) const = 0;
    virtual void Show(AdFormat format, const std::string& adUnitId, const std::string& placement) = 0;

    virtual void CreateBanner(const std::string& adUnitId, bool atTop) = 0;  // and loads it
    virtual void ShowBanner() = 0;
    virtual void HideBanner() = 0;
    virtual void DestroyBanner() = 0;

    // On the main thread.
    struct Events {
        Signal<const AdOffer&> loaded, displayed, clicked, hidden, revenuePaid, rewardReceived, expanded, collapsed;
        Signal<const std::string&, const AdFailure&> loadFailed;  // which ad unit
        Signal<const AdOffer&, const AdFailure&> displayFailed;
    };
    Events& Of(AdFormat format) { return events_[std::size_t(format)]; }

    static AdNetwork& Instance();
    static void Use(std::shared_ptr<AdNetwork> network);  // none: the one of this platform

private:
    Events events_[4];
};

}  // namespace talmo
