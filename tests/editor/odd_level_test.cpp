#include "odd_level.h"

#include <gtest/gtest.h>

#include "engine/core/files.h"

// The starting points of the fuzzer (tools/fuzz editor) and what it found worth keeping.
TEST(OddLevel, BreaksNothing) {
    int count = 0;
    for (const auto& entry : std::filesystem::directory_iterator("tests/editor/odd_input")) {
        SCOPED_TRACE(entry.path());
        const auto text = talmo::Files::Read(entry.path());
        ASSERT_TRUE(text);
        OpenOddLevel(*text);
        ++count;
    }
    EXPECT_GT(count, 5);
}
