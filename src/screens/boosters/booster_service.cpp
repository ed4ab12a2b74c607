/*
 * Looks up a booster's localized name and its description, with the configured duration in seconds
 * put into the text.
 */
#include "screens/boosters/booster_service.h"

#include "app/localization/texts.h"
#include "data/config/game_config_service.h"

namespace talmo {

BoosterService::BoosterInfo BoosterService::GetInfo(Booster_PowerUp_Type type) {
    namespace Item = ZeroZuzirizo_Item;
    // A booster without a configured duration reads as 0 seconds.
    const int seconds = GameConfigService::BoosterDuration(type).value_or(0);
    switch (type) {
        case Booster_PowerUp_Type::SizeUp: return {Item::SizeUp(), Item::SizeUpDes(seconds)};
        case Booster_PowerUp_Type::Magnet: return {Item::Magnet(), Item::MagnetDes(seconds)};
        case Booster_PowerUp_Type::Compass: return {Item::Compass(), Item::CompassDes(seconds)};
        case Booster_PowerUp_Type::Freeze: return {Item::Freeze(), Item::FreezeDes(seconds)};
        case Booster_PowerUp_Type::SpeedUp: return {Item::SpeedUp(), Item::SpeedUpDes(seconds)};
        case Booster_PowerUp_Type::Lightning: return {Item::Lightning(), Item::LightningDes(seconds)};
        case Booster_PowerUp_Type::Chrono: return {Item::Chrono(), Item::ChronoDes(seconds)};
        case Booster_PowerUp_Type::None: break;
    }
    // None, or a value outside the enum, ends here with default texts; the switch has no default,
    // so a compiler can warn when a new type is left out.
    return {};
}

}  // namespace talmo
