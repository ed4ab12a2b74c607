#include "engine/core/threads.h"
#include "services/ads/native/zorin_ad.h"
#include "services/ads/network/stand_in_ad.h"

namespace talmo {
namespace {

class StandInNative : public ZorinAd {
public:
    void LoadNativeAd(OnLoaded onLoaded, std::function<void(const Payment&)>) override {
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
        page_->OnClosed.Add([onCompleted = std::move(onCompleted)] { MainThread::Post([=] { onCompleted(""); }); });
    }
    bool IsOnScreen() const override { return page_ && page_->Owner().IsActive(); }

private:
    bool isReady_ = false;
    Ref<StandInAd> page_;
    std::shared_ptr<int> alive_ = std::make_shared<int>();
};

}  // namespace

std::shared_ptr<ZorinAd> ZorinAd::Create(const ZorinAdRequest&) { return std::make_shared<StandInNative>(); }

}  // namespace talmo
