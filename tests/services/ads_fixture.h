/*
 * Gives the ad tests a network worked by hand and a player at level 6 to show ads to. Start()
 * configures two interstitial and two rewarded units, brings up the mediation and reports the
 * network as started. From then on the mediation calls Load and Show, and TestNetwork answers
 * through the signals of the format within the same call. A displayed ad stays open until the test
 * calls Earn() or Close(), which speak for the last ad shown. Faults meant for the first loads
 * have to be set before Start().
 */
#pragma once
#include "../data/player_fixture.h"

#include <set>

#include "foundation/sdk/f_data_pool.h"
#include "services/ads/ads_manager.h"
#include "services/ads/mediation/orlek_mediation.h"
#include "services/ads/native/ad_overlay.h"
#include "services/ads/network/ad_network.h"

namespace talmo {

// A network that does what the test says. Each unit loads at once unless it is told otherwise.
struct TestNetwork : AdNetwork {
    std::map<std::string, double> revenues;  // by unit; 0.01 where none is set
    std::set<std::string> empty, throwing;   // units without an ad; those whose load fails outright
    bool isBroken = false;                   // can't show what it has
    bool isSilent = false;                   // shows nothing and doesn't say so
    std::vector<std::pair<std::string, double>> loads;  // with their time
    std::set<std::string> ready;
    // Kept even when showing fails or stays silent, so a test can still send signals for that ad
    // later.
    AdOffer shown;

    void SetExtraParameter(const std::string&, const std::string&) override {}
    void SetUserId(const std::string&) override {}
    void SetSdkKey(const std::string&) override {}
    void Start(const std::vector<std::string>&) override {}
    void Load(AdFormat format, const std::string& unit) override {
        // Noted before anything can fail, so attempts that throw or find no ad are in the list
        // too.
        loads.emplace_back(unit, Time::UnscaledNow());
        if (throwing.contains(unit)) throw std::runtime_error("out of order");
        if (empty.contains(unit)) return Of(format).loadFailed(unit, {"No fill", "none"});
        // The unit counts as ready before the signal goes out, so a listener that asks IsReady at
        // once gets the right answer.
        ready.insert(unit);
        Of(format).loaded(Offer(format, unit));
    }
    bool IsReady(AdFormat, const std::string& unit) const override { return ready.contains(unit); }
    void Show(AdFormat format, const std::string& unit, const std::string& placement) override {
        // Showing uses the ad up, even when it then fails or stays silent. The unit has to be
        // loaded again before it is ready.
        ready.erase(unit);
        shown = Offer(format, unit);
        shown.placement = placement;
        if (isSilent) return;
        if (isBroken) return Of(format).displayFailed(shown, {"Broken", "broken"});
        Of(format).displayed(shown);
        Of(format).revenuePaid(shown);
    }
    void CreateBanner(const std::string& unit, bool) override { Load(AdFormat::Banner, unit); }
    void ShowBanner() override { isBannerShown = true; }
    void HideBanner() override { isBannerShown = false; }
    void DestroyBanner() override {}
    bool isBannerShown = false;

    void Earn() { Of(shown.format).rewardReceived(shown); }
    void Close() { Of(shown.format).hidden(shown); }

private:
    AdOffer Offer(AdFormat format, const std::string& unit) const {
        AdOffer offer;
        offer.format = format;
        offer.adUnitId = unit;
        offer.networkName = "Test";
        const auto known = revenues.find(unit);
        offer.revenue = known == revenues.end() ? 0.01 : known->second;
        return offer;
    }
};

struct AdsTest : PlayerTest {
    AdsTest() {
        // The network is a member with an initializer, so it exists before this body runs and can
        // be handed over here.
        AdNetwork::Use(network);
        Player().Game().level = 6;
        Preferences::SetInt("RemoveAds", 0);
        FDataPool::Instance().Save("f_remove_ads_mediation", true);
    }
    // The mediation, the overlay and the time scale outlive the test. One that ends with an ad
    // still open would leave the scale at 0, and time would stand still for the next.
    ~AdsTest() override {
        OrlekMediation::Stop();
        ZorinAdOverlay::Hide();
        Time::SetScale(1);
    }
    void Start(Value::Map config = {}) {
        // These two keys replace whatever the caller passed under them, so the units are always ia
        // and ib, ra and rb. The numbers after a name include its waits between failed loads in
        // seconds, 10 and then 20 for ra.
        config["moMulInterstitialAdunitVer3Android"] = "a_ia_10,20_0|b_ib_5_0";
        config["moMulRewardedAdunitVer3Android"] = "a_ra_10,20_0|b_rb_5_0";
        Configure(config);
        OrlekMediation::InitCore();
        // TestNetwork's own Start() does nothing, so the test reports the start itself. It must
        // come after InitCore(), and the short run lets the first loads happen.
        network->OnStarted();
        Run(0.2);
    }
    std::shared_ptr<TestNetwork> network = std::make_shared<TestNetwork>();
};

}  // namespace talmo
