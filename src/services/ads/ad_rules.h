#pragma once
// The placement rules as the configuration tells them: a table a rule, by the player's segment. Where a table has no
// entry, its rule doesn't hold.
#include <map>
#include <optional>
#include <string>

#include "data/save/segment.h"

namespace talmo {

class AdRules {
public:
    template <class T> using BySegment = std::map<int, T>;
    using OnOff = std::map<std::pair<int, int>, bool>;  // by segment and placement

    struct Texts {
        std::string onOff, limits, firstSession;
        bool operator==(const Texts&) const = default;
    };

    bool IsBuiltFrom(const Texts& texts) const { return built_ == texts; }
    bool IsBuiltFrom(const std::string& onOff, const std::string& limits) const {
        return built_.onOff == onOff && built_.limits == limits;
    }
    void Build(const Texts& texts);  // a fault in them is logged; what was read before it holds

    OnOff rewardAdsConfigDic, interAdsConfigDic;
    BySegment<int> rewardAdsLimitDic;        // booster ads a level
    BySegment<int> rewardAdsLevelUnlockDic;
    BySegment<int> interAdsIntervalInSecondDic, interAdsIntervalInLevelDic, interAdsLevelUnlockDic;
    // For the first few interstitials of a play window.
    BySegment<int> interAdsIntervalInSecond_InFirstTimeOfSession_Dic, interAdsIntervalInLevel_InFirstTimeOfSession_Dic,
        inter_ShowTimes_InFirstTimeOfSession_Dic;

    template <class Key, class T>
    static std::optional<T> Find(const std::map<Key, T>& table, const std::type_identity_t<Key>& key) {
        const auto found = table.find(key);
        return found == table.end() ? std::nullopt : std::optional(found->second);
    }

private:
    void ReadFirstSession(const std::string& text);
    void ReadOnOff(const std::string& text);
    void ReadLimits(const std::string& text);
    Texts built_;
};

}  // namespace talmo
