/*
 * Hands the offered lives to EventManager, or drops them without one.
 */
#include "net/sync/lives_messages.h"

#include "foundation/singletons/event_manager.h"

namespace talmo {

void SCGetFreeLivesData::OnData() {
    if (!EventManager::IsNull()) EventManager::Instance().SCGetFreeLivesData(*this);
}

}  // namespace talmo
