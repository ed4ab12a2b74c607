#pragma once
// Three packs for some days, once. The clock starts when the game first asks and is online; the offer ends with its time
// or with the first pack that is bought.
#include <cstdint>

namespace talmo {

class SuperOfferController {
public:
    static constexpr int PackCount = 3;

    static std::int64_t GetTimeLeft();  // seconds; 0 while the time isn't known
    static bool IsOffer();
    static bool IsBought();
    static int HighlightedPack();  // the dearest that the player has paid for before, or -1
};

}  // namespace talmo
