#include "engine/core/hook.h"

#include <gmock/gmock.h>

namespace talmo {
namespace {

using testing::Contains;
using testing::Not;

TEST(Hooks, AnswerForWhoeverFillsThemAndKnowWhoIsOneTooMany) {
    static Hook<int(int)> price{"Test::price", [](int) { return 7; }};
    static Hook<std::string()> name{"Test::name"};
    EXPECT_EQ(price(2), 7);
    EXPECT_EQ(name(), "");
    EXPECT_FALSE(price.IsFilled());
    {
        const StandIn twice(price, [](int count) { return 2 * count; });
        EXPECT_EQ(price(2), 4);
        EXPECT_THAT(HookBase::FilledTwice(), Not(Contains("Test::price")));
        const StandIn thrice(price, [](int count) { return 3 * count; });
        EXPECT_EQ(price(2), 6);
        EXPECT_THAT(HookBase::FilledTwice(), Contains("Test::price"));
    }
    EXPECT_EQ(price(2), 7);
}

}  // namespace
}  // namespace talmo
