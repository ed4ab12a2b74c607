#pragma once
// Asks a player for his consent to personal ads where the configuration wants it. The form is a service of the phone;
// without one nothing has to be asked.
#include <functional>
#include <string>

#include "data/config/orlek_config.h"
#include "engine/core/hook.h"
#include "foundation/singletons/singleton.h"

namespace talmo {

ENUM(ConfigResult, None, MediationWithoutCmp, MediationWithCmp)

struct OrlekUMPConfig : OrlekConfig {
    RECORD(OrlekUMPConfig)
    FIELD(int, f_ump_consent) = 0;     // a ConfigResult
    FIELD(bool, f_reset_cmp) = false;  // forgets what was chosen, once an installation
};

namespace ConsentService {
using Done = std::function<void(const std::string& error)>;  // empty when all went well
inline Hook<void()> reset{"ConsentService::reset"};
inline Hook<void(Done)> update{"ConsentService::update", [](Done done) { done(""); }};
inline Hook<void(Done)> showFormIfRequired{"ConsentService::showFormIfRequired", [](Done done) { done(""); }};
inline Hook<bool()> canRequestAds{"ConsentService::canRequestAds", [] { return true; }};
}  // namespace ConsentService

namespace OrlekUMP {
struct Steps {
    std::function<void(bool agreed)> onSetNetworkConsent = [](bool) {};
    std::function<void()> onInitializeNetwork = [] {};
    std::function<void()> onShowPopupATT = [] {};
};
void ShowConsentForm(Steps steps);
}  // namespace OrlekUMP

class PopupConsent : public SingletonDontDestroy<PopupConsent> {
    COMPONENT(PopupConsent, SingletonDontDestroy<PopupConsent>);

protected:
    void OnStart() override { OrlekUMP::ShowConsentForm({}); }
};

}  // namespace talmo
