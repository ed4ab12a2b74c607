#include "services/ads/mediation/orlek_mediation.h"

#include "services/ads/network/ad_network.h"

namespace talmo::OrlekMediation {
namespace {

struct Pending {
    Action earned, failed, hidden;
};

// One ad unit a format, loaded again after each show.
class Unit {
public:
    Unit(AdFormat format, std::string id) : format_(format), id_(std::move(id)) {
        AdNetwork::Events& events = AdNetwork::Instance().Of(format);
        events.rewardReceived.Add([this](const AdOffer&) { if (auto call = std::exchange(pending_.earned, {})) call(); });
        events.hidden.Add([this](const AdOffer&) { End(pending_.hidden); });
        events.displayFailed.Add([this](const AdOffer&, const AdFailure&) { End(pending_.failed); });
        Load();
    }
    bool IsReady() const { return AdNetwork::Instance().IsReady(format_, id_); }
    void Show(Pending pending, const std::string& where) {
        if (!IsReady()) return pending.failed();
        pending_ = std::move(pending);
        AdNetwork::Instance().Show(format_, id_, where);
    }

private:
    void Load() { AdNetwork::Instance().Load(format_, id_); }
    void End(Action& action) {
        const Action call = std::exchange(action, {});
        pending_ = {};
        Load();
        if (call) call();
    }
    AdFormat format_;
    std::string id_;
    Pending pending_;
};

Unit& Interstitial() {
    static Unit unit(AdFormat::Interstitial, "interstitial");
    return unit;
}
Unit& Rewarded() {
    static Unit unit(AdFormat::Rewarded, "rewarded");
    return unit;
}

}  // namespace

void ShowInterstitial(Action onInterstitialClosed, Action onFail, const std::string& where, int) {
    Interstitial().Show({{}, std::move(onFail), std::move(onInterstitialClosed)}, where);
}
bool IsInterstitialReady() { return Interstitial().IsReady(); }

void ShowRewardedVideo(Action onRewardedComplete, Action onFail, Action onHidden, const std::string& where, int) {
    Rewarded().Show({std::move(onRewardedComplete), std::move(onFail), std::move(onHidden)}, where);
}
bool IsRewardedVideoReady() { return Rewarded().IsReady(); }

void ShowBanner() {}
void HideBanner() {}

}  // namespace talmo::OrlekMediation
