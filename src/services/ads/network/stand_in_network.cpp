// Stands in for a network that sells ads: every unit brings one after a moment. A play script can spoil it:
//     ads Empty
#include <map>

#include "engine/core/templates.h"
#include "engine/script/play_script.h"
#include "engine/script/state.h"
#include "foundation/sdk/f_game_obj.h"
#include "services/ads/network/ad_network.h"
#include "services/ads/network/stand_in_ad.h"

namespace talmo {

ENUM(AdWeather, Fine, Late, Empty, Broken)  // answers after 10 s; has nothing to show; can't show what it has

namespace {

AdWeather weather = AdWeather::Fine;
int shown = 0;

class StandInNetwork : public AdNetwork {
public:
    void SetExtraParameter(const std::string&, const std::string&) override {}
    void SetUserId(const std::string&) override {}
    void SetSdkKey(const std::string&) override {}
    void Start(const std::vector<std::string>&) override { FGameObj::Instance().StartTask(Answer()); }

    void Load(AdFormat format, const std::string& adUnitId) override {
        FGameObj::Instance().StartTask(AnswerLoad(format, adUnitId));
    }
    bool IsReady(AdFormat, const std::string& adUnitId) const override { return loaded_.contains(adUnitId); }
    void Show(AdFormat format, const std::string& adUnitId, const std::string& placement) override;

    void CreateBanner(const std::string& adUnitId, bool atTop) override;
    void ShowBanner() override { if (banner_) banner_->SetActive(true); }
    void HideBanner() override { if (banner_) banner_->SetActive(false); }
    void DestroyBanner() override { if (banner_) Destroy(banner_.Get()); }

private:
    Task Answer() {
        co_await RealSeconds(0.2);
        OnStarted();
    }
    Task AnswerLoad(AdFormat format, std::string adUnitId);
    static AdOffer Offer(AdFormat format, const std::string& adUnitId);

    std::map<std::string, AdOffer> loaded_;
    Ref<GameObject> banner_;
};

AdOffer StandInNetwork::Offer(AdFormat format, const std::string& adUnitId) {
    AdOffer offer;
    offer.format = format;
    offer.adUnitId = adUnitId;
    offer.networkName = "Stand-in";
    offer.creativeId = "shop";
    offer.revenue = 0.002 + 0.001 * double(std::hash<std::string>()(adUnitId) % 10);
    offer.revenuePrecision = "exact";
    return offer;
}

Task StandInNetwork::AnswerLoad(AdFormat format, std::string adUnitId) {
    co_await RealSeconds(weather == AdWeather::Late ? 10 : 0.3);
    if (weather == AdWeather::Empty) {
        Of(format).loadFailed(adUnitId, {"No fill", "nothing_to_show"});
        co_return;
    }
    loaded_[adUnitId] = Offer(format, adUnitId);
    Of(format).loaded(loaded_[adUnitId]);
}

void StandInNetwork::Show(AdFormat format, const std::string& adUnitId, const std::string& placement) {
    AdOffer offer = std::exchange(loaded_[adUnitId], {});
    loaded_.erase(adUnitId);
    offer.placement = placement;
    Events& events = Of(format);
    if (weather == AdWeather::Broken || offer.adUnitId.empty())
        return events.displayFailed(offer, {"The ad can't be shown", "broken_ad"});
    StandInAd& ad = StandInAd::Open(format == AdFormat::Rewarded);
    ad.OnEarned.Add([&events, offer] { events.rewardReceived(offer); });
    ad.OnClicked.Add([&events, offer] { events.clicked(offer); });
    ad.OnClosed.Add([&events, offer] { events.hidden(offer); });
    ++shown;
    events.displayed(offer);
    events.revenuePaid(offer);
}

void StandInNetwork::CreateBanner(const std::string& adUnitId, bool) {
    DestroyBanner();
    banner_ = Templates::Create("ads/banner");
    banner_->SetActive(false);
    KeepAcrossScenes(*banner_);
    Load(AdFormat::Banner, adUnitId);
}

std::shared_ptr<AdNetwork>& Current() {
    static std::shared_ptr<AdNetwork> current = std::make_shared<StandInNetwork>();
    return current;
}

const StateValue ads("ads", [] { return Value(shown); });
const ScriptStep setWeather("ads $weather", [](ScriptWords words) -> Task {
    const auto wanted = ParseEnum<AdWeather>(words.Text(0));
    if (!wanted) throw ScriptFailure("it can be " + std::string(TypeOf<AdWeather>().enumText));
    weather = *wanted;
    co_return;
});

}  // namespace

AdNetwork& AdNetwork::Instance() { return *Current(); }
void AdNetwork::Use(std::shared_ptr<AdNetwork> network) {
    Current() = network ? std::move(network) : std::make_shared<StandInNetwork>();
}

}  // namespace talmo
