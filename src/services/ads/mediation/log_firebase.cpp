/*
 * Feeds the revenue of one ad to three counters, each of which reads its thresholds from the
 * configuration and its progress from the preferences, tells the analytics what is due and stores
 * the new progress. An empty configuration text skips its counter and leaves the stored progress
 * alone.
 */
#include "services/ads/mediation/log_firebase.h"

#include "data/config/game_config.h"
#include "engine/core/files.h"
#include "foundation/sdk/json_util.h"
#include "services/analytics/orlek_firebase.h"
#include "services/start/outside_services.h"

namespace talmo::LogFirebase {
namespace {

void Tell(const std::string& event, double value) {
    Value::Map values;
    values["value"] = value;
    values["currency"] = "USD";
    if (OrlekFirebase::isInitialize) OutsideAnalytics::OnEvent({event, values});
}

template <class Data>
Data Stored(std::string_view key) {
    Data data;
    const std::string text = Preferences::GetText(key);
    if (text.empty()) return data;
    // Text that cannot be read costs a warning, not an exception; the caller goes on with whatever
    // the data holds by then.
    if (JsonError error = Json::Read(text, data)) Log::Warning("[LogFirebase] " + error.Text());
    return data;
}

// The counts for the events that are configured now; those of an older configuration start anew.
template <class Data, class Count>
Data CountsFor(const Data& config, std::string_view key, Dict<Count> Data::*events) {
    // Only events of the present configuration are copied, so one that was dropped from it also
    // loses its stored count.
    const Data known = Stored<Data>(key);
    Data counts;
    counts.key = config.key;
    for (const auto& [event, threshold] : config.*events) {
        const Count* count = known.key == config.key ? (known.*events).Find(event) : nullptr;
        (counts.*events)[event] = count ? *count : Count{};
    }
    return counts;
}

}  // namespace

void AddValue(double revenue) {
    for (auto* add : {&AddValueTachiV2, &AddValueBambo, &AddValueTachiV3}) {
        // The try stands inside the loop, so a counter that throws, say on a bad configuration,
        // does not keep the next ones from counting.
        try {
            add(revenue);
        } catch (const std::exception& error) {
            Log::Error(std::string("logFirebase exception__________________ ") + error.what());
        }
    }
}

void AddValueTachiV2(double revenue) {
    const std::string& text = GameConfig::Now().dataTachiV2;
    if (text.empty()) return;
    const auto config = JsonUtil::FromJson<TachiV2Data>(text);
    TachiV2Data counts = CountsFor(config, kTachiV2, &TachiV2Data::dct_data_tachi_v2);
    for (const auto& [event, threshold] : config.dct_data_tachi_v2) {
        double& sum = counts.dct_data_tachi_v2[event] += revenue;
        if (sum < threshold) continue;
        Tell(event, threshold);
        // The rest is carried over: with a threshold of 0.5, a sum of 0.4 and an ad of 0.3, the
        // event goes out with 0.5 and 0.2 stays.
        sum -= threshold;
    }
    Preferences::SetText(kTachiV2, JsonUtil::ToJson(counts));
}

void AddValueBambo(double revenue) {
    const std::string& text = GameConfig::Now().dataBambo;
    if (text.empty()) return;
    const auto config = JsonUtil::FromJson<BamboData>(text);
    BamboData counts = CountsFor(config, kBambo, &BamboData::dct_data_bambo);
    for (const auto& [event, wanted] : config.dct_data_bambo) {
        BamboPair& count = counts.dct_data_bambo[event];
        ++count.Item1;
        count.Item2 += revenue;
        if (count.Item1 < wanted.Item1) continue;
        Tell(event, count.Item2);
        // Ads and dollars start again together: with Item1 at 3, the third ad sends the sum of all
        // three.
        count = {};
    }
    Preferences::SetText(kBambo, JsonUtil::ToJson(counts));
}

void AddValueTachiV3(double revenue) {
    const std::string& text = GameConfig::Now().dataTachiV3;
    if (text.empty()) return;
    const auto config = JsonUtil::FromJson<TachiV3Data>(text);
    const double total = Preferences::GetFloat(kTachiV3) + revenue;
    Preferences::SetFloat(kTachiV3, float(total));
    auto triggered = Stored<std::vector<std::string>>(kTriggered);
    for (const auto& [event, threshold] : config.dct_data_tachi_v3) {
        if (threshold > total) continue;
        const bool isKnown = std::find(triggered.begin(), triggered.end(), event) != triggered.end();
        // The crossing itself reports the full total, later ads the bare threshold: at threshold
        // 1, a total of 1.25 sends 1.25, and the next ad sends 1.
        Tell(event, isKnown ? threshold : total);
        if (!isKnown) triggered.push_back(event);
    }
    Preferences::SetText(kTriggered, JsonUtil::ToJson(triggered));
}

}  // namespace talmo::LogFirebase
