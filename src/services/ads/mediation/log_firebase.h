#pragma once
// Tells the outside analytics when a player's ads have brought so and so much: campaigns look for such players. The
// configuration names the events and their thresholds. Three kinds of counting, none of which hinders another:
//   TachiV2  each time a sum of revenue is full
//   Bambo    each time so many ads were seen, with what they brought
//   TachiV3  with every ad from the moment when all ads together have brought so much
#include "engine/core/value.h"

namespace talmo {

struct TachiV2Data {
    RECORD(TachiV2Data)
    FIELD(std::string, key);  // another one starts all sums anew
    FIELD(Dict<double>, dct_data_tachi_v2);
};
struct BamboPair {
    RECORD(BamboPair)
    FIELD(int, Item1) = 0;     // ads
    FIELD(double, Item2) = 0;  // dollars
};
struct BamboData {
    RECORD(BamboData)
    FIELD(std::string, key);
    FIELD(Dict<BamboPair>, dct_data_bambo);
};
struct TachiV3Data {
    RECORD(TachiV3Data)
    FIELD(std::string, key);
    FIELD(Dict<double>, dct_data_tachi_v3);
};

namespace LogFirebase {

// Where the preferences keep what was counted.
inline constexpr std::string_view kTachiV2 = "total_value_tachi_v2", kBambo = "total_value_bambo",
                                  kTachiV3 = "total_value_tachi_v3", kTriggered = "triggered_keys_tachi_v3";

void AddValue(double revenue);  // of one ad that is no banner, in dollars

void AddValueTachiV2(double revenue);
void AddValueBambo(double revenue);
void AddValueTachiV3(double revenue);

}  // namespace LogFirebase
}  // namespace talmo
