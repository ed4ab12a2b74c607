// What 1,000 messages of 2 KB a second cost the main thread, against the same frames without them.
#include <benchmark/benchmark.h>

#include <thread>

#include "../processor_time.h"
#include "engine/core/frame_loop.h"
#include "engine/core/log.h"
#include "net/link/local_server.h"
#include "net/link/net_monobehavior.h"
#include "net/link/session.h"

using namespace talmo;

namespace {

// Counts arrivals in static fields, since each message is an object of its own. A message is in
// order when n equals the count before it: 0, 1, 3, 2 gives two out of order, and after a single
// lost message all later ones count as such.
struct ScFlood : SCMessage {
    SERVER_MESSAGE(ScFlood, "sc_flood")
    FIELD(int, n) = 0;
    FIELD(std::string, text);
    void OnData() override {
        outOfOrder += n != count;
        ++count;
    }
    static inline int count = 0, outOfOrder = 0;
};

// Part of a core that the main thread needs.
template <class Done>
double LoadUntil(Done done, double atMostSeconds) {
    using Clock = std::chrono::steady_clock;
    const auto start = Clock::now();
    const double busyBefore = ProcessorSeconds();
    auto seconds = [&] { return std::chrono::duration<double>(Clock::now() - start).count(); };
    while (!done() && seconds() < atMostSeconds) {
        FrameLoop::Run(1.0 / 60);
        // The sleep holds the loop near sixty frames a second and uses next to no processor time,
        // so the result is the share of the work: 0.3 s busy in 3 s gives 0.1, shown as 10 %.
        std::this_thread::sleep_for(std::chrono::milliseconds(16));
    }
    return (ProcessorSeconds() - busyBefore) / seconds();
}

void Flood(benchmark::State& state) {
    Log::EnableOutput(false);
    const auto folder = std::filesystem::temp_directory_path() / "talmo_bench_server";
    LocalServer server({0, 0, folder});
    server.AwaitReady();
    // The ports are read once the server is ready and are in place before the network component
    // exists.
    NetworkConstant::PORT = server.Port();
    NetworkConstant::PORT_UDP = server.UdpPort();
    GameObject::Create("Net")->AddComponent<NetMonobehavior>();
    for (auto _ : state) {
        LoadUntil([] { return NetMonobehavior::sessionActive; }, 10);
        // This condition is never met, so the baseline runs its full three seconds.
        const double idle = LoadUntil([] { return false; }, 3);
        LocalServer::Command(server.Port(), "flood 10 sc_flood");
        // Ends at ten thousand messages, or after thirty seconds if fewer arrive.
        const double busy = LoadUntil([] { return ScFlood::count >= 10'000; }, 30);
        state.counters["idle %"] = idle * 100;
        state.counters["with messages %"] = busy * 100;
        state.counters["messages"] = ScFlood::count;
        state.counters["out of order"] = ScFlood::outOfOrder;
    }
    FrameLoop::Shutdown();
}
// One iteration, as ScFlood::count is not set back: a second would end its wait for messages at
// once.
BENCHMARK(Flood)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
