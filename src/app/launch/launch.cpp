#include "app/launch/launch.h"

#include <cstdio>
#include <random>
#include <set>
#include <thread>

#include "app/launch/game_server.h"
#include "app/launch/options.h"
#include "app/popups/popups_loader.h"
#include "engine/core/content.h"
#include "engine/core/files.h"
#include "engine/core/frame_loop.h"
#include "engine/core/hook.h"
#include "engine/core/http.h"
#include "engine/core/language.h"
#include "engine/core/scene.h"
#include "engine/core/templates.h"
#include "engine/core/threads.h"
#include "engine/core/time.h"
#include "engine/core/today.h"
#include "engine/core/trace.h"
#include "engine/picture/frame.h"
#include "engine/picture/gpu.h"
#include "engine/script/developer_tool.h"
#include "engine/script/play_script.h"
#include "engine/script/state.h"
#include "engine/sound/sounds.h"
#include "engine/ui/canvas.h"
#include "foundation/sdk/f_thread_service.h"

namespace fs = std::filesystem;

namespace talmo {
namespace {

constexpr double kFrame = 1.0 / 60;

void Prepare(const RunOptions& options) {
    Run::SetOptions(options);
    Random::Seed(options.seed ? *options.seed : std::random_device{}());
    if (options.offline) Device::SetOnline(false);
    if (options.fast) {
        // The date moves with the frames. A seeded run without a server always begins on the same day,
        // unless it is given one.
        constexpr std::int64_t kSomeMonday = 639'032'040'000'000'000;
        const bool repeatable = options.seed && options.offline && !Today::Given();
        Time::SetWallClock(repeatable ? kSomeMonday : Time::UtcTicks(), 0);
    }
    FThreadService::Init();
    FAction::InitFAction();
    Frame::SetSize(options.width, options.height);
    if (!options.headless) {
        constexpr float kWidestTablet = 0.8f;
        if (!options.editor) Gpu::widestPicture = kWidestTablet;
        Gpu::OpenWindow("Talmo", options.width, options.height);
        if (const auto icon = Pixels::Load(Files::ContentFolder() / "icon.png")) Gpu::SetWindowIcon(*icon);
        Device::OpenLinksOnDesktop(true);
        Sounds::OpenDevice();
    }
}

// Every content file is tried once after somebody changed one: a fault shows at the start, not when the
// player opens that screen.
void CheckChangedContent() {
    for (const fs::path& folder : {Files::ContentFolder(), Files::BakedFolder()})
        if (!fs::is_directory(folder)) throw ContentError(fs::absolute(folder).string(), 0, "there is no such folder");
    const fs::path stamp = Files::BakedFolder().parent_path() / "content.checked";
    std::error_code none;
    const auto checked = fs::last_write_time(stamp, none);
    bool changed = bool(none);
    for (const auto& entry : fs::recursive_directory_iterator(Files::ContentFolder(), none))
        changed = changed || entry.last_write_time() > checked;
    if (!changed) return;
    Content::TryAll();
    Files::Replace(stamp, "", false);
}

void ShowFirst(const RunOptions& options) {
    constexpr std::string_view kPopups = "Popups/";
    if (options.show.starts_with(kPopups)) Popups::ShowSample(options.show.substr(kPopups.size()));
    else if (!options.show.empty()) Ui::Show(options.show);
    else Scenes::Load(options.editor ? "TestScene" : "Loading");
}

// Sixty pictures a second, also where the screen is faster or doesn't hold the game back. One that is about as fast sets
// the pace itself.
class Pace {
public:
    using Clock = std::chrono::steady_clock;
    void Wait() {
        constexpr std::chrono::milliseconds kAbout(2);
        next_ += std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(kFrame));
        const auto now = Clock::now();
        if (next_ - now < kAbout) next_ = now;
        else std::this_thread::sleep_until(next_);
    }

private:
    Clock::time_point next_ = Clock::now();
};

void RunFrames(const RunOptions& options) {
    Pace pace;
    auto last = Pace::Clock::now();
    while (!FrameLoop::IsQuitting()) {
        if (options.fast) {
            Workers::WaitUntilIdle();  // however long they took, their results come in the same frame
            FrameLoop::Run(kFrame);
            continue;
        }
        pace.Wait();
        const auto now = Pace::Clock::now();
        FrameLoop::Run(std::chrono::duration<double>(now - last).count());
        last = now;
    }
}

void End() {
    FrameLoop::Quit();
    FrameLoop::Shutdown();
    Preferences::Flush();
    Http::EndWithin(2);  // a server that doesn't answer must not keep a closed game alive
    Workers::WaitUntilIdle();
}

// The exit status.
template <class Call>
int Try(Call call) {
    try {
        call();
        return 0;
    } catch (const ScriptFailure& failure) {
        std::fprintf(stderr, "%s\n", failure.what());
        return 1;
    } catch (const std::exception& error) {  // such as a scene that can't be read
        std::fprintf(stderr, "%s\n", error.what());
        return 2;
    }
}

// Two games on one folder would overwrite what the other one's player earned.
void ClaimDataFolder(const fs::path& folder) {
    Files::SetDataFolder(folder);
    constexpr int kTries = 30;  // a game that was just closed may still be saving
    for (int tries = 0; !Files::ClaimDataFolder(); ++tries) {
        if (tries == kTries)
            throw std::runtime_error("Another game already plays with the saves in " + Files::DataFolder().string() +
                                     "; close it, or give this one a folder of its own with --data");
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
    }
}

void CheckHooks() {
    std::string names;
    for (std::string_view name : HookBase::FilledTwice()) names += " " + std::string(name);
    if (!names.empty()) throw std::logic_error("Hooks with more than one filler:" + names);
}

int ListEmptyHooks() {
    std::set<std::string_view> names;
    for (const HookBase* hook : HookBase::All())
        if (!hook->IsFilled()) names.insert(hook->Name());
    for (std::string_view name : names) std::puts(std::string(name).c_str());
    return 0;
}

int ListSteps() {
    for (const std::string& form : ScriptStep::All()) std::puts(form.c_str());
    for (const std::string& name : StateValue::Names()) std::printf("state.%s\n", name.c_str());
    return 0;
}

int Play(const RunOptions& options) {
    Log::EnableOutput(options.log != RunOptions::Lines::None || options.editor);  // the editor tells designers much in the log
    Log::EnableTraces(options.log != RunOptions::Lines::Plain);
    std::unique_ptr<PlayScript> script;
    if (!options.script.empty()) {
        script = std::make_unique<PlayScript>(options.script);
        Language::ExpectListedTerms();
    }
    ClaimDataFolder(options.data);
    GameServer server(options);
    // While the window opens. Neither the start nor the first opening of a popup has to wait for them.
    for (const char* place : {"languages/English.yaml", "languages/English", "styles.yaml", "styles", "effects.yaml", "effects",
                              "materials.yaml", "bundles", "figures", "sounds", "audio.yaml", "scenes", "templates"})
        Content::ReadAhead(place);
    // Whatever fails from here on, all that was begun has to end.
    int status = Try([&] {
        Prepare(options);
        CheckChangedContent();
        server.AwaitReady();
        if (script) {
            FrameLoop::Add(Phase::Input, [&script] {
                if (!FrameLoop::IsQuitting() && script->Advance()) FrameLoop::Quit();
            });
        }
        ShowFirst(options);
        RunFrames(options);
        if (script && !script->Advance()) throw ScriptFailure(options.script.string() + ": the game ended before its last step");
    });
    End();
    if (script && status == 0) status = Try([&] { script->End(); });
    return status;
}

}  // namespace

int Launch(int argumentCount, char** arguments) {
    try {
        CheckHooks();
        Today::Given();  // a bad one is told once, before a server is started
        if (argumentCount == 2 && std::string_view(arguments[1]) == "--hooks") return ListEmptyHooks();
        if (argumentCount == 2 && std::string_view(arguments[1]) == "--steps") return ListSteps();
        if (argumentCount > 1 && std::string_view(arguments[1]) == "--tool")
            return DeveloperTool::RunCommand({arguments + 2, arguments + argumentCount});
        const auto options = ReadOptions({arguments + 1, arguments + argumentCount});
        if (options) return Play(*options);
        std::fputs(OptionsHelp(), stdout);
        return 0;
    } catch (const std::invalid_argument& error) {
        std::fprintf(stderr, "%s\n\n%s", error.what(), OptionsHelp());
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
    }
    Workers::WaitUntilIdle();  // they may still read files ahead
    return 2;
}

}  // namespace talmo
