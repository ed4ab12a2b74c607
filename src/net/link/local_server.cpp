/*
 * Starts node with the server's script and two pipes: its standard input serves as a lifeline, its
 * standard output brings one line of greeting. The constructor returns without waiting for that
 * line; the ports are known only after AwaitReady has read it. The static calls need no object,
 * just a port, and talk to the server over HTTP.
 */
#include "net/link/local_server.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <stdexcept>
#include <vector>

#include "engine/core/files.h"
#include "engine/core/http.h"

extern char** environ;

namespace talmo {

LocalServer::LocalServer(const Options& options) {
    auto script = Files::ContentFolder().parent_path() / "server" / "main.js";
    std::vector<std::string> words = {"node", script.string(), "--with-parent",
        "--port", std::to_string(options.port), "--udp-port", std::to_string(options.udpPort)};
    if (!options.data.empty()) words.insert(words.end(), {"--data", std::filesystem::absolute(options.data).string()});
    std::vector<char*> arguments;
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);

    int in[2], out[2];
    // Close-on-exec keeps the child from inheriting in[1]: with a writing end of its own it would
    // never see its input end. The copies made as 0 and 1 don't carry the flag.
    if (pipe2(in, O_CLOEXEC) != 0 || pipe2(out, O_CLOEXEC) != 0) return;
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_adddup2(&actions, in[0], 0);
    posix_spawn_file_actions_adddup2(&actions, out[1], 1);
    if (posix_spawnp(&process_, "node", &actions, nullptr, arguments.data(), environ) != 0) process_ = -1;
    posix_spawn_file_actions_destroy(&actions);
    close(in[0]);
    // With this end left open here, AwaitReady would wait forever for a server that died without a
    // greeting.
    close(out[1]);
    lifeline_ = in[1];
    greeting_ = out[0];
}

void LocalServer::AwaitReady() {
    std::string greeting;
    for (char letter; read(greeting_, &letter, 1) == 1 && letter != '\n';) greeting += letter;
    char host[64];
    if (std::sscanf(greeting.c_str(), "Talmo server on %63s port %d udp %d", host, &port_, &udpPort_) != 3)
        throw std::runtime_error(process_ < 0 ? "node was not found" : "the game's server did not start");
}

bool LocalServer::HasEnded() {
    // waitpid also clears the ended process away, so its number is dropped: the system may give it
    // to another.
    if (process_ > 0 && waitpid(process_, nullptr, WNOHANG) == process_) process_ = -1;
    return process_ < 0;
}

LocalServer::~LocalServer() {
    if (lifeline_ >= 0) close(lifeline_);
    if (greeting_ >= 0) close(greeting_);
    // 100 tries of 10 ms, so about one second at most. A server that still runs then is left to
    // itself, as other games may be connected.
    constexpr int kPatience = 100;
    for (int tries = 0; process_ > 0 && tries < kPatience && waitpid(process_, nullptr, WNOHANG) == 0; ++tries)
        usleep(10'000);
}

namespace {
std::string Ask(HttpRequest request) {
    HttpResponse response = Http::SendAndWait(request);
    if (!response.IsSuccess()) throw std::runtime_error("The game's server refused: " + response.error + response.body);
    return response.body;
}
std::string ControlUrl(int port) { return "http://127.0.0.1:" + std::to_string(port) + "/control"; }
}  // namespace

std::string LocalServer::Command(int port, const std::string& line) {
    return Ask({.method = "POST", .url = ControlUrl(port), .body = line, .timeoutSeconds = 30});
}
std::string LocalServer::Received(int port, const std::string& event) {
    return Ask({.url = ControlUrl(port) + "?event=" + event, .timeoutSeconds = 30});
}

}  // namespace talmo
