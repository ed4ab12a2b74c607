#include "net/sync/clock_messages.h"

#include "engine/core/http.h"
#include "foundation/time/system_real_time.h"
#include "net/account/login.h"
#include "net/link/net_monobehavior.h"
#include "net/session/future.h"

namespace talmo {
namespace {

constexpr int kTimeoutSeconds = 10;

[[maybe_unused]] const bool clockHasServer = [] {
    SystemRealTime::server = {
        .loggedIn = &Login::Succeeded,
        .reachable = [] { return NetMonobehavior::sessionActive && Device::IsOnline(); },
        .ask = [](auto reply) {
            // Straight out: behind the send queue its answer would come late, and the clock with it.
            auto future = CsGetSystemTime().CSMessage::Send(FFuture::PROCESSED, kTimeoutSeconds);
            if (!future) return;
            future->onResponse = [reply](const CSSCResponse& response) { reply(response.success, response.message); };
        },
    };
    return true;
}();

}  // namespace
}  // namespace talmo
