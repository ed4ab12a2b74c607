/*
 * Turns the configuration's texts into tables that are looked up by segment. Build runs three
 * readers in a fixed order, and a number that can't be read or a missing field throws out of them
 * into its catch. Segments and placements are numbered by their position in the text, from 0.
 */
#include "services/ads/ad_rules.h"

#include <stdexcept>

#include "engine/core/log.h"
#include "foundation/text/split.h"

namespace talmo {
namespace {

int Number(std::string_view text) {
    const auto number = ParseInt(text);
    if (!number) throw std::invalid_argument("no number: " + std::string(text));
    return *number;
}

// Field i of each segment's record goes into table i.
void ReadInto(const std::vector<AdRules::BySegment<int>*>& tables, const std::string& text) {
    // For two tables "30#2|20#1" gives the first 0:30 and 1:20, the second 0:2 and 1:1. Fields
    // beyond the tables are ignored.
    for (auto* table : tables) table->clear();
    int segment = 0;
    for (std::string_view record : Split(text, '|')) {
        const auto fields = Split(record, '#');
        for (std::size_t i = 0; i < tables.size(); ++i) tables[i]->emplace(segment, Number(fields.at(i)));
        ++segment;
    }
}

void ReadInto(AdRules::OnOff& table, std::string_view text) {
    table.clear();
    int segment = 0;
    for (std::string_view record : Split(text, '|')) {
        int placement = 0;
        // "1#0|1" turns placements 0 of segments 0 and 1 on and placement 1 of segment 0 off;
        // numbers other than 1 mean off.
        for (std::string_view flag : Split(record, '#')) table.emplace(std::pair(segment, placement++), Number(flag) == 1);
        ++segment;
    }
}

}  // namespace

void AdRules::Build(const Texts& texts) {
    try {
        ReadFirstSession(texts.firstSession);
        ReadOnOff(texts.onOff);
        ReadLimits(texts.limits);
    } catch (const std::exception& error) {
        Log::Error(std::string("RESET ADS CONFIG ERROR !!! ") + error.what());
    }
    // Set after a fault too, so the same texts aren't read and logged again at each question.
    built_ = texts;
}

void AdRules::ReadFirstSession(const std::string& text) {
    ReadInto({&interAdsIntervalInSecond_InFirstTimeOfSession_Dic, &interAdsIntervalInLevel_InFirstTimeOfSession_Dic,
              &inter_ShowTimes_InFirstTimeOfSession_Dic}, text);
}

void AdRules::ReadOnOff(const std::string& text) {
    const auto halves = Split(text, '@');
    ReadInto(rewardAdsConfigDic, halves[0]);
    // The rewarded half stands before the '@', the interstitial half after it; without an '@' this
    // throws.
    ReadInto(interAdsConfigDic, halves.at(1));
}

void AdRules::ReadLimits(const std::string& text) {
    ReadInto({&rewardAdsLimitDic, &rewardAdsLevelUnlockDic, &interAdsIntervalInSecondDic, &interAdsIntervalInLevelDic,
              &interAdsLevelUnlockDic}, text);
}

}  // namespace talmo
