#pragma once
// What the game has asked of the server and mustn't forget before the answer is there.
#include "data/catalogue/reward_data.h"

namespace talmo {

struct OpenClaim {
    RECORD(OpenClaim)
    FIELD(std::string, of);       // an event, or what else grants rewards
    FIELD(std::string, edition);  // tells this run of it from the next: whatever stays the same while it lasts
    FIELD(std::string, step);     // the chest, the phase, the message: whatever can be claimed by itself
    FIELD(std::vector<RewardData>, rewards);  // only where nobody could tell them later
    FIELD(bool, isShared) = false;  // the server's record has it, too: whoever goes on with that settles it
};

// A request that goes out again after each login until the server has answered it.
struct KeptRequest {
    RECORD(KeptRequest)
    FIELD(std::string, key);
    FIELD(std::string, event);  // "cs_..."
    FIELD(std::string, body);   // JSON
};

}  // namespace talmo
