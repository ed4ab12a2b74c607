#pragma once
// The side channel: datagrams to and from the same server. Nothing on it is repeated or acknowledged.
#include <string>
#include <string_view>

#include "engine/core/task.h"
#include "net/messages/message.h"

namespace talmo {

class UDPNetworkManager {
public:
    static constexpr std::string_view Separator = ":";

    static UDPNetworkManager& Instance();

    void Init();  // opens a new socket in place of the last one; throws when the address is no address
    void Send(const CSMessage& message);
    void SendStamped(CSMessage& message);  // with the session's next number; nothing without a session

    Task DelayedStart();  // after each new session: the socket, then the hello
    Task Receive();       // endless, a look at each frame
    void ReceiveAvailable();

    static void Handle(std::string_view datagram);  // throws when it is no message of ours

    ~UDPNetworkManager();

private:
    void Close();
    int socket_ = -1;
};

struct CSUDPInit : CSMessage {
    MESSAGE(CSUDPInit, CSMessage, "f_cs_udp_init")
};

}  // namespace talmo
