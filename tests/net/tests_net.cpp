/*
 * Starts one local server on the first call of TestServer, lends it to the tests after that and
 * ends it when they have run. Tell and Heard go through TestServer, so either may come first.
 * RunUntil and RunFor run frames against the real clock, since the server answers in its own time.
 */
#include "tests_net.h"

#include <gtest/gtest.h>

#include <thread>

#include "engine/core/frame_loop.h"

using namespace talmo;

namespace {
std::unique_ptr<LocalServer> server;

class Environment : public testing::Environment {
    void TearDown() override { server = nullptr; }
};
[[maybe_unused]] const auto* environment = testing::AddGlobalTestEnvironment(new Environment);
}  // namespace

LocalServer& TestServer() {
    if (!server) {
        // The process id keeps test programs that run side by side out of each other's folder.
        auto folder = std::filesystem::temp_directory_path() / ("talmo_server_" + std::to_string(getpid()));
        std::filesystem::remove_all(folder);
        server = std::make_unique<LocalServer>(LocalServer::Options{.port = 0, .udpPort = 0, .data = folder});
        server->AwaitReady();
    }
    return *server;
}

std::string Tell(const std::string& line) { return LocalServer::Command(TestServer().Port(), line); }
std::string Heard(const std::string& event) { return LocalServer::Received(TestServer().Port(), event); }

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
