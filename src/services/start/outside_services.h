#pragma once
// The services of others that learn what happens in the game: one for analytics, one that tells which campaign brought
// a player. Whatever connects them on a platform listens here.
#include "engine/core/signal.h"
#include "engine/core/value.h"

namespace talmo {

struct OutsideEvent {
    std::string name;
    Value::Map values;
};

struct AdRevenue {
    std::string network, mediation, currency = "USD";
    double revenue = 0;
    Value::Map details;
};

namespace OutsideAnalytics {
inline Signal<const OutsideEvent&> OnEvent;
}
namespace Attribution {
inline Signal<const OutsideEvent&> OnEvent;
inline Signal<const AdRevenue&> OnAdRevenue;
inline Signal<> OnStart;
}

}  // namespace talmo
