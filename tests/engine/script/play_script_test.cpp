#include "engine/script/play_script.h"

#include <unistd.h>

#include "../core/core_test.h"
#include "engine/core/files.h"

namespace talmo {
namespace {

class BreaksOnce : public Component {
    COMPONENT(BreaksOnce, Component);
    void OnStart() override { throw std::runtime_error("broken"); }
};
DESCRIBE(BreaksOnce)

class FaultTest : public CoreTest {
protected:
    // What the script fails with; empty when it held.
    std::string Play(const std::string& steps, bool breaks) {
        const auto file = std::filesystem::path(testing::TempDir()) / ("faults" + std::to_string(getpid()) + ".play");
        Files::Replace(file, steps, false);
        PlayScript script(file);
        try {
            for (int frame = 0; !script.Advance(); ++frame) {
                if (frame == 2 && breaks) GameObject::Create("a")->AddComponent<BreaksOnce>();
                Frames(1);
            }
            script.End();
        } catch (const ScriptFailure& failure) {
            return failure.what();
        }
        return "";
    }
};

TEST_F(FaultTest, AFaultIsSeenWhateverTheLogIsSetToAndEndsAScriptThatDoesNotExpectIt) {
    testing::internal::CaptureStderr();  // the log's output is off
    const std::string failure = Play("\nwait 1\n", true);
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "fault: BreaksOnce: broken\n");
    EXPECT_NE(failure.find(".play:2: a fault of the game: BreaksOnce: broken"), failure.npos) << failure;

    EXPECT_EQ(Play("wait 1", false), "");
    EXPECT_EQ(Play("expect fault BreaksOnce\nwait 1", true), "");
    EXPECT_NE(Play("expect fault BreaksOnce\nwait 1", false).find("never came"), std::string::npos);
}

}  // namespace
}  // namespace talmo
