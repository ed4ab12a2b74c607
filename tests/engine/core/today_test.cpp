/*
 * Checks that Today::Given reads a UTC minute from TALMO_TODAY, gives nothing for an empty value
 * and throws for anything malformed.
 */
#include "engine/core/today.h"

#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/core/time.h"

namespace talmo {
namespace {

// As tests/server/today_test.js has it.
TEST(Today, IsAMinuteOfUniversalTimeOrIsRefused) {
    // A variable that was unset ends up empty, which reads the same.
    const std::string before = std::getenv("TALMO_TODAY") ? std::getenv("TALMO_TODAY") : "";
    const auto read = [](const char* text) {
        setenv("TALMO_TODAY", text, true);
        return Today::Given();
    };
    EXPECT_EQ(read(""), std::nullopt);
    // 21243 days after 1970-01-01, plus 86340 seconds for 23:59.
    EXPECT_EQ(read("2028-02-29T23:59"), Time::kEpochTicks + 1'835'481'540 * Time::kTicksPerSecond);
    for (const char* wrong : {"monday", "1785747600", "2026-08-03", "2026-8-3T9:00", "2026-08-03T09:00Z", "2027-02-29T09:00",
                              "2026-08-03T24:00", "1969-12-31T23:59"})
        EXPECT_THROW(read(wrong), std::runtime_error) << wrong;
    setenv("TALMO_TODAY", before.c_str(), true);
}

}  // namespace
}  // namespace talmo
