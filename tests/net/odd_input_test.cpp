#include "odd_input.h"

#include <gtest/gtest.h>

#include "engine/core/files.h"

// The starting points of the fuzzer (tools/fuzz net) and what it found worth keeping.
TEST(OddInput, BreaksNothing) {
    int count = 0;
    for (const auto& entry : std::filesystem::directory_iterator("tests/net/odd_input")) {
        SCOPED_TRACE(entry.path());
        const auto text = talmo::Files::Read(entry.path());
        ASSERT_TRUE(text);
        ReadOddInput(*text);
        ++count;
    }
    EXPECT_GT(count, 5);
}
