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

// Late: loads for 10 s. Empty: has nothing to show. Broken: can't show what it has. Silent: never shows it, and says
// nothing. Slow: shows it after 6 s. Tardy: pays the reward a second after the video has closed.
ENUM(AdWeather, Fine, Late, Empty, Broken, Silent, Slow, Tardy)

namespace {

// Load and Show look at it when they run, so a change also spoils an ad that was loaded in fine
// weather.
AdWeather weather = AdWeather::Fine;
// Counts the full-screen ads that opened; banners and failed shows leave it alone.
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
    void ShowBanner() override;
    void HideBanner() override { if (banner_) banner_->SetActive(false); }
    void DestroyBanner() override { if (banner_) Destroy(banner_.Get()); }

private:
    Task Answer() {
        co_await RealSeconds(0.2);
        OnStarted();
    }
    // Takes the id by value: the task outlives the call of Load, and a reference could dangle
    // after the wait.
    Task AnswerLoad(AdFormat format, std::string adUnitId);
    static Task OpenLater(AdOffer offer);
    static void Open(const AdOffer& offer);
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
    // From 0.002 to 0.011 dollars, and the same for a unit throughout a run: a hash that ends in 7
    // gives 0.009.
    offer.revenue = 0.002 + 0.001 * double(std::hash<std::string>()(adUnitId) % 10);
    offer.revenuePrecision = "exact";
    return offer;
}

Task StandInNetwork::AnswerLoad(AdFormat format, std::string adUnitId) {
    co_await RealSeconds(weather == AdWeather::Late ? 10 : 0.3);
    // Read after the wait, so a script that turns to Empty still catches the loads under way. Late
    // is read before it.
    if (weather == AdWeather::Empty) {
        Of(format).loadFailed(adUnitId, {"No fill", "nothing_to_show"});
        co_return;
    }
    // Stored before the signal, so that IsReady already holds for whoever listens to it.
    loaded_[adUnitId] = Offer(format, adUnitId);
    Of(format).loaded(loaded_[adUnitId]);
}

void StandInNetwork::Show(AdFormat format, const std::string& adUnitId, const std::string& placement) {
    // One load serves one showing, whatever comes of it. For a unit that isn't loaded, the
    // brackets make an empty entry, which the erase removes again; its empty adUnitId then leads
    // to displayFailed.
    AdOffer offer = std::exchange(loaded_[adUnitId], {});
    loaded_.erase(adUnitId);
    offer.placement = placement;
    Events& events = Of(format);
    if (weather == AdWeather::Broken || offer.adUnitId.empty())
        return events.displayFailed(offer, {"The ad can't be shown", "broken_ad"});
    // The loaded ad is used up, yet neither hidden nor displayFailed follows, so a caller that
    // waits for one of them needs a time limit of its own.
    if (weather == AdWeather::Silent) return;
    if (weather == AdWeather::Slow) FGameObj::Instance().StartTask(OpenLater(offer));
    else Open(offer);
}

Task StandInNetwork::OpenLater(AdOffer offer) {
    co_await RealSeconds(6);
    Open(offer);
}

// Runs on FGameObj and not on the ad, which is destroyed by the time the reward is due.
Task PayLater(AdOffer offer) {
    co_await RealSeconds(1);
    AdNetwork::Instance().Of(offer.format).rewardReceived(offer);
}

void StandInNetwork::Open(const AdOffer& offer) {
    Events& events = AdNetwork::Instance().Of(offer.format);
    StandInAd& ad = StandInAd::Open(offer.format == AdFormat::Rewarded);
    // In Tardy weather the wait for the closing is only set up once the reward is earned, so an ad
    // closed during the countdown pays nothing in any weather. The reward then comes after hidden,
    // where otherwise it comes before.
    ad.OnEarned.Add([&events, &ad, offer] {
        if (weather != AdWeather::Tardy) events.rewardReceived(offer);
        else ad.OnClosed.Add([offer] { FGameObj::Instance().StartTask(PayLater(offer)); });
    });
    ad.OnClicked.Add([&events, offer] { events.clicked(offer); });
    ad.OnClosed.Add([&events, offer] { events.hidden(offer); });
    ++shown;
    events.displayed(offer);
    events.revenuePaid(offer);
}

void StandInNetwork::CreateBanner(const std::string& adUnitId, bool) {
    // The banner is kept across scenes, so an old one would stay on if it weren't destroyed here.
    // The new one is hidden until ShowBanner.
    DestroyBanner();
    banner_ = Templates::Create("ads/banner");
    banner_->SetActive(false);
    KeepAcrossScenes(*banner_);
    Load(AdFormat::Banner, adUnitId);
}

void StandInNetwork::ShowBanner() {
    // Revenue is paid only when a hidden banner appears: showing it twice pays once, but hiding it
    // in between pays again.
    if (!banner_ || banner_->IsActiveSelf()) return;
    banner_->SetActive(true);
    Of(AdFormat::Banner).revenuePaid(Offer(AdFormat::Banner, "banner"));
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
    // Listeners sit in the network object itself, so those added before a change of network don't
    // hear the new one. Choose the network first, then listen.
    Current() = network ? std::move(network) : std::make_shared<StandInNetwork>();
}

}  // namespace talmo
