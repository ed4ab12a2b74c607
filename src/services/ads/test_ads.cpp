// For developers: ./play --show gallery/ads
#include "engine/ui/text.h"
#include "services/ads/mediation/orlek_mediation.h"

namespace talmo {

class TestAds : public Component {
    COMPONENT(TestAds, Component);
    FIELD(Ref<Text>, told);

    void ButtonShowInterstitial() {
        OrlekMediation::ShowInterstitial(Tell("Closed"), Tell("Nothing to show"), "", 0);
    }
    void ButtonShowRewarded() {
        OrlekMediation::ShowRewardedVideo(Tell("Earned"), Tell("Nothing to show"), {}, "", 0);
    }
    OPERATION(ButtonShowInterstitial);
    OPERATION(ButtonShowRewarded);

protected:
    void OnStart() override {
        OrlekMediation::InitCore();
        StartTask(WaitForAds());
    }

private:
    Task WaitForAds() {
        // Both kinds must be ready at the same time; while either is missing, the text stays as it
        // was.
        co_await Until([] { return OrlekMediation::IsInterstitialReady() && OrlekMediation::IsRewardedVideoReady(); });
        told->text = "Ready";
    }
    // Makes a callback that writes to the label. An ad can end after this screen has gone, hence
    // the check of the label. Only the pointer to the text is kept, so pass a literal.
    std::function<void()> Tell(const char* what) {
        return [label = told, what] { if (label) label->text = what; };
    }
};
DESCRIBE(TestAds)

}  // namespace talmo
