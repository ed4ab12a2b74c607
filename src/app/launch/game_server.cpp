#include "app/launch/game_server.h"

#include <sstream>
#include <stdexcept>

#include "data/config/config_request.h"
#include "engine/core/assets.h"
#include "engine/core/log.h"
#include "net/account/avatar_pictures.h"
#include "net/link/net_monobehavior.h"

namespace talmo {
namespace {

// "127.0.0.1", or with its two ports "127.0.0.1:11102:11103".
void UseAddress(const std::string& address) {
    std::istringstream parts(address);
    std::getline(parts, NetworkConstant::SERVER_IP, ':');
    char colon;
    if (parts >> NetworkConstant::PORT) parts >> colon >> NetworkConstant::PORT_UDP;
    else if (address.find(':') != address.npos) throw std::invalid_argument("--server: " + address + " has no port");
}

}  // namespace

GameServer::GameServer(const RunOptions& options) : isWanted_(!options.offline) {
    if (!isWanted_) return;
    if (!options.server.empty()) UseAddress(options.server);
    else if (!options.script.empty())
        own_ = std::make_unique<LocalServer>(LocalServer::Options{0, 0, options.data / "server"});
    else if (!LocalServer::IsListening(NetworkConstant::PORT))
        own_ = std::make_unique<LocalServer>(LocalServer::Options{NetworkConstant::PORT, NetworkConstant::PORT_UDP, {}});
}

void GameServer::AwaitReady() {
    if (own_) {
        try {
            own_->AwaitReady();
            NetworkConstant::PORT = own_->Port();
            NetworkConstant::PORT_UDP = own_->UdpPort();
        } catch (const std::exception& error) {
            return Log::Warning(std::string("No game server: ") + error.what());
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
