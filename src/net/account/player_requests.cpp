/*
 * Hands an arrived player profile to the event manager, and drops it when there is none.
 */
#include "net/account/player_requests.h"

#include "foundation/singletons/event_manager.h"

namespace talmo {

void ScUserBasicInfo::OnData() {
    if (!EventManager::IsNull()) EventManager::Instance().OnGetUserBasicInfo(*this);
}

}  // namespace talmo
