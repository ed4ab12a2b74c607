/*
 * Runs Launch inside the test process with one option and compares its exit status and captured
 * output while a hook is left empty, filled once or filled twice.
 */
#include "app/launch/launch.h"

#include <gtest/gtest.h>

#include "engine/core/hook.h"

namespace talmo {
namespace {

// Standard output, or standard error, and the exit status.
std::string StartWith(const char* option, bool errors) {
    const char* arguments[] = {"talmo", option};
    errors ? testing::internal::CaptureStderr() : testing::internal::CaptureStdout();
    const int status = Launch(2, const_cast<char**>(arguments));
    return std::to_string(status) + " " +
           (errors ? testing::internal::GetCapturedStderr() : testing::internal::GetCapturedStdout());
}

TEST(Start, TellsWhichHooksWaitAndRefusesTwoFillers) {
    static Hook<void()> hook{"Test::door"};
    // The line breaks on both sides make sure that the name has a line to itself.
    EXPECT_NE(StartWith("--hooks", false).find("\nTest::door\n"), std::string::npos);
    const StandIn one(hook, [] {});
    EXPECT_EQ(StartWith("--hooks", false).find("Test::door"), std::string::npos);
    // A second filler makes even --help end with status 2.
    const StandIn another(hook, [] {});
    EXPECT_EQ(StartWith("--help", true), "2 Hooks with more than one filler: Test::door\n");
}

}  // namespace
}  // namespace talmo
