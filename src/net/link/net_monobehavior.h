#pragma once
// Owns the one connection of the game to its server, across scenes.
#include <chrono>
#include <memory>
#include <string>

#include "foundation/singletons/singleton.h"

namespace talmo {

class FSession;
class FSocketIOChannel;

namespace NetworkConstant {
// Settings of the app. The address is an IPv4 one in dotted text.
inline std::string SERVER_IP = "127.0.0.1";
inline int PORT = 11102;
inline int PORT_UDP = 11103;
}  // namespace NetworkConstant

struct ServerInfo {
    RECORD(ServerInfo)
    FIELD(std::string, server_ip);
    FIELD(int, server_tcp_port) = 0;
    FIELD(int, server_udp_port) = 0;
    FIELD(std::string, server_name);
};

class NetMonobehavior : public SingletonDontDestroy<NetMonobehavior> {
    COMPONENT(NetMonobehavior, SingletonDontDestroy<NetMonobehavior>);

    // The state of the link, for everybody to read.
    static inline std::shared_ptr<FSocketIOChannel> channel;
    static inline std::shared_ptr<FSession> session;
    static inline bool sessionActive = false;  // the server has answered this session's handshake
    static inline bool reconnecting = true;
    static inline float timePause = -0.1f;     // seconds away at the last return
    static inline bool appIsPause = false;

    static void ActiveSession(bool active);  // a lost link is also a lost login

    static inline bool connectsByItself = true;  // tests that stand in for the server switch it off

    bool ConnectedToServer();
    void InitUDP();
    void ReConect();         // only while the link is active
    void ForceReconnect();   // a new channel and session
    void DisconnectServer(); // closes the session and connects anew
    void ForceDisconnectServer();
    static std::string DataDefault();

protected:
    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;
    void OnDestroy() override;
    void OnAppPause(bool paused) override;

private:
    void StartConnecting();
    static void ForgetPause();
    Task ReConectToServer();
    Task ReForcusApp();
    void ReplaceDeadLink();
    void AwaitServer();

    TaskHandle connecting_;
    TaskHandle resumeCheck_;
    std::int64_t pausedAtTicks_ = 0;
    double stuckSeconds_ = 0;
    std::chrono::steady_clock::time_point busySince_;  // the server
};

}  // namespace talmo
