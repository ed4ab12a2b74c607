/*
 * Makes the device's advertising id available to analytics and to the player's properties. Init
 * first takes the id kept from an earlier run, then replaces and stores it if the device names one
 * now.
 */
#include "services/start/orlek_advertising_id.h"

#include "data/neighbours.h"
#include "data/sdk/f_device_info_repo.h"
#include "data/sdk/f_player_info_repo.h"
#include "foundation/sdk/f_data_pool.h"

namespace talmo {
namespace {

constexpr const char* ORLEK_ADVERTISING_ID = "orlek_analytics_advertising_id";

class AdvertisingIdInit : public IFInit {
public:
    Task Init() override {
        std::optional<std::string>& id = OrlekAdvertisingId::orlekAdvertisingId;
        // From here on the optional has a value, if only an empty text.
        id = FDataPool::Instance().GetOrSet(ORLEK_ADVERTISING_ID, std::string());
        const std::string current = FDeviceInfoRepo::playServicesAdvertisingId();
        if (current.empty()) co_return;  // no such service here
        id = current;
        FDataPool::Instance().Save(ORLEK_ADVERTISING_ID, current);
        FPlayerInfoRepo::SelfDefine::AddProperty("advertisingId", current);
    }
};
const bool registered = FGenerics::Register<IFInit, AdvertisingIdInit>(1);
// Asked anew through the function, so it gives an empty text before Init and the current id
// afterwards.
const Fill advertisingId(Insights::advertisingId,
                         [] { return OrlekAdvertisingId::orlekAdvertisingId.value_or(""); });

}  // namespace
}  // namespace talmo
