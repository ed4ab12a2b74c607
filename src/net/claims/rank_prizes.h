#pragma once
// The prizes of an event that players run against each other. The server keeps a won one until it is claimed, and with the
// claim one's run is over.
//
//     const RankPrizes prizes{{
//         .of = "race",
//         .config = [] { return GameConfig::Now().RACE_RW_CONFIG; },
//         .chestTypes = {"GoldenChest", "SilverChest"},
//         .source = SourceSinkTypeEnum::RacePopup,
//         .where = "Race",
//     }};
//     prizes.Claim(rank, request, [](const Claims::Ending& ending) {...});
//     prizes.Settle(isWon);  // each time the server has told how the player stands
#include <functional>

#include "data/catalogue/source_sink.h"
#include "net/claims/claims.h"

namespace talmo {

class RankPrizes {
public:
    struct Rules {
        std::string of;                      // the event
        std::function<std::string()> config; // see data/catalogue/ranked_chests.h
        std::vector<std::string> chestTypes;
        SourceSinkTypeEnum source;
        std::string where;
    };
    explicit RankPrizes(Rules rules);

    std::optional<MultipleRewardData> Of(int rank) const;

    void Claim(int rank, CSMessageWaitLoginSuccess& request, Claims::OnEnd onEnd) const;
    bool IsBeingClaimed(int rank) const { return Claims::IsUnderWay(rules_.of, std::to_string(rank)); }
    void Settle(bool isWaiting) const { Claims::SettlePrize(rules_.of, isWaiting); }

private:
    Rules rules_;
    Claims::Kind kind_;
};

}  // namespace talmo
