/*
 * Runs short play scripts while the game misbehaves and checks which troubles end a script as
 * faults and which it passes over. Play writes the steps to a file, advances the script frame by
 * frame, raises the trouble on the way and hands back the failure's text. The tests compare that
 * text with and without a step that expects the fault.
 */
#include "engine/script/play_script.h"

#include <unistd.h>

#include "../core/core_test.h"
#include "engine/core/files.h"
#include "engine/picture/gpu.h"
#include "engine/picture/picture_pages.h"

namespace talmo {
namespace {

class BreaksOnce : public Component {
    COMPONENT(BreaksOnce, Component);
    void OnStart() override { throw std::runtime_error("broken"); }
};
DESCRIBE(BreaksOnce)

void Break() { GameObject::Create("a")->AddComponent<BreaksOnce>(); }

class FaultTest : public CoreTest {
protected:
    // What the script fails with; empty when it held.
    std::string Play(const std::string& steps, void (*meanwhile)() = nullptr) {
        // The process id keeps test programs that run at the same time from writing over each
        // other's script.
        const auto file = std::filesystem::path(testing::TempDir()) / ("faults" + std::to_string(getpid()) + ".play");
        Files::Replace(file, steps, false);
        PlayScript script(file);
        try {
            for (int frame = 0; !script.Advance(); ++frame) {
                // By frame 2 the script has advanced three times, so an expect step at its top has
                // had its turn; a script that ends sooner never meets the trouble.
                if (frame == 2 && meanwhile) meanwhile();
                Frames(1);
            }
            // End stands inside the try as well, so a failure it throws is returned like one from
            // Advance.
            script.End();
        } catch (const ScriptFailure& failure) {
            return failure.what();
        }
        return "";
    }
};

TEST_F(FaultTest, AFaultIsSeenWhateverTheLogIsSetToAndEndsAScriptThatDoesNotExpectIt) {
    testing::internal::CaptureStderr();  // the log's output is off
    const std::string failure = Play("\nwait 1\n", &Break);
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "fault: BreaksOnce: broken\n");
    EXPECT_NE(failure.find(".play:2: a fault of the game: BreaksOnce: broken"), failure.npos) << failure;

    EXPECT_EQ(Play("wait 1"), "");
    EXPECT_EQ(Play("expect fault BreaksOnce\nwait 1", &Break), "");
    EXPECT_NE(Play("expect fault BreaksOnce\nwait 1").find("never came"), std::string::npos);
}

TEST_F(FaultTest, AMistakeOfOurOwnIsAFaultAndOtherComplaintsAreHarmless) {
    const std::pair<std::string, void (*)()> mistakes[] = {
        {"A task cannot start on a, which is inactive",
         [] {
             GameObject* hidden = GameObject::Create("a");
             hidden->SetActive(false);
             hidden->AddComponent<BreaksOnce>()->StartTask([]() -> Task { co_return; }());
         }},
        {"Picture is damaged",
         [] {
             PicturePages tooSmall("large", false);
             tooSmall.Locate(*tooSmall.Find("rays"));
         }},
    };
    for (const auto& [text, make] : mistakes) {
        EXPECT_NE(Play("wait 1", make).find("a fault of the game: " + text), std::string::npos) << text;
        EXPECT_EQ(Play("expect fault " + text + "\nwait 1", make), "");
    }
    EXPECT_EQ(Play("wait 1", [] { Log::Error("The preferences are damaged"), Log::Warning("There is no sound device"); }), "");
}

}  // namespace
}  // namespace talmo
