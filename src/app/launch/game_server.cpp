/*
 * Settles which server the run talks to and passes its address on. The constructor either parses a
 * given address into NetworkConstant or creates a LocalServer without waiting for it. AwaitReady
 * has to follow: it reads back the ports of an own server, builds the host address and hands it
 * out.
 */
#include "app/launch/game_server.h"

#include <arpa/inet.h>
#include <netdb.h>

#include <cstdio>
#include <stdexcept>

#include "data/config/config_request.h"
#include "engine/core/assets.h"
#include "foundation/text/split.h"
#include "net/account/avatar_pictures.h"
#include "net/link/net_monobehavior.h"
#include "net/transport/socket_io.h"

namespace talmo {
namespace {

// The game's address of its server is dotted text.
std::optional<std::string> FindHost(const std::string& name) {
    addrinfo wanted{};
    // IPv4 only, which makes the cast to sockaddr_in below valid; the first address found is
    // taken.
    wanted.ai_family = AF_INET;
    addrinfo* found = nullptr;
    if (getaddrinfo(name.c_str(), nullptr, &wanted, &found) != 0) return std::nullopt;
    char text[INET_ADDRSTRLEN] = "";
    inet_ntop(AF_INET, &reinterpret_cast<sockaddr_in*>(found->ai_addr)->sin_addr, text, sizeof(text));
    freeaddrinfo(found);
    return text;
}

int ReadPort(const std::string& address, std::string_view text) {
    const auto port = ParseInt(text);
    if (!port || *port < 1 || *port > 65535)
        throw std::invalid_argument("--server: '" + std::string(text) + "' in " + address + " is no port");
    return *port;
}

// "127.0.0.1" or a name, alone or with its two ports: "127.0.0.1:11102:11103".
void UseAddress(const std::string& address) {
    const auto parts = Split(address, ':');
    if (parts.size() > 3) throw std::invalid_argument("--server: expected HOST:PORT:PORT, not '" + address + "'");
    const auto host = FindHost(std::string(parts[0]));
    if (!host) throw std::invalid_argument("--server: there is no '" + std::string(parts[0]) + "'");
    NetworkConstant::SERVER_IP = *host;
    // A port left out keeps its present value: "localhost:11102" changes PORT and not PORT_UDP.
    if (parts.size() > 1) NetworkConstant::PORT = ReadPort(address, parts[1]);
    if (parts.size() > 2) NetworkConstant::PORT_UDP = ReadPort(address, parts[2]);
}

}  // namespace

GameServer::GameServer(const RunOptions& options) : isWanted_(!options.offline) {
    // With own_ empty and isWanted_ false, AwaitReady does nothing.
    if (!isWanted_) return;
    SocketIo::inStep = options.fast;
    if (!options.server.empty()) UseAddress(options.server);
    else if (!options.script.empty())
        own_ = std::make_unique<LocalServer>(LocalServer::Options{0, 0, options.data / "server"});
    else
        own_ = std::make_unique<LocalServer>(LocalServer::Options{NetworkConstant::PORT, NetworkConstant::PORT_UDP, {}});
}

void GameServer::AwaitReady() {
    if (own_) {
        try {
            own_->AwaitReady();
            // In a scripted run the options say 0 for both, so the numbers to connect to have to
            // come from the server itself.
            NetworkConstant::PORT = own_->Port();
            NetworkConstant::PORT_UDP = own_->UdpPort();
        } catch (const std::exception& error) {
            // A failed start isn't passed on as an exception; the hosts below are not set and
            // OnReady isn't called.
            std::fprintf(stderr, "No game server: %s\n", error.what());  // whatever the log is set to
            return;
        }
    }
    if (!isWanted_) return;
    // It carries the configuration gateway, the players' pictures and the bundles too.
    const std::string host = "http://" + NetworkConstant::SERVER_IP + ':' + std::to_string(NetworkConstant::PORT);
    ConfigRequest::SetHost(host);
    AvatarPictures::host = host + "/pictures";
    OnReady(host);
    Assets::host = host + "/bundles";
}

}  // namespace talmo
