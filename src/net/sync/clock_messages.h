#pragma once
#include "net/messages/gated_message.h"

namespace talmo {

// Answered by "cs_sc_response", whose message is the time in decimal milliseconds since 1970.
PLAIN_REQUEST(CsGetSystemTime, "cs_system_time")

}  // namespace talmo
