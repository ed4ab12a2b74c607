/*
 * Connects the game to its server and starts over when the link is lost for good. After the first
 * frame a looping task tries ConnectedToServer until one attempt gets under way; success there
 * means that the socket is opening, not that the server has answered. The answer arrives later
 * through the session code, which calls ActiveSession. OnUpdate and OnAppPause watch that shared
 * static state and go through ForceReconnect, which drops channel and session together and starts
 * the loop again.
 */
#include "net/link/net_monobehavior.h"

#include <thread>

#include "engine/core/http.h"
#include "engine/core/json.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/core/trace.h"
#include "net/link/session.h"
#include "net/link/udp.h"
#include "net/session/future.h"
#include "net/session/login_state.h"
#include "net/transport/socket_io.h"

namespace talmo {

DESCRIBE(NetMonobehavior)
namespace {

constexpr double kRetrySeconds = 0.1;
constexpr float kLongAwaySeconds = 119;
constexpr float kShortAwaySeconds = 1.5;
constexpr double kStuckSeconds = 5;

}  // namespace

void NetMonobehavior::ActiveSession(bool active) {
    sessionActive = active;
    reconnecting = !active;
    if (!active) Login::Clear();
}

bool NetMonobehavior::ConnectedToServer() {
    // False sends the caller's loop round again, so a device that is offline is asked anew every
    // 0.1 s.
    if (!connectsByItself || !Device::IsOnline()) return false;
    channel = std::make_shared<FSocketIOChannel>(
        "http://" + NetworkConstant::SERVER_IP + ":" + std::to_string(NetworkConstant::PORT) + "/talmo_puzzle/");
    // Both static pointers must be set before the two Start calls: the channel's callbacks do
    // nothing without a session, and KeepAlive ends at once if its session is not the one stored
    // here.
    session = FSession::Create(channel);
    session->AddListener(std::make_shared<NetListener>());
    channel->Start();
    session->Start();
    return true;
}

void NetMonobehavior::InitUDP() { StartTask(UDPNetworkManager::Instance().DelayedStart()); }

void NetMonobehavior::ReConect() {
    Log::Trace("Start Reconnect");
    if (!reconnecting) ForceReconnect();
}

void NetMonobehavior::ForceReconnect() {
    Log::Trace("Reconnecting");
    if (!channel) return;
    // Set before the disconnect, so that a callback which calls ReConect meanwhile does not start
    // a second replacement.
    reconnecting = true;
    // The copies keep both objects alive until the end of the method, whatever the callbacks of
    // Disconnect do to the static pointers.
    auto oldSession = session;
    auto oldChannel = channel;
    oldChannel->Disconnect();
    if (oldSession) oldSession->RemoveAllListeners();
    channel = nullptr;
    session = nullptr;
    resumeCheck_.Stop();
    ForgetPause();
    StartConnecting();
}

void NetMonobehavior::DisconnectServer() {
    ForceDisconnectServer();
    StartConnecting();
}

void NetMonobehavior::ForceDisconnectServer() {
    if (auto closing = session) closing->Close();
}

std::string NetMonobehavior::DataDefault() {
    ServerInfo info;
    info.server_ip = NetworkConstant::SERVER_IP;
    info.server_tcp_port = NetworkConstant::PORT;
    info.server_udp_port = NetworkConstant::PORT_UDP;
    info.server_name = "talmo_puzzle";
    return Json::Write(info);
}

void NetMonobehavior::ForgetPause() {
    // Any negative value lies below both thresholds of OnAppPause and so means that no absence is
    // noted.
    timePause = -0.1f;
    appIsPause = false;
}

void NetMonobehavior::OnCreate() {
    SingletonDontDestroy::OnCreate();
    if (!IsInstance()) return;
    ForgetPause();
}

void NetMonobehavior::OnStart() {
    if (!IsInstance()) return;
    StartTask(FFutureManager::Instance().Run());
    StartTask(UDPNetworkManager::Instance().Receive());
    // The object comes in as a parameter because the lambda itself is gone before the task
    // resumes; a capture would dangle after the first wait.
    StartTask([](NetMonobehavior& self) -> Task {
        co_await EndOfFrame();
        self.StartConnecting();
    }(*this));
}

void NetMonobehavior::OnDestroy() {
    if (IsInstance()) {
        ForceDisconnectServer();
        ActiveSession(false);
        channel = nullptr;
        session = nullptr;
        // SocketClient holds a strong pointer of its own, which would keep the session alive after
        // the two above are cleared.
        SocketClient::SetActiveSession(nullptr);
    }
    SingletonDontDestroy::OnDestroy();
}

// One loop at a time: a second one would open a second channel.
void NetMonobehavior::StartConnecting() {
    connecting_.Stop();
    connecting_ = StartTask(ReConectToServer());
}

Task NetMonobehavior::ReConectToServer() {
    while (true) {
        // The wait comes first, so even the first attempt is 0.1 s late, and a failing one cannot
        // spin within a frame.
        co_await RealSeconds(kRetrySeconds);
        try {
            if (ConnectedToServer()) co_return;
        } catch (const std::exception& error) {
            Log::Warning(std::string("No connection: ") + error.what());
        }
    }
}

// A fast run waits for the server's answers. Those that the server itself holds back for a while come while frames take as
// long as others do.
void NetMonobehavior::AwaitServer() {
    using namespace std::chrono;
    constexpr auto kPatience = 250ms, kFrame = 16ms;
    const auto now = steady_clock::now();
    const bool isBusy = channel->IsServerBusy();
    if (!isBusy) busySince_ = now;
    // Busy since 1000 ms, a frame at 1100 may wait until 1250, but one at 1300 gets only its 16
    // ms, until 1316. While the server is idle busySince_ moves along with now, so each busy spell
    // starts with the full 250 ms.
    const auto end = std::max(busySince_ + kPatience, now + kFrame);
    do std::this_thread::sleep_for(isBusy ? 100us : 1ms);
    while (channel->IsServerBusy() && steady_clock::now() < end);
}

void NetMonobehavior::OnUpdate() {
    if (channel && SocketIo::inStep) AwaitServer();
    ReplaceDeadLink();
}

// An error on an open connection ends the session, and no event follows that would begin a new one.
void NetMonobehavior::ReplaceDeadLink() {
    bool isStuck = channel && session && !sessionActive && channel->IsOpen() && !session->IsHandshakePending() &&
        !session->IsClosedByServer();
    // The condition must hold without a break, as one good frame sets the count back to 0. A
    // handshake that gets no answer counts as pending for 20 s, so such a link is replaced after
    // about 25 s.
    stuckSeconds_ = isStuck ? stuckSeconds_ + Time::UnscaledDelta() : 0;
    if (stuckSeconds_ < kStuckSeconds) return;
    stuckSeconds_ = 0;
    ForceReconnect();
}

void NetMonobehavior::OnAppPause(bool paused) {
    if (!IsInstance() || reconnecting) return;
    if (paused) {
        // A check left over from the last return would call ForgetPause and wipe out the pause
        // that begins here.
        resumeCheck_.Stop();
        timePause = -0.1f;
        pausedAtTicks_ = Time::UtcTicks();
        appIsPause = true;
        return;
    }
    // A pause that began while reconnecting was not noted, so its return has nothing to measure.
    if (!appIsPause) return;
    // Measured on the UTC clock. Away for 1.5 s or less is forgotten, 60 s starts ReForcusApp, and
    // 119 s replaces the link at once. A clock set back gives a negative time, which is forgotten
    // too.
    timePause = float(double(Time::UtcTicks() - pausedAtTicks_) / Time::kTicksPerSecond);
    if (timePause >= kLongAwaySeconds) {
        ReConect();
    } else if (timePause > kShortAwaySeconds) {
        resumeCheck_ = StartTask(ReForcusApp());
    } else {
        ForgetPause();
    }
}

Task NetMonobehavior::ReForcusApp() {
    co_await EndOfFrame();
    if (!sessionActive) ReConect();
    ForgetPause();
}

}  // namespace talmo
