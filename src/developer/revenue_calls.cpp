// The events for revenue from ads: what is counted now, and what would be told of made-up ads.
#include "data/config/game_config.h"
#include "developer/calls.h"
#include "engine/core/files.h"
#include "engine/core/time.h"
#include "foundation/sdk/json_util.h"
#include "services/ads/mediation/log_firebase.h"

namespace talmo::LogFirebase {
namespace {

// Empty text isn't JSON, so it becomes a default Data and never reaches the parser. Callers can
// then search or loop over the result without a check of their own.
template <class Data>
Data Read(const std::string& text) {
    return text.empty() ? Data() : JsonUtil::FromJson<Data>(text);
}

void ResetTachiV2Key() { Preferences::Delete(kTachiV2); }  // all begin at 0 again
void ResetAllBamboKeys() { Preferences::Delete(kBambo); }
// The total and the list of triggered events go together. With the total alone deleted, the
// printout would still call the old events triggered.
void ResetTachiV3() {
    Preferences::Delete(kTachiV3);
    Preferences::Delete(kTriggered);
}

// An unknown key leaves before anything is written, because the assignment below would otherwise
// add an entry for a misspelt event. A known one gets a default value, and the other events keep
// theirs when the whole is written back.
void ResetBamboKey(const std::string& key) {
    auto counts = Read<BamboData>(Preferences::GetText(kBambo));
    if (!counts.dct_data_bambo.Has(key)) return;
    counts.dct_data_bambo[key] = {};
    Preferences::SetText(kBambo, JsonUtil::ToJson(counts));
}

void DebugPrintAllTachiV2Values() { Log::Info("[LogFirebase] " + Preferences::GetText(kTachiV2, "{}")); }
void DebugPrintAllBamboValues() { Log::Info("[LogFirebase] " + Preferences::GetText(kBambo, "{}")); }

// Joins the stored total and triggered events with the thresholds from the configuration.
void DebugPrintTachiV3Values() {
    const float total = Preferences::GetFloat(kTachiV3);
    const auto triggered = Read<std::vector<std::string>>(Preferences::GetText(kTriggered));
    // The threshold stands first in each pair, so the sort goes by amount and only among equal
    // amounts by name.
    std::vector<std::pair<double, std::string>> thresholds;
    for (const auto& [event, threshold] : Read<TachiV3Data>(GameConfig::Now().dataTachiV3).dct_data_tachi_v3)
        thresholds.emplace_back(threshold, event);
    std::ranges::sort(thresholds);
    Log::Info("[LogFirebase] " + std::to_string(total));
    for (const auto& [threshold, event] : thresholds) {
        // The list of triggered events counts before the comparison. With a total of 0.04, an
        // unlisted event at 0.03 is active for the first time and one at 0.05 is pending, but a
        // listed one shows as triggered whatever the total.
        const bool isKnown = std::ranges::find(triggered, event) != triggered.end();
        Log::Info(event + " " + std::to_string(threshold) + (isKnown             ? " ✓ ACTIVE (Triggered)"
                                                            : threshold <= total ? " ✓ ACTIVE (First Time)" : " ○ Pending"));
    }
}

// The reset comes first, so the printout covers these twenty ads alone; whatever was counted
// before is lost. For TestAchiV3 the ads add up to between 0.1 and 0.4.
template <auto Reset, auto Add, auto Print>
void Try(float least, float most) {
    Reset();
    for (int ad = 0; ad < 20; ++ad) Add(Random::Range(least, most));
    Print();
}
void TestAchiV2() { Try<&ResetTachiV2Key, &AddValueTachiV2, &DebugPrintAllTachiV2Values>(0.005f, 0.02f); }
void TestBambo() { Try<&ResetAllBamboKeys, &AddValueBambo, &DebugPrintAllBamboValues>(0.01f, 0.1f); }
void TestAchiV3() { Try<&ResetTachiV3, &AddValueTachiV3, &DebugPrintTachiV3Values>(0.005f, 0.02f); }

// How the configuration is written.
template <class Data, auto Events, class Wanted>
std::string Example(const char* key, Wanted wanted) {
    // Events points to the member of Data that holds the events, so one function serves all three
    // kinds.
    Data data;
    data.key = key;
    (data.*Events)["an_event"] = wanted;
    return JsonUtil::ToJson(data);
}
void ConvertTachiV2DataToJson() { Log::Info(Example<TachiV2Data, &TachiV2Data::dct_data_tachi_v2>("taichi2_v1", 0.01)); }
void ConvertBamboDataToJson() { Log::Info(Example<BamboData, &BamboData::dct_data_bambo>("bamboo_v1", BamboPair{10, 0})); }
void ConvertTachiV3DataToJson() { Log::Info(Example<TachiV3Data, &TachiV3Data::dct_data_tachi_v3>("taichi3_v1", 0.05)); }

// The V2 values have no printing step of their own; TestAchiV2 prints them after its reset.
const ScriptStep steps[] = {
    {"call ResetTachiV2Key", &Call<&ResetTachiV2Key>},
    {"call ResetAllBamboKeys", &Call<&ResetAllBamboKeys>},
    {"call ResetBamboKey $event", &Call<&ResetBamboKey>},
    {"call ResetTachiV3", &Call<&ResetTachiV3>},
    {"call TestAchiV2", &Call<&TestAchiV2>},
    {"call TestBambo", &Call<&TestBambo>},
    {"call TestAchiV3", &Call<&TestAchiV3>},
    {"call DebugPrintAllBamboValues", &Call<&DebugPrintAllBamboValues>},
    {"call DebugPrintTachiV3Values", &Call<&DebugPrintTachiV3Values>},
    {"call ConvertTachiV2DataToJson", &Call<&ConvertTachiV2DataToJson>},
    {"call ConvertBamboDataToJson", &Call<&ConvertBamboDataToJson>},
    {"call ConvertTachiV3DataToJson", &Call<&ConvertTachiV3DataToJson>},
};

}  // namespace
}  // namespace talmo::LogFirebase
