#pragma once
// What the server grants stays the player's, whichever record wins.
//
// A record knows what is open and what was settled, since when, and what it brought. When it takes the place of another one,
// what only the old one has settled is credited and noted there, once; what only the old one has open stays open.
//
// The reports of won levels go the same way.
#include <algorithm>

#include "data/catalogue/reward_data.h"

namespace talmo {

struct OpenClaim {
    RECORD(OpenClaim)
    FIELD(std::string, of);       // an event, or what else grants rewards
    FIELD(std::string, edition);  // tells this run of it from the next: whatever stays the same while it lasts
    FIELD(std::string, step);     // the chest, the phase, the message: whatever can be claimed by itself
    FIELD(std::vector<RewardData>, rewards);  // of an open one only where nobody could tell them later
    FIELD(std::int64_t, date) = 0;            // of the question, epoch ms; 0 where the server's time wasn't known

    static std::int64_t DateNow();
    bool IsSame(const OpenClaim& other) const;
};

// The record's history of claims. It is short: it reaches some weeks back from its latest claim.
namespace SettledClaims {
void Note(std::vector<OpenClaim>& history, OpenClaim claim);
bool Has(const std::vector<OpenClaim>& history, const OpenClaim& claim);
// False for what is so old that it may have been forgotten. A claim without a date never is.
bool Lacks(const std::vector<OpenClaim>& history, const OpenClaim& claim);

// Another record has taken over. What was open stays open, unless the new history knows how it ended.
template <class Open>
void KeepOpen(const std::vector<Open>& before, std::vector<Open>& now, const std::vector<OpenClaim>& history) {
    for (const Open& one : std::vector(before))
        if (Lacks(history, one) && std::ranges::none_of(now, [&](const Open& other) { return one.IsSame(other); })) now.push_back(one);
    std::erase_if(now, [&](const Open& one) { return Has(history, one); });
}
}  // namespace SettledClaims

// A request that goes out again after each login until the server has answered it.
struct KeptRequest {
    RECORD(KeptRequest)
    FIELD(std::string, key);
    FIELD(std::string, event);  // "cs_..."
    FIELD(std::string, body);   // JSON
    FIELD(bool, waits) = false;  // for the next start of the device that keeps it
};

// Points of a won level that the server hasn't confirmed. `step` is the level.
struct OpenReport : OpenClaim {
    RECORD_FROM(OpenReport, OpenClaim)
    FIELD(int, points) = 0;
    FIELD(bool, isSent) = false;
    FIELD(int, sum) = 0;  // the player's, as the server had told it before it was sent
    FIELD(KeptRequest, request);
};

}  // namespace talmo
