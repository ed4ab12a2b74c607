// Stands in for the services of others: what they would learn goes to the log, and no further. It names no campaign, and
// gives the installation no id.
//     [Attribution] af_level_achieved {"af_level":"3","af_star":"2"}
#include "engine/core/json.h"
#include "engine/core/log.h"
#include "services/start/outside_services.h"

namespace talmo {
namespace {

void Write(const std::string& service, const OutsideEvent& event) {
    Log::Info("[" + service + "] " + event.name + " " + Json::Print(event.values));
}

void WriteRevenue(const AdRevenue& paid) {
    Value::Map values;
    values["network"] = paid.network;
    values["mediation"] = paid.mediation;
    values["currency"] = paid.currency;
    values["revenue"] = paid.revenue;
    values["details"] = paid.details;
    Write("Attribution", {"ad revenue", values});
}

[[maybe_unused]] const SignalToken heard[] = {
    OutsideAnalytics::OnEvent.Add([](const OutsideEvent& event) { Write("Analytics", event); }),
    Attribution::OnEvent.Add([](const OutsideEvent& event) { Write("Attribution", event); }),
    Attribution::OnAdRevenue.Add(&WriteRevenue),
    Attribution::OnStart.Add([] { Log::Info("[Attribution] started"); }),
};

}  // namespace
}  // namespace talmo
