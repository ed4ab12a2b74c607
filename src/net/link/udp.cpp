/*
 * Exchanges messages with the server as datagrams over one nonblocking socket. Each new session
 * runs DelayedStart, which opens the socket after a second and announces itself with CSUDPInit a
 * second later. Receive runs beside it once a frame and reads from whichever socket is open at
 * that moment. Outgoing datagrams carry event, session id and JSON, incoming ones just event and
 * JSON.
 */
#include "net/link/udp.h"

#include <arpa/inet.h>
#include <netinet/in.h>
#include <sys/ioctl.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <stdexcept>

#include "engine/core/json.h"
#include "engine/core/log.h"
#include "net/link/net_monobehavior.h"
#include "net/link/session.h"

namespace talmo {
namespace {

// Other characters than ASCII become question marks, one for each character.
std::string ToAscii(std::string_view text) {
    std::string ascii;
    for (unsigned char c : text) {
        if (c < 0x80) ascii += char(c);
        else if (c >= 0xC0) ascii += '?';
    }
    return ascii;
}

std::string LastError() { return std::strerror(errno); }

}  // namespace

UDPNetworkManager& UDPNetworkManager::Instance() {
    static UDPNetworkManager manager;
    return manager;
}

UDPNetworkManager::~UDPNetworkManager() { Close(); }

void UDPNetworkManager::Close() {
    // The member becomes -1 first, so closing twice does no harm.
    if (socket_ >= 0) close(std::exchange(socket_, -1));
}

void UDPNetworkManager::Init() {
    sockaddr_in server{};
    server.sin_family = AF_INET;
    server.sin_port = htons(std::uint16_t(NetworkConstant::PORT_UDP));
    // Checked before the old socket is closed, so a bad address leaves that one in use. Host names
    // are not resolved here.
    if (inet_pton(AF_INET, NetworkConstant::SERVER_IP.c_str(), &server.sin_addr) != 1)
        throw std::runtime_error("Not an address for datagrams: " + NetworkConstant::SERVER_IP);
    Close();
    socket_ = socket(AF_INET, SOCK_DGRAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    // Connecting a datagram socket sends nothing; it fixes the peer, so send needs no address and
    // recv yields only what comes from the server.
    if (socket_ < 0 || connect(socket_, reinterpret_cast<sockaddr*>(&server), sizeof(server)) != 0) {
        // Read before Close, which may overwrite errno.
        std::string why = LastError();
        Close();
        throw std::runtime_error("No socket for datagrams: " + why);
    }
}

void UDPNetworkManager::Send(const CSMessage& message) {
    if (socket_ < 0) return;
    std::string text = ToAscii(std::string(message.GetEvent()) + ":" + SocketClient::GetSessionId() + ":" +
                               Json::WriteAs(message.GetType(), &message, kEngineJson));
    if (send(socket_, text.data(), text.size(), 0) < 0) Log::Error("Datagram not sent: " + LastError());
}

void UDPNetworkManager::SendStamped(CSMessage& message) {
    auto session = NetMonobehavior::session;
    if (!session) return;
    // Datagrams draw on the same counter as the session's socket messages, so a number is not used
    // twice between them.
    message.seq = ++session->MaxCSSequence;
    Send(message);
}

Task UDPNetworkManager::DelayedStart() {
    co_await Seconds(1);
    Init();
    co_await Seconds(1);
    CSUDPInit().Send(CSMessage::TransportType::UDP);
}

Task UDPNetworkManager::Receive() {
    while (true) {
        ReceiveAvailable();
        co_await NextFrame();
    }
}

void UDPNetworkManager::ReceiveAvailable() {
    // Larger than any UDP payload over IPv4, so no datagram is cut short.
    char data[65536];
    // A handler may open a new socket. Datagrams that never end must not hold up the frame.
    for (int count = 0; count < 256 && socket_ >= 0; ++count) {
        ssize_t size = recv(socket_, data, sizeof(data), 0);
        if (size < 0) {
            // These two mean that nothing is waiting, which is the usual end of the loop. An empty
            // datagram gives size 0 instead, fails in Handle with "no event name", and reading
            // goes on.
            if (errno != EAGAIN && errno != EWOULDBLOCK) Log::Error("Datagram not received: " + LastError());
            return;
        }
        try {
            Handle({data, std::size_t(size)});
        } catch (const std::exception& error) {
            Log::Error(std::string("Datagram failed: ") + error.what());
        }
    }
}

void UDPNetworkManager::Handle(std::string_view datagram) {
    // Just the first separator counts, so the JSON may contain more of them.
    std::size_t colon = datagram.find(Separator);
    if (colon == datagram.npos) throw std::runtime_error("no event name");
    std::string_view event = datagram.substr(0, colon);
    Value body;
    if (JsonError error = Json::Parse(ToAscii(datagram.substr(colon + 1)), body)) throw std::runtime_error(error.Text());
    auto message = FClientManager::Read(event, body);
    if (!message) throw std::runtime_error("unknown event " + std::string(event));
    // Calls OnData directly, past the channel and session: a datagram neither moves the sequence
    // counter nor gets an acknowledgement for its r.
    Guarded("Datagram " + std::string(event), [&] { message->OnData(); });
}

}  // namespace talmo
