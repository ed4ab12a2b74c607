// The ways that a message of the game may take.
#include "net/link/session.h"
#include "net/link/udp.h"
#include "net/session/future.h"

namespace talmo {

void CSMessage::Send(bool important) { SocketClient::Send(*this, important); }
void CSMessage::Send(TransportType transport) {
    if (transport == TransportType::UDP) UDPNetworkManager::Instance().SendStamped(*this);
    else Send();
}
// The first argument has no effect: a broadcast leaves exactly as Send(transport) does.
void CSMessage::Broadcast(std::string_view, TransportType transport) { Send(transport); }
// Returns null while SocketClient has no session, so a caller must check before it waits for the
// answer.
std::shared_ptr<FFuture> CSMessage::Send(const FFuture& marker, int timeoutSeconds) {
    return SocketClient::Send(*this, marker, timeoutSeconds);
}

void CSSCResponse::OnData() { FFutureManager::Instance().OnResponse(*this); }

}  // namespace talmo
