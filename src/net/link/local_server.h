#pragma once
// The game's server as a program of its own on this machine. It ends with this object, and also when the game
// dies without destroying it; while other games are connected it stays until they have left.
// When another one has the port already, it waits and takes its place as soon as that has ended.
#include <filesystem>
#include <memory>
#include <string>

namespace talmo {

class LocalServer {
public:
    struct Options {
        int port = 11102;  // 0 takes a free one
        int udpPort = 11103;
        std::filesystem::path data;  // where it keeps accounts; empty for its own folder
    };

    explicit LocalServer(const Options& options);  // does not wait for it
    void AwaitReady();                             // throws when it does not start
    ~LocalServer();
    LocalServer(const LocalServer&) = delete;

    bool HasEnded();  // by itself

    int Port() const { return port_; }
    int UdpPort() const { return udpPort_; }

    // A line for its control, as server/control.js describes them. Waits for the answer; throws when it refuses.
    static std::string Command(int port, const std::string& line);
    static std::string Received(int port, const std::string& event);  // JSON

private:
    int process_ = -1;
    int greeting_ = -1;
    int lifeline_ = -1;  // the server ends when this is closed
    int port_ = 0;
    int udpPort_ = 0;
};

}  // namespace talmo
