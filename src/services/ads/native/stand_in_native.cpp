/*
 * Stands in for a native ad without asking a network: a load succeeds once its posted task runs,
 * and a show opens a StandInAd page whose closing completes it.
 */
#include "engine/core/threads.h"
#include "services/ads/native/zorin_ad.h"
#include "services/ads/network/stand_in_ad.h"

namespace talmo {
namespace {

class StandInNative : public ZorinAd {
public:
    explicit StandInNative(const std::string& adUnitId) : payment_{"Stand-in", adUnitId, 1500, "USD"} {}

    void LoadNativeAd(OnLoaded onLoaded, std::function<void(const Payment&)> onPaid) override {
        onPaid_ = std::move(onPaid);
        // Posting keeps onLoaded from running inside this call. The ad may be destroyed before the
        // task runs, so the weak pointer is checked before any member is touched.
        MainThread::Post([this, loading = std::weak_ptr(alive_), onLoaded = std::move(onLoaded)] {
            if (loading.expired()) return;
            isReady_ = true;
            onLoaded(0, "");
        });
    }
    bool IsNativeAdReady() const override { return isReady_; }
    void ShowNativeAd(OnCompleted onCompleted) override {
        isReady_ = false;
        page_ = &StandInAd::Open(false);
        // Only the callback is captured, not the ad, so closing the page still reports after the
        // ad has been released.
        page_->OnClosed.Add([onCompleted = std::move(onCompleted)] { MainThread::Post([=] { onCompleted(""); }); });
        // The exchange reports the payment at most once per load.
        if (const auto onPaid = std::exchange(onPaid_, {})) MainThread::Post([onPaid, paid = payment_] { onPaid(paid); });
    }
    bool IsOnScreen() const override { return page_ && page_->Owner().IsActive(); }

private:
    Payment payment_;
    std::function<void(const Payment&)> onPaid_;
    bool isReady_ = false;
    Ref<StandInAd> page_;
    std::shared_ptr<int> alive_ = std::make_shared<int>();
};

}  // namespace

std::shared_ptr<ZorinAd> ZorinAd::Create(const ZorinAdRequest& request) {
    return std::make_shared<StandInNative>(request.adUnitId);
}

}  // namespace talmo
