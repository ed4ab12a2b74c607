#pragma once
// Of two records one goes on. It has taken the place of the other one, as a whole or only some of its parts: a game part from
// the server leaves the coins and the events as they were. So whoever credits what one of the two lacks credits it where it is
// lacking.
#include "data/save/client_data.h"

namespace talmo {

struct TakeOver {
    const ClientData& before;
    const ClientData& now;
    bool hasStayed = false;  // it was on this device already, and the server's copy is the one that ends

    bool IsSamePlayer() const { return before.IsOfPlayer(now.userData->code); }

    // Of what only the old record has brought: what was in the replaced parts, and went with them.
    std::vector<RewardData> Lost(const std::vector<RewardData>& rewards) const { return In(rewards, true); }
    // Of what only the new one has brought: what is missing in the parts that stayed.
    std::vector<RewardData> Missing(const std::vector<RewardData>& rewards) const { return In(rewards, false); }

private:
    std::vector<RewardData> In(const std::vector<RewardData>& rewards, bool replacedParts) const;
};

}  // namespace talmo
