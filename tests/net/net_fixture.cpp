/*
 * Keeps one local server and one scratch folder for the whole program. The server starts with the
 * first call that needs it, since the control lines, the queries and the tests' addresses all go
 * through `TestServer`. The folder's name holds the process id, so programs running side by side
 * don't share it. At the end the server goes first and the workers finish next, so that the folder
 * is removed when they no longer write to it.
 */
#include "net_fixture.h"

#include <gtest/gtest.h>

#include <thread>

#include "engine/core/files.h"
#include "engine/core/frame_loop.h"
#include "engine/core/threads.h"

using namespace talmo;

namespace {
std::unique_ptr<LocalServer> server;

const auto scratch = std::filesystem::temp_directory_path() / ("talmo_net_" + std::to_string(getpid()));

class Environment : public testing::Environment {
    void TearDown() override {
        server = nullptr;
        Workers::WaitUntilIdle();
        std::error_code ignored;
        std::filesystem::remove_all(scratch, ignored);
    }
};
[[maybe_unused]] const auto* environment = testing::AddGlobalTestEnvironment(new Environment);
}  // namespace

LocalServer& TestServer() {
    if (!server) {
        server = std::make_unique<LocalServer>(LocalServer::Options{.port = 0, .udpPort = 0, .data = scratch / "server"});
        server->AwaitReady();
    }
    return *server;
}

std::string Tell(const std::string& line) { return LocalServer::Command(TestServer().Port(), line); }
std::string Heard(const std::string& event) { return LocalServer::Received(TestServer().Port(), event); }

std::filesystem::path PicturesOfServer() { return scratch / "server" / "pictures"; }

void UseNewDataFolder() {
    static int count = 0;
    Files::SetDataFolder(scratch / std::to_string(++count));
    Preferences::Reload();
}

// `holds` is asked before the clock, so what is true already returns at once and without a frame.
// Game time advances by the frames and the limit by the real clock. The sleep leaves time to the
// server and the workers.
bool RunUntil(std::function<bool()> holds, double seconds) {
    using Clock = std::chrono::steady_clock;
    auto end = Clock::now() + std::chrono::duration<double>(seconds);
    while (!holds()) {
        if (Clock::now() > end) return false;
        FrameLoop::Run(1.0 / 60);
        std::this_thread::sleep_for(std::chrono::milliseconds(16));
    }
    return true;
}

void RunFor(double seconds) {
    RunUntil([] { return false; }, seconds);
}
