/*
 * Gives tests a base class that mutes the log, collects its lines and advances frames by a fixed
 * step.
 */
#pragma once
// Ends every scene after each test, and reads the log along.
#include <gtest/gtest.h>

#include "engine/core/frame_loop.h"
#include "engine/core/game_object.h"
#include "engine/core/log.h"
#include "engine/core/time.h"

namespace talmo {

class CoreTest : public testing::Test {
protected:
    CoreTest() { Log::EnableOutput(false); }
    ~CoreTest() override {
        FrameLoop::Shutdown();
        Time::SetScale(1);
        Log::EnableOutput(true);
    }
    // 1/64 s is exact in binary, so summed frame times carry no rounding error.
    void Frames(int count) {
        while (count-- > 0) FrameLoop::Run(1.0 / 64);
    }
    bool Logged(std::string_view part) const { return log.find(part) != std::string::npos; }

    std::string log;

private:
    // Declared after log, so it is destroyed first and cannot append to a string that is gone.
    Log::Sink sink_{[this](const LogLine& line) { log += line.text + '\n'; }};
};

}  // namespace talmo
