#include "net/sync/clock_messages.h"

#include "engine/core/http.h"
#include "foundation/time/system_real_time.h"
#include "net/link/net_monobehavior.h"
#include "net/session/future.h"
#include "net/session/login_state.h"

namespace talmo {
namespace {

constexpr int kTimeoutSeconds = 10;

const Fill isLoggedIn(SystemRealTime::isLoggedIn, &Login::Succeeded);
const Fill isReachable(SystemRealTime::isReachable, [] { return NetMonobehavior::sessionActive && Device::IsOnline(); });
const Fill askServer(SystemRealTime::askServer, [](SystemRealTime::Reply reply) {
    // Straight out: behind the send queue its answer would come late, and the clock with it.
    auto future = CsGetSystemTime().CSMessage::Send(FFuture::PROCESSED, kTimeoutSeconds);
    if (!future) return;
    future->onResponse = [reply](const CSSCResponse& response) { reply(response.success, response.message); };
});

}  // namespace
}  // namespace talmo
