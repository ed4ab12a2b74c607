#pragma once
// An ad in the publisher's own form, shown after one of the network. Only phones have a module for them; elsewhere a
// stand-in can be switched on in the configuration.
#include <functional>
#include <memory>

#include "engine/core/type.h"

namespace talmo {

ENUM(ZorinNativeAdType, Native, NativeFakeClose, NativeCountdown, Collapsible)
ENUM(ZorinNativeAdRatio, Any, Landscape, Portrait, Square)
ENUM(ZorinOverlayPosition, TopRight, TopLeft, BottomLeft, BottomRight)

struct ZorinAdRequest {
    ZorinNativeAdType type = ZorinNativeAdType::Native;
    ZorinNativeAdRatio ratio = ZorinNativeAdRatio::Any;
    std::string adUnitId;
    int countDownSec = 0;                // before the close button shows
    std::int64_t delayForCountDown = 0;
    int styleIndex = 2;                  // one of four layouts
    ZorinOverlayPosition openStorePosition = ZorinOverlayPosition::TopRight;
    ZorinOverlayPosition closePosition = ZorinOverlayPosition::TopRight;
};

// One ad. Its callbacks come on the main thread and never inside the call that asked for them.
class ZorinAd {
public:
    struct Payment {
        std::string source, adUnitId;
        std::int64_t valueMicros = 0;
        std::string currency;
    };
    using OnLoaded = std::function<void(int errorCode, const std::string& message)>;
    using OnCompleted = std::function<void(const std::string& message)>;  // empty when it closed normally

    virtual ~ZorinAd() = default;
    virtual void LoadNativeAd(OnLoaded onLoaded, std::function<void(const Payment&)> onPaid) = 0;
    virtual bool IsNativeAdReady() const = 0;
    virtual void ShowNativeAd(OnCompleted onCompleted) = 0;
    virtual bool IsOnScreen() const = 0;  // a phone may drop its view while the app is in the background

    static std::shared_ptr<ZorinAd> Create(const ZorinAdRequest& request);
};

}  // namespace talmo
