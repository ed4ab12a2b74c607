/*
 * Times the engine's core: a frame over many updating components, a frame with many waiting tasks,
 * copying a tree of objects, and a JSON round trip of a very wide record. Mover gives the first
 * and third something to update and copy, while Sleeper just carries the tasks of the second. The
 * benchmarks that make objects build them before the timed loop and end with FrameLoop::Shutdown,
 * so the next one does not inherit them.
 */
#include <benchmark/benchmark.h>

#include "engine/core/frame_loop.h"
#include "engine/core/game_object.h"
#include "engine/core/json.h"

namespace talmo {
namespace {

class Mover : public Component {
    COMPONENT(Mover, Component);
    FIELD(float, speed) = 1;
    FIELD(Ref<Mover>, next);
    FIELD(std::string, label) = "a label of some length";

protected:
    void OnUpdate() override { way_ += speed; }

private:
    float way_ = 0;
};
DESCRIBE(Mover)

class Sleeper : public Component {
    COMPONENT(Sleeper, Component);
};
DESCRIBE(Sleeper)

void FrameOver5000Objects(benchmark::State& state) {
    for (int i = 0; i < 5000; ++i) GameObject::Create("object")->AddComponent<Mover>();
    for (auto _ : state) FrameLoop::Run(1.0 / 60);
    FrameLoop::Shutdown();
}
BENCHMARK(FrameOver5000Objects)->Unit(benchmark::kMicrosecond);

// A billion seconds is over 30 years, so the wait outlasts the benchmark.
Task WaitLong() { co_await Seconds(1e9); }
// The task keeps a reference to the flag across its suspension, so the flag must outlive the task.
// That is why the caller's flag is static.
Task WaitInVain(const bool& flag) { co_await Until([&flag] { return flag; }); }

void FrameWith1000WaitingTasks(benchmark::State& state) {
    static bool flag = false;
    auto* sleeper = GameObject::Create("sleeper")->AddComponent<Sleeper>();
    for (int i = 0; i < 500; ++i) {
        sleeper->StartTask(WaitLong());
        sleeper->StartTask(WaitInVain(flag));
    }
    for (auto _ : state) FrameLoop::Run(1.0 / 60);
    FrameLoop::Shutdown();
}
BENCHMARK(FrameWith1000WaitingTasks)->Unit(benchmark::kMicrosecond);

void CopyATemplateOf50Objects(benchmark::State& state) {
    GameObject* original = GameObject::Create("template");
    original->SetActive(false);
    Ref<Mover> last;
    for (int i = 0; i < 49; ++i) {
        // The first seven parts hang from the root, the other 42 go round those seven, six to
        // each. With the root that makes 50 objects.
        GameObject* parent = i < 7 ? original : original->Children()[i % 7];
        auto* mover = GameObject::Create("part", parent)->AddComponent<Mover>();
        // Chains each part to the one made before it, so a copy has 48 references between its own
        // parts to deal with; the first part's stays empty.
        mover->next = last;
        last = mover;
    }
    for (auto _ : state) {
        GameObject* copy = Instantiate(*original);
        // Removing the copy, with a frame of zero length to finish it, stays out of the timing and
        // keeps copies from piling up.
        state.PauseTiming();
        DestroyNow(copy);
        FrameLoop::Run(0);
        state.ResumeTiming();
    }
    FrameLoop::Shutdown();
}
BENCHMARK(CopyATemplateOf50Objects)->Unit(benchmark::kMicrosecond);

// The number is pasted onto each name, so SIX_FIELDS(10) makes whole10, broken10 and so on. The
// last field has no semicolon; the user of the macro adds it.
#define SIX_FIELDS(n)                  \
    FIELD(int, whole##n) = 12345;      \
    FIELD(float, broken##n) = 0.125f;  \
    FIELD(std::string, text##n) = "a"; \
    FIELD(bool, flag##n) = true;       \
    FIELD(std::int64_t, long##n) = 1;  \
    FIELD(std::vector<int>, list##n){1, 2}
// Appends a second digit: SIXTY_FIELDS(1) makes the groups 10 to 19. Five such calls give 50
// groups, or 300 fields, with no name twice.
#define SIXTY_FIELDS(n) \
    SIX_FIELDS(n##0); SIX_FIELDS(n##1); SIX_FIELDS(n##2); SIX_FIELDS(n##3); SIX_FIELDS(n##4); \
    SIX_FIELDS(n##5); SIX_FIELDS(n##6); SIX_FIELDS(n##7); SIX_FIELDS(n##8); SIX_FIELDS(n##9)

struct Wide {
    RECORD(Wide)
    SIXTY_FIELDS(1);
    SIXTY_FIELDS(2);
    SIXTY_FIELDS(3);
    SIXTY_FIELDS(4);
    SIXTY_FIELDS(5);
};

void WriteAndReadARecordOf300Fields(benchmark::State& state) {
    Wide record;
    for (auto _ : state) {
        const std::string text = Json::Write(record);
        // A true result means failure. The text is read back into the same record, so the next
        // round writes what this one read.
        if (Json::Read(text, record)) state.SkipWithError("unreadable");
    }
}
BENCHMARK(WriteAndReadARecordOf300Fields)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace talmo
