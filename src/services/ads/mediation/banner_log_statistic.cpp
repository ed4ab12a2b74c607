#include "services/ads/mediation/banner_log_statistic.h"

#include <map>

#include "foundation/sdk/f_game_obj.h"

namespace talmo {
namespace {

struct BannerKey {
    std::string adWhere;
    AdSource source;
    auto operator<=>(const BannerKey&) const = default;
};
std::map<BannerKey, double> revenue;

// They go the way of all records, so that none is lost without a connection.
void Flush() {
    for (const auto& [key, sum] : std::exchange(revenue, {}))
        FAdLog(AdType::Banner, key.adWhere, key.source, 0, sum).Send();
}
const SignalToken stopped = FGameObj::OnGameStop.Add(&Flush);

}  // namespace

void BannerLogStatistic::Log(const std::string& adWhere, const AdSource& source, double adRev) {
    revenue[{adWhere, source}] += adRev;
}

}  // namespace talmo
