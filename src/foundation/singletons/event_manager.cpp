/*
 * Holds just the type's description; the hub's methods are inline in its header.
 */
#include "foundation/singletons/event_manager.h"

namespace talmo {
DESCRIBE(EventManager)
}
