/*
 * Runs the consent steps at the start: wait for the configuration if need be, forget an old choice
 * if told to, then ask by form or go straight on. The caller's Steps are called back along the
 * way, with the network's consent set before the network is initialized.
 */
#include "services/start/consent.h"

#include "engine/core/files.h"
#include "engine/core/time.h"
#include "foundation/sdk/f_game_obj.h"

namespace talmo {

DESCRIBE(PopupConsent)
namespace {

// The standard text in which a form leaves the choices; this is the number of the ad network in it.
void TellNetwork(const OrlekUMP::Steps& steps) {
    steps.onSetNetworkConsent(Preferences::GetText("IABTCF_AddtlConsent").find("2878") != std::string::npos);
}

// The steps are shared because the service may call back long after this has returned.
void Ask(std::shared_ptr<const OrlekUMP::Steps> steps, ConfigResult wanted) {
    const bool asksByForm = wanted != ConfigResult::MediationWithoutCmp;
    const auto end = [=](const std::string& error) {
        // Without a form the consent was already set to true by AskWhenConfigured; reading the
        // stored text here would overwrite that.
        if (asksByForm) TellNetwork(*steps);
        // Comes after a failure as well.
        steps->onShowPopupATT();
        if (!error.empty()) Log::Warning("The consent form failed: " + error);
    };
    ConsentService::update([=](const std::string& updateError) {
        if (!updateError.empty()) return end(updateError);
        ConsentService::showFormIfRequired([=](const std::string& error) {
            end(error);
            // After an error the network isn't initialized from here.
            if (error.empty() && ConsentService::canRequestAds()) steps->onInitializeNetwork();
        });
    });
}

Task AskWhenConfigured(std::shared_ptr<const OrlekUMP::Steps> steps) {
    // Only the first start has no configuration yet.
    if (Preferences::GetInt("f_is_first_open", 1)) {
        // Waits 5 seconds at most, in unscaled time so that the game's speed doesn't matter; then
        // it goes on with the values there are.
        const double end = Time::UnscaledNow() + 5;
        while (!OrlekConfig::GetConfigSuccess() && Time::UnscaledNow() < end) co_await NextFrame();
        // Set after the wait: a first run that is cut off during it will wait again.
        Preferences::SetInt("f_is_first_open", 0);
    }
    const auto& config = OrlekConfig::Instance<OrlekUMPConfig>();
    const ConfigResult wanted = ConfigResult(config.f_ump_consent);
    if (config.f_reset_cmp && !Preferences::Has("f_reset_cmp")) {
        // The key marks the reset as done, so later starts keep the new choice.
        Preferences::SetInt("f_reset_cmp", 1);
        ConsentService::reset();
    }
    if (wanted == ConfigResult::None || wanted == ConfigResult::MediationWithoutCmp) steps->onSetNetworkConsent(true);
    if (wanted != ConfigResult::None) {
        Ask(steps, wanted);
    } else {
        steps->onInitializeNetwork();
        steps->onShowPopupATT();
    }
}

}  // namespace

void OrlekUMP::ShowConsentForm(Steps steps) {
    FGameObj::Instance().StartTask(AskWhenConfigured(std::make_shared<const Steps>(std::move(steps))));
}

}  // namespace talmo
