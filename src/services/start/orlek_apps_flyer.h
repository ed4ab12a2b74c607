#pragma once
// What brought the player here: the campaign that the attribution service names after an installation.
#include "data/save/client_data.h"
#include "foundation/singletons/singleton.h"

namespace talmo {

class OrlekAppsFlyer : public SingletonDontDestroy<OrlekAppsFlyer> {
    COMPONENT(OrlekAppsFlyer, SingletonDontDestroy<OrlekAppsFlyer>);

    static const AppsFlyerData& Data() { return data_; }  // empty texts until it is known

    static inline Signal<> onReady;  // the last known campaign has been read

    static void StartSDK();  // once ads can show
    static void onConversionDataSuccess(const std::string& conversionData);  // JSON
    static void SetAppsflyerID(std::string id);  // of this installation

protected:
    void OnCreate() override;

private:
    static bool UpdateConvrersionData(const std::string& conversionData);
    static inline AppsFlyerData data_;
};

}  // namespace talmo
