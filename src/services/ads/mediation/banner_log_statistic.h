#pragma once
#include "services/analytics/logs.h"

namespace talmo::BannerLogStatistic {

// Banners are paid for all the time: what they brought is summed up and reported when the game stops.
void Log(const std::string& adWhere, const AdSource& source, double adRev);

}  // namespace talmo::BannerLogStatistic
