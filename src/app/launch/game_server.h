#pragma once
#include <memory>

#include "engine/core/run_options.h"
#include "engine/core/signal.h"
#include "net/link/local_server.h"

namespace talmo {

// The server that this run plays with: the one of --server, one that already runs on this machine, or its own,
// which ends with it. A play script always has its own, since it may disturb it.
class GameServer {
public:
    explicit GameServer(const RunOptions& options);  // does not wait for it
    void AwaitReady();  // without a server the game goes on as if the network were bad

    static inline Signal<std::string> OnReady;  // "http://127.0.0.1:11102", for those who ask it for more than play

private:
    bool isWanted_;
    std::unique_ptr<LocalServer> own_;
};

}  // namespace talmo
